/*
 * Starts the program: reads the options, sets up what the chosen command needs and turns its
 * outcome into the exit code. Help and 'judge' return before a Device is made, so they need
 * neither window nor sound. 'sdk-probe' needs the device but not the game. Otherwise the game
 * starts and is driven either by a script, frame by frame, or by the engine's loop until that
 * returns.
 */
#include <iostream>
#include <stdexcept>

#include "app/demo.h"
#include "app/device.h"
#include "app/log_file.h"
#include "app/options.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/app/loop.h"
#include "engine/base/log.h"
#include "engine/files/files.h"
#include "framework/core/storage/app_setting.h"
#include "game/config/main/mine_game_main.h"
#include "game/play/judge/judge.h"
#include "game/progress/login/user_net_control.h"
#include "game/ui/device/device_windows.h"
#include "game/ui/guide/guide_control.h"
#include "resources/patch/patch_helper.h"
#include "sdk/start/desktop.h"
#include "sdk/start/probe.h"

#ifdef KEYLIGHT_DEBUGGER  // the program for players holds nothing of it
#include "app/workshop.h"
#endif

namespace {

// Needs the offline sound device, which is there only in a run by script. A failed script gives
// its result back instead of throwing, so that Run can still close the game.
int PlayScript(const app::Device& device, const std::vector<std::string>& arguments) {
  if (arguments.size() != 1) throw std::runtime_error("'script' wants one file; see --help");
  const int result = app::Script(*device.Offline()).Run(arguments[0]);
  if (result != 0) std::cerr << "  The log of this run: " << app::LogFile::Path() << '\n';
  return result;
}

int Run(const app::Options& options) {
  app::AddCommands();
#ifdef KEYLIGHT_DEBUGGER
  app::AddWorkshopCommands();
#endif
  if (options.help) {
    std::cout << app::Options::HelpText() << '\n' << app::Script::HelpText();
    return 0;
  }
  engine::Log::SetPrinted(options.log ? engine::LogKind::Info : engine::LogKind::Warning);
  if (options.command == "judge") {
    if (!options.contentFolder.empty()) engine::files::SetContentFolder(options.contentFolder);
    return Proj_Pvlo::Judge::Judge(options.arguments, std::cout, std::cerr);
  }
  // Comes first among the locals and so is destroyed last, after the log and the device windows.
  const app::Device device(options);
  // These settings are in place before the game's instance is first asked for below.
  GameFrame::AppSetting::IsIgnoreSDK = !options.device;
  GameFrame::PatchHelper::BaseUrl = options.resources;
  GameFrame::AppSetting::IsLogWanted = options.log || options.command == "script";
  if (options.command == "sdk-probe") {
    sdk::Probe(std::cout);
    return 0;
  }
  Proj_Pvlo::GuideControl::isGreeting = options.command != "script";
  Proj_Pvlo::UserNetControl::dataServer = options.dataServer;
  const app::LogFile log;
  auto& game = Proj_Pvlo::MineGameMain::Instance();
  const Proj_Pvlo::DeviceWindows deviceWindows(sdk::ConnectStandIn(),
                                               [&game](bool covered) { game.SetCovered(covered); });
#ifdef KEYLIGHT_DEBUGGER
  app::OpenWorkshop();
#endif
  // Without --demo the function is empty.
  game.Start(options.demo ? app::OpenDemo : std::function<void()>());
  int result = 0;
  if (options.command == "script")
    result = PlayScript(device, options.arguments);
  else
    engine::Loop::Run();
  // Reached after a failed script, too, while device and log still live.
  game.OnApplicationQuit();
  return result;
}

}  // namespace

// What is thrown as a std::exception below, such as a wrong option or a missing display, ends as
// one line on the error stream and exit code 1.
int main(int count, char** texts) {
  try {
    return Run(app::Options::Parse(count, texts));
  } catch (const std::exception& error) {
    std::cerr << "keylight: " << error.what() << '\n';
    return 1;
  }
}
