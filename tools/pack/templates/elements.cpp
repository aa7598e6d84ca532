#include "pack/templates/elements.h"

#include <algorithm>
#include <map>
#include <numeric>
#include <sstream>
#include <vector>

namespace pack {
namespace {

using Names = std::vector<std::string>;

Names Words(const char* text) {
  std::istringstream in(text);
  Names names;
  for (std::string word; in >> word;) names.push_back(word);
  return names;
}

const Names& Common() {
  static const Names names = Words(
      "name part scope active box anchor pivot turn scale alpha order layer position rotation tag if slot "
      "type "
      "color additive touch interactable");
  return names;
}

const std::map<std::string, Names, std::less<>>& Elements() {
  static const auto elements = [] {
    const std::pair<const char*, const char*> rows[] = {
        {"Node", ""},
        {"Object", ""},
        {"Add", ""},
        {"Include", "src"},
        {"Image", "sprite fill fillFrom keepRatio tiled"},
        {"RawImage", "texture corner"},
        {"Text",
         "text key style size bold gradient outline shadow align wrap shrink rich digitCells lineHeight"},
        {"Button", "sprite fill fillFrom keepRatio tiled pressScale hover"},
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
        {"CanvasGroup", "blocksTouches"},
        {"Mask", ""},
        {"ParticleSystem",
         "sprite rate burst most life speed direction gravity area size grow colorEnd spin stretch loop "
         "duration "
         "prewarm floor playing"},
        {"SpriteRenderer", "sprite size floor billboard sortingLayer"},
        {"MeshRenderer", "sprite shape repeat corners fade sortingLayer"},
        {"TrackStrip", "sprite width tile y sortingLayer"},
        {"Camera", "orthographic size fov near far depth layers clear"},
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

// How many letters must be added, left out or changed; capitals count for nothing.
int Distance(std::string_view a, std::string_view b) {
  std::vector<int> row(b.size() + 1);
  std::iota(row.begin(), row.end(), 0);
  for (size_t i = 0; i < a.size(); ++i) {
    int corner = row[0]++;
    for (size_t k = 0; k < b.size(); ++k) {
      const int above = row[k + 1];
      row[k + 1] = std::min({above + 1, row[k] + 1, corner + (std::tolower(a[i]) != std::tolower(b[k]))});
      corner = above;
    }
  }
  return row.back();
}

void Closest(std::string_view name, const std::string& candidate, int& least, std::string& meant) {
  const int distance = Distance(name, candidate);
  if (distance < least) least = distance, meant = candidate;
}

int Tolerance(std::string_view name) {
  return name.size() > 4 ? 3 : 2;
}

}  // namespace

std::string ProbablyMeantElement(std::string_view element) {
  if (Elements().contains(element)) return "";
  std::string meant;
  int least = Tolerance(element);
  for (const auto& [name, attributes] : Elements()) Closest(element, name, least, meant);
  return meant;
}

std::string ProbablyMeantAttribute(std::string_view element, std::string_view attribute) {
  auto found = Elements().find(element);
  if (found == Elements().end()) return "";
  std::string meant;
  int least = Tolerance(attribute);
  for (const Names* names : {&found->second, &Common()}) {
    if (std::find(names->begin(), names->end(), attribute) != names->end()) return "";
    for (const std::string& name : *names) Closest(attribute, name, least, meant);
  }
  return meant;
}

}  // namespace pack
