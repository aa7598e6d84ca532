#pragma once

#include <any>
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/base/subscription.h"
#include "framework/core/events/jobs.h"

namespace GameFrame {

// Requests whose whole answer is wanted in memory, such as lists and the game server's texts. They wait in
// one queue, highest priority first, and up to `Tasks().Capacity` run at a time. Main thread.
class WebRequestManager {
 public:
  // What a request's callback is told, with the records of resources/net/web_request_event_args.h: that it
  // has begun, and then one of the others, unless the request is removed. Codes from 400 on are failures.
  static constexpr int32_t Started = 0, Succeeded = 1, Failed = 2;
  using ResultHandler = PooledTask::ResultHandler;

  static WebRequestManager& Instance();
  static void Shutdown();  // no callback follows; the next use makes a fresh one

  // Returns its serial id. With `postData`, even an empty one, it is a POST. Raises for an empty address.
  int32_t AddWebRequest(const std::string& webRequestUri, std::optional<std::string> postData,
                        int32_t priority, std::any userData, ResultHandler resultCallBack);
  int32_t AddWebRequest(const std::string& webRequestUri, ResultHandler resultCallBack) {
    return AddWebRequest(webRequestUri, std::nullopt, 0, {}, std::move(resultCallBack));
  }
  bool RemoveWebRequest(int32_t serialId) { return taskPool_.RemoveTask(serialId); }
  void RemoveAllWebRequests() { taskPool_.RemoveAllTasks(); }

  // Goes with every request added from now on to an address below `baseUri`: the player's token is nobody
  // else's business.
  void SetRequestHeader(const std::string& baseUri, const std::string& name, const std::string& value);
  void ClearRequestHeader() { requestHeaders_.clear(); }

  float Timeout = 30;  // seconds for the whole of a request added from now on
  TaskPool& Tasks() { return taskPool_; }

 private:
  WebRequestManager();
  void AddWebRequestAgentHelper();
  HttpHeaders HeadersFor(const std::string& webRequestUri) const;

  AgentTaskPool<WebRequestJob> taskPool_;
  std::map<std::string, HttpHeaders> requestHeaders_;  // by the address below which they are sent
  engine::Subscription everyFrame_;
};

}  // namespace GameFrame
