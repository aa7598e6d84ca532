#pragma once

#include <string>

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "sdk/user/anti_addiction.h"

namespace Proj_Pvlo::UI {

// One line of text that runs over the title page, again and again.
class AntiAddictionUI : public GameFrame::BaseUI {
  GF_SCREEN(AntiAddictionUI, "MainMenu")
  AntiAddictionUI() { UINode = EUINode::UIMessage; }
  void Awake() override;

 private:
  Part<engine::Text> AntiAddictionTxt{this, "AntiAddictionTxt"};
};

// Shows it once in a run, to those whom it is meant for.
class AntiAddiction : public KRMSDK::IAntiAddiction {
 public:
  void InitAntiAddiction(bool isTop, float OffsetY) override;
  void ShowAntiAddiction(const std::string& ContentCorlor, const std::string& txtContent) override;
  void CloseAntiAddiction() override;

 private:
  bool isTop_ = false, isShown_ = false;
  float offsetY_ = 0;
};

}  // namespace Proj_Pvlo::UI
