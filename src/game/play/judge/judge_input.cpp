/*
 * Reads the judge's note and touch files into rows that a level can play. Unusable rows are left
 * out and described in `problems`, while the good ones keep their order from the file.
 */
#include "game/play/judge/judge_input.h"

#include <cmath>
#include <optional>

#include "framework/core/data/json.h"
#include "game/config/tables/note_file.h"
#include "game/config/tables/note_rows.h"

namespace Proj_Pvlo::Judge {

using GameFrame::Tools::JsonMap;
using GameFrame::Tools::JsonValue;

namespace {

// Answers why the row can't be used, or an empty string when it can. The caller must drop `touch`
// on any answer, as it may be unset or already filled.
std::string ReadTouch(const JsonValue& json, KeyTouch& touch) {
  const JsonMap* const columns = json.AsMap();
  if (!columns) return "is no object";
  std::optional<double> times[2];
  const char* const names[] = {"down", "up"};
  for (int i = 0; i < 2; ++i) {
    const JsonValue* const value = columns->Find(names[i]);
    if (!value) return std::string(names[i]) + " is missing";
    times[i] = value->Number();
    // The limit holds on both sides of zero, so times before the start of the clock are accepted.
    if (!times[i] || std::abs(*times[i]) > NoteFile::kLongestMs)
      return std::string(names[i]) + " is no time in ms";
  }
  const JsonValue* const key = columns->Find("key");
  if (!key) return "key is missing";
  const auto number = NoteFile::Whole(*key);
  if (!number || *number < 1) return "key is no number from 1 up";
  touch = {*number, *times[0], *times[1]};
  // Equal times pass: a touch may last 0 ms.
  return touch.up < touch.down ? "up lies before down" : "";
}

}  // namespace

std::vector<MusicPlayConfig> ReadNotes(const std::string& path, std::vector<std::string>& problems,
                                       GamePlayMode mode) {
  constexpr int kBackground = 0;
  auto notes = NoteFile::Read(path, problems, [mode](const MusicPlayConfig& row) -> std::string {
    // Background rows are let through here in modes that don't play them, so they aren't reported
    // as problems; the erase below then removes them silently. A background row that is itself
    // faulty is still reported.
    if (row.playType != kBackground && !TraitsOf(mode).Plays(row.playType))
      return "playType " + std::to_string(row.playType) + " is not played in this mode";
    return NoteRowProblem(row);
  });
  // What a recording sounds is not wrong, but nobody needs it.
  std::erase_if(notes, [mode](const MusicPlayConfig& row) { return !TraitsOf(mode).Plays(row.playType); });
  return notes;
}

// The touches needn't be sorted, since QuietLevel orders them by their start. Rows are named from
// 1, so the first one is "row 1".
std::vector<KeyTouch> ReadTouches(const std::string& path, std::vector<std::string>& problems) {
  std::vector<KeyTouch> touches;
  const auto rows = NoteFile::ReadRows(path);
  for (size_t i = 0; i < rows.size(); ++i) {
    KeyTouch touch;
    const std::string problem = ReadTouch(rows[i], touch);
    if (problem.empty())
      touches.push_back(touch);
    else
      problems.push_back(path + ": row " + std::to_string(i + 1) + ": " + problem);
  }
  return touches;
}

}  // namespace Proj_Pvlo::Judge
