#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Sound, vibration, touch shift, speed and language. Everything counts at once and is kept by its owner.
class SettingUI : public GameFrame::BaseUI {
  GF_SCREEN(SettingUI, "MainMenu")
  SettingUI();
  void Awake() override;
  void Refresh() override;

 private:
  void BindPlatform();
  void ChangeDetectTime(int way);
  void ChooseLanguage(int index);

  GameFrame::Part<engine::Button> btnBack{this, "btnBack"};
  GameFrame::Part<engine::Slider> objMusic{this, "objMusic"};
  GameFrame::Part<engine::Slider> silderSound{this, "silderSound"};
  GameFrame::Part<engine::Slider> silderVibration{this, "silderVibration"};
  GameFrame::Part<engine::Button> btnFadeBack{this, "btnFadeBack"};
  GameFrame::Part<engine::Button> btnShare{this, "btnShare"};
  GameFrame::Part<engine::Button> btnShowPolicy{this, "btnShowPolicy"};
  GameFrame::Part<engine::Text> textDetectAdaptTime{this, "textDetectAdaptTime"};
  GameFrame::Part<engine::Button> btnDetectAdaptAdd{this, "btnDetectAdaptAdd"};
  GameFrame::Part<engine::Button> btnDetectAdaptSub{this, "btnDetectAdaptSub"};
  GameFrame::Part<engine::Text> textSpeed{this, "textSpeed"};
  GameFrame::Part<engine::Button> btnSpeedAdd{this, "btnSpeedAdd"};
  GameFrame::Part<engine::Button> btnSpeedSub{this, "btnSpeedSub"};
  GameFrame::Part<engine::Button> btnUser{this, "btnUser"};
  GameFrame::Part<engine::Dropdown> drpLanguage{this, "drpLanguage"};
};

}  // namespace Proj_Pvlo::UI
