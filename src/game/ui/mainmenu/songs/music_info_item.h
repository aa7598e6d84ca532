#pragma once

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_item.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"

namespace Proj_Pvlo::UI {

// A song in the list of songs. The list gives it another song whenever its cell comes into view again. A tap
// selects the song, a tap on the cover also plays or pauses its preview.
class MusicInfoItem : public GameFrame::BaseItem {
 public:
  int MusicId() const { return musicId_; }
  bool IsPlay() const { return isPlay_; }      // its preview sounds
  bool IsUnlock() const { return isUnlock_; }  // the player may play it

  void SetData(int musicId);
  void Refresh() override;
  void IsSelect(bool isSelect);
  void IsInPlay(bool isPlay);

  void Awake() override;
  void Dispose() override;  // the cell belongs to the list

 private:
  void ShowFinishedLevels();
  void Select();
  void PlayPuaseMusic();
  void LoadMusicOver();

  GameFrame::Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  GameFrame::Part<engine::Image> imgSelect{this, "imgSelect"};
  GameFrame::Part<engine::CanvasGroup> objInfo{this, "objInfo"};
  GameFrame::Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  GameFrame::Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  GameFrame::ObjectPart objMusicTagList{this, "objMusicTagList"};
  GameFrame::ObjectPart musicInfoTagItem{this, "musicInfoTagItem"};
  GameFrame::ObjectPart objLevelSettle{this, "objLevelSettle"};
  GameFrame::ObjectPart objInPlay{this, "objInPlay"};
  GameFrame::ObjectPart objLock{this, "objLock"};
  GameFrame::ObjectPart objNew{this, "objNew"};

  int musicId_ = 0;
  bool isPlay_ = false, isUnlock_ = false;
  bool isAwaited_ = false;  // the player asked for a preview that is still on its way
  SongCover cover_;
  SongTags musicUserTags;
  GameFrame::ShownEffect effect_playSound;
  engine::Tween fadeIn_;
};

}  // namespace Proj_Pvlo::UI
