/*
 * Lays copies of a template's parts end to end to draw a slide. Build walks the steps along z,
 * puts one straight line for each, and closes it with a turn to the next track or, at the last
 * step, with an arrow or a bar. The helpers read the source and container that Build sets first,
 * so one SlidePath can build several looks in turn.
 */
#include "game/play/audio/notes/slide_path.h"

#include <algorithm>
#include <cmath>

#include "game/play/audio/notes/block_disappear.h"

namespace Proj_Pvlo::Audio {

using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr float kHalfWidth = 0.43f;  // of the ribbon; turns are as wide
constexpr float kArrowBase = 0.45f;  // from the middle of the arrow

// The line ends where this piece is.
void End(SceneObject* line, SceneObject* piece) {
  auto* shrinks = line ? line->GetBelow<BlockDisappear_Line>(true) : nullptr;
  if (shrinks && piece) shrinks->LineBar = piece;
}

}  // namespace

SlidePath::SlidePath(const MusicPlayConfig& row, float spacing, float perMs)
    : row_(row), spacing_(spacing), perMs_(perMs) {}

// The length becomes the z scale, so it is a true length only for a part that is one unit long.
SceneObject* SlidePath::Put(const char* part, Vec3 place, float yaw, float length) {
  const SceneObject* const original = source_->Child(part);
  if (!original) return nullptr;
  SceneObject* const copy = SceneObject::Clone(original, container_);
  copy->SetLocalPosition(place);
  copy->SetLocalEuler({0, yaw, 0});
  copy->SetLocalScale({1, 1, length});
  copy->SetActive(true);
  return copy;
}

// Measured from the first tone: tones 40 and 43 with a spacing of 1.5 lie 4.5 apart.
float SlidePath::X(size_t step) const {
  return spacing_ * static_cast<float>(row_.slideTones[step] - row_.slideTones[0]);
}

SceneObject* SlidePath::Build(const SceneObject& source, const char* name, SceneObject* block) {
  source_ = &source;
  container_ = SceneObject::CreateInWorld(name, block);
  Put("Block", Vec3(0));
  float z = 0;
  const size_t last = row_.slideTones.size() - 1;
  for (size_t step = 0; step <= last; ++step) {
    const float length = perMs_ * static_cast<float>(row_.slideTimes[step]);
    const bool turnsBefore = step > 0 && row_.slideTimes[step] != 0;
    // The line makes room for the joints: a step 6 long with turns at both ends starts 0.43 later
    // and is 5.14 long. A step of no time would come out negative and is cut to 0.
    const float start = turnsBefore ? kHalfWidth : 0, end = step < last ? kHalfWidth : 0;
    SceneObject* const line = Put("Line1", {X(step), 0, z + start}, 0, std::max(length - start - end, 0.f));
    if (step < last)
      PutTurn(step, z + length, line);
    else
      PutEnd(step, z, z + length, line);
    z += length;
  }
  return container_;
}

void SlidePath::PutTurn(size_t step, float endZ, SceneObject* line) {
  const float from = X(step), to = X(step + 1);
  const float side = to > from ? 1.f : -1.f;
  const bool turnsHere = row_.slideTimes[step] != 0, turnsThere = row_.slideTimes[step + 1] != 0;
  const float start = turnsHere ? kHalfWidth : 0;
  // The cross piece stops short of a joint or of the final arrow; from a joint to that arrow, 3
  // across leaves 3 - 0.43 - 0.45 = 2.12. It runs full length into a middle step of no time.
  const float end = turnsThere ? kHalfWidth : step + 2 == row_.slideTones.size() ? kArrowBase : 0;
  if (SceneObject* across =
          Put("Line2", {from + side * start, 0, endZ}, 90 * side, std::abs(to - from) - start - end))
    across->SetName("lineToLine");
  if (turnsHere) {
    Put("Joint", {from, 0, endZ}, 135 * side);
    SceneObject* const lineEnd = SceneObject::CreateInWorld("lineEnd", container_);
    // An empty object marks where the straight line stops, half a width before the turn.
    lineEnd->SetLocalPosition({from, 0, endZ - kHalfWidth});
    End(line, lineEnd);
  }
  if (turnsThere) Put("Joint", {to, 0, endZ}, -45 * side);
}

void SlidePath::PutEnd(size_t step, float startZ, float endZ, SceneObject* line) {
  // A last step of no time ends sideways, so the arrow points along the crossing.
  if (step > 0 && row_.slideTimes[step] == 0) {
    const bool isRight = row_.slideTones[step] > row_.slideTones[step - 1];
    End(line, Put("Arrow", {X(step), 0, startZ}, isRight ? 90.f : -90.f));
  } else {
    End(line, Put("Bar", {X(step), 0, endZ}));
  }
}

}  // namespace Proj_Pvlo::Audio
