#pragma once

#include <vector>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/item_tables.h"

namespace Proj_Pvlo::UI {

// The helpers that are of use in the level, by the kinds of its notes, in the order of the table of products.
std::vector<const GameProductConfig*> GetLevelItemConfigs(int levelId);

// A helper on offer before a level. Choosing costs nothing yet: chosen ones are paid when the song begins.
class FunItem : public GameFrame::BaseItem {
 public:
  void SetData(const GameProductConfig& config);
  void Awake() override;
  void Refresh() override;

 private:
  void ShowDetail();
  void Buy();

  ObjectPart imgBgSelect{this, "imgBgSelect"};
  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Text> textDetail{this, "textDetail"};
  Part<engine::Image> imgBuyType{this, "imgBuyType"};
  Part<engine::Text> textNuyPrice{this, "textNuyPrice"};
  Part<engine::Button> btnBuy{this, "btnBuy"};

  bool IsGet = false;
  const GameProductConfig* LevelProductConfig = nullptr;
};

}  // namespace Proj_Pvlo::UI
