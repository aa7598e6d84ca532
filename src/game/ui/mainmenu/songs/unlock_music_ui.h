/*
 * Takes the id of an unlocked song as its argument and shows the song's cover, title and author
 * until the button is tapped. As it closes it asks LevelManager for the next announcement, and if
 * none has opened, it turns an open song list to this song.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

// A song has been unlocked. Several are announced one after another.
class UnlockMusicUI : public GameFrame::BaseUI {
  GF_SCREEN(UnlockMusicUI, "MainMenu")
  UnlockMusicUI() { UINode = EUINode::UITip; }
  void Awake() override;
  void Refresh() override;
  void CloseBefore() override;

 private:
  Part<engine::Button> btnGet{this, "btnGet"};
  Part<engine::Image> imgMusicPost{this, "imgMusicPost"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  ObjectPart objTitle{this, "objTitle"};

  // Set in Awake from the screen's argument, before Refresh and CloseBefore need it.
  int musicId = 0;
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
