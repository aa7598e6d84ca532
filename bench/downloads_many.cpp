// An update of many small files from a server on this machine: how long the game takes for it, in frames as a
// player sees them, against `curl --parallel`, which writes them without making sure of the disk.
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

#include "distribution.h"
#include "engine/app/loop.h"
#include "engine/audio/audio_device.h"
#include "engine/files/files.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/text/clog.h"
#include "resources/net/download_manager.h"
#include "support/web_server.h"

namespace {

using Time = std::chrono::steady_clock;
using GameFrame::DownloadManager;

constexpr int kFiles = 500;
constexpr size_t kSize = 20 << 10;

double SecondsSince(Time::time_point start) {
  return std::chrono::duration<double>(Time::now() - start).count();
}

// One server and one folder serve both ways of fetching. They run one after the other, and each
// empties the folder before it starts.
class Update {
 public:
  // File i consists of 20480 bytes of the value i cut to a char, so contents repeat after 256
  // files. IsWhole builds the same string to compare.
  Update() : folder_(std::filesystem::temp_directory_path() / ("downloads-" + std::to_string(::getpid()))) {
    GameFrame::CLog::SetIsShowLog(false);
    GameFrame::JoinFrames();
    engine::AudioDevice::SetMain(engine::AudioDevice::OpenNull());
    for (int i = 0; i < kFiles; ++i)
      server_.Serve(Name(i), {.body = std::string(kSize, static_cast<char>(i))});
  }
  // The body runs before the members are destroyed, so the server still exists while the manager
  // shuts down.
  ~Update() {
    DownloadManager::Shutdown();
    std::filesystem::remove_all(folder_);
  }

  double ByCurl() {
    const std::string config = Empty() + "/config";
    std::ofstream list(config);
    for (int i = 0; i < kFiles; ++i)
      list << "url = " << server_.Url(Name(i)) << "\noutput = " << folder_ + Name(i) << '\n';
    // Closing writes out what the stream still buffers; curl would otherwise read a list that is
    // cut short.
    list.close();
    const auto start = Time::now();
    const int result =
        std::system(("curl --silent --parallel --config " + config + " 2>/dev/null >&2").c_str());
    const double seconds = SecondsSince(start);
    // The contents are checked after the clock has been read. 0 stands for a failed run, which the
    // benchmark turns into an error.
    return result == 0 && IsWhole() ? seconds : 0;
  }

  double ByTheGame() {
    Empty();
    DownloadManager& downloads = DownloadManager::Instance();
    int left = kFiles;
    double seconds = 0;
    const auto start = Time::now();
    // Subscribed before the first file is added, so no success goes uncounted. The 500th takes the
    // time and ends the loop that runs below.
    const auto over = downloads.DownloadSuccess.Subscribe([&] {
      if (--left > 0) return;
      seconds = SecondsSince(start);
      engine::Loop::Quit();
    });
    for (int i = 0; i < kFiles; ++i)
      downloads.AddDownload(folder_ + Name(i), server_.Url(Name(i)), 0, {}, kSize);
    engine::Loop::Run();
    return IsWhole() ? seconds : 0;
  }

 private:
  // The leading slash lets the same name serve as the path on the server and as the end of a path
  // in the folder.
  static std::string Name(int file) { return "/" + std::to_string(file); }
  // Files left by the previous run would let IsWhole accept a download that never came.
  const std::string& Empty() {
    std::filesystem::remove_all(folder_);
    std::filesystem::create_directories(folder_);
    return folder_;
  }
  bool IsWhole() const {
    for (int i = 0; i < kFiles; ++i)
      if (engine::files::Read(folder_ + Name(i)) != std::string(kSize, static_cast<char>(i))) return false;
    return true;
  }

  WebServer server_;
  const std::string folder_;
};

void FiveHundredFiles(benchmark::State& state) {
  Update update;
  std::vector<double> game, curl;
  for (auto _ : state) {
    curl.push_back(update.ByCurl());
    game.push_back(update.ByTheGame());
    if (curl.back() == 0 || game.back() == 0) return state.SkipWithError("not all files have come");
    // Only the game's time counts as the iteration's; curl's appears in the counters alone.
    state.SetIterationTime(game.back());
  }
  ReportSpread(state, "curl_s", curl);
  ReportSpread(state, "game_s", game);
  // Medians are compared, so that one slow run does not move the ratio: of 9 values, index 4 is
  // the fifth smallest. Reordering is harmless here, as the spreads are already reported.
  std::nth_element(curl.begin(), curl.begin() + curl.size() / 2, curl.end());
  std::nth_element(game.begin(), game.begin() + game.size() / 2, game.end());
  state.counters["times_curl"] = game[game.size() / 2] / curl[curl.size() / 2];
}
BENCHMARK(FiveHundredFiles)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(9);

}  // namespace
