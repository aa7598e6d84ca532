#include "game/ui/store/store_ui.h"

namespace Proj_Pvlo::UI {

StoreUI::StoreUI() : StoreScreen({engine::Color::Hex("BDC7EA"), engine::Color::Hex("71FFFC")}) {}

void StoreUI::Awake() {
  StoreScreen::Awake();
  purse_.Show([this](StoreType page) { ShowStoreType(page); });
}

std::vector<StoreType> StoreUI::Tabs() const {
  return {StoreType::GoldStore, StoreType::StoneStore, StoreType::EnergyStore, StoreType::PrivilegeStore};
}

}  // namespace Proj_Pvlo::UI
