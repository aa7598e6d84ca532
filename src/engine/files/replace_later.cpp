#include <condition_variable>
#include <exception>
#include <list>
#include <mutex>
#include <utility>

#include "engine/files/files.h"
#include "engine/log.h"
#include "engine/workers.h"

namespace engine::files {

namespace {

struct Content {
  std::string path, text;
  Backup backup;
};

// What waits to be written. One thread at a time writes, so that files keep their order.
struct Queue {
  std::mutex mutex;
  std::condition_variable written;
  std::list<Content> waiting;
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
    const Content next = std::move(queue.waiting.front());
    queue.waiting.pop_front();
    lock.unlock();
    try {
      Replace(next.path, next.text, next.backup);
    } catch (const std::exception& error) {
      Log::Write(LogKind::Error, "A file could not be saved: " + std::string(error.what()));
    }
    lock.lock();
  }
  queue.isWriting = false;
  queue.written.notify_all();
}

}  // namespace

void ReplaceLater(const std::string& path, std::string content, Backup backup) {
  Queue& queue = TheQueue();
  const std::lock_guard lock(queue.mutex);
  for (Content& other : queue.waiting) {
    if (other.path != path) continue;
    other.text = std::move(content);
    return;
  }
  queue.waiting.push_back({path, std::move(content), backup});
  if (!std::exchange(queue.isWriting, true)) Workers::Run(WriteWaiting);
}

void Flush() {
  Queue& queue = TheQueue();
  std::unique_lock lock(queue.mutex);
  queue.written.wait(lock, [&queue] { return !queue.isWriting; });
}

}  // namespace engine::files
