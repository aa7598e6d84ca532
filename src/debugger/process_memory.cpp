/*
 * Reads the program's memory use from Linux and, with glibc, from its allocator. Resident needs
 * only the page counts, while Now adds the peak and the heap.
 */
#include "debugger/process_memory.h"

#include <sys/resource.h>
#include <unistd.h>

#include <fstream>

#ifdef __GLIBC__
#include <malloc.h>
#endif

namespace debugger {

ProcessMemory ProcessMemory::ReadPages() {
  ProcessMemory memory;
  int64_t pages = 0, residentPages = 0;
  // The first two fields count pages. If reading fails they stay 0, and so do the results.
  std::ifstream("/proc/self/statm") >> pages >> residentPages;
  const int64_t pageBytes = ::sysconf(_SC_PAGESIZE);
  memory.address = pages * pageBytes;
  memory.resident = residentPages * pageBytes;
  return memory;
}

ProcessMemory ProcessMemory::Now() {
  ProcessMemory memory = ReadPages();
  rusage usage{};
  // Linux gives ru_maxrss in kilobytes.
  if (::getrusage(RUSAGE_SELF, &usage) == 0) memory.highest = usage.ru_maxrss * int64_t{1024};
#ifdef __GLIBC__
  const struct mallinfo2 heap = ::mallinfo2();
  // Blocks mapped on their own are not part of the arena figures, so both sums add them.
  memory.heapUsed = static_cast<int64_t>(heap.uordblks + heap.hblkhd);
  memory.heapSize = static_cast<int64_t>(heap.arena + heap.hblkhd);
#endif
  return memory;
}

int64_t HeapBytes(const void* object) {
#ifdef __GLIBC__
  return static_cast<int64_t>(::malloc_usable_size(const_cast<void*>(object)));
#else
  return 0;
#endif
}

}  // namespace debugger
