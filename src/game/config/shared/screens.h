#pragma once

#include <string>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"
#include "game/config/tables/game_define.h"

// The one door to every screen, by its class name or by its class.
namespace Proj_Pvlo::Screens {

// Opens the screen, or shows it again with these arguments. False for one that is still to come, which the
// player is told.
bool Open(const std::string& name, GameFrame::UIArgs args = {});
// Opens it over all windows, also when others lie over it already.
void OpenInFront(const std::string& name, GameFrame::UIArgs args = {});
// Shows it, opened if need be, or hides it without closing it.
void Show(const std::string& name, bool isShown);
void Close(const std::string& name);
// With all that has come up over them.
void CloseWindows();
bool IsOpen(const std::string& name);
// False while it is still to come, for those who lead elsewhere then.
bool Exists(const std::string& name);

template <class T>
T* Get() {
  return GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>()->GetUI<T>();
}
// Opens it if need be. Raises when it can't even be made.
template <class T, class... Args>
T& Open(Args&&... args) {
  auto* const windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  if (T* window = windows->Show<T>(std::forward<Args>(args)...)) return *window;
  throw GameFrame::GameFrameException(std::string(T::kName) + " can't be shown.");
}

// The hub with the page of an activity.
bool OpenActivity(GamePlayFun activity);
// Something is short: the prompt that leads to the store.
void OpenGetCurrency(StoreType store);
// The hall behind all screens; levels are played without it.
void ShowUIRootBG(bool isShown);
// By their language keys: a line that goes by itself, and a text that waits for the player.
void Tell(const std::string& languageKey);
void ShowTip(const std::string& languageKey);

}  // namespace Proj_Pvlo::Screens
