#pragma once

#include <functional>
#include <memory>
#include <string>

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
  // From the first module to the title; ends with the run that it belongs to.
  static engine::Routine StartUp(engine::Mortal* run, std::function<void()> instead);
  static engine::Routine InitialiseModules(engine::Mortal* run);
  static engine::Routine OpenTables();
  static bool LoadTables();  // from here on there are texts; false when the game can't run with the tables
  static engine::Routine AskToTryAgain();
  static engine::Routine OpenLoadingUI();
  void DriveFrames();
  void OfferRestart();
  void StartRun();
  // The screen is covered and everything saved: ends all that belongs to the game, and begins anew.
  void Restart(const std::string& sceneBetween);
  void FollowFocus();
  static void StartLogic();
  void Save();

  engine::Subscription leaving_;
  std::unique_ptr<engine::Mortal> run_;  // from one start of the game to the next
  std::function<void()> instead_;
  bool quitted_ = false, isRestarted_ = false;
  bool hasWindowFocus_ = true, isCovered_ = false;
};

}  // namespace Proj_Pvlo
