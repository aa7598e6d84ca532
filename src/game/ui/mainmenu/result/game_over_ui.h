#pragma once

#include "game/ui/mainmenu/result/game_over_base.h"

namespace Proj_Pvlo::UI {

// A level chosen in the song list was lost.
class GameOverUI : public GameOverBase {
  GF_SCREEN(GameOverUI, "MainMenu")

 protected:
  void GoBack() override { PlayedLevel().OpenSong(); }
};

// A step of the ladder was lost.
class GameOver_BreakLevel_UI : public GameOverBase {
  GF_SCREEN(GameOver_BreakLevel_UI, "Activity")
};

}  // namespace Proj_Pvlo::UI
