#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "engine/base/math.h"

namespace engine {
class OfflineAudioDevice;
class SceneObject;
}  // namespace engine

namespace app {

// Drives the running game by a text of commands, frame by frame, on a clock that it owns.
class Script {
 public:
  using Words = std::vector<std::string>;
  using Command = std::function<void(Script&, const Words&)>;

  // Rooms may bring commands of their own.
  static void AddCommand(const std::string& name, Command command);

  explicit Script(engine::OfflineAudioDevice& sound, double framesPerSecond = 60);

  // The exit code: 0 when all went as the text expects.
  int Run(const std::string& file);
  // For commands: goes on in time, frame by frame.
  void Wait(double seconds);
  // Frames until the condition holds; false when the seconds are over.
  bool WaitFor(const std::function<bool()>& condition, double seconds);
  // The command's line fails with this text.
  [[noreturn]] static void Fail(const std::string& what);

  // "SCREEN.PART[2].PART", active ones only; none when there is no such thing.
  static engine::SceneObject* Find(const std::string& path);

 private:
  void Frame();
  void Execute(const Words& words);
  engine::Vec2 Point(const Words& words, size_t at) const;
  void Tap(engine::Vec2 point);
  void Drag(const Words& words);
  void Expect(const Words& words, double patience);
  void View(const std::string& path);
  void Open(const Words& words);
  void ShowEffect(const Words& words);

  engine::OfflineAudioDevice& sound_;
  double frameSeconds_;
  double now_ = 0;
  engine::Vec2 pressed_{0, 0};
  bool quit_ = false;
  engine::Handle<engine::SceneObject> viewed_;
};

}  // namespace app
