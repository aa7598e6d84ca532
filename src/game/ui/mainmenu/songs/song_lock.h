#pragma once

#include <string>

#include "game/config/shared/level_const.h"

namespace engine {
class Button;
}

namespace Proj_Pvlo::UI {

using Level::MusicUnLockType;

// What this way to unlock the song asks for: a price, another song, a step; 0 when the song doesn't offer it.
int UnlockParam(int musicId, MusicUnLockType way);
std::string UnlockText(int musicId, MusicUnLockType way);
// Pays for the song in gold or stones, and unlocks it. Nothing when it is open already.
void UnlockForPrice(int musicId, MusicUnLockType currency);
// The button that offers all songs together says whether they are open.
void ShowSubscription(engine::Button* button);

}  // namespace Proj_Pvlo::UI
