#pragma once

#include <any>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "framework/core/events/event.h"
#include "framework/core/events/game_frame_event_args.h"
#include "framework/core/events/jobs.h"

// What download and web-request workers ask of the helpers that do the transfers. The network room implements
// them; everything happens on the main thread.
namespace GameFrame {

// A piece of the body. The bytes belong to the helper and are good during the call only.
class DownloadAgentHelperUpdateBytesEventArgs : public GameFrameEventArgs {
 public:
  static DownloadAgentHelperUpdateBytesEventArgs Create(std::string_view bytes, int32_t offset,
                                                        int32_t length);
  std::string_view GetBytes() const { return bytes_; }
  void Clear() override { *this = {}; }
  int32_t Offset = 0;
  int32_t Length = 0;

 private:
  std::string_view bytes_;
};

class DownloadAgentHelperUpdateLengthEventArgs : public GameFrameEventArgs {
 public:
  static DownloadAgentHelperUpdateLengthEventArgs Create(int32_t deltaLength);
  void Clear() override { DeltaLength = 0; }
  int32_t DeltaLength = 0;
};

class DownloadAgentHelperCompleteEventArgs : public GameFrameEventArgs {
 public:
  static DownloadAgentHelperCompleteEventArgs Create(int64_t length);
  void Clear() override { Length = 0; }
  int64_t Length = 0;  // bytes received by the request
};

class DownloadAgentHelperErrorEventArgs : public GameFrameEventArgs {
 public:
  static DownloadAgentHelperErrorEventArgs Create(bool deleteDownloading, const std::string& errorMessage);
  void Clear() override { *this = {}; }
  bool DeleteDownloading = false;
  std::string ErrorMessage;
};

class IDownloadAgentHelper {
 public:
  virtual ~IDownloadAgentHelper() = default;

  Event<const DownloadAgentHelperUpdateBytesEventArgs&> DownloadAgentHelperUpdateBytes;
  Event<const DownloadAgentHelperUpdateLengthEventArgs&> DownloadAgentHelperUpdateLength;
  Event<const DownloadAgentHelperCompleteEventArgs&> DownloadAgentHelperComplete;
  Event<const DownloadAgentHelperErrorEventArgs&> DownloadAgentHelperError;

  virtual void Download(const std::string& downloadUri, const std::any& userData) = 0;
  virtual void Download(const std::string& downloadUri, int64_t fromPosition, const std::any& userData) = 0;
  virtual void Download(const std::string& downloadUri, int64_t fromPosition, int64_t toPosition,
                        const std::any& userData) = 0;
  virtual void Reset() = 0;
  virtual void Shutdown() = 0;
};

class WebRequestAgentHelperCompleteEventArgs : public GameFrameEventArgs {
 public:
  static WebRequestAgentHelperCompleteEventArgs Create(std::string webResponseBytes);
  const std::string& GetWebResponseBytes() const { return webResponseBytes_; }
  void Clear() override { webResponseBytes_.clear(); }

 private:
  std::string webResponseBytes_;
};

class WebRequestAgentHelperErrorEventArgs : public GameFrameEventArgs {
 public:
  static WebRequestAgentHelperErrorEventArgs Create(const std::string& errorMessage);
  void Clear() override { ErrorMessage.clear(); }
  std::string ErrorMessage;
};

class IWebRequestAgentHelper {
 public:
  virtual ~IWebRequestAgentHelper() = default;

  Event<const WebRequestAgentHelperCompleteEventArgs&> WebRequestAgentHelperComplete;
  Event<const WebRequestAgentHelperErrorEventArgs&> WebRequestAgentHelperError;

  virtual void Request(const std::string& webRequestUri, const std::optional<HttpHeaders>& headers) = 0;
  virtual void Request(const std::string& webRequestUri, const std::string& postData,
                       const std::optional<HttpHeaders>& headers) = 0;
  virtual void Reset() = 0;
  virtual void Shutdown() = 0;
};

}  // namespace GameFrame
