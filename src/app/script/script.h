#pragma once

#include <functional>
#include <string>

#include "app/script/words.h"

namespace engine {
class OfflineAudioDevice;
}

namespace app {

// Drives the running game by a text of commands, frame by frame, on a clock that it owns.
class Script {
 public:
  using Command = std::function<void(Script&, const Words&)>;

  // The help tells how the command is written and, after two blanks, what it does:
  //
  //   Script::AddCommand("shot", "shot FILE.png  take a picture", TakePicture);
  //
  // Further forms and explanations are lines of their own.
  static void AddCommand(const std::string& name, const std::string& help, Command command);
  // Of all commands, in the order in which they were added.
  static std::string HelpText();

  explicit Script(engine::OfflineAudioDevice& sound, double framesPerSecond = 60);

  // The exit code: 0 when all went as the text expects.
  int Run(const std::string& file);

  // One line of a text; fails as it would there.
  void Do(const std::string& line);
  // For commands: goes on in time, frame by frame.
  void Frames(int count = 1);
  void Wait(double seconds);
  // Frames until the condition holds; false when the seconds are over.
  bool WaitFor(const std::function<bool()>& condition, double seconds);
  double FrameSeconds() const { return frameSeconds_; }
  engine::OfflineAudioDevice& Sound() { return sound_; }
  void Quit() { quit_ = true; }

 private:
  engine::OfflineAudioDevice& sound_;
  double frameSeconds_;
  double now_ = 0;
  bool quit_ = false;
};

}  // namespace app
