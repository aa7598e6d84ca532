/*
 * Draws a store tab from a fixed table of names and icons and tells its owner when it is tapped.
 * SetData has to come before IsSelect, which looks at the stored type to decide on the colour of
 * the icon.
 */
#include "game/ui/store/store_type_item.h"

#include "framework/ui/ui_extension.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

namespace {

struct Tab {
  const char *name, *icon;
};

Tab TabOf(StoreType type) {
  switch (type) {
    case StoreType::GoldStore:
      return {"StoreUI.Gold", "cur_gold"};
    case StoreType::StoneStore:
      return {"StoreUI.Stone", "cur_stone"};
    case StoreType::PrivilegeStore:
      return {"StoreUI.Privilege", "icon_infinity"};
    case StoreType::EnergyStore:
      return {"StoreUI.Energy", "cur_energy"};
    case StoreType::VIPStore:
      return {"StoreUI.VIP", "cur_vip"};
    default:
      return {"", ""};
  }
}

}  // namespace

void StoreTypeItem::Awake() {
  // Type and callback are read at the tap, not here, so both may be set after Awake.
  OnTap(gameObject(), [this] { chosen(StoreType); });
  ShowEffect(UiEffect::TabGlow, imgSelect);
}

void StoreTypeItem::SetData(Proj_Pvlo::StoreType type) {
  StoreType = type;
  textStoreName->SetKey(TabOf(type).name);
  GameFrame::UIExtension::SetSprite(imgIcon.Get(), TabOf(type).icon, "PublicIcon");
  // Turned on last, when name and icon are in place.
  gameObject()->SetActive(true);
}

void StoreTypeItem::IsSelect(bool isSelect) {
  const engine::Color caption = isSelect ? captions_.select : captions_.normal;
  imgSelect->SetActive(isSelect);
  textStoreName->SetColor(caption);
  // The others are drawn in colours of their own.
  if (StoreType == Proj_Pvlo::StoreType::PrivilegeStore) imgIcon->SetColor(caption);
}

}  // namespace Proj_Pvlo::UI
