#pragma once

#include "game/ui/mainmenu/result/next_song.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// The result of a level that was chosen in the song list, with a song to play next.
class SettleUI : public SettleBase {
  GF_SCREEN(SettleUI, "MainMenu")

 protected:
  void InitSettleInfo() override;
  void BindButtons() override;
  void GoBack() override;

 private:
  void TellWhatIsOpen();

  ObjectPart objOpened{this, "objOpened"};
  NextSong next_{this};
  const MusicConfig* Recommend = nullptr;
};

}  // namespace Proj_Pvlo::UI
