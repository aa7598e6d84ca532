#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace pack {

// Makes first templates of screens that exist as drawings: LOOK/export/screens/*.json, one drawing operation
// a line. Components become <Include>s, named controls become parts, repeated items the hidden template of a
// list. What comes out is to be read and changed by hand; running this again throws such changes away.
struct ImportOptions {
  std::filesystem::path look, content;
  std::filesystem::path code;  // tells the kinds of named parts, see parts_check.h; else their names do
  std::set<std::string> only;  // classes; empty: all
};
void ImportLook(const ImportOptions& options);

}  // namespace pack
