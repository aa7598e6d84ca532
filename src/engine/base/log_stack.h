#pragma once

#include <array>
#include <cstddef>
#include <cstdint>

namespace engine {

// The calls that led to a line of the log, innermost first.
class LogStack {
 public:
  std::array<uintptr_t, 24> addresses{};
  size_t count = 0;
};

}  // namespace engine
