#include "game/play/level/scene/key_row.h"

#include <algorithm>
#include <utility>

#include "engine/ui/world_text.h"

namespace Proj_Pvlo::Level {

void KeyRow::Add(const engine::SceneObject& key, engine::SceneObject* light, std::string_view letter) {
  std::vector<engine::Drawable*> drawn;
  if (light) light->CollectBelow(drawn, true);
  std::vector<Lamp>& lamps = lights_.emplace_back();
  for (engine::Drawable* drawable : drawn) {
    lamps.push_back({drawable, drawable->paint.tint.a});
    drawable->paint.tint.a = 0;
  }
  engine::WorldText* const label = key.GetBelow<engine::WorldText>(true);
  if (!label) return;
  label->SetText(letter);
  letters_.emplace_back(label);
}

void KeyRow::RunLight() {
  constexpr float kRise = 0.08f, kFall = 0.45f;
  const float all = kStepSeconds * static_cast<float>(lights_.size()) + kRise + kFall;
  run_.Kill();
  run_ = engine::Animate(
      this, all,
      [this, all](float share) {
        float at = share * all;
        for (const auto& lamps : lights_) {
          const float shine = std::clamp(std::min(at / kRise, 1 - (at - kRise) / kFall), 0.f, 1.f);
          for (const Lamp& lamp : lamps)
            if (lamp.drawable) lamp.drawable->paint.tint.a = lamp.alpha * shine;
          at -= kStepSeconds;
        }
      },
      engine::Ease::Linear);
}

void KeyRow::HideLetters() {
  constexpr float kSeconds = 0.6f;
  if (letters_.empty()) return;
  const float alpha = letters_.front() ? letters_.front()->paint.tint.a : 0;
  fade_ = engine::AnimateValue<float>(this, alpha, 0, kSeconds,
                                      [letters = std::exchange(letters_, {})](float value) {
                                        for (const auto& letter : letters)
                                          if (letter) letter->paint.tint.a = value;
                                      });
}

}  // namespace Proj_Pvlo::Level
