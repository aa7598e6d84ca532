/*
 * Keeps the player's name, level, icon and icon frame. Icons and frames follow the same rules
 * through shared templates: a picture is either owned for good or lent for a number of seconds,
 * which a timer counts down through PassSeconds. When a lent picture in use runs out, a free one
 * replaces it. Install brings the record in line with the tables before use, and Collect writes
 * the two maps back into the record. Changes that show on screen are announced by messages.
 */
#include "game/progress/user/user_info_manager.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/utf8.h"
#include "framework/core/text/random_helper.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::UserInfo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;

// Returns the first free row in the order of the table, or the given id if no row is free.
template <class Table>
int FirstFree(const Table& table, int otherwise) {
  for (const auto& [id, row] : table)
    if (row.isFree) return id;
  return otherwise;
}

// Fills the default name up to UserInfo_NameMax with random digits. Install recognises an
// unchanged name by this start and this length, so the two have to agree.
std::string NewName() {
  std::string name = UserInfoConst::DefaultName;
  while (static_cast<int>(name.size()) < SystemTables::Instance().settingConfig.UserInfo_NameMax)
    name += "0123456789abcdef"[GameFrame::RandomHelper::Range(int64_t{0}, int64_t{16})];
  return name;
}

// Icons and frames are the same but for their names.
struct Picture {
  UserRecordType type;
  const char* report;
};
constexpr Picture kIcon{UserRecordType::UserIcon, "useravatar"};
constexpr Picture kFrame{UserRecordType::UserIconFrame, "useravatarframe"};

template <class Record>
std::shared_ptr<Record> PictureReport(const Picture& kind, int id, bool isOwned) {
  auto report = KRMSDK::ReportManager::Instance().GetNewReportJsonData<Record>();
  report->develop_type = kind.report;
  report->develop_type2 = std::to_string(id);
  report->develop_lv = isOwned;
  return report;
}

// A time of 0 gives the picture for good; any other value is added to the seconds it is lent for.
// An unknown id does nothing, so nothing is reported or saved either.
template <class Entries, class Data>
void Unlock(Entries& entries, int id, int time, bool Data::*isNew, const Picture& kind) {
  Data* const picture = entries.Find(id);
  if (!picture) return;
  auto& reports = KRMSDK::ReportManager::Instance();
  if (time == 0) {
    picture->isUnlock = picture->*isNew = true;
    reports.NewReport_develop_unlock(PictureReport<Records::develop_unlock>(kind, id, true));
  } else {
    // Only a picture that was not lent at the moment counts as new. Lending adds up: with 60
    // seconds left, another 3600 make 3660.
    if (picture->lastUseTime < 1) picture->*isNew = true;
    picture->lastUseTime += time;
    reports.NewReport_develop_trail(PictureReport<Records::develop_trail>(kind, id, false));
  }
  SavePlayer();
}

// An id without an entry is still reported, as not owned.
template <class Entries>
void ReportUse(const Entries& entries, int id, const Picture& kind) {
  const auto* const picture = entries.Find(id);
  KRMSDK::ReportManager::Instance().NewReport_develop_use(
      PictureReport<Records::develop_use>(kind, id, picture && picture->isUnlock));
}

// Lets lent pictures run out and returns those that did.
template <class Entries>
std::vector<int> RunDown(Entries& entries, int seconds) {
  std::vector<int> over;
  for (auto& [id, picture] : entries) {
    // Owned pictures do not run down. Those already at 0 are skipped too, so the end of a loan is
    // returned only once.
    if (picture.isUnlock || picture.lastUseTime < 1) continue;
    // With 5 seconds left and 8 passed this gives 0, not -3.
    picture.lastUseTime = std::max(picture.lastUseTime - seconds, 0);
    if (picture.lastUseTime == 0) over.push_back(id);
  }
  return over;
}

template <class Entries>
bool CanUse(const Entries& entries, int id) {
  const auto* const picture = entries.Find(id);
  return picture && (picture->isUnlock || picture->lastUseTime > 0);
}

// Counts only what is owned for good; lent pictures are left out.
template <class Entries>
int CountOwned(const Entries& entries) {
  return static_cast<int>(
      std::count_if(entries.begin(), entries.end(), [](const auto& entry) { return entry.second.isUnlock; }));
}

}  // namespace

// Experience arrives as a message, so whoever grants it does not need to know this manager.
void UserInfoManager::OnInit() {
  RecordManager::OnInit();
  exp_ = Msg::PlayerExpGained.Listen([this](int value) { AddUserExp(value); });
}

UserInfoData UserInfoManager::NewRecord() {
  UserInfoData record;
  record.UserName = NewName();
  // The first row is the lowest level, as the table is ordered by id.
  record.UserLevel = ItemTables::Instance().dicUserLevel.begin()->first;
  record.useIconId = DefaultIcon(UserRecordType::UserIcon);
  record.useIconFrameId = DefaultIcon(UserRecordType::UserIconFrame);
  return record;
}

void UserInfoManager::Install() {
  const auto isDefaultName = [](const std::string& name) {
    return name.starts_with(UserInfoConst::DefaultName) &&
           std::cmp_equal(engine::utf8::ToUtf16(name).size(),
                          SystemTables::Instance().settingConfig.UserInfo_NameMax);
  };
  // Rename charges only when firstRename is set, so a player who still has the generated name can
  // change it once without cost.
  if (isDefaultName(userData.UserName)) userData.firstRename = false;
  UserIconDatas = MatchRows(userData.userIconDatas, &UserIconData::id, ItemTables::Instance().dicUserIcon,
                            [](const UserIconConfig& row) {
                              return UserIconData{row.id, row.isFree};
                            });
  UserIconFrameDatas = MatchRows(userData.userIconFrameDatas, &UserIconFrameData::id,
                                 ItemTables::Instance().dicUserIconFrame, [](const UserIconFrameConfig& row) {
                                   return UserIconFrameData{row.id, row.isFree};
                                 });
  // The picture in use may have left the table. If no free one exists either, the old id stays.
  if (!UserIconDatas.ContainsKey(userData.useIconId))
    userData.useIconId = FirstFree(ItemTables::Instance().dicUserIcon, userData.useIconId);
  if (!UserIconFrameDatas.ContainsKey(userData.useIconFrameId))
    userData.useIconFrameId = FirstFree(ItemTables::Instance().dicUserIconFrame, userData.useIconFrameId);
  // Run on loading too, because a stored level or its experience may no longer fit the table.
  RefreshUserLevelExp();
  CountTime([this](int seconds) { PassSeconds(seconds); });
}

void UserInfoManager::Collect() {
  userData.userIconDatas = ListRows(UserIconDatas);
  userData.userIconFrameDatas = ListRows(UserIconFrameDatas);
}

void UserInfoManager::AddUserExp(int value) {
  userData.UserCurLvExp += value;
  RefreshUserLevelExp();
}

// UserCurLvExp holds only the experience within the present level, so each step up takes off what
// that level needed. If level 1 needs 100 and level 2 needs 200, 350 at level 1 becomes 250 at
// level 2 and then 50 at level 3. The id goes up by one each time, so the level ids have to follow
// each other without gaps.
void UserInfoManager::RefreshUserLevelExp() {
  const auto& levels = ItemTables::Instance().dicUserLevel;
  const int first = levels.begin()->first;
  const int top = std::prev(levels.end())->first;
  userData.UserLevel = std::clamp(userData.UserLevel, first, top);
  // Exactly the needed amount does not raise the level yet: 100 of 100 stays at level 1.
  while (userData.UserLevel < top && userData.UserCurLvExp > levels.At(userData.UserLevel).upgradeExp)
    userData.UserCurLvExp -= levels.At(userData.UserLevel++).upgradeExp;
  // The top level has nothing after it, so its experience stops at its own upgradeExp.
  if (userData.UserLevel == top)
    userData.UserCurLvExp = std::min(userData.UserCurLvExp, levels.At(top).upgradeExp);
  Msg::UserInfo_RefreshUserInfo.Send();
}

void UserInfoManager::UnlockUserIcon(int iconId, int time) {
  Unlock(UserIconDatas, iconId, time, &UserIconData::isGetNewIcon, kIcon);
}
void UserInfoManager::UnlockUserIconFrame(int iconFrameId, int time) {
  Unlock(UserIconFrameDatas, iconFrameId, time, &UserIconFrameData::isGetNewIconFrame, kFrame);
}

// Takes both ids as they are given and does not look at whether they can be used; CheckIconUnlock
// tells that. The former ids are kept so that only what really changed is reported.
void UserInfoManager::SelectUserIcon(int iconId, int iconFrameId) {
  const int lastIcon = std::exchange(userData.useIconId, iconId);
  const int lastFrame = std::exchange(userData.useIconFrameId, iconFrameId);
  Msg::UserInfo_RefreshUserInfo.Send();
  if (iconId != lastIcon) ReportUse(UserIconDatas, iconId, kIcon);
  if (iconFrameId != lastFrame) ReportUse(UserIconFrameDatas, iconFrameId, kFrame);
}

// Runs down icons and frames one after the other. Each list of ended loans is complete before the
// first message goes out, so listeners do not act in the middle of the countdown.
void UserInfoManager::PassSeconds(int seconds) {
  if (seconds < 1) return;
  const auto tellOver = [this](const std::vector<int>& over, int used, UserRecordType type) {
    for (const int id : over) {
      // The replacement is made before the message, so listeners already find a picture in use
      // that has not run out.
      if (id == used) SetDefaultUserIcon(type);
      Msg::UserInfo_Icon_HoldTimeOver.Send(type);
    }
  };
  tellOver(RunDown(UserIconDatas, seconds), userData.useIconId, UserRecordType::UserIcon);
  tellOver(RunDown(UserIconFrameDatas, seconds), userData.useIconFrameId, UserRecordType::UserIconFrame);
  Msg::UserInfo_RefreshHoldTime.Send();
}

// SelectUserIcon sets icon and frame together, so the one that is not being reset is passed on
// with its present id.
void UserInfoManager::SetDefaultUserIcon(UserRecordType type) {
  const bool isIcon = type == UserRecordType::UserIcon;
  SelectUserIcon(isIcon ? DefaultIcon(type) : userData.useIconId,
                 isIcon ? userData.useIconFrameId : DefaultIcon(type));
}

// Falls back to id 1 when the table has no free row.
int UserInfoManager::DefaultIcon(UserRecordType type) {
  const auto& tables = ItemTables::Instance();
  return type == UserRecordType::UserIcon ? FirstFree(tables.dicUserIcon, 1)
                                          : FirstFree(tables.dicUserIconFrame, 1);
}

// A lent picture counts as usable while it has seconds left. Types other than icon and frame give
// false.
bool UserInfoManager::CheckIconUnlock(UserRecordType type, int iconId) const {
  if (type == UserRecordType::UserIcon) return CanUse(UserIconDatas, iconId);
  return type == UserRecordType::UserIconFrame && CanUse(UserIconFrameDatas, iconId);
}

bool UserInfoManager::IsGetNewUserIcon() const {
  return std::any_of(UserIconDatas.begin(), UserIconDatas.end(),
                     [](const auto& entry) { return entry.second.isGetNewIcon; });
}
bool UserInfoManager::IsGetNewUserIconFrame() const {
  return std::any_of(UserIconFrameDatas.begin(), UserIconFrameDatas.end(),
                     [](const auto& entry) { return entry.second.isGetNewIconFrame; });
}
// Clears the mark on all icons at once, after which IsGetNewUserIcon is false until another one is
// unlocked or lent.
void UserInfoManager::CheckedUserIcon() {
  for (auto& [id, icon] : UserIconDatas) icon.isGetNewIcon = false;
}
void UserInfoManager::CheckedUserIconFrame() {
  for (auto& [id, frame] : UserIconFrameDatas) frame.isGetNewIconFrame = false;
}

int UserInfoManager::GetRecordItemData(UserRecordType recordType) const {
  switch (recordType) {
    case UserRecordType::MusicNum:
      return Data<Player::PlayerManager>().GetMusicUnlockCount();
    case UserRecordType::UserIcon:
      return CountOwned(UserIconDatas);
    case UserRecordType::UserIconFrame:
      return CountOwned(UserIconFrameDatas);
    case UserRecordType::SkinScene:
      return Data<Skin::SkinManager>().GetSkinSceneUnlockCount();
    case UserRecordType::WorldTourNum:
      return Data<PlayFun_WorldTourManager>().GetWorldTourSettleCount();
    default:
      return 0;
  }
}

// The first change from a generated name is free and sets firstRename, so each one after it costs
// UserInfo_RenameCost.
void UserInfoManager::Rename(const std::string& newName) {
  if (userData.firstRename)
    Player::PlayerControl::I().ChangeStone(-SystemTables::Instance().settingConfig.UserInfo_RenameCost);
  userData.firstRename = true;
  userData.UserName = newName;
  SavePlayer();
  Msg::UserInfo_RefreshUserInfo.Send();
}

bool UserInfoConst::HasOnlyNameLetters(std::string_view name) {
  // Both ends of each range belong to it. Besides digits and basic Latin letters these take in
  // Cyrillic, a wide span with kana and Chinese characters, and Hangul syllables. A space or an
  // accented Latin letter such as é (0xE9) lies in none of them and makes the name fail.
  constexpr std::pair<char32_t, char32_t> kLetters[] = {{'0', '9'},     {'A', 'Z'},      {'a', 'z'},
                                                        {0x400, 0x52F}, {0x800, 0x9FA5}, {0xAC00, 0xD7A3}};
  if (name.empty()) return false;
  while (!name.empty()) {
    // Take cuts the letter off the front of the view, which is what brings the loop to its end.
    // The caller's string is not changed.
    const char32_t letter = engine::utf8::Take(name);
    if (std::none_of(std::begin(kLetters), std::end(kLetters),
                     [letter](const auto& range) { return letter >= range.first && letter <= range.second; }))
      return false;
  }
  return true;
}

// Measures width, not letters, from the UTF-8 bytes. For "aя?" it is 1 + 2 + 2 = 5, since a
// question mark counts as 2.
int UserInfoConst::GetUnicodeLength(const std::string& str) {
  int length = 0;
  for (const unsigned char byte : str) {
    // Bytes of the form 10xxxxxx continue a letter whose first byte has already been counted, so
    // they add nothing.
    const bool isInnerByte = (byte & 0xC0) == 0x80;
    if (byte < 0x80)
      length += byte == '?' ? 2 : 1;
    else if (!isInnerByte)
      length += byte < 0xF0 ? 2 : 4;  // pictures and rare letters are twice as wide again
  }
  return length;
}

// Writes the text as a JSON literal and leaves out the quotes around it; GetUnicodeToWords puts
// them back before reading.
std::string UserInfoConst::GetWordsToUnicode(const std::string& input) {
  std::string stored = GameFrame::Tools::Json::ToLiteral(input);
  std::erase(stored, '"');
  return stored;
}

std::string UserInfoConst::GetUnicodeToWords(const std::string& input) {
  // Text that does not parse as a JSON literal is returned unchanged.
  return GameFrame::Tools::Json::FromLiteral('"' + input + '"').value_or(input);
}

}  // namespace Proj_Pvlo::UserInfo
