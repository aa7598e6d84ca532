/*
 * Runs web transfers with libcurl's multi interface on a single thread. Start queues a transfer
 * under a lock and wakes that thread, whose loop turns it into an Exchange, starts it once its
 * host has room, lets libcurl work and collects what has finished. An Exchange receives bytes
 * through libcurl's callbacks and either passes them on at once or gathers them for the answer.
 * When a connection breaks in the middle of a file taken in pieces, the same Exchange can start
 * again with a range request. Apart from the queue and the end flag, the worker's changing state
 * belongs to the thread.
 */
#include "engine/net/curl_net.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace engine {
namespace {

constexpr long kConnectSeconds = 15;
constexpr int kWaitMs = 1000;
constexpr int kTransfersFromOneHost = 8;  // at a time; libcurl's own limit forgets some that wait for it
constexpr int kFruitlessTries = 3;        // in a row, to go on with a transfer that broke off

constexpr std::chrono::seconds kMostSilence(5);  // in the middle of a file that could go on elsewhere

using Time = std::chrono::steady_clock;

// What happens to connections, as opposed to refusals.
bool IsBreak(CURLcode code) {
  switch (code) {
    case CURLE_PARTIAL_FILE:
    case CURLE_RECV_ERROR:
    case CURLE_SEND_ERROR:
    case CURLE_GOT_NOTHING:
    case CURLE_HTTP2:
    case CURLE_HTTP2_STREAM:
    case CURLE_COULDNT_CONNECT:
    case CURLE_COULDNT_RESOLVE_HOST:
      return true;
    default:
      return false;
  }
}

// "https://host:port"
std::string HostOf(const std::string& address) {
  return address.substr(0, address.find('/', address.find("://") + 3));
}

// One transfer as libcurl sees it.
class Exchange {
 public:
  // `host` is declared before transfer_, so it is read from the transfer before that is moved
  // away.
  explicit Exchange(std::shared_ptr<WebTransfer> transfer)
      : host(HostOf(transfer->request.address)), transfer_(std::move(transfer)), easy_(curl_easy_init()) {
    const WebRequest& request = transfer_->request;
    curl_easy_setopt(easy_, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy_, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
    const bool isSafe = request.address.starts_with("https://");
    curl_easy_setopt(easy_, CURLOPT_REDIR_PROTOCOLS_STR, isSafe ? "https" : "http,https");
    // Headers and body may hold the player's login, and libcurl would hand them on to wherever it is sent.
    const bool isSecret = request.body || request.headers.size() > request.headers.count("Content-Type");
    // Content-Type alone is no secret: with just that header the test is 1 > 1, false. A second
    // header makes it 2 > 1, and End then reports a redirect as an error instead of following it.
    curl_easy_setopt(easy_, CURLOPT_FOLLOWLOCATION, isSecret ? 0L : 1L);
    curl_easy_setopt(easy_, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy_, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    curl_easy_setopt(easy_, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeoutSeconds * 1000));
    curl_easy_setopt(easy_, CURLOPT_ACCEPT_ENCODING, "");  // whatever libcurl can unpack
    curl_easy_setopt(easy_, CURLOPT_ERRORBUFFER, error_);
    curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, &Exchange::Receive);
    curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy_, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy_, CURLOPT_XFERINFOFUNCTION, &Exchange::ShallEnd);
    curl_easy_setopt(easy_, CURLOPT_XFERINFODATA, this);
    if (request.body) {
      // libcurl doesn't copy these bytes; they stay in place because transfer_ holds the request.
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDS, request.body->data());
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
    }
    // A semicolon is libcurl's notation for a header without a value; with a bare colon it would
    // leave the header out.
    for (const auto& [name, value] : request.headers)
      headers_ = curl_slist_append(headers_, (name + (value.empty() ? ";" : ": " + value)).c_str());
    curl_easy_setopt(easy_, CURLOPT_HTTPHEADER, headers_);
  }
  ~Exchange() {
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }
  Exchange(const Exchange&) = delete;
  Exchange& operator=(const Exchange&) = delete;

  CURL* Easy() const { return easy_; }

  // A file that broke off goes on where it stopped. False: this was its end.
  bool GoesOnAfter(CURLcode code) {
    // Silence and Abort end with the same code; the test of IsAborted tells them apart.
    const bool isBreak = IsBreak(code) || code == CURLE_ABORTED_BY_CALLBACK;  // or silence
    if (!MayGoOn() || !isBreak || received_ == 0 || transfer_->IsAborted()) return false;
    // Nothing new has come since the last break. The first such failure waits 1 s, the second 2 s,
    // and the third gives up; a break after new bytes sets the count back to 0.
    if (received_ == begun_) {
      startAt = Time::now() + std::chrono::seconds(++fruitless_);
      return fruitless_ < kFruitlessTries;
    }
    if (begun_ == 0 && !RemembersFile()) return false;
    begun_ = received_;
    fruitless_ = 0;
    // With 1000 bytes received this asks for "1000-", everything from byte 1000 on.
    curl_easy_setopt(easy_, CURLOPT_RANGE, (std::to_string(begun_) + "-").c_str());
    return true;
  }

  void End(CURLcode code) {
    WebAnswer answer;
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
    answer.received = received_;
    if (code == CURLE_OPERATION_TIMEDOUT)
      answer.error = "Timeout";
    else if (code != CURLE_OK)
      answer.error = error_[0] ? error_ : curl_easy_strerror(code);
    else if (status >= 300)
      answer.error = "The address has moved: " + std::to_string(status);
    else
      answer.body = std::move(body_);
    NetBackend::PassAnswer(transfer_, std::move(answer));
  }

  const std::string host;
  bool isRunning = false;
  Time::time_point startAt;

 private:
  // A result other than the size makes libcurl end the transfer with a write error. IsBreak
  // doesn't count that, so it isn't tried again.
  static size_t Receive(char* bytes, size_t, size_t size, void* self) {
    return static_cast<Exchange*>(self)->Take({bytes, size}) ? size : CURL_WRITEFUNC_ERROR;
  }
  static int ShallEnd(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    const auto* const exchange = static_cast<Exchange*>(self);
    return exchange->transfer_->IsAborted() || exchange->HasFallenSilent();
  }

  bool MayGoOn() const {  // with a time of its own, libcurl would measure that anew
    return transfer_->WantsPieces() && transfer_->request.timeoutSeconds <= 0;
  }
  // As connections do when a phone leaves its Wi-Fi.
  bool HasFallenSilent() const {
    // Asks for new bytes since the last break and for a version to request the rest by; without
    // them, ending the connection could not lead to a continuation.
    return MayGoOn() && received_ > begun_ && Time::now() - heardAt_ > kMostSilence && !Version().empty();
  }

  std::string Header(const char* name) const {
    curl_header* header = nullptr;
    return curl_easy_header(easy_, name, 0, CURLH_HEADER, -1, &header) == CURLHE_OK ? header->value : "";
  }

  // Of the file that comes; none when its rest can't be asked for, as that of a packed body.
  std::string Version() const {
    // received_ counts unpacked bytes, which are no offset into a packed body.
    if (!Header("Content-Encoding").empty()) return "";
    const std::string tag = Header("ETag");
    // If-Range takes no weak tags, those that begin with W/, so the date serves instead.
    return tag.empty() || tag.starts_with("W/") ? Header("Last-Modified") : tag;
  }
  // Has to run before the handle starts again, while the headers of the broken answer can still be
  // read. From then on the file is asked for unpacked, so that offsets count its own bytes.
  bool RemembersFile() {
    const std::string version = Version();
    if (version.empty()) return false;
    headers_ = curl_slist_append(headers_, ("If-Range: " + version).c_str());
    curl_easy_setopt(easy_, CURLOPT_HTTPHEADER, headers_);
    curl_easy_setopt(easy_, CURLOPT_ACCEPT_ENCODING, nullptr);
    return true;
  }

  bool IsTheRest() const {
    return Header("Content-Range").starts_with("bytes " + std::to_string(begun_) + "-");
  }

  bool Take(std::string_view bytes) {
    // Tested on the first piece after a restart. A server whose file has changed sends it whole,
    // without Content-Range; appending that would mix two files.
    if (begun_ > 0 && received_ == begun_ && !IsTheRest()) return false;  // the file is another one by now
    received_ += static_cast<int64_t>(bytes.size());
    heardAt_ = Time::now();
    if (transfer_->WantsPieces()) {
      NetBackend::PassPiece(transfer_, std::string(bytes));
      return true;
    }
    if (body_.size() + bytes.size() > transfer_->request.mostBytes) return false;
    body_ += bytes;
    return true;
  }

  const std::shared_ptr<WebTransfer> transfer_;
  CURL* const easy_;
  curl_slist* headers_ = nullptr;
  std::string body_;
  int64_t received_ = 0;
  int64_t begun_ = 0;  // bytes that had come when the connection last broke off
  int fruitless_ = 0;
  Time::time_point heardAt_;
  char error_[CURL_ERROR_SIZE] = "";
};

}  // namespace

class CurlNet::Worker {
 public:
  Worker() : multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())), thread_([this] { Run(); }) {}
  ~Worker() {
    // The order matters: the thread has to see the flag, wake up and take its handles out before
    // the multi handle is freed.
    ending_ = true;
    curl_multi_wakeup(multi_);
    thread_.join();
    curl_multi_cleanup(multi_);
  }

  void Add(std::shared_ptr<WebTransfer> transfer) {
    {
      const std::lock_guard lock(mutex_);
      waiting_.push_back(std::move(transfer));
    }
    curl_multi_wakeup(multi_);
  }

 private:
  void Run() {
    while (!ending_) {
      TakeNew();
      StartDue();
      int running = 0;
      curl_multi_perform(multi_, &running);
      // After an end the loop goes round without waiting, so that a freed place is filled at once.
      // Otherwise the limit on waiting also bounds how late a retry that has come due is noticed.
      if (!EndFinished()) curl_multi_poll(multi_, nullptr, 0, kWaitMs, nullptr);
    }
    for (const auto& exchange : exchanges_) curl_multi_remove_handle(multi_, exchange->Easy());
    exchanges_.clear();
  }

  void TakeNew() {
    std::vector<std::shared_ptr<WebTransfer>> transfers;
    {
      const std::lock_guard lock(mutex_);
      transfers.swap(waiting_);
    }
    // Built outside the lock, so that Add doesn't wait for it. Each Exchange has its own
    // allocation because libcurl keeps its address, which must not change when the vector grows.
    for (auto& transfer : transfers) exchanges_.push_back(std::make_unique<Exchange>(std::move(transfer)));
  }

  // A full host is skipped and doesn't hold up the others: of ten transfers from one host eight
  // start, and those from other hosts behind them start too. A handle that waits isn't added yet,
  // so its time limit doesn't run.
  void StartDue() {
    const auto now = Time::now();
    for (const auto& exchange : exchanges_) {
      if (exchange->isRunning || exchange->startAt > now) continue;
      int& running = running_[exchange->host];
      if (running >= kTransfersFromOneHost) continue;
      ++running;
      curl_multi_add_handle(multi_, exchange->Easy());
      exchange->isRunning = true;
    }
  }

  // True when there is room for others.
  bool EndFinished() {
    bool hasEnded = false;
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      // Handle and code are read before the removal, which makes the message invalid.
      CURL* easy = message->easy_handle;
      const CURLcode code = message->data.result;
      curl_multi_remove_handle(multi_, easy);
      const auto exchange = std::find_if(exchanges_.begin(), exchanges_.end(),
                                         [easy](const auto& known) { return known->Easy() == easy; });
      (*exchange)->isRunning = false;
      --running_[(*exchange)->host];
      hasEnded = true;
      if ((*exchange)->GoesOnAfter(code)) continue;
      (*exchange)->End(code);
      exchanges_.erase(exchange);
    }
    return hasEnded;
  }

  CURLM* const multi_;
  std::mutex mutex_;
  std::vector<std::shared_ptr<WebTransfer>> waiting_;
  std::vector<std::unique_ptr<Exchange>> exchanges_;  // the thread's own, as are these:
  std::map<std::string, int> running_;                // by host
  std::atomic<bool> ending_ = false;
  std::thread thread_;  // last: it uses all of the above
};

CurlNet::CurlNet() : worker_(std::make_unique<Worker>()) {}
CurlNet::~CurlNet() = default;
void CurlNet::Start(std::shared_ptr<WebTransfer> transfer) {
  worker_->Add(std::move(transfer));
}

}  // namespace engine
