#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// The bookkeeping of objects and components from waking to the end of their memory; used by the scene classes
// only. Nothing is freed before the frame's end, so that everything may end inside its own callbacks.
class Lifetime {
 public:
  // While one exists, new components sleep; they wake in order of making when the outermost goes.
  class Building {
   public:
    Building();
    ~Building();
    Building(const Building&) = delete;
  };

  static std::vector<SceneObject*>& Roots();
  static int& RunningScene();

  static void Added(Component* component);
  // Calls OnEnable or OnDisable when its state changed.
  static void Update(Component* component);
  static void Update(const std::vector<Component*>& components);
  static void End(Component* component);  // disabled, and handles read as none
  static void Bury(std::unique_ptr<Component> component);
  static void Bury(std::unique_ptr<SceneObject> object);

  static void EndTree(SceneObject* object);
  static void MarkForRemoval(SceneObject* object);
  static void RemoveNow(SceneObject* object);

  static void StartNew();
  static void Step(Component::Step step, float seconds);
  static void RemoveMarked();

 private:
  static void Wake(Component* component);
  static void SayDestroyed(SceneObject* object);
  static void SayDestroyed(Component* component);
};

}  // namespace engine
