/*
 * Runs an HTTP server on a free local port in a thread of its own and answers with what tests have
 * laid down. Handle notes a request and lets ReplyTo choose: a queued one-time reply goes first,
 * then the path's handler, then a file from the folder, and otherwise 404. After the delay it
 * sends the body whole, without end or cut short. One mutex guards what tests and server threads
 * share, and both kinds of waiting end early once the destructor sets ending_.
 */
#include "support/web_server.h"

#include <httplib.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <set>
#include <thread>

#include "engine/files/files.h"
#include "engine/net/net.h"

namespace {

constexpr int kThreads = 64;  // each holds one kept connection

class Server : public httplib::Server {
 public:
  // It would take five callers at a time, and let the others wait for a second.
  void TakeMany() { ::listen(svr_sock_, SOMAXCONN); }
};

WebServer::Request Told(const httplib::Request& request) {
  WebServer::Request told{request.method, request.path, request.body};
  for (const auto& [header, value] : request.headers) {
    std::string name = header;
    // The parameter is an unsigned char because tolower is undefined for negative values, which a
    // plain char may have.
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    // If a header comes twice, the later value replaces the earlier one.
    told.headers[name] = value;
  }
  return told;
}

}  // namespace

class WebServer::State {
 public:
  State() {
    server_.new_task_queue = [] { return new httplib::ThreadPool(kThreads); };
    // With a low limit the server itself would close kept connections, and Connections would count
    // more than the client caused.
    server_.set_keep_alive_max_count(1'000'000);
    // A kept connection occupies a thread of the pool, so an idle one is let go after a second.
    server_.set_keep_alive_timeout(1);
    server_.set_tcp_nodelay(true);
    const auto handler = [this](const httplib::Request& request, httplib::Response& response) {
      Handle(request, response);
    };
    // Paths aren't registered with httplib but looked up per request, so tests can lay down
    // replies while the server runs.
    server_.Get(".*", handler);
    server_.Post(".*", handler);
    port = server_.bind_to_any_port("127.0.0.1");
    // Listening again on the bound socket only changes the length of its queue, so this has to
    // come after the binding.
    server_.TakeMany();
    // The port is known before the thread starts. The loop below then waits for the server to run,
    // since a stop() that came earlier would find nothing to stop.
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ~State() {
    {
      // Setting the flag under the mutex keeps a thread that has just checked it, but isn't asleep
      // yet, from missing the wake-up below.
      const std::lock_guard lock(mutex);
      ending_ = true;
    }
    waiting_.notify_all();
    // This comes before the join, which has to wait for threads that still serve a kept
    // connection.
    engine::Net::SetBackend(nullptr);
    server_.stop();
    thread_.join();
  }

  int port = 0;
  mutable std::mutex mutex;
  std::map<std::string, Handler> handlers;
  std::map<std::string, std::deque<Reply>> once;
  std::string folder;
  std::vector<Request> asked;
  // A kept connection has the same port for all its requests, so three requests over one
  // connection leave one entry here.
  std::set<int> clients;  // ports that connections came from

 private:
  void Handle(const httplib::Request& request, httplib::Response& response) {
    const Request told = Told(request);
    const Reply reply = ReplyTo(told, request.remote_port);
    if (reply.delaySeconds > 0) {
      // The lock is given up while waiting, so a delayed reply doesn't hold up the others.
      std::unique_lock lock(mutex);
      waiting_.wait_for(lock, std::chrono::duration<double>(reply.delaySeconds),
                        [this] { return ending_.load(); });
    }
    response.status = reply.status;
    for (const auto& [name, value] : reply.headers) response.set_header(name, value);
    if (reply.isEndless)
      response.set_content_provider("application/octet-stream",
                                    [this, reply](size_t, httplib::DataSink& sink) {
                                      // httplib calls this again as long as it returns true, so
                                      // the body repeats until the client has gone or the server
                                      // ends.
                                      return sink.write(reply.body.data(), reply.body.size()) && !ending_;
                                    });
    else if (reply.closeAfter >= 0 || reply.announced >= 0)
      SendPart(reply, response);
    else
      response.set_content(reply.body, "application/octet-stream");
  }

  void Pause(double seconds) {
    std::unique_lock lock(mutex);
    waiting_.wait_for(lock, std::chrono::duration<double>(seconds), [this] { return ending_.load(); });
  }

  // Sends as much of the body as told, then hangs up.
  void SendPart(const Reply& reply, httplib::Response& response) {
    const auto size = static_cast<int64_t>(reply.body.size());
    // With a body of 1000 bytes, closeAfter = 100 announces 1000 and sends 100, while announced =
    // 2000 alone announces 2000 and sends 1000. A closeAfter beyond the body is cut to its size.
    const int64_t length = reply.announced >= 0 ? reply.announced : size;
    const int64_t sent = reply.closeAfter >= 0 ? std::min(reply.closeAfter, size) : size;
    response.set_content_provider(static_cast<size_t>(length), "application/octet-stream",
                                  [this, part = reply.body.substr(0, static_cast<size_t>(sent)),
                                   silence = reply.silentSeconds](size_t, size_t, httplib::DataSink& sink) {
                                    sink.write(part.data(), part.size());
                                    // The client has its part of the body by now and hears nothing
                                    // for this long. The false that follows makes httplib drop the
                                    // connection before the announced length is reached.
                                    Pause(silence);
                                    return false;
                                  });
  }

  Reply ReplyTo(const Request& request, int client) {
    Handler handler;
    std::string file;
    {
      const std::lock_guard lock(mutex);
      // Noted before a reply is chosen, so requests that end in 404 count as well.
      asked.push_back(request);
      clients.insert(client);
      if (auto& queue = once[request.path]; !queue.empty()) {
        // Taken out under the lock, so two requests at the same time can't get the same one-time
        // reply.
        Reply reply = std::move(queue.front());
        queue.pop_front();
        return reply;
      }
      if (const auto found = handlers.find(request.path); found != handlers.end()) handler = found->second;
      if (!folder.empty()) file = folder + request.path;
    }
    // The handler is a copy and runs without the lock. It may therefore call this server's own
    // methods, which would otherwise wait for the mutex forever.
    if (handler) return handler(request);
    // A path with ".." could lead out of the folder and is answered with 404, like a missing file.
    if (!file.empty() && file.find("..") == file.npos)
      if (auto body = engine::files::Read(file)) return {.body = std::move(*body)};
    return {.status = 404, .body = "There is nothing here."};
  }

  Server server_;
  std::condition_variable waiting_;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

WebServer::WebServer() : state_(std::make_unique<State>()) {}
WebServer::~WebServer() = default;

int WebServer::Port() const {
  return state_->port;
}
std::string WebServer::Url(const std::string& path) const {
  return "http://127.0.0.1:" + std::to_string(state_->port) + path;
}

void WebServer::Serve(const std::string& path, Reply reply) {
  // A fixed reply is just a handler that ignores the request, so Serve and Answer replace each
  // other for the same path, while ServeOnce adds to a queue.
  Answer(path, [reply = std::move(reply)](const Request&) { return reply; });
}
void WebServer::ServeOnce(const std::string& path, Reply reply) {
  const std::lock_guard lock(state_->mutex);
  state_->once[path].push_back(std::move(reply));
}
void WebServer::Answer(const std::string& path, Handler handler) {
  const std::lock_guard lock(state_->mutex);
  state_->handlers[path] = std::move(handler);
}
void WebServer::ServeFolder(const std::string& folder) {
  const std::lock_guard lock(state_->mutex);
  state_->folder = folder;
}

std::vector<WebServer::Request> WebServer::Asked() const {
  const std::lock_guard lock(state_->mutex);
  return state_->asked;
}
int WebServer::Count(const std::string& path) const {
  // Asked takes the mutex itself and returns a copy. Locking here as well would block, as the
  // mutex can't be taken twice by one thread.
  const auto asked = Asked();
  return static_cast<int>(std::count_if(asked.begin(), asked.end(),
                                        [&](const Request& request) { return request.path == path; }));
}
int WebServer::Connections() const {
  const std::lock_guard lock(state_->mutex);
  return static_cast<int>(state_->clients.size());
}
// Replies that were laid down stay. A connection still open counts again with its next request.
void WebServer::Forget() {
  const std::lock_guard lock(state_->mutex);
  state_->asked.clear();
  state_->clients.clear();
}
