// What a player owns and has reached, over restarts, crashes and damaged files.
#include "framework/core/events/msg_dispatcher.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;
using testing::ElementsAre;

namespace {

std::vector<int> IdsOf(const std::vector<const MusicConfig*>& songs) {
  std::vector<int> ids;
  for (const MusicConfig* song : songs) ids.push_back(song->id);
  return ids;
}

}  // namespace

TEST_F(PlayerTest, ANewPlayerBeginsWithTheSettingsOfTheGame) {
  EXPECT_EQ(Player().PlayerGold(), 100);
  EXPECT_EQ(Player().PlayerStone(), 50);
  EXPECT_EQ(Player().ShowPlayerEnergyText(), "30/30");
  EXPECT_EQ(Skins().SkinId_Scene(), 1);
  // As long as the longest name the settings allow.
  EXPECT_EQ(Profile().userInfoData.UserName.size(), 12u);
  // Tag 2 lists the songs that can be played; the other two are still locked.
  EXPECT_THAT(IdsOf(Player().GetMusicConfigsByMusicTag(2)), ElementsAre(1));
}

TEST_F(PlayerTest, AWonLevelIsPaidOnceAndSurvivesACrash) {
  auto run = Won(11, 5000, 2);
  run.MaxHitCount = 77;
  control.SettleLevelInfo(run);
  Save();
  control.ChangeGold(999);  // not saved: the crash takes it back
  KillAndStart();
  // The 100 of a new player and 20 for the win; the 999 are gone.
  EXPECT_EQ(Player().PlayerGold(), 120);
  EXPECT_EQ(Profile().userInfoData.UserCurLvExp, 10);
  const auto& best = Player().playerLevelDatas.At(11);
  EXPECT_EQ(best.BestScore, 5000);
  EXPECT_EQ(best.SettleScoreId, 2);
  EXPECT_EQ(best.MaxHitCount, 77);

  control.SettleLevelInfo(Won(11, 4000, 4));
  EXPECT_EQ(Player().playerLevelDatas.At(11).BestScore, 5000) << "a worse run changes no record";
  EXPECT_EQ(Player().PlayerGold(), 140) << "but it is paid";
}

TEST_F(PlayerTest, ADamagedFileFallsBackToTheLastGoodOne) {
  // Two saves are needed: the first, with 101 gold, becomes the good one to fall back to when the
  // second, with 102, is cut off.
  control.ChangeGold(1);
  Save();
  control.ChangeGold(1);
  Save();
  Kill();
  // Done while the game is down, so that the next start is what finds the damage.
  std::filesystem::resize_file(FileOf("PlayerManager"), 10);
  Start();
  EXPECT_EQ(Player().PlayerGold(), 101);
  EXPECT_TRUE(engine::files::Exists(FileOf("PlayerManager") + ".bad"));
}

TEST_F(PlayerTest, NothingIsWrittenBeforeTheGameIsEntered) {
  control.ChangeGold(5);
  Save();
  Kill();
  Start();
  // Start() has just set this, so it is taken back by hand. The 1000 must then not reach the disk,
  // although Save() is called.
  MineGameMain::EnterGame = false;
  control.ChangeGold(1000);
  Save();
  KillAndStart();
  EXPECT_EQ(Player().PlayerGold(), 105);
}

TEST_F(PlayerTest, RecordsFollowTheTables) {
  control.SettleLevelInfo(Won(11, 10, 6));
  control.SettleLevelInfo(Won(31, 10, 6));
  Save();
  Kill();
  // The tables change between two starts, because records are matched with them when the data are
  // loaded. A level that is gone loses its record, and a new item gets one with a count of 0.
  MusicTables::Instance().dicLevel.Remove(11);
  ItemTables::Instance().dicGameItem.Add(20, GameItemConfig{});
  Start();
  EXPECT_FALSE(Player().playerLevelDatas.ContainsKey(11));
  EXPECT_EQ(Player().playerLevelDatas.At(31).BestScore, 10);
  EXPECT_EQ(Player().playerItemDatas.At(20).itemCount, 0);
}

TEST_F(PlayerTest, FinishingASongUnlocksTheNextOneWhenTheListIsShown) {
  // Two of the song's three levels are won, and that is enough for song 2. It still can't be
  // played until the list has been shown.
  control.SettleLevelInfo(Won(11, 10, 6));
  control.SettleLevelInfo(Won(12, 10, 6));
  EXPECT_FALSE(Proj_Pvlo::Player::PlayerConst::CheckMusicCanPlay(MusicTables::Instance().dicMusic.At(2)));
  // The waiting song has to outlast a restart, too.
  Save();
  KillAndStart();
  Songs().ShowUnlockMusicUI();
  EXPECT_TRUE(Asked("UnlockMusicUI"));
  EXPECT_TRUE(Proj_Pvlo::Player::PlayerConst::CheckMusicCanPlay(MusicTables::Instance().dicMusic.At(2)));
  EXPECT_TRUE(Player().IsNewMuiscUnlocked(2));
  // Tag 9 marks it as new, beside its own two tags.
  EXPECT_THAT(Songs().GetMusicUserTags(2), ElementsAre(9, 11, 12));
  EXPECT_TRUE(Songs().userData.unlockMusicIds.empty());
  EXPECT_THAT(Songs().GetLockMusicIds(), ElementsAre(3));

  Run(86400);
  EXPECT_THAT(Songs().GetMusicUserTags(2), ElementsAre(11, 12)) << "it is new on its first day only";
}

TEST_F(PlayerTest, AnOpenSongDoesNotHoldUpThoseThatWait) {
  // Song 2 is opened by other means while it waits in the list. Showing the list must cope with
  // that and still open song 3.
  Songs().userData.unlockMusicIds = {3, 2};
  control.UnlockMusic(2);
  Songs().ShowUnlockMusicUI();
  EXPECT_TRUE(Player().playerMusicDatas.At(3).isUnLock);
}

TEST_F(PlayerTest, SongsByTag) {
  // Collecting a song puts it under tag 3, and being free for now puts one under tags 2 and 4.
  Player().CollectMusic(3);
  Songs().userData.nowFreeMusicIds = {2};
  const std::vector<std::pair<int, std::vector<int>>> cases = {
      {1, {1, 2, 3}}, {2, {1, 2}}, {3, {3}}, {4, {2}}, {9, {}}, {11, {1, 2}}, {12, {2, 3}}};
  for (const auto& [tag, songs] : cases)
    EXPECT_EQ(IdsOf(Player().GetMusicConfigsByMusicTag(tag)), songs) << tag;
  VIP().AddVIP(60);
  EXPECT_EQ(Player().GetMusicUnlockCount(), 3);
  // Exactly as long as the VIP time. Of the three open songs only song 1 is left, since song 2 was
  // merely free for a while.
  Run(60);
  EXPECT_EQ(Player().GetMusicUnlockCount(), 1) << "the end of VIP also ends what was free";
}

TEST_F(PlayerTest, LevelsOpenByResults) {
  const auto open = [&](int level) {
    return control.IsUnlockLevel(MusicTables::Instance().dicLevel.At(level));
  };
  const auto opened = [&] {
    std::string text;
    // Walks through the whole table, so a level that opens by mistake shows up in the text as
    // well.
    for (const auto& [id, level] : MusicTables::Instance().dicLevel)
      if (open(id)) text += std::to_string(id) + " ";
    return text;
  };
  EXPECT_EQ(opened(), "11 21 31 ");
  EXPECT_TRUE(control.IsLockLevelHP(11));
  control.SettleLevelInfo(Won(11, 10, 6));
  EXPECT_EQ(opened(), "11 12 21 31 ") << "the worst grade opens the next step of the same song";
  EXPECT_TRUE(control.IsLockLevelHP(21));
  // Lower grades are better. A 3 on the first level opens the second one of all three songs, not
  // only of its own.
  control.SettleLevelInfo(Won(21, 10, 3));
  EXPECT_EQ(opened(), "11 12 21 22 31 32 ");
  EXPECT_FALSE(control.IsLockLevelHP(11)) << "a good result ends the beginner's protection";
  EXPECT_FALSE(control.IsLockLevelHP(12));
  // The same pattern one step higher: a 6 opens the third level of this song only, and it takes
  // the 3 below to open that of song 2.
  control.SettleLevelInfo(Won(12, 10, 6));
  EXPECT_TRUE(open(13));
  EXPECT_FALSE(open(23));
  control.SettleLevelInfo(Won(12, 20, 3));
  EXPECT_TRUE(open(23));
}

TEST_F(PlayerTest, OtherWaysToPlayOpenTheirOwnNextStepOnly) {
  Table<LevelConfig>& levels = MusicTables::Instance().dicLevel;
  for (int difficulty = 1; difficulty <= 3; ++difficulty) {
    LevelConfig level;
    // The same song and difficulties as 11 to 13, in another mode. Only the mode keeps the two
    // rows of levels apart.
    level.id = 60010 + difficulty, level.playMode = 6, level.levelMusicId = 1, level.difficultId = difficulty;
    levels.Add(level.id, level);
  }
  const auto isOpen = [&](int level) { return control.IsUnlockLevel(levels.At(level)); };
  EXPECT_FALSE(isOpen(60012));
  // Put straight into the records with the best grade. It would open 12 and end the protection of
  // 11 if modes were mixed up.
  Player().playerLevelDatas.Add(60011, Won(60011, 10, 1));
  EXPECT_TRUE(isOpen(60012));
  EXPECT_FALSE(isOpen(60013));
  EXPECT_FALSE(isOpen(12));
  EXPECT_TRUE(control.IsLockLevelHP(11));
}

TEST_F(PlayerTest, ExperienceRaisesTheLevelAndStopsAtTheTop) {
  control.ChangeExp(50);
  EXPECT_EQ(Profile().userInfoData.UserLevel, 1) << "just reached is not exceeded";
  // Level 1 asks for 50. The 51st point raises the level, and the 1 left over is carried into the
  // next.
  control.ChangeExp(1);
  EXPECT_EQ(Profile().userInfoData.UserLevel, 2);
  EXPECT_EQ(Profile().userInfoData.UserCurLvExp, 1);
  // Far more than the table has levels for: the player stops at the last one, with its 150 as the
  // most that is kept.
  control.ChangeExp(100000);
  EXPECT_EQ(Profile().userInfoData.UserLevel, 3);
  EXPECT_EQ(Profile().userInfoData.UserCurLvExp, 150);
}

TEST_F(PlayerTest, ANameIsMeasuredInLetters) {
  // In letters these are 4 + 2 + 2 = 8, so only a count of bytes could take it for a given name.
  Profile().Rename("User日日xx");  // 12 bytes, as many as a given name has letters
  Save();
  KillAndStart();
  EXPECT_TRUE(Profile().userInfoData.firstRename);
}

// Needs no player, as the check works on the text alone.
TEST(Names, HaveLettersThatEveryoneCanRead) {
  // Accents, Greek, signs, emoji and wide Latin letters are refused, and so is an empty name.
  const std::pair<const char*, bool> names[] = {
      {"Ada99", true}, {"夜曲", true}, {"ピアノ", true}, {"피아노", true}, {"Анна", true}, {"", false},
      {"Zoë", false},  {"a-b", false}, {"Ωmega", false}, {"ab🎹", false},   {"ＡＢ", false}};
  for (const auto& [name, isGood] : names)
    EXPECT_EQ(UserInfo::UserInfoConst::HasOnlyNameLetters(name), isGood) << name;
}

TEST_F(PlayerTest, TheFirstRenameIsFree) {
  Profile().Rename("Ada");
  EXPECT_EQ(Player().PlayerStone(), 50);
  Save();
  KillAndStart();
  EXPECT_EQ(Profile().userInfoData.UserName, "Ada");
  // Quotes and a backslash have to come back unchanged from the saved file. This second name costs
  // 20 of the 50 stones.
  Profile().Rename("\"Bo\" \\ 音");
  EXPECT_EQ(Player().PlayerStone(), 30);
  Save();
  KillAndStart();
  EXPECT_EQ(Profile().userInfoData.UserName, "\"Bo\" \\ 音");
  using Names = UserInfo::UserInfoConst;
  EXPECT_EQ(Names::GetUnicodeLength("ab?音"), 6);
  // There and back again must give the same text, including the characters that need escaping.
  EXPECT_EQ(Names::GetUnicodeToWords(Names::GetWordsToUnicode("\"Bo\" \\ 音")), "\"Bo\" \\ 音");
}
