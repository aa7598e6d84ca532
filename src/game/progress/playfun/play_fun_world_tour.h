#pragma once

#include "game/progress/playfun/play_fun_level.h"

namespace Proj_Pvlo {

// A level at a stop of the world tour. A win leads on to the next stop.
class PlayFun_WorldTour : public PlayFunLevel {
 public:
  void InitPlayFun(int playFunId) override;
  void PlayModeSuccess() override;
  void PlayModeOver() override;
  void PlayModeExit() override;

  int WorldTourId = 0;  // the stop; 0 for a song that none has
};

}  // namespace Proj_Pvlo
