/*
 * Compares the parts that classes declare in source code with the parts that compiled templates
 * have. DeclaredParts scans the code with a regular expression and keeps classes by name and
 * screens by template path. CheckParts looks up the screen for a path, and CheckScope then
 * compares one scope at a time, going down into the scopes within it. Findings are added to the
 * Problems handed in, and the caller decides whether they stop anything.
 */
#include "pack/parts_check.h"

#include <algorithm>
#include <pugixml.hpp>
#include <regex>
#include <string_view>

#include "pack/program.h"
#include "pack/templates/source.h"

namespace pack {
namespace {

std::string Lower(std::string text) {
  // Taken as unsigned char because tolower is undefined for negative values, which bytes beyond
  // ASCII can have.
  std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return std::tolower(c); });
  return text;
}

bool IsOneOf(std::string_view name, std::initializer_list<std::string_view> names) {
  return std::find(names.begin(), names.end(), name) != names.end();
}

// Whether the object that a node becomes has the component.
bool Provides(pugi::xml_node node, const std::string& component) {
  const std::string_view element = node.name();
  // An element provides the component of its own name, and every node counts as a SceneObject with
  // a RectTransform.
  if (element == component || IsOneOf(component, {"SceneObject", "RectTransform"})) return true;
  // A child such as <Add type="Canvas"/> provides that component whatever the element is.
  if (node.find_child([&](pugi::xml_node child) {
        return std::string_view(child.name()) == "Add" && component == child.attribute("type").value();
      }))
    return true;
  const bool control = IsOneOf(element, {"Button", "Toggle", "Slider", "Dropdown", "InputField"});
  if (component == "Selectable") return control;
  // A <Button> with a sprite attribute also provides an Image, one without doesn't.
  if (component == "Image") return control && node.attribute("sprite");
  if (component == "Graphic")
    return IsOneOf(element, {"Image", "RawImage", "Text"}) || node.attribute("sprite");
  if (component == "LayoutGroup") return IsOneOf(element, {"Row", "Column", "Grid"});
  if (component == "Canvas") return node.attribute("order") || node.attribute("layer");
  if (component == "CanvasGroup")
    return node.attribute("alpha") && !IsOneOf(element, {"Image", "RawImage", "Text"});
  return false;
}

// The parts of one scope; the scopes within it are noted apart.
void Collect(pugi::xml_node node, std::map<std::string, pugi::xml_node>& parts,
             std::vector<pugi::xml_node>& scopes) {
  for (pugi::xml_node child : node) {
    const std::string part = child.attribute("part").value();
    // emplace keeps the first node of a name; later ones in the same scope are ignored.
    if (!part.empty()) parts.emplace(part, child);
    // The node that opens a scope is still a part of the outer one, but what lies below it belongs
    // to the inner one.
    if (child.attribute("scope").as_bool()) {
      scopes.push_back(child);
    } else {
      Collect(child, parts, scopes);
    }
  }
}

// An unknown or empty class name declares no parts, so then only the inner scopes are checked.
void CheckScope(const DeclaredParts& declared, const std::string& className, pugi::xml_node scope,
                const std::filesystem::path& file, Problems& problems) {
  std::map<std::string, pugi::xml_node> parts;
  std::vector<pugi::xml_node> inner;
  Collect(scope, parts, inner);
  for (const DeclaredParts::Part& part : declared.Of(className)) {
    const auto found = parts.find(part.name);
    if (found != parts.end()) {
      // An optional part may be absent, but if it is there it must have the right component.
      if (!Provides(found->second, part.component))
        problems.Add(file, 0,
                     className + ": \"" + part.name + "\" is a <" + found->second.name() + ">, expected a " +
                         part.component);
      continue;
    }
    if (part.optional) continue;
    // Looks for a name that differs only in case: a template with "BtnAudio" where "btnAudio" is
    // declared gets the hint.
    const auto close = std::find_if(parts.begin(), parts.end(), [&](const auto& other) {
      return Lower(other.first) == Lower(part.name);
    });
    const std::string hint = close == parts.end() ? "" : ", is it \"" + close->first + "\"?";
    problems.Add(file, 0, className + ": there is no part \"" + part.name + "\", a " + part.component + hint);
  }
  // The part name of an inner scope serves as the name of the class that declares its parts.
  for (pugi::xml_node item : inner)
    CheckScope(declared, item.attribute("part").value(), item, file, problems);
}

}  // namespace

DeclaredParts::DeclaredParts(const std::filesystem::path& code) {
  if (code.empty()) return;
  for (const char* extension : {".h", ".cpp"})
    for (const std::filesystem::path& file : FilesBelow(code, extension)) {
      const std::string text = ReadFile(file);
      // A plain search spares most files the slow regular expression. Without GF_SCREEN, a file is
      // read only if it has {this, " spelled with exactly one space.
      if (text.find("Part") != text.npos && text.find("{this, \"") != text.npos)
        Read(text);
      else if (text.find("GF_SCREEN(") != text.npos)
        Read(text);
    }
}

// Each match is one of three kinds, told by its groups: 1 and 2 are a class and its base, 3 and 4
// a screen and its folder, 5 to 7 a part's component, name and optional mark. A part goes to the
// last class matched above it.
void DeclaredParts::Read(const std::string& text) {
  // Classes with a base, screens' folders, and parts, in the order in which they stand.
  static const std::regex kDeclaration(
      R"re(class\s+(\w+)(?:\s+final)?\s*:\s*public\s+(?:\w+::)*(\w+)|GF_SCREEN\(\s*(\w+)\s*,\s*"([^"]*)"|)re"
      R"re((?:Part<\s*(?:\w+::)*(\w+)\s*>|ObjectPart)\s+\w+\{\s*this,\s*"([^"]+)"(\s*,\s*true)?\s*\})re");
  std::string current;
  for (std::sregex_iterator it(text.begin(), text.end(), kDeclaration), end; it != end; ++it) {
    const std::smatch& match = *it;
    if (match[1].matched) {
      current = match[1];
      classes_[current].base = match[2];
    } else if (match[3].matched) {
      const std::string folder = match[4];
      // An empty folder adds no slash: GF_SCREEN(HomeUI, "") gives UI/HomeUI.
      screens_["UI/" + (folder.empty() ? "" : folder + "/") + match[3].str()] = match[3];
    } else if (!current.empty()) {
      // An ObjectPart names no component, and SceneObject is one that any node provides.
      const std::string component = match[5].matched ? match[5].str() : "SceneObject";
      classes_[current].parts.push_back({match[6], component, match[7].matched});
    }
  }
}

std::vector<DeclaredParts::Part> DeclaredParts::Of(const std::string& className) const {
  const auto found = classes_.find(className);
  if (found == classes_.end()) return {};
  // Namespaces are cut off when reading, so class Button : public engine::Button has itself as
  // base. Without this test it would recurse without end.
  std::vector<Part> parts = found->second.base == className ? std::vector<Part>() : Of(found->second.base);
  parts.insert(parts.end(), found->second.parts.begin(), found->second.parts.end());
  return parts;
}

std::string DeclaredParts::ScreenAt(const std::string& path) const {
  const auto found = screens_.find(path);
  return found == screens_.end() ? "" : found->second;
}

void CheckParts(const DeclaredParts& declared, const std::string& path, const std::string& xml,
                const std::filesystem::path& file, Problems& problems) {
  // Must outlive the check, since pugixml nodes only point into their document.
  pugi::xml_document document;
  if (!document.load_string(xml.c_str())) return;
  CheckScope(declared, declared.ScreenAt(path), document.document_element(), file, problems);
}

}  // namespace pack
