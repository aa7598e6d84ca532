#pragma once

#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"

// Screens that the player's account opens by name, without knowing them.
namespace Proj_Pvlo::Screens {

bool IsOpen(const char* className);
void Open(const char* folder, const char* className, GameFrame::UIArgs args = {});

// Something is short: the prompt that leads to the store.
void OpenGetCurrency(StoreType store);

}  // namespace Proj_Pvlo::Screens
