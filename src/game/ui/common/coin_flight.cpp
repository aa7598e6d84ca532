/*
 * Sends five copies of an item's picture to the purse in the bar, each starting 0.05 seconds after
 * the one before. FlyToPurse finds both ends and makes the coins; Fly moves a coin and destroys it
 * on arrival.
 */
#include "game/ui/common/coin_flight.h"

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/graphic.h"
#include "game/config/shared/screens.h"
#include "game/ui/common/top_user_info_ui.h"

namespace Proj_Pvlo::UI {

namespace {

using engine::SceneObject;
using engine::Vec3;

constexpr int kCoins = 5;
constexpr float kSize = 64, kSeconds = 0.5f, kApart = 0.05f;

void Fly(SceneObject* coin, Vec3 from, Vec3 to, float delay) {
  const Vec3 over = (from + to) * 0.5f + Vec3(from.x < to.x ? -160 : 160, 0, 0);  // the arc bends towards it
  coin->SetPosition(from);
  engine::Animate(
      coin, kSeconds,
      [=](float t) {
        const float rest = 1 - t;
        // A quadratic Bézier curve with `over` as its control point. At t = 0.5 the weights are
        // 0.25, 0.5 and 0.25, so the coin is 80 units beside the straight line.
        coin->SetPosition(from * (rest * rest) + over * (2 * rest * t) + to * (t * t));
      },
      engine::Ease::InOutQuad)
      .SetDelay(delay)
      .OnDone([coin] { SceneObject::Destroy(coin); });
}

}  // namespace

void FlyToPurse(int itemId, const SceneObject* icon) {
  const auto* const bar = Screens::Get<Top_UserInfoUI>();
  const SceneObject* const purse = bar && bar->IsVisible() ? bar->PurseOf(itemId) : nullptr;
  const auto* const picture = icon ? icon->Get<engine::Image>() : nullptr;
  if (!purse || !picture) return;
  for (int i = 0; i < kCoins; ++i) {
    SceneObject* const coin = SceneObject::Create("coin", bar->gameObject()->Parent());  // over all pop-ups
    coin->Rect()->SetSize({kSize, kSize});
    auto* const image = coin->Add<engine::Image>();
    image->sprite = picture->sprite;
    image->takesTouches = false;
    // Both positions are read once, here. The last coin starts after 0.2 seconds and lands after
    // 0.7.
    Fly(coin, icon->Position(), purse->Position(), kApart * static_cast<float>(i));
  }
}

}  // namespace Proj_Pvlo::UI
