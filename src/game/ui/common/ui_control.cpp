#include "game/ui/common/ui_control.h"

#include <any>

#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/config_mgr.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/common/top_user_info_ui.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

void UIControl::OnInit() {
  const auto onChange = [this](const GameFrame::MsgArgs& args) {
    const auto* window = args.empty() ? nullptr : std::any_cast<GameFrame::BaseUI*>(&args[0]);
    if (window && (*window)->ClassName() != TipUI::kName) CloseItemInfo();
  };
  opened_ = GameFrame::MsgDispatcher::Subscribe("OpenUI", onChange);
  closed_ = GameFrame::MsgDispatcher::Subscribe("CloseUI", onChange);
}

void UIControl::OnDispose() {
  Windows().Close<LoadingUI>();
  opened_.End();
  closed_.End();
  ActiveUpdate(false);
  ControlBase::OnDispose();
}

bool UIControl::ShowGameEnter(GamePlayFun gamePlayFun) {
  if (gamePlayFun == GamePlayFun::SelectLevel) return Open("MainMenu", "MusicInfoUI");
  const GameFunConfig* row = ConfigMgr::Instance().dicGameFun.Find(static_cast<int>(gamePlayFun));
  if (!row) return false;
  return Open("Activity", row->isActivity ? "GameFunUI" : "GameRewardUI", {gamePlayFun});
}

void UIControl::ShowUIRootBG(bool isShow) {
  auto* loading = Windows().GetUI<LoadingUI>();
  if (loading && loading->imgRootGO) loading->imgRootGO->SetActive(isShow);
}

void UIControl::ShowTip(const std::string& detail) {
  Windows().Show<TipUI>()->ShowTip(detail);
}

void UIControl::ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 pos) {
  Windows().Show<TipUI>()->ShowItemInfo(rewardData, pos);
}

void UIControl::CloseItemInfo() {
  if (auto* tip = Windows().GetUI<TipUI>()) tip->CloseItemInfo();
}

void UIControl::ShowTopUserInfoUI(bool isShow) {
  ShowUI<Top_UserInfoUI>(isShow);
}

bool UIControl::IsIPadScreen() {
  constexpr float kLeastRatio = 16 / 9.f - 0.1f;
  const engine::Vec2 screen = engine::Screen::Size();
  return screen.x / screen.y < kLeastRatio;
}

bool UIControl::Open(const std::string& folder, const std::string& className, GameFrame::UIArgs args) {
  if (!GameFrame::ScreenRegistry::All().ContainsKey(className)) {
    const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
    KRMSDK::SDKToolManager::Instance().ShowToast(lang->Get("Tip.Later"));
    return false;
  }
  if (GameFrame::BaseUI* open = Windows().GetUI(className))
    open->SetVisible(true);
  else
    Windows().Open(folder, className, std::move(args));
  return true;
}

bool UIControl::ShowStoreType(StoreType type) {
  return Open("MainMenu", "Store_Ver1_3_UI", {type});
}

}  // namespace Proj_Pvlo::UI
