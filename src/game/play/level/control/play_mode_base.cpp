/*
 * Carries one run of a level from loading to its end. InitGameMode takes the energy, finds the
 * level's row and loads the instrument, after which the derived mode goes on from InitAudioOver.
 * Succeed and Fail tell the activities first and then the level control, while LevelOver stops
 * keys and routines but leaves the picture standing for a moment. Progress, key lookup and
 * shutdown all work on rows_ and levelToneKeys_, which are empty until the loading steps have
 * filled them.
 */
#include "game/play/level/control/play_mode_base.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include <glm/trigonometric.hpp>

#include "engine/scene/screen.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/text/clog.h"
#include "framework/ui/ui_module.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/process_control.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/player/player_control.h"
#include "game/progress/skins/skin_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::Level {

using Audio::AudioControl;
using engine::SceneObject;
using GameFrame::CLog;
using Touch::TouchControl;

float PlayModeBase::ModeProgress() {
  const Audio::ToneKeyBase* const key = FirstKey();
  const int lastMs = rows_.empty() ? 0 : std::prev(rows_.end())->second.time;
  // The time of the last row counts as the length of the song, and testing it keeps zero out of
  // the division. std::max holds the highest value reached, so a clock that goes back can't lower
  // it; without keys or rows the stored value is returned.
  if (key && lastMs > 0) modeProgress_ = std::max(modeProgress_, static_cast<float>(key->ClockMs() / lastMs));
  return modeProgress_;
}

void PlayModeBase::InitGameMode(int levelId) {
  LevelId = levelId;
  // Paid before the row is looked up, so a level that turns out to have none has cost energy
  // already; energyPaid_ keeps the amount for TakeBackEnergy.
  if (GameDefine::Mode().CostsEnergy()) PayEnergy();
  config_ = MusicTables::Instance().dicLevel.Find(levelId);
  // Config() dereferences config_ without a test, so no later step may run when the row is
  // missing.
  if (!config_) return FailLoading("启动的关卡错误 id:" + std::to_string(levelId));
  LoadInstrument();
}

void PlayModeBase::LoadInstrument() {
  if (auto* skins = GameFrame::DataManagerPool::Instance().GetModel<Skin::SkinManager>())
    skins->UpdateRunningSkin();
  AudioControl::I().InitAudio(Audio::AudioConst::GetPlayMode_AudioSourceId(),
                              [self = engine::Handle<PlayModeBase>(this)] {
                                // If the run has been destroyed while the audio was loading, the
                                // handle is empty and the chain of steps ends here.
                                if (self) self->InitAudioOver();
                              });
}

void PlayModeBase::SetUpCamera(const KeyArrangeConfig& row) {
  engine::Camera& camera = *sceneCamera_;
  camera.orthographic = row.projection == 1;
  camera.orthographicSize = camera.fieldOfView = static_cast<float>(row.cameraView);
  camera.Object()->SetPosition(LevelConst::GetVector3(row.cameraPos));
  camera.Object()->SetRotation(engine::FromEuler(LevelConst::GetVector3(row.cameraRotate)));
  SceneObject* const background = camera.Object()->Child("background");
  if (!background) return;
  // It is drawn for a view that is 90 degrees high, at a distance of 100.
  constexpr float kDistance = 100, kBackgroundRatio = 2400.f / 1080;
  // A field of view of 90 degrees gives tan(45°) = 1, the picture's own size, and 60 degrees gives
  // about 0.58. An orthographic size of 100 gives 1 as well.
  const float height = camera.orthographic ? camera.orthographicSize / kDistance
                                           : std::tan(glm::radians(camera.fieldOfView) / 2);
  const engine::Vec2 window = engine::Screen::Size();
  // Only a window wider than the picture enlarges it further: 2600 by 1080 gives 2.407 / 2.222,
  // about 1.08. A narrower one keeps the factor 1, so the height stays filled. The inner std::max
  // avoids dividing by a height of zero.
  background->SetLocalScale(height * std::max(window.x / std::max(window.y, 1.f) / kBackgroundRatio, 1.f));
}

bool PlayModeBase::TakeMusicRows(const std::function<bool(const MusicPlayConfig&)>& isPlayable) {
  const LevelMedia::MusicRows rows = LevelMedia::Instance().GetMusicRows(LevelId);
  if (!rows) return false;
  // Accepted rows are copied, so the run doesn't depend on how long LevelMedia keeps its own.
  for (const MusicPlayConfig& row : *rows)
    if (isPlayable(row)) rows_.Add(row.id, row);
  return !rows_.empty();
}

void PlayModeBase::PayEnergy() {
  energyPaid_ = SystemTables::Instance().settingConfig.Level_UseEnergy;
  Player::PlayerControl::I().ChangeEnergy(-energyPaid_);
}

void PlayModeBase::FailLoading(const std::string& reason, const std::string& tip) {
  CLog::Error(reason);
  // Not from within the loading step: leaving ends what it works with.
  const auto leave = [](engine::Handle<PlayModeBase> self, std::string tip) -> engine::Routine {
    co_await engine::NextFrame();
    // A frame later this run may be gone or another may have taken its place, and leaving then
    // would end the wrong one.
    if (self && LevelControl::I().PlayModeInstance.get() == self.Get())
      LevelControl::I().LeaveUnloadedLevel(tip);
  };
  engine::StartRoutine(this, leave(this, tip));
}

void PlayModeBase::LevelPlayPause(bool isPlay, bool isFirstStart) {
  LevelControl::I().ActiveUpdate(isPlay);
  // The earlier routine must not go on waiting, or a resume that is still pending could undo the
  // pause that came after it.
  playPause_.Stop();
  playPause_ = engine::StartRoutine(this, PlayMode_PlayPause(isPlay, isFirstStart));
}

void PlayModeBase::LevelStart() {
  LevelPlayPause(true, true);
}

void PlayModeBase::LevelOver() {
  // Brings the progress up to date while the keys still exist; without them ModeProgress can only
  // return its stored value.
  ModeProgress();
  TouchControl::I().SetLevel(nullptr);
  LevelControl::I().ActiveUpdate(false);
  // The end may be told by a note of one of these keys.
  for (const auto& [number, key] : std::exchange(levelToneKeys_, {}))
    if (key) key->StopTone();
  playPause_.Stop();
  // A second call stops the wait that the first one began and, as isOver_ is already set, takes
  // the picture away at once.
  leave_.Stop();
  // What comes next fades in over the picture; only another level wants its place at once.
  if (std::exchange(isOver_, true)) return ExitLevelMode();
  leave_ = engine::StartRoutine(this, LeaveLater(this));
}

engine::Routine PlayModeBase::LeaveLater(PlayModeBase* self) {
  constexpr double kCoveredAfter = 0.8;
  co_await engine::Seconds(kCoveredAfter);
  self->ExitLevelMode();
}

void PlayModeBase::ExitLevelMode() {
  // A run that failed before its camera was set has nothing to hide.
  if (sceneCamera_) sceneCamera_->Object()->SetActive(false);
}

void PlayModeBase::LevelStart_SDK() {
  auto& reports = KRMSDK::ReportManager::Instance();
  auto record = reports.GetNewReportJsonData<KRMSDK::NewReport::JsonProperties::game_start>();
  record->mode_level = LevelId;
  reports.NewReportGameStart(record, LevelId);
  ++ProcessControl::I().SDK_StartLevelCount;
  ProcessControl::I().ShowInsertAD();
}

Audio::ToneKeyBase* PlayModeBase::FirstKey() const {
  // Null when there are no keys or the first entry holds none, so callers must test it.
  return levelToneKeys_.empty() ? nullptr : levelToneKeys_.begin()->second.Get();
}

Audio::ToneKeyBase* PlayModeBase::FindKey(int toneKeyIndex) const {
  const auto* key = levelToneKeys_.Find(toneKeyIndex);
  return key ? key->Get() : nullptr;
}

bool PlayModeBase::IsLockLevelHP() const {
  return Player::PlayerControl::I().IsLockLevelHP(LevelId);
}

void PlayModeBase::PlayTone(const MusicPlayConfig& musicConfig, float forcePercent) {
  AudioControl::I().PlayTone(musicConfig, forcePercent);
}

bool PlayModeBase::PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) {
  AudioControl::I().PlayTone(musicConfig, forcePercent, inMs);
  return true;
}

void PlayModeBase::ShowReliveUI() {
  Screens::Open("ReliveUI");
}

void PlayModeBase::Succeed() {
  LevelControl& levels = LevelControl::I();
  // The activities settle before the level control ends the level. Its second argument tells
  // success from failure; Fail passes false.
  levels.PlayFunSettleStatistic();
  levels.LevelOver(true, true);
}

void PlayModeBase::Fail(bool isReport) {
  LevelControl& levels = LevelControl::I();
  // Unlike in Succeed, nothing is settled here, and only the main activity is told, if there is
  // one.
  if (PlayFunBase* main = levels.MainPlayFun()) main->PlayModeOver();
  levels.LevelOver(isReport, false);
}

}  // namespace Proj_Pvlo::Level
