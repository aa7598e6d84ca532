#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace engine {

class RectTransform;

// A node of the scene tree. The tree owns it; everyone else holds a Handle.
class SceneObject final : public Mortal {
 public:
  // Without a parent it becomes a root of the running scene. Below a canvas it gets a rectangle.
  static SceneObject* Create(std::string_view name, SceneObject* parent = nullptr);
  static SceneObject* CreateInWorld(std::string_view name, SceneObject* parent);  // never with a rectangle
  // A deep copy under the parent: local placement, links between its parts and the sibling order are kept,
  // listeners are not. The copy has the original's name.
  static SceneObject* Clone(const SceneObject* original, SceneObject* parent);
  // It leaves the tree at the frame's end. Its steps, routines and handles end at once: it is disabled during
  // this call, and nothing finds it any more. None is allowed.
  static void Destroy(SceneObject* object);
  // It leaves the tree during this call; the memory lives until the frame's end.
  static void DestroyNow(SceneObject* object);
  // Active objects of all loaded scenes, by exact name or by tag; first found in tree order.
  static SceneObject* Find(std::string_view name);
  static SceneObject* FindWithTag(std::string_view tag);
  ~SceneObject() override;

  const std::string& Name() const { return name_; }
  void SetName(std::string_view name) { name_ = name; }
  const std::string& Tag() const { return tag_; }
  void SetTag(std::string_view tag) { tag_ = tag; }
  const std::string& Layer() const { return layer_; }
  void SetLayer(std::string_view layer, bool below = false);

  bool ActiveSelf() const { return active_; }
  bool IsActive() const { return activeInTree_; }
  bool IsDestroyed() const { return ended_; }
  void SetActive(bool active);
  // Survives loading another scene; below others it leaves them and becomes a root.
  void KeepAcrossScenes();

  SceneObject* Parent() const { return parent_; }
  void SetParent(SceneObject* parent, bool keepWorldPlace = false);
  int ChildCount() const { return static_cast<int>(children_.size()); }
  // None when there is no such child. Destroyed ones count until the frame's end, as in Children().
  SceneObject* Child(int index) const;
  SceneObject* Child(std::string_view path) const;      // "bar/line", hidden ones too
  SceneObject* FindBelow(std::string_view name) const;  // at any depth, hidden ones too
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  void SetAsFirstSibling() { SetSiblingIndex(0); }
  void SetAsLastSibling() { SetSiblingIndex(1 << 30); }

  // Placement. On a canvas the RectTransform decides the local position.
  Vec3 LocalPosition() const;
  void SetLocalPosition(Vec3 position);
  Quat LocalRotation() const { return rotation_; }
  void SetLocalRotation(const Quat& rotation);
  Vec3 LocalEuler() const { return ToEuler(rotation_); }
  void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }
  Vec3 LocalScale() const { return scale_; }
  void SetLocalScale(Vec3 scale);
  void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
  Vec3 Position() const;
  void SetPosition(Vec3 world);
  Quat Rotation() const;
  void SetRotation(const Quat& world);
  Vec3 WorldScale() const;
  const Mat4& WorldMatrix() const;
  Vec3 ToWorld(Vec3 local) const;
  Vec3 ToLocal(Vec3 world) const;
  // Any scale on the way up is zero: it lives on, but is neither drawn nor hit.
  bool IsCollapsed() const;

  // Its place on a canvas, or none for things of the world.
  RectTransform* Rect() const { return rect_.get(); }
  RectTransform* AddRect();

  template <class T, class... Args>
  T* Add(Args&&... args) {
    return static_cast<T*>(AddComponent(std::make_unique<T>(std::forward<Args>(args)...)));
  }
  Component* AddComponent(std::unique_ptr<Component> component);
  void Remove(Component* component);
  // T may be an interface.
  template <class T>
  T* Get() const {
    for (const auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
    return nullptr;
  }
  template <class T>
  T* GetOrAdd() {
    T* found = Get<T>();
    return found ? found : Add<T>();
  }
  // The object itself first, then below it in tree order. Flags are judged from this object down.
  template <class T>
  T* GetBelow(bool hiddenToo = false) const {
    if (T* found = Get<T>()) return found;
    for (const auto& child : children_) {
      if (child->ended_ || (!hiddenToo && !child->active_)) continue;
      if (T* found = child->template GetBelow<T>(hiddenToo)) return found;
    }
    return nullptr;
  }
  template <class T>
  void CollectBelow(std::vector<T*>& found, bool hiddenToo = false) const {
    for (const auto& component : components_)
      if (auto* one = dynamic_cast<T*>(component.get())) found.push_back(one);
    for (const auto& child : children_)
      if (!child->ended_ && (hiddenToo || child->active_)) child->CollectBelow(found, hiddenToo);
  }
  template <class T>
  T* GetAbove() const {
    for (const SceneObject* object = this; object; object = object->parent_)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  bool Has(Component::Role role) const { return roles_ & (1u << static_cast<unsigned>(role)); }
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }
  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children_; }

 private:
  friend class Component;
  friend class RectTransform;
  friend class Scenes;
  friend class Lifetime;
  friend class LayoutMarks;
  explicit SceneObject(std::string_view name);
  void Attach(SceneObject* parent);
  std::unique_ptr<SceneObject> Detach();
  void SetActiveInTree(bool active, std::vector<Component*>& touched);
  SceneObject* CopyTree(SceneObject* parent, CloneMap& map) const;
  bool CanSee(const SceneObject& child) const { return !child.ended_ || ended_; }
  void MarkMoved();    // the world place of all below is to be computed anew
  void MarkResized();  // and their rectangles

  std::string name_, tag_, layer_ = "Default";
  SceneObject* parent_ = nullptr;
  std::vector<std::unique_ptr<SceneObject>> children_;
  std::vector<std::unique_ptr<Component>> components_;
  std::unique_ptr<RectTransform> rect_;
  mutable Vec3 position_{0};
  Vec3 scale_{1};
  Quat rotation_{1, 0, 0, 0};
  mutable Mat4 world_{1};
  mutable bool moved_ = true;
  bool active_ = true, activeInTree_ = true;
  bool ended_ = false, gone_ = false, layoutDue_ = false;
  unsigned roles_ = 0;
  int scene_ = 0;  // of a root; 0: kept across scenes
};

}  // namespace engine
