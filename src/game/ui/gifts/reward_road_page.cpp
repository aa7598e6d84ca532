/*
 * Builds a row of lights from the rungs of a RewardRoad and runs a glowing wire along it up to the
 * last rung passed. Awake makes the lights, the texts and the suggested songs; Entered then
 * scrolls the row and animates ShowWire, which switches on each light as the wire gets to it.
 * Entered and ShowWire need the lights that Awake made, and light number i belongs to rung number
 * i. The two classes at the end differ only in the road and the looks they hand over.
 */
#include "game/ui/gifts/reward_road_page.h"

#include <algorithm>
#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/ui/hub/activity_hub.h"

namespace Proj_Pvlo::UI {

namespace {

// A step goes from left edge to left edge, so the gap between two lights is 234 - 170 = 64.
constexpr float kWidth = 170, kStep = 234;  // of the lights, as the template has them
constexpr float kEnd = 20;                  // of the wire, beyond the first and the last

// Counted from the left edge of the row: stage 0 gives 85, stage 2 gives 553.
float MiddleOf(int stage) {
  return kStep * static_cast<float>(stage) + kWidth / 2;
}

}  // namespace

void RoadRewardItem::SetData(RewardRoad& road, const Rung& rung) {
  textLevelCount->SetText(std::to_string(rung.threshold));
  imgLit->SetActive(false);
  rewardItem = std::make_shared<StateRewardItem>();
  Keep(rewardItem);
  rewardItem->InstantiateNoNewItem(StateReward.Object());
  // The id is copied, so the callback doesn't depend on `rung`; the road is held by reference and
  // must outlive the item.
  rewardItem->getRewardCallBack = [&road, id = rung.id] { road.GetReward(id); };
  rewardItem->SetData(rung.reward, road.StateOf(rung.id));
  StateReward->SetActive(true);
  gameObject()->SetActive(true);
}

void RoadRewardItem::Light(bool isNew) {
  constexpr float kSwell = 0.3f, kSeconds = 0.4f;
  isLit_ = true;
  imgLit->SetActive(true);
  if (!isNew) return;
  ShowEffect(UiEffect::MarkBurst, imgLit);
  // 4 * share * (1 - share) is 0 at both ends and 1 in the middle, so the light swells from 1 to
  // 1.3 and comes back to exactly 1.
  engine::Animate(this, kSeconds,
                  [this](float share) { imgLit->SetLocalScale(1 + kSwell * 4 * share * (1 - share)); });
}

void RoadRecommendItem::Awake() {
  OnTap(gameObject(), [this] {
    if (auto* const hub = Screens::Get<GameRewardUI>()) hub->GoRecommendMusic(musicId_);
  });
  gameObject()->SetActive(true);
}

void RoadRecommendItem::SetData(const MusicConfig& song) {
  musicId_ = song.id;
  textRecomMusicTitle->SetKey(song.title);
  cover_.Show(song.id, imgRecomMusicPost.Get());
}

void RewardRoadPage::Awake() {
  InitRoad();
  InitProgress();
  InitRecommendMusic();
  ShowEffect(looks_.title, imgTitle);
  ShowEffect(looks_.count, textAllLevel);
}

void RewardRoadPage::InitRoad() {
  for (const Rung& rung : road_.Rungs()) {
    auto stage = MakeItem<RoadRewardItem>(stagePattern_.Get(), objRoadList.Object());
    stage->SetData(road_, rung);
    stages_.push_back(std::move(stage));
  }
  // The last light has no gap after it: three lights need 3 * 234 - 64 = 638.
  scvRoadList->Content()->Rect()->SetWidth(kStep * static_cast<float>(stages_.size()) - (kStep - kWidth));
}

void RewardRoadPage::InitProgress() {
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  const auto toNext = road_.ToNext();
  textNextPro->SetText(toNext ? lang->GetFormat(looks_.next, *toNext) : lang->GetFormat(looks_.nextOver));
  textAllLevel->SetText(std::to_string(road_.Reached()));
}

void RewardRoadPage::InitRecommendMusic() {
  constexpr int kSongs = 3;
  for (const MusicConfig* song : road_.SongsAhead(kSongs))
    MakeItem<RoadRecommendItem>(songPattern_.Get(), objRecommendMusicList.Object())->SetData(*song);
}

// The light runs along the wire to where the player stands.
void RewardRoadPage::Entered() {
  // With three rungs passed the wire stops at the middle of the third light, 553; with all passed
  // it runs 20 beyond the row, and with none it stays at 0.
  constexpr float kSeconds = 0.6f;
  const int passed = road_.PassedRungs();
  const bool isDone = passed == static_cast<int>(stages_.size());
  const float length = scvRoadList->Content()->Rect()->Size().x, way = isDone   ? length + kEnd
                                                                       : passed ? MiddleOf(passed - 1)
                                                                                : 0;
  const float room = length - scvRoadList.Object()->Rect()->Size().x;
  // With five passed, 2 * 234 = 468 may scroll out of sight. Fewer than three make this negative,
  // which the clamp below turns into the start of the row. A row that fits its window has no room
  // to scroll, and the check on `room` also keeps the division from zero.
  const float hidden = kStep * static_cast<float>(passed - 3);  // the last three that are lit stay in sight
  if (room > 0) scvRoadList->SetNormalizedPosition({std::clamp(hidden / room, 0.f, 1.f), 1});
  imgProHandle->SetActive(passed > 0 && !isDone);
  engine::Animate(this, kSeconds, [this, way](float share) { ShowWire(way * share); });
}

void RewardRoadPage::ShowWire(float length) {
  // The wire begins 20 before the row, hence the added kEnd. A length of 0 leaves it wholly dark
  // instead of showing that first bit.
  sliderPro->fill = length > 0 ? (length + kEnd) / sliderPro->Size().x : 0;
  imgProHandle->Rect()->SetAnchoredPosition({length, imgProHandle->Rect()->AnchoredPosition().y});
  const auto rungs = road_.Rungs();
  // Runs on each frame of the animation, so IsLit keeps a light from being lit twice. Sparks are
  // for rungs whose reward still waits to be taken.
  for (size_t i = 0; i < stages_.size(); ++i)
    if (!stages_[i]->IsLit() && length >= MiddleOf(static_cast<int>(i)))
      stages_[i]->Light(road_.StateOf(rungs[i].id) == RewardState::WaitGet);
}

Reward_DebutRoad_Item::Reward_DebutRoad_Item()
    : RewardRoadPage(Data<DebutRoadManager>(),
                     {"DebutRoadUI.Next", "DebutRoadUI.NextOver", UiEffect::RoadTitle, UiEffect::RoadCount}) {
}

Reward_LimitPalace_Item::Reward_LimitPalace_Item()
    : RewardRoadPage(Data<LimitPalaceManager>(), {"LimitPalaceUI.Next", "LimitPalaceUI.NextOver",
                                                  UiEffect::PalaceTitle, UiEffect::PalaceCount}) {}

}  // namespace Proj_Pvlo::UI
