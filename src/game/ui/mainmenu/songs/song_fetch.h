#pragma once

#include <optional>

namespace Proj_Pvlo::UI {

// True when the song can sound at once. Otherwise its recording is fetched, and the player is told how that
// goes.
bool FetchSong(int musicId);
// How much has come of a song that is being fetched, 0 to 1.
std::optional<float> SongProgress(int musicId);
void CallOffSong(int musicId);

}  // namespace Proj_Pvlo::UI
