#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace GameFrame {

// Keeps its object, which fills the screen, clear of a notch: both sides draw in alike, so that what is in
// the middle stays there however the phone is held. Tells the game through AppSetting::BangsPixel. Sits on
// the root of all windows.
class AutoFringe : public engine::ComponentOf<AutoFringe> {
 public:
  void Awake() override { Adapt(); }
  void OnFrame(float seconds) override { Adapt(); }
  unsigned Steps() const override { return kFrame; }

 private:
  void Adapt();
};

// Reaches into the notch again, on both sides: for backgrounds and the shade below pop-ups. Attributes: ratio
// (width ÷ height of a picture that covers the screen; its parent fills the window).
class AutoIgnoreFringe : public engine::ComponentOf<AutoIgnoreFringe> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void OnEnable() override { Adapt(); }
  void OnFrame(float seconds) override { Adapt(); }
  unsigned Steps() const override { return kFrame; }

 private:
  void Adapt();
  void Cover();
  float ratio_ = 0;
  engine::Vec2 screen_{0};
  float fringe_ = 0;
};

}  // namespace GameFrame
