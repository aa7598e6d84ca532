/*
 * Looks up the tables' entries for the level that LevelControl names, and leads back to its song
 * or activity. An instance keeps the entries found when it was made; the static methods ask anew
 * at each call.
 */
#include "game/ui/mainmenu/result/played_level.h"

#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

// `level` is declared before `music` and so is set first, which the second lookup needs.
PlayedLevel::PlayedLevel()
    : level(MusicTables::Instance().dicLevel[Level::LevelControl::I().LevelId]),
      music(MusicTables::Instance().dicMusic[level.levelMusicId]) {}

std::string PlayedLevel::Title() const {
  return GameFrame::Lang{music.title}.Value();
}

void PlayedLevel::OpenSong() const {
  Audio::AudioConst::OpenMusicInfoUIWithMusicId(music.id);
}

void PlayedLevel::OpenActivity() {
  UIControl::I().ShowGameEnter(GameDefine::PlayFun);
}

int PlayedLevel::RestartId() {
  const Level::PlayFunBase* const activity = Level::LevelControl::I().MainPlayFun();
  // Without an activity the level's own id serves instead.
  return activity ? activity->PlayFunId() : Level::LevelControl::I().LevelId;
}

}  // namespace Proj_Pvlo::UI
