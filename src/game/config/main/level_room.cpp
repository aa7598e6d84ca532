/*
 * Adds the screens that a level needs while it runs, and those that show its result, to the screen
 * registry. Each is added by its type alone, without a name passed in, so a new level screen needs
 * one line here and its header above.
 */
#include "game/config/main/level_room.h"

#include "framework/ui/ui_module.h"
#include "game/ui/mainmenu/level/get_currency_ui.h"
#include "game/ui/mainmenu/level/level_fun_item_ui.h"
#include "game/ui/mainmenu/level/main_ui.h"
#include "game/ui/mainmenu/level/pause_ui.h"
#include "game/ui/mainmenu/level/relive_ui.h"
#include "game/ui/mainmenu/result/game_over_ui.h"
#include "game/ui/mainmenu/result/settle_help_ui.h"
#include "game/ui/mainmenu/result/settle_ui.h"

namespace Proj_Pvlo {

void RegisterLevelScreens() {
  using GameFrame::ScreenRegistry;
  ScreenRegistry::Add<UI::MainUI>();
  ScreenRegistry::Add<UI::LevelFunItemUI>();
  ScreenRegistry::Add<UI::PauseUI>();
  ScreenRegistry::Add<UI::ReliveUI>();
  ScreenRegistry::Add<UI::GetCurrencyUI>();
  ScreenRegistry::Add<UI::GameOverUI>();
  ScreenRegistry::Add<UI::SettleUI>();
  ScreenRegistry::Add<UI::SettleHelpUI>();
}

}  // namespace Proj_Pvlo
