#pragma once

#include <vector>

#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::UI {

// The labels of a song: copies of a pattern in a row, used again for the next song.
class SongTags {
 public:
  void Show(const std::vector<int>& tagIds, const engine::SceneObject* pattern, engine::SceneObject* list);

 private:
  std::vector<engine::Handle<engine::SceneObject>> labels_;
};

}  // namespace Proj_Pvlo::UI
