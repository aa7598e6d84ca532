#include "game/config/shared/screens.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"

namespace Proj_Pvlo::Screens {

namespace {

GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

}  // namespace

bool IsOpen(const char* className) {
  return Windows().GetUI(className) != nullptr;
}

void Open(const char* folder, const char* className, GameFrame::UIArgs args) {
  Windows().Open(folder, className, std::move(args));
}

void OpenGetCurrency(StoreType store) {
  Open("MainMenu", "GetCurrencyUI", {store});
}

}  // namespace Proj_Pvlo::Screens
