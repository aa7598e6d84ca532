#pragma once

namespace app {

// Joins the rooms of the game before it starts: data managers, controls, screens.
void JoinRooms();

}  // namespace app
