/*
 * Shows a helper's icon during a level with the number of its uses. SetData ties it to a product,
 * and Refresh counts anew from TouchControl's LevelItems each time, so no count is stored here.
 */
#include "game/ui/mainmenu/level/level_use_item.h"

#include <string>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::UI {

void LevelUseItem::SetData(int productId) {
  productId_ = productId;
  const GameProductConfig* product = ItemTables::Instance().dicGameProduct.Find(productId);
  const GameItemConfig* item = product ? ItemTables::Instance().GetItemConfigById(product->itemId) : nullptr;
  if (item) GameFrame::UIExtension::SetSprite(imgLevelItemIcon.Get(), item->icon, "PublicIcon");
  Refresh();
}

// Adds up the uses of all held products of the same LevelItemType: two with 1 and 3 uses show 4. A
// product that isn't held shows 0.
void LevelUseItem::Refresh() {
  const auto& items = Touch::TouchControl::I().LevelItems;
  const auto* own = items.Find(productId_);
  int uses = 0;
  if (own)
    for (const auto& [product, item] : items)
      if (item->LevelItemType() == (*own)->LevelItemType()) uses += item->ItemUseCount();
  textLevelItemCount->SetText(std::to_string(uses));
}

// Doesn't spend a use itself, it only plays the effect and counts again.
void LevelUseItem::Use() {
  ShowEffect(UiEffect::UseItem, gameObject());
  Refresh();
}

}  // namespace Proj_Pvlo::UI
