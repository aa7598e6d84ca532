// How long an update of many small files takes, compared with curl, which fetches the same files from the
// same server on this machine.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "resources/patch/patch_manager.h"
#include "support/shipped_list.h"
#include "support/web_server.h"

namespace {

using namespace GameFrame;

constexpr int kFiles = 500, kTimes = 5;
constexpr size_t kFileSize = 20'000;

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// Makes the files, serves them and fetches them in both ways. The constructor puts the same
// addresses into the game's list and into a list for curl, so Curl and Update move the same bytes
// from the same server.
class Publisher {
 public:
  explicit Publisher(const std::string& folder) : folder_(folder) {
    PatchManifest list(2, "2", true);
    std::ofstream addresses(folder + "/curl.txt");
    for (int i = 0; i < kFiles; ++i) {
      std::string content(kFileSize, '\0');
      // Random bytes leave compression nothing to gain.
      for (char& byte : content) byte = static_cast<char>(std::rand());
      const std::string name = std::to_string(i), path = "/res/2/" + name;
      // Hash and size have to be taken before the content is moved into the server below.
      list.Add({name, name, MD5Utils::MD5(content), content.size(), 2});
      addresses << "url = " << server_.Url(path) << "\noutput = " << folder << "/curl/" << name << '\n';
      server_.Serve(path, {.body = std::move(content)});
    }
    server_.Serve("/res/2/ABFiles.txt", {.body = list.GetText()});
    // The path has to agree with Update: "Bench" is the game's name set there, "package" and "1"
    // are what InitPatchHelper gets.
    server_.Serve("/Release/Bench/Linux/package/1/AppVersionInfo.txt",
                  {.body = Tools::Json::ToJson(AppVersionInfo{"", "", 2, server_.Url("/res/")})});
    PatchHelper::BaseUrl = server_.Url();
  }

  double Curl() const {
    std::filesystem::create_directories(folder_ + "/curl");
    const double start = Now();
    // Now and then it waits for ever.
    const std::string command = "timeout 5 curl --silent --parallel -K " + folder_ + "/curl.txt 2>/dev/null";
    // timeout ends a hanging curl with a status other than 0, just as a failed transfer does.
    const int result = std::system(command.c_str());
    const double seconds = Now() - start;
    // Every run writes its files anew, and removing them stays outside the measured time.
    std::filesystem::remove_all(folder_ + "/curl");
    // A failed run counts as 99 seconds, which the caller's std::min passes over as soon as
    // another run succeeds.
    return result == 0 ? seconds : 99;
  }

  // In the game's own loop, from the first request until the update counts.
  static double Update() {
    // Each pass starts from a reset engine and sets up the modules again, before the clock is
    // read. What a pass leaves behind in memory or in the user folder would make the next one
    // cheaper.
    engine::Reset();
    AppSetting::SetMineGameName("Bench");
    JoinFrames();
    GamePath::Instance().FindMineGamePath();
    ReadShippedList("1|1\n");
    GameFrameEntry::GetModule<FsmManager>();
    GameFrameEntry::Start();
    PatchManager& patches = PatchManager::Instance();
    patches.TakeOver();
    PatchHelper::InitPatchHelper("package", "1");
    const double start = Now();
    patches.UpdateCorePatch(true);
    const auto end = patches.PatchUpdateSuccess.Subscribe(engine::Loop::Quit);
    // Success quits the loop and failure ends the whole process, so a time that is returned
    // belongs to an update that went through.
    const auto trouble = patches.PatchUpdateFailure.Subscribe([](const std::string&) { std::abort(); });
    engine::Loop::isLoading = true;
    engine::Loop::Run();
    const double seconds = Now() - start;
    // The time is already taken. Flushing comes before the deletion, so that no write still
    // waiting can bring the list back. Without the deletion, the next pass would find the list of
    // the finished update.
    engine::files::Flush();
    engine::files::Delete(GamePath::Instance().PatchMainfestPath());
    return seconds;
  }

 private:
  std::string folder_;
  WebServer server_;
};

void UpdateOfManyFiles(benchmark::State& state) {
  std::string folder = (std::filesystem::temp_directory_path() / "update-XXXXXX").string(), error;
  if (!mkdtemp(folder.data())) return state.SkipWithError("there is no place for the files");
  engine::files::SetUserFolder(folder + "/user");
  engine::files::SetContentFolder(folder + "/content");
  engine::Window::Open({.hidden = true, .drawing = false}, error);
  double curl = 99, update = 99;
  {
    // The block ends the publisher, and with it the server, before the folder is removed. The
    // engine is reset while the server still stands.
    const Publisher publisher(folder);
    for (auto _ : state) {
      for (int i = 0; i < kTimes; ++i) {  // others use this machine, too
        curl = std::min(curl, publisher.Curl());
        update = std::min(update, publisher.Update());
      }
    }
    engine::Reset();
  }
  std::filesystem::remove_all(folder);
  state.counters["curl_s"] = curl;
  state.counters["update_s"] = update;
  // Above 1, the game is slower than curl: 0.6 against 0.4 seconds gives 1.5.
  state.counters["update_to_curl"] = update / curl;
}
BENCHMARK(UpdateOfManyFiles)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
