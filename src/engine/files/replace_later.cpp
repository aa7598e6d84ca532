/*
 * Writes files one after another on a worker thread. Add merges a new job with an older one for
 * the same place and puts it into `waiting`; WriteAll starts WriteWaiting unless it is running
 * already. A job that fails moves to `unwritten` and returns to `waiting` with the next Add or
 * TryAgain. The queue's mutex guards all this and is released while a file is being written.
 */
#include <algorithm>
#include <condition_variable>
#include <exception>
#include <functional>
#include <list>
#include <mutex>
#include <set>
#include <string>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/files/many_files.h"
#include "engine/files/write_steps.h"

namespace engine::files {

namespace {

struct Job {
  std::string place;  // the file or folder
  Contents contents;
  std::function<void(const Contents&)> write;
};
using Jobs = std::list<Job>;

// One thread at a time writes, so that files keep their order. A place stands in one of the lists only.
struct Queue {
  std::mutex mutex;
  std::condition_variable written;
  Jobs waiting, unwritten;
  std::set<std::string> troubled;  // the places whose last attempt has failed
  // Set before the worker starts, so Flush also waits for a run that has yet to begin.
  bool isWriting = false;
};

Queue& TheQueue() {
  static Queue queue;
  return queue;
}

// In a full reset the Workers step has already waited for WriteWaiting, so `waiting` is left alone
// here.
const OnReset reset(ResetStep::Memory, [] {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  queue.unwritten.clear();
  queue.troubled.clear();
});

Jobs::iterator Find(Jobs& jobs, const std::string& place) {
  return std::find_if(jobs.begin(), jobs.end(), [&](const Job& job) { return job.place == place; });
}

bool Write(const Job& job, bool isTold) {
  try {
    job.write(job.contents);
    return true;
  } catch (const std::exception& error) {
    // Of several failures in a row for one place only the first is logged; a success clears the
    // mark.
    if (!isTold)
      Log::Write(LogKind::Error,
                 "A file could not be saved and will be tried again: " + std::string(error.what()));
    return false;
  }
}

void KeepForLater(Queue& queue, Jobs job) {
  const std::string& place = job.front().place;
  queue.troubled.insert(place);
  // While the lock was released, a newer job for the same place may have come. Its contents win,
  // and it takes over just the names it lacks: a failed {a, b} and a newer {a} become the new a
  // and the old b.
  const auto newer = Find(queue.waiting, place);
  if (newer == queue.waiting.end())
    queue.unwritten.splice(queue.unwritten.end(), job);
  else
    newer->contents.merge(job.front().contents);
}

void WriteWaiting() {
  Queue& queue = TheQueue();
  std::unique_lock lock(queue.mutex);
  while (!queue.waiting.empty()) {
    Jobs job;
    job.splice(job.end(), queue.waiting, queue.waiting.begin());
    // Read before unlocking, because `troubled` belongs to the mutex too.
    const bool isTold = queue.troubled.contains(job.front().place);
    lock.unlock();
    const bool isWritten = Write(job.front(), isTold);
    lock.lock();
    if (isWritten)
      queue.troubled.erase(job.front().place);
    else
      KeepForLater(queue, std::move(job));
  }
  // Done under the same lock that found `waiting` empty, so a job added afterwards sees false and
  // starts a new run.
  queue.isWriting = false;
  queue.written.notify_all();
}

// The caller holds the mutex. The flag is touched only if there is work, and whoever turns it to
// true starts the one worker.
void WriteAll(Queue& queue) {
  queue.waiting.splice(queue.waiting.end(), queue.unwritten);
  if (!queue.waiting.empty() && !std::exchange(queue.isWriting, true)) Workers::Run(WriteWaiting);
}

void Add(Job job) {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  for (Jobs* jobs : {&queue.waiting, &queue.unwritten}) {
    const auto older = Find(*jobs, job.place);
    if (older == jobs->end()) continue;
    // A merge leaves names that are already there, so the newer content stays.
    job.contents.merge(older->contents);  // it may have files that the newer one lacks
    jobs->erase(older);
  }
  queue.waiting.push_back(std::move(job));
  WriteAll(queue);
}

}  // namespace

void ReplaceLater(const std::string& path, std::string content, Backup backup) {
  Add({path, {{path, std::move(content)}}, [backup](const Contents& file) {
         for (const auto& [name, text] : file) Replace(name, text, backup);
       }});
}

void ReplaceTogetherLater(const std::string& folder, Contents contents) {
  Add({folder, std::move(contents), [folder](const Contents& files) { ReplaceTogether(folder, files); }});
}

void SettleLater(const std::string& folder) {
  // The final slash keeps this place apart from that of ReplaceTogetherLater for the same folder;
  // otherwise one would replace the other.
  Add({folder + "/", {}, [folder](const Contents&) { Settle(folder); }});
}

bool HasUnwritten() {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  // Asks `troubled`, since a job that is being retried stands in neither list.
  return !queue.troubled.empty();
}

std::optional<std::string> Unwritten(const std::string& path) {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  for (const Job& job : queue.unwritten)
    for (const auto& [name, content] : job.contents)
      if (name == path || job.place + "/" + name == path) return content;
  return std::nullopt;
}

void TryAgain() {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  WriteAll(queue);
}

void Flush() {
  Queue& queue = TheQueue();
  std::unique_lock lock(queue.mutex);
  // Failed jobs don't hold this up: they rest in `unwritten` when the run ends.
  queue.written.wait(lock, [&queue] { return !queue.isWriting; });
}

}  // namespace engine::files
