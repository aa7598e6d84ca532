/*
 * Collects the tops of layout trees that need placing again. Changed climbs to the highest group
 * in an unbroken chain and notes it once, guarded by layoutDue_; Take hands the list over and
 * clears the flags.
 */
#include "engine/scene/layout_marks.h"

#include <utility>

#include "engine/scene/scene_object.h"

namespace engine {
namespace {

std::vector<Handle<SceneObject>>& Due() {
  static auto& due = *new std::vector<Handle<SceneObject>>;
  return due;
}

}  // namespace

void LayoutMarks::Changed(SceneObject* object) {
  constexpr auto kLayout = Component::Role::Layout;
  SceneObject* parent = object->Parent();
  if (!object->Has(kLayout) && !(parent && parent->Has(kLayout))) return;
  if (placing) {
    changedMeanwhile = true;
    return;
  }
  SceneObject* top = object;
  while (top->Parent() && top->Parent()->Has(kLayout)) top = top->Parent();
  if (std::exchange(top->layoutDue_, true)) return;
  Due().emplace_back(top);
}

std::vector<Handle<SceneObject>> LayoutMarks::Take() {
  auto due = std::exchange(Due(), {});
  // Objects may have ended since they were noted, so their handles are dropped before the flags
  // are written.
  std::erase_if(due, [](const Handle<SceneObject>& top) { return !top; });
  for (const auto& top : due) top->layoutDue_ = false;
  return due;
}

}  // namespace engine
