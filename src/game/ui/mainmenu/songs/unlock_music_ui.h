#pragma once

#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

// A song has been unlocked. Several are announced one after another.
class UnlockMusicUI : public GameFrame::BaseUI {
  GF_SCREEN(UnlockMusicUI, "MainMenu")
  UnlockMusicUI();
  void Awake() override;
  void Refresh() override;
  void Dispose() override;

 private:
  GameFrame::Part<engine::Button> btnGet{this, "btnGet"};
  GameFrame::Part<engine::Image> imgMusicPost{this, "imgMusicPost"};
  GameFrame::Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  GameFrame::Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  GameFrame::ObjectPart objTitle{this, "objTitle"};

  int musicId = 0;
  SongCover cover_;
  GameFrame::ShownEffect effect_title_id, effect_icon_id;
};

}  // namespace Proj_Pvlo::UI
