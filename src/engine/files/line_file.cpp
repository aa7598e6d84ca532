/*
 * Appends lines to a text file and moves it aside when the next line would pass the limit. The
 * size is counted along in bytes_.
 */
#include "engine/files/line_file.h"

#include <algorithm>
#include <filesystem>
#include <system_error>

#include "engine/base/log.h"
#include "engine/files/files.h"

namespace engine::files {

LineFile::LineFile(const std::string& path, int64_t mostBytes) : path_(path), mostBytes_(mostBytes) {
  const std::filesystem::path name(path);
  oldPath_ = std::filesystem::path(name).replace_extension(".old" + name.extension().string()).string();
  std::error_code error;
  std::filesystem::create_directories(FolderOf(path), error);
  Open();
  if (!file_) Log::Write(LogKind::Warning, "Can't be written: " + path);
}

void LineFile::Open() {
  // A missing file has size -1 and counts as empty.
  bytes_ = std::max<int64_t>(0, Size(path_));
  file_.open(path_, std::ios::app | std::ios::binary);
}

void LineFile::Write(std::string_view line) {
  const auto bytes = static_cast<int64_t>(line.size()) + 1;
  // An empty file accepts even a line beyond the limit, as moving it would gain nothing.
  if (bytes_ > 0 && bytes_ + bytes > mostBytes_) {
    file_.close();
    std::error_code error;
    std::filesystem::rename(path_, oldPath_, error);
    // Without the rename the old lines are given up, to keep the limit.
    if (error) std::filesystem::remove(path_, error);
    Open();
  }
  bytes_ += bytes;
  file_ << line << '\n' << std::flush;
}

}  // namespace engine::files
