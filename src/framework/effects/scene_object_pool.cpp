/*
 * Keeps hidden objects by name for reuse. GetObj takes the one that has waited longest and loads a
 * template only when none is left; RecycleObj hides an object and files it again. The lists hold
 * handles, so an object may end while it waits, and a reset empties them.
 */
#include "framework/effects/scene_object_pool.h"

#include "engine/base/reset.h"
#include "framework/core/modules/game_frame_entry.h"
#include "resources/loading/assetbundle_module.h"

namespace GameFrame {

namespace {

const engine::OnReset reset(engine::ResetStep::Memory, [] { SceneObjectPool::GetInstance() = {}; });

}  // namespace

SceneObjectPool& SceneObjectPool::GetInstance() {
  static SceneObjectPool instance;
  return instance;
}

// Those that ended with their scene are passed over.
SceneObjectPool::ObjectRef SceneObjectPool::TakePooled(const std::string& name) {
  auto& hidden = pooled_[name];
  ObjectRef taken;
  while (!taken && !hidden.empty()) {
    taken = hidden.front();
    hidden.pop_front();
  }
  return taken;
}

engine::Later<SceneObjectPool::ObjectRef> SceneObjectPool::GetObj(const std::string& name,
                                                                  engine::Vec3 position,
                                                                  const std::string& pathPrefix) {
  engine::Later<ObjectRef> later;
  const auto give = [later, name, position](const ObjectRef& object) {
    if (object) {
      // RecycleObj files by this name; under another one GetObj would not find the object again.
      object->SetName(name);
      object->SetActive(true);
      object->SetPosition(position);
    }
    later.Set(object);
  };
  if (const ObjectRef pooled = TakePooled(name))
    give(pooled);
  else
    GameFrameEntry::GetModule<AssetbundleModule>()->SynLoadPrefab(pathPrefix + name, give);
  return later;
}

// Hand each object back once only, or two takers would get the same one.
void SceneObjectPool::RecycleObj(engine::SceneObject* object) {
  if (!object) return;
  object->SetActive(false);
  pooled_[object->Name()].push_back(object);
}

}  // namespace GameFrame
