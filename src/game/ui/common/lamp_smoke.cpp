/*
 * Shows the LampSmoke effect in a window and moves it to y = -370, provided that ShowEffect
 * returns an effect.
 */
#include "game/ui/common/lamp_smoke.h"

#include "framework/effects/base_effect.h"
#include "framework/ui/ui_object.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

void ShowLampSmoke(GameFrame::UIObject& window, engine::SceneObject* top) {
  constexpr float effectPosY = -370;
  if (GameFrame::BaseEffect* const smoke = window.ShowEffect(GameFrame::UiEffect::LampSmoke, top))
    smoke->SetPosition({0, effectPosY, 0});
}

}  // namespace Proj_Pvlo::UI
