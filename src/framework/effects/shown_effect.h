#pragma once

#include <cstdint>

namespace engine {
class SceneObject;
}

namespace GameFrame {

class BaseEffect;
enum class UiEffect : int32_t;  // rows of the table of effects; the game names its own

// An effect that somebody shows for a while: one at a time, and none once its owner has ended.
class ShownEffect {
 public:
  ShownEffect() = default;
  ShownEffect(const ShownEffect&) = delete;
  ~ShownEffect() { Close(); }

  // In the middle of the parent.
  void Show(UiEffect id, engine::SceneObject* parent);
  void Close();
  BaseEffect* Get() const;  // none when nothing is shown
  // It is on the screen, or never will be.
  bool IsReady() const;

 private:
  int32_t handle_ = -1;
};

}  // namespace GameFrame
