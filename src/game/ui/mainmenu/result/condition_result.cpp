/*
 * Shows whether a condition was met by switching between two lamp objects and matching the text's
 * colour, the icon and the light effect to the outcome.
 */
#include "game/ui/mainmenu/result/condition_result.h"

#include "engine/scene/scene_object.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

ConditionResult::ConditionResult(GameFrame::UIObject* owner)
    : objBreak_Y(owner, "objBreak_Y"),
      objBreak_N(owner, "objBreak_N"),
      textLevelCondition(owner, "textLevelCondition"),
      imgCondition(owner, "imgCondition") {}

void ConditionResult::Show(bool isMet, const std::string& condition) {
  using GameFrame::UiEffect;
  objBreak_Y->SetActive(isMet);
  objBreak_N->SetActive(!isMet);
  textLevelCondition->SetText(condition);
  textLevelCondition->SetColor(engine::Color::Hex(isMet ? "57D598" : "F76C6C"));
  GameFrame::UIExtension::SetSprite(imgCondition.Get(), isMet ? "tubiao_lvgou" : "tubiao_hongx",
                                    "PublicIcon");
  // The effect is attached to whichever lamp was just switched on, so this follows the switching
  // above.
  light_.Show(isMet ? UiEffect::LampWon : UiEffect::LampLost, isMet ? objBreak_Y.Get() : objBreak_N.Get());
}

}  // namespace Proj_Pvlo::UI
