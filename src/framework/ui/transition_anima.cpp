/*
 * Fades one black image, made on first use, over the whole scene. Hide takes its alpha to 1 and
 * Show back to 0, both through PlayFade. There state_ holds the latest request, and running fades
 * compare themselves with it to learn whether they may still touch the image.
 */
#include "framework/ui/transition_anima.h"

#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace GameFrame {

namespace {

constexpr float kSeconds = 0.5f;
constexpr int kOrder = 9999;

}  // namespace

TransitionAnima& TransitionAnima::I() {
  static engine::Handle<TransitionAnima> instance;
  if (instance) return *instance;
  auto* view = engine::SceneObject::Create("TransitionAnimaView");
  view->KeepAcrossScenes();
  view->AddRect()->Stretch();
  auto* canvas = view->Add<engine::Canvas>();
  canvas->overrideSorting = true;
  canvas->sortingLayer = "Top";
  canvas->sortingOrder = kOrder;
  auto* image = view->Add<engine::Image>();
  image->SetColor({0, 0, 0, 0});
  image->SetEnabled(false);
  instance = view->Add<TransitionAnima>();
  return *instance;
}

void TransitionAnima::Hide(Callback callback) {
  PlayFade(TransitionAnimaType::Hide, std::move(callback));
}
void TransitionAnima::Show(Callback callback) {
  PlayFade(TransitionAnimaType::Show, std::move(callback));
}

void TransitionAnima::PlayFade(TransitionAnimaType state, Callback callback) {
  // The state changes when a fade starts, so a second call for the same one calls back at once,
  // even while that fade is still running. The first Show does fade, from black, as state_ is None
  // until then.
  if (std::exchange(state_, state) == state) {
    if (callback) callback();
    return;
  }
  auto* image = Object()->Get<engine::Image>();
  const bool uncovers = state == TransitionAnimaType::Show;
  image->SetEnabled(true);
  image->SetAlpha(uncovers ? 1 : 0);
  // A fade that another one overtakes still ends with its callback.
  const auto fade = [this, image, state, uncovers](float t) {
    if (state_ == state) image->SetAlpha(uncovers ? 1 - t : t);
  };
  engine::Animate(this, kSeconds, fade)
      .SetRealTime()
      .OnDone([this, image, uncovers, callback = std::move(callback)] {
        // If a Hide has begun in the meantime, the image must stay enabled for it.
        if (state_ == TransitionAnimaType::Show && uncovers) image->SetEnabled(false);
        if (callback) callback();
      });
}

}  // namespace GameFrame
