#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/routine/routine.h"
#include "framework/core/modules/control.h"

namespace Proj_Pvlo {

enum class LoadingState {
  PatchSystem,
  UnZipAsset,
  InitAudioSource,
  InitConfuseReader,
  InitSetting,
  LoadOver,
  Login,
};

// What the start-up asks of the rooms above; they fill it in before the game starts.
struct GameHost {
  // The game's controls, in the order in which they are updated.
  std::vector<std::function<std::shared_ptr<GameFrame::IControl>()>> controls;
  std::function<void()> registerDataManagers;
  std::function<void()> readAhead;  // what the title waits for, while the first picture is being made
  std::function<void()> loadLoadingEffects;  // of the open loading screen
  std::function<void()> startGame;           // the way from the loading screen to the title
};

// Brings the game from nothing to its first screen, drives it every frame, and saves when the player leaves.
class MineGameMain : public engine::Mortal {
 public:
  static MineGameMain& Instance();
  static GameHost& Host();

  // The player has entered the game: from now on leaving saves and pauses.
  static inline bool EnterGame = false;

  // `instead`: what to do once the framework runs, in place of the game.
  void Start(std::function<void()> instead = nullptr);
  void OnApplicationFocus(bool focused);
  // Something of the device lies over the game, which has no focus until that is gone.
  void SetCovered(bool covered);
  void OnApplicationQuit();

 private:
  static engine::Routine StartUp(MineGameMain* self, std::function<void()> instead);
  static engine::Routine InitialiseModules(MineGameMain* self);
  static engine::Routine OpenTables();
  static bool LoadTables();  // from here on there are texts; false when the game can't run with the tables
  static engine::Routine AskToTryAgain();
  static engine::Routine OpenLoadingUI();
  void DriveFrames();
  void FollowFocus();
  void StartLogic();
  void Save();

  bool quitted_ = false;
  bool hasWindowFocus_ = true, isCovered_ = false, hasFocus_ = true;
};

}  // namespace Proj_Pvlo
