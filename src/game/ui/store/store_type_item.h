/*
 * Holds one tab's type and colours and passes a tap on through a callback that the owner sets.
 */
#pragma once

#include <functional>

#include "engine/ui/graphic.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// The tab of one of the store's pages.
class StoreTypeItem : public GameFrame::BaseItem {
 public:
  struct Captions {
    engine::Color normal, select;
  };
  explicit StoreTypeItem(const Captions& captions) : captions_(captions) {}

  void SetData(Proj_Pvlo::StoreType type);
  void IsSelect(bool isSelect);
  // Must be set before the first tap: calling an empty std::function throws.
  std::function<void(Proj_Pvlo::StoreType)> chosen;
  void Awake() override;

 private:
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textStoreName{this, "textStoreName"};

  const Captions captions_;
  // Count until SetData gives the real page.
  Proj_Pvlo::StoreType StoreType = Proj_Pvlo::StoreType::Count;
};

}  // namespace Proj_Pvlo::UI
