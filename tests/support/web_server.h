#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

// A web server on this machine for as long as it lives. It answers with what tests have laid down, faults
// included, and notes what it was asked for.
//
//   WebServer server;
//   server.Serve("/list", {.body = "1|a"});                   // from now on
//   server.ServeOnce("/song", {.status = 500});               // before that, once; these stand in a queue
//   server.Serve("/song", {.body = song, .closeAfter = 100}); // breaks off
//   server.Answer("/login", [](const WebServer::Request& request) { return WebServer::Reply{...}; });
//   ... server.Url("/list") ... server.Count("/list") ...
class WebServer {
 public:
  struct Request {
    std::string method, path, body;
    std::map<std::string, std::string> headers;  // names in lower case
  };
  struct Reply {
    int status = 200;
    std::string body;
    std::map<std::string, std::string> headers;  // such as {"Location", "file:///etc/passwd"}
    double delaySeconds = 0;                     // before the first byte
    int64_t closeAfter = -1;                     // bytes of the body, then the connection ends
    double silentSeconds = 0;                    // before that end
    int64_t announced = -1;                      // a length that the body doesn't have
    bool isEndless = false;                      // the body again and again
  };
  using Handler = std::function<Reply(const Request&)>;

  WebServer();
  // Ends the game's own connections, too: servers wait for those that are kept.
  ~WebServer();

  int Port() const;
  std::string Url(const std::string& path = "/") const;

  // What nobody has laid down is 404. Any thread; handlers run on the server's.
  void Serve(const std::string& path, Reply reply);
  void ServeOnce(const std::string& path, Reply reply);
  void Answer(const std::string& path, Handler handler);
  // Files below the folder, as plain web servers give them out. What is laid down for a path goes first.
  void ServeFolder(const std::string& folder);

  std::vector<Request> Asked() const;        // since the start, or since Forget
  int Count(const std::string& path) const;  // how often
  int Connections() const;                   // that were opened
  void Forget();

 private:
  class State;
  std::unique_ptr<State> state_;
};
