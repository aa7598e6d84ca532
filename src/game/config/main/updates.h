#pragma once

#include "engine/routine/routine.h"

// What the start of the game has to do with updates of its resources.
namespace Proj_Pvlo::Updates {

// Once the shipped bundles are known: from here on each is found where the last update has put it. Begins to
// ask the server, if there is one, while the game gets ready.
void Begin();
// Until everything new is here, but no longer than the player likes to wait; the rest goes on behind the
// title and is there at the next start. The loading screen tells how far it is.
engine::Routine Await();
// The game has gone back to the resources of before: forgets the tables and what bundles need.
engine::Routine ReadAgain();
// The game has loaded when the title opens; once that has stood for a moment, the update is trusted.
engine::Routine ReachTitle();
// The game starts anew.
void End();

}  // namespace Proj_Pvlo::Updates
