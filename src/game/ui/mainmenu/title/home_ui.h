#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// The title: into the hall, offline songs, the sound, and what the platform has to say. It is hidden, not
// closed, while the player is inside.
class HomeUI : public GameFrame::BaseUI {
  GF_SCREEN(HomeUI, "MainMenu")
  HomeUI() {
    UINode = EUINode::UIAlert;
    CloseAnim = EUIAnim::FadeIn;
  }

  void Awake() override;
  void Refresh() override;
  void VisibleImp(bool isShow) override;

 private:
  static engine::Routine LoadEffect(HomeUI* self);
  void BindPlatform();
  void ReadAgreement();
  void PlayOffline();

  Part<engine::Button> btnMode_Login{this, "btnMode_Login"};
  Part<engine::Button> btnMode_Offline{this, "btnMode_Offline"};
  Part<engine::Button> btnPivacy{this, "btnPivacy"};
  Part<engine::Button> btnUserDeal{this, "btnUserDeal"};
  Part<engine::Button> btnArticle{this, "btnArticle"};
  Part<engine::Button> btnShare{this, "btnShare"};
  Part<engine::Button> BtnGDPR{this, "BtnGDPR"};
  Part<engine::Button> btnFeedBack{this, "btnFeedBack"};
  Part<engine::Button> btnAudio{this, "btnAudio"};
  Part<engine::Image> imgAudio{this, "imgAudio"};
  Part<engine::Image> imgOnceTip{this, "imgOnceTip"};

  bool isInit = false;
};

}  // namespace Proj_Pvlo::UI
