#pragma once

#include <memory>
#include <vector>

#include "engine/routine/routine.h"
#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/hub/tour/world_tour_auto_grid.h"
#include "game/ui/hub/tour/world_tour_item.h"

namespace Proj_Pvlo::UI {

// The page of the world tour: a strip of stops, the present one in the middle.
class Fun_WorldTour_Item : public ActivityPage {
 public:
  // To this stop, or the nearest that is listed.
  void SlideToCurMusicItem(int worldTourId);
  void Awake() override;
  void Entered() override;
  void Refresh() override;

 private:
  void InitWorldTour();
  void ShowProgress(int worldTourId);
  static engine::Routine GoOn(Fun_WorldTour_Item* self);
  void SetSelectedItemByIndex(int index);

  Part<engine::ScrollView> scvBreakLevelList{this, "scvBreakLevelList"};
  ObjectPart stopPattern_{this, "WorldTourItem"};
  Part<engine::Button> btnDebutRoad{this, "btnDebutRoad"};
  Part<engine::Button> btnLimitPalace{this, "btnLimitPalace"};
  Part<engine::Button> btnSkinScene{this, "btnSkinScene"};
  ObjectPart logoInfo{this, "logoInfo"};
  Part<engine::Text> textStop{this, "textStop"};

  std::vector<std::shared_ptr<WorldTourItem>> worldTourItems;
  engine::Handle<WorldTourAutoGrid> autoGrid;
  engine::RoutineRef goOn_;
  int firstMusicItemId = 0;  // the stop at the left end
};

}  // namespace Proj_Pvlo::UI
