/*
 * Sets up the small tables for each test and plays out crashes at chosen moments. The program's
 * rename is replaced here, and a hook in it copies the user folder after each file that is put in
 * place. NoteEachWrite() sets the hook, runs an action and leaves numbered copies;
 * CrashAfterWrite() then makes one of them the user folder again. The caller has to start the game
 * itself afterwards, and notes must come before crashes.
 */
#include "player_fixture.h"

#include <fcntl.h>

#include <cstdio>

#include "framework/core/data/config_read.h"
#include "framework/core/text/text.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"

using namespace Proj_Pvlo;

namespace {

// Replaces the whole table, so rows that an earlier test added or removed are gone. The rows must
// be readable, as the result is used unchecked.
template <class Row>
void Fill(Table<Row>& table, const char* rows) {
  table = *GameFrame::ConfigRead::readConfigB<Row>("test", rows);
}

// Empty except while NoteEachWrite() runs; renames at other times just pass through.
std::function<void()> onReplaced;

}  // namespace

// Stands before the system's own, so that a test can look at the files after each one that was written.
extern "C" int rename(const char* from, const char* to) noexcept {
  // Calling rename here would call this function again. With AT_FDCWD, renameat treats relative
  // paths just as rename does.
  const int result = ::renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (onReplaced) onReplaced();
  return result;
}

int PlayerTest::NoteEachWrite(const std::function<void()>& act) {
  int writes = 0;
  // Copies of an earlier case have to go first: the copying below does not overwrite, so a file
  // already there would be an error.
  std::filesystem::remove_all(DiskAfter(0).parent_path());
  std::filesystem::create_directories(DiskAfter(0).parent_path());
  onReplaced = [&writes] {
    // Counted up before use, so the first write is kept in folder 1. Number 0 only serves to find
    // the parent folder.
    std::filesystem::copy(engine::files::UserFolder(), DiskAfter(++writes),
                          std::filesystem::copy_options::recursive);
  };
  // Two saves in a row are one for the disk, when it is slow.
  const auto saved = Msg::PlayerSaved.Listen([] { engine::files::Flush(); });
  act();
  // Waits for the last files while the hook is still set, so they are counted too.
  engine::files::Flush();
  // The hook refers to a local variable and must not outlive this call.
  onReplaced = nullptr;
  return writes;
}

void PlayerTest::CrashAfterWrite(int write) {
  Kill();
  std::filesystem::remove_all(engine::files::UserFolder());
  // The copy is moved, not copied, so each write can be used for one crash only.
  std::filesystem::rename(DiskAfter(write), engine::files::UserFolder());
}

void PlayerTest::SetTables() {
  MusicTables& songs = MusicTables::Instance();
  ItemTables& items = ItemTables::Instance();
  // Song 9 has no tags, and as the loop below ends at 3, no levels either.
  Fill(songs.dicMusic, R"([
    {"id": 1, "musicTags": [11], "weights": [1]},
    {"id": 2, "musicTags": [11, 12], "weights": [1], "lockParams": [1, 0, 0, 0]},
    {"id": 3, "musicTags": [12], "weights": [1], "lockParams": [0, 0, 0, 200]},
    {"id": 9, "musicTags": [], "weights": [1]}])");
  std::string levels;
  for (int song = 1; song <= 3; ++song) {
    for (int difficulty = 1; difficulty <= 3; ++difficulty) {
      // Song and difficulty are written side by side: 2 and 3 give the id 23. Doubled braces stand
      // for single ones in the text.
      levels += GameFrame::Utility::Text::Format(
          R"({0}{{"id": {1}{2}, "levelMusicId": {1}, "difficultId": {2}, "playMode": 1}})",
          levels.empty() ? "" : ",", song, difficulty);
    }
  }
  Fill(songs.dicLevel, ("[" + levels + "]").c_str());
  Fill(songs.dicMusicTag, R"([{"id": 1, "isShowTag": true}, {"id": 11}, {"id": 12}])");
  Fill(items.dicGameItem, R"([
    {"id": 1, "funType": 0, "itemType": 0, "isSave": true}, {"id": 2, "funType": 0, "itemType": 1, "isSave": true},
    {"id": 3, "funType": 0, "itemType": 2, "isSave": true}, {"id": 4, "funType": 0, "itemType": 3, "isSave": true},
    {"id": 5, "funType": 0, "itemType": 4, "isSave": true}, {"id": 6, "funType": 1, "itemType": 1},
    {"id": 7, "funType": 2, "itemType": 0, "effectHours": 1}, {"id": 8, "funType": 4, "itemType": 0, "paramInt": 1},
    {"id": 9, "funType": 5, "itemType": 0, "paramInt": 2},
    {"id": 10, "funType": 5, "itemType": 3, "paramInt": 2, "effectHours": 2},
    {"id": 11, "funType": 3, "itemType": 0, "isSave": true}])");
  Fill(items.dicGameProduct, R"([
    {"id": 100, "storeType": 0, "itemId": 1, "itemCount": 40, "getType": 0, "price": "0", "buyLimit": 1, "buyLimitParam": 2},
    {"id": 101, "storeType": 4, "itemId": 4, "itemCount": 5, "getType": 2, "price": "20", "buyLimit": 2, "buyLimitParam": 1},
    {"id": 102, "storeType": 3, "itemId": 6, "itemCount": 3, "getType": 1, "price": "30"},
    {"id": 103, "storeType": 0, "itemId": 1, "itemCount": 500, "getType": 2, "price": ""}])");
  Fill(items.dicGameReward, R"([
    {"id": 1, "rewardType": 1, "itemId": 2, "itemCountMin": 3, "itemCountMax": 3, "weight": 1},
    {"id": 2, "rewardType": 1, "itemId": 1, "itemCountMin": 10, "itemCountMax": 10, "weight": 1}])");
  Fill(items.dicSkinScene, R"([{"id": 1}, {"id": 2, "unlockType": 1}, {"id": 3, "unlockType": 2}])");
  Fill(items.dicUserLevel,
       R"([{"id": 1, "upgradeExp": 50}, {"id": 2, "upgradeExp": 100}, {"id": 3, "upgradeExp": 150}])");
  Fill(items.dicUserIcon, R"([{"id": 1, "isFree": true}, {"id": 2}])");
  Fill(items.dicUserIconFrame, R"([{"id": 1, "isFree": true}, {"id": 2}])");
  items.functionOpenConfig.Funopen_VIP = 1;

  // Begins with the defaults and replaces the old settings as a whole, so a test may change them
  // freely.
  SettingConfig setting;
  setting.Player_Base_GoldCount = 100, setting.Player_Base_StoneCount = 50;
  setting.Energy_Max = 30, setting.Energy_Recover_MM = 5;
  setting.LevelOver_Exp = 10, setting.LevelOver_GoldBase = 20;
  setting.RepeatReward_AddItemId = 1, setting.RepeatReward_AddItemCount = 70;
  setting.LevelUnlock_Normal_EasySettle = 3, setting.LevelUnlock_Normal_NormalSettle = 4;
  setting.LevelUnlock_Normal_HardSettle = 5, setting.LevelUnlock_Hard_EasySettle = 1;
  setting.LevelUnlock_Hard_NormalSettle = 3, setting.LevelUnlock_Hard_HardSettle = 4;
  setting.LevelLockHP_EasySettle = 3;
  setting.UserInfo_NameMax = 12, setting.UserInfo_RenameCost = 20;
  setting.FreeMusic_NextDays = 3;
  SystemTables::Instance().settingConfig = setting;
}
