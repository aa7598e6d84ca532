/*
 * Turns the text of a note file into checked notes. Read loads the content and Parse cuts out the
 * JSON array, converts each row with ReadNote, passes it to the caller's check and then compares
 * it with the rows accepted before it. A file that can't be read or holds no array throws, while a
 * faulty row costs just itself and adds a line to problems. ReadRows stops after the first step
 * and returns the raw rows.
 */
#include "game/config/tables/note_file.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <limits>
#include <map>
#include <numeric>
#include <sstream>
#include <stdexcept>

#include "game/config/tables/music_play_config.h"

namespace Proj_Pvlo::NoteFile {

using GameFrame::Tools::JsonMap;
using GameFrame::Tools::JsonValue;

namespace {

std::string ContentOf(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  std::ostringstream text;
  // An empty file ends here too, because streaming an empty buffer sets the fail state.
  if (!file || !(text << file.rdbuf())) throw std::runtime_error(path + " can't be read");
  return text.str();
}

JsonValue::List RowsOf(const std::string& content, const std::string& name) {
  // Text ahead of the bracket is skipped: in "notes = [" parsing starts at offset 8. Without a
  // bracket an empty JsonValue leads to the same error as JSON of another kind.
  const size_t start = content.find('[');
  const JsonValue json = start == content.npos
                             ? JsonValue()
                             : GameFrame::Tools::Json::Deserialize(std::string_view(content).substr(start));
  if (const auto* rows = json.AsList()) return *rows;
  throw std::runtime_error(name + " is no JSON array");
}

}  // namespace

JsonValue::List ReadRows(const std::string& path) {
  return RowsOf(ContentOf(path), path);
}

std::optional<int> Whole(const JsonValue& value) {
  const auto number = value.Number();
  // 3.0 passes as 3 and 3.5 is refused. NaN fails here as well, being unequal to itself, while
  // infinity gets through and is stopped by the range test.
  if (!number || *number != std::floor(*number)) return std::nullopt;
  // Must come before the cast, since converting a double outside the range of int is undefined.
  // Comparing the absolute value also refuses -2147483648, which an int could hold.
  if (std::abs(*number) > std::numeric_limits<int>::max()) return std::nullopt;
  return static_cast<int>(*number);
}

namespace {

// Takes the columns that the row has and tells the first one that is of the wrong kind.
struct ColumnReader {
  // A reference, so the reader must not outlive the JSON of the row.
  const JsonMap& columns;
  std::string problem;

  void operator()(const char* name, int& field) {
    const JsonValue* const value = columns.Find(name);
    // An absent or null column is no problem: the field keeps its default.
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
      // Numbers are stored before the whole list is known to be good, so a bad list leaves its
      // first part in the field. The problem it sets makes the caller drop the row.
      if (isGood) field.push_back(*number);
    }
    if (!isGood && problem.empty()) problem = std::string(name) + " is no list of whole numbers";
  }
};

std::string ReadNote(const JsonValue& json, MusicPlayConfig& row) {
  const JsonMap* const columns = json.AsMap();
  if (!columns) return "is no object";
  // These columns are demanded by name because ColumnReader would leave a missing one at 0, which
  // looks like a real value.
  for (const char* name : {"id", "time", "playType"})
    if (const auto* value = columns->Find(name); !value || value->IsNone())
      return std::string(name) + " is missing";
  ColumnReader reader{*columns, {}};
  row.VisitFields(reader);
  if (!reader.problem.empty()) return reader.problem;
  // Summed as double, so large steps can't overflow an int. Steps of 60,000,000 and 30,000,000 ms
  // are each below the limit of 86,400,000 but are refused together.
  const double slideMs = std::accumulate(row.slideTimes.begin(), row.slideTimes.end(), 0.0);
  if (std::max({row.time + 0.0, row.KeyParam + 0.0, slideMs}) > kLongestMs) return "it lasts more than a day";
  return {};
}

}  // namespace

std::vector<MusicPlayConfig> Read(const std::string& path, std::vector<std::string>& problems,
                                  const std::function<std::string(MusicPlayConfig&)>& check) {
  return Parse(ContentOf(path), path, problems, check);
}

std::vector<MusicPlayConfig> Parse(const std::string& content, const std::string& name,
                                   std::vector<std::string>& problems,
                                   const std::function<std::string(MusicPlayConfig&)>& check) {
  std::vector<MusicPlayConfig> notes;
  const auto rows = RowsOf(content, name);
  std::optional<int> lastId;
  std::map<int, int> lastTimes;  // key → ms
  for (size_t i = 0; i < rows.size(); ++i) {
    MusicPlayConfig row;
    std::string problem = ReadNote(rows[i], row);
    // Needs a callable check, since an empty function throws here. It runs before the order tests,
    // so these see the row as mended.
    if (problem.empty()) problem = check(row);
    if (problem.empty() && lastId && row.id <= *lastId)
      problem = "ids must rise, but " + std::to_string(*lastId) + " stands before it";
    const auto before = lastTimes.find(row.toneIndex);
    // Order is kept per key, and equal times are allowed, whereas an equal id is refused above.
    if (problem.empty() && before != lastTimes.end() && row.time < before->second)
      problem = "its time lies before that of the note ahead of it on key " + std::to_string(row.toneIndex);
    if (!problem.empty()) {
      // Taken from the JSON again, because row.id is still 0 when ReadNote gave up before reading
      // the columns.
      const JsonValue* const id = rows[i].Find("id");
      const std::string named = id && Whole(*id) ? " (id " + std::to_string(*Whole(*id)) + ")" : "";
      problems.push_back(name + ": row " + std::to_string(i + 1) + named + ": " + problem);
      continue;
    }
    // Only accepted rows move the marks: if 9 is refused after id 5, a following 7 still counts as
    // rising.
    lastId = row.id;
    lastTimes[row.toneIndex] = row.time;
    notes.push_back(std::move(row));
  }
  return notes;
}

}  // namespace Proj_Pvlo::NoteFile
