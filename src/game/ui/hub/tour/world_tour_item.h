#pragma once

#include <functional>

#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/ui/common/song_cover.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// A stop of the world tour in the strip: its song, which levels of it are won, and in the middle of the strip
// the button that plays it, or opens it for a video.
class WorldTourItem : public GameFrame::BaseItem {
 public:
  std::function<void(int worldTourId)> tapped;
  void SetData(int worldTourId);
  void SelectItem(bool isSelect);
  void Awake() override;
  void Refresh() override;

 private:
  void ShowWonLevels(int musicId);
  void ShowButtons();
  static engine::Routine OpenLock(WorldTourItem* self);
  void ShowLight(float share);

  Part<engine::Text> textTourId{this, "textTourId"};
  Part<engine::Image> imgLevelPost{this, "imgLevelPost"};
  Part<engine::Text> textMusicName{this, "textMusicName"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  ObjectPart objSCount{this, "objSCount"};  // a child for each difficulty: won, not won
  ObjectPart objMusicLock{this, "objMusicLock"};
  Part<GameFrame::Tools::UIVideoBtn> btnMusicUnlockAD{this, "btnMusicUnlockAD"};
  Part<engine::Button> btnStart{this, "btnStart"};
  Part<engine::Image> imgSelect{this, "imgSelect"};
  ObjectPart SlideSelectedImg{this, "SlideSelectedImg"};

  int worldTourId_ = 0, musicId_ = 0;
  bool isSelected_ = false, isUnlock_ = false, isShown_ = false;
  float light_ = 0;
  engine::Tween lighting_;
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
