/*
 * Allocates a zeroed byte vector and, from 4 MiB up, advises the kernel to use huge pages before
 * resize first writes to the memory.
 */
#include "engine/base/large_bytes.h"

#include <sys/mman.h>

namespace engine {

std::vector<uint8_t> LargeBytes(size_t size) {
  std::vector<uint8_t> bytes;
  bytes.reserve(size);
#ifdef MADV_HUGEPAGE
  constexpr uintptr_t kPage = 4096, kWorthIt = 4 << 20;
  // madvise needs a page-aligned start; the length gives up one page so that the range stays
  // inside the buffer.
  const uintptr_t begin = (reinterpret_cast<uintptr_t>(bytes.data()) + kPage - 1) & ~(kPage - 1);
  if (size >= kWorthIt) madvise(reinterpret_cast<void*>(begin), (size - kPage) & ~(kPage - 1), MADV_HUGEPAGE);
#endif
  bytes.resize(size);
  return bytes;
}

}  // namespace engine
