/*
 * Computes what a camera sees from its object's place and rotation and the current screen size,
 * and converts between world and screen. ViewProjection serves drawing and WorldToScreen;
 * ScreenRay goes the other way without inverting the matrix, so a change to the projection has to
 * be made in both.
 */
#include <algorithm>
#include <cmath>

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

#include "engine/render/drawable.h"
#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"

namespace engine {

void Camera::Load(const Attributes& attributes) {
  orthographic = attributes.Flag("orthographic", orthographic);
  orthographicSize = attributes.Number("size", orthographicSize);
  fitWidth = attributes.Number("fitWidth", fitWidth);
  fieldOfView = attributes.Number("fov", fieldOfView);
  nearPlane = attributes.Number("near", nearPlane);
  farPlane = attributes.Number("far", farPlane);
  depth = attributes.Whole("depth", depth);
  if (attributes.Has("layers")) layers = attributes.Words("layers");
  clear = attributes.Colour("clear", clear);
}

float Camera::HalfHeight() const {
  const Vec2 screen = Screen::Size();
  // The larger height wins, so fitWidth stays visible on narrow screens: size 5 and fitWidth 12 on
  // 1000 by 2000 give 12, and half the width is then 6.
  return std::max(orthographicSize, fitWidth / 2 * screen.y / screen.x);
}

Mat4 Camera::ViewProjection() const {
  const Vec2 screen = Screen::Size();
  const float aspect = screen.x / screen.y, half = HalfHeight();
  // Scale on the way up must not stretch what is seen.
  const Mat4 view =
      glm::mat4_cast(glm::conjugate(Object()->Rotation())) * glm::translate(Mat4(1), -Object()->Position());
  if (orthographic)
    return glm::orthoLH_NO(-half * aspect, half * aspect, -half, half, nearPlane, farPlane) * view;
  return glm::perspectiveLH_NO(glm::radians(fieldOfView), aspect, nearPlane, farPlane) * view;
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  const Vec4 clip = ViewProjection() * Vec4(world, 1);
  const Vec3 along = Object()->Rotation() * Vec3(0, 0, 1);
  const float w = clip.w == 0 ? 1e-6f : clip.w;
  // The third value is the distance along the view direction. It is negative behind the camera,
  // where x and y of a perspective view come out mirrored.
  return Vec3((Vec2(clip) / w * 0.5f + 0.5f) * Screen::Size(), glm::dot(world - Object()->Position(), along));
}

Camera::Ray Camera::ScreenRay(Vec2 screen) const {
  const Vec2 size = Screen::Size();
  // In units of half the height: on a 200 by 100 screen, the point (200, 50) becomes (2, 0).
  const Vec2 at = (screen / size * 2.f - 1.f) * Vec2(size.x / size.y, 1);
  const Quat turn = Object()->Rotation();
  const Vec3 eye = Object()->Position();
  if (orthographic) return {eye + turn * Vec3(at * HalfHeight(), nearPlane), turn * Vec3(0, 0, 1)};
  const float reach = std::tan(glm::radians(fieldOfView) / 2);
  return {eye, turn * glm::normalize(Vec3(at * reach, 1))};
}

}  // namespace engine
