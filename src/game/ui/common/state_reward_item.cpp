/*
 * Draws one reward in one of two layouts, a song with its cover or an item with its icon and
 * number, and lets the player take it. SetData keeps the reward, and Refresh picks the layout from
 * the item's row, so a change of state redraws the whole. A tap leads to GetReward, which calls
 * the owner's callback and then shows the reward as taken. Awake has to run before the first
 * drawing, since it notes where the icon belongs.
 */
#include "game/ui/common/state_reward_item.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "framework/audio/ui_audio_manager.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/item_const.h"
#include "game/ui/common/state_item_info_event.h"

namespace Proj_Pvlo::UI {

namespace {

constexpr int kSong = 2;  // itemType

// At most one of the three marks is on. Each layout has its own set, and a template may lack any
// of them.
void ShowMarker(RewardState state, const GameFrame::ObjectPart& lock, const GameFrame::ObjectPart& canGet,
                const GameFrame::ObjectPart& hadGet) {
  if (lock) lock->SetActive(state == RewardState::Lock);
  if (canGet) canGet->SetActive(state == RewardState::WaitGet);
  if (hadGet) hadGet->SetActive(state == RewardState::Get);
}

}  // namespace

void StateRewardItem::Awake() {
  if (imgIcon) iconPlace_ = imgIcon->Object()->Rect()->AnchoredPosition();
  OnTap(imgGetClick, AudioDefine::none, [this] { GetReward(); });
}

void StateRewardItem::SetData(const GameRewardData& reward, RewardState state) {
  rewardData_ = reward;
  Refresh(state);
}

void StateRewardItem::Refresh(RewardState state) {
  state_ = state;
  // The long press has its own copy of the state and has to learn of each change, or it would go
  // on treating a taken reward as waiting.
  if (auto* const info = imgGetClick ? imgGetClick->Object()->Get<StateItemInfoEvent>() : nullptr)
    info->Init(rewardData_, state);
  const GameItemConfig* const item = ItemTables::Instance().dicGameItem.Find(rewardData_.itemId);
  // An item without a row isn't a song; it is drawn as an item with an empty name.
  const bool isSong = item && item->funType == ItemKind::UserItem && item->itemType == kSong;
  if (objNormal) objNormal->SetActive(!isSong);
  if (objUnlock) objUnlock->SetActive(isSong);
  if (isSong)
    ShowSong(item->paramInt);
  else
    ShowItem(item ? item->name : "");
}

void StateRewardItem::ShowSong(int musicId) {
  ShowMarker(state_, objLock_Unlock, objCanGet_Unlock, objHadGet_Unlock);
  const MusicConfig* const song = MusicTables::Instance().dicMusic.Find(musicId);
  if (textName && song) textName->SetKey(song->title);
  cover_.Show(musicId, imgUnlockIcon.Get());
}

void StateRewardItem::ShowItem(const std::string& name) {
  // The `f` keeps the division from being one of whole numbers: it gives about 1.22, not 1.
  constexpr float kAlone = 137 / 112.f;  // without a number the icon is larger, and in the middle
  ShowMarker(state_, objLock, objCanGet, objHadGet);
  ItemConst::ShowReward(rewardData_, imgIcon.Get(), textCount.Get(), nullptr);
  // A count of 1 shows the name and the large icon in the middle; a count of 5 clears the name and
  // puts the icon back above its number.
  const bool isAlone = rewardData_.itemCount < 2;
  if (textName && isAlone) textName->SetKey(name);
  if (textName && !isAlone) textName->SetText("");
  if (!imgIcon) return;
  imgIcon->Object()->Rect()->SetAnchoredPosition(isAlone ? engine::Vec2(0) : iconPlace_);
  imgIcon->Object()->SetLocalScale(isAlone ? kAlone : 1);
}

void StateRewardItem::GetReward() {
  // After the first tap the state is Get, so a second one grants nothing.
  if (state_ != RewardState::WaitGet) return;
  GameFrame::PlaySound(AudioDefine::click);
  // The callback may rebuild the list and destroy this item, so a handle is taken first and
  // nothing of the item is touched before it is checked. The callback is copied as well, so that
  // it outlives the member while it runs.
  const engine::Handle<StateRewardItem> self = this;
  if (const auto grant = getRewardCallBack) grant();
  if (!self || IsDisposed()) return;  // the list was made anew
  Refresh(RewardState::Get);
  Burst();
}

void StateRewardItem::Appear(float delay) {
  constexpr float kSeconds = 0.35f, kCounting = 0.5f;
  gameObject()->SetLocalScale(0.f);
  engine::Animate(
      this, kSeconds, [this](float share) { gameObject()->SetLocalScale(std::max(share, 0.01f)); },
      engine::Ease::OutBack)
      .SetDelay(delay);
  // A tween without length serves as a timer: with a delay of 1 the sparks come at 1.175 seconds,
  // halfway through the growing.
  engine::Animate(this, 0, [this](float) { Burst(); }).SetDelay(delay + kSeconds / 2);
  if (!textCount || rewardData_.itemCount < 2) return;
  engine::Animate(this, kCounting, [this](float share) {
    // Never below 1: of 10, a share of 0.04 rounds to 0 and shows 1, while 0.26 shows 3.
    textCount->SetText(std::to_string(std::max(std::lround(rewardData_.itemCount * share), 1L)));
  }).SetDelay(delay);
}

void StateRewardItem::Burst() {
  ShowEffect(UiEffect::MarkBurst, objEffect);
}

}  // namespace Proj_Pvlo::UI
