#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "debugger/log_reporter.h"
#include "debugger/scrollable_debugger_window.h"

namespace debugger {

// The log: what to show of it above, its lines, and the chosen line with the calls that led to it.
class ReporterWindow final : public ScrollableDebuggerWindowBase {
 public:
  explicit ReporterWindow(std::shared_ptr<LogReporter> reporter) : reporter_(std::move(reporter)) {}
  void Initialize() override;
  void OnDraw() override;  // its parts scroll by themselves

 private:
  void OnDrawScrollableWindow() override {}
  void DrawTools();
  void DrawLines(float height);
  void DrawLine(uint32_t number, int row);
  void DrawSelected();
  void DrawGraph();
  std::string Selected();
  void Save();

  std::shared_ptr<LogReporter> reporter_;
  LogReporter::Choice choice_;
  bool showTime_ = false, showScene_ = false, showMemory_ = false, showFps_ = false, showGraph_ = false;
  int64_t selected_ = -1;
  size_t linesBefore_ = 0;
};

}  // namespace debugger
