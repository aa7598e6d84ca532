/*
 * Dots register with the module when they wake and hold the name of a trigger and its last answer.
 * A check asks the trigger again and redraws only when the answer has changed. The triggers live
 * in a static map apart from the module, so they can be added before it exists.
 */
#include "framework/ui/red_dot_module.h"

#include <map>
#include <utility>

#include "framework/core/modules/game_frame_entry.h"

namespace GameFrame {

namespace {

std::map<std::string, std::function<bool()>>& Triggers() {
  static std::map<std::string, std::function<bool()>> triggers;
  return triggers;
}

}  // namespace

void RedDotItemBase::SetType(const std::string& redDotType) {
  redDotType_ = redDotType;
  // Before Awake the name is only stored; Awake checks it.
  if (isAwake_) Check();
}

void RedDotItemBase::Check() {
  const bool isShown = RedDotModule::IsCalled(redDotType_);
  if (std::exchange(isShown_, isShown) != isShown) RefreshRedDot(isShown);
}

void RedDotItemBase::Awake() {
  GameFrameEntry::GetModule<RedDotModule>()->items_.emplace_back(this);
  isAwake_ = true;
  isShown_ = false;
  // Drawn hidden first to match isShown_, since Check does nothing when the first answer is false.
  RefreshRedDot(false);
  Check();
}

void RedDotModule::AddTrigger(const std::string& redDotType, std::function<bool()> trigger) {
  Triggers()[redDotType] = std::move(trigger);
}

bool RedDotModule::IsCalled(const std::string& redDotType) {
  const auto trigger = Triggers().find(redDotType);
  return trigger != Triggers().end() && trigger->second();
}

void RedDotModule::NotifyAll() {
  std::erase_if(items_, [](const auto& item) { return !item; });
  const auto items = items_;  // a dot that shows itself may wake others
  for (const auto& item : items)
    if (item) item->Check();
}

}  // namespace GameFrame
