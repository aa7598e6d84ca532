/*
 * Makes the pieces of a note's picture give way once they pass z 0.05. InitAll switches on the
 * parts below a picture, each OnFrame then works while activeUpdate_ is set, and RecoverAll
 * switches them off and puts shape, visibility or scale back, so that the picture can serve again.
 * The head changes its vertices, an end piece its drawables, the line its own transform.
 */
#include "game/play/audio/notes/block_disappear.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::Audio {

using engine::SceneObject;
using engine::Vec3;

void ShowDrawn(SceneObject* object, bool shown) {
  if (!object) return;
  std::vector<engine::Drawable*> drawn;
  object->CollectBelow(drawn, true);
  for (engine::Drawable* one : drawn) one->SetEnabled(shown);
}

void BlockDisappearBase::InitAll(const SceneObject& picture) {
  std::vector<BlockDisappearBase*> parts;
  picture.CollectBelow(parts, true);
  for (BlockDisappearBase* part : parts) part->Init();
}

void BlockDisappearBase::RecoverAll(const SceneObject& picture) {
  std::vector<BlockDisappearBase*> parts;
  picture.CollectBelow(parts, true);
  for (BlockDisappearBase* part : parts) part->Recover();
}

void BlockDisappear_Click::Init() {
  BlockDisappearBase::Init();
  meshFilter_ = Object()->GetBelow<engine::MeshRenderer>(true);
  // The shape is copied once and then kept. A later Init that copied a flattened mesh would make
  // that the normal shape.
  if (meshFilter_ && meshVectorNormal_.empty()) meshVectorNormal_ = meshFilter_->vertices;
}

void BlockDisappear_Click::OnFrame(float) {
  if (!activeUpdate_ || !meshFilter_) return;
  const SceneObject& object = *meshFilter_->Object();
  const auto& normal = meshVectorNormal_;
  // The kept shape is tested, not the flattened one, so the mesh is left alone until its first
  // vertex passes the line.
  const bool isNear = std::any_of(normal.begin(), normal.end(), [&](const engine::Vertex& vertex) {
    return object.ToWorld(vertex.position).z < kLineZ;
  });
  if (!isNear) return;
  for (size_t i = 0; i < normal.size() && i < meshFilter_->vertices.size(); ++i) {
    // Each frame starts from the kept shape, because positions flattened in the last frame would
    // move on with the object. A vertex at world y 0.3, z -0.2 is put at y 0.05, z 0.05.
    Vec3 world = object.ToWorld(normal[i].position);
    if (world.z < kLineZ) world.y = world.z = kLineZ;
    meshFilter_->vertices[i].position = object.ToLocal(world);
  }
}

void BlockDisappear_Click::Recover() {
  BlockDisappearBase::Recover();
  if (meshFilter_ && !meshVectorNormal_.empty()) meshFilter_->vertices = meshVectorNormal_;
}

void BlockDisappear_LineBar::Init() {
  BlockDisappearBase::Init();
  std::vector<engine::Drawable*> drawn;
  Object()->CollectBelow(drawn, true);
  meshRenderers_.assign(drawn.begin(), drawn.end());
}

void BlockDisappear_LineBar::OnFrame(float) {
  if (!activeUpdate_ || Object()->Position().z > kLineZ) return;
  // Each time anew: a note that turns grey shows its other pieces.
  for (const auto& one : meshRenderers_)
    if (one && one->Enabled()) one->SetEnabled(false);
}

void BlockDisappear_LineBar::Recover() {
  BlockDisappearBase::Recover();
  ShowDrawn(Object(), true);
}

void BlockDisappear_Line::Load(const engine::Attributes& attributes) {
  barPath_ = attributes.Text("bar");
}

void BlockDisappear_Line::Awake() {
  if (!LineBar && !barPath_.empty() && Object()->Parent()) LineBar = Object()->Parent()->Child(barPath_);
}

void BlockDisappear_Line::OnFrame(float) {
  if (!activeUpdate_ || !LineBar) return;
  Vec3 size = Object()->LocalScale();
  Vec3 place = Object()->Position();
  // Nothing to do before the near end arrives, or once the length has come down to 0.
  if (size.z <= 0 || place.z >= kLineZ) return;
  // With the end piece at z 2.05 the line gets length 2 and starts at 0.05. Without the lower
  // bound of 0 it would turn round when the end piece has passed.
  size.z = std::max(LineBar->Position().z - kLineZ, 0.f);
  place.z = kLineZ;
  Object()->SetLocalScale(size);
  Object()->SetPosition(place);
}

void BlockDisappear_Line::Recover() {
  BlockDisappearBase::Recover();
  Object()->SetLocalPosition(Vec3(0));
  // This drops the length as well; HoldLineBlock::ShowLines sets z again for its next note.
  Object()->SetLocalScale(1);
}

}  // namespace Proj_Pvlo::Audio
