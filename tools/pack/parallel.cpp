/*
 * Threads draw indexes from one atomic counter, so a slow item holds up only its own thread; an
 * exception doesn't stop the remaining items.
 */
#include "pack/parallel.h"

#include <algorithm>
#include <atomic>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace pack {

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::exception_ptr failure;
  std::mutex lock;
  auto run = [&] {
    for (size_t i; (i = next++) < count;) {
      try {
        work(i);
      } catch (...) {
        std::lock_guard guard(lock);
        if (!failure) failure = std::current_exception();
      }
    }
  };
  // hardware_concurrency may return 0, hence the max; 3 items on 8 cores start 3 threads.
  std::vector<std::thread> threads(
      std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())));
  for (std::thread& thread : threads) thread = std::thread(run);
  for (std::thread& thread : threads) thread.join();
  if (failure) std::rethrow_exception(failure);
}

}  // namespace pack
