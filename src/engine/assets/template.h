#pragma once
// A template: the packed description of a screen, a list item, an effect or a scene, from which objects are
// made.
//
// Source is XML, one element a node. `tools/pack` expands <Include>, named colours and text styles and names
// each sprite with its atlas; what arrives here is plain.
//
//   <Node name="panel" box="480 329 960 422" anchor="center middle">
//     <Image sprite="PublicBG/window" box="0 0 960 422" anchor="stretch stretch"/>
//     <Button part="btnTrue" sprite="PublicBtn/btn_primary" box="56 254 412 112" anchor="left bottom">
//       <Text text="Later" size="44" color="08243A" anchor="stretch stretch" align="center middle"/>
//     </Button>
//   </Node>
//
// clang-format off
// Every node of a canvas:
//   box     x y width height, from the upper left corner of the parent's box, in units of the 1920 x 1080
//           canvas (the parent of the root is taken as 1920 x 1080)
//   anchor  left|center|right|stretch and top|middle|bottom|stretch: what it keeps to when the parent's size
//           differs; without it: center middle. A node without a box fills its parent (stretch stretch)
//   pivot   x y, 0 to 1 from the lower left
//   turn    degrees clockwise
//   scale   one number, or x y
//   alpha   of a picture or text: its own; elsewhere it adds a CanvasGroup, for all below
//   active  "false": hidden until code shows it
//   name    the object's name
//   part    its name, and it is listed among the parts of the nearest scope above
//   tag     a second name; screens that share code each call their parts in their own way, too, and scripts
//           find a part by either
//   scope   "true": a list of parts of its own begins here (an item that code clones); the root always has one
//   order, layer  add a Canvas that overrides the sorting; without a layer it stays in that of the canvas above
// Every node of the world: <Object name position="x y z" rotation="x y z" scale="x y z" layer tag>.
// <Add type="ParticleSystem" .../> as a child adds a further component to its parent node.
// Element names and types are those of the component registry below; their attributes stand above the classes.
// A type that is neither a control nor a picture (such as ParticleSystem) belongs to the canvas or the world as
// its parent does. A control that names a sprite also gets an Image with the same attributes.
// clang-format on
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/attributes.h"

namespace engine {

class Component;
class SceneObject;

struct TemplateNode {
  std::string type;
  Attributes attributes;
  std::vector<TemplateNode> children;
};

class Template {
 public:
  // None, and one log line with the place, when the text is no template.
  static std::shared_ptr<const Template> Parse(std::string_view name, std::string_view xml);
  Template(std::string name, TemplateNode root) : name_(std::move(name)), root_(std::move(root)) {}

  // Makes the objects under the parent and returns the root; components are awake when it returns.
  SceneObject* Instantiate(SceneObject* parent) const;

  const std::string& Name() const { return name_; }
  const TemplateNode& Root() const { return root_; }

 private:
  std::string name_;
  TemplateNode root_;
};

// Component types that templates may name. Rooms above the engine register theirs at start.
class ComponentRegistry {
 public:
  using Factory = std::function<std::unique_ptr<Component>()>;
  static void Add(std::string_view type, Factory factory);
  static std::unique_ptr<Component> Make(std::string_view type);  // none for unknown types
  template <class T>
  static void Add(std::string_view type) {
    Add(type, [] { return std::make_unique<T>(); });
  }
};

}  // namespace engine
