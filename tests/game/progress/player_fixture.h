#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/user_data_prefs.h"
#include "game/config/main/mine_game_main.h"
#include "game/config/main/rooms.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/vip_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "sdk/report/report_manager.h"

// A new player with small tables of round numbers, a user folder and a clock that the test owns.
//
// Songs: 1 free, 2 after song 1, 3 for gold. Levels: song × 10 + difficulty. Items: 1 gold, 2 stones, 3
// energy, 4 energy cap, 5 experience, 6 a helper, 7 VIP hours, 8 a parcel, 9 an icon, 10 a skin for two
// hours, 11 a subscription.
class PlayerTest : public testing::Test {
 protected:
  PlayerTest() {
    const char* const given = std::getenv("KEYLIGHT_TEST_PLAYER");
    // In memory where there is such a folder: a busy disk makes every save wait.
    const std::string memory = "/dev/shm/",
                      temporary = std::filesystem::is_directory(memory) ? memory : testing::TempDir();
    const std::string folder = given ? given : temporary + "player-" + std::to_string(::getpid());
    if (!given) std::filesystem::remove_all(folder);
    engine::files::SetUserFolder(folder);
    engine::Clock::TakeOver(engine::DateTime(2024, 3, 9, 12, 0));
    GameFrame::AppSetting::SetMineGameName("Proj_Pvlo");
    KRMSDK::ReportManager::useReportType = KRMSDK::UseReportType::NewReport;
    Proj_Pvlo::RegisterPlayerData();
    SetTables();
    Start();
  }
  ~PlayerTest() override {
    Kill();
    engine::Reset();
    engine::Clock::Release();
    std::filesystem::remove_all(engine::files::UserFolder());
    std::filesystem::remove_all(DiskAfter(0).parent_path());
  }

  static void Start() {
    GameFrame::UserDataPrefs::Forget();
    GameFrame::GamePath::Forget();
    GameFrame::DataManagerPool::Instance().OnInit();
    Proj_Pvlo::MineGameMain::EnterGame = true;
  }
  // Ends without saving anything, as a crash does.
  static void Kill() {
    Proj_Pvlo::MineGameMain::EnterGame = false;
    GameFrame::DataManagerPool::Instance().OnRelease();
  }
  static void KillAndStart() {
    Kill();
    Start();
  }
  static void Save() {
    GameFrame::DataManagerPool::Instance().SaveData();
    engine::files::Flush();
  }

  // Keeps what the disk holds after each file that it writes, and answers how many there were. Then the game
  // can end after any of them: the next start finds the user folder as it was.
  static int NoteEachWrite(const std::function<void()>& act);
  static void CrashAfterWrite(int write);

  // One frame after so long.
  static void Run(double seconds) {
    engine::Clock::Advance(seconds);
    GameFrame::UpdateManager::Instance().Update();
  }

  static Proj_Pvlo::Player::PlayerLevelData Won(int level, int score, int grade) {
    Proj_Pvlo::Player::PlayerLevelData run;
    run.LevelId = level, run.BestScore = score, run.SettleScoreId = grade;
    return run;
  }
  static std::string FileOf(const std::string& manager) {
    return GameFrame::GamePath::Instance().MineGameDataPath() + manager + ".txt";
  }
  // No screen is there: asking for one leaves a line.
  bool Asked(const std::string& screen) const {
    return !LastLine("There is no screen '" + screen + "' yet.").empty();
  }
  // What was last told of such an event, as JSON.
  std::string Reported(const std::string& event) const { return LastLine("OnNewEvent:key[" + event + "]"); }

  static Proj_Pvlo::Player::PlayerManager& Player() {
    return Proj_Pvlo::Data<Proj_Pvlo::Player::PlayerManager>();
  }
  static Proj_Pvlo::Item::ItemManager& Items() { return Proj_Pvlo::Data<Proj_Pvlo::Item::ItemManager>(); }
  static Proj_Pvlo::Skin::SkinManager& Skins() { return Proj_Pvlo::Data<Proj_Pvlo::Skin::SkinManager>(); }
  static Proj_Pvlo::Level::LevelManager& Songs() { return Proj_Pvlo::Data<Proj_Pvlo::Level::LevelManager>(); }
  static Proj_Pvlo::UserInfo::UserInfoManager& Profile() {
    return Proj_Pvlo::Data<Proj_Pvlo::UserInfo::UserInfoManager>();
  }
  static Proj_Pvlo::VIPManager& VIP() { return Proj_Pvlo::Data<Proj_Pvlo::VIPManager>(); }

  Proj_Pvlo::Player::PlayerControl& control = Proj_Pvlo::Player::PlayerControl::I();
  std::vector<std::string> troubles;

 private:
  static std::filesystem::path DiskAfter(int write) {
    return engine::files::UserFolder() + "-disks/" + std::to_string(write);
  }
  void SetTables();
  std::string LastLine(const std::string& part) const {
    const auto line = std::find_if(lines_.rbegin(), lines_.rend(), [&part](const std::string& text) {
      return text.find(part) != std::string::npos;
    });
    return line == lines_.rend() ? "" : *line;
  }
  std::vector<std::string> lines_;
  engine::Subscription log_ = engine::Log::Listen([this](const engine::LogLine& line) {
    (line.kind == engine::LogKind::Info ? lines_ : troubles).push_back(line.text);
  });
};
