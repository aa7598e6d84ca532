#include <condition_variable>
#include <exception>
#include <functional>
#include <list>
#include <mutex>
#include <utility>

#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"

namespace engine::files {

namespace {

struct Job {
  std::string place;  // the file or folder
  std::function<void()> write;
};

// What waits to be written. One thread at a time writes, so that files keep their order.
struct Queue {
  std::mutex mutex;
  std::condition_variable written;
  std::list<Job> waiting;
  bool isWriting = false;
};

Queue& TheQueue() {
  static Queue queue;
  return queue;
}

void WriteWaiting() {
  Queue& queue = TheQueue();
  std::unique_lock lock(queue.mutex);
  while (!queue.waiting.empty()) {
    const Job next = std::move(queue.waiting.front());
    queue.waiting.pop_front();
    lock.unlock();
    try {
      next.write();
    } catch (const std::exception& error) {
      Log::Write(LogKind::Error, "A file could not be saved: " + std::string(error.what()));
    }
    lock.lock();
  }
  queue.isWriting = false;
  queue.written.notify_all();
}

void Add(const std::string& place, std::function<void()> write) {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  queue.waiting.remove_if([&](const Job& older) { return older.place == place; });
  queue.waiting.push_back({place, std::move(write)});
  if (!std::exchange(queue.isWriting, true)) Workers::Run(WriteWaiting);
}

}  // namespace

void ReplaceLater(const std::string& path, std::string content, Backup backup) {
  Add(path, [path, content = std::move(content), backup] { Replace(path, content, backup); });
}

void ReplaceTogetherLater(const std::string& folder, Contents contents) {
  Add(folder, [folder, contents = std::move(contents)] { ReplaceTogether(folder, contents); });
}

void Flush() {
  Queue& queue = TheQueue();
  std::unique_lock lock(queue.mutex);
  queue.written.wait(lock, [&queue] { return !queue.isWriting; });
}

}  // namespace engine::files
