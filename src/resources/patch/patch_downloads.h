#pragma once
#include <cstddef>
#include <cstdint>
#include <deque>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "engine/base/subscription.h"
#include "resources/bundles/patch_manifest.h"

namespace engine {
struct WebAnswer;
}

namespace GameFrame {

class PatchCache;
struct DownloadBaseEventArgs;

// How far the downloads of an update have come.
struct DownPatchInfo {
  float DownSpped = 0;  // bytes per second
  int32_t Total = 0, DownTaskOverCount = 0;
  int64_t TotalBytes = 0, DownBytes = 0;
};

// Fetches files in up to three passes, each over what has failed in the one before, and keeps those that are
// intact. What an earlier run has fetched before it was ended is not fetched again.
class PatchDownloads : public engine::Mortal {
 public:
  static constexpr int kMostPasses = 3;

  explicit PatchDownloads(PatchCache& cache) : cache_(cache) {}
  // Each lies at `baseUrl` and its file name. `ended` is called once, maybe at once.
  void Start(const std::string& baseUrl, const std::vector<PatchElement>& elements,
             std::function<void(bool isWhole)> ended);
  DownPatchInfo Info() const;

 private:
  struct Task {
    PatchElement element;
    std::string path;
    int64_t received = 0;  // bytes
  };
  void StartPass(const std::vector<PatchElement>& elements);
  void FetchSmall();
  void Fetch(int32_t serialId, const Task& task);
  void Keep(int32_t serialId, const engine::WebAnswer& answer);
  void Count(const DownloadBaseEventArgs& download);
  void Check(int32_t serialId);
  void EndOne(int32_t serialId, bool isIntact);
  void EndPass();

  PatchCache& cache_;
  std::string baseUrl_;
  std::function<void(bool isWhole)> ended_;
  std::map<int32_t, Task> tasks_;  // of this pass, by the serial id of the download
  std::vector<PatchElement> fetched_, failed_;
  int passes_ = 0;
  std::deque<int32_t> small_;  // tasks that are still to be asked for
  size_t awaited_ = 0;         // bytes of those that have been
  int32_t ownId_ = 0;  // in place of a serial id, for files that the download manager has nothing to do with
  DownPatchInfo info_;
  std::vector<engine::Subscription> listening_;
};

}  // namespace GameFrame
