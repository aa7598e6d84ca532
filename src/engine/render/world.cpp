/*
 * Draws the scene once for each live camera, from the lowest depth up. One walk over the active
 * objects gathers the drawables, which are sorted once and then shared by all cameras; each camera
 * leaves out the layers it doesn't list. Cameras enter and leave the live list as they are enabled
 * and disabled.
 */
#include "engine/render/world.h"

#include <algorithm>
#include <vector>

#include "engine/render/batch_painter.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {

struct Entry {
  Drawable* drawable;
  int layer, order;
};

const Camera* drawing = nullptr;

// What has a rectangle is drawn by its canvas.
void Collect(SceneObject* object, std::vector<Entry>& drawables) {
  // An inactive object hides its whole subtree, while one with a rectangle only skips its own
  // drawables: its children are still visited.
  if (!object->ActiveSelf()) return;
  if (object->Has(Component::Role::Drawable) && !object->Rect())
    for (const auto& component : object->Components()) {
      if (component->GetRole() != Component::Role::Drawable || !component->Enabled()) continue;
      auto* drawable = static_cast<Drawable*>(component.get());
      drawables.push_back({drawable, SortingLayerIndex(drawable->sortingLayer), drawable->sortingOrder});
    }
  for (const auto& child : object->Children()) Collect(child.get(), drawables);
}

// A camera that lists no layers sees all of them.
bool Sees(const Camera& camera, const SceneObject& object) {
  return camera.layers.empty() ||
         std::find(camera.layers.begin(), camera.layers.end(), object.Layer()) != camera.layers.end();
}

}  // namespace

const Camera* Camera::Drawing() {
  return drawing;
}
std::vector<Camera*>& Camera::Live() {
  // Never freed, so cameras disabled while the program exits still find the list.
  static auto& cameras = *new std::vector<Camera*>;
  return cameras;
}
void Camera::OnEnable() {
  Live().push_back(this);
}
void Camera::OnDisable() {
  std::erase(Live(), this);
}

void World::Draw(BatchPainter& painter) {
  static std::vector<Entry> drawables;
  drawables.clear();
  std::vector<Camera*>& cameras = Camera::Live();
  if (!cameras.empty())
    for (SceneObject* root : Scenes::Roots()) Collect(root, drawables);
  std::stable_sort(cameras.begin(), cameras.end(),
                   [](const Camera* a, const Camera* b) { return a->depth < b->depth; });
  // Stable, so equal entries keep the order of the walk, parents before children. Layer 1 with
  // order 5 comes before layer 2 with order 0.
  std::stable_sort(drawables.begin(), drawables.end(), [](const Entry& a, const Entry& b) {
    return a.layer != b.layer ? a.layer < b.layer : a.order < b.order;
  });
  if (!cameras.empty()) painter.SetBackground(cameras[0]->clear);
  for (const Camera* camera : cameras) {
    drawing = camera;
    painter.SetCamera(camera->ViewProjection());
    for (const Entry& entry : drawables) {
      SceneObject* object = entry.drawable->Object();
      if (!Sees(*camera, *object) || object->IsCollapsed()) continue;
      painter.SetMatrix(object->WorldMatrix());
      entry.drawable->Draw(painter);
    }
  }
  drawing = nullptr;
}

}  // namespace engine
