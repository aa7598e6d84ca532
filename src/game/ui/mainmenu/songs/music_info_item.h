#pragma once

#include "game/ui/common/song_row.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

// A song in the list of songs. The list gives it another song whenever its cell comes into view again. A tap
// selects the song, a tap on the cover also plays or pauses its preview. While the song is being fetched the
// cover shows how much has come, and a tap calls it off.
class MusicInfoItem : public SongRow {
 public:
  bool IsPlay() const { return isPlay_; }  // its preview sounds

  void OnRenderer(const MusicConfig* song);
  void Refresh() override;
  void IsInPlay(bool isPlay);

  void Awake() override;

 private:
  void ShowFinishedLevels();
  void Select();
  void PlayPuaseMusic();
  void ShowProgress();

  ObjectPart objLevelSettle{this, "objLevelSettle"};
  ObjectPart objInPlay{this, "objInPlay"};
  ObjectPart objLock{this, "objLock"};
  ObjectPart objNew{this, "objNew"};
  ObjectPart objFetch{this, "objFetch"};
  Part<engine::Image> imgFetched{this, "imgFetched"};

  bool isPlay_ = false;
  ShownEffect effect_playSound;
};

}  // namespace Proj_Pvlo::UI
