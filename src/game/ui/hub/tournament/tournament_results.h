#pragma once

#include "game/ui/mainmenu/result/game_over_base.h"
#include "game/ui/mainmenu/result/next_song.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// A level of the tournament was won; beside the result stand the player's best score and rank.
class Settle_TopTour_UI : public SettleBase {
  GF_SCREEN(Settle_TopTour_UI, "Activity")

 private:
  Part<engine::Image> TopTourInfo{this, "TopTourInfo"};
  Part<engine::Text> ChanllengeText{this, "ChanllengeText"};
  Part<engine::Text> BestScore{this, "BestScore"};
  Part<engine::Text> BestRank{this, "BestRank"};
  ObjectPart scvAchieveList{this, "scvAchieveList"};
  ObjectPart achievePattern_{this, "AchieveItem"};
  NextSong next_{this};
};

class GameOver_TopTour_UI : public GameOverBase {
  GF_SCREEN(GameOver_TopTour_UI, "Activity")
};

}  // namespace Proj_Pvlo::UI
