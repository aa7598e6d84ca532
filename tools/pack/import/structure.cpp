// How names, groups and items of a drawing become the tree of a template.
#include <algorithm>
#include <nlohmann/json.hpp>

#include "pack/import/converter.h"
#include "pack/templates/expression.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

// What a shape is by itself, in the words of ControlTypes.
std::string KindOf(const Shape& shape) {
  // An Include says nothing about its kind, so its source decides; sources not listed here count
  // as Node.
  if (shape.element != "Include") return shape.element;
  const std::string source = shape.Get("src");
  if (source == "button" || source == "iconButton" || source == "tab") return "Button";
  if (source == "background" || source == "bar" || source == "chip") return "Image";
  return "Node";
}

bool OnlyTexts(const Json& operations) {
  // Stays false for an empty list, so a group without content is not taken for a text.
  bool any = false;
  for (const Json& operation : operations) {
    if (operation.contains("ops") ? !OnlyTexts(operation["ops"]) : !operation.contains("text")) return false;
    any = true;
  }
  return any;
}

// All that an operation draws or names, lights left out.
Area Extent(const Json& operation) {
  Area area;
  auto add = [&](const Json& box) { area = area.Union({box[0], box[1], box[2], box[3]}); };
  // Only the box of a light is skipped; names and operations inside it still count.
  if (operation.contains("box") && !operation.contains("over") && !operation.contains("additive"))
    add(operation["box"]);
  if (operation.contains("ctl"))
    for (const auto& [name, box] : operation["ctl"].items()) add(box);
  if (operation.contains("ops"))
    for (const Json& inner : operation["ops"]) area = area.Union(Extent(inner));
  return area;
}

Area HullOf(const std::vector<Shape>& shapes) {
  Area solid, all;
  for (const Shape& shape : shapes) {
    all = all.Union(shape.box);
    if (!shape.decor) solid = solid.Union(shape.box);
  }
  // Light and shadow decide only where there is nothing else, since they would make the hull too
  // large.
  return solid.Empty() ? all : solid;
}

// A control that takes touches but draws nothing itself.
Shape TouchArea(const Area& box) {
  Shape area("Image", box);
  // Alpha 0 keeps the picture unseen. As it fills its parent, no box is written for it.
  area.Set("name", "area").Set("sprite", "white").Set("alpha", "0");
  area.fills = true;
  return area;
}

// The switch of the settings, a slider by name.
bool MakeSwitch(Shape& shape, const Area& box) {
  const std::string sprite = shape.Get("sprite");
  if (sprite != "switch_on" && sprite != "switch_off") return false;
  shape = Shape("Include", box);
  // Switched on, the value is empty and Set writes none; switched off, it is "0". The sprite was
  // read before, because the shape has been replaced here.
  shape.Set("src", "switch").Set("value", sprite == "switch_on" ? "" : "0");
  return true;
}

}  // namespace

bool Converter::IsPage(const Json& operation) {
  return IsPageName(operation.value("template", ""));
}

bool Converter::IsCopy(const Names& names, std::vector<Shape>& into) const {
  for (const Name& name : names) {
    if (!IsItem(name.name) || !given_.contains(name.name)) continue;
    // While an item is being drawn its name is in given_ as well. Without this test its own
    // content would pass for a copy.
    if (std::find(open_.begin(), open_.end(), name.name) != open_.end()) continue;
    // Only a shape in the same list can note the further place. Elsewhere the copy is still
    // skipped, but its box is not kept.
    for (Shape& shape : into)
      if (shape.Get("part") == name.name) shape.copies.push_back(name.box);
    return true;
  }
  return false;
}

void Converter::Group(const Json& operation, Names names, const Area& inside, std::vector<Shape>& into) {
  // Gives the reference below something to refer to when there are no operations, so that neither
  // case copies.
  static const Json kNone = Json::array();
  // The page inside the hub is converted as a class of its own, so here only its frame remains.
  const bool holdsPage = screen_ == "GameFunUI" && !names.empty() && names[0].name == "objFunUI";
  const Json& operations = operation.contains("ops") && !holdsPage ? operation["ops"] : kNone;
  auto is = [&](const Name& name, const char* type) { return types_.Of(name.name) == type; };
  const bool isList = std::any_of(names.begin(), names.end(), [&](const Name& name) {
    return is(name, "ScrollView") || name.name.find("List") != std::string::npos;
  });
  const std::string own = operation.value("template", "");
  const bool named =
      std::any_of(names.begin(), names.end(), [&](const Name& name) { return name.name == own; });
  if (IsItem(own) && !named) {  // an item with a template of its own
    // The item takes the box of the group's first name, or, where the group has none, all that it
    // draws.
    names.push_back({own, names.empty() ? Extent(operation) : names[0].box});
  } else if (!isList) {  // the name of an item may stand at the first thing that it draws
    Names items;
    for (const Json& inner : operations) {
      if (!inner.contains("ctl")) continue;
      for (const auto& [name, box] : inner["ctl"].items())
        if (IsItem(name)) items.push_back({name, {box[0], box[1], box[2], box[3]}});
    }
    // One item over more than 0.7 of the extent is the group itself: in 200 × 100 its box must
    // exceed 14000. Several items, or a small one, are merely content. Once the name is open here,
    // the thing inside can't take it a second time.
    if (items.size() == 1 && items[0].box.Size() > 0.7 * Extent(operation).Size()) names.push_back(items[0]);
  }
  // Has to come before the names are opened, because IsCopy passes over open items.
  if (IsCopy(names, into)) return;
  const std::set<std::string> outside = given_;
  const size_t opened = open_.size();
  for (const Name& name : names)
    if (IsItem(name.name)) open_.push_back(name.name);
  const bool item = open_.size() > opened;
  // Inside the item only the open names count as taken, so a part may be called the same as one
  // outside. The outer set comes back after the content is converted.
  if (item) given_ = {open_.begin(), open_.end()};  // an item has names of its own
  // Texts alone inside a Text control become one paragraph instead of a container with children.
  if (names.size() == 1 && is(names[0], "Text") && OnlyTexts(operations)) {
    given_ = outside;
    return Attach(Paragraph(operation, names), names, into);
  }

  // The content is converted before the group's own names are given. Outside of items, a name that
  // something inside has taken is therefore skipped in the loop below.
  std::vector<Shape> children = Convert(operations, names.empty() ? inside : names[0].box);
  open_.resize(opened);
  if (item) given_ = outside;
  const bool clips = operation.contains("clip"), turns = operation.contains("turn"),
             fades = operation.contains("alpha");
  // Clipping, turning and fading need a node around the children. A list gets none for its clip
  // alone.
  if ((clips && !isList) || turns || fades) {
    Shape node("Node", clips ? Area{operation["clip"][0], operation["clip"][1], operation["clip"][2],
                                    operation["clip"][3]}
                             : HullOf(children));
    if (turns) node.Set("turn", operation["turn"].get<double>());
    if (fades) node.Set("alpha", operation["alpha"].get<double>());
    if (children.empty()) return;
    node.children = std::move(children);
    // The mask stands first and has an empty box, so Write gives it none.
    if (clips) node.children.insert(node.children.begin(), Shape("Add", {}).Set("type", "Mask"));
    children = {std::move(node)};
  }
  // The largest lies outside, an item round everything; a list holds its items itself.
  auto rank = [](const Name& name) {
    // The bonus exceeds the 2073600 of a full screen, so items sort last and end up outermost.
    // Subtracting 1 puts a list inside another name of the same size.
    return (IsItem(name.name) ? 1e9 : 0) + name.box.Size() -
           (name.name.find("List") != std::string::npos ? 1 : 0);
  };
  std::stable_sort(names.begin(), names.end(),
                   [&](const Name& a, const Name& b) { return rank(a) < rank(b); });
  // Runs from the smallest to the largest: each container takes in all that has gathered so far,
  // loose names included. Images and texts wrap nothing but join as placeholders.
  for (const Name& name : names) {
    if (!given_.insert(name.name).second) continue;
    if ((is(name, "Image") || is(name, "Text")) && !IsItem(name.name)) {
      children.push_back(Loose(name));
    } else {
      children = {Contain(name, std::move(children))};
    }
  }
  std::move(children.begin(), children.end(), std::back_inserter(into));
}

Shape Converter::Loose(const Name& name) const {
  Shape shape(types_.Of(name.name), name.box);
  shape.Set("part", name.name);
  // A placeholder that finds no picture stays in the template, so it must neither be seen nor
  // catch touches.
  if (shape.element == "Image") shape.Set("sprite", "white").Set("alpha", "0").Set("touch", "false");
  shape.loose = true;
  return shape;
}

// A control with what is drawn inside of it.
Shape Converter::Contain(const Name& name, std::vector<Shape> children) const {
  const std::string type = types_.Of(name.name);
  const bool item = IsItem(name.name);
  // A single child without a name may be the control itself and then takes the name without a
  // container.
  if (!item && children.size() == 1 && children[0].Get("part").empty()) {
    if (type == "Slider" && MakeSwitch(children[0], name.box))
      return std::move(children[0].Set("part", name.name));
    // The picture behind an input field becomes the field, which lets it pass the comparison of
    // kinds below.
    if (type == "InputField" && children[0].element == "Image") children[0].element = type;
    if (KindOf(children[0]) == type && children[0].box.Likeness(name.box) > 0.8)
      return std::move(children[0].Set("part", name.name));
  }
  // An item is a Node whatever its declared type, with a scope for the names inside it.
  Shape shape(item ? "Node" : type, name.box);
  shape.Set("part", name.name);
  if (item) shape.Set("scope", "true");
  shape.children = std::move(children);
  // A Button made as a container has no picture of its own to be touched, so an unseen one goes
  // before its children.
  if (shape.element == "Button") shape.children.insert(shape.children.begin(), TouchArea(name.box));
  return shape;
}

// Gives a drawn thing its names: the one that fits its kind best, the others to what surrounds it or shares
// its place.
void Converter::Attach(Shape shape, Names names, std::vector<Shape>& into) {
  if (IsCopy(names, into)) return;
  const bool hasOwnParts = !shape.Get("platePart").empty() || shape.Get("src") == "avatar";
  std::erase_if(names, [&](const Name& name) {
    const bool inner = name.name == "imgShow" || name.name == "imgSelect" || name.name.starts_with("imgUser");
    // The insertion is tested first, so every name here is marked as taken, even one that is then
    // dropped as an inner part of an avatar or a plate.
    return !given_.insert(name.name).second || (hasOwnParts && inner);
  });
  const std::string kind = KindOf(shape);
  auto best = std::find_if(names.begin(), names.end(), [&](const Name& name) {
    // For pictures the kind alone says little, so name and shape must also overlap by more than
    // half.
    return types_.Of(name.name) == kind && (kind != "Image" || shape.box.Likeness(name.box) > 0.5);
  });
  // A button that no Button name fits may take the name of an item or an image instead.
  if (best == names.end() && kind == "Button")
    best = std::find_if(names.begin(), names.end(), [&](const Name& name) {
      return IsItem(name.name) || types_.Of(name.name) == "Image";
    });
  if (best != names.end()) {
    shape.Set("part", best->name);
    if (IsItem(best->name)) shape.Set("scope", "true");
    names.erase(best);
  }
  std::vector<Shape> after;
  for (const Name& name : names) {
    const std::string type = types_.Of(name.name);
    // Two Button names on one drawing give two buttons; the further one is a hidden copy with its
    // own part.
    if (!shape.Get("part").empty() && type == kind && kind == "Button") {  // another one in the same place
      Shape copy = shape;
      after.push_back(copy.Set("part", name.name).Set("active", "false"));
    } else if ((type == "Image" || type == "Text") && !IsItem(name.name)) {
      after.push_back(Loose(name));
    } else {
      // What is neither picture nor text surrounds the shape, so later names of this sort lie
      // further out.
      shape = Contain(name, {std::move(shape)});
    }
  }
  into.push_back(std::move(shape));
  std::move(after.begin(), after.end(), std::back_inserter(into));
}

namespace {

// Parents come before their children, and the shape itself is left out. The pointers hold only
// until some list of children changes.
void Collect(Shape& shape, std::vector<Shape*>& all) {
  for (Shape& child : shape.children) {
    all.push_back(&child);
    Collect(child, all);
  }
}

// "list/3" belongs into "list".
void MoveToOwners(Shape& root, Shape& shape) {
  std::vector<Shape*> all;
  for (size_t i = 0; i < shape.children.size(); ++i) {
    MoveToOwners(root, shape.children[i]);
    const std::string part = shape.children[i].Get("part");
    const size_t slash = part.rfind('/');
    if (slash == part.npos || shape.Get("part") == part.substr(0, slash)) continue;
    all.clear();
    Collect(root, all);
    for (Shape* owner : all) {
      if (owner->Get("part") != part.substr(0, slash) || owner == &shape.children[i]) continue;
      Shape moved = std::move(shape.children[i]);
      shape.children[i].children.clear();
      shape.children[i].loose = true;
      shape.children[i].Drop("part");
      owner->children.push_back(std::move(moved));
      break;
    }
  }
}

void RemoveSettled(Shape& shape) {
  // A loose shape that still has its part found no partner and stays as placeholder.
  std::erase_if(shape.children, [](const Shape& child) { return child.loose && child.Get("part").empty(); });
  for (Shape& child : shape.children) RemoveSettled(child);
}

}  // namespace

void SettleLooseNames(Shape& root) {
  std::vector<Shape*> all;
  // The list is gathered once. Until RemoveSettled at the end only attributes change, so the
  // pointers stay valid.
  Collect(root, all);
  for (Shape* loose : all) {
    if (!loose->loose) continue;
    Shape* best = nullptr;
    // Texts match more easily than pictures. An 80 × 60 image within a box of 100 × 100 reaches
    // 0.48 and passes 0.4; at 0.3 only a text would.
    double most = loose->element == "Text" ? 0.25 : 0.4;
    for (Shape* shape : all) {
      // Only drawn, unnamed shapes of the same element can take the name. Those that fill their
      // parent are left out.
      if (shape->loose || shape->element != loose->element || !shape->Get("part").empty() || shape->fills)
        continue;
      const double likeness = shape->Solid().Likeness(loose->box);
      // A tie leaves the earlier shape in place, since only a greater likeness replaces it.
      if (likeness > most) most = likeness, best = shape;
    }
    if (!best) continue;
    // With its part set, the shape is closed to later loose names. Dropping the part from the
    // placeholder marks it for removal.
    best->Set("part", loose->Get("part"));
    loose->Drop("part");
  }
  RemoveSettled(root);
}

}  // namespace pack
