#include "resources/net/agent_helpers.h"

#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

DownloadAgentHelperUpdateBytesEventArgs DownloadAgentHelperUpdateBytesEventArgs::Create(
    std::string_view bytes, int32_t offset, int32_t length) {
  const std::string where = "Create DownloadAgentHelperUpdateBytesEventArgs: ";
  const auto size = static_cast<int64_t>(bytes.size());
  if (!bytes.data()) throw GameFrameException(where + "Bytes is invalid.");
  if (offset < 0 || offset >= size) throw GameFrameException(where + "Offset is invalid.");
  if (length <= 0 || int64_t{offset} + length > size) throw GameFrameException(where + "Length is invalid.");
  DownloadAgentHelperUpdateBytesEventArgs args;
  args.bytes_ = bytes;
  args.Offset = offset;
  args.Length = length;
  return args;
}

DownloadAgentHelperUpdateLengthEventArgs DownloadAgentHelperUpdateLengthEventArgs::Create(
    int32_t deltaLength) {
  if (deltaLength <= 0) {
    throw GameFrameException("Create DownloadAgentHelperUpdateLengthEventArgs: Delta length is invalid.");
  }
  DownloadAgentHelperUpdateLengthEventArgs args;
  args.DeltaLength = deltaLength;
  return args;
}

DownloadAgentHelperCompleteEventArgs DownloadAgentHelperCompleteEventArgs::Create(int64_t length) {
  if (length < 0) throw GameFrameException("DownloadAgentHelperCompleteEventArgs下载的长度是无效的");
  DownloadAgentHelperCompleteEventArgs args;
  args.Length = length;
  return args;
}

DownloadAgentHelperErrorEventArgs DownloadAgentHelperErrorEventArgs::Create(bool deleteDownloading,
                                                                            const std::string& errorMessage) {
  DownloadAgentHelperErrorEventArgs args;
  args.DeleteDownloading = deleteDownloading;
  args.ErrorMessage = errorMessage;
  return args;
}

WebRequestAgentHelperCompleteEventArgs WebRequestAgentHelperCompleteEventArgs::Create(
    std::string webResponseBytes) {
  WebRequestAgentHelperCompleteEventArgs args;
  args.webResponseBytes_ = std::move(webResponseBytes);
  return args;
}

WebRequestAgentHelperErrorEventArgs WebRequestAgentHelperErrorEventArgs::Create(
    const std::string& errorMessage) {
  WebRequestAgentHelperErrorEventArgs args;
  args.ErrorMessage = errorMessage;
  return args;
}

}  // namespace GameFrame
