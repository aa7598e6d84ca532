/*
 * Covers what is kept on disk, from the cipher and file helpers up to saved preferences and the
 * data managers of a game. A manager turns its record into JSON in OnSave and takes text back
 * through UpdateDataCallBack, while the pool decides which managers exist and when they save.
 * Restart, together with the pool's release and init, stands for ending and reopening the game, so
 * what is read afterwards must come from storage. Damaged, misplaced and unacceptable input is fed
 * in at each level.
 */
#include "fixture.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/storage/xxtea_helper.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"

namespace GameFrame {
namespace {

std::string Hex(const std::string& bytes) {
  std::string hex;
  for (const unsigned char byte : bytes) hex += TextValue(static_cast<int>(byte)).ToString("x2");
  return hex;
}

TEST(Xxtea, KnownBytes) {
  // Fixed results catch a change of format that a round trip would miss. Three bytes become 8 and
  // ten become 16, which is the text padded to whole four-byte words and one word more.
  EXPECT_EQ(Hex(XXTEAHelper::Encrypt("abc", "abcdef")), "286ef0c33caad28a");
  EXPECT_EQ(Hex(XXTEAHelper::Encrypt("{\"gold\":5}", "abcdef")), "b3b31cfe76819bf97f639a3893b063ae");
}

TEST(Xxtea, ReadsBackEveryLengthAndRefusesDamage) {
  std::string text;
  // The text grows by one byte per round, starting with a zero byte and going on to bytes above
  // 127, so neither may be taken for an end or altered.
  for (int length = 0; length < 70; ++length, text += static_cast<char>(length * 37)) {
    const std::string bytes = XXTEAHelper::Encrypt(text, "Schlüssel");
    EXPECT_EQ(XXTEAHelper::Decrypt(bytes, "Schlüssel"), text) << length;
    if (length > 0) {
      EXPECT_NE(XXTEAHelper::Decrypt(bytes, "other"), text) << length;
    }
  }
  const std::string good = XXTEAHelper::Encrypt("a text of some length", "k");
  std::string flipped = good;
  flipped[5] = static_cast<char>(flipped[5] ^ 1);
  // In turn: a length that is no multiple of four, a lost first word, a single word left over, and
  // one changed bit. Each must give no value rather than wrong text.
  for (const std::string& bad : {good.substr(1), good.substr(4), good.substr(0, 4), flipped}) {
    EXPECT_EQ(XXTEAHelper::Decrypt(bad, "k"), std::nullopt);
  }
}

class Storage : public CoreTest {};

TEST_F(Storage, Md5OfFile) {
  const std::string path = engine::files::UserFolder() + "/song.mid";
  FileManager::SaveFile(path, "The quick brown fox jumps over the lazy dog");
  int64_t size = 0;
  EXPECT_EQ(MD5Utils::MD5File(path, size), "9e107d9d372bb6826bd81d3542a419d6");
  EXPECT_EQ(size, 43);
  EXPECT_THROW(MD5Utils::MD5File(path + "x", size), std::system_error);
}

TEST_F(Storage, FileInTheFoldersPlaceGivesWay) {
  const std::string folder = engine::files::UserFolder() + "/songs";
  FileManager::SaveFile(folder, "in the way");
  // The path of the needed folder is taken by a plain file, which has to make room before 1.txt
  // can be written.
  FileManager::SaveFileByEncrypt(folder + "/1.txt", "七", true);
  EXPECT_EQ(FileManager::ReadFilByEncrypt(folder + "/1.txt"), "七");
  EXPECT_EQ(FileManager::ReadFilByEncrypt(folder + "/2.txt"), "");
}

TEST_F(Storage, GlobalDataSurvivesARestartOnceSaved) {
  EXPECT_EQ(GlobalData::MusicGameVolume, 1);
  EXPECT_EQ(GlobalData::LastShowEvaluateUIDay, -1);
  GlobalData::MusicGameVolume = 0.3f;
  GlobalData::Vibration = true;
  GlobalData::LoginUserID = "4711";
  UserDataPrefs::OnSave();
  GlobalData::Vibration = false;  // never saved
  Restart();
  EXPECT_EQ(GlobalData::MusicGameVolume, 0.3f);
  EXPECT_TRUE(GlobalData::Vibration);
  EXPECT_EQ(GlobalData::LoginUserID.Get(), "4711");
  // The id becomes a folder name in the game's data path, so one that climbs out of the folder is
  // refused on assignment.
  EXPECT_THROW(GlobalData::LoginUserID = "../7", GameFrameException);

  GamePath::Instance().FindMineGamePath();
  EXPECT_EQ(GamePath::Instance().MineGameDataPath(),
            engine::files::UserFolder() + "/LocalFile/TestGame/4711/");
  // Writing the preference directly passes by the check on assignment. The path is then built
  // without a user folder instead of using the bad id.
  UserDataPrefs::SetString("GF_LoginUserID", "../../../evil");  // as a file that somebody has changed
  GamePath::Instance().RefreshMineGamePath();
  EXPECT_EQ(GamePath::Instance().MineGameDataPath(), engine::files::UserFolder() + "/LocalFile/TestGame/");
}

struct Purse {
  int gold = 0;
  GF_RECORD(gold)
};

class PurseManager : public DataManagerBase {
 public:
  static constexpr const char* ClassName = "PurseManager";
  void OnInit() override { UpdataData(); }
  void OnSave() override { SaveLocalData(Tools::Json::ToJson(purse)); }
  void OnRelease() override {}
  void UpdateDataCallBack(const std::string& text) override {
    // Text that does not parse as a Purse gives the starting value of 10, which lets the tests
    // tell a fresh start from a value read back.
    purse = Tools::Json::ToObject<Purse>(text).value_or(Purse{10});
  }
  Purse purse;
};

class BrokenManager : public DataManagerBase {
 public:
  static constexpr const char* ClassName = "BrokenManager";
  void OnInit() override { UpdataData(); }
  void OnSave() override { throw std::runtime_error("no pen"); }
  void OnRelease() override {}
};

class ForeignManager : public PurseManager {
 public:
  static constexpr const char* ClassName = "ForeignManager";
};

class DataManagers : public CoreTest {
 protected:
  DataManagers() {
    // The failing manager is registered first, so its error comes before the purse is saved and
    // must not prevent that.
    pool.Register<BrokenManager>("TestGame", true);
    pool.Register<PurseManager>("TestGame", true);
    pool.Register<ForeignManager>("OtherGame", true);
    pool.OnInit();
  }
  ~DataManagers() override { pool.OnRelease(); }
  // Releasing the pool saves the managers, so a changed value survives this without a call to
  // SaveData.
  void StartAgain() {
    pool.OnRelease();
    Restart();
    pool.OnInit();
  }
  Purse& Gold() { return pool.GetModel<PurseManager>()->purse; }
  std::string Path() const { return GamePath::Instance().MineGameDataPath() + "PurseManager.txt"; }

  DataManagerPool& pool = DataManagerPool::Instance();
  std::vector<DataTexts> uploaded;
};

TEST_F(DataManagers, KeepTheirStateThoughOneFails) {
  EXPECT_EQ(Gold().gold, 10);
  // Registered for another game, so no instance is made while TestGame is the current one.
  EXPECT_EQ(pool.GetModel<ForeignManager>(), nullptr);
  Gold().gold = 55;
  StartAgain();
  EXPECT_EQ(Gold().gold, 55);
  ASSERT_FALSE(troubles.empty());
  EXPECT_EQ(troubles.back(), "保存数据[BrokenManager]时发生异常=no pen");
}

TEST_F(DataManagers, DamagedFileIsSetAsideAndTheLastGoodOneRead) {
  for (const int gold : {1, 2}) {  // the file with 1 becomes the .bak
    Gold().gold = gold;
    pool.SaveData();
    engine::files::Flush();
  }
  // The text is no valid stored file. Reading moves it to .bad and falls back to the .bak with 1;
  // starting afresh would have given 10 instead.
  engine::files::Replace(Path(), "half a fi");
  pool.GetModel<PurseManager>()->UpdataData();
  EXPECT_EQ(Gold().gold, 1);
  EXPECT_TRUE(engine::files::Exists(Path() + ".bad"));
}

TEST_F(DataManagers, WhatWasSavedGoesOutAsOneAndWhatIsWrittenTogetherIsRead) {
  DataManagerPool::Server().upload = [&](const DataTexts& saved) { uploaded.push_back(saved); };
  Gold().gold = 77;
  pool.SaveData();
  // One upload with one entry: the manager whose save throws contributes nothing.
  EXPECT_EQ(uploaded, std::vector<DataTexts>({{{"PurseManager", "{\"gold\":77}"}}}));
  EXPECT_EQ(pool.StoredTexts(), uploaded.front());

  // Beside has no manager, yet it is stored with the others and can be read by name. The purse in
  // memory changes once ReadAgain has run.
  DataManagerPool::WriteTexts({{"PurseManager", "{\"gold\":900}"}, {"Beside", "{\"a\":1}"}});
  pool.ReadAgain();
  EXPECT_EQ(Gold().gold, 900);
  EXPECT_EQ(DataManagerPool::ReadText("Beside"), "{\"a\":1}");
  // A record has to be a complete, non-empty JSON object, so bare values, cut-off text and invalid
  // UTF-8 are turned down.
  for (const char* foreign : {"", "null", "{}", "7", "<html>", "{\"gold\":1", "\"\xFF\""})
    EXPECT_FALSE(DataManagerPool::IsRecord(foreign)) << foreign;
}

}  // namespace
}  // namespace GameFrame
