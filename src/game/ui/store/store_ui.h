#pragma once

#include <vector>

#include "game/ui/common/purse.h"
#include "game/ui/store/store_screen.h"

namespace Proj_Pvlo::UI {

// The classic store: a list beside the market stall, and the player's purse above it.
class StoreUI : public StoreScreen {
  GF_SCREEN(StoreUI, "MainMenu")
  StoreUI();
  void Awake() override;

 protected:
  std::vector<StoreType> Tabs() const override;

 private:
  Purse purse_{this};
};

}  // namespace Proj_Pvlo::UI
