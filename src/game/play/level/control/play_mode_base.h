#pragma once

#include <string>

#include "engine/base/handle.h"
#include "engine/render/drawable.h"
#include "engine/routine/routine.h"
#include "engine/scene/scene_object.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/registry.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/notes/tone_field.h"
#include "game/play/level/media/level_media.h"
#include "game/play/touch/judging/touch_level.h"

namespace Proj_Pvlo::Level {

// One run of a level in one play mode: its notes, keys and camera, from the first loading step to the end.
// The steps follow one another, each begun by the end of the one before: InitGameMode, InitAudioOver,
// ResourceLoadOver, InitKeyArrange, InitModeInfo. A step that can't be done calls FailLoading.
class PlayModeBase : public engine::Mortal, public Audio::ToneField, public Touch::TouchLevel {
 public:
  int LevelId = 0;
  engine::Handle<engine::SceneObject> MusicKeyPat;  // the keys hang below it

  // How much of the song has been played, 0 to 1; it never falls and outlives the level.
  float ModeProgress();

  virtual void InitGameMode(int levelId);
  virtual void LevelStart();
  // Twice is harmless.
  virtual void LevelOver();
  void LevelPlayPause(bool isPlay, bool isFirstStart) override;
  // All is loaded, the notes can begin.
  bool IsReady() const { return isReady_; }
  bool IsOver() const { return isOver_; }
  // What the player has paid for a run that can't be loaded.
  int TakeBackEnergy() { return std::exchange(energyPaid_, 0); }

  const GameFrame::OrderedMap<int, MusicPlayConfig>& NowLevelMusicInfo() const override { return rows_; }
  const Keys& LevelToneKeys() const override { return levelToneKeys_; }
  Audio::ToneKeyBase* FindKey(int toneKeyIndex) const override;
  engine::Camera* SceneCamera() const override { return sceneCamera_.Get(); }
  const LevelConfig& Config() const override { return *config_; }
  bool IsLockLevelHP() const override;
  void PlayTone(const MusicPlayConfig& musicConfig, float forcePercent) override;
  bool PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) override;
  void ShowReliveUI() override;
  void Succeed() override;
  void Fail(bool isReport) override;

 protected:
  virtual void InitAudioOver() = 0;
  virtual void ResourceLoadOver() = 0;
  virtual void InitKeyArrange(int keyArrangeId) = 0;
  virtual void InitModeInfo() = 0;
  // Waits where the mode wants it, then lets keys, scenery and touches go or stand.
  virtual engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) = 0;
  // Takes the picture away. Twice is harmless.
  virtual void ExitLevelMode();

  // The first step's end: with the instrument of the mode InitAudioOver follows.
  void LoadInstrument();
  // As the row says, with the picture behind everything filling the view.
  void SetUpCamera(const KeyArrangeConfig& row);
  // The notes that this mode can play, or false when there are none.
  bool TakeMusicRows(const std::function<bool(const MusicPlayConfig&)>& isPlayable);
  void PayEnergy();
  void LevelStart_SDK();
  void SetReady() { isReady_ = true; }
  // Leaves the level, which can't be loaded. `tip` is what the player is told.
  void FailLoading(const std::string& reason, const std::string& tip = "LoadMusic.Error");

  Audio::ToneKeyBase* FirstKey() const;

  Keys levelToneKeys_;
  engine::Handle<engine::Camera> sceneCamera_;

 private:
  static engine::Routine LeaveLater(PlayModeBase* self);

  const LevelConfig* config_ = nullptr;
  GameFrame::OrderedMap<int, MusicPlayConfig> rows_;
  engine::RoutineRef playPause_, leave_;
  float modeProgress_ = 0;
  int energyPaid_ = 0;
  bool isOver_ = false;
  bool isReady_ = false;
};

// The modes that can be played; RegisterPlay adds them.
using PlayModeRegistry = GameFrame::Registry<GamePlayMode, PlayModeBase>;

}  // namespace Proj_Pvlo::Level
