/*
 * Hands items over through a ring with two running counters; each side writes its own and reads
 * the other's.
 */
#pragma once

#include <array>
#include <atomic>
#include <cstddef>

namespace engine {

// A queue from exactly one thread to exactly one other; neither ever waits.
template <typename T, std::size_t kCapacity>
class SpscQueue {
  // Keeps the index right when a counter wraps round to 0.
  static_assert((kCapacity & (kCapacity - 1)) == 0, "a power of two");

 public:
  bool Push(const T& item) {
    std::size_t tail = tail_.load(std::memory_order_relaxed);
    if (tail - head_.load(std::memory_order_acquire) == kCapacity) return false;
    items_[tail % kCapacity] = item;
    // Pairs with the acquire in Pop(): whoever sees the new tail also sees the item.
    tail_.store(tail + 1, std::memory_order_release);
    return true;
  }

  bool Pop(T& item) {
    std::size_t head = head_.load(std::memory_order_relaxed);
    if (head == tail_.load(std::memory_order_acquire)) return false;
    item = items_[head % kCapacity];
    // Push() may use the slot again only after the copy.
    head_.store(head + 1, std::memory_order_release);
    return true;
  }

 private:
  std::array<T, kCapacity> items_;
  alignas(64) std::atomic<std::size_t> head_{0};
  alignas(64) std::atomic<std::size_t> tail_{0};
};

}  // namespace engine
