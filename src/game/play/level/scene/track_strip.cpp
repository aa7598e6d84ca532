/*
 * Builds a strip of textured quads whose pictures keep their size while the object's z scale
 * changes. Draw compares the scale with the length laid last, has Lay rebuild the mesh when they
 * differ, and then lets FadeFarEnd set the alpha by world position. The fade has to follow the
 * laying, which gives the vertices fresh colours.
 */
#include "game/play/level/scene/track_strip.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::Level {

namespace {
constexpr int kMostTiles = 1000;
constexpr float kRounding = 1e-3f;
constexpr float kFadeFromZ = 26, kFadeToZ = 31;
constexpr float kEdge = 0.015f;  // away from the edge of the sprite, where its neighbours shine in
}  // namespace

void TrackStrip::Load(const engine::Attributes& attributes) {
  MeshRenderer::Load(attributes);
  width_ = attributes.Number("width", width_);
  tile_ = std::max(attributes.Number("tile", tile_), 0.01f);
  y_ = attributes.Number("y", y_);
  Lay(1);
  // Forgotten again, so that the first length drawn settles the picture size and not this
  // provisional one.
  longest_ = 0;
}

void TrackStrip::Draw(engine::Painter& painter) {
  const float length = Object()->WorldScale().z;
  if (length <= 0) return;
  if (length != laidLength_) Lay(length);
  // A strip that was faded is worked through once more after leaving the zone, which brings its
  // alpha back to 1.
  if (Object()->Position().z + length > kFadeFromZ || isFaded_) FadeFarEnd();
  MeshRenderer::Draw(painter);
}

void TrackStrip::FadeFarEnd() {
  isFaded_ = false;
  for (engine::Vertex& vertex : vertices) {
    const float z = Object()->ToWorld(vertex.position).z;
    // Halfway, at z = 28.5, this gives 2.5 / 5 = 0.5.
    vertex.color.a = std::clamp((kFadeToZ - z) / (kFadeToZ - kFadeFromZ), 0.f, 1.f);
    isFaded_ |= vertex.color.a < 1;
  }
}

void TrackStrip::Lay(float length) {
  laidLength_ = length;
  if (length > longest_) {  // whole pictures, until the near end is swallowed
    longest_ = length;
    // Length 10 with tile 3 rounds to 3 pictures of 3.33 each. When the strip shrinks to 5 that
    // size stays, and the nearer of 2 tiles shows half its picture.
    ownTile_ = length / std::max(std::round(length / tile_), 1.f);
  }
  vertices.clear();
  indices.clear();
  // Without the small subtraction a quotient just above 3 would add a sliver of a fourth tile. The
  // cap keeps 4 vertices per tile within 16-bit indices.
  const int tiles = std::min(static_cast<int>(std::ceil(length / ownTile_ - kRounding)), kMostTiles);
  for (int i = 0; i < tiles; ++i) {
    const float far = length - ownTile_ * static_cast<float>(i), near = std::max(far - ownTile_, 0.f);
    const float low = kEdge + (1 - 2 * kEdge) * (far - near) / ownTile_;
    const auto first = static_cast<uint16_t>(vertices.size());
    const auto add = [&](float x, float z, float u, float v) {
      // Divided by the length because the object's z scale multiplies it back.
      vertices.push_back({{x * width_ / 2, y_, z / length}, {u, v}, {}});
    };
    add(-1, far, 0, kEdge), add(1, far, 1, kEdge), add(1, near, 1, low), add(-1, near, 0, low);
    for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
  }
}

}  // namespace Proj_Pvlo::Level
