/*
 * Links named checks to the managers that can answer them, and makes the dots ask again at a
 * steady pace. RegisterRedDots puts a question under each name, and it has to run before the
 * answers mean anything. A dot learns its name from its template or, for an activity, from the
 * table here, and the hubs go through the same table to sum up their tabs. RedDotControl only sets
 * the time of asking, while RedDotItem shows the answer.
 */
#include "game/ui/common/red_dot_control.h"

#include <algorithm>
#include <string>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "framework/core/modules/game_frame_entry.h"
#include "game/config/tables/activity_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/gifts/offline_reward_manager.h"
#include "game/progress/gifts/reward_road.h"
#include "game/progress/gifts/weeks_reward_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/week_task_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo::UI {

namespace {

using GameFrame::RedDotModule;

// An activity and what tells that it has something to give.
struct ActivityDot {
  GamePlayFun playFun;
  const char* check;
};
// The names here and those in RegisterRedDots are joined only by their text, so the compiler won't
// notice when one of them is changed alone. An activity that is missing here can't light a hub
// either.
constexpr ActivityDot kActivities[] = {
    {GamePlayFun::BraekLevel, "PlayFun_BreakLevel_CheckEnter"},
    {GamePlayFun::DailyTask, "PlayFun_DailyTask_CheckEnter"},
    {GamePlayFun::WeekSTask, "PlayFun_WeekSTask_CheckEnter"},
    {GamePlayFun::WorldTour, "PlayFun_WorldTour_CheckEnter"},
    {GamePlayFun::WeeksSigninReward, "Reward_WeekLogin_CheckToday"},
    {GamePlayFun::OfflineReward, "Reward_Offline_Check"},
    {GamePlayFun::DebutRoad, "Reward_DebutRoad_CheckEnter"},
    {GamePlayFun::LimitPalace, "Reward_LimitPalace_CheckEnter"},
};

// Whether any tab of a hub calls.
bool IsHubCalled(bool GameFunConfig::*isListed) {
  // The argument points to a bool column of the activity table, so one function serves both hubs.
  // An activity counts when it has a row, the row has that column set and its own check calls. If
  // only DailyTask meets all three, the hub still calls, and the search ends there.
  return std::any_of(std::begin(kActivities), std::end(kActivities), [isListed](const ActivityDot& dot) {
    const auto* const row = ActivityTables::Instance().dicGameFun.Find(static_cast<int>(dot.playFun));
    return row && row->*isListed && RedDotModule::IsCalled(dot.check);
  });
}

// The manager is fetched each time the check is asked, not when it is registered, so the answer
// follows its present state.
template <class Manager>
void AddGift(const char* check) {
  RedDotModule::AddTrigger(check, [] { return Data<Manager>().CanGetReward(); });
}

}  // namespace

void RegisterRedDots() {
  AddGift<PlayFun_BreakLevelManager>("PlayFun_BreakLevel_CheckEnter");
  AddGift<PlayFun_DailyTaskManager>("PlayFun_DailyTask_CheckEnter");
  AddGift<PlayFun_WeekSTaskManager>("PlayFun_WeekSTask_CheckEnter");
  AddGift<Reward_WeeksRewardManager>("Reward_WeekLogin_CheckToday");
  AddGift<OfflineRewardManager>("Reward_Offline_Check");
  AddGift<DebutRoadManager>("Reward_DebutRoad_CheckEnter");
  AddGift<LimitPalaceManager>("Reward_LimitPalace_CheckEnter");
  // Both roads begin on the page of the tour, where a won stop also brings a song.
  RedDotModule::AddTrigger("PlayFun_WorldTour_CheckEnter", [] {
    // A reward on either road therefore answers two checks, the road's own and this one.
    return Data<PlayFun_WorldTourManager>().IsSongDue() || Data<DebutRoadManager>().CanGetReward() ||
           Data<LimitPalaceManager>().CanGetReward();
  });
  // The hubs ask the other checks by name when they are asked themselves, so they keep no state of
  // their own.
  RedDotModule::AddTrigger("Activity_Enter", [] { return IsHubCalled(&GameFunConfig::isActivity); });
  RedDotModule::AddTrigger("Reward_CheckEnter", [] { return IsHubCalled(&GameFunConfig::isReward); });

  // What is new and has not been looked at.
  RedDotModule::AddTrigger("Chapter_CheckUnlockMusic",
                           [] { return Data<Player::PlayerManager>().IsNewMuiscUnlocked(); });
  RedDotModule::AddTrigger("Skin_Scene_CheckEnter",
                           [] { return Data<Skin::SkinManager>().IsGetNewSkinScene(); });
  RedDotModule::AddTrigger("User_Icon_IsGetNew",
                           [] { return Data<UserInfo::UserInfoManager>().IsGetNewUserIcon(); });
  RedDotModule::AddTrigger("User_IconFrame_IsGetNew",
                           [] { return Data<UserInfo::UserInfoManager>().IsGetNewUserIconFrame(); });
  RedDotModule::AddTrigger("User_Icon_CheckEnter", [] {
    return RedDotModule::IsCalled("User_Icon_IsGetNew") || RedDotModule::IsCalled("User_IconFrame_IsGetNew");
  });
}

void RedDotItem::Load(const engine::Attributes& attributes) {
  SetType(attributes.Text("check"));
}

void RedDotItem::SetPlayFun(GamePlayFun playFun) {
  // The search gives the end of the table for an activity that isn't listed, and that must not be
  // read; hence the test before `check` is used.
  const auto* const dot = std::find_if(std::begin(kActivities), std::end(kActivities),
                                       [playFun](const ActivityDot& one) { return one.playFun == playFun; });
  SetType(dot == std::end(kActivities) ? "" : dot->check);
}

void RedDotItem::RefreshRedDot(bool isShown) {
  Object()->SetActive(isShown);
  if (!isShown) return;
  // OutBack runs a little past full size and then settles at 1. The floor turns the share 0 of the
  // first moment into 0.01, so the scale is never zero.
  engine::Animate(
      this, 0.3f, [this](float share) { Object()->SetLocalScale(std::max(share, 0.01f)); },
      engine::Ease::OutBack);
}

void RedDotControl::OnInit() {
  // A save only runs the countdown out; the checks follow in the next Updata. Ten saves between
  // two updates thus cost one round of questions.
  saved_ = Msg::PlayerSaved.Listen([this] { untilNext_ = 0; });
}

void RedDotControl::Updata(float, float realElapseSeconds) {
  untilNext_ -= realElapseSeconds;
  if (untilNext_ > 0) return;
  untilNext_ = 1;
  GameFrame::GameFrameEntry::GetModule<RedDotModule>()->NotifyAll();
}

void RedDotControl::OnDispose() {
  // The listener holds `this`, so it is ended before the base class takes the control down.
  saved_.End();
  ControlBase::OnDispose();
}

}  // namespace Proj_Pvlo::UI
