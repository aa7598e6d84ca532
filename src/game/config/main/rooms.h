#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/modules/control.h"

// The only place that knows every room of the game: what each of them brings.
namespace Proj_Pvlo {

// What templates may name, ways to play, activities, screens. Once, before the game starts.
void JoinRooms();
void RegisterActivities();
// The stores of the player's data, in the order in which they load and save, and the kinds of items.
void RegisterPlayerData();
// In the order in which they are updated.
std::vector<std::shared_ptr<GameFrame::IControl>> AllControls();
// All screens, by their names.
void RegisterScreens();
std::vector<std::string> AllScreenNames();

}  // namespace Proj_Pvlo
