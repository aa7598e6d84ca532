/*
 * Fills the heading of a chosen song from its row in the music table and the labels that the level
 * manager gives for it. The cover and the labels are members because they remember the last song:
 * the one to drop late pictures, the other to use its copies again.
 */
#include "game/ui/common/song_heading.h"

#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"

namespace Proj_Pvlo::UI {

SongHeading::SongHeading(GameFrame::UIObject* owner)
    : imgMusicIcon(owner, "imgMusicIcon"),
      textMusicTitle(owner, "textMusicTitle"),
      textMusicAuthor(owner, "textMusicAuthor"),
      objOneMusicTagList(owner, "objOneMusicTagList"),
      objOneMusicTag(owner, "objOneMusicTag") {}

void SongHeading::Show(int musicId) {
  const MusicConfig& song = MusicTables::Instance().dicMusic.At(musicId);
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  cover_.Show(musicId, imgMusicIcon.Get());
  musicUserTags.Show(Data<Level::LevelManager>().GetMusicUserTags(musicId), objOneMusicTag.Get(),
                     objOneMusicTagList.Get());
}

std::vector<engine::SceneObject*> SongHeading::Objects() const {
  // The pattern of the labels is left out; the copies that are seen stand in the list.
  return {imgMusicIcon.Object(), textMusicTitle.Object(), textMusicAuthor.Object(),
          objOneMusicTagList.Object()};
}

}  // namespace Proj_Pvlo::UI
