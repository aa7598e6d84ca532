#pragma once

#include "engine/render/drawable.h"

namespace Proj_Pvlo::Level {

// A strip along a track, one unit long, that others stretch by its z scale. Its picture keeps its size and is
// laid again and again from the far end, so that it runs with the note while the near end is swallowed. It
// fades where the tracks end. Attributes: sprite, width, tile (about the length of one picture), y.
class TrackStrip : public engine::ComponentOf<TrackStrip, engine::MeshRenderer> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Draw(engine::Painter& painter) override;

 private:
  void Lay(float length);
  void FadeFarEnd();

  float width_ = 1, tile_ = 1, y_ = 0, laidLength_ = -1;
  float longest_ = 0, ownTile_ = 1;
  bool isFaded_ = false;
};

}  // namespace Proj_Pvlo::Level
