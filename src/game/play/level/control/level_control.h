#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/render/texture.h"
#include "engine/routine/routine.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/control.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_play_config.h"

namespace Proj_Pvlo::Level {

class PlayFunBase;
class PlayModeBase;

// Starts, pauses and ends levels. Every screen that plays a level goes through it.
class LevelControl : public GameFrame::ControlBase<LevelControl> {
 public:
  LevelControl();
  ~LevelControl() override;
  void OnDispose() override;

  int LevelId = 0;  // the level being played, or the last one
  std::shared_ptr<PlayModeBase> PlayModeInstance;
  GameFrame::OrderedMap<GamePlayFun, std::shared_ptr<PlayFunBase>> PlayFunInstances;
  // None while no activity plays.
  PlayFunBase* MainPlayFun() const;

  // Asks for a run of the activity in GameDefine::PlayFun; `startCallback` is called when it can be paid.
  void GameStart(int playFunId, std::function<void()> startCallback = nullptr);
  // Loads the level and opens its screens. For activities.
  void StartPlayMode(int levelId);
  // An instrument to play on without a song.
  void StartFreePlay(GamePlayMode mode);
  // The level information has been read: the notes begin to fall, once the advert between the levels has
  // gone.
  void LevelStart();
  void LevelPlayPause(bool isPlay, bool isFirstStart);
  void LevelOver(bool isReport, bool isLevelSuccess);
  void PlayFunSettleStatistic();  // the level is won: its result and all that it counts for
  // Loading the level has failed: gives the energy back, leads to where the run was started and tells why.
  void LeaveUnloadedLevel(const std::string& tip);

  using MusicRows = std::shared_ptr<const std::vector<MusicPlayConfig>>;
  // Answers during the call; with none when the level has no notes that can be read.
  void LoadMusicPlayConfig(int levelId, const std::function<void(const MusicRows&)>& loadOver);

  // From the tables to the home screen: level archive, piano, pictures.
  engine::Routine Init_Confuse_ZipConfig();

  // Pictures of songs and skins. Covers are always answered, with the built-in one if need be.
  void LoadMusicPost(int musicId, std::function<void(engine::SpriteRef)> loadOverCallBack);
  void LoadSkinSceneGIF(int skinSceneId, std::function<void(int skinSceneId)> loadOverCallBack);
  // The files' bytes by skin, until the screen that shows them is closed.
  GameFrame::OrderedMap<int, std::string>& allSkinSceneGIF() const;

 private:
  void LevelsUnpacked();
  static void LoadGameResource();
  void MakePlayFuns();
  void ClearPlayFuns();
  void ReportOver(bool isLevelSuccess);
};

}  // namespace Proj_Pvlo::Level
