/*
 * Fades a line of text in and out once, then destroys its object.
 */
#include "game/ui/device/device_notes.h"

#include <algorithm>
#include <utility>

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"

namespace Proj_Pvlo {

DeviceToastUI::DeviceToastUI(std::string text, float seconds) : text_(std::move(text)), seconds_(seconds) {}

void DeviceToastUI::Awake() {
  constexpr float kFadeSeconds = 0.2f;
  textToast->SetText(text_);
  auto* group = gameObject()->GetOrAdd<engine::CanvasGroup>();
  group->blocksTouches = false;
  group->alpha = 0;
  const auto show = [group, seconds = seconds_](float t) {
    // Seconds to the nearer end. Of 2 seconds, t = 0.05 is 0.1 from the start, so alpha is 0.5. A
    // toast shorter than 0.4 seconds never gets fully opaque.
    const float fromEnd = std::min(t, 1 - t) * seconds;
    group->alpha = std::min(fromEnd / kFadeSeconds, 1.f);
  };
  engine::Animate(gameObject(), seconds_, show, engine::Ease::Linear).SetRealTime().OnDone([this] {
    engine::SceneObject::Destroy(gameObject());
  });
}

}  // namespace Proj_Pvlo
