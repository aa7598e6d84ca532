/*
 * Shows one difficulty of a song with its statistics and best grade, and offers either the play
 * button or a lock that explains how to open the level. InitMusicLevelInfo rewrites the whole row
 * from one config, and for a difficulty that has just been opened it starts DropLock, which waits
 * for a clear view and then calls LetLockFall. They share isLockFalling_: while it is true,
 * filling the row again leaves the lock visible although the level is open.
 */
#include "game/ui/mainmenu/songs/music_info_level_item.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/play_modes.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/songs/select_level.h"
#include "game/ui/mainmenu/songs/song_fetch.h"

namespace Proj_Pvlo::UI {

void MusicInfoUI_LevelItem::Awake() {
  OnTap(btnPlay, AudioDefine::none, [this] { Play(); });  // sounds when the level begins
  OnTap(objLevelLock, [this] { TellHowToUnlock(levelId_); });
  ShowEffect(UiEffect::PlayButtonBeam, btnPlay);
}

void MusicInfoUI_LevelItem::InitMusicLevelInfo(const Proj_Pvlo::LevelConfig& levelConfig) {
  levelId_ = levelConfig.id;
  textDifficult->SetText(DifficultName(levelConfig));
  GameFrame::UIExtension::SetSprite(
      imgDifficult.Get(), "nandutaitou_xxxx_" + std::to_string(levelConfig.difficultId), "PublicIcon");
  ShowToneStatistic(levelId_, textToneCount.Get(), textToneTime.Get());

  // Closed before the new grade is looked up: the next level may have no grade, or one without an
  // effect, and then nothing below would replace the old one.
  effect_settle_id.Close();
  const SettleScoreConfig* grade = ShowBestGrade(levelId_, imgLevelSettle.Get());
  objLevelSettle->SetActive(grade != nullptr);
  if (grade && grade->id <= Level::LevelConst::Settle_s_Id() && grade->musicInfo_settleEffect != 0)
    effect_settle_id.Show(UiEffect{grade->musicInfo_settleEffect}, objSettleEffectPat.Get());

  const bool isOpen = Player::PlayerControl::I().IsUnlockLevel(levelConfig);
  btnPlay.Object()->SetActive(isOpen);
  auto& opened = Player::PlayerControl::I().NewDifficulties;
  // The erase uses up the entry, so filling the row again does not start a second fall. A level
  // that is still locked keeps its entry, because isOpen is tested first.
  if (isOpen && std::erase(opened, levelConfig.difficultId) > 0) engine::StartRoutine(this, DropLock(this));
  objLevelLock.Object()->SetActive(!isOpen || isLockFalling_);
  gameObject()->SetActive(true);
}

void MusicInfoUI_LevelItem::Play() {
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(levelId_);
  // Modes without a recording never reach FetchSong. For the others a false from it means that
  // this tap does not start the level.
  const bool hasRecording = TraitsOf(static_cast<GamePlayMode>(level.playMode)).hasRecording;
  if (!hasRecording || FetchSong(level.levelMusicId)) SelectMusicLevel(levelId_);
}

// A won level has opened it: when nothing lies over the list any more, the lock falls off the button.
engine::Routine MusicInfoUI_LevelItem::DropLock(MusicInfoUI_LevelItem* self) {
  self->isLockFalling_ = true;
  // The level is open by now, so the lock must not answer taps with advice on unlocking while it
  // waits to fall.
  self->objLevelLock->SetInteractable(false);
  const auto isSeen = [] { return !Screens::IsOpen("UnlockMusicUI") && !Screens::IsOpen("SettleUI"); };
  co_await engine::Until(isSeen);
  co_await engine::Seconds(0.7);
  self->LetLockFall();
}

void MusicInfoUI_LevelItem::LetLockFall() {
  constexpr float kSeconds = 0.7f, kWay = 130, kTurn = 70, kShake = 0.3f, kShakeTurn = 12;
  ShowEffect(UiEffect::MarkBurst, btnPlay);
  PlaySound(AudioDefine::badge);
  engine::SceneObject* const lock = objLevelLock.Object();
  auto* const group = lock->GetOrAdd<engine::CanvasGroup>();
  const engine::Vec3 place = lock->LocalPosition();
  const auto show = [lock, group, place](float turn, float fall) {
    lock->SetLocalPosition(place - engine::Vec3(0, kWay * fall * fall, 0));
    lock->SetLocalEuler({0, 0, -turn});
    group->alpha = 1 - fall;
  };
  // The first 0.3 of the time only shakes the lock, the rest lets it fall. A share of 0.65 gives
  // fall = 0.35 / 0.7 = 0.5: turned by 35 degrees, 32.5 units down (130 * 0.25) and half
  // transparent.
  const auto step = [show](float share) {
    const float fall = std::max(share - kShake, 0.f) / (1 - kShake);
    show(fall > 0 ? kTurn * fall : kShakeTurn * std::sin(share / kShake * 12), fall);
  };
  // The lock is hidden before show(0, 0) puts it back, so the jump is not seen, and the next
  // locked level finds it upright, opaque and ready for taps.
  engine::Animate(lock, kSeconds, step, engine::Ease::Linear).OnDone([this, lock, show] {
    isLockFalling_ = false;
    lock->SetActive(false);
    show(0, 0);
    objLevelLock->SetInteractable(true);
  });
}

void MusicInfoUI_LevelItem::Hide() {
  levelId_ = 0;
  gameObject()->SetActive(false);
}

}  // namespace Proj_Pvlo::UI
