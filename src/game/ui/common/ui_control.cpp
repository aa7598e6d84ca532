#include "game/ui/common/ui_control.h"

#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "game/config/tables/activity_tables.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/common/top_user_info_ui.h"

namespace Proj_Pvlo::UI {

void UIControl::OnInit() {
  const auto onChange = [this](const GameFrame::BaseUI* window) {
    if (window->ClassName() != TipUI::kName) CloseItemInfo();
  };
  opened_ = GameFrame::Msg::OpenUI.Listen(onChange);
  closed_ = GameFrame::Msg::CloseUI.Listen(onChange);
}

void UIControl::OnDispose() {
  Screens::Close(LoadingUI::kName);
  opened_.End();
  closed_.End();
  ActiveUpdate(false);
  ControlBase::OnDispose();
}

bool UIControl::ShowGameEnter(GamePlayFun gamePlayFun) {
  if (gamePlayFun == GamePlayFun::SelectLevel) return Screens::Open("MusicInfoUI");
  const GameFunConfig* row = ActivityTables::Instance().dicGameFun.Find(static_cast<int>(gamePlayFun));
  if (!row) return false;
  if (!ActivityPages::Has(gamePlayFun)) {
    Screens::Tell("Tip.Later");
    return false;
  }
  return Screens::Open(row->isActivity ? "GameFunUI" : "GameRewardUI", {gamePlayFun});
}

void UIControl::ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 pos) {
  Screens::Open<TipUI>().ShowItemInfo(rewardData, pos);
}

void UIControl::CloseItemInfo() {
  if (auto* tip = Screens::Get<TipUI>()) tip->CloseItemInfo();
}

void UIControl::ShowTopUserInfoUI(bool isShow) {
  Screens::Show(Top_UserInfoUI::kName, isShow);
}

bool UIControl::IsIPadScreen() {
  constexpr float kLeastRatio = 16 / 9.f - 0.1f;
  const engine::Vec2 screen = engine::Screen::Size();
  return screen.x / screen.y < kLeastRatio;
}

}  // namespace Proj_Pvlo::UI
