/*
 * Holds the controls of the settings screen but none of the settings. Handlers bound in Awake
 * change values that live elsewhere, and Refresh fills the controls from them.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Sound, vibration, touch shift, speed and language. Everything counts at once and is kept by its owner.
class SettingUI : public GameFrame::BaseUI {
  GF_SCREEN(SettingUI, "MainMenu")
  SettingUI() { UINode = EUINode::UIStory; }
  void Awake() override;
  void Refresh() override;

 private:
  void BindPlatform();
  // Takes 1 for a step up and -1 for a step down. A step that would leave the range changes
  // nothing.
  void ChangeDetectTime(int way);
  void ChooseLanguage(int index);

  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Slider> objMusic{this, "objMusic"};
  // Like the other two sliders it works as a switch that a tap flips. The string names an object
  // of the template, so its spelling can't be changed here alone.
  Part<engine::Slider> silderSound{this, "silderSound"};
  Part<engine::Slider> silderVibration{this, "silderVibration"};
  Part<engine::Button> btnFadeBack{this, "btnFadeBack"};
  Part<engine::Button> btnShare{this, "btnShare"};
  Part<engine::Button> btnShowPolicy{this, "btnShowPolicy"};
  Part<engine::Text> textDetectAdaptTime{this, "textDetectAdaptTime"};
  Part<engine::Button> btnDetectAdaptAdd{this, "btnDetectAdaptAdd"};
  Part<engine::Button> btnDetectAdaptSub{this, "btnDetectAdaptSub"};
  Part<engine::Text> textSpeed{this, "textSpeed"};
  Part<engine::Button> btnSpeedAdd{this, "btnSpeedAdd"};
  Part<engine::Button> btnSpeedSub{this, "btnSpeedSub"};
  Part<engine::Button> btnUser{this, "btnUser"};
  Part<engine::Dropdown> drpLanguage{this, "drpLanguage"};
};

}  // namespace Proj_Pvlo::UI
