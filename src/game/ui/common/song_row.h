#pragma once

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"

namespace Proj_Pvlo::UI {

// A song in a list, on the fragment `songRow`: cover, title, composer and labels, with a frame round the
// chosen one.
class SongRow : public GameFrame::BaseItem {
 public:
  int MusicId() const { return musicId_; }
  // Fades in when it is another song than before.
  void SetData(int musicId);
  void Refresh() override;
  void IsSelect(bool isSelect);

 protected:
  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};

 private:
  Part<engine::Image> imgSelect{this, "imgSelect"};
  Part<engine::CanvasGroup> objInfo{this, "objInfo"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  ObjectPart objMusicTagList{this, "objMusicTagList"};
  ObjectPart musicInfoTagItem{this, "musicInfoTagItem"};

  int musicId_ = 0;
  SongCover cover_;
  SongTags musicUserTags;
  engine::Tween fadeIn_;
};

}  // namespace Proj_Pvlo::UI
