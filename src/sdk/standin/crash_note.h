#pragma once

#include <string>

namespace sdk {

// From now on an error that ends the program is told in this file before it ends.
void KeepCrashNote(const std::string& path);

}  // namespace sdk
