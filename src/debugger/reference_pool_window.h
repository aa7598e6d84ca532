#pragma once

#include "debugger/scrollable_debugger_window.h"

namespace debugger {

// How many objects of each pooled type lie ready, are in use, came and went.
class ReferencePoolInformationWindow final : public ScrollableDebuggerWindowBase {
 private:
  void OnDrawScrollableWindow() override;
  bool showFullClassName_ = false;
};

}  // namespace debugger
