/*
 * Shows received gifts one after another on a single screen. InitRewards takes the next gift from
 * ReceivedRewards, builds its items and chooses between a plain button and a video offer. A tap or
 * a finished video leads to ShowNext, which refills the screen while gifts are waiting and
 * otherwise closes it.
 */
#include "game/ui/mainmenu/rewards/public_reward_ui.h"

#include <algorithm>
#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/time/game_time.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/item_base.h"
#include "game/ui/common/coin_flight.h"

namespace Proj_Pvlo::UI {

void PublicRewardUI::Awake() {
  OnTap(btnGet, AudioDefine::none, [this] { btnGet_Click(); });
  OnTap(textBack, AudioDefine::none, [this] { btnGet_Click(); });
  btnGetAD->AddVideoPlayCallBack([this](bool isOver) { btnGetAD_CallBack(isOver); });
  ShowEffect(UiEffect::RewardTitle, objTitle);
  InitRewards();
}

void PublicRewardUI::InitRewards() {
  constexpr float kFirst = 0.25f, kNext = 0.12f;  // seconds
  // The exchange empties RewardItems before the old items are disposed of, so the size used below
  // counts from 0 again: the new items appear after 0.25, 0.37, 0.49 s and so on.
  for (const auto& item : std::exchange(RewardItems, {})) item->Dispose();
  gift_ = ReceivedRewards::TakeNext();
  for (const GameRewardData& reward : gift_.rewards) {
    auto item = MakeItem<StateRewardItem>(rewardPattern.Object(), objRewardList.Object());
    item->SetData(reward, RewardState::Show);
    item->Appear(kFirst + kNext * static_cast<float>(RewardItems.size()));
    RewardItems.push_back(std::move(item));
  }
  // Many stand closer together.
  const float wanted = rewardPattern->Rect()->Size().x * 1.2f * static_cast<float>(RewardItems.size());
  // Shrinks the row only when it is too wide. For a list 600 wide and items 100 wide, 8 items want
  // 960 and get a scale of 0.625; 4 want 480 and stay at 1. The inner max covers an empty gift.
  objRewardList->SetLocalScale(std::min(objRewardList->Rect()->Size().x / std::max(wanted, 1.f), 1.f));
  ShowButtons();
  shownAt_ = engine::GameTime().UnscaledTime();
  PlaySound(AudioDefine::ui_getReward);
}

void PublicRewardUI::ShowButtons() {
  // Only a multiple above 1 brings an offer. The gift itself counts as the first share, so 3 is
  // announced as 2 more.
  const int multiple = gift_.video.ADRewardMul;
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  objTitle->GetBelow<engine::Text>()->SetKey(multiple == 0 ? "NormalUI.GetExtra" : "Normal.GetReward");
  if (multiple > 1) {
    btnGetAD.Object()->GetBelow<engine::Text>(true)->SetText(
        lang->GetFormat("NormalUI.RewardMul", multiple - 1));
    btnGetAD->ResetVideoBtnData(gift_.video.ADReportId);
  }
  // The button hides itself where no videos are offered.
  btnGetAD.Object()->SetActive(multiple > 1);
  const bool hasOffer = btnGetAD.Object()->ActiveSelf();
  textBack->Object()->SetActive(hasOffer);
  btnGet->Object()->SetActive(!hasOffer);
}

void PublicRewardUI::btnGet_Click() {
  constexpr double kSeen = 0.5;  // seconds; a hasty second tap was meant for what stood here before
  if (engine::GameTime().UnscaledTime() - shownAt_ < kSeen) return;
  PlaySound(AudioDefine::close);
  ShowNext();
}

// Only the items of the last gift fly to the purse; earlier ones are simply replaced.
void PublicRewardUI::ShowNext() {
  if (ReceivedRewards::AreWaiting()) return InitRewards();
  for (const auto& item : RewardItems) FlyToPurse(item->RewardData().itemId, item->Icon());
  CloseSelf();
}

void PublicRewardUI::btnGetAD_CallBack(bool isOver) {
  if (!isOver) return;
  // Taking the gift out of gift_ means a second call of this callback finds no rewards and pays
  // nothing. With 10 pieces and a multiple of 3 it adds 10 * 2 = 20, as the first 10 are not part
  // of this payment.
  const ReceivedRewards::Gift paid = std::exchange(gift_, {});
  for (const GameRewardData& reward : paid.rewards)
    if (const auto item = FactoryBase(reward.itemId).Produce())
      item->AddReward(reward.itemCount * (paid.video.ADRewardMul - 1), {.ADRewardMul = 0});
  ShowNext();
}

}  // namespace Proj_Pvlo::UI
