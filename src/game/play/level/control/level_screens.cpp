/*
 * Switches menu screens and the picture at the UI root on or off, looking each up anew through the
 * UI module.
 */
#include "game/play/level/control/level_screens.h"

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"

namespace Proj_Pvlo::Level {

void ShowUI(const char* className, bool show) {
  auto* const windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  // A screen that isn't found is opened only when it is to be shown, so hiding one never creates
  // it.
  if (GameFrame::BaseUI* const open = windows->GetUI(className))
    open->SetVisible(show);
  else if (show)
    windows->Open("MainMenu", className);
}

void ShowUIRootBG(bool show) {
  const auto* root = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->UIRoot();
  if (engine::SceneObject* const picture = root ? root->Child("imgRoot") : nullptr) picture->SetActive(show);
}

}  // namespace Proj_Pvlo::Level
