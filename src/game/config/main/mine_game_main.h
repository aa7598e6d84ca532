#pragma once

#include <functional>

#include "engine/base/subscription.h"
#include "engine/routine/routine.h"
#include "game/config/shared/game_state.h"

namespace Proj_Pvlo {

// Brings the game from nothing to its first screen, drives it every frame, and saves when the player leaves.
class MineGameMain : public GameState, public engine::Mortal {
 public:
  static MineGameMain& Instance();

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

  engine::Subscription leaving_;
  bool quitted_ = false;
  bool hasWindowFocus_ = true, isCovered_ = false, hasFocus_ = true;
};

}  // namespace Proj_Pvlo
