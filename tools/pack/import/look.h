#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace pack {

// Makes first templates of screens that exist as drawings: LOOK/export/screens/*.json, one drawing operation a line.
// Components become <Include>s, named controls become parts, repeated items the hidden template of a list. What comes
// out is to be read and changed by hand; running this again throws such changes away.
struct ImportOptions {
  std::filesystem::path look, content;
  std::filesystem::path parts;   // types of named parts, see parts_check.h; without it they follow from the names
  std::set<std::string> only;    // classes; empty: all
};
void ImportLook(const ImportOptions& options);

}  // namespace pack
