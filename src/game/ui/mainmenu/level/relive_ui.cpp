/*
 * Offers a player without health the means to go on and carries out the choice. Awake hides the
 * heading, the offers and the way out, then starts ShowForgive, which brings them in one after
 * another. Every offer ends in Relive; if that succeeds, it stops the reveal and LightLamp shows
 * the lit state before the screen closes. Giving up goes through GameOver.
 */
#include "game/ui/mainmenu/level/relive_ui.h"

#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "framework/audio/ui_audio_manager.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/lamp_smoke.h"

namespace Proj_Pvlo::UI {

namespace {

using Player::PlayerControl;
using Touch::ReliveType;
using Touch::TouchControl;

void FadeIn(engine::CanvasGroup* group, float seconds) {
  group->alpha = 0;
  engine::AnimateValue<float>(group, 0, 1, seconds, [group](float alpha) { group->alpha = alpha; });
}

int StonePrice() {
  return SystemTables::Instance().settingConfig.Relive_Stone;
}

}  // namespace

void ReliveUI::Awake() {
  btnForgive.Object()->SetActive(false);
  // Nobody pays by a finger that still plays, for an offer that can't be seen yet.
  for (engine::CanvasGroup* group : {imgShowInfo.Get(), mid.Get()}) group->alpha = 0;
  mid->interactable = false;

  btnADRelive->AddVideoPlayCallBack([this](bool isOver) {
    // A callback with false grants nothing and leaves the offers open.
    if (isOver) Relive(ReliveType::AD);
  });
  OnTap(btnGoldRelive, [this] { Relive(ReliveType::Gold); });
  OnTap(btnStoneRelive, [this] { Relive(ReliveType::Stone); });
  reveal_ = engine::StartRoutine(this, ShowForgive(this));
  ReliveUI_RefreshPlayerCurrency();
  ShowLampSmoke(*this, objTop.Get());
  PlaySound(AudioDefine::lightOut);
}

void ReliveUI::ReliveUI_RefreshPlayerCurrency() {
  textGold->SetText(std::to_string(Data<Player::PlayerManager>().PlayerGold()));
  // Once revived, only the gold total is renewed. The payment may have left less than the price,
  // and the fading gold offer would otherwise turn into the one for stones.
  if (isLit_) return;
  const int gold = TouchControl::I().GetReliveGoldCost();
  textStoneCount->SetText("X" + std::to_string(StonePrice()));
  textGoldCount->SetText("X" + std::to_string(gold));
  const bool hasGold = PlayerControl::I().CheckGold(gold);
  btnGoldRelive.Object()->Parent()->SetActive(hasGold);
  btnStoneRelive.Object()->Parent()->SetActive(!hasGold);
  // The button has hidden itself where no videos are offered.
  btnADRelive.Object()->Parent()->SetActive(!hasGold && btnADRelive.Object()->ActiveSelf());
}

engine::Routine ReliveUI::ShowForgive(ReliveUI* self) {
  constexpr float kHeadSeconds = 1.5f, kSeconds = 0.5f, kRise = 200;
  FadeIn(self->imgShowInfo.Get(), kHeadSeconds);
  // Shorter than the fade of the heading, so the offers start while it has half a second to go;
  // the way out follows 3 seconds after the start.
  co_await engine::Seconds(1);

  engine::RectTransform* const offers = self->mid.Object()->Rect();
  // Read before the tween moves it: offers that rest at y = -50 start at -250 and rise to their
  // place.
  const engine::Vec2 place = offers->AnchoredPosition();
  FadeIn(self->mid.Get(), kSeconds);
  self->mid->interactable = true;
  engine::AnimateValue<engine::Vec2>(
      self->mid.Get(), place - engine::Vec2(0, kRise), place, kSeconds,
      [offers](engine::Vec2 position) { offers->SetAnchoredPosition(position); });
  co_await engine::Seconds(2);

  self->btnForgive.Object()->SetActive(true);
  self->OnTap(self->btnForgive, [self] { self->GameOver(); });
  FadeIn(self->btnForgive.Get(), kSeconds);
  Audio::AudioControl::I().BG_PlayMsuic();  // nobody decides in silence
}

void ReliveUI::Relive(ReliveType type) {
  // The flag is tested first, so a second tap or a video that ends late can't call LevelRelive
  // again. If that refuses, the screen stays as it is.
  if (isLit_ || !TouchControl::I().LevelRelive(type)) return;
  isLit_ = true;
  // Otherwise the reveal could still bring in the way out and start the background music while the
  // lamp burns.
  reveal_.Stop();
  engine::StartRoutine(this, LightLamp(this));
}

// What was paid for is seen before the field comes back.
engine::Routine ReliveUI::LightLamp(ReliveUI* self) {
  constexpr float kSeconds = 0.2f;
  constexpr double kShines = 0.5;
  Audio::AudioControl::I().BG_PauseToneMusicCustom();
  PlaySound(AudioDefine::levelStart);
  self->mid->interactable = false;
  self->btnForgive.Object()->SetActive(false);
  // Shows what is left after the payment; isLit_ is already set, so the offers stay untouched.
  self->ReliveUI_RefreshPlayerCurrency();
  FadeIn(self->objLit.Get(), kSeconds);
  engine::Animate(self, kSeconds,
                  [self](float share) { self->imgShowInfo->alpha = self->mid->alpha = 1 - share; });
  // Longer than the fades of 0.2 seconds, so the lit lamp stands alone for about 0.3.
  co_await engine::Seconds(kShines);
  self->CloseSelf();
}

void ReliveUI::GameOver() {
  auto& control = Level::LevelControl::I();
  control.MainPlayFun()->PlayModeOver();
  control.LevelOver(true, false);
  CloseSelf();
}

void ReliveUI::CloseBefore() {
  // Covers closing by GameOver too, where the reveal may still be under way.
  reveal_.Stop();
}

}  // namespace Proj_Pvlo::UI
