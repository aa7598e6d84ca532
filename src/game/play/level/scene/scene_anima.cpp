#include "game/play/level/scene/scene_anima.h"

#include <algorithm>

#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/progress/skins/skin_const.h"

namespace Proj_Pvlo::Level {

using engine::SceneObject;
using engine::Vec3;
using Skin::SkinConst;

namespace {

constexpr int kMostBorderPieces = 52;

const PlayRateConfig* PresentRate() {
  const auto& rates = MusicTables::Instance().dicPlayRate;
  const PlayRateConfig* usual = rates.empty() ? nullptr : &rates.begin()->second;
  for (const auto& [id, rate] : rates) {
    if (rate.blockRate == Audio::AudioConst::LevelPlayRate()) return &rate;
    if (rate.blockRate == 100) usual = &rate;
  }
  return usual;
}

void MoveTo(SceneObject& object, float z) {
  Vec3 place = object.Position();
  place.z = z;
  object.SetPosition(place);
}

}  // namespace

void LevelPlay_SceneAnimaBase::Init(const SkinSceneConfig& skin, int levelId) {
  skin_ = &skin;
  levelId_ = levelId;
  sceneFlowPosZ = static_cast<float>(skin.sceneFlowPosZ);
  musicFlowDisposePosZ_ = static_cast<float>(skin.musicFlowDisposePosZ);
  Active = false;
  Refresh();
  InitTerrainFlow();
  InitBorderFlow();
  InitMusicFlow();
  everyFrame_ = GameFrame::UpdateManager::EveryFrame([this] { Update(); });
}

void LevelPlay_SceneAnimaBase::Refresh() {
  const auto& tables = MusicTables::Instance();
  const PlayRateConfig* const rate = PresentRate();
  const LevelConfig* const level = tables.dicLevel.Find(levelId_);
  const MusicConfig* const music = level ? tables.dicMusic.Find(level->levelMusicId) : nullptr;
  if (!rate || !music || music->BPM < 1) return;
  const auto speed =
      static_cast<float>(Audio::AudioConst::ToneBlockDropPosZ * 1000 / Audio::AudioConst::ToneBlockDropTime);
  terrain_.speed = speed * static_cast<float>(rate->terrainRate) / 100;
  border_.speed = speed * static_cast<float>(rate->flowRate) / 100;
  musicFlowSpeed_ = speed;
  musicFlowTime_ = 60 / (music->BPM / 1000.0) * rate->musicBPMRate / 100 * skin_->musicFlowBPMRate;
}

void LevelPlay_SceneAnimaBase::InitTerrainFlow() {
  SceneObject* const holder = SceneObject::Find(SkinConst::Skin_Scene_TerrainPat);
  if (!holder || holder->ChildCount() == 0) return;
  terrain_.length = TerrainLength(LevelConst::GetBoundSize(holder->Child(0)).z);
  terrain_.wrapAt = 0.5f;
  for (int i = 0; i < holder->ChildCount(); ++i) {
    MoveTo(*holder->Child(i), terrain_.length * static_cast<float>(i));
    terrain_.pieces.emplace_back(holder->Child(i));
  }
}

void LevelPlay_SceneAnimaBase::InitBorderFlow() {
  SceneObject* const holder = SceneObject::Find(SkinConst::Skin_Scene_BorderFlowPat);
  SceneObject* const pattern = holder ? holder->Child(0) : nullptr;
  border_.length = LevelConst::GetBoundSize(pattern).z;
  border_.wrapAt = 1.5f;
  if (!pattern || border_.length <= 0) return;
  for (int i = 0; i < kMostBorderPieces; ++i) {
    if (i > 0 && border_.length * static_cast<float>(i) >= sceneFlowPosZ) break;
    SceneObject* const piece = i == 0 ? pattern : SceneObject::Clone(pattern, holder);
    MoveTo(*piece, border_.length * static_cast<float>(i));
    border_.pieces.emplace_back(piece);
  }
}

void LevelPlay_SceneAnimaBase::InitMusicFlow() {
  SceneObject* const holder = SceneObject::Find(SkinConst::Skin_Scene_MusicFlowPat);
  musicFlow_ = holder ? holder->Child(0) : nullptr;
  if (musicFlow_) musicFlow_->SetActive(false);
}

void LevelPlay_SceneAnimaBase::Start() {
  Refresh();
  Active = true;
  musicFlowTimer_ = musicFlowTime_;
}

void LevelPlay_SceneAnimaBase::Flow::Update(float seconds) {
  for (const auto& piece : pieces) {
    if (!piece) continue;
    float z = piece->Position().z - seconds * speed;
    if (z < -wrapAt * length) z += length * static_cast<float>(pieces.size());
    MoveTo(*piece, z);
  }
}

void LevelPlay_SceneAnimaBase::Update() {
  if (!Active) return;
  const float seconds = engine::GameTime().Delta();
  terrain_.Update(seconds);
  border_.Update(seconds);
  if (musicFlow_) UpdateMusicFlow(seconds);
}

void LevelPlay_SceneAnimaBase::UpdateMusicFlow(float seconds) {
  musicFlowTimer_ += seconds;
  for (const auto& flow : musicFlows_)
    if (flow) MoveTo(*flow, flow->Position().z - seconds * musicFlowSpeed_);
  if (musicFlowTimer_ >= musicFlowTime_) {
    // What is left over keeps the pieces on the beat, whatever the frame rate.
    const double late = std::min(musicFlowTimer_ - musicFlowTime_, musicFlowTime_);
    musicFlowTimer_ = late;
    if (SceneObject* const flow = GetMusicFlow()) {
      flow->SetPosition(
          {0, musicFlow_->Position().y, sceneFlowPosZ - static_cast<float>(late) * musicFlowSpeed_});
      musicFlows_.emplace_back(flow);
    }
  }
  if (!musicFlows_.empty() &&
      (!musicFlows_.front() || musicFlows_.front()->Position().z < musicFlowDisposePosZ_)) {
    musicFlowPool_.push_back(musicFlows_.front());
    musicFlows_.pop_front();
  }
}

SceneObject* LevelPlay_SceneAnimaBase::GetMusicFlow() {
  while (!musicFlowPool_.empty()) {
    SceneObject* const flow = musicFlowPool_.front().Get();
    musicFlowPool_.pop_front();
    if (flow) return flow;
  }
  SceneObject* const flow = MakeMusicFlow(*musicFlow_);
  if (flow) flow->SetActive(true);
  return flow;
}

SceneObject* LevelPlay_SceneAnimaBase::MakeMusicFlow(const SceneObject& pattern) {
  return SceneObject::Clone(&pattern, pattern.Parent());
}

void LevelPlay_SceneAnimaBase::Dispose() {
  Active = false;
  everyFrame_.End();
  terrain_.pieces.clear();
  border_.pieces.clear();
  musicFlows_.clear();
  musicFlowPool_.clear();
}

}  // namespace Proj_Pvlo::Level
