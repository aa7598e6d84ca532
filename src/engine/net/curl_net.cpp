#include "engine/net/curl_net.h"

#include <curl/curl.h>

#include <mutex>
#include <thread>
#include <vector>

namespace engine {
namespace {

constexpr size_t kLargestAnswer = size_t(64) << 20;  // of what is gathered in memory
constexpr long kConnectSeconds = 15;
constexpr int kWaitMs = 1000;

// One transfer as libcurl sees it.
class Exchange {
 public:
  explicit Exchange(std::shared_ptr<WebTransfer> transfer)
      : transfer_(std::move(transfer)), easy_(curl_easy_init()) {
    const WebRequest& request = transfer_->request;
    curl_easy_setopt(easy_, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy_, CURLOPT_URL, request.address.c_str());
    curl_easy_setopt(easy_, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy_, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    // Headers may hold the player's token, and libcurl would hand them on to wherever it is sent.
    const bool isSecret = request.headers.size() > request.headers.count("Content-Type");
    curl_easy_setopt(easy_, CURLOPT_FOLLOWLOCATION, isSecret ? 0L : 1L);
    curl_easy_setopt(easy_, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy_, CURLOPT_FAILONERROR, 1L);
    curl_easy_setopt(easy_, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy_, CURLOPT_CONNECTTIMEOUT, kConnectSeconds);
    curl_easy_setopt(easy_, CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeoutSeconds * 1000));
    curl_easy_setopt(easy_, CURLOPT_ERRORBUFFER, error_);
    curl_easy_setopt(easy_, CURLOPT_WRITEFUNCTION, &Exchange::Receive);
    curl_easy_setopt(easy_, CURLOPT_WRITEDATA, this);
    curl_easy_setopt(easy_, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(easy_, CURLOPT_XFERINFOFUNCTION, &Exchange::ShallEnd);
    curl_easy_setopt(easy_, CURLOPT_XFERINFODATA, this);
    if (request.body) {
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDS, request.body->data());
      curl_easy_setopt(easy_, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
    }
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

 private:
  static size_t Receive(char* bytes, size_t, size_t size, void* self) {
    return static_cast<Exchange*>(self)->Take({bytes, size}) ? size : CURL_WRITEFUNC_ERROR;
  }
  static int ShallEnd(void* self, curl_off_t, curl_off_t, curl_off_t, curl_off_t) {
    return static_cast<Exchange*>(self)->transfer_->IsAborted();
  }

  bool Take(std::string_view bytes) {
    received_ += static_cast<int64_t>(bytes.size());
    if (transfer_->WantsPieces()) {
      NetBackend::PassPiece(transfer_, std::string(bytes));
      return true;
    }
    if (body_.size() + bytes.size() > kLargestAnswer) return false;
    body_ += bytes;
    return true;
  }

  const std::shared_ptr<WebTransfer> transfer_;
  CURL* const easy_;
  curl_slist* headers_ = nullptr;
  std::string body_;
  int64_t received_ = 0;
  char error_[CURL_ERROR_SIZE] = "";
};

}  // namespace

class CurlNet::Worker {
 public:
  Worker() : multi_((curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init())), thread_([this] { Run(); }) {}
  ~Worker() {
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
      Begin();
      int running = 0;
      curl_multi_perform(multi_, &running);
      EndFinished();
      curl_multi_poll(multi_, nullptr, 0, kWaitMs, nullptr);
    }
    for (const auto& exchange : exchanges_) curl_multi_remove_handle(multi_, exchange->Easy());
    exchanges_.clear();
  }

  void Begin() {
    std::vector<std::shared_ptr<WebTransfer>> transfers;
    {
      const std::lock_guard lock(mutex_);
      transfers.swap(waiting_);
    }
    for (auto& transfer : transfers) {
      exchanges_.push_back(std::make_unique<Exchange>(std::move(transfer)));
      curl_multi_add_handle(multi_, exchanges_.back()->Easy());
    }
  }

  void EndFinished() {
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
      if (message->msg != CURLMSG_DONE) continue;
      CURL* easy = message->easy_handle;
      const CURLcode code = message->data.result;
      curl_multi_remove_handle(multi_, easy);
      std::erase_if(exchanges_, [easy, code](const auto& exchange) {
        if (exchange->Easy() != easy) return false;
        exchange->End(code);
        return true;
      });
    }
  }

  CURLM* const multi_;
  std::mutex mutex_;
  std::vector<std::shared_ptr<WebTransfer>> waiting_;
  std::vector<std::unique_ptr<Exchange>> exchanges_;  // the thread's own
  std::atomic<bool> ending_ = false;
  std::thread thread_;  // last: it uses all of the above
};

CurlNet::CurlNet() : worker_(std::make_unique<Worker>()) {}
CurlNet::~CurlNet() = default;
void CurlNet::Start(std::shared_ptr<WebTransfer> transfer) {
  worker_->Add(std::move(transfer));
}

}  // namespace engine
