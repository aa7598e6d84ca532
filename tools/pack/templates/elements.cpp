/*
 * Compares names from a template with a table of elements and their attributes and suggests a
 * likely spelling for a name that is not in it. An element is looked up by itself; an attribute is
 * looked for in its element's row and in the list common to all elements. A miss goes to MostLike
 * with the candidates. Table and common list are built on first use and then only read.
 */
#include "pack/templates/elements.h"

#include <algorithm>
#include <map>
#include <sstream>
#include <vector>

#include "pack/similar.h"

namespace pack {
namespace {

using Names = std::vector<std::string>;

// Splits at whitespace of any length, so "" gives an empty list. Where a list is written as
// adjacent literals, the space at the seam keeps two names from growing into one.
Names Words(const char* text) {
  std::istringstream in(text);
  Names names;
  for (std::string word; in >> word;) names.push_back(word);
  return names;
}

const Names& Common() {
  static const Names names = Words(
      "name part scope active box anchor pivot turn scale alpha order layer position rotation tag if "
      "slot type color additive touch interactable");
  return names;
}

const std::map<std::string, Names, std::less<>>& Elements() {
  // Runs once, on the first call. A row that repeats an element would replace the earlier one,
  // since the result is assigned by name.
  static const auto elements = [] {
    const std::pair<const char*, const char*> rows[] = {
        {"Node", ""},
        {"Object", ""},
        {"Add", ""},
        {"Include", "src"},
        {"Image", "sprite fill fillFrom keepRatio tiled corner"},
        {"RawImage", "texture corner"},
        {"ReverseMark", "sprite fill fillFrom keepRatio tiled"},
        {"UIPolygonImage", "area"},
        {"Text",
         "text key style size bold gradient outline shadow align wrap shrink rich digitCells lineHeight"},
        {"Button", "sprite fill fillFrom keepRatio tiled pressScale hover repeating target"},
        {"Toggle", "sprite on mark pressScale hover"},
        {"Slider", "sprite value min max whole fill handle from"},
        {"Dropdown", "sprite options chosen"},
        {"InputField", "sprite most value"},
        {"ScrollView", "horizontal vertical elastic"},
        {"Row", "padding spacing align stretch"},
        {"Column", "padding spacing align stretch"},
        {"Grid", "padding spacing align stretch cell columns"},
        {"ContentFitter", "width height least"},
        {"AspectFitter", "ratio mode"},
        {"Canvas", "overrideSorting"},
        {"CanvasGroup", "blocksTouches standsAlone"},
        {"Mask", ""},
        {"ParticleSystem",
         "sprite rate burst most life speed direction gravity area size grow colorEnd spin stretch loop "
         "duration "
         "prewarm floor playing"},
        {"SpriteRenderer", "sprite size floor billboard sortingLayer"},
        {"WorldText",
         "text style size bold gradient outline shadow digitCells lineHeight floor billboard sortingLayer"},
        {"MeshRenderer", "sprite shape repeat corners fade sortingLayer"},
        {"TrackStrip", "sprite width tile y sortingLayer"},
        {"Camera", "orthographic size fitWidth fov near far depth layers clear"},
        {"Animator", ""},
        {"Clip", "seconds loop"},
        {"Track", "target value keys ease"},
    };
    std::map<std::string, Names, std::less<>> result;
    for (const auto& [element, attributes] : rows) result[element] = Words(attributes);
    return result;
  }();
  return elements;
}

}  // namespace

std::string ProbablyMeantElement(std::string_view element) {
  if (Elements().contains(element)) return "";
  Names names;
  for (const auto& [name, attributes] : Elements()) names.push_back(name);
  return MostLike(element, names);
}

std::string ProbablyMeantAttribute(std::string_view element, std::string_view attribute) {
  const auto found = Elements().find(element);
  // Without a row there is nothing to compare with, so every attribute of an unknown element
  // passes; the element's own name is the business of ProbablyMeantElement.
  if (found == Elements().end()) return "";
  // A copy, because the common names are appended and the shared table must stay as it is.
  Names names = found->second;
  names.insert(names.end(), Common().begin(), Common().end());
  // "sprite" on an Image stands in its row and gives "". "key" on a Button is neither in the row
  // nor common, so it goes to MostLike.
  return std::find(names.begin(), names.end(), attribute) == names.end() ? MostLike(attribute, names) : "";
}

}  // namespace pack
