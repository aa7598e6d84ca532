#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <memory>
#include <string>

#include "app/device.h"
#include "app/options.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/base/log.h"
#include "game/config/main/mine_game_main.h"
#include "sdk/start/desktop.h"

// The whole game, driven by the commands of scripts, for a new player.
class ScriptedGame {
 public:
  explicit ScriptedGame(bool drawing = true) {
    // mkdtemp writes the folder's final name over the six X in folder_ itself, so the options
    // below get the real path.
    if (!mkdtemp(folder_.data())) std::abort();
    engine::Log::SetPrinted(engine::LogKind::Error);
    app::Options options;
    // Any command that isn't empty makes Device take its scripted way, which sets up the offline
    // sound device that Run asks for.
    options.command = "script";
    options.userFolder = folder_;
    options.width = 1920, options.height = 1080;
    options.drawing = drawing;
    device_ = std::make_unique<app::Device>(options);
  }
  void Start() {
    sdk::ConnectStandIn();
    app::AddCommands();
    Proj_Pvlo::MineGameMain::Instance().Start();
  }

  bool Run(const std::string& commands) {
    const std::string file = folder_ + "/commands.txt";
    std::ofstream(file) << commands;
    return app::Script(*device_->Offline()).Run(file) == 0;
  }

 private:
  std::string folder_ = (std::filesystem::temp_directory_path() / "game-XXXXXX").string();
  std::unique_ptr<app::Device> device_;
};
