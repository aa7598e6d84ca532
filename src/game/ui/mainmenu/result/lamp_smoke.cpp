/*
 * Shows the smoke effect at the upper edge and shifts it down to the lamp.
 */
#include "game/ui/mainmenu/result/lamp_smoke.h"

#include "framework/effects/base_effect.h"
#include "game/ui/common/shown_effect.h"

namespace Proj_Pvlo::UI {

void ShowLampSmoke(ShownEffect& effect, engine::SceneObject* top) {
  constexpr int UI_GameOver_01 = 1201;
  constexpr float effectPosY = -370;
  effect.Show(UI_GameOver_01, top);
  // Get may yield null, and then there is nothing to place.
  if (GameFrame::BaseEffect* const smoke = effect.Get()) smoke->SetPosition({0, effectPosY, 0});
}

}  // namespace Proj_Pvlo::UI
