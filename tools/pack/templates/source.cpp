/*
 * Loads an XML file and finds the lines of its elements by counting line breaks in the text it
 * keeps beside the parsed document; also lists files in a folder.
 */
#include "pack/templates/source.h"

#include <algorithm>

#include "pack/program.h"

namespace pack {

Source::Source(const std::filesystem::path& file, Problems& problems) : file_(file), text_(ReadFile(file)) {
  const pugi::xml_parse_result result = document_.load_buffer(text_.data(), text_.size());
  if (!result) {
    problems.Add(file, LineAt(result.offset), result.description());
    // pugixml keeps what it parsed before an error; the reset makes Root() empty, so no half-read
    // tree is used.
    document_.reset();
  } else if (!Root()) {
    problems.Add(file, 1, "expected an element");
  }
}

int Source::LineAt(ptrdiff_t offset) const {
  const ptrdiff_t end = std::clamp<ptrdiff_t>(offset, 0, static_cast<ptrdiff_t>(text_.size()));
  return 1 + static_cast<int>(std::count(text_.begin(), text_.begin() + end, '\n'));
}

std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder,
                                              std::string_view extension) {
  std::vector<std::filesystem::path> files;
  if (!std::filesystem::exists(folder)) return files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file() && (extension.empty() || entry.path().extension() == extension))
      files.push_back(entry.path());
  // Directory iteration has no fixed order; sorting makes runs repeatable.
  std::sort(files.begin(), files.end());
  return files;
}

}  // namespace pack
