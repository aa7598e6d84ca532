#pragma once

#include <string>
#include <vector>

#include "game/config/tables/music_play_config.h"
#include "game/config/tables/play_modes.h"
#include "game/play/judge/quiet_level.h"

namespace Proj_Pvlo::Judge {

// Read the files of the judge; one that holds no rows at all is an error. Each row that can't be used is left
// out and adds a line to `problems` that names it.
std::vector<MusicPlayConfig> ReadNotes(const std::string& path, std::vector<std::string>& problems,
                                       GamePlayMode mode = GamePlayMode::LevelPlay);
std::vector<KeyTouch> ReadTouches(const std::string& path, std::vector<std::string>& problems);

}  // namespace Proj_Pvlo::Judge
