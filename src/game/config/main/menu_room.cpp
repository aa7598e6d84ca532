/*
 * Registers the screens of the menu and fills the hooks through which the start-up code, the audio
 * code and the level control reach them. Those parts thus call functions and need not include the
 * screens. The hooks look up windows and modules only when they are called, so this can run before
 * these exist.
 */
#include "game/config/main/menu_room.h"

#include "framework/lang/lang_module.h"
#include "game/config/main/mine_game_main.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/control/level_control.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/tip_ui.h"
#include "game/ui/common/top_user_info_ui.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/songs/music_mode_ui.h"
#include "game/ui/mainmenu/songs/unlock_music_ui.h"
#include "game/ui/mainmenu/title/home_ui.h"
#include "game/ui/mainmenu/title/setting_ui.h"
#include "resources/loading/resources_module.h"

namespace Proj_Pvlo {

void RegisterMenuScreens() {
  using GameFrame::ScreenRegistry;
  ScreenRegistry::Add<UI::LoadingUI>();
  ScreenRegistry::Add<UI::HomeUI>();
  ScreenRegistry::Add<UI::MusicInfoUI>();
  ScreenRegistry::Add<UI::MusicModeUI>();
  ScreenRegistry::Add<UI::SettingUI>();
  ScreenRegistry::Add<UI::TipUI>();
  ScreenRegistry::Add<UI::Top_UserInfoUI>();
  ScreenRegistry::Add<UI::UnlockMusicUI>();

  GameHost& host = MineGameMain::Host();
  // GetUI may find no loading screen; then only the title is read ahead. Its null callback means
  // that nobody waits for it.
  host.loadLoadingEffects = [] {
    if (auto* loading = UI::Windows().GetUI<UI::LoadingUI>()) loading->LoadEffect();
    // The title opens when the levels and the tones are there; its pictures come meanwhile.
    GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->LoadPrefab("UI/MainMenu/HomeUI",
                                                                                   nullptr);
  };
  // No owner is passed, so the routine is not tied to the life of another object.
  host.startGame = [] { engine::StartRoutine(nullptr, Level::LevelControl::I().Init_Confuse_ZipConfig()); };
  Audio::AudioConst::OpenMusicInfoUIWithMusicId = UI::MusicInfoUI::ShowMusic;
  // The key is looked up at the time of the tip, so the text follows the language then set.
  Level::LevelControl::Host().showTip = [](const std::string& languageKey) {
    const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
    UI::UIControl::I().ShowTip(lang->Get(languageKey));
  };
}

}  // namespace Proj_Pvlo
