#pragma once

#include <cstdint>
#include <fstream>
#include <string>
#include <string_view>

namespace engine::files {

// A text file that grows line by line. "NAME.txt" that is full becomes "NAME.old.txt" in place of the one
// before, so that both together never grow beyond twice the limit. A file that can't be written costs one
// line of the log.
class LineFile {
 public:
  LineFile(const std::string& path, int64_t mostBytes);
  void Write(std::string_view line);

 private:
  void Open();

  std::string path_, oldPath_;
  int64_t mostBytes_;
  int64_t bytes_ = 0;
  std::ofstream file_;
};

}  // namespace engine::files
