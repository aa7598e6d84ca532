#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

namespace sdk {

// Messages of the device on their way to the game. They are delivered in order at the start of a later frame,
// never inside the call that caused them.
class MessageQueue {
 public:
  using Receiver = std::function<void(const std::string& method, const std::optional<std::string>& text)>;

  void Post(std::string method, std::optional<std::string> text);  // any thread
  // Those that had arrived when it was called; what comes meanwhile waits for the next frame. Main thread.
  void Deliver(const Receiver& receiver);
  void Clear();

 private:
  struct Message {
    std::string method;
    std::optional<std::string> text;
  };
  std::mutex mutex_;
  std::vector<Message> waiting_;
};

}  // namespace sdk
