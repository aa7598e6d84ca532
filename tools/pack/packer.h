#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace pack {

constexpr const char* kGameName = "Proj_Pvlo";

struct PackOptions {
  std::filesystem::path content;  // the sources
  std::filesystem::path out;      // what the game reads
  std::filesystem::path code;     // where screens declare their parts, see parts_check.h; empty: not checked
  std::function<void(const std::string&)> say = [](const std::string&) {};
};

// Packs what has changed. Throws ContentError with everything that is wrong, file by file. Parts that a
// template lacks and texts without a translation don't stop it, since only their own screen suffers; every
// run tells of them until they are there.
void Pack(const PackOptions& options);

}  // namespace pack
