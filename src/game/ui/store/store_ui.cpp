/*
 * Gives the shared store screen its two caption colours, four fixed tabs and a purse.
 */
#include "game/ui/store/store_ui.h"

#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

StoreUI::StoreUI() : StoreScreen({engine::Color::Hex("BDC7EA"), engine::Color::Hex("71FFFC")}) {}

void StoreUI::Awake() {
  Keep(UIControl::I().HoldTopUserInfoUI(false));  // its own purse is there
  StoreScreen::Awake();
  // After the base has made the tabs, without which ShowStoreType does nothing.
  purse_.Show([this](StoreType page) { ShowStoreType(page); });
}

std::vector<StoreType> StoreUI::Tabs() const {
  return {StoreType::GoldStore, StoreType::StoneStore, StoreType::EnergyStore, StoreType::PrivilegeStore};
}

}  // namespace Proj_Pvlo::UI
