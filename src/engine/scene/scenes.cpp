/*
 * Keeps the list of loaded scenes and passes stepping on to Lifetime, which holds the roots and
 * the id of the running scene. Loading makes the new id the running one while `make` builds the
 * objects; unloading ends the roots that carry the scene's id. Roots with scene id 0 outlive both,
 * and only Clear ends them too.
 */
#include "engine/scene/scenes.h"

#include <algorithm>

#include "engine/base/reset.h"
#include "engine/scene/lifetime.h"

namespace engine {
namespace {

struct Loaded {
  int id;
  std::string name;
};
std::vector<Loaded> loaded;
int lastId = 1;  // objects made before any scene belong to scene 1

const OnReset reset(ResetStep::Running, &Scenes::Clear);

}  // namespace

// Goes through a copy, because DestroyNow takes roots out of the tree during the loop. The
// pointers stay good until the frame's end, and a root that is gone before its turn is skipped.
void Scenes::EndObjectsOf(int scene) {
  const std::vector<SceneObject*> roots = Roots();
  for (SceneObject* root : roots)
    if (!root->gone_ && (scene ? root->scene_ == scene : root->scene_ != 0)) SceneObject::DestroyNow(root);
}

void Scenes::Load(std::string_view name, const std::function<void()>& make, bool replace) {
  if (replace) {
    EndObjectsOf(0);
    loaded.clear();
  }
  // The first scene gets id 2, as 1 stands for objects made before any scene.
  loaded.push_back({++lastId, std::string(name)});
  const int before = Lifetime::RunningScene();
  Lifetime::RunningScene() = lastId;
  make();
  // A scene that joins others leaves new objects to the one that runs.
  if (!replace && loaded.size() > 1) Lifetime::RunningScene() = before;
}

void Scenes::Unload(std::string_view name) {
  auto scene =
      std::find_if(loaded.begin(), loaded.end(), [&](const Loaded& one) { return one.name == name; });
  if (scene == loaded.end()) return;
  const int id = scene->id;
  // The id is copied first, since erasing ends the iterator.
  loaded.erase(scene);
  EndObjectsOf(id);
  // The oldest scene still loaded takes over, or id 1 when none is left.
  if (Lifetime::RunningScene() == id) Lifetime::RunningScene() = loaded.empty() ? 1 : loaded.front().id;
}

const std::string& Scenes::ActiveName() {
  static const std::string none;
  for (const Loaded& scene : loaded)
    if (scene.id == Lifetime::RunningScene()) return scene.name;
  return none;
}

int Scenes::Count() {
  return static_cast<int>(loaded.size());
}

const std::vector<SceneObject*>& Scenes::Roots() {
  return Lifetime::Roots();
}

void Scenes::ScreenChanged() {
  for (SceneObject* root : Roots()) root->MarkResized();
}

void Scenes::StartNewComponents() {
  Lifetime::StartNew();
}
void Scenes::FixedStep() {
  Lifetime::Step(Component::kFixed, 0);
}
void Scenes::Frame(float seconds) {
  Lifetime::Step(Component::kFrame, seconds);
}
void Scenes::LateFrame() {
  Lifetime::Step(Component::kLate, 0);
}
void Scenes::DestroyMarked() {
  Lifetime::RemoveMarked();
}

void Scenes::Clear() {
  while (!Roots().empty()) SceneObject::DestroyNow(Roots().back());
  Lifetime::RemoveMarked();
  loaded.clear();
  Lifetime::RunningScene() = 1;
}

}  // namespace engine
