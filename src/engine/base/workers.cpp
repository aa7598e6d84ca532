/*
 * Runs jobs on two pools of threads, one for general work and one for waits on the disk. Each pool
 * takes its jobs in order from a queue under its mutex. The thread that has done `work` hands
 * `then` to PostJob and after that counts the job as done, which is what Finish waits for.
 */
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
  explicit Pool(size_t mostThreads) : mostThreads_(mostThreads) {}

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
      // Threads start on demand. Running jobs count in open_ too, so with two threads busy a third
      // job gets a third thread, up to the limit.
      if (threads_.size() < std::min(open_, mostThreads_)) threads_.emplace_back([this] { Work(); });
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
      // Ending comes before waiting jobs, which are dropped here.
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
    // Frees what `work` has captured before `then` can run.
    job.work = nullptr;
    if (job.then) PostJob(std::move(job.then));
  }

  const size_t mostThreads_;
  std::vector<std::thread> threads_;
  std::mutex mutex_;
  std::condition_variable wake_, finished_;
  std::deque<Job> jobs_;
  size_t open_ = 0;  // waiting or being done
  bool ending_ = false;
};

Pool& ThePool() {
  // Leaves one core to the main thread: 8 cores give 6 threads, an unknown count (0) gives 2.
  static Pool pool(std::clamp(std::thread::hardware_concurrency(), 3u, 7u) - 1);
  return pool;
}
Pool& DiskPool() {
  static Pool pool(21);
  return pool;
}

const OnReset reset(ResetStep::Workers, &Workers::Finish);

}  // namespace

void Workers::Run(std::function<void()> work, std::function<void()> then) {
  ThePool().Add({std::move(work), std::move(then)});
}

void Workers::RunOnDisk(std::function<void()> work, std::function<void()> then) {
  DiskPool().Add({std::move(work), std::move(then)});
}

void Workers::Finish() {
  ThePool().Finish();
  DiskPool().Finish();
}

}  // namespace engine
