#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::UI {

using SongList = std::vector<const MusicConfig*>;

// Of a tag of the song list, in the order in which lists show them.
SongList SongsOfTag(int tag);

// What the text finds among the songs, in the player's language: first those by the composer of that name,
// then those with a label of that name, then those whose title or composer contains it.
SongList SearchSongs(const SongList& songs, const std::string& text,
                     const std::function<std::vector<int>(int musicId)>& tagsOf);

// Without white space at its ends; the wide blanks of Chinese and Japanese keyboards count too.
std::string Trimmed(const std::string& text);

}  // namespace Proj_Pvlo::UI
