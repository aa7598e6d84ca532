#pragma once

#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/modules/registry.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::Level {

// The activity side of one run of a level: which level a request means, what is counted while it runs, what
// is settled at its end and which screen follows. The level control makes one for each activity that takes
// part in the run; the main one starts the run and shows its result, the others only count.
class PlayFunBase {
 public:
  virtual ~PlayFunBase() = default;

  virtual int PlayFunId() const = 0;
  virtual void PlayFunId(int playFunId) = 0;
  // Starts the run that the id names: works out the level and calls StartPlayMode.
  virtual void InitPlayFun(int playFunId) = 0;
  // Sets the play mode of the level and hands it to the level control.
  virtual void StartPlayMode(int levelId);
  // Whether the present run counts for this activity.
  virtual bool IsPlayFunWork() = 0;
  virtual void StartStatistic() = 0;
  // After a run that succeeded.
  virtual void SettleStatistic() = 0;
  virtual void RefreshStatistic(const GameFrame::MsgArgs& args) = 0;
  // Prepares the screen over the field.
  virtual void ShowMainUI() = 0;
  // The base counts the completed level, which may ask for a rating; the activities go on from there.
  virtual void PlayModeSuccess();
  virtual void PlayModeOver() = 0;
  virtual void PlayModeExit() = 0;
  // Drops the state of the finished run.
  virtual void ClearModeData() = 0;
};

// The activities that can be played; their rooms add them.
using PlayFunRegistry = GameFrame::Registry<GamePlayFun, PlayFunBase>;

}  // namespace Proj_Pvlo::Level
