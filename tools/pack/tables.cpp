/*
 * Loads the tables and language files of the content, lets other code add rows and texts, and
 * packs all of it as one bundle. Each table row is kept as JSON text with its file and line, so
 * that later checks can point to it. Language rows go another way: their ids are gathered in a set
 * for lookups, and their text is joined into one string that becomes a table only in Pack.
 * Additions therefore have to come before Pack.
 */
#include "pack/tables.h"

#include <algorithm>
#include <iterator>
#include <nlohmann/json.hpp>

#include "pack/output.h"
#include "pack/program.h"
#include "pack/templates/source.h"
#include "resources/bundles/bundle_names.h"

namespace pack {
namespace {

using Json = nlohmann::ordered_json;

constexpr const char* kLanguages[] = {"zh_cn", "zh_tw", "en", "ja", "ko"};

// None after a report when the file is no array of objects.
std::vector<std::pair<Json, int>> ReadRows(const std::filesystem::path& file, Problems& problems) {
  const std::string text = ReadFile(file);
  std::vector<std::pair<Json, int>> rows;
  try {
    Json all = Json::parse(text, nullptr, true, true);
    const bool good = all.is_array() &&
                      std::all_of(all.begin(), all.end(), [](const Json& row) { return row.is_object(); });
    if (!good) problems.Add(file, 0, "expected an array of rows, [{…}, {…}]");
    // The parsed values carry no line numbers, so RowLines finds them in the text, and lines[i]
    // belongs to all[i]. A file that isn't good gets no lines and so gives no rows.
    const std::vector<int> lines = good ? RowLines(text) : std::vector<int>();
    for (size_t i = 0; i < lines.size(); ++i) rows.emplace_back(std::move(all[i]), lines[i]);
  } catch (const Json::exception& error) {
    problems.Add(file, 0, error.what());
  }
  return rows;
}

void CheckLanguages(const Json& row, const std::filesystem::path& file, int line, Problems& problems) {
  const std::string id = row.value("id", "");
  if (id.empty()) problems.Add(file, line, "a row has no id");
  for (const char* language : kLanguages) {
    const auto cell = row.find(language);
    if (cell == row.end() || !cell->is_string() || cell->get_ref<const std::string&>().empty())
      problems.Add(file, line, "\"" + id + "\" has no text in " + language);
  }
}

}  // namespace

std::vector<int> RowLines(std::string_view text) {
  std::vector<int> lines;
  int line = 1, depth = 0;
  bool isQuoted = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    line += letter == '\n';
    if (letter == '"') isQuoted = !isQuoted;
    if (isQuoted) {
      // Skips the character after a backslash, so an escaped quote doesn't end the text.
      i += letter == '\\';
    } else if (text.substr(i, 2) == "//") {
      // Stops just before the newline, so that the next step counts it; without a newline the loop
      // ends.
      i = std::min(text.find('\n', i), text.size()) - 1;
    } else if (letter == '[' || letter == '{') {
      if (depth++ == 1) lines.push_back(line);
    } else if (letter == ']' || letter == '}') {
      --depth;
    }
  }
  return lines;
}

Tables::Tables(const std::filesystem::path& content, Problems& problems) {
  for (const std::filesystem::path& file : FilesBelow(content / "tables", ".json")) {
    std::vector<TableRow>& rows = rows_[file.stem()];
    for (const auto& [row, line] : ReadRows(file, problems)) {
      rows.push_back({row.dump(), file, line});
      if (file.stem() == kFrameworkTexts) CheckLanguages(row, file, line, problems);
    }
  }
  for (const std::filesystem::path& file : FilesBelow(content / "lang", ".json"))
    ReadLanguage(file, problems);
}

void Tables::AddRows(const std::string& table, std::vector<TableRow> rows) {
  std::vector<TableRow>& all = rows_[table];
  all.insert(all.begin(), std::make_move_iterator(rows.begin()), std::make_move_iterator(rows.end()));
}

std::string Tables::TextOf(const std::string& table) const {
  std::string text;
  for (const TableRow& row : rows_.at(table)) text += (text.empty() ? "" : ",\n") + row.text;
  return "[" + text + "]";
}

void Tables::AddText(const std::string& key, const std::map<std::string, std::string>& byLanguage) {
  Json row{{"id", key}};
  // The row gets its languages in the order of kLanguages. byLanguage must hold each of them, else
  // at() throws before anything is stored.
  for (const char* language : kLanguages) row[language] = byLanguage.at(language);
  keys_.insert(key);
  languageRows_ += (languageRows_.empty() ? "" : ",\n") + row.dump();
}

void Tables::ReadLanguage(const std::filesystem::path& file, Problems& problems) {
  for (const auto& [row, line] : ReadRows(file, problems)) {
    CheckLanguages(row, file, line, problems);
    const std::string id = row.value("id", "");
    if (!keys_.insert(id).second) problems.Add(file, line, "\"" + id + "\" is there already");
    // Of two ids with the same English text, the first one read stays.
    if (file.stem() == "screens") keysByText_.emplace(row.value("en", ""), id);
    languageRows_ += (languageRows_.empty() ? "" : ",\n") + row.dump();
  }
}

void Tables::CheckKeys(const std::map<std::string, int>& keys, const std::filesystem::path& file,
                       Problems& problems) const {
  for (const auto& [key, line] : keys)
    if (!keys_.contains(key)) problems.Add(file, line, "there is no text \"" + key + "\" in content/lang");
}

void Tables::Pack(Output& out) const {
  std::map<std::string, std::string> texts;
  for (const auto& [name, rows] : rows_) texts[name] = TextOf(name);
  texts["LanguageConfig"] = "[" + languageRows_ + "]";
  // The names are hashed along with the texts, and the map is sorted, so equal tables give
  // ContentHash equal input. The function below refers to texts, which lives only until Pack
  // returns.
  std::string all;
  for (const auto& [name, text] : texts) all += name + "\n" + text + "\n";
  out.AddBundle(bundles::BundleNames::Asset("data/config"), ContentHash(all), [&] {
    bundles::BundleWriter writer;
    for (const auto& [name, text] : texts) writer.Add(name, bundles::AssetType::Text, text);
    return writer;
  });
}

}  // namespace pack
