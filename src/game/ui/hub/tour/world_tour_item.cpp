/*
 * Fills one stop of the world tour strip and keeps its lock, won marks, buttons and light in step
 * with the player's progress. SetData stores the tour id and calls Refresh, which finds the song
 * to show, compares its new unlock state with the last one and updates the rest. Selection comes
 * in separately through SelectItem. Both paths meet in ShowButtons, which goes by isSelected_ and
 * isUnlock_ alone.
 */
#include "game/ui/hub/tour/world_tour_item.h"

#include <algorithm>
#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/tour/world_tour_manager.h"

namespace Proj_Pvlo::UI {

void WorldTourItem::Awake() {
  OnTap(btnStart, [this] { Screens::Open("Fun_WorldTour_Select_UI", {worldTourId_}); });
  OnTap(SlideSelectedImg, [this] {
    if (tapped) tapped(worldTourId_);
  });
  // The video may end after the stop is gone, so the callback tests a handle instead of using a
  // bare pointer. The ids are read when the video ends, not when the callback is added.
  btnMusicUnlockAD->AddVideoPlayCallBack([self = engine::Handle<WorldTourItem>(this)](bool isOver) {
    if (isOver && self)
      Data<PlayFun_WorldTourManager>().UnlockWorldTourMuiscByAD(self->worldTourId_, self->musicId_);
  });
  ShowEffect(UiEffect::TourStopGlow, imgSelect);
  // A new stop has to be darkened here, because SelectItem(false) returns early while isSelected_
  // is still false.
  ShowLight(0);
}

void WorldTourItem::SetData(int worldTourId) {
  worldTourId_ = worldTourId;
  gameObject()->SetActive(true);
  Refresh();
}

void WorldTourItem::Refresh() {
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  textTourId->SetText(lang->GetFormat("WorldTourUI.Stage", worldTourId_));
  musicId_ = Data<PlayFun_WorldTourManager>().GetWorldTourShowMusicId(worldTourId_);
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(musicId_);
  // Without a row for the song, the number is updated but texts, cover, lock and buttons stay as
  // they were.
  if (!song) return;
  textMusicName->SetKey(song->title);
  textMusicAuthor->SetKey(song->author);
  cover_.Show(musicId_, imgLevelPost.Get());
  // Only a stop already shown as locked gets the burst; on the first showing the lock is simply
  // set. A further refresh of an open stop touches the lock in neither branch, so it can't cut a
  // running burst short.
  const bool wasLocked = isShown_ && !isUnlock_;
  isUnlock_ = Player::PlayerConst::CheckMusicCanPlay(*song);
  if (wasLocked && isUnlock_)
    engine::StartRoutine(this, OpenLock(this));
  else if (!isUnlock_ || !isShown_)
    objMusicLock->SetActive(!isUnlock_);
  isShown_ = true;
  ShowWonLevels(musicId_);
  ShowButtons();
}

// When nothing lies over the tour any more, the lock bursts open.
engine::Routine WorldTourItem::OpenLock(WorldTourItem* self) {
  constexpr float kSeconds = 0.5f, kGrowth = 0.6f;
  const auto isSeen = [] { return !Screens::IsOpen("UnlockMusicUI"); };
  co_await engine::Until(isSeen);
  co_await engine::Seconds(0.3);
  co_await engine::Until(isSeen);  // another song may have been announced
  GameFrame::PlaySound(AudioDefine::badge);
  self->ShowEffect(UiEffect::MarkBurst, self->imgLevelPost);
  engine::SceneObject* const lock = self->objMusicLock.Get();
  auto* const group = lock->GetOrAdd<engine::CanvasGroup>();
  // Halfway, at share 0.5, the lock has alpha 0.5 and scale 1.3. Both are put back at the end, so
  // that a lock shown again later looks whole.
  engine::Animate(group, kSeconds, [lock, group](float share) {
    group->alpha = 1 - share;
    lock->SetLocalScale(1 + kGrowth * share);
  }).OnDone([lock, group] {
    lock->SetActive(false);
    lock->SetLocalScale(1);
    group->alpha = 1;
  });
}

void WorldTourItem::ShowWonLevels(int musicId) {
  const auto levels = Data<Player::PlayerManager>().GetMusicLevelUserDatas(musicId);
  int difficulty = 0;
  // The order of the children is the difficulty: the first stands for difficultId 1. A level
  // counts as won once its best score is above 0.
  for (const auto& mark : objSCount->Children()) {
    ++difficulty;
    const bool isWon = std::any_of(levels.begin(), levels.end(), [difficulty](const auto& level) {
      return level.BestScore > 0 &&
             MusicTables::Instance().dicLevel.At(level.LevelId).difficultId == difficulty;
    });
    mark->Children()[0]->SetActive(isWon);
    mark->Children()[1]->SetActive(!isWon);
  }
}

void WorldTourItem::ShowButtons() {
  btnStart.Object()->SetActive(isSelected_ && isUnlock_);
  btnMusicUnlockAD.Object()->SetActive(isSelected_ && !isUnlock_);
}

void WorldTourItem::SelectItem(bool isSelect) {
  constexpr float kSeconds = 0.15f;
  // Selecting a stop again in the same state must not restart the fade.
  if (std::exchange(isSelected_, isSelect) == isSelect) return;
  ShowButtons();
  lighting_.Kill();
  // The fade starts from light_, which ShowLight keeps current, so turning round at 0.4 goes on
  // from 0.4 without a jump. The old tween is killed first, or two would write the same value.
  lighting_ = engine::AnimateValue<float>(this, light_, isSelect ? 1.f : 0.f, kSeconds,
                                          [this](float share) { ShowLight(share); });
}

// The lit arch fades in while its foot grows down to make room for the button.
void WorldTourItem::ShowLight(float share) {
  constexpr float kTop = -4, kLow = 560, kHigh = 716;
  light_ = share;
  imgSelect.Object()->SetActive(share > 0);
  imgSelect->SetAlpha(share);
  // The top edge stays put while the height goes from 560 to 716; at share 0.5 it is 638.
  imgSelect.Object()->Rect()->SetInsetFromEdge(engine::RectTransform::Edge::Top, kTop,
                                               kLow + (kHigh - kLow) * share);
}

}  // namespace Proj_Pvlo::UI
