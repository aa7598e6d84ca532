#pragma once

#include <functional>

namespace engine {

// Threads for work that must not hold up a frame: reading and unpacking files.
class Workers {
 public:
  // `work` runs on one of them; then `then` on the main thread, at the start of a frame. They begin in the
  // order of the calls. An error that leaves `work` is logged, and `then` runs all the same. Any thread.
  static void Run(std::function<void()> work, std::function<void()> then = nullptr);
  // The same for work that only waits for the disk: many such waits at once are hardly longer than one.
  static void RunOnDisk(std::function<void()> work, std::function<void()> then = nullptr);
  // Waits until all work that was asked for has been done; its `then` follows with the next frame. With a
  // frame clock that outruns the real one (tests, scripts) this keeps loading times the same in every run.
  static void Finish();
};

}  // namespace engine
