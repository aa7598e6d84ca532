#pragma once

#include "game/ui/mainmenu/result/game_over_base.h"
#include "game/ui/mainmenu/result/played_level.h"

namespace Proj_Pvlo::UI {

// A level chosen in the song list was lost.
class GameOverUI : public GameOverBase {
  GF_SCREEN(GameOverUI, "MainMenu")

 protected:
  void GoBack() override { PlayedLevel().OpenSong(); }
};

}  // namespace Proj_Pvlo::UI
