#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>

#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/effects/base_effect.h"

namespace GameFrame {

// Shows effects by the ids of the effect table. Who shows one keeps its handle and closes it, unless its row
// gives it a duration.
//
//   effectId_ = effects->Show(2001, tab);
//   co_await effects->Get(effectId_)->Await();
//
// Handles are never 0 or below and never used again; a handle that has ended is ignored everywhere.
class EffectModule : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.EffectModule";
  // How it finds the canvas of the windows and their root.
  static constexpr const char *kCanvasTag = "GFUICanvas", *kRootTag = "GFUIRoot";
  int32_t Priority() const override { return 20; }
  void Initialize() override;
  void Shutdown() override;

  // In the middle of the parent, above what the parent itself shows. 0 for an unknown id.
  int32_t Show(int32_t id, engine::SceneObject* parent);
  // `position` is local. Without a parent: in the world, or over all windows, as the effect's type wants it.
  // order -1: as its template says; sortingLayerId -1: the top layer.
  int32_t Show(int32_t id, engine::Vec3 position, engine::SceneObject* parent, int32_t sortingLayerId,
               int32_t order);
  int32_t Show(int32_t id, engine::Vec3 position, engine::Vec3 rotation, engine::SceneObject* parent,
               int32_t sortingLayerId, int32_t order);
  // Flies to the world point `target`, or reaches there from the parent if it is a line.
  int32_t Show(int32_t id, engine::Vec3 position, engine::Vec3 rotation, engine::Vec3 target, float flyTime,
               engine::SceneObject* parent, int32_t sortingLayerId, int32_t order);

  // The effect itself, for who keeps it and stops it; the module does not know it. None for an unknown id,
  // and for one of another class.
  template <class T>
  std::shared_ptr<T> CreateEffect(int32_t id, engine::Vec3 position, engine::Vec3 rotation,
                                  engine::Vec3 target, float flyTime, engine::SceneObject* parent,
                                  int32_t sortingLayerId, int32_t order) {
    const auto effect = std::dynamic_pointer_cast<T>(
        MakeEffect(id, position, rotation, target, flyTime, parent, sortingLayerId, order));
    if (effect) effect->Start();
    return effect;
  }
  template <class T>
  std::shared_ptr<T> CreateEffect(int32_t id, engine::SceneObject* parent, int32_t order) {
    return CreateEffect<T>(id, {}, {}, {}, 0, parent, -1, order);
  }

  void Close(int32_t handle);
  void CloseAll();
  BaseEffect* Get(int32_t handle) const;
  double GetEffectDuration(int32_t handle) const;

  // Without it the table "EffectConfig" is read when the first effect is shown.
  void SetEffectData(OrderedMap<int32_t, EffectData> table);
  const EffectData* GetEffectDataById(int32_t id) const;

  // A point of the user interface in the coordinates of the node that lines are drawn on.
  engine::Vec2 WorldToRectLocalPoint(engine::Vec3 worldPoint);

 private:
  // Not started yet.
  std::shared_ptr<BaseEffect> MakeEffect(int32_t id, engine::Vec3 position, engine::Vec3 rotation,
                                         engine::Vec3 target, float flyTime, engine::SceneObject* parent,
                                         int32_t sortingLayerId, int32_t order);
  std::shared_ptr<BaseEffect> MakeOfType(const EffectData& data, engine::Vec3 position, engine::Vec3 rotation,
                                         engine::Vec3 target, float flyTime, engine::SceneObject* parent);
  void ReadEffectData();
  engine::SceneObject* WorldRoot();
  engine::SceneObject* UIRoot();
  engine::SceneObject* LineRoot();

  OrderedMap<int32_t, std::shared_ptr<BaseEffect>> effects_;
  OrderedMap<int32_t, EffectData> effectDatas_;
  bool isDataReady_ = false;
  engine::Handle<engine::SceneObject> worldRoot_, uiRoot_, lineRoot_;
};

}  // namespace GameFrame
