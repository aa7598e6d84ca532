#pragma once
// The boundary to the graphics hardware. Without a window the null device answers: everything works but
// pixels.
#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>

#include "engine/render/texture.h"

namespace engine {

// As the hardware reads it. The position is in clip space, so that one draw call holds things of several
// cameras.
struct DeviceVertex {
  Vec4 position{0, 0, 0, 1};
  Vec2 uv{0};
  std::array<uint8_t, 4> color{};  // multiplied with its alpha; alpha 0 adds light
  uint8_t grey = 0, bright = 0, unused[2] = {};
};

struct DeviceBatch {
  std::shared_ptr<Texture> texture;
  bool effects = false;  // asks for grey or bright
  bool solid = false;    // hides what lies under it
  uint32_t firstIndex = 0, indexCount = 0;
  bool operator==(const DeviceBatch&) const = default;
};

class Device {
 public:
  static Device& Get();
  static void Set(std::unique_ptr<Device> device);  // none: back to the null device
  static int Number();  // another one after each Set: textures made before are empty
  virtual ~Device() = default;

  virtual bool Draws() const { return false; }
  // See Texture::Make for `again`.
  virtual std::shared_ptr<Texture> MakeTexture(TextureLevels picture, bool repeat,
                                               std::function<TextureLevels()> again = nullptr);
  // One byte a pixel, read as white with that alpha; see Texture::WriteCoverage.
  virtual std::shared_ptr<Texture> MakeCoverage(int width, int height);
  virtual void Resize(int width, int height) {}
  virtual void Begin(Color clear) {}
  virtual void Draw(std::span<const DeviceVertex> vertices, std::span<const uint32_t> indices,
                    std::span<const DeviceBatch> batches) {}
  virtual Pixels Read() { return {}; }
  // What has been drawn since Begin, for drawing it again. Its lowest row comes first.
  virtual std::shared_ptr<Texture> Keep(int width, int height);
  // What has been drawn is a finished picture and goes to the screen.
  virtual void Show() {}
  // A picture is still on its way to the screen: another one would only wait behind it.
  virtual bool IsBusy() const { return false; }
  // Once a frame, with the seconds of the game: gives away what has not been drawn for long.
  virtual void Tidy(double seconds) {}
  // Waits until all that was asked for has been done.
  virtual void Finish() {}
};

// An OpenGL ES 3 device for the calling thread's context. `inMemory`: draws into a picture of its own instead
// of the window. None, with a reason, when the context can't do it.
std::unique_ptr<Device> MakeGlDevice(bool inMemory, std::string& error);

// How a device of another thread is made, what brings its pictures to the screen, and what is left to do at
// the end; all three are called there.
struct DeviceThread {
  std::function<std::unique_ptr<Device>(std::string& error)> make;
  std::function<void()> show, end;
};
// Hands everything on to a device on a thread of its own, in order: the caller never waits for the graphics
// driver, which takes its time where software draws. None, with a reason, when `make` gives none.
std::unique_ptr<Device> MakeThreadedDevice(DeviceThread thread, std::string& error);

}  // namespace engine
