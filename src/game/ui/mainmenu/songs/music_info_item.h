#pragma once

#include "game/ui/common/song_row.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

// A song in the list of songs. The list gives it another song whenever its cell comes into view again. A tap
// selects the song, a tap on the cover also plays or pauses its preview.
class MusicInfoItem : public SongRow {
 public:
  bool IsPlay() const { return isPlay_; }      // its preview sounds
  bool IsUnlock() const { return isUnlock_; }  // the player may play it

  void OnRenderer(const MusicConfig* song);
  void Refresh() override;
  void IsInPlay(bool isPlay);

  void Awake() override;

 private:
  void ShowFinishedLevels();
  void Select();
  void PlayPuaseMusic();
  void LoadMusicOver();

  ObjectPart objLevelSettle{this, "objLevelSettle"};
  ObjectPart objInPlay{this, "objInPlay"};
  ObjectPart objLock{this, "objLock"};
  ObjectPart objNew{this, "objNew"};

  bool isPlay_ = false, isUnlock_ = false;
  bool isAwaited_ = false;  // the player asked for a preview that is still on its way
  ShownEffect effect_playSound;
};

}  // namespace Proj_Pvlo::UI
