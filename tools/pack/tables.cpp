#include "pack/tables.h"

#include <algorithm>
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
Json ReadRows(const std::filesystem::path& file, Problems& problems) {
  Json rows;
  try {
    rows = Json::parse(ReadFile(file), nullptr, true, true);
  } catch (const Json::exception& error) {
    problems.Add(file, 0, error.what());
    return Json::array();
  }
  const bool good = rows.is_array() &&
                    std::all_of(rows.begin(), rows.end(), [](const Json& row) { return row.is_object(); });
  if (good) return rows;
  problems.Add(file, 0, "expected an array of rows, [{…}, {…}]");
  return Json::array();
}

// The line that a row's id stands in; rows stand one a line.
int LineOf(const std::string& text, const std::string& id) {
  const size_t at = text.find("\"" + id + "\"");
  return at == std::string::npos ? 0
                                 : 1 + static_cast<int>(std::count(text.begin(), text.begin() + at, '\n'));
}

}  // namespace

Tables::Tables(const std::filesystem::path& content, Problems& problems) {
  for (const std::filesystem::path& file : FilesBelow(content / "tables", ".json")) ReadTable(file, problems);
  for (const std::filesystem::path& file : FilesBelow(content / "lang", ".json"))
    ReadLanguage(file, problems);
}

void Tables::AddRows(const std::string& table, const std::vector<std::string>& rows) {
  std::string all;
  for (const std::string& row : rows) all += (all.empty() ? "" : ",\n") + row;
  std::string& text = texts_[table];
  const std::string own = text.size() > 2 ? "," + text.substr(1) : "]";
  text = "[" + all + own;
}

void Tables::AddText(const std::string& key, const std::map<std::string, std::string>& byLanguage) {
  Json row{{"id", key}};
  for (const char* language : kLanguages) row[language] = byLanguage.at(language);
  keys_.insert(key);
  languageRows_ += (languageRows_.empty() ? "" : ",\n") + row.dump();
}

void Tables::ReadTable(const std::filesystem::path& file, Problems& problems) {
  texts_[file.stem()] = ReadRows(file, problems).dump();
}

void Tables::ReadLanguage(const std::filesystem::path& file, Problems& problems) {
  const std::string text = ReadFile(file);
  for (const Json& row : ReadRows(file, problems)) {
    const std::string id = row.value("id", "");
    const int line = LineOf(text, id);
    if (id.empty()) problems.Add(file, line, "a row has no id");
    if (!keys_.insert(id).second) problems.Add(file, line, "\"" + id + "\" is there already");
    for (const char* language : kLanguages) {
      const auto cell = row.find(language);
      if (cell == row.end() || !cell->is_string() || cell->get_ref<const std::string&>().empty())
        problems.Add(file, line, "\"" + id + "\" has no text in " + language);
    }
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
  std::map<std::string, std::string> texts = texts_;
  texts["LanguageConfig"] = "[" + languageRows_ + "]";
  std::string all;
  for (const auto& [name, text] : texts) all += name + "\n" + text + "\n";
  out.AddBundle(bundles::BundleNames::Asset("data/config"), ContentHash(all), [&] {
    bundles::BundleWriter writer;
    for (const auto& [name, text] : texts) writer.Add(name, bundles::AssetType::Text, text);
    return writer;
  });
}

}  // namespace pack
