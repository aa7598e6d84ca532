#pragma once

#include "engine/scene/scene_object.h"

#include "game/config/tables/music_play_config.h"

namespace Proj_Pvlo::Audio {

// Builds the way of a slide over the tracks from the parts of a template: Block, Line1, Line2, Joint, Arrow
// and Bar.
class SlidePath {
 public:
  // `spacing` lies between two tracks, `perMs` is what a note falls in a millisecond.
  SlidePath(const MusicPlayConfig& row, float spacing, float perMs);

  // A container below the block, of copies of the parts in `source`.
  engine::SceneObject* Build(const engine::SceneObject& source, const char* name, engine::SceneObject* block);

 private:
  struct Part;
  engine::SceneObject* Put(const char* part, engine::Vec3 place, float yaw = 0, float length = 1);
  float X(size_t step) const;
  void PutTurn(size_t step, float endZ, engine::SceneObject* line);
  void PutEnd(size_t step, float startZ, float endZ, engine::SceneObject* line);

  const MusicPlayConfig& row_;
  float spacing_, perMs_;
  const engine::SceneObject* source_ = nullptr;
  engine::SceneObject* container_ = nullptr;
};

}  // namespace Proj_Pvlo::Audio
