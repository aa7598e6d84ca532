#pragma once
#include <cstddef>
#include <cstdint>
#include <vector>

namespace engine {

// Zeros for pixels to be written into. Touching fresh memory page by page takes longer than filling it, on
// virtual machines twenty times as long; this asks for large pages.
std::vector<uint8_t> LargeBytes(size_t size);

}  // namespace engine
