/*
 * Collects what the separate parts of the game contribute and hands it to the registries where the
 * rest looks it up. JoinRooms fills those for play, activities and screens, RegisterPlayerData
 * fills the pool of data managers, and AllControls returns the shared controls. Activities are
 * found by their GamePlayFun value and data managers by type and game name, so a new one needs its
 * line here.
 */
#include "game/config/main/rooms.h"

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "game/config/shared/process_control.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/modes/register_play.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/progress/gifts/offline_reward_manager.h"
#include "game/progress/gifts/reward_road.h"
#include "game/progress/gifts/weeks_reward_manager.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/vip_manager.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/playfun/play_fun_break_level.h"
#include "game/progress/playfun/play_fun_level.h"
#include "game/progress/playfun/play_fun_world_tour.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/play_fun_task.h"
#include "game/progress/tasks/week_task_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/red_dot_control.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/gifts/offline_reward_page.h"
#include "game/ui/gifts/reward_road_page.h"
#include "game/ui/gifts/weeks_signin_page.h"
#include "game/ui/guide/guide_control.h"
#include "game/ui/guide/guide_manager.h"
#include "resources/media/download_control.h"

namespace Proj_Pvlo {

void JoinRooms() {
  RegisterPlay();
  RegisterActivities();
  RegisterScreens();
}

// Two registries use GamePlayFun values as keys: PlayFunRegistry takes the classes behind levels
// and tasks, ActivityPages the reward pages. No value is entered in both. Offline and
// OfflineReward are different keys, the first for a class of play and the second for a page.
void RegisterActivities() {
  Level::PlayFunRegistry::Add<PlayFun_SelectLevel>(GamePlayFun::SelectLevel);
  Level::PlayFunRegistry::Add<PlayFun_BreakLevel>(GamePlayFun::BraekLevel);
  Level::PlayFunRegistry::Add<PlayFun_WorldTour>(GamePlayFun::WorldTour);
  Level::PlayFunRegistry::Add<PlayFun_Offline>(GamePlayFun::Offline);
  Level::PlayFunRegistry::Add<PlayFun_DailyTask>(GamePlayFun::DailyTask);
  Level::PlayFunRegistry::Add<PlayFun_WeekSTask>(GamePlayFun::WeekSTask);
  UI::ActivityPages::Add<UI::Reward_WeeksSigninReward_Item>(GamePlayFun::WeeksSigninReward);
  UI::ActivityPages::Add<UI::Reward_DebutRoad_Item>(GamePlayFun::DebutRoad);
  UI::ActivityPages::Add<UI::Reward_OfflineReward_Item>(GamePlayFun::OfflineReward);
  UI::ActivityPages::Add<UI::Reward_LimitPalace_Item>(GamePlayFun::LimitPalace);
  UI::RegisterRedDots();
}

// Since the order here is the order of loading, a manager that reads another one's data while it
// loads has to stand below that one. Moving a line can therefore change what a manager finds at
// the start.
void RegisterPlayerData() {
  auto& pool = GameFrame::DataManagerPool::Instance();
  const std::string& game = GameFrame::AppSetting::MineGameName();
  pool.Register<VIPManager>(game, true);
  pool.Register<UserInfo::UserInfoManager>(game, true);
  pool.Register<Skin::SkinManager>(game, true);
  pool.Register<Player::PlayerManager>(game, true);
  pool.Register<IapManager>(game, true);
  pool.Register<PlayFun_WorldTourManager>(game, true);
  pool.Register<Level::LevelManager>(game, true);
  pool.Register<Item::ItemManager>(game, true);
  pool.Register<PlayFun_BreakLevelManager>(game, true);
  pool.Register<PlayFun_DailyTaskManager>(game, true);
  pool.Register<PlayFun_WeekSTaskManager>(game, true);
  pool.Register<GuideManager>(game, true);
  pool.Register<DebutRoadManager>(game, true);
  pool.Register<LimitPalaceManager>(game, true);
  pool.Register<OfflineRewardManager>(game, true);
  pool.Register<Reward_WeeksRewardManager>(game, true);
  // This adds no manager to the pool; the kinds of items are set up in the same step, so a caller
  // needs only one call for both.
  RegisterItemKinds();
}

// The position decides which control sees another's work in the same round of updates. UIControl
// stands before LevelControl, for example, so a change that LevelControl makes in its update
// reaches the update of UIControl one round later. The pointers are shared with the controls' own
// singletons, so the list doesn't own them alone.
std::vector<std::shared_ptr<GameFrame::IControl>> AllControls() {
  return {ProcessControl::Shared(),
          UI::UIControl::Shared(),
          UserNetControl::Shared(),
          Audio::AudioControl::Shared(),
          Level::LevelControl::Shared(),
          Touch::TouchControl::Shared(),
          Player::PlayerControl::Shared(),
          GuideControl::Shared(),
          AchieveControl::Shared(),
          UI::RedDotControl::Shared(),
          GameFrame::DownloadControl::Shared()};
}

}  // namespace Proj_Pvlo
