#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/render/painter.h"
#include "engine/scene/component.h"

namespace engine {

// Names of sorting layers, back to front: "Default", "UIWindow", "Top".
int SortingLayerIndex(std::string_view layer);
std::string_view SortingLayerName(int index);  // the first for an unknown one

// Something of the world that a camera sees: meshes, sprites, particles, texts outside of canvases.
// Attributes: sortingLayer, order, color, additive.
class Drawable : public Component {
 public:
  Drawable() { role_ = Role::Drawable; }
  virtual void Draw(Painter& painter) = 0;
  virtual Box LocalBounds() const { return {}; }

  void Load(const Attributes& attributes) override;
  std::string sortingLayer = "Default";
  int sortingOrder = 0;  // equal ones: as they stand in the tree
  Paint paint;

 protected:
  static constexpr float kPictureUnits = 100;  // units of a picture that make one of the world
  // The object's place and size, turned towards the camera that draws.
  Mat4 FacingCamera() const;
  // Lays what is drawn in x and y onto the floor, x and z.
  static const Mat4& OnFloor();
};

// A flat picture. Attributes: sprite, size="w h", pivot="x y", floor="true" (lies in x and z),
// billboard="true".
class SpriteRenderer : public ComponentOf<SpriteRenderer, Drawable> {
 public:
  SpriteRef sprite;
  Vec2 size{0, 0};  // 0: the sprite's own size ÷ 100
  Vec2 pivot{0.5f, 0.5f};
  bool floor = false, billboard = false;
  void Load(const Attributes& attributes) override;
  void Draw(Painter& painter) override;
  Box LocalBounds() const override;
};

// Triangles whose vertices code may write. Each copy has its own.
class MeshRenderer : public ComponentOf<MeshRenderer, Drawable> {
 public:
  SpriteRef sprite;
  std::vector<Vertex> vertices;
  std::vector<uint16_t> indices;
  // corners="x y z …" (four), sprite, repeat, fade="far near", or the vertices as code writes them.
  void Load(const Attributes& attributes) override;
  void Draw(Painter& painter) override;
  // A flat strip by its corners: where the picture's upper left, upper right, lower right and lower left go.
  // The picture repeats downwards, and its alpha fades from the upper end to the lower one.
  void SetStrip(std::span<const Vec3, 4> corners, int repeat = 1, Vec2 fade = {1, 1});
  // The same on the floor, from z `near` to `far`, round the middle x.
  void SetFloor(float x, float width, float near, float far, int repeat = 1, Vec2 fade = {1, 1});
  void Bounds(Vec3& low, Vec3& high) const;  // local
};

// Attributes: orthographic, size, fitWidth, fov, near, far, depth, layers="Default …" (none: all),
// clear="RRGGBB".
class Camera : public ComponentOf<Camera> {
 public:
  bool orthographic = false;
  float orthographicSize = 5;  // half the height
  float fitWidth = 0;  // orthographic: so much of the world's width always fits; narrow screens see higher
  float fieldOfView = 60;  // vertical, degrees
  float nearPlane = 0.1f, farPlane = 200;
  int depth = 0;  // higher ones draw later
  std::vector<std::string> layers;
  Color clear{0, 0, 0, 1};  // the camera of least depth clears the picture
  void Load(const Attributes& attributes) override;
  void OnEnable() override;
  void OnDisable() override;

  Mat4 ViewProjection() const;
  static std::vector<Camera*>& Live();
  // The one that draws at the moment; none while canvases are drawn.
  static const Camera* Drawing();
  // Screen points in pixels, origin at the lower left; z = distance along the view.
  Vec3 WorldToScreen(Vec3 world) const;
  struct Ray {
    Vec3 origin, direction;
  };
  Ray ScreenRay(Vec2 screen) const;

 private:
  float HalfHeight() const;
};

}  // namespace engine
