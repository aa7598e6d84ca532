#pragma once

#include <cstddef>
#include <functional>

namespace pack {

// Calls work(0) … work(count - 1) on all cores. The first exception is thrown on, after everything has ended.
void InParallel(size_t count, const std::function<void(size_t)>& work);

}  // namespace pack
