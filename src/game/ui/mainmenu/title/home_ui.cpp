#include "game/ui/mainmenu/title/home_ui.h"

#include "engine/routine/patience.h"
#include "engine/scene/scene_object.h"
#include "framework/audio/audio_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/login/user_net_control.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/tap.h"
#include "game/ui/common/ui_control.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo::UI {

using GameFrame::GlobalData;
using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;

namespace {

bool IsSoundOn() {
  return GlobalData::SoundGameVolume > 0.99f;
}

}  // namespace

HomeUI::HomeUI() {
  UINode = GameFrame::EUINode::UIAlert;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeIn;
}

void HomeUI::Awake() {
  isInit = false;
  BindPlatform();
  AddTap(btnAudio.Object(), this, [this] { SwitchSound(); });
  AddTap(btnMode_Login.Object(), this, [] {
    PlaySound(GameFrame::AudioDefine::click);
    GameDefine::SetPlayMode(GamePlayMode::LevelPlay);
    UserNetControl::I().Login();
  });
  AddTap(btnMode_Offline.Object(), this, [this] { PlayOffline(); });
  engine::StartRoutine(this, LoadEffect(this));
}

void HomeUI::BindPlatform() {
  AddTap(btnPivacy.Object(), this, [this] { ReadAgreement(); });
  AddTap(btnUserDeal.Object(), this, [this] { ReadAgreement(); });
  AddTap(btnShare.Object(), this, [] { KRMSDK::AppUserManager::Instance().ShowShare("", ""); });
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, btnPivacy.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowUserProtocol, btnUserDeal.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowShare, btnShare.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::GDPRUser, BtnGDPR.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowFeedback, btnFeedBack.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowGameBanHao, btnArticle.Get());
}

engine::Routine HomeUI::LoadEffect(HomeUI* self) {
  self->effect_logo_1_id.Show(GameFrame::UiEffect::HomeLamp, self->gameObject());
  self->effect_screen_id.Show(GameFrame::UiEffect::HomeMotes, self->gameObject());
  const auto ready = [] {
    const auto* loading = Windows().GetUI<LoadingUI>();
    return !loading || loading->EffectLoadOver;
  };
  co_await engine::Run(self, engine::WaitPatiently(ready, "the loading screen"));
  self->Refresh();
  UIControl::ShowUI<LoadingUI>(false);
}

void HomeUI::Refresh() {
  imgOnceTip->Object()->SetActive(!GlobalData::ClickUserProtocol);
  GameFrame::UIExtension::SetSprite(imgAudio.Get(), IsSoundOn() ? "anniu_sy1" : "anniu_sy2", "Home");
}

void HomeUI::ReadAgreement() {
  GlobalData::ClickUserProtocol = true;
  Refresh();
}

void HomeUI::SwitchSound() {
  const bool on = !IsSoundOn();
  if (on) PlaySound(GameFrame::AudioDefine::click);
  GameFrame::AudioManager::Instance().SetGameVolume(on ? 1 : 0);
  Refresh();
}

void HomeUI::PlayOffline() {
  PlaySound(GameFrame::AudioDefine::click);
  if (!Screens::Open("OfflineUI")) return;
  GameDefine::SetPlayMode(GamePlayMode::OfflinePlay);
  SetVisible(false);
}

void HomeUI::VisibleImp(bool isShow) {
  if (!gameObject()) return;
  BaseUI::VisibleImp(isShow);
  if (isShow) {
    GameFrame::GameFrameEntry::EnterHomeUI();
    UIControl::I().ShowTopUserInfoUI(false);
    if (isInit) Audio::AudioControl::I().BG_PlayMsuic();
  }
  isInit = true;
}

void HomeUI::Dispose() {
  effect_logo_1_id.Close();
  effect_screen_id.Close();
  BaseUI::Dispose();
}

}  // namespace Proj_Pvlo::UI
