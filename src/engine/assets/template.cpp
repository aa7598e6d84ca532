/*
 * Turns XML into a tree of template nodes, and that tree into scene objects. Parse copies what it
 * needs out of the document, so one template can be instantiated many times without reading again.
 * Instantiate walks the nodes with a Maker, which hands two things down to the children: the space
 * their boxes count in and the Parts that lists their names. Components come from the registry of
 * factories, filled before the first instantiation.
 */
#include "engine/assets/template.h"

#include <algorithm>
#include <set>

#include <pugixml.hpp>

#include "engine/assets/parts.h"
#include "engine/base/log.h"
#include "engine/scene/lifetime.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"

namespace engine {
namespace {

// Elements alone become children; text between them is passed over.
TemplateNode Read(const pugi::xml_node& element) {
  std::vector<std::pair<std::string, std::string>> attributes;
  for (const auto& attribute : element.attributes())
    attributes.emplace_back(attribute.name(), attribute.value());
  TemplateNode node{element.name(), Attributes(std::move(attributes)), {}};
  for (const auto& child : element.children())
    if (child.type() == pugi::node_element) node.children.push_back(Read(child));
  return node;
}

std::string PlaceIn(std::string_view text, ptrdiff_t offset) {
  const std::string_view before = text.substr(0, std::clamp<size_t>(offset, 0, text.size()));
  const auto line = std::count(before.begin(), before.end(), '\n') + 1;
  const size_t lineStart = before.rfind('\n') + 1;  // none: 0
  return "line " + std::to_string(line) + ", column " + std::to_string(before.size() - lineStart + 1);
}

// Where a node of a canvas keeps to on one axis, as anchors from 0 to 1.
struct Span {
  float low, high;
};
// A word that isn't listed gives the middle. Both axes share the words, so "left" given for the
// vertical one means the bottom.
Span AnchorOf(const std::string& word) {
  if (word == "left" || word == "bottom") return {0, 0};
  if (word == "right" || word == "top") return {1, 1};
  if (word == "stretch") return {0, 1};
  return {0.5f, 0.5f};
}

class Maker {
 public:
  explicit Maker(const std::string& templateName) : templateName_(templateName) {}

  SceneObject* Make(const TemplateNode& node, SceneObject* parent, Vec2 space, Parts* scope) {
    // Made before the object, because its role helps decide whether the object lies on a canvas or
    // in the world.
    std::unique_ptr<Component> own = MakeOwn(node);
    const bool onCanvas = IsOnCanvas(node, own.get(), parent);
    const Attributes& attributes = node.attributes;

    const std::string part = attributes.Text("part");
    SceneObject* object =
        SceneObject::CreateInWorld(part.empty() ? attributes.Text("name", node.type) : part, parent);
    // Listed before a scope of its own is opened: a part that is also a scope is found in the
    // outer Parts, while its children are found in its own.
    if (!part.empty() && scope) scope->Add({part, node.type, object});
    // The outermost node comes without a scope, so it gets a Parts of its own and the names below
    // it have a place to go.
    if (!scope || attributes.Flag("scope")) scope = object->Add<Parts>();
    object->SetTag(attributes.Text("tag"));
    // From here on space is this node's own size, which the children's boxes count in. A node in
    // the world passes it on unchanged.
    if (onCanvas)
      space = PlaceOnCanvas(object, attributes, space);
    else
      PlaceInWorld(object, attributes);
    AddComponents(object, node, std::move(own), onCanvas);

    // An "Add" child gives this object a further component instead of becoming an object below it.
    for (const TemplateNode& child : node.children)
      if (child.type == "Add")
        AddFurther(object, child);
      else
        Make(child, object, space, scope);
    // Switched off last, when its components and children are in place.
    if (!attributes.Flag("active", true)) object->SetActive(false);
    return object;
  }

 private:
  std::unique_ptr<Component> MakeOwn(const TemplateNode& node) {
    if (node.type == "Node" || node.type == "Object") return nullptr;
    auto component = ComponentRegistry::Make(node.type);
    // The object is still made, just without the component, so its children and its part name
    // remain.
    if (!component) LogUnknown(node.type);
    return component;
  }

  void LogUnknown(const std::string& type) {
    static std::set<std::string> told;
    const std::string line = "Template \"" + templateName_ + "\": unknown type \"" + type + "\", left out";
    // Told once for a template and type, however often that template is instantiated.
    if (told.insert(line).second) Log::Write(LogKind::Error, line);
  }

  static bool IsOnCanvas(const TemplateNode& node, const Component* own, const SceneObject* parent) {
    if (node.type == "Object") return false;
    if (node.type == "Node") return true;
    // These roles need a rectangle wherever they stand; plain and drawable components go by
    // whether the parent has one.
    if (own && own->GetRole() != Component::Role::Plain && own->GetRole() != Component::Role::Drawable)
      return true;
    return parent && parent->Rect();
  }

  static Vec2 PlaceOnCanvas(SceneObject* object, const Attributes& attributes, Vec2 space) {
    RectTransform* rect = object->AddRect();
    rect->SetPivot(attributes.Pair("pivot", {0.5f, 0.5f}));
    const auto box = attributes.Numbers("box");
    const auto words = attributes.Words("anchor");
    // A box with any other count of numbers is ignored, and the node takes the whole space.
    const bool hasBox = box.size() == 4;
    const std::string fallback = hasBox ? "" : "stretch";
    const Span x = AnchorOf(words.size() > 0 ? words[0] : fallback);
    const Span y = AnchorOf(words.size() > 1 ? words[1] : fallback);
    // Boxes count from the upper left, rectangles from the lower left.
    const Vec2 size = hasBox ? Vec2(box[2], box[3]) : space;
    // In a space 720 high, the box 10, 20, 100, 50 has its lower left corner at (10, 650), as 720
    // - 20 - 50 = 650.
    const Vec2 low = hasBox ? Vec2(box[0], space.y - box[1] - box[3]) : Vec2(0);
    const Vec2 anchorLow(x.low, y.low), anchorHigh(x.high, y.high);
    rect->SetAnchors(anchorLow, anchorHigh);
    // Offsets are distances from the anchors. In 1280 by 720, that box anchored right and top gets
    // (-1270, -70) and (-1170, -20): it lies where the box says and keeps its distance to that
    // corner when the parent grows.
    rect->SetOffsets(low - anchorLow * space, low + size - anchorHigh * space);

    if (attributes.Has("turn")) object->SetLocalEuler({0, 0, -attributes.Number("turn")});
    const auto scale = attributes.Numbers("scale");
    // One number scales both axes, two scale them apart.
    if (!scale.empty()) object->SetLocalScale(Vec3(scale[0], scale.size() > 1 ? scale[1] : scale[0], 1));
    return size;
  }

  static void PlaceInWorld(SceneObject* object, const Attributes& attributes) {
    object->SetLocalPosition(attributes.Triple("position"));
    object->SetLocalEuler(attributes.Triple("rotation"));
    const auto scale = attributes.Numbers("scale");
    // One number scales evenly and three go axis by axis; another count leaves the scale as it is.
    if (scale.size() == 1) object->SetLocalScale(scale[0]);
    if (scale.size() == 3) object->SetLocalScale({scale[0], scale[1], scale[2]});
    if (attributes.Has("layer")) object->SetLayer(attributes.Text("layer"));
  }

  void AddComponents(SceneObject* object, const TemplateNode& node, std::unique_ptr<Component> own,
                     bool onCanvas) {
    const Attributes& attributes = node.attributes;
    const auto role = own ? own->GetRole() : Component::Role::Plain;
    // A node that is neither canvas nor drawable gets a canvas of its own to be sorted by. The
    // other two are handed the same attributes in their own Load.
    if (onCanvas && role != Component::Role::Canvas && role != Component::Role::Drawable &&
        (attributes.Has("order") || attributes.Has("layer"))) {
      auto* canvas = object->Add<Canvas>();
      canvas->overrideSorting = true;
      canvas->sortingLayer = attributes.Text("layer");
      canvas->sortingOrder = attributes.Whole("order");
    }
    if (onCanvas && attributes.Has("alpha") && role != Component::Role::Graphic &&
        role != Component::Role::Drawable)
      object->Add<CanvasGroup>()->alpha = attributes.Number("alpha", 1);
    if (!own) return;
    // The image is added and loaded first, so it is already on the object when the control loads.
    // Both read the same attributes.
    if ((role == Component::Role::Touch || role == Component::Role::Control) && attributes.Has("sprite"))
      if (auto image = ComponentRegistry::Make("Image"))
        object->AddComponent(std::move(image))->Load(attributes);
    object->AddComponent(std::move(own))->Load(attributes);
  }

  void AddFurther(SceneObject* object, const TemplateNode& node) {
    const std::string type = node.attributes.Text("type");
    auto made = ComponentRegistry::Make(type);
    if (!made) return LogUnknown(type);
    Component* component = object->AddComponent(std::move(made));
    component->Load(node.attributes);
    // Elements inside an "Add" go to the component as data and don't become objects.
    for (const TemplateNode& inner : node.children) component->LoadInner(inner);
  }

  // A reference, so the name must outlive the Maker; Instantiate uses it within one expression.
  const std::string& templateName_;
};

std::map<std::string, ComponentRegistry::Factory, std::less<>>& Factories() {
  // Made at the first call, so registering doesn't depend on the order in which statics are set
  // up.
  static std::map<std::string, ComponentRegistry::Factory, std::less<>> factories;
  return factories;
}

}  // namespace

std::shared_ptr<const Template> Template::Parse(std::string_view name, std::string_view xml) {
  pugi::xml_document document;
  const auto result = document.load_buffer(xml.data(), xml.size());
  // pugixml also accepts several outer elements, so this is checked apart from its result.
  const bool one = document.document_element() && !document.document_element().next_sibling();
  if (result && one) return std::make_shared<Template>(std::string(name), Read(document.document_element()));
  Log::Write(LogKind::Error, "Template \"" + std::string(name) + "\" can't be read: " +
                                 (result ? std::string("it needs exactly one outer element")
                                         : result.description() + (" at " + PlaceIn(xml, result.offset))));
  return nullptr;
}

SceneObject* Template::Instantiate(SceneObject* parent) const {
  Lifetime::Building building;
  // The root's "design" pair is the space its box counts in, with the screen's reference size as
  // the default.
  return Maker(name_).Make(root_, parent, root_.attributes.Pair("design", Screen::kReference), nullptr);
}

void ComponentRegistry::Add(std::string_view type, Factory factory) {
  // Adding a type again replaces its factory.
  Factories().insert_or_assign(std::string(type), std::move(factory));
}

std::unique_ptr<Component> ComponentRegistry::Make(std::string_view type) {
  auto factory = Factories().find(type);
  return factory == Factories().end() ? nullptr : factory->second();
}

}  // namespace engine
