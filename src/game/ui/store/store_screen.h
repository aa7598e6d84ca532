/*
 * Shares the tabs and the product list between store screens and leaves two choices to a subclass:
 * which tabs there are, and how a page is filled. ShowStoreType marks the tab and calls ShowPage,
 * whose default puts the products of the type into the scrolling list.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "game/ui/store/store_product_item.h"
#include "game/ui/store/store_type_item.h"

namespace Proj_Pvlo::UI {

// Tabs at the left, the products of the chosen one beside them. Its argument is the page to begin with.
class StoreScreen : public GameFrame::BaseUI {
 public:
  void ShowStoreType(StoreType type);
  void Awake() override;
  void Reopened() override;

 protected:
  explicit StoreScreen(const StoreTypeItem::Captions& tabCaptions) : tabCaptions_(tabCaptions) {}
  // Called from Awake, not from the constructor, so the override of the subclass is reached.
  virtual std::vector<StoreType> Tabs() const = 0;
  virtual void ShowPage(StoreType type) { RefreshStoreProduct(type, rowPattern_, scvProductList->Content()); }
  void RefreshStoreProduct(StoreType type, const ObjectPart& pattern, engine::SceneObject* list);

 private:
  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Button> btnReBuy{this, "btnReBuy"};
  Part<engine::ScrollView> scvStoreTypeList{this, "scvStoreTypeList"};
  ObjectPart tabPattern_{this, "StoreTypeItem"};
  Part<engine::ScrollView> scvProductList{this, "scvProductList"};
  ObjectPart rowPattern_{this, "StoreProductItem"};

  const StoreTypeItem::Captions tabCaptions_;
  // Count stands for no page yet, so the first page asked for is not taken for a repeat.
  StoreType nowStoreType = StoreType::Count;
  GameFrame::OrderedMap<StoreType, std::shared_ptr<StoreTypeItem>> storeTypeItems;
  std::vector<std::shared_ptr<StoreProductItem>> storeProductItems;
};

}  // namespace Proj_Pvlo::UI
