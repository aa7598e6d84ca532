/*
 * Brings one effect from its template to the screen and takes it away again. Start runs Live,
 * which loads the template, waits until OnLoaded has put it in place, calls Play and then ends the
 * effect after its life time. Live needs a shared pointer to the effect, so one must own it before
 * Start. While the template loads, the setters only store their values and OnLoaded applies them;
 * later they act at once.
 */
#include "framework/effects/base_effect.h"

#include <utility>
#include <vector>

#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"
#include "resources/loading/assetbundle_module.h"

namespace GameFrame {

using engine::SceneObject;
using engine::Vec3;

namespace {

int32_t lastUid = 0;

const char* FolderOf(int32_t type) {
  switch (static_cast<EffectType>(type)) {
    case EffectType::Normal:
      return "UI/";
    case EffectType::Fly:
      return "Fly/";
    case EffectType::Line:
      return "Line/";
    case EffectType::Scene:
      return "Scene/";
  }
  // A type that is none of these gives no folder: res "Glow" is then sought at "Effect/Glow",
  // where a flying one has "Effect/Fly/Glow".
  return "";
}

}  // namespace

// hasParent_ remembers that a parent was given, as an empty parent_ alone could also mean that
// there never was one.
BaseEffect::BaseEffect(const EffectData& config, Vec3 position, Vec3 rotation, SceneObject* parent)
    : UID(++lastUid),
      Config(config),
      parent_(parent),
      hasParent_(parent != nullptr),
      position_(position),
      rotation_(rotation) {}

void BaseEffect::Start() {
  engine::StartRoutine(nullptr, Live(shared_from_this()));
}

std::string BaseEffect::Path() const {
  return std::string("Effect/") + FolderOf(Config.type) + Config.res;
}

engine::Routine BaseEffect::Live(std::shared_ptr<BaseEffect> self) {
  GameFrameEntry::GetModule<AssetbundleModule>()->SynLoadPrefab(
      self->Path(), [self](const AssetbundleModule::ObjectRef& object) { self->OnLoaded(object.Get()); });
  // The load may have called back already, and then there is nothing to wait for. A stop ends the
  // wait too.
  if (!self->isLoaded_ && !self->isDisposed_) co_await self->Await();
  if (!self->gameObject) {
    self->End();
    co_return;
  }
  self->Play();
  const double seconds = self->LifeSeconds();
  // It then stays until it is stopped or, as in FlyEffect, until something that Play began calls
  // End.
  if (seconds <= 0) co_return;
  const std::function<bool()> isOver = engine::Seconds(static_cast<float>(seconds)).ready;
  // Asks for the stop as well as the time, so that a stopped effect is let go early and not held
  // until its seconds are over.
  const std::function<bool()> ended = [self, isOver] { return self->isDisposed_ || isOver(); };
  co_await engine::Until(ended);
  if (!self->isDisposed_) self->End();
}

void BaseEffect::OnLoaded(SceneObject* object) {
  // Set even when no object came, or Live and all who await the effect would wait for ever.
  isLoaded_ = true;
  // Without its parent it would stay on the screen for ever.
  if (isDisposed_ || (hasParent_ && !parent_)) return SceneObject::Destroy(object);
  if (!object) return;
  gameObject = object;
  object->SetParent(parent_.Get());
  // Read before Place moves the object, since Place adds position_ to it: a template at (0, 40)
  // with position (10, 5) ends up at (10, 45).
  if (object->Rect()) home_ = Vec3(object->Rect()->AnchoredPosition(), 0);
  object->SetLocalEuler(rotation_);
  Place();
  ApplyOrder();
  object->SetActive(isActive_);
}

void BaseEffect::Place() {
  if (worldPosition_)
    gameObject->SetPosition(*worldPosition_);
  else if (engine::RectTransform* rect = gameObject->Rect())
    rect->SetAnchoredPosition(home_ + position_);
  else
    gameObject->SetLocalPosition(position_);
}

// The wait shares ownership, so the effect outlasts it even if the module lets go meanwhile.
engine::Wait BaseEffect::Await() {
  return engine::Wait([self = shared_from_this()] { return self->isLoaded_ || self->isDisposed_; });
}

// onComplete may drop the module's pointer to this effect. Live and the tween of FlyEffect, which
// call this, hold one of their own, so the object outlives the call.
void BaseEffect::End() {
  Dispose();
  if (onComplete) onComplete(*this);
}

// The mark also serves a template still on its way: OnLoaded sees it and destroys the object on
// arrival.
void BaseEffect::Dispose() {
  isDisposed_ = true;
  SceneObject::Destroy(gameObject.Get());
}

void BaseEffect::SetActive(bool active) {
  isActive_ = active;
  if (gameObject) gameObject->SetActive(active);
}

// The last call wins: a local position drops the world one, which Place would otherwise prefer.
void BaseEffect::SetPosition(Vec3 position) {
  position_ = position;
  worldPosition_.reset();
  if (gameObject) Place();
}

void BaseEffect::SetWorldPosition(Vec3 position) {
  worldPosition_ = position;
  if (gameObject) Place();
}

void BaseEffect::SetOrder(const std::string& layerName, int32_t order) {
  layerName_ = layerName;
  order_ = order;
  if (gameObject) ApplyOrder();
}

// Without an order of its own it lies just above the canvas that it stands on.
void BaseEffect::ApplyOrder() {
  if (!order_) {
    const SceneObject* above = gameObject->Parent();
    const auto* canvas = above ? above->GetAbove<engine::Canvas>() : nullptr;
    // order_ stays empty, and the parts keep the sorting that the template gave them.
    if (!canvas) return;
    // Stored as if it had been set, so a canvas at 100 gives 101 and later changes of the canvas
    // are not followed.
    layerName_ = canvas->sortingLayer;
    order_ = canvas->sortingOrder + 1;
  }
  // Shifts by the difference to what was applied before. With order 100, parts at 0 and 2 go to
  // 100 and 102; order 30 then moves them by -70 to 30 and 32.
  const int32_t change = *order_ - std::exchange(appliedOrder_, *order_);
  std::vector<engine::Drawable*> drawables;
  gameObject->CollectBelow(drawables, true);
  for (engine::Drawable* drawable : drawables) {
    drawable->sortingLayer = layerName_;
    drawable->sortingOrder += change;
  }
  std::vector<engine::Canvas*> canvases;
  gameObject->CollectBelow(canvases, true);
  for (engine::Canvas* canvas : canvases) {
    canvas->sortingLayer = layerName_;
    canvas->sortingOrder += change;
  }
}

FlyEffect::FlyEffect(const EffectData& config, Vec3 position, Vec3 rotation, Vec3 target, float flySeconds,
                     SceneObject* parent)
    : BaseEffect(config, position, rotation, parent), target_(target), flySeconds_(flySeconds) {}

// LifeSeconds is 0 here, so Live is done once this returns. The tween ends the effect, and its
// callback keeps it alive until then.
void FlyEffect::Play() {
  SceneObject* object = gameObject.Get();
  const Vec3 from = object->Position();
  object->SetRotation(engine::Turn({0, 1, 0}, target_ - from));
  const auto move = [object](Vec3 position) { object->SetPosition(position); };
  engine::AnimateValue<Vec3>(object, from, target_, flySeconds_, move)
      .OnDone([self = shared_from_this(), this] { End(); });
}

LineEffect::LineEffect(const EffectData& config, Vec3 position, Vec3 rotation, Vec3 start, Vec3 end,
                       SceneObject* lineRoot)
    : BaseEffect(config, position, rotation, lineRoot), start_(start), end_(end) {}

void LineEffect::Play() {
  constexpr float kTemplateLength = 256;
  auto* module = GameFrameEntry::GetModule<EffectModule>();
  const engine::Vec2 from = module->WorldToRectLocalPoint(start_), to = module->WorldToRectLocalPoint(end_);
  SceneObject* object = gameObject.Get();
  object->SetRotation(engine::Turn({0, 1, 0}, end_ - start_));
  Vec3 scale = object->LocalScale();
  // Measured in the units of the line root, because the scale is local to that root: ends 512
  // apart give 2.
  scale.y = glm::distance(from, to) / kTemplateLength;
  object->SetLocalScale(scale);
  SetWorldPosition(start_);
}

}  // namespace GameFrame
