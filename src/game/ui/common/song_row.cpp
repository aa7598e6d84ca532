/*
 * Shows one song of a list and lets the row be used again for another. SetData decides whether the
 * song is new, Refresh draws it, and the selection frame is handled apart from both.
 */
#include "game/ui/common/song_row.h"

#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"

namespace Proj_Pvlo::UI {

void SongRow::SetData(int musicId) {
  // The same song is drawn again without a fade, so renewing a list doesn't make it flicker.
  if (musicId == musicId_) return Refresh();
  musicId_ = musicId;
  Refresh();
  // A fade still running would go on writing the alpha that is set to 0 below.
  fadeIn_.Kill();
  objInfo->alpha = 0;
  fadeIn_ = engine::Animate(this, 0.3f, [this](float t) {
    if (objInfo) objInfo->alpha = t;
  });
}

void SongRow::Refresh() {
  const MusicConfig& song = MusicTables::Instance().dicMusic.At(musicId_);
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  cover_.Show(musicId_, imgMusicIcon.Get());
  musicUserTags.Show(Data<Level::LevelManager>().GetMusicUserTags(musicId_), musicInfoTagItem.Get(),
                     objMusicTagList.Get());
}

void SongRow::IsSelect(bool isSelect) {
  engine::SceneObject* mark = imgSelect.Object();
  // Choosing the chosen row again must not start the frame anew.
  if (!mark || mark->ActiveSelf() == isSelect) return;
  mark->SetActive(isSelect);
  if (!isSelect) return;
  imgSelect->fill = 0;
  engine::Animate(imgSelect.Get(), 0.2f, [image = imgSelect.Get()](float t) { image->fill = t; });
}

}  // namespace Proj_Pvlo::UI
