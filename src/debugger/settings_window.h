#pragma once

#include "debugger/scrollable_debugger_window.h"
#include "engine/base/math.h"

namespace debugger {

// Place, size and scale of the debugger, which stay for the next run.
class SettingsWindow final : public ScrollableDebuggerWindowBase {
 public:
  void Initialize() override;
  // Notes what has changed, whoever changed it.
  static void Save();

 private:
  void OnDrawScrollableWindow() override;
};

}  // namespace debugger
