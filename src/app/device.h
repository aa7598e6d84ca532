#pragma once
#include "app/options.h"

namespace engine {
class OfflineAudioDevice;
}

namespace app {

// Window, sound and folders for as long as it lives.
class Device {
 public:
  // Throws std::runtime_error with a text for the player when there is no display, no OpenGL ES 3 or no
  // place for the player's data.
  explicit Device(const Options& options);
  ~Device();
  Device(const Device&) = delete;
  Device& operator=(const Device&) = delete;

  // The sound device of a run by script; none when the game is played.
  engine::OfflineAudioDevice* Offline() const { return offline_; }

 private:
  engine::OfflineAudioDevice* offline_ = nullptr;
};

}  // namespace app
