/*
 * Turns attributes and computed geometry into calls on a Painter for things that stand in the
 * world. Load fills the public fields and Draw reads them afresh at each call, so code may change
 * them in between. A sprite is one image whose matrix, if it needs one of its own, is set just
 * before it is painted. A mesh keeps its own vertices and indices, which Load builds through
 * SetStrip and code may build through SetFloor or write itself.
 */
#include "engine/render/drawable.h"

#include <algorithm>
#include <array>

#include <glm/ext/matrix_transform.hpp>
#include <glm/gtc/quaternion.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"

namespace engine {
namespace {

constexpr std::array<std::string_view, 3> kLayers{"Default", "UIWindow", "Top"};
}  // namespace

int SortingLayerIndex(std::string_view layer) {
  const auto found = std::find(kLayers.begin(), kLayers.end(), layer);
  return found == kLayers.end() ? 0 : static_cast<int>(found - kLayers.begin());
}

std::string_view SortingLayerName(int index) {
  return kLayers[index < 0 || index >= static_cast<int>(kLayers.size()) ? 0 : index];
}

void Drawable::Load(const Attributes& attributes) {
  sortingLayer = attributes.Text("sortingLayer", sortingLayer);
  sortingOrder = attributes.Whole("order", sortingOrder);
  paint.tint = attributes.Colour("color", paint.tint);
  if (const auto alpha = attributes.Numbers("alpha"); alpha.size() == 1) paint.tint.a = alpha[0];
  paint.additive = attributes.Flag("additive", paint.additive);
}

const Mat4& Drawable::OnFloor() {
  static const Mat4 matrix(Vec4(1, 0, 0, 0), Vec4(0, 0, 1, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 0, 1));
  return matrix;
}

Mat4 Drawable::FacingCamera() const {
  const Camera* camera = Camera::Drawing();
  if (!camera) return Object()->WorldMatrix();
  const Mat4& world = Object()->WorldMatrix();
  // The columns' lengths are the object's scale. Its own rotation is dropped and the camera's put
  // in its place, while the position stays.
  const Vec3 scale(glm::length(Vec3(world[0])), glm::length(Vec3(world[1])), glm::length(Vec3(world[2])));
  return glm::scale(glm::translate(Mat4(1), Vec3(world[3])) * glm::mat4_cast(camera->Object()->Rotation()),
                    scale);
}

void SpriteRenderer::Load(const Attributes& attributes) {
  Drawable::Load(attributes);
  if (attributes.Has("sprite")) sprite = Sprites::Get(attributes.Text("sprite"));
  size = attributes.Pair("size", size);
  pivot = attributes.Pair("pivot", pivot);
  floor = attributes.Flag("floor", floor);
  billboard = attributes.Flag("billboard", billboard);
}

Box SpriteRenderer::LocalBounds() const {
  // With no size set, a sprite of 200 by 100 units is drawn 2 by 1; the pivot (0.5, 0.5) then puts
  // the corner of least x and y at (-1, -0.5).
  const Vec2 drawn = size != Vec2(0) || !sprite ? size : sprite->size / kPictureUnits;
  return {-pivot.x * drawn.x, -pivot.y * drawn.y, drawn.x, drawn.y};
}

void SpriteRenderer::Draw(Painter& painter) {
  if (!sprite) return;
  // A billboard wins over floor. With neither, the painter's matrix stays as the caller left it.
  if (billboard)
    painter.SetMatrix(FacingCamera());
  else if (floor)
    painter.SetMatrix(Object()->WorldMatrix() * OnFloor());
  painter.Image(*sprite, LocalBounds(), paint);
}

void MeshRenderer::Load(const Attributes& attributes) {
  Drawable::Load(attributes);
  if (attributes.Has("sprite")) sprite = Sprites::Get(attributes.Text("sprite"));
  const std::vector<float> at = attributes.Numbers("corners");
  if (at.size() != 12) return;
  const Vec3 corners[4] = {
      {at[0], at[1], at[2]}, {at[3], at[4], at[5]}, {at[6], at[7], at[8]}, {at[9], at[10], at[11]}};
  SetStrip(corners, attributes.Whole("repeat", 1), attributes.Pair("fade", {1, 1}));
}

void MeshRenderer::SetStrip(std::span<const Vec3, 4> corners, int repeat, Vec2 fade) {
  // Every repetition is a piece of its own, because a sprite is only a part of its texture; its ends keep
  // away from the sprite's edge, where the neighbours of an atlas shine in.
  constexpr float kEdge = 0.015f;
  const float edge = repeat > 1 ? kEdge : 0;
  // At least 1 keeps the division below sound; at most 4096 gives 16384 vertices, whose highest
  // index 16383 fits into 16 bits.
  repeat = std::clamp(repeat, 1, 4096);
  vertices.resize(static_cast<size_t>(repeat) * 4);
  indices.resize(static_cast<size_t>(repeat) * 6);
  for (int i = 0; i < repeat; ++i) {
    for (int corner = 0; corner < 4; ++corner) {
      // Corners run clockwise from the upper left. With two repetitions, the lower end of the
      // first lies at along 0.5, and a fade from 0 to 1 gives it alpha 0.5.
      const bool right = corner == 1 || corner == 2, low = corner > 1;
      const float along = static_cast<float>(i + low) / repeat;
      const Vec3 &top = corners[right ? 1 : 0], &bottom = corners[right ? 2 : 3];
      vertices[i * 4 + corner] = {top + (bottom - top) * along,
                                  {right ? 1.f : 0.f, low ? 1 - edge : edge},
                                  Color{1, 1, 1, fade.x + (fade.y - fade.x) * along}};
    }
    constexpr int kOrder[] = {0, 1, 2, 0, 2, 3};
    for (int k = 0; k < 6; ++k) indices[i * 6 + k] = static_cast<uint16_t>(i * 4 + kOrder[k]);
  }
}

void MeshRenderer::SetFloor(float x, float width, float near, float far, int repeat, Vec2 fade) {
  const float left = x - width / 2, right = x + width / 2;
  // The far edge is the strip's upper end, so fade.x applies there.
  const Vec3 corners[4] = {{left, 0, far}, {right, 0, far}, {right, 0, near}, {left, 0, near}};
  SetStrip(corners, repeat, fade);
}

void MeshRenderer::Draw(Painter& painter) {
  painter.Triangles(sprite ? *sprite : *Sprites::White(), vertices, indices, paint);
}

void MeshRenderer::Bounds(Vec3& low, Vec3& high) const {
  // Starts from a real vertex, since starting from zero would draw the origin into the bounds.
  // Without vertices both ends are zero.
  low = high = vertices.empty() ? Vec3(0) : vertices[0].position;
  for (const Vertex& v : vertices) low = glm::min(low, v.position), high = glm::max(high, v.position);
}

}  // namespace engine
