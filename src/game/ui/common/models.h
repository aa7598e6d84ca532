#pragma once

#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::UI {

// What the player owns and has reached, by the class of its data manager.
template <class T>
T& Model() {
  return Data<T>();
}

inline GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

}  // namespace Proj_Pvlo::UI
