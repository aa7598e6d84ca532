/*
 * Runs whole levels through the LevelControl singleton: GameStart asks for a level and loads it,
 * LevelStart sets it going, and frames carry it to its result. Scenes, tables and note files are
 * made up here. One noting class, entered under four ways to play, writes its calls into told, so
 * the tests can check their order beside the energy, keys, lights and beats. The singletons
 * outlive a test, so the fixture fills them anew and clears the level away at the end.
 */
#include <gmock/gmock.h>

#include <cmath>

#include "../../framework/modules/windows.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "framework/core/time/time_module.h"
#include "game/config/main/rooms.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/level/media/shipped_files.h"
#include "game/play/level/modes/register_play.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace {

using namespace Proj_Pvlo;
using testing::ElementsAre;

// Shared by the noting objects and the callbacks, so the order of the entries is the order of the
// calls across all of them.
std::vector<std::string> told;

// Notes what it is told.
class NotingFun : public Level::PlayFunBase {
 public:
  explicit NotingFun(const char* name) : name_(name) {}
  int PlayFunId() const override { return id_; }
  void PlayFunId(int id) override { id_ = id; }
  void InitPlayFun(int id) override {
    // Noted first, so that init stands in the list before whatever StartPlayMode sets off.
    Note("init");
    StartPlayMode(id_ = id);
  }
  bool IsPlayFunWork() override { return true; }
  void StartStatistic() override { Note("start"); }
  void SettleStatistic() override { Note("settle"); }
  void RefreshStatistic(const GameFrame::MsgArgs&) override {}
  void ShowMainUI() override {}
  void PlayModeSuccess() override { Note("success"); }
  void PlayModeOver() override { Note("over"); }
  void PlayModeExit() override { Note("exit"); }
  void ClearModeData() override { Note("clear"); }

 private:
  void Note(const char* what) { told.push_back(std::string(name_) + " " + what); }
  const char* name_;
  int id_ = 0;
};

template <class Row>
void Fill(Table<Row>& table, const std::string& rows) {
  // Takes the place of the whole table, so no row of an earlier test stays behind.
  table = *GameFrame::ConfigRead::readConfigB<Row>("test", rows);
}

// Level 11 has a tap and a faulty hold, of which a tap remains, on four keys in the middle of six places.
// Level 12 has no notes, level 13 a mode that does not exist, and the notes of level 14 are damaged.
class LevelControlTest : public WindowsTest {
 protected:
  LevelControlTest() {
    RegisterPlay();
    // The terrain piece reaches from z 0 to 9, which is the length of 9 that the light test
    // measures. Four objects under objToneKeysPat match the four places in use.
    StoreScene("Test", R"(<Object name="Test">
      <Object name="SceneCamera" position="0 6 -10"><Add type="Camera"/></Object>
      <Object name="objToneKeysPat"><Object><Add type="BoxCollider"/></Object><Object/><Object/><Object/></Object>
      <Object name="objMusicFlowPat"><Object name="beat"><Object name="sides"/></Object></Object>
      <Object name="objTerrainPat"><Object name="piece"><MeshRenderer corners="0 0 9  1 0 9  1 0 0  0 0 0"/></Object><Object name="piece"/></Object>
      <Object name="objToneBlockPat"><Object name="PVLO_newnote_click" active="false"/></Object></Object>)");
    bundles::BundleWriter light;
    light.Add("Light", bundles::AssetType::Template, R"(<Object name="Light"/>)");
    Add(bundles::BundleNames::Prefab("Effect/Scene/Light"), light);
    StartGame();
    GameFrame::AppSetting::SetMineGameName("Proj_Pvlo");
    GameFrame::GameFrameEntry::GetModule<GameFrame::TimeModule>()->Initialize();
    SetTables();
    // Drops what an earlier test saved before the player data is set up, so the energy starts full
    // at 30.
    GameFrame::UserDataPrefs::Forget();
    GameFrame::GamePath::Instance().FindMineGamePath();
    RegisterPlayerData();
    GameFrame::DataManagerPool::Instance().OnInit();
    // Note 2 has a KeyParam but no KeyParam2, and so cannot stand as a hold. Note 3 wants place 6,
    // where the key row has a 0. The mark before the list has to be passed over by the reader.
    engine::files::Replace(ZipLevelConfig::GetUnzipConfig("songConfig.bytes"), R"(#[
      {"id": 1, "time": 500, "playType": 1, "toneIndex": 2, "toneId": 40, "force": 60, "lenth": 200},
      {"id": 2, "time": 900, "playType": 2, "toneIndex": 5, "toneId": 40, "force": 60, "lenth": 200, "KeyParam": 500},
      {"id": 3, "time": 950, "playType": 1, "toneIndex": 6, "toneId": 40, "force": 60, "lenth": 200}])");
    engine::files::Replace(ZipLevelConfig::GetUnzipConfig("damagedConfig.bytes"), R"([{"id": 1, "ti)");
    const std::pair<GamePlayFun, const char*> funs[] = {{GamePlayFun::SelectLevel, "song"},
                                                        {GamePlayFun::BraekLevel, "break"},
                                                        {GamePlayFun::DailyTask, "day"},
                                                        {GamePlayFun::WeekSTask, "week"}};
    // Each factory keeps its own copy of name, since it is called after the loop has ended.
    for (const auto& [kind, name] : funs)
      Level::PlayFunRegistry::Add(kind, [name = name] { return std::make_shared<NotingFun>(name); });
    GameDefine::PlayFun = GamePlayFun::SelectLevel;
    told.clear();
  }
  // The level singleton lives on into the next test. The level ends first, then the mode and the
  // noting objects go, and the player data is released last.
  ~LevelControlTest() override {
    levels.LevelOver(false, false);
    levels.PlayModeInstance.reset();
    levels.PlayFunInstances.Clear();
    GameFrame::DataManagerPool::Instance().OnRelease();
  }

  void StoreScene(const std::string& name, const std::string& xml) {
    bundles::BundleWriter writer;
    writer.Add(name, bundles::AssetType::Scene, xml);
    Add(bundles::BundleNames::Scene("LevelPlay/" + name), writer);
  }

  static void SetTables() {
    // The beats of 500 ms that the scenery test reckons with are 120 a minute, written here a
    // thousandfold.
    Fill(MusicTables::Instance().dicMusic,
         R"([{"id": 1, "musicTags": [11], "weights": [1], "BPM": 120000}])");
    Fill(MusicTables::Instance().dicLevel, R"([
      {"id": 11, "levelPlayName": "song", "playMode": 1, "keyArrangeId": 1, "levelMusicId": 1, "difficultId": 1, "delayTime": 500},
      {"id": 12, "levelPlayName": "none", "playMode": 1, "keyArrangeId": 1, "levelMusicId": 1, "difficultId": 2},
      {"id": 13, "levelPlayName": "song", "playMode": 9, "keyArrangeId": 1, "levelMusicId": 1, "difficultId": 3},
      {"id": 14, "levelPlayName": "damaged", "playMode": 1, "keyArrangeId": 1, "levelMusicId": 1, "difficultId": 3}])");
    // Of six places the middle four have a key, numbered 2 to 5. Steps of 2 around the middle put
    // them at -3, -1, 1 and 3.
    Fill(MusicTables::Instance().dicKeyArrange,
         R"([{"id": 1, "keyCount": 6, "keyArranges": "0;1;1;1;1;0", "keyScale": "1;1;1",
      "keyOffsetX": 2, "cameraView": 35, "cameraPos": "0;6;-10", "cameraRotate": "25;0;0"}])");
    Fill(MusicTables::Instance().dicPlayRate,
         R"([{"id": 1, "blockRate": 100, "flowRate": 100, "terrainRate": 100, "musicBPMRate": 100}])");
    Fill(ItemTables::Instance().dicSkinScene,
         R"([{"id": 1, "scene": "Test", "sceneAnimaClass": "LevelPlay_SceneAnima_Skin1",
      "sceneEids": [501], "sceneFlowPosZ": 50, "musicFlowBPMRate": 1, "musicFlowDisposePosZ": -10}])");
    Fill(SystemTables::Instance().dicEffect, R"([{"id": 501, "type": 3, "res": "Light"},
      {"id": 10207, "type": 3, "res": "Light"}, {"id": 10307, "type": 3, "res": "Light"},
      {"id": 10407, "type": 3, "res": "Light"}, {"id": 10507, "type": 3, "res": "Light"},
      {"id": 10907, "type": 3, "res": "Light"}])");
    Fill(ItemTables::Instance().dicGameItem, R"([
      {"id": 1, "funType": 0, "itemType": 0, "isSave": true}, {"id": 2, "funType": 0, "itemType": 1, "isSave": true},
      {"id": 3, "funType": 0, "itemType": 2, "isSave": true}, {"id": 4, "funType": 0, "itemType": 3, "isSave": true},
      {"id": 5, "funType": 0, "itemType": 4, "isSave": true}])");
    Fill(MusicTables::Instance().dicHit, R"([{"id": 1, "hitCount": 999, "perfectScore": 100}])");
    Fill(MusicTables::Instance().dicSettleScore,
         R"([{"id": 1, "scorePercent": 90, "gradeText": "S"}, {"id": 2, "gradeText": "C"}])");
    Fill(ItemTables::Instance().dicUserLevel, R"([{"id": 1, "upgradeExp": 50}])");
    Fill(ItemTables::Instance().dicUserIcon, R"([{"id": 1, "isFree": true}])");
    Fill(ItemTables::Instance().dicUserIconFrame, R"([{"id": 1, "isFree": true}])");
    SettingConfig setting;
    // A level costs 2 of 30 energy, so 28 are left after a start.
    setting.Energy_Max = 30, setting.Energy_Recover_MM = 5, setting.Level_UseEnergy = 2;
    // Two missed notes cost 10 of 100 health, so level 11 succeeds even when nobody plays.
    setting.AllMusic_HP = 100, setting.MissHP = 5, setting.AllMusic_DownPos = 25,
    setting.AllMusic_DownTime = 1000;
    setting.Touch_GreatTime = 60, setting.Touch_GoodTime = 132, setting.Touch_DetectTime = 240;
    setting.Touch_MissUpTime = 192, setting.Touch_MissDownTime = 216;
    SystemTables::Instance().settingConfig = setting;
  }

  static int Energy() {
    return GameFrame::DataManagerPool::Instance().GetModel<Player::PlayerManager>()->PlayerEnergy();
  }
  // The piano is loaded beside the game, in real time.
  template <class Condition>
  bool RunUntil(Condition condition, int frames = 2000) {
    // Sleeps only until the mode is ready, as loading needs real time; after that the frames run
    // without waiting. The bound turns a hang into a failure, and the check after the loop still
    // catches a condition met in the final frame.
    for (int i = 0; i < frames && !condition(); ++i) {
      Frame();
      Touch::TouchControl::I().Updata(0, 0);
      if (!levels.PlayModeInstance || !levels.PlayModeInstance->IsReady()) usleep(2000);
    }
    return condition();
  }
  static bool Heard(const char* what) { return std::count(told.begin(), told.end(), what) > 0; }

  Level::LevelControl& levels = Level::LevelControl::I();
};

TEST_F(LevelControlTest, ALevelRunsFromTheRequestToItsResult) {
  levels.GameStart(11, [] { told.push_back("paid"); });
  // paid stands before init, so the callback has run by the time a way to play hears of the level.
  // All four are told of the start, but just the selected one is told to init.
  EXPECT_THAT(told, ElementsAre("paid", "song init", "song start", "break start", "day start", "week start"));
  ASSERT_TRUE(RunUntil([&] { return levels.PlayModeInstance->IsReady(); }));
  EXPECT_EQ(Energy(), 28);
  const auto& keys = levels.PlayModeInstance->LevelToneKeys();
  std::vector<std::pair<int, float>> places;
  for (const auto& [number, key] : keys) places.emplace_back(number, key->TrackX());
  using Place = std::pair<int, float>;
  EXPECT_THAT(places, ElementsAre(Place(2, -3), Place(3, -1), Place(4, 1), Place(5, 3)));
  EXPECT_EQ(levels.PlayModeInstance->NowLevelMusicInfo().size(), 2u) << "no key can play the last note";

  told.clear();
  levels.LevelStart();
  // week settle is the last entry expected, so waiting for it lets the whole list come in.
  ASSERT_TRUE(RunUntil([] { return Heard("week settle"); }));
  EXPECT_THAT(told, ElementsAre("song success", "song settle", "break settle", "day settle", "week settle"));
  EXPECT_EQ(Touch::TouchControl::I().LevelDataPlaying().MissCount, 2);
  // The keys go with the end of the level, but the mode object stays, and its progress can still
  // be read.
  EXPECT_TRUE(levels.PlayModeInstance->LevelToneKeys().empty());
  EXPECT_FALSE(levels.ActiveUpdate());
  EXPECT_GE(levels.PlayModeInstance->ModeProgress(), 1);

  told.clear();
  levels.GameStart(11);
  // A new start clears the statistics of the run before. Other entries come as well, so just these
  // four are looked for.
  EXPECT_THAT(told, testing::IsSupersetOf({"song clear", "break clear", "day clear", "week clear"}));
}

TEST_F(LevelControlTest, EachSceneryAddsItsLightsWhereTheyBelong) {
  struct Case {
    int number;
    const char* light;  // where it hangs
    float terrainLength;
  };
  // Sceneries 4 and 7 set the terrain pieces 8 and 5.5 apart; the others keep the 9 of the mesh.
  // An empty light means that none hangs from a piece.
  constexpr Case kCases[] = {{1, "", 9},
                             {2, "objMusicFlowPat/beat", 9},
                             {3, "objMusicFlowPat/beat/sides", 9},
                             {4, "objMusicFlowPat/beat", 8},
                             {5, "objTerrainPat/piece", 9},
                             {6, "", 9},
                             {7, "", 5.5f},
                             {8, "", 9},
                             {9, "objTerrainPat/piece", 9}};
  for (const Case& one : kCases) {
    ItemTables::Instance().dicSkinScene.begin()->second.sceneAnimaClass =
        "LevelPlay_SceneAnima_Skin" + std::to_string(one.number);
    levels.GameStart(11);
    ASSERT_TRUE(RunUntil([&] { return levels.PlayModeInstance->IsReady(); })) << one.number;
    const engine::SceneObject* const ground = engine::SceneObject::Find("objTerrainPat");
    EXPECT_NEAR(std::abs(ground->Child(0)->Position().z - ground->Child(1)->Position().z), one.terrainLength,
                1e-3)
        << one.number;
    levels.LevelStart();
    Frame();
    std::string places;
    // Looks at each piece and its first child and keeps the first light found: one under sides,
    // the child of beat, gives objMusicFlowPat/beat/sides.
    for (const char* holder : {"objMusicFlowPat", "objTerrainPat"})
      for (const auto& piece : engine::SceneObject::Find(holder)->Children())
        for (const engine::SceneObject* inner : {piece.get(), piece->Child(0)})
          if (inner && inner->Child("Light") && places.empty())
            places =
                std::string(holder) + "/" + piece->Name() + (inner == piece.get() ? "" : "/" + inner->Name());
    EXPECT_EQ(places, one.light) << one.number;
    const engine::SceneObject* const always = engine::SceneObject::Find("LevelEffects");
    ASSERT_TRUE(always && always->Child("Light")) << "the light of the whole level, " << one.number;
    EXPECT_TRUE(always->Child("Light")->ActiveSelf());
    // Objects are found by name, so this level is ended and given a frame before the next one is
    // built.
    levels.LevelOver(false, false);
    Frame();
  }
}

// The scenery has been on its way before the song begins, and falls into step with its beats of 500 ms.
TEST_F(LevelControlTest, TheSceneryPassesOnTheBeatOfTheSongAlsoAfterAPause) {
  for (const bool pauses : {false, true}) {
    levels.GameStart(11);
    ASSERT_TRUE(RunUntil([&] { return levels.PlayModeInstance->IsReady(); }));
    // Lets the scenery move before the song starts, so that it has to be brought into step.
    for (int i = 0; i < 17; ++i) Frame();
    levels.LevelStart();
    for (int i = 0; i < 20; ++i) Frame();
    if (pauses) {
      levels.LevelPlayPause(false, false);
      // If the scenery or the song's clock ran on alone in these frames, the two would part and
      // the check below would fail.
      for (int i = 0; i < 30; ++i) Frame();
      levels.LevelPlayPause(true, false);
    }
    // Both returns of the lambda must have one type, hence the cast of nullptr.
    const engine::SceneObject* const first = [] {
      for (const auto& piece : engine::SceneObject::Find("objMusicFlowPat")->Children())
        if (piece->ActiveSelf()) return piece.get();
      return static_cast<engine::SceneObject*>(nullptr);
    }();
    ASSERT_NE(first, nullptr);
    ASSERT_TRUE(RunUntil([&] { return first->Position().z <= 0; }));
    const double clockMs = levels.PlayModeInstance->LevelToneKeys().begin()->second->ClockMs();
    // remainder gives the signed way to the nearest beat: 1480 gives -20, where a plain modulo
    // would give 480. The 40 ms leave room for a crossing that is noticed only once its frame is
    // over.
    EXPECT_NEAR(std::remainder(clockMs, 500), 0, 40) << pauses;
    levels.LevelOver(false, false);
    Frame();
  }
}

TEST_F(LevelControlTest, ALevelThatCannotBeLoadedIsLeftAndGivesTheEnergyBack) {
  for (const int level : {12, 13, 14}) {
    told.clear();
    levels.GameStart(level);
    EXPECT_TRUE(RunUntil([] { return Heard("song exit"); })) << level;
    EXPECT_EQ(Energy(), 30) << level;
    // Further frames would bring out a second exit, were the failed load reported again.
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(std::count(told.begin(), told.end(), "song exit"), 1) << level;
  }
}

TEST_F(LevelControlTest, WithoutEnergyNothingBegins) {
  // Leaves 1 of 30, less than the 2 a level costs, so not even the callback may run.
  Player::PlayerControl::I().ChangeEnergy(-29);
  levels.GameStart(11, [] { told.push_back("paid"); });
  EXPECT_TRUE(told.empty());
}

}  // namespace
