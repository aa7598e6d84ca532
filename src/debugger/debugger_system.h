#pragma once

#include <memory>
#include <string_view>

#include "debugger/debugger_manager.h"
#include "debugger/fps_counter.h"
#include "engine/base/handle.h"
#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace debugger {

class Gui;
class LogReporter;

// The workshop inside the game: a small box with the frame rate that opens the window of all pages. It sleeps
// unless the device says that this is a version to work on.
class DebuggerSystem final : public engine::Component {
 public:
  // On an object of its own that outlives all scenes. Lines of the log are collected from here on.
  static DebuggerSystem& Create();
  static DebuggerSystem* I();  // none before and after
  DebuggerSystem();
  ~DebuggerSystem() override;

  // False in a version for players, and without a window to draw in.
  bool ActiveWindow() const { return manager_.ActiveWindow; }
  // Rectangles from the upper left, in units of the screen's pixels divided by the scale.
  engine::Box WindowRect, IconRect;
  float WindowScale = 1;
  bool ShowFullWindow = false;
  engine::Vec2 ScreenSize() const;
  void ResetLayout();

  // Nothing happens while it sleeps.
  void RegisterDebuggerWindow(std::string_view path, const DebuggerWindowRef& window);
  bool SelectDebuggerWindow(std::string_view path);
  IDebuggerWindow* GetDebuggerWindow(std::string_view path);
  float CurrentFps() const { return fpsCounter_.CurrentFps(); }

  static constexpr engine::Box DefaultIconRect{10, 10, 100, 100};
  static constexpr engine::Box DefaultWindowRect{10, 10, 640, 600};

  std::unique_ptr<engine::Component> Clone() const override { return std::make_unique<DebuggerSystem>(); }
  unsigned Steps() const override { return kFrame | kLate; }
  void Start() override;
  void OnFrame(float seconds) override;
  void OnLateFrame() override;
  void OnDestroy() override;

 private:
  void RegisterDefaultWindows();
  void DrawIcon();
  void DrawWindow();
  void DrawGroup(DebuggerWindowGroup& group, bool isRoot);

  static engine::Handle<DebuggerSystem> instance_;
  DebuggerManager manager_;
  FpsCounter fpsCounter_{0.5f};
  std::unique_ptr<Gui> gui_;
  std::shared_ptr<LogReporter> reporter_;
  engine::Box drawnRect_;  // where the window was last drawn: fingers move it, settings do, too
};

}  // namespace debugger
