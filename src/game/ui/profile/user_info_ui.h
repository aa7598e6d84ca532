/*
 * Declares the profile screen and the record rows it holds. Each row remembers its record type, so
 * the screen can have it fetch a new number without building it again.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo::UI {

// What the player has collected of one kind.
class RecordItem : public GameFrame::BaseItem {
 public:
  void SetData(UserInfo::UserRecordType recordType);
  // Needs an earlier SetData; updates the number and leaves the name alone.
  void Refresh() override;

 private:
  Part<engine::Text> RecordName{this, "RecordName"};
  Part<engine::Text> RecordNum{this, "RecordNum"};

  UserInfo::UserRecordType recordType_{};
};

// The player's profile: picture and name, which lead to where they are changed, level, and what was reached.
class UserInfoUI : public GameFrame::BaseUI {
  GF_SCREEN(UserInfoUI, "User")
  void Awake() override;

 private:
  // Called again on refreshes and language switches, so it may only overwrite what is shown and
  // never add to it.
  void InitUserBasicInfo();
  void InitUserRecordInfo();
  void UserInfo_RefreshUserInfo();
  void CopyId();
  void ShowOffer();
  void CloseUserInfoUI();

  Part<engine::Image> UserIcon{this, "UserIcon"};
  // Filled together with UserIcon by one call of ShowUserIcon.
  Part<engine::Image> UserIconFrame{this, "UserIconFrame"};
  Part<engine::Text> UserName{this, "UserName"};
  ObjectPart objUserId{this, "objUserId"};
  Part<engine::Text> UserId{this, "UserId"};
  Part<engine::Image> imgLevelPro{this, "imgLevelPro"};
  Part<engine::Text> LevelGrade{this, "LevelGrade"};
  Part<engine::Text> LevelProcess{this, "LevelProcess"};
  // Shows the number of finished levels, not of stars.
  Part<engine::Text> StarCount{this, "StarCount"};
  Part<engine::Text> SCount{this, "SCount"};
  Part<engine::ScrollView> BasicRecordView{this, "BasicRecordView"};
  // The pattern from which the rows in BasicRecordView are made.
  ObjectPart recordPattern_{this, "RecordItem"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Button> btnIDFA{this, "btnIDFA"};

  // In the order of the record table, without the kinds whose row isn't meant for this screen.
  std::vector<std::shared_ptr<RecordItem>> recordItems;
};

}  // namespace Proj_Pvlo::UI
