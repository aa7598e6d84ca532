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

// As a whole: what its pictures and texts look like meanwhile is their own affair.
void Fade(engine::SceneObject* target, EUIAnim anim, float seconds) {
  const bool appears = anim == EUIAnim::FadeIn;
  auto* group = target->GetOrAdd<engine::CanvasGroup>();
  group->alpha = appears ? 0 : 1;
  engine::Animate(group, seconds, [group, appears](float t) { group->alpha = appears ? t : 1 - t; });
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
