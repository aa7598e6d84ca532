#include "game/play/audio/notes/slide_path.h"

#include <cmath>

#include "game/play/audio/notes/block_disappear.h"

namespace Proj_Pvlo::Audio {

using engine::SceneObject;
using engine::Vec3;

namespace {

// The line ends where this piece is.
void End(SceneObject* line, SceneObject* piece) {
  auto* shrinks = line ? line->GetBelow<BlockDisappear_Line>(true) : nullptr;
  if (shrinks && piece) shrinks->LineBar = piece;
}

}  // namespace

SlidePath::SlidePath(const MusicPlayConfig& row, float spacing, float perMs)
    : row_(row), spacing_(spacing), perMs_(perMs) {}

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
    SceneObject* const line = Put("Line1", {X(step), 0, z}, 0, length);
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
  if (SceneObject* across = Put("Line2", {from, 0, endZ}, 90 * side, std::abs(to - from)))
    across->SetName("lineToLine");
  if (row_.slideTimes[step] != 0) End(line, Put("Joint", {from, 0, endZ}, 135 * side));
  if (row_.slideTimes[step + 1] != 0) Put("Joint", {to, 0, endZ}, -45 * side);
}

void SlidePath::PutEnd(size_t step, float startZ, float endZ, SceneObject* line) {
  if (step > 0 && row_.slideTimes[step] == 0) {
    const bool isRight = row_.slideTones[step] > row_.slideTones[step - 1];
    End(line, Put("Arrow", {X(step), 0, startZ}, isRight ? 90.f : -90.f));
  } else {
    End(line, Put("Bar", {X(step), 0, endZ}));
  }
}

}  // namespace Proj_Pvlo::Audio
