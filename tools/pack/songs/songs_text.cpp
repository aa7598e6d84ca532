/*
 * Prints a plain table with one line per song. It takes as many levels as difficultLevel has
 * numbers, which works because a song's own levels stand first in its compiled list.
 */
#include <cstdio>

#include "pack/songs/song.h"

namespace pack {

std::string SongsText(const std::vector<SongMeta>& songs, const std::vector<CompiledSong>& compiled) {
  std::string text =
      "Songs                                        notes a second        level      loudness\n";
  for (size_t i = 0; i < songs.size(); ++i) {
    std::string numbers, densities;
    for (size_t level = 0; level < songs[i].difficultLevel.size(); ++level) {
      char part[16];
      std::snprintf(part, sizeof part, "%7.2f", compiled[i].levels[level].density);
      densities += part;
      std::snprintf(part, sizeof part, "%3d", songs[i].difficultLevel[level]);
      numbers += part;
    }
    char line[160];
    // Three densities of 7 characters fill the column of 21 and three numbers of 3 fill 9, so a
    // learning song with one of each still lines up.
    std::snprintf(line, sizeof line, "%5d %-34s %-21s  %-9s %6.1f\n", songs[i].id, songs[i].abc.c_str(),
                  densities.c_str(), numbers.c_str(), compiled[i].loudness);
    text += line;
  }
  return text;
}

}  // namespace pack
