#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "debugger/scrollable_debugger_window.h"
#include "engine/base/subscription.h"

namespace debugger {

// Something to try: called with what stands in the field above the buttons, or with one of its choices.
struct DebugCostomControlData {
  std::string functionName;
  std::function<void(const std::string& text)> functionCallBack;
  std::function<std::vector<std::string>()> choices;  // may be none
};

// The page of test functions. They are called at the start of the next frame.
class DebugCostomControl final : public ScrollableDebuggerWindowBase {
 public:
  // It stays as long as the token. Names may repeat.
  [[nodiscard]] static engine::Subscription AddFunction(DebugCostomControlData function);

 private:
  void OnDrawScrollableWindow() override;
  static void DrawChoices(const std::shared_ptr<const DebugCostomControlData>& function);
  std::string text_;
};

}  // namespace debugger
