/*
 * Collects jobs from any thread behind a mutex and runs them in batches, in the order of posting.
 * RunPostedJobs takes the whole queue at once and runs it unlocked, so a job may post others.
 */
#include "engine/base/posted_jobs.h"

#include <exception>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/reset.h"

namespace engine {
namespace {

struct Posted {
  std::mutex mutex;
  std::vector<std::function<void()>> jobs;
  void (*onFirst)() = nullptr;
};

// Never destroyed: threads may post until the very end of the program.
Posted& AllPosted() {
  static auto* const posted = new Posted;
  return *posted;
}

// Jobs still waiting at this step of a reset are run, not dropped.
const OnReset reset(ResetStep::Jobs, &RunPostedJobs);

}  // namespace

void PostJob(std::function<void()> job) {
  const std::lock_guard lock(AllPosted().mutex);
  AllPosted().jobs.push_back(std::move(job));
  // Runs under the lock, which is not recursive: the callback must not call anything in here.
  if (AllPosted().jobs.size() == 1 && AllPosted().onFirst) AllPosted().onFirst();
}

bool HasPostedJobs() {
  const std::lock_guard lock(AllPosted().mutex);
  return !AllPosted().jobs.empty();
}

void OnPostedJobs(void (*call)()) {
  const std::lock_guard lock(AllPosted().mutex);
  AllPosted().onFirst = call;
}

void RunPostedJobs() {
  std::vector<std::function<void()>> jobs;
  {
    const std::lock_guard lock(AllPosted().mutex);
    jobs.swap(AllPosted().jobs);
  }
  for (const auto& job : jobs) {
    // One failing job is logged and the rest of the batch still runs.
    try {
      job();
    } catch (const std::exception& error) {
      Log::Write(LogKind::Exception, std::string("A job for the main thread has failed: ") + error.what());
    }
  }
}

}  // namespace engine
