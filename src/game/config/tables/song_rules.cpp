/*
 * Checks key arrangements, modes, grades, levels and songs, and the settings that play depends on.
 * CheckSongs calls the groups one after another; they share nothing but the list of faults, so
 * their order decides only the order of the reports. Levels are the joint between the tables, as
 * each names a song, a difficulty, a mode and an arrangement by id. While going over them,
 * CheckListedSongs also counts the levels of each song, and the songs are then measured against
 * those counts.
 */
#include <algorithm>
#include <functional>
#include <iterator>
#include <map>
#include <set>

#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/table_rules.h"

namespace Proj_Pvlo::TableRules {

namespace {

// Taken from the traits of the modes, so these checks follow when an id changes there.
constexpr int kFreePiano = TraitsOf(GamePlayMode::FreePianoPlay).keyArrangeId;
constexpr int kDrums = TraitsOf(GamePlayMode::DrumSetPlay).keyArrangeId;
// Serves both as the distance from a row to its narrow twin and as the bound between the two
// groups: 3 belongs with 1003, and 1003 % 1000 leads back to 3.
constexpr int kNarrowScreen = 1000;
constexpr int kLearningLevel = 9990;

// On a keyboard 0 is a black key, and those lie between white ones.
bool IsKeyboard(const std::vector<int>& keys) {
  // 1 0 1 1 passes. 0 1 1 fails here for its black key at the edge, and 1 0 0 1 fails below for
  // two black keys side by side.
  if (keys.front() == 0 || keys.back() == 0) return false;
  return std::adjacent_find(keys.begin(), keys.end(), [](int a, int b) { return a == 0 && b == 0; }) ==
         keys.end();
}

void CheckArrangements(const MusicTables& tables, Faults& faults) {
  for (const auto& [id, arrangement] : tables.dicKeyArrange) {
    const Row row{faults, "KeyArrangeConfig", id};
    const auto keys = KeysOf(arrangement);
    row.Need(static_cast<int>(keys.size()) == arrangement.keyCount, "keyArranges",
             "it must name keyCount keys");
    // Asked only of the rows below 1000; otherwise each narrow row would need a still narrower
    // one.
    if (id < kNarrowScreen)
      row.Need(tables.dicKeyArrange.ContainsKey(id + kNarrowScreen), "id",
               "narrow screens need a row id + 1000");
    // The remainder catches the narrow twin of the free piano as well as the row itself.
    if (id % kNarrowScreen == kFreePiano)
      row.Need(IsKeyboard(keys), "keyArranges", "black keys must lie between white ones");
  }
  for (const int id : {kFreePiano, kDrums})
    Row{faults, "KeyArrangeConfig", id}.Need(tables.dicKeyArrange.ContainsKey(id), "id",
                                             "the row is missing");
}

void CheckModes(const MusicTables& tables, Faults& faults) {
  // AudioConst::InitAudioConst takes DownTime and DownPosZ from such a row whenever it exists and
  // doesn't fall back to the settings for a 0, so zeros have to be caught here.
  for (const auto& [id, mode] : tables.dicGameMode) {
    const Row row{faults, "GameModeConfig", id};
    row.Need(mode.DownTime > 0, "DownTime", "notes need time to fall");
    row.Need(mode.DownPosZ > 0, "DownPosZ", "notes need a way to fall");
    // One fault, reported under Touch_DetectTime, stands for both columns.
    row.Need(mode.Touch_DetectTime > 0 && mode.Touch_MissDownTime > 0, "Touch_DetectTime",
             "a row replaces all times of the settings: fill every column");
  }
  for (const auto& [id, rate] : tables.dicPlayRate)
    Row{faults, "PlayRateConfig", id}.Need(rate.blockRate > 0, "blockRate", "it must be above 0");
  NeedConsecutive(faults, "PlayRateConfig", tables.dicPlayRate);
}

void CheckLevel(const MusicTables& tables, Faults& faults, const LevelConfig& level) {
  const Row row{faults, "LevelConfig", level.id};
  const MusicConfig* const song = tables.dicMusic.Find(level.levelMusicId);
  row.Need(song, "levelMusicId", "there is no song " + std::to_string(level.levelMusicId));
  row.Need(tables.dicPlayDifficult.ContainsKey(level.difficultId), "difficultId", "it must be 1, 2 or 3");
  // The table alone isn't enough: a row with id 9 in GameModeConfig wouldn't make 9 a valid mode.
  row.Need(level.playMode >= 0 && level.playMode <= 8 && tables.dicGameMode.ContainsKey(level.playMode),
           "playMode", "there is no such mode");
  row.Need(!level.levelPlayName.empty(), "levelPlayName", "the level has no notes");
  const KeyArrangeConfig* const keys = tables.dicKeyArrange.Find(level.keyArrangeId);
  row.Need(keys, "keyArrangeId", "there is no such arrangement");
  // The rules below read both rows. A missing one has been reported by now, so nothing is lost by
  // stopping.
  if (!song || !keys) return;
  const PlayModeTraits mode = TraitsOf(static_cast<GamePlayMode>(level.playMode));
  // A mode that brings an arrangement of its own is exempt from this rule.
  if (mode.hasKeyboard && !mode.keyArrangeId)
    row.Need(IsKeyboard(KeysOf(*keys)), "keyArrangeId", "black keys must lie between white ones");
  if (mode.hasRecording) row.Need(!song->BGMName.empty(), "levelMusicId", "the song has no recording");
}

// Songs that are listed have one level for each difficulty.
void CheckListedSongs(const MusicTables& tables, Faults& faults) {
  std::map<std::pair<int, int>, int> levels;  // by song and difficulty
  for (const auto& [id, level] : tables.dicLevel) {
    CheckLevel(tables, faults, level);
    // Levels with a function are checked but not counted, or a listed song could seem to have one
    // too many.
    if (!GameDefine::IsFunctionLevel(level)) ++levels[{level.levelMusicId, level.difficultId}];
  }
  for (const auto& [id, song] : tables.dicMusic) {
    const Row row{faults, "MusicConfig", id};
    row.Need(song.BPM > 0, "BPM", "it must be above 0");
    // Looks for a neighbour that doesn't rise: 1 2 3 passes, 1 2 2 fails, and a list with fewer
    // than two beats passes.
    row.Need(
        std::adjacent_find(song.beats.begin(), song.beats.end(), std::greater_equal()) == song.beats.end(),
        "beats", "they must follow one another");
    // The remaining rules concern listed songs only; the others need no weights and no full set of
    // levels.
    if (GameDefine::IsFunctionMusic(song)) continue;
    row.Need(!song.weights.empty() && song.weights[0] > 0, "weights", "the first one must be above 0");
    // Shorter lists aren't checked. A first value of 0 names no song and passes.
    if (song.lockParams.size() > 1)
      row.Need(song.lockParams[0] == 0 || tables.dicMusic.ContainsKey(song.lockParams[0]), "lockParams",
               "there is no song " + std::to_string(song.lockParams[0]));
    // A pair that was never counted reads as 0, so a missing level fails just like a second one.
    for (const auto& [difficulty, name] : tables.dicPlayDifficult)
      row.Need(levels[{id, difficulty}] == 1, "id",
               "it needs exactly one level of difficulty " + std::to_string(difficulty));
  }
}

void CheckGrades(const MusicTables& tables, Faults& faults) {
  // Holds the percent of the row before; it starts far above any real percent so that the first
  // row passes. With 95, 80, 80 the third row fails, since equal grades don't fall.
  double above = 1e9;
  int plainS = 0;
  for (const auto& [id, grade] : tables.dicSettleScore) {
    const Row row{faults, "SettleScoreConfig", id};
    row.Need(grade.scorePercent < above, "scorePercent", "grades must fall from row to row");
    above = grade.scorePercent;
    // Only the single letter counts, in either case; "SS" goes on to the next row.
    if (grade.gradeText != "S" && grade.gradeText != "s") continue;
    // The count goes up only when the id is 3. An S in another row is reported here and leaves
    // plainS at 0, so the rule after the loop reports as well.
    row.Need(id == 3 && ++plainS == 1, "id", "the grade S must be row 3, and only it");
  }
  const Row last{faults, "SettleScoreConfig", std::prev(tables.dicSettleScore.end())->first};
  // After the loop this is the percent of the last row. At 0 or less, it leaves no score from 0
  // upwards without a grade.
  last.Need(above <= 0, "scorePercent", "the last grade must begin at 0");
  last.Need(plainS == 1, "gradeText", "there is no grade S");
  NeedConsecutive(faults, "SettleScoreConfig", tables.dicSettleScore);

  // Starting from 0 makes the first hitCount at least 1.
  int combo = 0;
  for (const auto& [id, hit] : tables.dicHit) {
    Row{faults, "HitConfig", id}.Need(hit.hitCount > combo, "hitCount", "it must rise from row to row");
    combo = hit.hitCount;
  }
  NeedConsecutive(faults, "PlayDifficultConfig", tables.dicPlayDifficult);
  // Together with ids that count up from 1, a size of 3 means exactly the ids 1, 2 and 3, which
  // levels use as difficultId.
  Row{faults, "PlayDifficultConfig", 3}.Need(tables.dicPlayDifficult.size() == 3, "id",
                                             "there must be three difficulties");
}

}  // namespace

void CheckSongs(const MusicTables& tables, const SettingConfig& setting, Faults& faults) {
  CheckArrangements(tables, faults);
  CheckModes(tables, faults);
  CheckGrades(tables, faults);
  CheckListedSongs(tables, faults);

  const LevelConfig* const learning = tables.dicLevel.Find(kLearningLevel);
  const Row row{faults, "LevelConfig", kLearningLevel};
  // The answer of Need also guards the pointer: learning is read only when the row was found.
  if (row.Need(learning, "id", "the level for learning is missing")) {
    row.Need(learning->playMode == 0, "playMode", "the level for learning must have mode 0");
    const MusicConfig* const song = tables.dicMusic.Find(learning->levelMusicId);
    row.Need(song && GameDefine::IsFunctionMusic(*song), "levelMusicId",
             "the level for learning needs a song that is not listed");
  }

  const Row settings{faults, "SettingConfig", setting.id};
  // InitAudioConst uses the time and the distance of the settings when the current mode has no
  // row, so they must be usable even if every mode is fine.
  settings.Need(setting.AllMusic_HP > 0, "AllMusic_HP", "it must be above 0");
  settings.Need(setting.AllMusic_DownTime > 0, "AllMusic_DownTime", "it must be above 0");
  settings.Need(setting.AllMusic_DownPos > 0, "AllMusic_DownPos", "it must be above 0");

  // Counts from the first id in the table, so unlike NeedConsecutive it lets ids begin anywhere: 5
  // 6 7 passes. It also doesn't stop at a gap: in 5 7 8 both 7 and 8 are reported.
  for (int keys = tables.dicFreePlayKey.begin()->first; const auto& [id, row] : tables.dicFreePlayKey)
    Row{faults, "FreePlayKeyConfig", id}.Need(id == keys++, "id", "ids must have no gaps");
  Row{faults, "FreePlayKeyConfig", 14}.Need(tables.dicFreePlayKey.ContainsKey(14), "id",
                                            "the usual view is missing");
}

}  // namespace Proj_Pvlo::TableRules
