// How long the player waits: a process of its own starts the game as main() does, from the call that starts
// it to the first picture and to a title that takes taps. A bare program with the same libraries shows one
// plain picture.
#include <benchmark/benchmark.h>
#include <fcntl.h>
#include <spawn.h>
#include <sys/resource.h>
#include <sys/wait.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <string>
#include <thread>

#include "engine/app/engine_components.h"
#include "engine/app/frame.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/audio/audio_device.h"
#include "engine/files/files.h"
#include "engine/render/device.h"
#include "engine/render/painter.h"
#include "framework/core/data/json.h"
#include "game/config/main/mine_game_main.h"
#include "game/config/shared/screens.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/mainmenu/title/home_ui.h"
#include "resources/patch/patch_helper.h"
#include "sdk/start/desktop.h"
#include "support/web_server.h"

extern char** environ;

namespace {

using namespace Proj_Pvlo;

constexpr int kStarts = 7;

// The same for all processes.
double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Note calls this before it reads the clock, so a noted time includes the device's work. An
// undrawn run has nothing to wait for.
void Finish() {
  if (engine::Device::Get().Draws()) engine::Device::Get().Finish();
}

void Note(const char* what) {
  Finish();
  // Start looks for this very form in the log, such as "@ title 512.250000", so the two have to
  // change together. The line is flushed at once, because StartGame leaves through std::_Exit,
  // which flushes no streams.
  std::cerr << "@ " << what << ' ' << std::to_string(Now()) << std::endl;
}

void OpenWindow(bool drawing) {
  std::string error;
  engine::Window::Open(
      {.width = 1920, .height = 1080, .hidden = true, .drawing = drawing, .everyFrame = true}, error);
}

int ShowOnePicture() {
  OpenWindow(true);
  engine::Frame::Draw({1920, 1080}, [](engine::Painter& painter) {
    painter.Image(*engine::Sprites::White(), {-500, -300, 1000, 600}, {}, {0, 0, 1, 1});
  });
  Note("picture");
  return 0;
}

// The title counts as open only when its object is active and no loading screen lies over it.
// Either screen may not exist yet: without a title the answer is no, without a loading screen only
// the title decides.
bool IsTitleOpen() {
  const auto* title = Screens::Get<UI::HomeUI>();
  const auto* loading = Screens::Get<UI::LoadingUI>();
  return title && title->gameObject() && title->gameObject()->IsActive() &&
         !(loading && loading->IsVisible());
}

bool HasPicture() {
  const auto* loading = Screens::Get<UI::LoadingUI>();
  return loading && loading->gameObject();
}

// Runs in the started process and doesn't return. The address and both folders are set before the
// window and the game, so that everything started afterwards finds them in place.
int StartGame(const char* userFolder, bool drawing, const char* resources) {
  GameFrame::PatchHelper::BaseUrl = resources;
  engine::files::SetContentFolder(KEYLIGHT_CONTENT);
  engine::files::SetUserFolder(userFolder);
  OpenWindow(drawing);
  engine::AudioDevice::SetMain(engine::AudioDevice::OpenNull());
  engine::RegisterEngineComponents();
  sdk::ConnectStandIn();
  MineGameMain::Instance().Start();
  // As on a screen of 60 frames a second.
  const auto frameUntil = [](auto&& reached) {
    // The sleep runs after the body, when next already holds the time of the coming frame. A
    // negative span doesn't wait.
    for (double next = Now(); !reached();
         std::this_thread::sleep_for(std::chrono::duration<double>(next - Now()))) {
      engine::Loop::Frame();
      Finish();
      // Until there is a picture, frames follow at 2 ms, so waiting for a tick adds little to the
      // measured time. A late frame isn't made up for: if next was 10.000 and the frame ended at
      // 10.030, then 10.017 has passed and next becomes 10.030.
      next = std::max(next + (HasPicture() ? 1 / 60.0 : 0.002), Now());
    }
  };
  frameUntil(HasPicture);
  Note("picture");
  frameUntil(IsTitleOpen);
  Note("title");
  // Leaves without destructors or exit handlers, so that tearing the game down doesn't add to the
  // processor time the parent reads.
  std::_Exit(0);
}

// What a started process has noted, in seconds from its start.
struct Times {
  double picture = 0, title = 0, processor = 0;
};

// Runs this same program again with the mode as its first argument, which main() tells apart,
// waits for its end and reads its notes from the log. The log lies beside the user folder, not in
// it, and each start empties it.
Times Start(const std::string& what, const std::string& userFolder, const std::string& resources = "") {
  const std::string log = userFolder + ".log";
  posix_spawn_file_actions_t files;
  posix_spawn_file_actions_init(&files);
  posix_spawn_file_actions_addopen(&files, 1, "/dev/null", O_WRONLY, 0);
  posix_spawn_file_actions_addopen(&files, 2, log.c_str(), O_WRONLY | O_CREAT | O_TRUNC, 0600);
  const char* const arguments[] = {"start", what.c_str(), userFolder.c_str(), resources.c_str(), nullptr};
  // Taken before the spawn, so that loading the program and its libraries counts. The notes can be
  // compared with it because the steady clock is shared by the processes.
  const double start = Now();
  pid_t process = 0;
  rusage used{};
  int status = 0;
  posix_spawn(&process, "/proc/self/exe", &files, nullptr, const_cast<char**>(arguments), environ);
  // wait4 also gives the resources the child has used; user and system time are added up below.
  wait4(process, &status, 0, &used);
  posix_spawn_file_actions_destroy(&files);
  Times times;
  std::ifstream lines(log);
  for (std::string line; std::getline(lines, line);) {
    // What isn't noted stays 0, as the title does for the bare program.
    double at = 0;
    if (std::sscanf(line.c_str(), "@ picture %lf", &at) == 1) times.picture = at - start;
    if (std::sscanf(line.c_str(), "@ title %lf", &at) == 1) times.title = at - start;
  }
  times.processor = static_cast<double>(used.ru_utime.tv_sec + used.ru_stime.tv_sec) +
                    static_cast<double>(used.ru_utime.tv_usec + used.ru_stime.tv_usec) * 1e-6;
  return times;
}

// Each field is taken by itself, so the result may mix starts: a picture at 0.5 with a title at
// 1.2, and 0.6 with 1.0, give 0.5 and 1.0.
Times Least(const Times& a, const Times& b) {
  return {std::min(a.picture, b.picture), std::min(a.title, b.title), std::min(a.processor, b.processor)};
}

// The best of several, since others use this machine too; the first start of all fills the caches. "undrawn"
// leaves the graphics device out, which is software here: what remains is the game's own share.
void WarmStart(benchmark::State& state) {
  std::string folder = (std::filesystem::temp_directory_path() / "start-XXXXXX").string();
  if (!mkdtemp(folder.data())) return state.SkipWithError("there is no place for the player's files");
  Start("game", folder);
  // 99 seconds is only a starting value, meant to lose to the first real start.
  Times bare{99, 99, 99}, game = bare, undrawn = bare;
  for (auto _ : state) {
    // The three kinds take turns, so a slow stretch of the machine falls on all of them and bends
    // the ratios less.
    for (int i = 0; i < kStarts; ++i) {
      bare = Least(bare, Start("bare", folder));
      game = Least(game, Start("game", folder));
      undrawn = Least(undrawn, Start("undrawn", folder));
    }
  }
  std::filesystem::remove_all(folder);
  std::filesystem::remove(folder + ".log");
  state.counters["bare_s"] = bare.picture;
  state.counters["picture_s"] = game.picture;
  state.counters["title_s"] = game.title;
  state.counters["undrawn_picture_s"] = undrawn.picture;
  state.counters["undrawn_title_s"] = undrawn.title;
  state.counters["picture_to_bare"] = game.picture / bare.picture;
  // The game's processor time runs up to its title, the bare program's only up to its one picture.
  state.counters["cpu_to_bare"] = game.processor / bare.processor;
}
// What it costs to ask a server on this machine that has nothing new.
void StartWithServer(benchmark::State& state) {
  std::string folder = (std::filesystem::temp_directory_path() / "start-XXXXXX").string();
  if (!mkdtemp(folder.data())) return state.SkipWithError("there is no place for the player's files");
  WebServer server;
  const GameFrame::AppVersionInfo record{"", "", 2, server.Url("/res/"), false, 2, server.Url("/media/")};
  server.Serve("/Release/Proj_Pvlo/Linux/com.keylight.game/1.0.0/AppVersionInfo.txt",
               {.body = GameFrame::Tools::Json::ToJson(record)});
  for (const char* const path : {"/res/2/ABFiles.txt", "/media/AssetFile_Server.db"})
    server.Serve(path, {.body = "2|2|1|1\ndata/config.bundle|a|" + std::string(32, '0') + "|1|1\n"});
  // The first start takes in what the server has, outside the measurement; the later ones use the
  // same folder.
  Start("undrawn", folder, server.Url());
  // Has to stand before the measured starts: the requests are divided by kStarts below, so those
  // of the first start mustn't be among them. 21 requests in 7 starts are then reported as 3.
  server.Forget();
  Times alone{99, 99, 99}, asking = alone;
  for (auto _ : state) {
    for (int i = 0; i < kStarts; ++i) {
      alone = Least(alone, Start("undrawn", folder));
      asking = Least(asking, Start("undrawn", folder, server.Url()));
    }
  }
  std::filesystem::remove_all(folder);
  std::filesystem::remove(folder + ".log");
  state.counters["title_s"] = alone.title;
  // The difference of two best times, in milliseconds: 1.262 against 1.250 seconds gives 12. Where
  // asking costs next to nothing, chance can make it negative.
  state.counters["asking_ms"] = (asking.title - alone.title) * 1000;
  state.counters["requests"] = static_cast<double>(server.Asked().size()) / kStarts;
}
// One iteration already holds all the starts, so the time that the library prints is that of the
// whole series; the counters carry the results.
BENCHMARK(StartWithServer)->Iterations(1)->Unit(benchmark::kSecond);

BENCHMARK(WarmStart)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace

int main(int count, char** texts) {
  // The modes are taken only with at least two arguments. Start passes three, the last of them
  // perhaps empty but still present, so texts[3] can be read.
  const std::string what = count > 2 ? texts[1] : "";
  if (what == "bare") return ShowOnePicture();
  if (what == "game" || what == "undrawn") return StartGame(texts[2], what == "game", texts[3]);
  benchmark::Initialize(&count, texts);
  benchmark::RunSpecifiedBenchmarks();
  return 0;
}
