#include "framework/ui/ui_utils.h"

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

}  // namespace

engine::Tween UIUtils::Fade(engine::SceneObject* target, bool appears, float seconds) {
  auto* group = target->GetOrAdd<engine::CanvasGroup>();
  if (appears) group->alpha = 0;
  return engine::AnimateValue<float>(group, group->alpha, appears ? 1 : 0, seconds,
                                     [group](float alpha) { group->alpha = alpha; });
}

engine::Routine UIUtils::ObjectAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim, float seconds) {
  if (!target) co_return;
  if (anim == EUIAnim::ScaleIn || anim == EUIAnim::ScaleOut)
    Scale(target.Get(), anim, seconds);
  else if (anim == EUIAnim::FadeIn || anim == EUIAnim::FadeOut)
    Fade(target.Get(), anim == EUIAnim::FadeIn, seconds);
  else
    co_return;
  co_await engine::Seconds(seconds);
}

}  // namespace GameFrame
