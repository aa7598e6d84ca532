/*
 * Fills a hub card from its activity row and changes its look with its distance from the middle.
 */
#include "game/ui/hub/game_enter_item.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/rect_transform.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

void GameEnter_EnterItem::Awake() {
  // The resting place is remembered once; ShowDistance offsets from it, so repeated calls do not
  // add up.
  namePlace_ = textEnterName.Object()->Rect()->AnchoredPosition();
  OnTap(btnEnter, [this] {
    if (chosen) chosen(playFun_);
  });
}

void GameEnter_EnterItem::SetData(int funId) {
  playFun_ = static_cast<Proj_Pvlo::GamePlayFun>(funId);
  const GameFunConfig& row = ActivityTables::Instance().dicGameFun.At(funId);
  textEnterName->SetKey(row.funName);
  textEnterDetail->SetKey(row.enterDetail);
  light_ = engine::Color::Hex(row.enterLight);
  ShowEffect(UiEffect{row.enterEffectId}, imgBG);
  redDot->SetPlayFun(playFun_);
}

void GameEnter_EnterItem::ShowDistance(float distance) {
  constexpr float kNextVeil = 0.34f, kFarVeil = 0.6f, kNameSinks = 26, kNameShrinks = 0.29f,
                  kNameGrows = 0.12f;
  // Splits the distance into a first card's width and a second, each from 0 to 1; the side does
  // not matter. At -1.5, near is 1 and beyond 0.5, so the veil is 0.34 + 0.26 * 0.5 = 0.47 and the
  // name's scale 1 - 0.29 + 0.06 = 0.77.
  const float away = std::abs(distance), near = std::min(away, 1.f), beyond = std::min(away - near, 1.f);
  imgVeil->SetAlpha(kNextVeil * near + (kFarVeil - kNextVeil) * beyond);
  textEnterDetail->SetAlpha(std::max(1 - 2 * away, 0.f));
  textEnterName->SetAlpha(1 - 0.25f * near - 0.15f * beyond);
  // Cards shrink towards the sides; their names less and less, so that they can still be read.
  textEnterName.Object()->SetLocalScale(1 - kNameShrinks * near + kNameGrows * beyond);
  textEnterName.Object()->Rect()->SetAnchoredPosition(namePlace_ - engine::Vec2(0, kNameSinks * near));
}

}  // namespace Proj_Pvlo::UI
