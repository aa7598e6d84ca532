#include "game/play/level/scene/scene_effects.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/render/particles.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/clog.h"
#include "game/config/tables/system_tables.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;

namespace {

void PlayFromStart(const SceneObject& object) {
  std::vector<engine::ParticleSystem*> systems;
  object.CollectBelow(systems);
  for (engine::ParticleSystem* system : systems) system->Play();
}

}  // namespace

void SceneEffects::Load(const std::vector<int>& effectIds, std::function<void()> loaded) {
  everyFrame_ = GameFrame::UpdateManager::EveryFrame([this] { Update(); });
  const auto missing = std::make_shared<int>(1);
  const auto answer = [missing, loaded = std::move(loaded)] {
    if (--*missing == 0 && loaded) loaded();
  };
  for (const int id : effectIds) {
    const EffectConfig* const row = SystemTables::Instance().dicEffect.Find(id);
    if (!row) {
      GameFrame::CLog::Error("不存在该特效 特效id: " + std::to_string(id));
      continue;
    }
    ++*missing;
    kinds_[id].seconds = row->duration;
    GameFrame::ResLoadHelper::LoadAsset(
        "Effect/Scene/" + row->res + ".prefab",
        [self = engine::Handle<SceneEffects>(this), id, answer](const GameFrame::ResourcesInfoRef& record) {
          if (!self) return;
          self->kinds_[id].record = record;
          answer();
        });
  }
  answer();
}

void SceneEffects::Clear() {
  everyFrame_.End();
  SceneObject::Destroy(root_.Get());
  kinds_.clear();
  shown_.clear();
}

SceneObject* SceneEffects::Make(int effectId, SceneObject* parent) const {
  const auto kind = kinds_.find(effectId);
  if (kind == kinds_.end() || !kind->second.record) return nullptr;
  return kind->second.record->Instantiate(true, parent);
}

int SceneEffects::Show(int effectId, engine::Vec3 place, const char* variant, float width) {
  const auto kind = kinds_.find(effectId);
  if (kind == kinds_.end()) return 0;
  if (!root_) root_ = SceneObject::CreateInWorld("LevelEffects", nullptr);
  auto& idle = kind->second.idle;
  SceneObject* object = nullptr;
  while (!object && !idle.empty()) {
    object = idle.back().Get();
    idle.pop_back();
  }
  if (!object) object = Make(effectId, root_.Get());
  if (!object) return 0;
  object->SetPosition(place);
  object->SetLocalScale({width, 1, 1});
  if (const SceneObject* const variants = object->Child("variants"); variants && variant)
    for (const auto& child : variants->Children()) child->SetActive(child->Name() == variant);
  object->SetActive(true);
  PlayFromStart(*object);
  const double seconds = kind->second.seconds;
  shown_.push_back({++lastNumber_, effectId, object, seconds > 0 ? seconds : -1});
  return lastNumber_;
}

void SceneEffects::Close(int number) {
  const auto shown =
      std::find_if(shown_.begin(), shown_.end(), [number](const Shown& one) { return one.number == number; });
  if (shown == shown_.end()) return;
  Hide(*shown);
  shown_.erase(shown);
}

void SceneEffects::Hide(const Shown& shown) {
  if (!shown.object) return;
  shown.object->SetActive(false);
  kinds_[shown.effectId].idle.push_back(shown.object);
}

void SceneEffects::Update() {
  if (engine::Veil::Lies()) return;
  const double seconds = engine::GameTime().Delta();
  for (Shown& shown : shown_)
    if (shown.secondsLeft > 0 && (shown.secondsLeft -= seconds) <= 0) {
      shown.secondsLeft = 0;
      Hide(shown);
    }
  std::erase_if(shown_, [](const Shown& shown) { return shown.secondsLeft == 0; });
}

}  // namespace Proj_Pvlo::Level
