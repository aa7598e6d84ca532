#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

namespace engine {

// The loaded scenes and the calls that drive their objects. The frame loop calls the steps in its fixed
// order.
class Scenes {
 public:
  // `make` builds the scene's objects; replacing ends all objects that are not kept.
  static void Load(std::string_view name, const std::function<void()>& make, bool replace);
  static void Unload(std::string_view name);
  static const std::string& ActiveName();
  static int Count();

  // Roots of all scenes, in order of making.
  static const std::vector<SceneObject*>& Roots();

  // All rectangles follow the window's new size.
  static void ScreenChanged();

  static void StartNewComponents();
  static void FixedStep();
  static void Frame(float seconds);
  static void LateFrame();
  static void DestroyMarked();
  // At the program's end and between tests.
  static void Clear();

 private:
  static void EndObjectsOf(int scene);  // 0: of all scenes
};

}  // namespace engine
