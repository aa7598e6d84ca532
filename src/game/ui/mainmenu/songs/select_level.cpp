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

void SelectMusicLevel(int levelId) {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(levelId);
  if (!level) return;
  GameDefine::PlayFun = GamePlayFun::SelectLevel;
  GameDefine::SetPlayMode(static_cast<GamePlayMode>(level->playMode));
  Level::LevelControl::I().GameStart(levelId, [] {
    GameFrame::PlaySound(GameFrame::AudioDefine::levelStart);
    UIControl::I().ShowTopUserInfoUI(false);
    for (const char* screen : {MusicModeUI::kName, ChapterUI::kName, MusicInfoUI::kName})
      Screens::Close(screen);
  });
}

}  // namespace Proj_Pvlo::UI
