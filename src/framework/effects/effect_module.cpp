/*
 * Turns ids of the effect table into running effects and keeps those it shows under their UID,
 * which serves as the handle. The Show overloads lead to the longest one, which lets MakeEffect
 * find the row and build the effect, then stores and starts it. An effect leaves effects_ through
 * Close, CloseAll or its own onComplete. The table is read at the first need, and the root nodes
 * are made when first asked for.
 */
#include "framework/effects/effect_module.h"

#include <string>
#include <utility>

#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/ui/canvas.h"
#include "framework/core/data/config_read.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"

namespace GameFrame {

using engine::SceneObject;
using engine::Vec3;

void EffectModule::Initialize() {
  effectDatas_.Clear();
  FinishInitialize();
}

void EffectModule::Shutdown() {
  // Comes before the roots go, so that effects below them are stopped and do not lose their
  // objects while they run.
  CloseAll();
  effectDatas_.Clear();
  for (auto* root : {&worldRoot_, &uiRoot_, &lineRoot_}) {
    SceneObject::Destroy(root->Get());
    *root = nullptr;
  }
  GameFrameModule::Shutdown();
}

int32_t EffectModule::Show(int32_t id, SceneObject* parent) {
  return Show(id, Vec3(0), parent, -1, -1);
}

int32_t EffectModule::Show(int32_t id, Vec3 position, SceneObject* parent, int32_t sortingLayerId,
                           int32_t order) {
  return Show(id, position, Vec3(0), parent, sortingLayerId, order);
}

int32_t EffectModule::Show(int32_t id, Vec3 position, Vec3 rotation, SceneObject* parent,
                           int32_t sortingLayerId, int32_t order) {
  return Show(id, position, rotation, Vec3(0), 0, parent, sortingLayerId, order);
}

int32_t EffectModule::Show(int32_t id, Vec3 position, Vec3 rotation, Vec3 target, float flyTime,
                           SceneObject* parent, int32_t sortingLayerId, int32_t order) {
  const auto effect = MakeEffect(id, position, rotation, target, flyTime, parent, sortingLayerId, order);
  if (!effect) return 0;
  // Stored and given its onComplete before Start: should it end during Start, the entry is there
  // to be removed, and the handle returned is one that has already ended.
  effects_[effect->UID] = effect;
  // A handle and not a plain pointer, because an effect held by its routine can outlive the
  // module.
  effect->onComplete = [self = engine::Handle<EffectModule>(this)](const BaseEffect& ended) {
    if (self) self->effects_.Remove(ended.UID);
  };
  effect->Start();
  return effect->UID;
}

std::shared_ptr<BaseEffect> EffectModule::MakeEffect(int32_t id, Vec3 position, Vec3 rotation, Vec3 target,
                                                     float flyTime, SceneObject* parent,
                                                     int32_t sortingLayerId, int32_t order) {
  ReadEffectData();
  const EffectData* data = GetEffectDataById(id);
  if (!data) return nullptr;
  // The effect keeps a copy of the row, so a new table does not change effects already made.
  auto effect = MakeOfType(*data, position, rotation, target, flyTime, parent);
  // The layer counts only together with an order: with order -1 sortingLayerId is ignored, and
  // ApplyOrder looks for a canvas instead.
  if (order != -1)
    effect->SetOrder(sortingLayerId == -1 ? "Top" : std::string(engine::SortingLayerName(sortingLayerId)),
                     order);
  return effect;
}

std::shared_ptr<BaseEffect> EffectModule::MakeOfType(const EffectData& data, Vec3 position, Vec3 rotation,
                                                     Vec3 target, float flyTime, SceneObject* parent) {
  switch (static_cast<EffectType>(data.type)) {
    // The parent only gives the start point, read once. The line hangs below LineRoot, so it
    // neither follows the parent nor ends with it.
    case EffectType::Line: {
      const Vec3 start = parent ? parent->Position() : Vec3(0);
      return std::make_shared<LineEffect>(data, position, rotation, start, target, LineRoot());
    }
    case EffectType::Fly:
      return std::make_shared<FlyEffect>(data, position, rotation, target, flyTime,
                                         parent ? parent : UIRoot());
    case EffectType::Normal:
      return std::make_shared<UIEffect>(data, position, rotation, parent ? parent : UIRoot());
    // Scene effects, and types that the table has but this switch does not.
    default:
      return std::make_shared<BaseEffect>(data, position, rotation, parent ? parent : WorldRoot());
  }
}

void EffectModule::Close(int32_t handle) {
  const auto* found = effects_.Find(handle);
  if (!found) return;
  // A copy, since `found` points into the map and Remove could otherwise take the last owner away
  // before Stop.
  const std::shared_ptr<BaseEffect> effect = *found;
  effects_.Remove(handle);
  effect->Stop();
}

void EffectModule::CloseAll() {
  // Taken out of the member first, so that whatever a stop sets off finds an empty map and cannot
  // disturb this loop.
  const auto effects = std::exchange(effects_, {});
  for (const auto& [handle, effect] : effects) effect->Stop();
}

// The pointer owns nothing and holds only while somebody keeps the effect, so ask again after a
// wait.
BaseEffect* EffectModule::Get(int32_t handle) const {
  const auto* found = effects_.Find(handle);
  return found ? found->get() : nullptr;
}

// 0 stands for an ended handle as well as for a row without a duration.
double EffectModule::GetEffectDuration(int32_t handle) const {
  const BaseEffect* effect = Get(handle);
  return effect ? effect->Config.duration : 0;
}

void EffectModule::SetEffectData(OrderedMap<int32_t, EffectData> table) {
  effectDatas_ = std::move(table);
  isDataReady_ = true;
}

// Looks only at what is already there; the reading is left to MakeEffect. The result points into
// the table and ends when that is replaced or cleared.
const EffectData* EffectModule::GetEffectDataById(int32_t id) const {
  const EffectData* data = effectDatas_.Find(id);
  if (!data) CLog::Error(Utility::Text::Format("未找到ID[{0}]为的特效", id));
  return data;
}

void EffectModule::ReadEffectData() {
  if (isDataReady_) return;
  // isDataReady_ stays false, so the next effect tries again.
  if (!ConfigRead::configRes) return CLog::Error("Effect:配置文件AB资源为null");
  CLog::Log("Effect:设置特效数据");
  auto rows = ConfigRead::readConfigList<EffectData>("EffectConfig");
  // A table that cannot be read counts as an empty one and, unlike missing resources, is not tried
  // again.
  if (!rows) rows.emplace();
  for (EffectData& row : *rows) {
    // Copied because the row is moved away before the message needs its id.
    const int32_t id = row.id;
    if (!effectDatas_.Add(id, std::move(row)))
      CLog::Error(Utility::Text::Format("表[EffectConfig]中有相同键({0})", id));
  }
  isDataReady_ = true;
}

engine::Vec2 EffectModule::WorldToRectLocalPoint(Vec3 worldPoint) {
  return LineRoot()->ToLocal(worldPoint);
}

SceneObject* EffectModule::WorldRoot() {
  if (!worldRoot_) {
    worldRoot_ = SceneObject::Create("__WorldEffectRoot");
    worldRoot_->KeepAcrossScenes();
  }
  return worldRoot_.Get();
}

// Hangs below the canvas and goes with it; the empty handle then leads to a new root below the
// canvas found at that time.
SceneObject* EffectModule::UIRoot() {
  if (!uiRoot_) {
    uiRoot_ = SceneObject::Create("_UIEffectRoot", SceneObject::FindWithTag(kCanvasTag));
    uiRoot_->AddRect()->Stretch();
  }
  return uiRoot_.Get();
}

SceneObject* EffectModule::LineRoot() {
  if (!lineRoot_) {
    lineRoot_ = SceneObject::Create("_LineEffectRoot", SceneObject::FindWithTag(kRootTag));
    lineRoot_->AddRect()->Stretch();
    auto* canvas = lineRoot_->Add<engine::Canvas>();
    // Gives the lines a sorting of their own, whatever the canvas above them has.
    canvas->overrideSorting = true;
    canvas->sortingLayer = "Top";
    canvas->sortingOrder = 100;
  }
  return lineRoot_.Get();
}

}  // namespace GameFrame
