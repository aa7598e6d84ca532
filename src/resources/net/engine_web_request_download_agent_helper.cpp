/*
 * Turns the three forms of Download into one GET that differs only in its Range header. Pieces are
 * passed on through OnPiece as they arrive, so the completing event carries just the number of
 * bytes received and no content.
 */
#include "resources/net/engine_web_request_download_agent_helper.h"

#include <utility>

#include "engine/net/net.h"

namespace GameFrame {

void EngineWebRequestDownloadAgentHelper::Download(const std::string& downloadUri, const std::any&) {
  Get(downloadUri, "");
}
// Leaves the end open: from 500 the header reads "bytes=500-", the rest of the file.
void EngineWebRequestDownloadAgentHelper::Download(const std::string& downloadUri, int64_t fromPosition,
                                                   const std::any&) {
  Get(downloadUri, "bytes=" + std::to_string(fromPosition) + "-");
}
// Both ends are inclusive in HTTP: 0 and 99 ask for 100 bytes.
void EngineWebRequestDownloadAgentHelper::Download(const std::string& downloadUri, int64_t fromPosition,
                                                   int64_t toPosition, const std::any&) {
  Get(downloadUri, "bytes=" + std::to_string(fromPosition) + "-" + std::to_string(toPosition));
}

void EngineWebRequestDownloadAgentHelper::Get(const std::string& address, const std::string& range) {
  engine::WebRequest request;
  request.address = address;
  request.timeoutSeconds = 0;
  if (!range.empty()) request.headers["Range"] = range;
  request_ = engine::Net::Send(
      std::move(request),
      [this](const engine::WebAnswer& answer) {
        // The flag is true only for status 416, with which a server refuses a range outside the
        // file.
        if (answer.Good())
          DownloadAgentHelperComplete(DownloadAgentHelperCompleteEventArgs::Create(answer.received));
        else
          DownloadAgentHelperError(DownloadAgentHelperErrorEventArgs::Create(
              answer.status == RangeNotSatisfiableErrorCode, answer.error));
      },
      [this](const std::string& bytes) { OnPiece(bytes); });
}

void EngineWebRequestDownloadAgentHelper::OnPiece(const std::string& bytes) {
  if (bytes.empty()) return;
  // A listener may call Reset or begin another download while it handles the bytes, and either
  // changes request_. The copy also keeps the old transfer alive, so that a new one can't have its
  // address and pass for it in the comparison below.
  const auto request = request_;
  const auto size = static_cast<int32_t>(bytes.size());
  DownloadAgentHelperUpdateBytes(DownloadAgentHelperUpdateBytesEventArgs::Create(bytes, 0, size));
  if (request != request_) return;  // the piece could not be kept
  DownloadAgentHelperUpdateLength(DownloadAgentHelperUpdateLengthEventArgs::Create(size));
}

void EngineWebRequestDownloadAgentHelper::Reset() {
  if (const auto ended = std::exchange(request_, nullptr)) ended->Abort();
}

}  // namespace GameFrame
