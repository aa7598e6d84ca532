#include "framework/ui/ui_utils.h"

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
  auto* group = target->GetOrAdd<engine::CanvasGroup>();
  const float from = anim == EUIAnim::FadeIn ? 0 : group->alpha, to = anim == EUIAnim::FadeIn ? 1 : 0;
  group->alpha = from;
  engine::Animate(group, seconds, [group, from, to](float t) { group->alpha = from + (to - from) * t; });
}

}  // namespace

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
