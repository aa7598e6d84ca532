/*
 * Hiding takes effect at once; showing activates the object first, then lets a tween raise its
 * group's alpha from 0 to 1.
 */
#include "framework/ui/item_ui_anima.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace GameFrame {

void ItemUIAnima::SetVisible(bool visible) {
  constexpr float kSeconds = 0.3f;
  fade_.Kill();
  auto* const group = Object()->Get<engine::CanvasGroup>();
  Object()->SetActive(visible);
  if (!group || !visible) return;
  group->alpha = 0;
  fade_ = engine::AnimateValue<float>(group, 0, 1, kSeconds, [group](float alpha) { group->alpha = alpha; });
}

}  // namespace GameFrame
