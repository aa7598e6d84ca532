#pragma once

#include <set>

namespace Proj_Pvlo {

// A level for a task: of a song drawn by weight that none of the others has, whether the player owns it or
// not. Of any difficulty, or of the given one; 0 when there is none.
int DrawTaskLevel(const std::set<int>& usedSongs, int difficultId = 0);

int SongOfLevel(int levelId);  // 0: no such level any more

}  // namespace Proj_Pvlo
