/*
 * Asks for a song's cover, keeps the image invisible meanwhile, and shows the picture only if the
 * same song is still wanted when it arrives.
 */
#include "game/ui/common/song_cover.h"

#include "game/play/level/control/level_control.h"

namespace Proj_Pvlo::UI {

void SongCover::Show(int musicId, engine::Image* image) {
  // Asking again for what is already there must not blank it.
  if (!image || (musicId == musicId_ && image_ == image)) return;
  musicId_ = musicId;
  image_ = image;
  image->SetAlpha(0);  // never the cover of the song before
  Level::LevelControl::I().LoadMusicPost(
      musicId, [self = engine::Handle<SongCover>(this), musicId](engine::SpriteRef post) {
        if (!self || self->musicId_ != musicId || !self->image_) return;
        self->image_->sprite = std::move(post);
        self->image_->SetAlpha(1);
      });
}

}  // namespace Proj_Pvlo::UI
