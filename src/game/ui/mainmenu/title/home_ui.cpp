/*
 * Runs the title screen, from which taps lead to the login, the offline songs and the platform's
 * own pages. A routine started in Awake waits for the loading screen's effects and then uncovers
 * the title. Whether an agreement has been tapped is kept in GlobalData and saved, and Refresh
 * shows it together with the sound switch. VisibleImp does what has to happen each time the title
 * comes or goes.
 */
#include "game/ui/mainmenu/title/home_ui.h"

#include "engine/routine/patience.h"
#include "engine/scene/scene_object.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/progress/login/user_net_control.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/sound_switch.h"
#include "game/ui/common/ui_control.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo::UI {

using GameFrame::GlobalData;
using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;

void HomeUI::Awake() {
  // VisibleImp reads this to tell its first call after Awake from later ones.
  isInit = false;
  BindPlatform();
  OnTap(btnAudio, AudioDefine::none, [this] {
    SwitchSound();
    Refresh();
  });
  OnTap(btnMode_Login, [] {
    GameDefine::SetPlayMode(GamePlayMode::LevelPlay);
    UserNetControl::I().Login();
  });
  OnTap(btnMode_Offline, [this] { PlayOffline(); });
  engine::StartRoutine(this, LoadEffect(this));
}

void HomeUI::BindPlatform() {
  // The two agreement buttons get a tap action that records the tap, besides being bound to the
  // platform's functions below.
  OnTap(btnPivacy, AudioDefine::none, [this] { ReadAgreement(); });
  OnTap(btnUserDeal, AudioDefine::none, [this] { ReadAgreement(); });
  OnTap(btnShare, AudioDefine::none, [] { KRMSDK::AppUserManager::Instance().ShowShare("", ""); });
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, btnPivacy.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowUserProtocol, btnUserDeal.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowShare, btnShare.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::GDPRUser, BtnGDPR.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowFeedback, btnFeedBack.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowGameBanHao, btnArticle.Get());
}

engine::Routine HomeUI::LoadEffect(HomeUI* self) {
  self->ShowEffect(UiEffect::HomeLamp, self->gameObject());
  self->ShowEffect(UiEffect::HomeMotes, self->gameObject());
  // A loading screen that doesn't exist counts as ready, so the title doesn't wait for one that
  // isn't there.
  const auto ready = [] {
    const auto* loading = Screens::Get<LoadingUI>();
    return !loading || loading->EffectLoadOver;
  };
  co_await engine::Run(self, engine::WaitPatiently(ready, "the loading screen"));
  // The title is brought up to date while the loading screen still covers it, so the player
  // doesn't see it change.
  self->Refresh();
  Screens::Show(LoadingUI::kName, false);
}

void HomeUI::Refresh() {
  // The hint shows until either of the agreements has been tapped.
  imgOnceTip->Object()->SetActive(!GlobalData::ClickUserProtocol);
  ShowSoundSwitch(imgAudio.Get());
}

void HomeUI::ReadAgreement() {
  GlobalData::ClickUserProtocol = true;
  GameFrame::UserDataPrefs::OnSave();
  Refresh();
}

void HomeUI::PlayOffline() {
  // If the offline screen doesn't open, the play mode stays as it is and the title remains in
  // sight. The title is only hidden afterwards, because the back button of OfflineUI shows it
  // again.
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
    UserNetControl::I().CheckConnect();
    // On the first call isInit is still false, so the music isn't started from here. Every later
    // showing starts it, for instance on the way back from the offline songs.
    if (isInit) Audio::AudioControl::I().BG_PlayMsuic();
  } else {
    KRMSDK::AppUserManager::Instance().CloseAntiAddiction();
  }
  // Set after hiding as well as after showing, so any first call counts.
  isInit = true;
}

}  // namespace Proj_Pvlo::UI
