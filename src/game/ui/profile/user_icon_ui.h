#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/red_dot_control.h"

namespace Proj_Pvlo::UI {

// The tab of icons, and that of frames.
class UserIcon_TypeItem : public GameFrame::BaseItem {
 public:
  void Awake() override;
  void SetData(UserInfo::UserRecordType type);
  void IsSelect(bool isSelect);
  std::function<void(UserInfo::UserRecordType)> chosen;

 private:
  Part<engine::Text> textName{this, "textName"};
  ObjectPart imgSelect{this, "imgSelect"};
  Part<RedDotItem> redDot{this, "redDot"};

  UserInfo::UserRecordType type_{};
};

// An icon or a frame to choose; pale while the player may not use it.
class UserIconSelectItem : public GameFrame::BaseItem {
 public:
  void Awake() override;
  void SetData(UserInfo::UserRecordType type, int iconId);
  void Refresh() override;
  void IsSelect(int iconId);  // whether it is this one
  std::function<void(int iconId)> chosen;

 private:
  Part<engine::Image> imgIcon{this, "imgIcon"};
  ObjectPart imgSelect{this, "imgSelect"};
  ObjectPart objNew{this, "objNew"};

  UserInfo::UserRecordType type_{};
  int iconId_ = 0;
};

// Where the player chooses an icon and a frame for it. Both count once they are confirmed together.
class UserIconUI : public GameFrame::BaseUI {
  GF_SCREEN(UserIconUI, "User")
  void Awake() override;

 private:
  using UserRecordType = UserInfo::UserRecordType;

  void BindButtons();
  void InitType();
  void SelectType(UserRecordType type);
  void ShowTitle();
  void InitIcons();
  void SelectIcon(int iconId);
  void SelectAny();
  void RefreshUserIconTime();
  void UserInfo_Icon_HoldTimeOver();
  void UserInfo_Icon_RefreshHoldTime();
  int& Chosen() { return type_ == UserRecordType::UserIcon ? iconId_ : frameId_; }  // of the tab

  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::ScrollView> scvTypeList{this, "scvTypeList"};
  ObjectPart typePattern_{this, "UserIcon_TypeItem"};
  Part<engine::Image> imgUserIcon{this, "imgUserIcon"};
  Part<engine::Image> imgUserFrameIcon{this, "imgUserFrameIcon"};
  Part<engine::Button> btnDefault{this, "btnDefault"};
  Part<engine::Button> btnRange{this, "btnRange"};
  Part<engine::Button> btnOK{this, "btnOK"};
  Part<engine::ScrollView> scvSelectList{this, "scvSelectList"};
  ObjectPart iconPattern_{this, "UserIconSelectItem"};
  Part<engine::Text> textLastTime{this, "textLastTime"};
  Part<engine::Text> textIconTitle{this, "textIconTitle"};

  GameFrame::OrderedMap<UserRecordType, std::shared_ptr<UserIcon_TypeItem>> userRecordTypes;
  std::vector<std::shared_ptr<UserIconSelectItem>> userIconSelectItems;  // of the chosen tab
  int iconId_ = 0, frameId_ = 0;                                         // chosen, and still to be confirmed
  UserRecordType type_{};
};

}  // namespace Proj_Pvlo::UI
