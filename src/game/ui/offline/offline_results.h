#pragma once

#include "game/ui/mainmenu/result/game_over_base.h"
#include "game/ui/mainmenu/result/next_song.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// The result of a level of the offline mode, with another of its songs to play next.
class Settle_OfflineUI : public SettleBase {
  GF_SCREEN(Settle_OfflineUI, "Activity")

 protected:
  void InitSettleInfo() override;
  void BindButtons() override;
  void GoBack() override;

 private:
  NextSong next_{this};
  const MusicConfig* Recommend = nullptr;
};

class GameOver_OfflineUI : public GameOverBase {
  GF_SCREEN(GameOver_OfflineUI, "Activity")

 protected:
  void GoBack() override;
};

}  // namespace Proj_Pvlo::UI
