/*
 * Picks the level of a new task in two steps: first a song by its weight, then one of the levels
 * of that song that fit. Grouping the levels by song keeps a song with many levels from entering
 * the draw more than once.
 */
#include "game/progress/tasks/task_draw.h"

#include <vector>

#include "framework/core/text/random_helper.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo {

namespace {

struct Candidate : GameFrame::RandomObject {
  std::vector<int> levels;
};

}  // namespace

int DrawTaskLevel(const std::set<int>& usedSongs, int difficultId) {
  const auto& tables = MusicTables::Instance();
  GameFrame::OrderedMap<int, Candidate> songs;
  for (const auto& [id, level] : tables.dicLevel) {
    const MusicConfig* const song = tables.dicMusic.Find(level.levelMusicId);
    if (!song || usedSongs.contains(song->id) || GameDefine::IsFunctionMusic(*song)) continue;
    if (GameDefine::IsFunctionLevel(level) || (difficultId && level.difficultId != difficultId)) continue;
    Candidate& candidate = songs[song->id];
    // Only the first weight of a song counts here; a song without weights enters with 0.
    candidate.Weight = song->weights.empty() ? 0 : song->weights.front();
    candidate.levels.push_back(id);
  }
  std::vector<Candidate> candidates;
  for (const auto& [id, candidate] : songs) candidates.push_back(candidate);
  const auto drawn = GameFrame::RandomHelper::GetRandomWeight(candidates, 1);
  // A candidate is created together with its first level, so the list of a drawn song has at least
  // one entry.
  return drawn ? GameFrame::RandomHelper::Random(drawn->front().levels) : 0;
}

int SongOfLevel(int levelId) {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(levelId);
  return level ? level->levelMusicId : 0;
}

}  // namespace Proj_Pvlo
