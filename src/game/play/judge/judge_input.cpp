#include "game/play/judge/judge_input.h"

#include <cmath>
#include <fstream>
#include <limits>
#include <map>
#include <optional>
#include <set>
#include <sstream>
#include <stdexcept>

#include "framework/core/json.h"
#include "game/config/note_rows.h"

namespace Proj_Pvlo::Judge {

using GameFrame::Tools::JsonMap;
using GameFrame::Tools::JsonValue;

namespace {

constexpr double kLongestMs = 24 * 60 * 60 * 1000.0;

// The rows of the file's JSON array, which begins at the first bracket as in level files.
JsonValue::List ReadRows(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  if (!file || !(text << file.rdbuf())) throw std::runtime_error(path + " can't be read");
  const std::string content = text.str();
  const size_t start = content.find('[');
  const JsonValue json = start == content.npos
                             ? JsonValue()
                             : GameFrame::Tools::Json::Deserialize(std::string_view(content).substr(start));
  if (const auto* rows = json.AsList()) return *rows;
  throw std::runtime_error(path + " is no JSON array");
}

std::optional<int> Whole(const JsonValue& value) {
  const auto number = value.Number();
  if (!number || *number != std::floor(*number)) return std::nullopt;
  if (std::abs(*number) > std::numeric_limits<int>::max()) return std::nullopt;
  return static_cast<int>(*number);
}

// Takes the columns that the row has and tells the first one that is of the wrong kind.
struct ColumnReader {
  const JsonMap& columns;
  std::string problem;

  void operator()(const char* name, int& field) {
    const JsonValue* const value = columns.Find(name);
    if (!value || value->IsNone()) return;
    const auto number = Whole(*value);
    if (number)
      field = *number;
    else if (problem.empty())
      problem = std::string(name) + " is no whole number";
  }
  void operator()(const char* name, std::vector<int>& field) {
    const JsonValue* const value = columns.Find(name);
    if (!value || value->IsNone()) return;
    const auto* const list = value->AsList();
    bool isGood = list != nullptr;
    for (size_t i = 0; isGood && i < list->size(); ++i) {
      const auto number = Whole((*list)[i]);
      isGood = number.has_value();
      if (isGood) field.push_back(*number);
    }
    if (!isGood && problem.empty()) problem = std::string(name) + " is no list of whole numbers";
  }
};

std::string ReadNote(const JsonValue& json, MusicPlayConfig& row) {
  const JsonMap* const columns = json.AsMap();
  if (!columns) return "is no object";
  for (const char* name : {"id", "time", "playType"})
    if (const auto* value = columns->Find(name); !value || value->IsNone())
      return std::string(name) + " is missing";
  ColumnReader reader{*columns, {}};
  row.VisitFields(reader);
  if (!reader.problem.empty()) return reader.problem;
  if (row.playType < 0 || row.playType > 3)
    return "playType " + std::to_string(row.playType) + " is none of 0 to 3";
  if (row.time > kLongestMs || static_cast<double>(row.time) + HoldLength(row) > kLongestMs)
    return "it lies more than a day away";
  return NoteRowProblem(row);
}

std::string ReadTouch(const JsonValue& json, KeyTouch& touch) {
  const JsonMap* const columns = json.AsMap();
  if (!columns) return "is no object";
  std::optional<double> times[2];
  const char* const names[] = {"down", "up"};
  for (int i = 0; i < 2; ++i) {
    const JsonValue* const value = columns->Find(names[i]);
    if (!value) return std::string(names[i]) + " is missing";
    times[i] = value->Number();
    if (!times[i] || std::abs(*times[i]) > kLongestMs) return std::string(names[i]) + " is no time in ms";
  }
  const JsonValue* const key = columns->Find("key");
  if (!key) return "key is missing";
  const auto number = Whole(*key);
  if (!number || *number < 1) return "key is no number from 1 up";
  touch = {*number, *times[0], *times[1]};
  return touch.up < touch.down ? "up lies before down" : "";
}

}  // namespace

std::vector<MusicPlayConfig> ReadNotes(const std::string& path, std::vector<std::string>& problems) {
  std::vector<MusicPlayConfig> notes;
  const auto rows = ReadRows(path);
  std::optional<int> lastId;
  std::map<int, int> lastTimes;  // key → ms
  for (size_t i = 0; i < rows.size(); ++i) {
    MusicPlayConfig row;
    std::string problem = ReadNote(rows[i], row);
    if (problem.empty() && lastId && row.id <= *lastId)
      problem = "ids must rise, but " + std::to_string(*lastId) + " stands before it";
    const auto before = lastTimes.find(row.toneIndex);
    if (problem.empty() && before != lastTimes.end() && row.time < before->second)
      problem = "its time lies before that of the note ahead of it on key " + std::to_string(row.toneIndex);
    if (!problem.empty()) {
      const JsonValue* const id = rows[i].Find("id");
      const std::string named = id && Whole(*id) ? " (id " + std::to_string(*Whole(*id)) + ")" : "";
      problems.push_back(path + ": row " + std::to_string(i + 1) + named + ": " + problem);
      continue;
    }
    lastId = row.id;
    lastTimes[row.toneIndex] = row.time;
    notes.push_back(std::move(row));
  }
  return notes;
}

std::vector<KeyTouch> ReadTouches(const std::string& path, std::vector<std::string>& problems) {
  std::vector<KeyTouch> touches;
  const auto rows = ReadRows(path);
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
