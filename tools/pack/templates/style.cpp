/*
 * Reads named colours and text styles from the XML files below a folder and later replaces colour
 * names in attribute values. The constructor fills both maps, reporting entries it can't use and
 * going on with the next. Afterwards the maps are only read. ResolveColours goes through a value
 * word by word and asks Colour about each word that should be one.
 */
#include "pack/templates/style.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

#include "pack/templates/source.h"

namespace pack {
namespace {

bool IsColourValue(std::string_view text) {
  return (text.size() == 6 || text.size() == 8) &&
         text.find_first_not_of("0123456789ABCDEFabcdef") == text.npos;
}

}  // namespace

Style::Style(const std::filesystem::path& folder, Problems& problems) {
  for (const std::filesystem::path& file : FilesBelow(folder, ".xml")) {
    Source source(file, problems);
    for (pugi::xml_node node : source.Root()) {
      const std::string kind = node.name(), name = node.attribute("name").value();
      if (kind == "Colour" && IsColourValue(node.attribute("value").value())) {
        colours_[name] = node.attribute("value").value();
      } else if (kind == "Text" && !name.empty()) {
        // A text style that appears twice gathers the attributes of both in file order, while a
        // colour that appears twice keeps the later value.
        Attributes& style = textStyles_[name];
        for (pugi::xml_attribute attribute : node.attributes())
          if (std::string_view(attribute.name()) != "name")
            style.emplace_back(attribute.name(), attribute.value());
      } else {
        problems.Add(file, source.Line(node),
                     "expected <Colour name=\"…\" value=\"RRGGBB\"/> or <Text name=\"…\" size=\"…\" …/>");
      }
    }
  }
}

std::string Style::Colour(std::string_view nameOrValue) const {
  // Names win over values: a colour named "facade" hides the value of the same spelling, which
  // "#facade" still reaches unless that is a name too.
  auto found = colours_.find(nameOrValue);
  if (found != colours_.end()) return found->second;
  if (!nameOrValue.empty() && nameOrValue[0] == '#') nameOrValue.remove_prefix(1);
  return IsColourValue(nameOrValue) ? std::string(nameOrValue) : "";
}

const Style::Attributes* Style::TextStyle(const std::string& name) const {
  auto found = textStyles_.find(name);
  // Points into the map, so it is valid only as long as this Style.
  return found == textStyles_.end() ? nullptr : &found->second;
}

std::string Style::ResolveColours(std::string_view attribute, std::string& value) const {
  const bool outline = attribute == "outline";
  if (attribute != "color" && attribute != "colorEnd" && attribute != "clear" && attribute != "gradient" &&
      !outline)
    return "";
  std::istringstream words(value);
  std::string word, result;
  for (int i = 0; words >> word; ++i) {
    // The first word of an outline is no colour and stays as it is.
    if (!outline || i > 0) {
      // A gradient may name the place of a colour: "gold@0.3".
      const size_t at = attribute == "gradient" ? std::min(word.find('@'), word.size()) : word.size();
      const std::string colour = Colour(word.substr(0, at));
      if (colour.empty()) return word;
      word = colour + word.substr(at);
    }
    result += (i > 0 ? " " : "") + word;
  }
  // Assigned only once every word is resolved, so a failure leaves the value untouched. Words end
  // up parted by single spaces.
  value = result;
  return "";
}

}  // namespace pack
