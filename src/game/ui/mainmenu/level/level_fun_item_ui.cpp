#include "game/ui/mainmenu/level/level_fun_item_ui.h"

#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/text/text.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/ui/common/tap.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/level/fun_item.h"

namespace Proj_Pvlo::UI {

LevelFunItemUI::LevelFunItemUI() {
  UINode = GameFrame::EUINode::UIWindow;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeOut;
}
LevelFunItemUI::~LevelFunItemUI() = default;

void LevelFunItemUI::Awake() {
  rate_ = GameFrame::MsgDispatcher::Subscribe("Setting_RefreshLevelPlayRate",
                                              [this](const GameFrame::MsgArgs&) { ShowRate(); });
  UIControl::I().ShowTopUserInfoUI(true);
  btnClose->clicked.Add(this, [this] { Start(); });
  btnStart->clicked.Add(this, [this] {
    PlaySound(GameFrame::AudioDefine::click);
    Start();
  });
  btnMusicRateUp->clicked.Add(this, [this] { ChangeRate(true); });
  btnMusicRateDown->clicked.Add(this, [this] { ChangeRate(false); });
  ShowRate();
  InitItems();
  effect_bg_id.Show(GameFrame::UiEffect::PanelGlow, objLevelPat.Get());
}

void LevelFunItemUI::ShowRate() {
  textMusicRate->SetText(
      GameFrame::Utility::Text::Format("x{0}", Audio::AudioConst::LevelPlayRate() / 100.f));
}

void LevelFunItemUI::ChangeRate(bool isUp) {
  PlaySound(GameFrame::AudioDefine::click);
  Touch::TouchControl::I().ChangeLevelPlayRate(isUp);
  ShowRate();
}

void LevelFunItemUI::InitItems() {
  for (const GameProductConfig* product : GetLevelItemConfigs(Level::LevelControl::I().LevelId)) {
    funitems.push_back(GameFrame::MakeItem<FunItem>(itemPattern_.Get(), scvItemList->Content()));
    funitems.back()->SetData(*product);
  }
}

void LevelFunItemUI::Start() {
  starts_ = true;
  Touch::TouchControl::I().SettleLevelItem();
  CloseSelf();
}

void LevelFunItemUI::CloseBefore() {
  BaseUI::CloseBefore();
  for (const auto& item : funitems) item->Dispose();
  if (btnStart) btnStart->clicked.Clear();
  if (btnClose) btnClose->clicked.Clear();
  Audio::AudioControl::I().BG_PauseToneMusicCustom();
  effect_bg_id.Close();
  UIControl::I().ShowTopUserInfoUI(false);
}

void LevelFunItemUI::Dispose() {
  funitems.clear();
  rate_.End();
  BaseUI::Dispose();
  // Not when the screen goes with everything else, as when the player changes the account.
  if (!starts_) return;
  Msg::MainUI_InitLevelItem.Send();
  Level::LevelControl::I().LevelStart();
}

}  // namespace Proj_Pvlo::UI
