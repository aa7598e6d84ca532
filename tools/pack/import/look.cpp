/*
 * Turns exported drawings into template files, one per class. ImportLook first sorts the drawings
 * by class, so that further states of a screen lie behind its first one. MakeScreen then picks the
 * operations that belong to the class, lets Converter build a Shape tree and settles the names
 * before panes, lists and anchors are made. AddState merges each further state into the first
 * tree, and ToXml writes the result. Boxes count from the screen's corner until they are written,
 * so shapes can change parents without being recalculated.
 */
#include "pack/import/look.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>

#include "pack/import/arrange.h"
#include "pack/import/converter.h"
#include "pack/import/shape.h"
#include "pack/parts_check.h"
#include "pack/program.h"
#include "pack/templates/expression.h"
#include "pack/templates/source.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

// MakeScreen tells a whole screen from a page by comparing widths with this one.
constexpr Area kScreen{0, 0, 1920, 1080};

// The first operation that satisfies a question, at any depth.
template <class Question>
const Json* FindOperation(const Json& operations, const Question& question) {
  for (const Json& operation : operations) {
    // An operation is asked before those inside it, so the outermost match wins. The pointer leads
    // into the drawing, which must outlive it.
    if (question(operation)) return &operation;
    if (!operation.contains("ops")) continue;
    if (const Json* found = FindOperation(operation["ops"], question)) return found;
  }
  return nullptr;
}

// What belongs to the class: a page of a hub and the bar over the menus stand within larger pictures.
const Json& OperationsOf(const std::string& screen, const Json& drawing, Area& area) {
  const Json* own = FindOperation(drawing["ops"], [&](const Json& operation) {
    const std::string group = operation.value("group", "");
    return operation.value("template", "") == screen || (screen == "Top_UserInfoUI" && group == "topBar") ||
           (screen == "Fun_WeekSTask_Item" && operation.contains("ctl") &&
            operation["ctl"].contains("objFunUI"));
  });
  // Without a match the whole drawing counts, and the area stays as the caller set it.
  if (!own) return drawing["ops"];
  if (own->contains("ctl"))
    for (const auto& [name, box] : (*own)["ctl"].items())
      if (name == screen) area = {box[0], box[1], box[2], box[3]};
  // Overrides a box found above. A width of 1448 instead of 1920 makes MakeScreen treat the class
  // as a page.
  if (screen.starts_with("Fun_") || screen.starts_with("Reward_")) area = {408, 152, 1448, 888};
  return (*own)["ops"];
}

// Every pop-up darkens what lies below it.
void AddMask(Shape& root, const std::string& element) {
  bool popup = false, mask = false;
  for (const Shape& child : root.children) {
    popup |= child.Get("src") == "popup";
    // A direct child that fills the screen counts as a mask already.
    mask |= child.fills;
  }
  if (!popup || mask) return;
  Shape shape("Include", kScreen);
  // Set ignores an empty value, so the mask gets a part only where imgMask is an Image.
  shape.Set("src", "mask").Set("part", element == "Image" ? "imgMask" : "");
  shape.fills = true;
  root.children.insert(root.children.begin(), std::move(shape));
}

Shape MakeScreen(const std::string& screen, const Json& drawing, const ControlTypes& types) {
  Area area = kScreen;
  const Json& operations = OperationsOf(screen, drawing, area);
  Shape root("Node", area);
  root.fills = true;
  root.Set("name", screen).Set("scope", "true");
  root.children = Converter(types, screen).Convert(operations, area);
  // Has to follow Convert, which leaves placeholders for names whose picture it could not tell.
  SettleLooseNames(root);
  NestInPanes(root.children);
  MakeLists(root);
  if (area.w == kScreen.w) {
    AddMask(root, types.Of("imgMask"));
    AnchorToWindow(root.children);
  } else {  // a page, to be laid into another screen
    root.Set("design", NumberText(area.w) + " " + NumberText(area.h));
    for (Shape& child : root.children)
      if (!child.fills && !child.decor) child.Set("anchor", "left top");
  }
  return root;
}

Shape* FindPart(Shape& shape, const std::string& name) {
  if (shape.Get("part") == name) return &shape;
  for (Shape& child : shape.children)
    if (Shape* found = FindPart(child, name)) return found;
  return nullptr;
}

void DropPartsOf(Shape& shape, Shape& screen) {
  // Where a shape has no part, Drop finds nothing to remove, whatever the search returns.
  if (FindPart(screen, shape.Get("part"))) shape.Drop("part");
  for (Shape& child : shape.children) DropPartsOf(child, screen);
}

// Controls that only another state of the screen shows join it, hidden.
void AddState(Shape& screen, Shape& into, const Shape& state) {
  for (const Shape& child : state.children) {
    const std::string part = child.Get("part");
    // A shape without a name is not copied itself; only named controls below it are looked for.
    if (part.empty()) {
      AddState(screen, into, child);
    } else if (Shape* there = FindPart(screen, part)) {
      AddState(screen, *there, child);
    } else {
      Shape fresh = child;
      // Done before the insertion, else the search would find the new control itself and take its
      // name away. Names further inside that the screen has already are dropped, so that none
      // stands twice.
      DropPartsOf(fresh, screen);
      into.children.push_back(fresh.Set("active", "false"));
    }
  }
}

ControlTypes ReadTypes(const std::filesystem::path& code) {
  ControlTypes types;
  const DeclaredParts declared(code);
  // Add keeps the first entry of a name, so the first class that declares it decides.
  for (const auto& [name, entry] : declared.Classes())
    for (const DeclaredParts::Part& part : entry.parts)
      if (part.component != "SceneObject") types.Add(part.name, part.component);
  return types;
}

}  // namespace

void ImportLook(const ImportOptions& options) {
  const ControlTypes types = ReadTypes(options.code);
  std::map<std::string, std::vector<Json>> drawings;  // class → the screen, then its further states
  for (const std::filesystem::path& file : FilesBelow(options.look / "export" / "screens", ".json")) {
    Json drawing = Json::parse(ReadFile(file));
    std::string screen = file.stem();
    // A lower-case letter after the underscore marks a state: with "ShopUI" known, "ShopUI_open"
    // joins it, while "ShopUI_Open" stays a class. The plain name must have come earlier in the
    // list of files.
    for (const auto& [known, states] : drawings)
      if (screen.starts_with(known + "_") &&
          std::islower(static_cast<unsigned char>(screen[known.size() + 1])))
        screen = known;
    if (screen == "GameFunUI") {  // shows two others that have no picture of their own
      drawings["Top_UserInfoUI"].push_back(drawing);
      drawings["Fun_WeekSTask_Item"].push_back(drawing);
    }
    drawings[screen].push_back(std::move(drawing));
  }
  for (auto& [screen, states] : drawings) {
    if (!options.only.empty() && !options.only.contains(screen)) continue;
    if (screen == "Scenes" || screen == "NoLineNoKeyPlay" || screen == "PausePlay")
      continue;  // fields, no screens
    // While loading, light is an effect: the screen itself is the one that begins.
    if (screen == "LoadingUI") std::reverse(states.begin(), states.end());
    Shape root = MakeScreen(screen, states[0], types);
    // Each state is compared with the tree as merged so far, so a control that two states share is
    // added once.
    for (size_t i = 1; i < states.size(); ++i) AddState(root, root, MakeScreen(screen, states[i], types));
    const std::filesystem::path file = options.content / "screens" / (FolderOf(screen) + screen + ".xml");
    std::filesystem::create_directories(file.parent_path());
    WriteIfChanged(file, ToXml(root));
  }
}

}  // namespace pack
