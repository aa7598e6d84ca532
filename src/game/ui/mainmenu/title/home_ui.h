#pragma once

#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// The title: into the hall, offline songs, the sound, and what the platform has to say. It is hidden, not
// closed, while the player is inside.
class HomeUI : public GameFrame::BaseUI {
  GF_SCREEN(HomeUI, "MainMenu")
  HomeUI();

  void Awake() override;
  void Refresh() override;
  void VisibleImp(bool isShow) override;
  void Dispose() override;

 private:
  static engine::Routine LoadEffect(HomeUI* self);
  void BindPlatform();
  void ReadAgreement();
  void SwitchSound();
  void PlayOffline();

  GameFrame::Part<engine::Button> btnMode_Login{this, "btnMode_Login"};
  GameFrame::Part<engine::Button> btnMode_Offline{this, "btnMode_Offline"};
  GameFrame::Part<engine::Button> btnPivacy{this, "btnPivacy"};
  GameFrame::Part<engine::Button> btnUserDeal{this, "btnUserDeal"};
  GameFrame::Part<engine::Button> btnArticle{this, "btnArticle"};
  GameFrame::Part<engine::Button> btnShare{this, "btnShare"};
  GameFrame::Part<engine::Button> BtnGDPR{this, "BtnGDPR"};
  GameFrame::Part<engine::Button> btnFeedBack{this, "btnFeedBack"};
  GameFrame::Part<engine::Button> btnAudio{this, "btnAudio"};
  GameFrame::Part<engine::Image> imgAudio{this, "imgAudio"};
  GameFrame::Part<engine::Image> imgOnceTip{this, "imgOnceTip"};

  GameFrame::ShownEffect effect_logo_1_id, effect_screen_id;
  bool isInit = false;
};

}  // namespace Proj_Pvlo::UI
