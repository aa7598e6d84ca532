#include "engine/base/workers.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <exception>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/base/log.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/reset.h"

namespace engine {
namespace {

struct Job {
  std::function<void()> work, then;
};

class Pool {
 public:
  Pool() {
    const unsigned cores = std::thread::hardware_concurrency();
    for (unsigned i = 0; i < std::clamp(cores, 3u, 7u) - 1; ++i) threads_.emplace_back([this] { Work(); });
  }

  ~Pool() {
    {
      const std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void Add(Job job) {
    {
      const std::lock_guard lock(mutex_);
      jobs_.push_back(std::move(job));
      ++open_;
    }
    wake_.notify_one();
  }

  void Finish() {
    std::unique_lock lock(mutex_);
    finished_.wait(lock, [this] { return open_ == 0; });
  }

 private:
  void Work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
      if (ending_) return;
      Job job = std::move(jobs_.front());
      jobs_.pop_front();
      lock.unlock();
      Do(job);
      lock.lock();
      if (--open_ == 0) finished_.notify_all();
    }
  }

  static void Do(Job& job) {
    try {
      job.work();
    } catch (const std::exception& error) {
      Log::Write(LogKind::Error, std::string("Work beside the main thread has failed: ") + error.what());
    }
    job.work = nullptr;
    if (job.then) PostJob(std::move(job.then));
  }

  std::vector<std::thread> threads_;
  std::mutex mutex_;
  std::condition_variable wake_, finished_;
  std::deque<Job> jobs_;
  int open_ = 0;  // waiting or being done
  bool ending_ = false;
};

Pool& ThePool() {
  static Pool pool;
  return pool;
}

const OnReset reset(ResetStep::Workers, &Workers::Finish);

}  // namespace

void Workers::Run(std::function<void()> work, std::function<void()> then) {
  ThePool().Add({std::move(work), std::move(then)});
}

void Workers::Finish() {
  ThePool().Finish();
}

}  // namespace engine
