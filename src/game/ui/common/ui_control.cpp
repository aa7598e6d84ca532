/*
 * Opens screens on request, lays the item card and the user bar over them, and leads the player
 * back when a screen is lost. While the control lives, it listens to windows opening and closing,
 * which puts the item card away. OnDispose takes back the listeners and the hook that OnInit has
 * set.
 */
#include "game/ui/common/ui_control.h"

#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/login/user_net_control.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/common/top_user_info_ui.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

namespace {

constexpr const char *kHall = "MusicInfoUI", *kTitle = "HomeUI", *kField = "MainUI";

// The player sees a screen that leads on, not just what lies over or under others.
bool IsAnywhere() {
  const std::set<std::string> beside{kField, LoadingUI::kName, TipUI::kName, Top_UserInfoUI::kName};
  const auto* windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  for (const std::string& name : windows->OpenNames())
    if (!beside.contains(name) && windows->GetUI(name)->IsVisible()) return true;
  return false;
}

}  // namespace

void UIControl::OnInit() {
  const auto onChange = [this](const GameFrame::BaseUI* window) {
    // The tip screen itself is passed over, so that opening it for a card doesn't close that card.
    if (window->ClassName() != TipUI::kName) CloseItemInfo();
  };
  opened_ = GameFrame::Msg::OpenUI.Listen(onChange);
  closed_ = GameFrame::Msg::CloseUI.Listen(onChange);
  GameFrame::UIModule::Host().lost = [this](const std::string& name) { LeadBackFrom(name); };
}

void UIControl::OnDispose() {
  Screens::Close(LoadingUI::kName);
  GameFrame::UIModule::Host().lost = nullptr;
  opened_.End();
  closed_.End();
  barWishes_.clear();
  ActiveUpdate(false);
  ControlBase::OnDispose();
}

void UIControl::LeadBackFrom(const std::string& lostScreen) {
  lostScreens_.insert(lostScreen);
  Screens::Tell("Tip.ScreenLost");
  // Losing the field leads back in any case. For another screen, a visible one that leads on is
  // enough to stay.
  if (lostScreen != kField && IsAnywhere()) return;
  Level::LevelControl::I().LevelOver(false, false);
  Screens::CloseWindows();
  // The ways back in order: the login while the hall isn't lost, then the title, then the exit
  // dialog. Lost names are kept, so a way that has failed isn't tried again.
  if (!lostScreens_.contains(kHall)) return UserNetControl::I().Login();
  Screens::Show(LoadingUI::kName, false);
  if (lostScreens_.contains(kTitle)) return KRMSDK::SDKToolManager::Instance().ShowExitDialog();
  Screens::Show(kTitle, true);
}

bool UIControl::ShowGameEnter(GamePlayFun gamePlayFun) {
  if (gamePlayFun == GamePlayFun::SelectLevel) return Screens::Open("MusicInfoUI");
  if (!ActivityPages::Has(gamePlayFun)) {
    Screens::Tell("Tip.Later");
    return false;
  }
  return Screens::OpenActivity(gamePlayFun);
}

void UIControl::ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 pos) {
  Screens::Open<TipUI>().ShowItemInfo(rewardData, pos);
}

void UIControl::CloseItemInfo() {
  if (auto* tip = Screens::Get<TipUI>()) tip->CloseItemInfo();
}

void UIControl::ShowTopUserInfoUI(bool isShow) {
  wasBarShown_ = isShow;
  Screens::Show(Top_UserInfoUI::kName, isShow);
}

// Wishes are numbered upwards, so the map's last is the newest. With 1 shown and 2 hidden, ending
// 2 shows the bar again; ending 1 first leaves it hidden, as 2 still counts.
engine::Subscription UIControl::HoldTopUserInfoUI(bool isShown) {
  const auto* const bar = Screens::Get<Top_UserInfoUI>();
  // Only the first wish notes the state to return to; later ones would note what a wish has made
  // of it.
  if (barWishes_.empty()) wasBarShown_ = bar && bar->IsVisible();
  const int wish = ++lastBarWish_;
  barWishes_[wish] = isShown;
  Screens::Show(Top_UserInfoUI::kName, isShown);
  return engine::Subscription([this, wish] {
    if (barWishes_.erase(wish) == 0) return;  // the game ends
    Screens::Show(Top_UserInfoUI::kName, barWishes_.empty() ? wasBarShown_ : barWishes_.rbegin()->second);
  });
}

bool UIControl::IsIPadScreen() {
  // About 1.68, so 4:3 (1.33) and 16:10 (1.6) count as such a screen and 16:9 (1.78) doesn't.
  constexpr float kLeastRatio = 16 / 9.f - 0.1f;
  const engine::Vec2 screen = engine::Screen::Size();
  return screen.x / screen.y < kLeastRatio;
}

}  // namespace Proj_Pvlo::UI
