/*
 * Declares one row of the chapter list, which stands for different songs as the list scrolls. The
 * song is known by musicId_ alone, and its texts, buttons and scores are looked up again at each
 * refresh. The row can only read from its screen, through a const reference; what it wants done
 * there it sends as a message.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/song_tags.h"
#include "game/ui/mainmenu/songs/song_lock.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

// Only declared, because chapter_ui.h includes this header and the two would otherwise include
// each other.
class ChapterUI;

// A song of the chapter screen: its preview, the best score in the chosen difficulty, and the way to its
// modes or what it costs.
class MusicChaterItem : public GameFrame::BaseItem {
 public:
  explicit MusicChaterItem(const ChapterUI& screen) : screen_(screen) {}

  int MusicId() const { return musicId_; }
  void OnRenderer(const MusicConfig* song);
  void SetData(int musicId);
  // Looks musicId_ up without testing for 0, so the row must have been given a song first.
  void Refresh() override;
  // 0 to 1, while its preview sounds or waits.
  void ShowProgress(float progress) { imgPlayNowPro->fill = progress; }
  // Another song sounds, or none.
  void RecoverPuase();
  void Awake() override;

 private:
  void ShowPlaying(bool isPlay);
  void PlayPause();
  void ShowScore();
  void ShowLock();
  void Unlock();

  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Image> imgPlayNowPro{this, "imgPlayNowPro"};
  Part<engine::Button> btnPlayPause{this, "btnPlayPause"};
  Part<engine::Image> imgPlayPause{this, "imgPlayPause"};
  ObjectPart objTurning{this, "objTurning"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  ObjectPart objMusicTagList{this, "objMusicTagList"};
  ObjectPart musicInfoTagItem{this, "musicInfoTagItem"};
  ObjectPart objPlayerScore{this, "objPlayerScore"};
  Part<engine::Text> textPlayerScore{this, "textPlayerScore"};
  Part<engine::Image> imgScore{this, "imgScore"};
  Part<engine::Button> btnPlay{this, "btnPlay"};
  Part<engine::Button> btnFreeTimeNow{this, "btnFreeTimeNow"};
  Part<engine::Button> btnLock{this, "btnLock"};
  Part<engine::Text> textLockParam{this, "textLockParam"};
  Part<engine::Image> imgLockIcon{this, "imgLockIcon"};
  Part<GameFrame::Tools::UIVideoBtn> btnLockAD{this, "btnLockAD"};

  // Not owned: the screen must outlive the row, which asks it for the difficulty at each refresh.
  const ChapterUI& screen_;
  int musicId_ = 0;
  // What the button shows. PlayPause flips it first and then makes the audio follow.
  bool isPlay_ = false;
  // Chosen by ShowLock and used by Unlock, so the currency shown is the one that is paid.
  MusicUnLockType price_ = MusicUnLockType::T3_Gold;
  SongCover cover_;
  SongTags musicUserTags;
};

}  // namespace Proj_Pvlo::UI
