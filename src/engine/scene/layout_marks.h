#pragma once
#include <vector>

#include "engine/base/handle.h"

namespace engine {

class SceneObject;

// Notes where layout groups and fitters must place their children anew.
class LayoutMarks {
 public:
  // The object, its size wish or its list of children changed.
  static void Changed(SceneObject* object);
  // What was noted since the last call, each tree of groups by its top.
  static std::vector<Handle<SceneObject>> Take();

  // While groups place their children, changes only ask for one more round.
  static inline bool placing = false, changedMeanwhile = false;
};

}  // namespace engine
