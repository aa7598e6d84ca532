#pragma once
// Web requests. Transfers run beside the main thread; what they bring arrives there, at the start of a frame.
#include <atomic>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

namespace engine {

struct WebRequest {
  std::string address;                         // http or https
  std::map<std::string, std::string> headers;  // never sent on to another host
  std::optional<std::string> body;             // with one, even an empty one, the request is a POST
  double timeoutSeconds = 30;                  // for the whole transfer, in real time; 0: none
  size_t mostBytes = size_t(64) << 20;         // of an answer that is gathered in memory
  // Addresses of the program's own files ("file://..." or a bare path) are read too. Never set it for an
  // address that came from outside.
  bool ownFiles = false;
};

struct WebAnswer {
  int status = 0;        // HTTP code, 0 when there was no answer; 200 for files
  std::string body;      // empty when the pieces were asked for, or after an error
  std::string error;     // empty after success; "Timeout" when time ran out; also set for codes from 400 on
  int64_t received = 0;  // bytes of the body
  bool Good() const { return error.empty(); }
};

// One request under way. It goes on when nobody holds it.
class WebTransfer {
 public:
  using OnPiece = std::function<void(const std::string& bytes)>;
  using OnAnswer = std::function<void(const WebAnswer& answer)>;

  WebTransfer(WebRequest request, OnAnswer onAnswer, OnPiece onPiece);
  ~WebTransfer();

  // Main thread. No call follows.
  void Abort();
  bool IsAborted() const { return aborted_; }
  bool WantsPieces() const { return onPiece_ != nullptr; }

  const WebRequest request;

 private:
  friend class NetBackend;
  void End();

  const OnAnswer onAnswer_;
  const OnPiece onPiece_;
  std::atomic<bool> aborted_ = false;
  std::atomic<bool> ended_ = false;
};

// Does the transfers; from any thread it passes on what has arrived.
class NetBackend {
 public:
  virtual ~NetBackend() = default;
  virtual void Start(std::shared_ptr<WebTransfer> transfer) = 0;

  static void PassPiece(const std::shared_ptr<WebTransfer>& transfer, std::string bytes);
  static void PassAnswer(const std::shared_ptr<WebTransfer>& transfer, WebAnswer answer);
};

class Net {
 public:
  // `onAnswer` is called exactly once, on a later frame, unless the transfer is aborted. With `onPiece` the
  // body comes in pieces before it.
  static std::shared_ptr<WebTransfer> Send(WebRequest request, WebTransfer::OnAnswer onAnswer,
                                           WebTransfer::OnPiece onPiece = nullptr);
  // libcurl from the first request on, unless another one is set (engine/net/offline). None: back to libcurl.
  static void SetBackend(std::unique_ptr<NetBackend> backend);
  // Waits while anybody waits for an answer, but no longer than so many real seconds. A frame clock that
  // outruns the real one (tests, scripts) calls it for each frame: time-outs then mean what they say.
  static void KeepPace(double seconds);
};

}  // namespace engine
