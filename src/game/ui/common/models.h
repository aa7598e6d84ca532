#pragma once

#include "framework/core/data_manager.h"
#include "framework/core/game_frame_entry.h"
#include "framework/ui/ui_module.h"

namespace Proj_Pvlo::UI {

// What the player owns and has reached, by the class of its data manager.
template <class T>
T& Model() {
  return *GameFrame::DataManagerPool::Instance().GetModel<T>();
}

inline GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

}  // namespace Proj_Pvlo::UI
