#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/math.h"
#include "engine/routine/routine.h"
#include "engine/scene/scene_object.h"
#include "framework/core/data/effect_data.h"

namespace GameFrame {

// One shown effect: it loads its template, places it below its parent and removes it when its time is over.
// The effect module makes and owns it. What is set before the template is there holds from then on.
class BaseEffect : public std::enable_shared_from_this<BaseEffect> {
 public:
  // Position and Euler angles (degrees) are local. On a canvas the position counts from the place that the
  // template keeps to, as a rule the middle of the parent.
  BaseEffect(const EffectData& config, engine::Vec3 position, engine::Vec3 rotation,
             engine::SceneObject* parent);
  virtual ~BaseEffect() = default;
  BaseEffect(const BaseEffect&) = delete;
  BaseEffect& operator=(const BaseEffect&) = delete;

  void Start();  // once, by the module
  // Completes when it is on the screen, or was stopped before.
  engine::Wait Await();
  void Stop() { Dispose(); }
  void Dispose();

  void SetActive(bool active);
  void SetPosition(engine::Vec3 position);
  void SetWorldPosition(engine::Vec3 position);
  // For the effect as a whole; its parts keep their order among each other.
  void SetOrder(const std::string& layerName, int32_t order);

  const int32_t UID;  // from 1, never used again
  const EffectData Config;
  engine::Handle<engine::SceneObject> gameObject;  // none while it loads
  std::function<void(BaseEffect&)> onComplete;     // it has ended by itself

 protected:
  // The template is in place.
  virtual void Play() {}
  // How long it then lives; 0: until it is stopped.
  virtual double LifeSeconds() const { return Config.duration; }
  void End();  // by itself

 private:
  static engine::Routine Live(std::shared_ptr<BaseEffect> self);
  std::string Path() const;
  void OnLoaded(engine::SceneObject* object);
  void Place();
  void ApplyOrder();

  const engine::Handle<engine::SceneObject> parent_;
  const bool hasParent_;
  engine::Vec3 position_, rotation_;
  engine::Vec3 home_{0};  // where the template stood by itself
  std::optional<engine::Vec3> worldPosition_;
  bool isActive_ = true, isLoaded_ = false, isDisposed_ = false;
  std::string layerName_;
  std::optional<int32_t> order_;
  int32_t appliedOrder_ = 0;
};

// An effect of the user interface.
class UIEffect : public BaseEffect {
 public:
  using BaseEffect::BaseEffect;
};

// Flies to a place in the world and ends there.
class FlyEffect : public BaseEffect {
 public:
  FlyEffect(const EffectData& config, engine::Vec3 position, engine::Vec3 rotation, engine::Vec3 target,
            float flySeconds, engine::SceneObject* parent);

 protected:
  void Play() override;
  double LifeSeconds() const override { return 0; }

 private:
  const engine::Vec3 target_;
  const float flySeconds_;
};

// A bar between two points. Its template points upwards from its pivot and is 256 units long.
class LineEffect : public BaseEffect {
 public:
  LineEffect(const EffectData& config, engine::Vec3 position, engine::Vec3 rotation, engine::Vec3 start,
             engine::Vec3 end, engine::SceneObject* lineRoot);

 protected:
  void Play() override;

 private:
  const engine::Vec3 start_, end_;
};

}  // namespace GameFrame
