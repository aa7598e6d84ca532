/*
 * Carries one job from its start to a single outcome. Start tells the listener and hands the job
 * to the helper; the helper's events, an exception in Start or the time limit in Update then lead
 * to Finish. The job's status is the gate: only a job that is Doing can be finished, so whatever
 * comes later is ignored.
 */
#include "resources/net/web_request_worker.h"

#include <utility>

#include "framework/core/events/event.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/agent_helpers.h"

namespace GameFrame {

WebRequestWorker::WebRequestWorker(std::shared_ptr<IWebRequestAgentHelper> helper)
    : helper_(std::move(helper)) {
  if (!helper_) throw GameFrameException("Web request agent helper is invalid.");
}

void WebRequestWorker::Initialize() {
  FreeWaitTimes = 0;
  subscriptions_.clear();
  // The handlers hold a bare pointer to this worker, which keeps their subscriptions and drops
  // them in Shutdown.
  subscriptions_.push_back(helper_->WebRequestAgentHelperComplete.Subscribe(
      [this](const WebRequestAgentHelperCompleteEventArgs& args) { Succeed(args.GetWebResponseBytes()); }));
  subscriptions_.push_back(helper_->WebRequestAgentHelperError.Subscribe(
      [this](const WebRequestAgentHelperErrorEventArgs& args) { Fail(args.ErrorMessage); }));
}

void WebRequestWorker::Shutdown() {
  Reset();
  subscriptions_.clear();
  helper_->Shutdown();
}

void WebRequestWorker::Reset() {
  helper_->Reset();
  task_.reset();
  waitTime_ = 0;
}

StartTaskStatus WebRequestWorker::Start(std::shared_ptr<WebRequestJob> job) {
  if (!job) throw GameFrameException("Task is invalid.");
  task_ = job;
  job->Status = WebRequestJobStatus::Doing;
  try {
    if (WebRequestAgentStart) WebRequestAgentStart(*this);
    // The start callback may have removed the job, and Reset has then cleared task_; nothing is
    // sent in that case.
    if (task_ == job) {
      const auto& postData = job->GetPostData();
      postData ? helper_->Request(job->WebRequestUri, *postData, job->HttpHead)
               : helper_->Request(job->WebRequestUri, job->HttpHead);
    }
    waitTime_ = 0;
    return StartTaskStatus::CanResume;
  } catch (...) {
    // Reached by an exception from the start callback as well as from the helper; the job ends as
    // failed, and the listener is told.
    Fail(DescribeCurrentException());
    return StartTaskStatus::UnknownError;
  }
}

void WebRequestWorker::Update(float elapseSeconds, float realElapseSeconds) {
  if (!task_ || task_->Status != WebRequestJobStatus::Doing) return;
  // Real time, so that slowing or pausing the game's clock doesn't stretch the limit.
  waitTime_ += realElapseSeconds;
  // With a Timeout of 30, the first update that brings the sum to 30 or more fails the job. A
  // Timeout of 0 fails it at the first update.
  if (waitTime_ < task_->Timeout) return;
  CLog::CodeLog("任务超时了=" + TextValue(waitTime_).ToString());
  Fail("Timeout");
}

void WebRequestWorker::Succeed(const std::string& bytes) {
  Finish(WebRequestJobStatus::Done, WebRequestAgentSuccess, bytes);
}
void WebRequestWorker::Fail(const std::string& message) {
  Finish(WebRequestJobStatus::Error, WebRequestAgentFailure, message);
}

void WebRequestWorker::Finish(WebRequestJobStatus status, const ResultHandler& handler,
                              const std::string& result) {
  // Keeps the job alive through the callback, which may reset the worker.
  const auto job = task_;
  if (!job || job->Status != WebRequestJobStatus::Doing) return;
  // After a timeout the transfer is still running, and this aborts it.
  helper_->Reset();
  // Set before the handler is called, so that a nested Finish returns at once.
  job->Status = status;
  // An exception in the callback is logged here, for the job must still be marked as done below.
  try {
    if (handler) handler(*this, result);
  } catch (...) {
    LogCallbackException();
  }
  if (task_ == job) job->Done = true;  // otherwise the callback has taken the job away
}

}  // namespace GameFrame
