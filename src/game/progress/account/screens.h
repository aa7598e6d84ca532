#pragma once

#include "framework/ui/base_ui.h"

// Screens that the player's account opens by name, without knowing them.
namespace Proj_Pvlo::Screens {

bool IsOpen(const char* className);
void Open(const char* folder, const char* className, GameFrame::UIArgs args = {});

// The prompt that leads to the store: one StoreType.
void OpenGetCurrency(int storeType);

}  // namespace Proj_Pvlo::Screens
