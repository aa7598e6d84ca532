// All screens of the game. A new one is added here, and nowhere else.
#include "engine/assets/template.h"
#include "framework/ui/ui_module.h"
#include "game/config/main/rooms.h"
#include "game/ui/common/anti_addiction_ui.h"
#include "game/ui/common/evaluate_ui.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/red_dot_control.h"
#include "game/ui/common/state_item_info_event.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/common/top_user_info_ui.h"
#include "game/ui/gifts/popup_reward_ui.h"
#include "game/ui/guide/guide_ui.h"
#include "game/ui/hub/activity_hub.h"
#include "game/ui/hub/fun_break_level_item.h"
#include "game/ui/hub/game_enter_ui.h"
#include "game/ui/hub/game_info_ui.h"
#include "game/ui/hub/tour/fun_world_tour_item.h"
#include "game/ui/hub/tour/fun_world_tour_select_ui.h"
#include "game/ui/hub/tour/select_unlock_ui.h"
#include "game/ui/hub/tour/tour_results.h"
#include "game/ui/hub/tournament/fun_top_tour_select_ui.h"
#include "game/ui/hub/tournament/tournament_results.h"
#include "game/ui/mainmenu/level/free_play_ui.h"
#include "game/ui/mainmenu/level/get_currency_ui.h"
#include "game/ui/mainmenu/level/level_fun_item_ui.h"
#include "game/ui/mainmenu/level/main_ui.h"
#include "game/ui/mainmenu/level/pause_ui.h"
#include "game/ui/mainmenu/level/relive_ui.h"
#include "game/ui/mainmenu/result/game_over_ui.h"
#include "game/ui/mainmenu/result/settle_break_level_ui.h"
#include "game/ui/mainmenu/result/settle_help_ui.h"
#include "game/ui/mainmenu/result/settle_ui.h"
#include "game/ui/mainmenu/rewards/public_reward_ui.h"
#include "game/ui/mainmenu/rewards/unlock_skin_scene_ui.h"
#include "game/ui/mainmenu/scenes/skin_scene_ui.h"
#include "game/ui/mainmenu/songs/chapter_ui.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/music_mode_ui.h"
#include "game/ui/mainmenu/songs/unlock_music_ui.h"
#include "game/ui/mainmenu/title/home_ui.h"
#include "game/ui/mainmenu/title/setting_ui.h"
#include "game/ui/offline/offline_results.h"
#include "game/ui/offline/offline_ui.h"
#include "game/ui/profile/idfa_ui.h"
#include "game/ui/profile/user_binding_ui.h"
#include "game/ui/profile/user_icon_ui.h"
#include "game/ui/profile/user_info_ui.h"
#include "game/ui/profile/user_rename_ui.h"
#include "game/ui/store/store_ui.h"
#include "game/ui/store/store_ver1_3_ui.h"
#include "game/ui/store/vip_ui.h"
#include "game/ui/subscribe/subscribe_advance_ver_ui.h"
#include "game/ui/subscribe/subscribe_tip_ui.h"
#include "game/ui/tasks/daily_task_page.h"
#include "game/ui/tasks/task_results.h"
#include "game/ui/tasks/week_task_page.h"

namespace Proj_Pvlo {

namespace {

// The names of the screens added through Add, in the order of adding. AllScreenNames hands them
// out; activity pages and components go into registries of their own and do not come into this
// list.
std::vector<std::string> names;

// Registers each screen class under its own kName, then notes the same names in a second pass, so
// the registry and the list can't drift apart. Both folds run from left to right: Add<UI::HomeUI,
// UI::SettingUI>() registers the two, then appends the name of HomeUI and the name of SettingUI. A
// class without a static kName does not compile. Nothing here looks for duplicates, so a screen
// listed twice would have its name in the list twice.
template <class... Screens>
void Add() {
  (GameFrame::ScreenRegistry::Add<Screens>(Screens::kName), ...);
  (names.emplace_back(Screens::kName), ...);
}

}  // namespace

// Fills three registries: components by the string that templates use, screens by their kName, and
// activity pages by their GamePlayFun value. An activity may thus need two entries, its page and,
// through Add, its result screens. Call it once, since a second call would append each name to the
// list again.
void RegisterScreens() {
  // What templates name beside the parts of the framework.
  engine::ComponentRegistry::Add<UI::AnimatedGifPlayer>("AnimatedGifPlayer");
  // The string must match what the templates hold, not the class name; renaming the class leaves
  // it as it is.
  engine::ComponentRegistry::Add<UI::StateItemInfoEvent>("StateItemInfoEvent");
  engine::ComponentRegistry::Add<UI::RedDotItem>("RedDotItem");
  // Over all others
  Add<UI::LoadingUI, UI::TipUI, UI::EvaluateUI, UI::AntiAddictionUI, UI::Top_UserInfoUI>();
  // Title
  Add<UI::HomeUI, UI::SettingUI>();
  // Songs
  Add<UI::MusicInfoUI, UI::ChapterUI, UI::MusicModeUI, UI::UnlockMusicUI>();
  // Scenes to play in
  Add<UI::Skin_SceneUI, UI::UnlockSkinSceneUI>();
  // What else there is to do
  Add<UI::GameEnterUI, UI::GameInfoUI, UI::GameFunUI, UI::GameRewardUI>();
  // The player's profile
  Add<UI::UserInfoUI, UI::UserIconUI, UI::User_Rename_UI, UI::UserBindingUI, UI::IDFAUI>();
  // Tasks
  UI::ActivityPages::Add<UI::Fun_DailyTask_Item>(GamePlayFun::DailyTask);
  // Keyed by the activity and not by a name, so this page does not show up in AllScreenNames.
  UI::ActivityPages::Add<UI::Fun_WeekSTask_Item>(GamePlayFun::WeekSTask);
  // Each of the two activities brings its own pair of result screens, so this one call appends
  // four names.
  Add<UI::Settle_DailyTask_UI, UI::GameOver_DailyTask_UI, UI::Settle_WeekSTask_UI,
      UI::GameOver_WeekSTask_UI>();
  // The world tour
  UI::ActivityPages::Add<UI::Fun_WorldTour_Item>(GamePlayFun::WorldTour);
  Add<UI::Fun_WorldTour_Select_UI, UI::SelectUnlockUI, UI::Settle_WorldTour_UI, UI::GameOver_WorldTour_UI>();
  // The tournament
  Add<UI::Fun_TopTour_Select_UI, UI::Settle_TopTour_UI, UI::GameOver_TopTour_UI>();
  // An instrument without a song
  Add<UI::FreePlayUI, UI::DrumSetPlayUI>();
  // A level
  Add<UI::MainUI, UI::LevelFunItemUI, UI::PauseUI, UI::ReliveUI, UI::GetCurrencyUI>();
  // The first song
  Add<UI::GuideUI>();
  // What the player gets
  Add<UI::PublicRewardUI, UI::PopupRewardUI>();
  // What there is to buy
  Add<UI::Store_Ver1_3_UI, UI::StoreUI, UI::VIPTipUI, UI::VIPINfoUI>();
  Add<UI::Subscribe_AdvanceVerUI, UI::SubscribeTipUI>();
  // Songs without a network
  Add<UI::OfflineUI, UI::Settle_OfflineUI, UI::GameOver_OfflineUI>();
  // Its result
  Add<UI::SettleUI, UI::GameOverUI, UI::SettleHelpUI>();
  // Result screens for one activity, beside the common ones of the line before; its page follows
  // below.
  Add<UI::Settle_BreakLevel_UI, UI::GameOver_BreakLevel_UI>();
  // Pages of the hubs
  UI::ActivityPages::Add<UI::Fun_BreakLevel_Item>(GamePlayFun::BraekLevel);
}

// Returns a copy, so callers can change it without touching the list. Before RegisterScreens has
// run it is empty.
std::vector<std::string> AllScreenNames() {
  return names;
}

}  // namespace Proj_Pvlo
