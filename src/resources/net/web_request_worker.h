/*
 * Declares the pool agent behind a web request. It needs Initialize before the first Start, since
 * that is where it begins to listen to its helper. Results go to the slots below, during which
 * Task() still gives the job concerned.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/events/jobs.h"

namespace GameFrame {

class IWebRequestAgentHelper;

// Sends one request at a time and brings back its whole answer.
class WebRequestWorker : public ITaskAgent<WebRequestJob> {
 public:
  explicit WebRequestWorker(std::shared_ptr<IWebRequestAgentHelper> helper);

  void Initialize() override;
  StartTaskStatus Start(std::shared_ptr<WebRequestJob> job) override;
  void Update(float elapseSeconds, float realElapseSeconds) override;
  void Reset() override;
  void Shutdown() override;

  // Null before the first Start and after Reset.
  const std::shared_ptr<WebRequestJob>& Task() const { return task_; }
  float WaitTime() const { return waitTime_; }

  // May take the job away, in which case no request is sent.
  std::function<void(WebRequestWorker&)> WebRequestAgentStart;
  using ResultHandler = std::function<void(WebRequestWorker&, const std::string& bytesOrMessage)>;
  // The string is the answer's bytes here and the error message for the failure slot.
  ResultHandler WebRequestAgentSuccess;
  ResultHandler WebRequestAgentFailure;

 private:
  void Succeed(const std::string& bytes);
  void Fail(const std::string& message);
  // The common end of Succeed and Fail; does nothing unless a job is under way.
  void Finish(WebRequestJobStatus status, const ResultHandler& handler, const std::string& result);

  // Not null: the constructor throws otherwise, and the methods rely on it.
  std::shared_ptr<IWebRequestAgentHelper> helper_;
  std::shared_ptr<WebRequestJob> task_;
  std::vector<engine::Subscription> subscriptions_;
  float waitTime_ = 0;
};

}  // namespace GameFrame
