/*
 * Sets up a popup that fades in and out and closes on a tap on the mask or the button.
 */
#include "game/ui/result/settle_help_ui.h"

#include "game/config/game_define.h"
#include "game/ui/common/tap.h"

namespace Proj_Pvlo::UI {

SettleHelpUI::SettleHelpUI() {
  UINode = GameFrame::EUINode::UIPopup;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeOut;
}

void SettleHelpUI::Awake() {
  AddTap(imgMask.Get(), this, [this] { CloseSelf(); });
  btnClose->clicked.Add(this, [this] {
    CloseSelf();
    PlaySound(AudioDefine::close);
  });
}

}  // namespace Proj_Pvlo::UI
