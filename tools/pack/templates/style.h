#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "pack/problems.h"

namespace pack {

// Named colours and text styles: content/style/*.xml.
class Style {
 public:
  using Attributes = std::vector<std::pair<std::string, std::string>>;

  Style(const std::filesystem::path& folder, Problems& problems);

  // "RRGGBB" or "RRGGBBAA" of a name or of such a value itself; empty for anything else.
  std::string Colour(std::string_view nameOrValue) const;
  const Attributes* TextStyle(const std::string& name) const;

  // Replaces the colour names in an attribute that holds colours. Answers the word that is no colour, else
  // "".
  std::string ResolveColours(std::string_view attribute, std::string& value) const;

 private:
  std::map<std::string, std::string, std::less<>> colours_;
  std::map<std::string, Attributes> textStyles_;
};

}  // namespace pack
