#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/events/event.h"
#include "framework/core/modules/control.h"

namespace GameFrame {

struct DownloadBaseEventArgs;

// Songs, covers and pictures that don't come with the game: each is fetched when somebody wants it, once for
// all who do, and stays on the device. Main thread.
class DownloadControl : public ControlBase<DownloadControl> {
 public:
  using RequestResult = std::function<void(const std::string& aseetName, bool isHere)>;

  void OnInit() override;
  void OnDispose() override;

  // The file's path when it is on the device, and "" otherwise. `requestResult` is called once in every case,
  // unless the asset is called off: at once, or when the download has ended. Without it the asset is fetched
  // ahead: a few at a time, and no more than twenty-one.
  std::string RequestLoadAseet(const std::string& aseetName, RequestResult requestResult = nullptr);
  // Calls it off: nobody is answered.
  void StopBigPictureDownTask(const std::string& aseetName);
  bool IsDownloading() const { return !dicDownTasks_.empty(); }
  // How much of it has come, 0 to 1; none when nobody waits for it.
  std::optional<float> DownProgress(const std::string& aseetName) const;

  // Whether its newest version lies on a server only.
  static bool HasToBeFetched(const std::string& aseetName);

  // As the device tells at this moment.
  static bool GetNetworkingState();
  static bool GetWifiState();

 private:
  struct DownTask {
    Event<const std::string&, bool> results;  // whom to answer; nobody when it is fetched ahead
    int32_t downTaskId = -1;                  // in the download manager; -1 while it waits for its turn
    int64_t size = -1;                        // bytes; -1: unknown
    float progress = 0;
  };
  void Listen();
  void Start(const std::string& aseetName, DownTask& task);
  void StartAhead();
  std::vector<std::string> NamesOf(int32_t downTaskId) const;  // several may be one file
  void DownloadOver(const DownloadBaseEventArgs& download, bool isHere);
  void ResultCallBack(const std::string& aseetName, bool isHere);

  OrderedMap<std::string, DownTask> dicDownTasks_;
  std::vector<engine::Subscription> listening_;  // while there are tasks
};

}  // namespace GameFrame
