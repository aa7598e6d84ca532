#pragma once

#include <cstdint>
#include <string>

#include "engine/base/handle.h"
#include "engine/routine/routine.h"

namespace KRMSDK::Evaluate {

// How the player is asked to rate the game.
enum class EvaluateMode : int32_t {
  Close = 0,
  old = 1,  // three answers
  new2Point4 = 2,
  new2Point5 = 3,
  new2Point51 = 4,  // one question
  new3Point4 = 5,
  new3Point5 = 6,
};
// Of an online parameter such as "2.4"; what is unknown means stars.
EvaluateMode ModeOf(const std::string& text);
// Stars that lead to the store; fewer lead to a letter to us.
int32_t MinGoodStars(EvaluateMode mode);

// A game's own prompt that thanks for a good rating with a reward.
class IDriveEvaluateProcedure : public engine::Mortal {
 public:
  virtual void OpenDirveEvaluateUI() = 0;
  virtual void SendReward() = 0;  // some seconds after a good choice: the player is in the store then
  virtual void CloseDirveEvaluateUI() = 0;

  void StartDriveEvaluate(const std::string& mode);
  // The stars that the player has chosen in the game's prompt; the first choice counts.
  void UserChoise(int32_t StarNum);

 private:
  static engine::Routine RewardLater(IDriveEvaluateProcedure* self);

  EvaluateMode evaluateMode_ = EvaluateMode::new3Point4;
  bool isChose_ = false;
};

}  // namespace KRMSDK::Evaluate
