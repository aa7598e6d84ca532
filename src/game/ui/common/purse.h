#pragma once

#include <functional>

#include "engine/ui/controls.h"
#include "framework/ui/ui_object.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// What the player has of energy, stones and gold, each with a way to more; a part of a screen, as a Part is.
class Purse {
 public:
  explicit Purse(GameFrame::UIObject* owner);
  // From then on the numbers are always the present ones. `wantsMore` gets the store's page.
  void Show(const std::function<void(StoreType)>& wantsMore);
  void Refresh();
  // The picture beside the number of such an item; none for those that it doesn't count.
  const engine::SceneObject* IconOf(int itemId) const;

 private:
  GameFrame::UIObject* const owner_;
  GameFrame::Part<engine::Text> textEnergy, textStone, textGold;
  GameFrame::Part<engine::Button> btnGoEnergy, btnGoStone, btnGoGold;
};

}  // namespace Proj_Pvlo::UI
