#include "framework/ui/ui_utils.h"

#include <algorithm>

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"

namespace GameFrame {

namespace {

void Scale(engine::SceneObject* target, EUIAnim anim, float seconds) {
  const engine::Vec3 present = target->LocalScale();
  const bool grows = anim == EUIAnim::ScaleIn;
  if (grows) target->SetLocalScale(0);
  engine::Animate(
      target, seconds,
      [target, present, grows](float t) { target->SetLocalScale(present * (grows ? t : 1 - t)); },
      grows ? engine::Ease::OutBack : engine::Ease::InBack);
}

// As a whole: what its pictures and texts look like meanwhile is their own affair. What leaves while it still
// appears goes on from there.
void Fade(engine::SceneObject* target, EUIAnim anim, float seconds) {
  const float from = anim == EUIAnim::FadeIn ? 0 : UIUtils::Shown(target),
              to = anim == EUIAnim::FadeIn ? 1 : 0;
  UIUtils::SetShown(target, from);
  engine::Animate(target, seconds,
                  [target, from, to](float t) { UIUtils::SetShown(target, from + (to - from) * t); });
}

constexpr float kHallShare = 0.35f;  // of the way, in which only the hall behind a window changes

engine::CanvasGroup* HallOf(const engine::SceneObject* window) {
  for (const auto& child : window->Children())
    if (auto* group = child->Get<engine::CanvasGroup>(); group && group->standsAlone) return group;
  return nullptr;
}

}  // namespace

float UIUtils::Shown(const engine::SceneObject* target) {
  const auto* group = target->Get<engine::CanvasGroup>();
  const float alpha = group ? group->alpha : 1;
  const auto* hall = HallOf(target);
  return !hall ? alpha : alpha > 0 ? kHallShare + (1 - kHallShare) * alpha : kHallShare * hall->alpha;
}

void UIUtils::SetShown(engine::SceneObject* target, float shown) {
  auto* group = target->GetOrAdd<engine::CanvasGroup>();
  auto* hall = HallOf(target);
  if (hall) hall->alpha = std::min(shown / kHallShare, 1.0f);
  group->alpha = hall ? std::max((shown - kHallShare) / (1 - kHallShare), 0.0f) : shown;
}

engine::Routine UIUtils::ObjectAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim, float seconds) {
  if (!target) co_return;
  if (anim == EUIAnim::ScaleIn || anim == EUIAnim::ScaleOut)
    Scale(target.Get(), anim, seconds);
  else if (anim == EUIAnim::FadeIn || anim == EUIAnim::FadeOut)
    Fade(target.Get(), anim, seconds);
  else
    co_return;
  co_await engine::Seconds(seconds);
}

}  // namespace GameFrame
