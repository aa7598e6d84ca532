#pragma once

#include "engine/ui/graphic.h"
#include "framework/ui/ui_object.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

// The card beside a result that leads on to another song; a part of a screen, as a Part is.
class NextSong {
 public:
  explicit NextSong(GameFrame::UIObject* owner);
  // Unseen until FadeIn: it comes when the result has been told.
  void Show(const MusicConfig& music);
  void FadeIn();
  void Hide() { objRecommend->SetActive(false); }
  const GameFrame::PartBase& Cover() const { return imgRecomMusicPost; }  // to be tapped

 private:
  GameFrame::ObjectPart objRecommend;
  GameFrame::Part<engine::Image> imgRecomMusicPost;
  GameFrame::Part<engine::Text> textRecomMusicTitle, textRecomMusicAuthor;
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
