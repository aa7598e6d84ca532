#include "game/play/level/scene/scene_anima.h"

#include <algorithm>
#include <cmath>

#include "engine/render/particles.h"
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

void TakePulses(const SceneObject& piece, std::vector<engine::Handle<BeatPulse>>& pulses) {
  std::vector<BeatPulse*> found;
  piece.CollectBelow(found, true);
  pulses.insert(pulses.end(), found.begin(), found.end());
}

void MoveTo(SceneObject& object, float z) {
  Vec3 place = object.Position();
  place.z = z;
  object.SetPosition(place);
}

}  // namespace

std::vector<int> LevelPlay_SceneAnimaBase::EffectIds(const SkinSceneConfig& skin) const {
  std::vector<int> ids = skin.sceneEids;
  for (const int id : {style_.flowEffect, style_.terrainEffect})
    if (id != 0) ids.push_back(id);
  return ids;
}

void LevelPlay_SceneAnimaBase::Init(const SkinSceneConfig& skin, int levelId, SceneEffects& effects) {
  skin_ = &skin;
  levelId_ = levelId;
  effects_ = &effects;
  sceneFlowPosZ = static_cast<float>(skin.sceneFlowPosZ);
  musicFlowDisposePosZ_ = static_cast<float>(skin.musicFlowDisposePosZ);
  Active = false;
  Refresh();
  InitTerrainFlow();
  InitBorderFlow();
  InitMusicFlow();
  for (const int id : skin.sceneEids) shownEffects_.push_back(effects.Show(id, Vec3(0)));
  everyFrame_ = GameFrame::UpdateManager::EveryFrame([this] {
    if (Active && !engine::Veil::Lies()) Move(CatchUp(engine::GameTime().Delta()));
  });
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
  beats_ = SongBeats(*music);
  beatsApart_ = std::max(rate->musicBPMRate / 100.0 * skin_->musicFlowBPMRate, 0.25);
}

void LevelPlay_SceneAnimaBase::InitTerrainFlow() {
  SceneObject* const holder = SceneObject::Find(SkinConst::Skin_Scene_TerrainPat);
  if (!holder || holder->ChildCount() == 0) return;
  terrain_.length = LevelConst::GetBoundSize(holder->Child(0)).z - style_.terrainOverlap;
  terrain_.wrapAt = 0.5f;
  std::vector<SceneObject*> pieces;  // adding one changes the order of the children
  for (const auto& piece : holder->Children()) pieces.push_back(piece.get());
  for (SceneObject* piece : pieces) {
    if (style_.terrainEffect != 0) effects_->Make(style_.terrainEffect, piece);
    Add(terrain_, *piece);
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
    Add(border_, i == 0 ? *pattern : *SceneObject::Clone(pattern, holder));
  }
}

void LevelPlay_SceneAnimaBase::InitMusicFlow() {
  SceneObject* const holder = SceneObject::Find(SkinConst::Skin_Scene_MusicFlowPat);
  musicFlow_ = holder ? holder->Child(0) : nullptr;
  if (musicFlow_) musicFlow_->SetActive(false);
}

void LevelPlay_SceneAnimaBase::Start() {
  constexpr double kBeatsBefore = 100'000;  // longer than anybody waits
  Refresh();
  Active = true;
  for (const MusicFlow& flow : musicFlows_) musicFlowPool_.push_back(flow.object);
  musicFlows_.clear();
  behindSeconds_ = 0;
  nextBeat_ = -kBeatsBefore * beatsApart_;
  songSeconds_ = beats_.TimeOf(nextBeat_) - musicFlowDisposePosZ_ / musicFlowSpeed_;
  if (musicFlow_) UpdateMusicFlow();
}

void LevelPlay_SceneAnimaBase::JoinSong() {
  const float speed = musicFlowSpeed_;
  Refresh();
  if (speed != musicFlowSpeed_) Start();  // the player has chosen another one
  // All beats before the song are alike, so that the pieces on their way can take the next ones for theirs.
  const double now = -Audio::AudioConst::ToneBlockDropTime / 1000, away = now - songSeconds_;
  const double apart = beats_.TimeOf(0) - beats_.TimeOf(-beatsApart_);
  behindSeconds_ = std::remainder(away, apart);
  songSeconds_ = now - behindSeconds_;
  for (MusicFlow& flow : musicFlows_) flow.dueAt += away - behindSeconds_;
  nextBeat_ += std::round((away - behindSeconds_) / apart) * beatsApart_;
}

double LevelPlay_SceneAnimaBase::CatchUp(double seconds) {
  constexpr double kShare = 0.2;  // of the way, faster or slower
  const double more = std::clamp(behindSeconds_, -kShare * seconds, kShare * seconds);
  behindSeconds_ -= more;
  return seconds + more;
}

void LevelPlay_SceneAnimaBase::Add(Flow& flow, SceneObject& piece) {
  MoveTo(piece, flow.length * static_cast<float>(flow.pieces.size()));
  piece.SetAsFirstSibling();  // what is farther away lies behind
  flow.pieces.emplace_back(&piece);
  TakePulses(piece, pulses_);
}

void LevelPlay_SceneAnimaBase::Flow::Update(float seconds) {
  for (const auto& piece : pieces) {
    if (!piece) continue;
    float z = piece->Position().z - seconds * speed;
    if (z < -wrapAt * length) {
      z += length * static_cast<float>(pieces.size());
      piece->SetAsFirstSibling();
    }
    MoveTo(*piece, z);
  }
}

void LevelPlay_SceneAnimaBase::Move(double seconds) {
  songSeconds_ += seconds;
  terrain_.Update(static_cast<float>(seconds));
  border_.Update(static_cast<float>(seconds));
  if (musicFlow_) UpdateMusicFlow();
  Pulse();
}

// Everything swells shortly before the beat, when something reaches the line.
void LevelPlay_SceneAnimaBase::Pulse() {
  constexpr double kRise = 0.12;  // of a beat
  const double beats = beats_.NumberAt(songSeconds_) / beatsApart_, past = beats - std::floor(beats);
  const double strength = std::max((1 - past) * (1 - past), (past - 1 + kRise) / kRise);
  for (const auto& pulse : pulses_)
    if (pulse) pulse->Show(static_cast<float>(strength));
}

void LevelPlay_SceneAnimaBase::UpdateMusicFlow() {
  while (SendMusicFlow()) {
  }
  for (const MusicFlow& flow : musicFlows_)
    if (flow.object) MoveTo(*flow.object, static_cast<float>(flow.dueAt - songSeconds_) * musicFlowSpeed_);
  const engine::SceneObject* const first = musicFlows_.empty() ? nullptr : musicFlows_.front().object.Get();
  if (first && first->Position().z >= musicFlowDisposePosZ_) return;
  if (musicFlows_.empty()) return;
  musicFlowPool_.push_back(musicFlows_.front().object);
  musicFlows_.pop_front();
}

// Whether it was time for the next piece to set out.
bool LevelPlay_SceneAnimaBase::SendMusicFlow() {
  const double dueAt = beats_.TimeOf(nextBeat_);
  if (dueAt - songSeconds_ > sceneFlowPosZ / musicFlowSpeed_) return false;
  nextBeat_ += beatsApart_;
  SceneObject* const flow = GetMusicFlow();
  flow->SetPosition({0, musicFlow_->Position().y, sceneFlowPosZ});
  flow->SetAsFirstSibling();
  musicFlows_.push_back({flow, dueAt});
  return true;
}

SceneObject* LevelPlay_SceneAnimaBase::GetMusicFlow() {
  while (!musicFlowPool_.empty()) {
    SceneObject* const flow = musicFlowPool_.front().Get();
    musicFlowPool_.pop_front();
    if (flow) return flow;
  }
  return MakeMusicFlow();
}

SceneObject* LevelPlay_SceneAnimaBase::MakeMusicFlow() {
  SceneObject* const flow = SceneObject::Clone(musicFlow_.Get(), musicFlow_->Parent());
  SceneObject* const first = style_.fadesWithFlow ? flow->Child(0) : nullptr;
  if (style_.flowEffect != 0) effects_->Make(style_.flowEffect, first ? first : flow);
  TakePulses(*flow, pulses_);
  flow->SetActive(true);
  return flow;
}

void LevelPlay_SceneAnimaBase::Dispose() {
  Active = false;
  everyFrame_.End();
  for (const int effect : shownEffects_) effects_->Close(effect);
  shownEffects_.clear();
  pulses_.clear();
  terrain_.pieces.clear();
  border_.pieces.clear();
  musicFlows_.clear();
  musicFlowPool_.clear();
}

}  // namespace Proj_Pvlo::Level
