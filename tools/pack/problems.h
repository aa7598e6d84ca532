#pragma once

#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace pack {

// What is wrong with the content, file by file. Everything is told at once, so that one run shows all there
// is to mend.
class Problems {
 public:
  // Line 0: the file as a whole.
  void Add(const std::filesystem::path& file, int line, std::string_view text);
  bool Empty() const { return lines_.empty(); }
  std::string ToText() const;
  void ThrowIfAny() const;

 private:
  std::vector<std::string> lines_;
};

struct ContentError : std::runtime_error {
  using std::runtime_error::runtime_error;
};

}  // namespace pack
