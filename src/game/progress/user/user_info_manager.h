#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "framework/core/events/message.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::UserInfo {

// Counts that the profile shows; UserIcon and UserIconFrame also tell icons from frames.
enum class UserRecordType {
  MusicNum = 1,
  UserIcon = 2,
  UserIconFrame = 3,
  SkinScene = 4,
  WorldTourNum = 5,
  TopTourMaxRank = 6,
  RecordCount = 7,
};

}  // namespace Proj_Pvlo::UserInfo

namespace Proj_Pvlo::Msg {
// A picture that was only lent has gone.
inline constexpr GameFrame::Message<UserInfo::UserRecordType> UserInfo_Icon_HoldTimeOver{
    "UserInfo_Icon_HoldTimeOver"};
}  // namespace Proj_Pvlo::Msg

namespace Proj_Pvlo::UserInfo {

struct UserIconData {
  int id = 0;
  bool isUnlock = false;  // for good
  int lastUseTime = 0;    // seconds left of one that is only lent
  bool isGetNewIcon = false;
  GF_RECORD(id, isUnlock, lastUseTime, isGetNewIcon)
};
struct UserIconFrameData {
  int id = 0;
  bool isUnlock = false;
  int lastUseTime = 0;
  bool isGetNewIconFrame = false;
  GF_RECORD(id, isUnlock, lastUseTime, isGetNewIconFrame)
};

struct UserInfoData : TimedRecord {
  std::string UserName;
  int UserLevel = 0;
  int UserCurLvExp = 0;
  int useIconId = 0;
  int useIconFrameId = 0;
  std::vector<UserIconData> userIconDatas;
  std::vector<UserIconFrameData> userIconFrameDatas;
  bool firstRename = false;  // the free one has been used
  bool isIDFAPaid = false;   // the gold for letting adverts recognise the device
  GF_RECORD_OF(TimedRecord, UserName, UserLevel, UserCurLvExp, useIconId, useIconFrameId, userIconDatas,
               userIconFrameDatas, firstRename, isIDFAPaid)
};

// The player's profile: name, level and experience, icon and frame.
class UserInfoManager : public RecordManager<UserInfoData> {
 public:
  static constexpr const char* ClassName = "UserInfoManager";
  void OnInit() override;

  UserInfoData& userInfoData = userData;
  GameFrame::OrderedMap<int, UserIconData> UserIconDatas;
  GameFrame::OrderedMap<int, UserIconFrameData> UserIconFrameDatas;

  void AddUserExp(int value);
  // For good, or for `time` more seconds when it is not 0.
  void UnlockUserIcon(int iconId, int time);
  void UnlockUserIconFrame(int iconFrameId, int time);
  void SelectUserIcon(int iconId, int iconFrameId);
  // The first one that every player has.
  static int DefaultIcon(UserRecordType type);
  bool CheckIconUnlock(UserRecordType type, int iconId) const;
  bool IsGetNewUserIcon() const;
  bool IsGetNewUserIconFrame() const;
  void CheckedUserIcon();
  void CheckedUserIconFrame();
  int GetRecordItemData(UserRecordType recordType) const;
  // Free once, then for stones; saved at once. The caller has checked name and stones.
  void Rename(const std::string& newName);

 protected:
  UserInfoData NewRecord() override;
  void Install() override;
  void Collect() override;

 private:
  void RefreshUserLevelExp();
  void PassSeconds(int seconds);
  void SetDefaultUserIcon(UserRecordType type);
  engine::Subscription exp_;
};

class UserInfoConst {
 public:
  static constexpr const char* DefaultName = "User";
  // Width of a name: letters beyond ASCII count 2.
  static int GetUnicodeLength(const std::string& str);
  // Latin letters without accents, digits, and the scripts of Asia and of Cyrillic; at least one.
  static bool HasOnlyNameLetters(std::string_view name);
  // A name as it may be stored, in the notation of JSON texts but without quotes, and back.
  static std::string GetWordsToUnicode(const std::string& input);
  static std::string GetUnicodeToWords(const std::string& input);
};

}  // namespace Proj_Pvlo::UserInfo
