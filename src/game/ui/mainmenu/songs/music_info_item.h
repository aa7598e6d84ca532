#pragma once

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

// A song in the list of songs. The list gives it another song whenever its cell comes into view again. A tap
// selects the song, a tap on the cover also plays or pauses its preview.
class MusicInfoItem : public GameFrame::BaseItem {
 public:
  int MusicId() const { return musicId_; }
  bool IsPlay() const { return isPlay_; }      // its preview sounds
  bool IsUnlock() const { return isUnlock_; }  // the player may play it

  void OnRenderer(const MusicConfig* song);
  void SetData(int musicId);
  void Refresh() override;
  void IsSelect(bool isSelect);
  void IsInPlay(bool isPlay);

  void Awake() override;

 private:
  void ShowFinishedLevels();
  void Select();
  void PlayPuaseMusic();
  void LoadMusicOver();

  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Image> imgSelect{this, "imgSelect"};
  Part<engine::CanvasGroup> objInfo{this, "objInfo"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  ObjectPart objMusicTagList{this, "objMusicTagList"};
  ObjectPart musicInfoTagItem{this, "musicInfoTagItem"};
  ObjectPart objLevelSettle{this, "objLevelSettle"};
  ObjectPart objInPlay{this, "objInPlay"};
  ObjectPart objLock{this, "objLock"};
  ObjectPart objNew{this, "objNew"};

  int musicId_ = 0;
  bool isPlay_ = false, isUnlock_ = false;
  bool isAwaited_ = false;  // the player asked for a preview that is still on its way
  SongCover cover_;
  SongTags musicUserTags;
  ShownEffect effect_playSound;
  engine::Tween fadeIn_;
};

}  // namespace Proj_Pvlo::UI
