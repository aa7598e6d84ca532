#pragma once

#include "game/ui/mainmenu/result/game_over_base.h"
#include "game/ui/mainmenu/result/next_song.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// A level of the world tour was won; beside the result stands the next stop.
class Settle_WorldTour_UI : public SettleBase {
  GF_SCREEN(Settle_WorldTour_UI, "Activity")

 protected:
  void InitSettleInfo() override;
  void BindButtons() override;

 private:
  NextSong next_{this};
  Part<engine::Text> textNext{this, "textNext"};
  int recommendWorldTourId = 0;
};

class GameOver_WorldTour_UI : public GameOverBase {
  GF_SCREEN(GameOver_WorldTour_UI, "Activity")
};

}  // namespace Proj_Pvlo::UI
