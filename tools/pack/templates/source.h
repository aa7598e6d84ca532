#pragma once

#include <filesystem>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "pack/problems.h"

namespace pack {

// An XML file whose elements know their lines.
class Source {
 public:
  Source(const std::filesystem::path& file, Problems& problems);

  const std::filesystem::path& File() const { return file_; }
  pugi::xml_node Root() const { return document_.document_element(); }  // none when the file is damaged
  int Line(pugi::xml_node node) const { return LineAt(node.offset_debug()); }

 private:
  int LineAt(ptrdiff_t offset) const;
  std::filesystem::path file_;
  std::string text_;
  pugi::xml_document document_;
};

// All files of a kind in the folder and below, by name.
std::vector<std::filesystem::path> FilesBelow(const std::filesystem::path& folder,
                                              std::string_view extension);

}  // namespace pack
