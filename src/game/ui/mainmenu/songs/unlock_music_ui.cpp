#include "game/ui/mainmenu/songs/unlock_music_ui.h"

#include "engine/scene/scene_object.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/level_manager.h"

namespace Proj_Pvlo::UI {

void UnlockMusicUI::Awake() {
  musicId = GetArg<int>();
  OnTap(btnGet, AudioDefine::close, [this] { CloseSelf(); });
  PlaySound(AudioDefine::ui_getReward);
  ShowEffect(UiEffect::RewardTitle, objTitle);
  ShowEffect(UiEffect::UnlockedLight, imgMusicPost->Object()->Parent());
}

void UnlockMusicUI::Refresh() {
  const MusicConfig* song = MusicTables::Instance().dicMusic.Find(musicId);
  if (!song) return;
  textMusicTitle->SetKey(song->title);
  textMusicAuthor->SetKey(song->author);
  cover_.Show(musicId, imgMusicPost.Get());
}

// The list behind it is in its place before it comes into sight.
void UnlockMusicUI::CloseBefore() {
  // Not when the game ends: the other songs wait for the next time.
  if (!GameFrame::GameFrameEntry::IsStarted()) return;
  Data<Level::LevelManager>().ShowUnlockMusicUI();
  if (!Screens::IsOpen("UnlockMusicUI") && Screens::IsOpen("MusicInfoUI"))
    Audio::AudioConst::OpenMusicInfoUIWithMusicId(musicId);
}

}  // namespace Proj_Pvlo::UI
