/*
 * Lays out seven days with their gifts and repaints them from Reward_WeeksRewardManager, which
 * owns the state. A tap on a gift goes from the reward item through the day's `taken` to the page,
 * which asks the manager for the gift and then tells its own `taken`. The items are made once in
 * Awake; after that the refresh message only fills them again.
 */
#include "game/ui/gifts/weeks_signin_page.h"

#include <string>

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/gifts/weeks_reward_manager.h"

namespace Proj_Pvlo::UI {

namespace {

constexpr int kLastDay = 7;

Reward_WeeksRewardManager& Gifts() {
  return Data<Reward_WeeksRewardManager>();
}

// Until when today's gift waits, or when the next one comes.
std::string Until() {
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  if (Gifts().CanGetReward()) return lang->GetFormat("WeeksSigninReward.Today");
  const int today = Gifts().GetTodayRewardIndex();
  // After day 3 the text names day 4; after day 7 there is no next day to name.
  return today < kLastDay ? lang->GetFormat("WeeksSigninReward.Tomorrow", today + 1)
                          : lang->GetFormat("WeeksSigninReward.NextWeek");
}

}  // namespace

void DayRewardItem::Awake() {
  rewardItem = std::make_shared<StateRewardItem>();
  Keep(rewardItem);
  rewardItem->InstantiateNoNewItem(StateReward.Object());
  // `taken` is looked up at the tap, since the page sets it only after the item has been made.
  rewardItem->getRewardCallBack = [this] {
    if (taken) taken();
  };
  gameObject()->SetActive(true);
  StateReward->SetActive(true);
}

void DayRewardItem::SetData(const Rung& gift, RewardState state, bool isToday) {
  day->SetKey("WeeksSigninReward.DayText" + std::to_string(gift.threshold));
  SeletedBg->SetActive(isToday);
  rewardItem->SetData(gift.reward, state);
  // Items are filled again and again, so the old effect must go first, or a day whose gift has
  // been taken would go on glowing.
  effect_get_.Close();
  if (state != RewardState::WaitGet) return;
  if (gift.threshold == kLastDay)
    effect_get_.Show(UiEffect::SeventhDayReady, gameObject());
  else
    effect_get_.Show(UiEffect::DayReady, StateReward.Object());
}

void Reward_WeeksSigninReward_Item::Awake() {
  InitDayRewardItem();
  ShowEffect(UiEffect::DayTitle, TitleImg);
  ShowEffect(UiEffect::DayMotes, BestRewardIcon);
  Listen(Msg::WeekSignin_Status_Refresh, [this] { RefreshWeekSignUI(); });
}

void Reward_WeeksSigninReward_Item::Entered() {
  // The third value is 0 while today's gift can be taken, otherwise 1.
  ReportStart("signin7day", std::to_string(Gifts().userData.weekRewardId), Gifts().CanGetReward() ? 0 : 1,
              std::to_string(Gifts().GetTodayRewardIndex()));
}

void Reward_WeeksSigninReward_Item::InitDayRewardItem() {
  // Days 1 to 3 go into the first row and 4 to 6 into the second, all copied from the pattern. The
  // seventh has a place of its own in the template and is added last, so that index i stays day i
  // + 1.
  for (int day = 1; day < kLastDay; ++day)
    dayRewardItems.push_back(
        MakeItem<DayRewardItem>(dayPattern_.Get(), (day <= 3 ? DaysContent : DaysContent2).Object()));
  const auto last = std::make_shared<DayRewardItem>();
  Keep(last);
  last->InstantiateNoNewItem(LastDayReward.Object());
  dayRewardItems.push_back(last);
  for (const auto& item : dayRewardItems) item->taken = [this] { GetWeekSigninReward(); };
  RefreshWeekSignUI();
}

void Reward_WeeksSigninReward_Item::RefreshWeekSignUI() {
  const auto gifts = Gifts().Rungs();
  // Gifts and items are paired by index, so the manager may list no more gifts than the seven
  // items made.
  for (size_t i = 0; i < gifts.size(); ++i) {
    const int day = gifts[i].threshold;
    dayRewardItems[i]->SetData(gifts[i], Gifts().StateOf(day), day == Gifts().GetTodayRewardIndex());
  }
  textUntil->SetText(Until());
}

void Reward_WeeksSigninReward_Item::GetWeekSigninReward() {
  Gifts().GetWeekSigninReward();
  if (taken) taken();
}

}  // namespace Proj_Pvlo::UI
