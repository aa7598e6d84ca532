/*
 * Decides whether a component is live and, when its own switch changes, passes that on to Lifetime
 * for the callbacks and to LayoutMarks for placing.
 */
#include "engine/scene/component.h"

#include "engine/scene/layout_marks.h"
#include "engine/scene/lifetime.h"
#include "engine/scene/scene_object.h"

namespace engine {

bool Component::IsLive() const {
  return enabled_ && !ended_ && object_ && object_->IsActive();
}

void Component::SetEnabled(bool enabled) {
  if (enabled_ == enabled) return;
  enabled_ = enabled;
  if (!object_) return;
  Lifetime::Update(this);
  LayoutMarks::Changed(object_);
}

}  // namespace engine
