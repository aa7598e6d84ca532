#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <utility>

#include "framework/core/events/game_frame_event_args.h"
#include "framework/core/events/jobs.h"

// What handlers of the download manager are told.
namespace GameFrame {

struct DownloadBaseEventArgs : GameFrameEventArgs {
  explicit DownloadBaseEventArgs(const DownloadJob& job, int64_t currentLength = 0)
      : SerialId(job.SerialId),
        DownloadPath(job.DownloadPath),
        DownloadUri(job.DownloadUri),
        CurrentLength(currentLength),
        UserData(job.UserData) {}

  int32_t SerialId;
  std::string DownloadPath;  // the local file
  std::string DownloadUri;
  int64_t CurrentLength;  // bytes that have arrived
  std::any UserData;
};

struct DownloadStartEventArgs : DownloadBaseEventArgs {
  using DownloadBaseEventArgs::DownloadBaseEventArgs;
};

struct DownloadUpdateEventArgs : DownloadBaseEventArgs {
  using DownloadBaseEventArgs::DownloadBaseEventArgs;
};

struct DownloadSuccessEventArgs : DownloadBaseEventArgs {
  using DownloadBaseEventArgs::DownloadBaseEventArgs;
};

struct DownloadFailureEventArgs : DownloadBaseEventArgs {
  DownloadFailureEventArgs(const DownloadJob& job, std::string errorMessage)
      : DownloadBaseEventArgs(job), ErrorMessage(std::move(errorMessage)) {}
  std::string ErrorMessage;  // "Timeout" when time ran out
};

}  // namespace GameFrame
