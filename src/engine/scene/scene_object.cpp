/*
 * Builds, copies, searches, rearranges and ends the tree of scene objects. A parent owns its
 * children through unique_ptr, while objects without a parent stand as raw pointers in Lifetime's
 * root list; Attach and Detach move ownership between these. Changes to the tree first bring the
 * flags of all objects concerned up to date and only then let Lifetime call components, since
 * callbacks may change the tree again. LayoutMarks hears of changes that can affect placing.
 */
#include "engine/scene/scene_object.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/base/log.h"
#include "engine/scene/layout_marks.h"
#include "engine/scene/lifetime.h"
#include "engine/scene/rect_transform.h"

namespace engine {
namespace {

// Searches depth first in the order of roots and children. An inactive object hides everything
// below it.
SceneObject* FirstActive(const std::vector<SceneObject*>& roots, auto matches) {
  // A lambda can't name itself, so it receives itself as an argument to recurse.
  auto search = [&](auto& self, SceneObject* object) -> SceneObject* {
    if (!object->IsActive()) return nullptr;
    if (matches(object)) return object;
    for (auto& child : object->Children())
      if (SceneObject* found = self(self, child.get())) return found;
    return nullptr;
  };
  for (SceneObject* root : roots)
    if (SceneObject* found = search(search, root)) return found;
  return nullptr;
}

}  // namespace

SceneObject::SceneObject(std::string_view name) : name_(name) {}
SceneObject::~SceneObject() = default;

SceneObject* SceneObject::Create(std::string_view name, SceneObject* parent) {
  SceneObject* object = CreateInWorld(name, parent);
  // Below a parent with a rectangle the new object gets one too; CreateInWorld leaves it out.
  if (parent && parent->rect_) object->AddRect();
  return object;
}

SceneObject* SceneObject::CreateInWorld(std::string_view name, SceneObject* parent) {
  auto* object = new SceneObject(name);
  object->activeInTree_ = !parent || parent->activeInTree_;
  if (parent) object->layer_ = parent->layer_;
  // From here the parent or the root list holds the object; the returned pointer is only a view.
  object->Attach(parent);
  return object;
}

SceneObject* SceneObject::Clone(const SceneObject* original, SceneObject* parent) {
  if (!original) return nullptr;
  // Its destructor runs after the return value is set, so components wake only when the whole tree
  // is copied and relinked.
  Lifetime::Building building;
  CloneMap map;
  SceneObject* copy = original->CopyTree(parent, map);
  std::vector<Component*> components;
  copy->CollectBelow(components, true);
  for (Component* component : components) component->Relink(map);
  return copy;
}

SceneObject* SceneObject::CopyTree(SceneObject* parent, CloneMap& map) const {
  auto* copy = new SceneObject(name_);
  copy->tag_ = tag_;
  copy->layer_ = layer_;
  copy->active_ = active_;
  // Worked out from the new parent, since the original may stand below an inactive one.
  copy->activeInTree_ = active_ && (!parent || parent->activeInTree_);
  copy->position_ = position_;
  copy->rotation_ = rotation_;
  copy->scale_ = scale_;
  if (rect_) {
    copy->rect_ = std::make_unique<RectTransform>(*rect_);
    // The copied rectangle still points to the original's object.
    copy->rect_->object_ = copy;
  }
  // Attached before its children are copied, as they take their active state from it.
  copy->Attach(parent);
  map.Add(this, copy);
  copy->components_.reserve(components_.size());
  // Both objects and components enter the map, so Relink can follow handles to either.
  for (const auto& component : components_) map.Add(component.get(), copy->AddComponent(component->Clone()));
  copy->children_.reserve(children_.size());
  for (size_t i = 0; i < children_.size(); ++i)
    if (CanSee(*children_[i])) children_[i]->CopyTree(copy, map);
  return copy;
}

void SceneObject::Destroy(SceneObject* object) {
  // A second call, also on an object below one that has ended, does nothing.
  if (!object || object->ended_) return;
  SceneObject* parent = object->parent_;
  Lifetime::EndTree(object);
  // It stays attached until RemoveMarked; callbacks running now can still walk the tree.
  Lifetime::MarkForRemoval(object);
  if (parent) LayoutMarks::Changed(parent);
}

void SceneObject::DestroyNow(SceneObject* object) {
  // Tests gone_ rather than ended_, so an object already given to Destroy can still be taken out
  // at once.
  if (!object || object->gone_) return;
  // Read first, because Detach clears parent_.
  SceneObject* parent = object->parent_;
  if (!object->ended_) Lifetime::EndTree(object);
  Lifetime::RemoveNow(object);
  if (parent) LayoutMarks::Changed(parent);
}

SceneObject* SceneObject::Find(std::string_view name) {
  return FirstActive(Lifetime::Roots(), [&](SceneObject* object) { return object->name_ == name; });
}

SceneObject* SceneObject::FindWithTag(std::string_view tag) {
  return FirstActive(Lifetime::Roots(), [&](SceneObject* object) { return object->tag_ == tag; });
}

void SceneObject::SetLayer(std::string_view layer, bool below) {
  layer_ = layer;
  if (below)
    for (auto& child : children_) child->SetLayer(layer, true);
}

void SceneObject::SetActive(bool active) {
  if (active_ == active || ended_) return;
  active_ = active;
  // Below an inactive parent only the object's own wish is stored; it takes effect when the parent
  // becomes active.
  if (parent_ && !parent_->activeInTree_) return;
  std::vector<Component*> touched;
  SetActiveInTree(active, touched);
  // Called once the flags of the whole tree are set, so that callbacks see a finished state.
  Lifetime::Update(touched);
  LayoutMarks::Changed(this);
}

void SceneObject::SetActiveInTree(bool active, std::vector<Component*>& touched) {
  // Nothing changes here, so nothing below can change either and the walk stops.
  if (activeInTree_ == active) return;
  activeInTree_ = active;
  for (auto& component : components_) touched.push_back(component.get());
  for (auto& child : children_)
    if (!child->ended_) child->SetActiveInTree(active && child->active_, touched);
}

void SceneObject::KeepAcrossScenes() {
  if (parent_) SetParent(nullptr, true);
  // Comes after SetParent, whose Attach writes the running scene's number.
  scene_ = 0;
}

void SceneObject::Attach(SceneObject* parent) {
  parent_ = parent;
  if (parent) {
    parent->children_.emplace_back(this);
    LayoutMarks::Changed(parent);
  } else {
    scene_ = Lifetime::RunningScene();
    Lifetime::Roots().push_back(this);
  }
}

std::unique_ptr<SceneObject> SceneObject::Detach() {
  // A root is owned by nobody until it is wrapped here. Null means that it was no longer in the
  // list.
  if (!parent_) return std::erase(Lifetime::Roots(), this) ? std::unique_ptr<SceneObject>(this) : nullptr;
  auto& siblings = parent_->children_;
  auto place =
      std::find_if(siblings.begin(), siblings.end(), [this](auto& child) { return child.get() == this; });
  // Moved out first, so that erase removes an empty pointer and doesn't delete the object.
  std::unique_ptr<SceneObject> self = std::move(*place);
  siblings.erase(place);
  LayoutMarks::Changed(parent_);
  parent_ = nullptr;
  return self;
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldPlace) {
  if (parent == parent_ || ended_) return;
  // Walks up from the new parent; meeting this object there would close the tree into a ring.
  for (const SceneObject* above = parent; above; above = above->parent_)
    if (above == this) {
      Log::Write(LogKind::Error, "\"" + name_ + "\" can't go below itself; it stays where it is");
      return;
    }
  // World values depend on the parents, so they are read before the object leaves its old place.
  // Without keepWorldPlace the local values simply stay.
  const Vec3 position = keepWorldPlace ? Position() : Vec3(0);
  const Quat rotation = keepWorldPlace ? Rotation() : Quat();
  const Vec3 scale = keepWorldPlace ? WorldScale() : Vec3(1);

  std::vector<Component*> touched;
  // Releases ownership without deleting; Attach hands the object to its new holder.
  Detach().release();
  Attach(parent);
  SetActiveInTree(active_ && (!parent || parent->activeInTree_), touched);
  // The size and place of rectangles below depend on the new parent.
  MarkResized();
  if (keepWorldPlace) {
    SetPosition(position);
    SetRotation(rotation);
    const Vec3 above = parent ? parent->WorldScale() : Vec3(1);
    // World scale 2 below a parent of scale 4 becomes 0.5. On an axis where the parent's scale is
    // 0 the local value stays.
    for (int i = 0; i < 3; ++i) scale_[i] = above[i] != 0 ? scale[i] / above[i] : scale_[i];
    // scale_ was written directly, without SetLocalScale, so the mark must be set here.
    MarkMoved();
  }
  // Last, so that OnEnable and OnDisable find the object at its final place.
  Lifetime::Update(touched);
}

SceneObject* SceneObject::Child(int index) const {
  return index >= 0 && index < ChildCount() ? children_[index].get() : nullptr;
}

SceneObject* SceneObject::Child(std::string_view path) const {
  const size_t slash = path.find('/');
  // Without a slash, substr takes the whole path as the name.
  const std::string_view name = path.substr(0, slash);
  for (auto& child : children_) {
    if (child->name_ != name || !CanSee(*child)) continue;
    if (slash == path.npos) return child.get();
    // If the rest of the path isn't found here, the next sibling of the same name is tried: "a/b"
    // may lie below the second "a".
    if (SceneObject* found = child->Child(path.substr(slash + 1))) return found;
  }
  return nullptr;
}

SceneObject* SceneObject::FindBelow(std::string_view name) const {
  for (auto& child : children_) {
    if (!CanSee(*child)) continue;
    if (child->name_ == name) return child.get();
    // Goes to the bottom before the next sibling, so a deep match below the first child wins over
    // a later direct child.
    if (SceneObject* found = child->FindBelow(name)) return found;
  }
  return nullptr;
}

int SceneObject::SiblingIndex() const {
  if (!parent_) {
    auto& roots = Lifetime::Roots();
    return static_cast<int>(std::find(roots.begin(), roots.end(), this) - roots.begin());
  }
  for (int i = 0; i < parent_->ChildCount(); ++i)
    if (parent_->children_[i].get() == this) return i;
  return 0;
}

void SceneObject::SetSiblingIndex(int index) {
  const int from = SiblingIndex();
  const auto move = [&](auto& list) {
    // Any index is accepted: a negative one means the front, one too large the end.
    const int to = std::clamp(index, 0, static_cast<int>(list.size()) - 1);
    const auto first = list.begin();
    // Rotating keeps the order of the others. In a b c d, moving 0 to 2 gives b c a d, and moving
    // 3 to 1 gives a d b c.
    if (from < to) std::rotate(first + from, first + from + 1, first + to + 1);
    if (to < from) std::rotate(first + to, first + from, first + from + 1);
  };
  if (!parent_) return move(Lifetime::Roots());
  move(parent_->children_);
  LayoutMarks::Changed(parent_);
}

RectTransform* SceneObject::AddRect() {
  if (rect_) return rect_.get();
  // The old local position becomes the anchored one. With the default middle anchors, the object
  // stays in place if the pivot above is in the middle too.
  const Vec3 place = position_;
  rect_ = std::make_unique<RectTransform>(this);
  rect_->SetAnchoredPosition(place);
  MarkResized();
  return rect_.get();
}

Component* SceneObject::AddComponent(std::unique_ptr<Component> component) {
  Component* added = component.get();
  // Must be set before Lifetime::Added, which may call Awake at once.
  added->object_ = this;
  // One bit for each role: Canvas has the value 3 and sets bit 8.
  roles_ |= 1u << static_cast<unsigned>(added->role_);
  components_.push_back(std::move(component));
  // Outside a Building this runs Awake, and OnEnable if the component is live, before AddComponent
  // returns.
  Lifetime::Added(added);
  if (added->role_ != Component::Role::Plain) LayoutMarks::Changed(this);
  return added;
}

void SceneObject::Remove(Component* component) {
  auto place =
      std::find_if(components_.begin(), components_.end(), [&](auto& one) { return one.get() == component; });
  if (place == components_.end()) return;
  // Runs OnDisable while the component is still in the list, then clears its handles.
  Lifetime::End(component);
  // Its callbacks may have changed the list.
  place =
      std::find_if(components_.begin(), components_.end(), [&](auto& one) { return one.get() == component; });
  if (place == components_.end()) return;
  std::unique_ptr<Component> removed = std::move(*place);
  components_.erase(place);
  // Built anew, because another component may have the same role and its bit must stay.
  roles_ = 0;
  for (auto& one : components_) roles_ |= 1u << static_cast<unsigned>(one->role_);
  // Calls OnDestroy and keeps the memory, so a component can remove itself inside its own
  // callback.
  Lifetime::Bury(std::move(removed));
  LayoutMarks::Changed(this);
}

}  // namespace engine
