#pragma once

namespace engine {
class SceneObject;
}
namespace GameFrame {
class BaseEffect;
}

namespace Proj_Pvlo::UI {

// An effect that a screen or item shows: one at a time, and none once its owner has ended.
class ShownEffect {
 public:
  ShownEffect() = default;
  ShownEffect(const ShownEffect&) = delete;
  ~ShownEffect() { Close(); }

  // By its row in the table of effects, in the middle of the parent.
  void Show(int effectId, engine::SceneObject* parent);
  void Close();
  GameFrame::BaseEffect* Get() const;  // none when nothing is shown
  // It is on the screen, or never will be.
  bool IsReady() const;

 private:
  int handle_ = -1;
};

}  // namespace Proj_Pvlo::UI
