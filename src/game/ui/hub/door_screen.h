#pragma once

#include "engine/tween/tween.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// A screen that leads to others and waits hidden for the player to come back.
class DoorScreen : public GameFrame::BaseUI {
 public:
  void VisibleImp(bool isShow) override;

 protected:
  // Fades while the other screen comes, and hides then.
  void GiveWay();

 private:
  engine::Tween leaving_;
};

}  // namespace Proj_Pvlo::UI
