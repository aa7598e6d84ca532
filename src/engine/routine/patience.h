#pragma once

#include <functional>
#include <string>

#include "engine/routine/routine.h"

namespace engine {

// Waits for the condition, but no longer than half a minute; then a log line says what was awaited, and the
// caller goes on.
Routine WaitPatiently(std::function<bool()> ready, std::string what);

}  // namespace engine
