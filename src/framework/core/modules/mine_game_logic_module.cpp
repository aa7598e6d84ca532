/*
 * Holds the controls in order of registration and passes initialisation, frames and disposal on to
 * them. InitCtrl marks a control ready once its OnInit has returned, and OnUpdate skips those that
 * are not. A control that throws is logged and does not stop the others.
 */
#include "framework/core/modules/mine_game_logic_module.h"

#include <algorithm>

#include "framework/core/events/event.h"
#include "framework/core/storage/data_manager.h"

namespace GameFrame {

void MineGameLogicModule::RegisterLogicCtr(std::shared_ptr<IControl> control) {
  const bool isListed = std::any_of(entries_.begin(), entries_.end(),
                                    [&](const Entry& entry) { return entry.control == control; });
  if (control && !isListed) entries_.push_back({std::move(control)});
}

void MineGameLogicModule::InitCtrl() {
  DataManagerPool::Instance().OnInit();
  // The size is read anew each round, so controls registered during an OnInit get theirs in this
  // pass too.
  for (size_t i = 0; i < entries_.size(); ++i) {
    try {
      // Own copy of the pointer, since registering from inside the call may move the entries.
      const auto control = entries_[i].control;
      control->OnInit();
      entries_[i].ready = true;
    } catch (...) {
      LogCallbackException();
    }
  }
}

void MineGameLogicModule::OnUpdate(float elapseSeconds, float realElapseSeconds) {
  const size_t count = entries_.size();
  // Controls added during the walk wait for the next frame; the second bound ends the walk if a
  // call has emptied the list.
  for (size_t i = 0; i < count && i < entries_.size(); ++i) {
    if (!entries_[i].ready) continue;
    const auto control = entries_[i].control;
    try {
      control->Updata(elapseSeconds, realElapseSeconds);
    } catch (...) {
      LogCallbackException();
    }
  }
}

void MineGameLogicModule::Shutdown() {
  GameFrameModule::Shutdown();
  DataManagerPool::Instance().OnRelease();
  // Empties the member before the first OnDispose, so calls back into this module meet an empty
  // list.
  for (const Entry& entry : std::exchange(entries_, {})) {
    try {
      entry.control->OnDispose();
    } catch (...) {
      LogCallbackException();
    }
  }
}

}  // namespace GameFrame
