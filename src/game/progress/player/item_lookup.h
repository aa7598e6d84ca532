#pragma once

#include "game/config/tables/game_define.h"
#include "game/config/tables/item_tables.h"

namespace Proj_Pvlo {

// Items and products that the game itself deals with, found in the tables by their kind.
class ItemLookup {
 public:
  static int ItemId_Gold();
  static int ItemId_Stone();
  static int ItemId_Energy();
  static int ItemId_EnergyUp();
  static int ItemId_Exp();
  static int Subscribe_AdvanceVer_ItemId();
  static int Subscribe_AdvanceVerFree_Id();
  // Products that a video pays for.
  static int ProductId_GoldByAD();
  static int ProductId_StoreByAD();
  static int ProductId_EnergyByAD();
  static constexpr int ProductId_VIP_1Day = 100501, ProductId_VIP_30Day = 100502;

  // 0 for what is paid by video or with money.
  static int ItemIdOf(ItemGetType currency);
  static int PriceOf(const GameProductConfig& product);
};

}  // namespace Proj_Pvlo
