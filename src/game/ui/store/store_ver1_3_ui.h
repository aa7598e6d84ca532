#pragma once

#include <vector>

#include "game/ui/store/store_screen.h"

namespace Proj_Pvlo::UI {

// The store that the game opens: products as cards, one page for privileges and one for the time as a VIP.
class Store_Ver1_3_UI : public StoreScreen {
  GF_SCREEN(Store_Ver1_3_UI, "MainMenu")
  Store_Ver1_3_UI();
  void Awake() override;

 protected:
  std::vector<StoreType> Tabs() const override;
  void ShowPage(StoreType type) override;

 private:
  void InitVIP();
  void VIP_Refresh();

  ObjectPart objPrivilegeList{this, "objPrivilegeList"};
  ObjectPart privilegePattern_{this, "StorePrivilegeItem"};
  ObjectPart objVIP{this, "objVIP"};
  Part<engine::Button> btnVIP_1Day{this, "btnVIP_1Day"};
  Part<engine::Button> btnVIP_30Day{this, "btnVIP_30Day"};
  ObjectPart objVIPLight{this, "objVIPLight"};
  Part<engine::Image> imgVIPIcon{this, "imgVIPIcon"};
  Part<engine::Text> textLastVIPTime{this, "textLastVIPTime"};
  ObjectPart objVIPInfoList{this, "objVIPInfoList"};
  ObjectPart benefitPattern_{this, "VIPInfoItem"};
  Part<engine::Button> imgVIPTip{this, "imgVIPTip"};
};

}  // namespace Proj_Pvlo::UI
