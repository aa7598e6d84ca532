#pragma once

#include <vector>

#include "engine/ui/graphic.h"
#include "framework/ui/ui_object.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"

namespace Proj_Pvlo::UI {

// The chosen song above its levels: cover, title, composer and labels; a part of a screen, as a Part is.
class SongHeading {
 public:
  explicit SongHeading(GameFrame::UIObject* owner);
  void Show(int musicId);
  std::vector<engine::SceneObject*> Objects() const;

 private:
  GameFrame::Part<engine::Image> imgMusicIcon;
  GameFrame::Part<engine::Text> textMusicTitle, textMusicAuthor;
  GameFrame::ObjectPart objOneMusicTagList, objOneMusicTag;
  SongCover cover_;
  SongTags musicUserTags;
};

}  // namespace Proj_Pvlo::UI
