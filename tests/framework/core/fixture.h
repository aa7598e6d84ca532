#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/user_data_prefs.h"

// A fresh user folder, a clock that the test owns, and the log lines of warnings and errors.
class CoreTest : public testing::Test {
 protected:
  CoreTest() {
    const std::string folder = testing::TempDir() + "core-" + std::to_string(::getpid());
    std::filesystem::remove_all(folder);
    engine::files::SetUserFolder(folder);
    GameFrame::AppSetting::SetMineGameName("TestGame");
    engine::Clock::TakeOver(engine::DateTime(2024, 3, 9, 12, 0));
  }
  ~CoreTest() override {
    engine::Reset();
    engine::Clock::Release();
    std::filesystem::remove_all(engine::files::UserFolder());
  }

  // Forgets what is in memory, as a new start of the program does.
  static void Restart() {
    GameFrame::UserDataPrefs::Forget();
    GameFrame::GamePath::Forget();
  }

  std::vector<std::string> troubles;
  engine::Subscription log = engine::Log::Listen([this](const engine::LogLine& line) {
    if (line.kind != engine::LogKind::Info) troubles.push_back(line.text);
  });
};
