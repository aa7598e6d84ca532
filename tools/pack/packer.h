#pragma once

#include <filesystem>
#include <functional>
#include <string>

namespace pack {

struct PackOptions {
  std::filesystem::path content;  // the sources
  std::filesystem::path out;      // what the game reads
  std::filesystem::path parts;    // list of the screens' parts that the game prints; may be missing
  std::function<void(const std::string&)> say = [](const std::string&) {};
};

// Packs what has changed. Throws ContentError with everything that is wrong, file by file.
void Pack(const PackOptions& options);

}  // namespace pack
