// Where scene objects stand: local values, and the world's, computed when asked for.
#include <glm/gtc/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"

namespace engine {

// An object that is to be computed anew has only such objects below it, so marking can stop at the first one.
void SceneObject::MarkMoved() {
  if (moved_) return;
  moved_ = true;
  for (auto& child : children_) child->MarkMoved();
}

void SceneObject::MarkResized() {
  moved_ = true;
  if (rect_ && !rect_->MarkOutdated()) return;
  for (auto& child : children_) child->MarkResized();
}

Vec3 SceneObject::LocalPosition() const {
  if (rect_) rect_->Update();
  return position_;
}

void SceneObject::SetLocalPosition(Vec3 position) {
  if (rect_) {
    const Vec2 way = Vec2(position) - Vec2(LocalPosition());
    if (position.z != position_.z) MarkMoved();
    position_.z = position.z;
    if (way != Vec2(0)) rect_->SetAnchoredPosition(rect_->AnchoredPosition() + way);
    return;
  }
  if (position == position_) return;
  position_ = position;
  MarkMoved();
}

void SceneObject::SetLocalRotation(const Quat& rotation) {
  if (rotation == rotation_) return;
  rotation_ = rotation;
  MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 scale) {
  if (scale == scale_) return;
  scale_ = scale;
  MarkMoved();
}

const Mat4& SceneObject::WorldMatrix() const {
  if (!moved_) return world_;
  const Vec3 position = LocalPosition();
  const glm::mat3 turn = glm::mat3_cast(rotation_);
  const Mat4 local(Vec4(turn[0] * scale_.x, 0), Vec4(turn[1] * scale_.y, 0), Vec4(turn[2] * scale_.z, 0),
                   Vec4(position, 1));
  world_ = parent_ ? parent_->WorldMatrix() * local : local;
  moved_ = false;
  return world_;
}

Vec3 SceneObject::Position() const {
  return Vec3(WorldMatrix()[3]);
}

void SceneObject::SetPosition(Vec3 world) {
  SetLocalPosition(parent_ ? parent_->ToLocal(world) : world);
}

Quat SceneObject::Rotation() const {
  return parent_ ? parent_->Rotation() * rotation_ : rotation_;
}

void SceneObject::SetRotation(const Quat& world) {
  SetLocalRotation(parent_ ? glm::inverse(parent_->Rotation()) * world : world);
}

Vec3 SceneObject::WorldScale() const {
  return parent_ ? parent_->WorldScale() * scale_ : scale_;
}

Vec3 SceneObject::ToWorld(Vec3 local) const {
  return Vec3(WorldMatrix() * Vec4(local, 1));
}

Vec3 SceneObject::ToLocal(Vec3 world) const {
  const Mat4& matrix = WorldMatrix();
  // Nothing lies inside of a collapsed object; its middle is as good as any point.
  if (glm::determinant(matrix) == 0) return Vec3(0);
  return Vec3(glm::inverse(matrix) * Vec4(world, 1));
}

bool SceneObject::IsCollapsed() const {
  for (const SceneObject* object = this; object; object = object->parent_)
    if (object->scale_.x == 0 || object->scale_.y == 0) return true;
  return false;
}

}  // namespace engine
