/*
 * Looks a level up in the tables, records in the GameDefine globals how it is to be played, and
 * hands it to LevelControl with a callback that closes the screens it was chosen from.
 */
#include "game/ui/mainmenu/songs/select_level.h"

#include "framework/audio/ui_audio_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/chapter_ui.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/music_mode_ui.h"

namespace Proj_Pvlo::UI {

void StartLevelFrom(const std::vector<std::string>& screens, GamePlayFun playFun, int levelId) {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(levelId);
  if (!level) return;
  // An unknown id has returned by now, so these globals change only for a level that exists. They
  // are set before GameStart is called.
  GameDefine::PlayFun = playFun;
  GameDefine::SetPlayMode(static_cast<GamePlayMode>(level->playMode));
  // The list is captured by value, as the caller's vector may be a temporary that is gone when the
  // callback runs.
  Level::LevelControl::I().GameStart(levelId, [screens] {
    GameFrame::PlaySound(GameFrame::AudioDefine::levelStart);
    UIControl::I().ShowTopUserInfoUI(false);
    for (const std::string& screen : screens) Screens::Close(screen);
  });
}

void SelectMusicLevel(int levelId) {
  StartLevelFrom({MusicModeUI::kName, ChapterUI::kName, MusicInfoUI::kName}, GamePlayFun::SelectLevel,
                 levelId);
}

}  // namespace Proj_Pvlo::UI
