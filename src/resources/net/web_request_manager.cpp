/*
 * Queues web requests in a task pool and passes their progress to the callers' callbacks.
 * AddWebRequest makes a job, adds a worker if the free ones are spoken for, and leaves the job to
 * the pool, which is updated every frame. Each worker's three slots are bound here to functions
 * that translate its reports into a result code and a record. The single instance is made at first
 * use and dropped by Shutdown.
 */
#include "resources/net/web_request_manager.h"

#include <memory>
#include <utility>

#include "engine/base/reset.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/engine_web_request_agent_helper.h"
#include "resources/net/web_request_event_args.h"
#include "resources/net/web_request_worker.h"

namespace GameFrame {
namespace {

// A static inside a function is built at the first call, so code that runs during static
// initialization can use it, too.
std::unique_ptr<WebRequestManager>& Single() {
  static std::unique_ptr<WebRequestManager> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Modules, &WebRequestManager::Shutdown);

// "http://host/data" lies above "http://host/data/get", not above "http://host/database".
bool IsBelow(const std::string& base, const std::string& address) {
  // The last test is reached only when the address is longer than the base, so the index is within
  // the text.
  return address.starts_with(base) &&
         (base.ends_with('/') || address.size() == base.size() || address[base.size()] == '/');
}

template <class Args>
Args ArgsOf(const WebRequestJob& job) {
  return Args(job.SerialId, job.WebRequestUri, job.UserData);
}

void Tell(const WebRequestJob& job, int32_t code, GameFrameEventArgs&& args) {
  // Calls a copy, which stays alive even if the callback causes the job's own to be dropped.
  if (const auto callBack = job.ResultCallBack) callBack(code, args);
}

}  // namespace

WebRequestManager& WebRequestManager::Instance() {
  if (!Single()) Single().reset(new WebRequestManager);
  return *Single();
}
void WebRequestManager::Shutdown() {
  Single().reset();
}

// everyFrame_ is declared after taskPool_, so it is built last and destroyed first: its function
// uses the pool.
WebRequestManager::WebRequestManager()
    : everyFrame_(UpdateManager::EveryFrame(
          [this] { taskPool_.Update(engine::GameTime().Delta(), engine::GameTime().UnscaledDelta()); })) {}

int32_t WebRequestManager::AddWebRequest(const std::string& webRequestUri,
                                         std::optional<std::string> postData, int32_t priority,
                                         std::any userData, ResultHandler resultCallBack) {
  if (webRequestUri.empty()) throw GameFrameException("无效的web地址");
  // Jobs already waiting have a claim on the free agents. With 2 free and 2 waiting, none is left
  // for this job and a worker is added; with 2 free and 1 waiting, one is left.
  const bool isTaken = taskPool_.FreeAgentCount() <= taskPool_.WaitingTaskCount();
  if (isTaken && taskPool_.TotalAgentCount() < taskPool_.Capacity) AddWebRequestAgentHelper();
  // Timeout and headers are fixed in the job here, so later changes to either don't reach requests
  // already waiting.
  auto job = WebRequestJob::Create(webRequestUri, std::move(postData), priority, Timeout, std::move(userData),
                                   std::move(resultCallBack), HeadersFor(webRequestUri));
  // Read before the job is moved into the pool.
  const int32_t serialId = job->SerialId;
  taskPool_.AddTask(std::move(job));
  return serialId;
}

void WebRequestManager::AddWebRequestAgentHelper() {
  const auto worker = std::make_shared<WebRequestWorker>(std::make_shared<EngineWebRequestAgentHelper>());
  worker->WebRequestAgentStart = [](WebRequestWorker& from) {
    // An own reference to the job: the callback may remove the request, and the worker then lets
    // go of it.
    const auto job = from.Task();
    Tell(*job, Started, ArgsOf<WebRequestStartEventArgs>(*job));
  };
  worker->WebRequestAgentSuccess = [](WebRequestWorker& from, const std::string& bytes) {
    const auto job = from.Task();
    auto args = ArgsOf<WebRequestSuccessEventArgs>(*job);
    args.webResponseBytes = bytes;
    Tell(*job, Succeeded, std::move(args));
  };
  worker->WebRequestAgentFailure = [](WebRequestWorker& from, const std::string& message) {
    const auto job = from.Task();
    auto args = ArgsOf<WebRequestFailureEventArgs>(*job);
    args.ErrorMessage = message;
    Tell(*job, Failed, std::move(args));
  };
  // Added only once its slots are bound, so that no report of a job is missed.
  taskPool_.AddAgent(worker);
}

void WebRequestManager::SetRequestHeader(const std::string& baseUri, const std::string& name,
                                         const std::string& value) {
  requestHeaders_[baseUri][name] = value;
}

HttpHeaders WebRequestManager::HeadersFor(const std::string& webRequestUri) const {
  HttpHeaders headers;
  for (const auto& [base, shared] : requestHeaders_)
    if (IsBelow(base, webRequestUri)) headers.insert(shared.begin(), shared.end());
  return headers;
}

}  // namespace GameFrame
