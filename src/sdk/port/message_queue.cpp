/*
 * Collects messages under a mutex and hands them out in batches.
 */
#include "sdk/port/message_queue.h"

#include <utility>

namespace sdk {

void MessageQueue::Post(std::string method, std::optional<std::string> text) {
  const std::lock_guard lock(mutex_);
  waiting_.push_back({std::move(method), std::move(text)});
}

void MessageQueue::Deliver(const Receiver& receiver) {
  std::vector<Message> arrived;
  {
    const std::lock_guard lock(mutex_);
    // The receiver runs after the lock is released, so it can Post again without locking the mutex
    // twice.
    arrived.swap(waiting_);
  }
  for (const Message& message : arrived) receiver(message.method, message.text);
}

void MessageQueue::Clear() {
  const std::lock_guard lock(mutex_);
  waiting_.clear();
}

}  // namespace sdk
