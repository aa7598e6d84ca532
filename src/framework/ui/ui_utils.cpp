/*
 * Fades and scales interface objects. One number from 0 to 1 says how much of a window is shown;
 * SetShown spreads it over the hall and the window's own group, and Shown works it out again from
 * their alphas, so a fade can start from any state.
 */
#include "framework/ui/ui_utils.h"

#include <algorithm>

#include "engine/ui/canvas.h"

namespace GameFrame {

namespace {

void Scale(engine::SceneObject* target, EUIAnim anim, float seconds) {
  // The size is read before it is set to 0, since both directions multiply it: growing by t,
  // shrinking by 1 - t.
  const engine::Vec3 present = target->LocalScale();
  const bool grows = anim == EUIAnim::ScaleIn;
  if (grows) target->SetLocalScale(0);
  engine::Animate(
      target, seconds,
      [target, present, grows](float t) { target->SetLocalScale(present * (grows ? t : 1 - t)); },
      grows ? engine::Ease::OutBack : engine::Ease::InBack);
}

constexpr float kHallShare = 0.35f;  // of the way, in which only the hall behind a window changes

// Looks among the direct children and goes deeper only through a single child. Null means that the
// window fades as one.
engine::CanvasGroup* HallOf(const engine::SceneObject* window) {
  const auto& parts = window->Children();
  for (const auto& part : parts)
    if (auto* group = part->Get<engine::CanvasGroup>(); group && group->standsAlone) return group;
  return parts.size() == 1 ? HallOf(parts.front().get()) : nullptr;  // some hold all their parts in one
}

// The reverse of SetShown: a group alpha of 0.5 gives 0.35 + 0.65 * 0.5 = 0.675. While the group
// is still at 0, the hall's alpha decides.
float Shown(const engine::SceneObject* target) {
  const auto* group = target->Get<engine::CanvasGroup>();
  const float alpha = group ? group->alpha : 1;
  const auto* hall = HallOf(target);
  return !hall ? alpha : alpha > 0 ? kHallShare + (1 - kHallShare) * alpha : kHallShare * hall->alpha;
}

void SetShown(engine::SceneObject* target, float shown) {
  auto* group = target->GetOrAdd<engine::CanvasGroup>();
  auto* hall = HallOf(target);
  // At 0.175 the hall is at 0.5 and the group at 0; from 0.35 on the hall is full and the group
  // rises.
  if (hall) hall->alpha = std::min(shown / kHallShare, 1.0f);
  group->alpha = hall ? std::max((shown - kHallShare) / (1 - kHallShare), 0.0f) : shown;
}

}  // namespace

engine::Tween UIUtils::Fade(engine::SceneObject* target, bool appears, float seconds) {
  if (appears) SetShown(target, 0);
  return FadeOn(target, appears, seconds);
}

engine::Tween UIUtils::FadeOn(engine::SceneObject* target, bool appears, float seconds) {
  const auto step = [target](float shown) { SetShown(target, shown); };
  // Starts from the present state but takes the full time, even if half the way is already done.
  return engine::AnimateValue<float>(target, Shown(target), appears ? 1 : 0, seconds, step);
}

engine::Routine UIUtils::ObjectAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim, float seconds) {
  if (!target) co_return;
  if (anim == EUIAnim::ScaleIn || anim == EUIAnim::ScaleOut)
    Scale(target.Get(), anim, seconds);
  else if (anim == EUIAnim::FadeIn || anim == EUIAnim::FadeOut)
    Fade(target.Get(), anim == EUIAnim::FadeIn, seconds);
  else
    co_return;
  // Waits for the time, not for the tween, so it also ends if the target is destroyed meanwhile.
  // Other kinds of animation have returned above without waiting.
  co_await engine::Seconds(seconds);
}

}  // namespace GameFrame
