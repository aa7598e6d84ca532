#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "pack/problems.h"

namespace pack {

class Output;

// The framework's own texts: a table apart, as they are needed before all others.
inline constexpr const char* kFrameworkTexts = "GFLanguageConfig";

// A row of a table and where it is written.
struct TableRow {
  std::string text;  // a JSON object
  std::filesystem::path file;
  int line = 0;
};

// The lines in which the objects of a JSON array begin.
std::vector<int> RowLines(std::string_view text);

// content/tables/*.json, each an array of rows and named like the table, and the texts of all languages,
// content/lang/*.json with rows {id, zh_cn, zh_tw, en, ja, ko}, which together are the table
// "LanguageConfig".
class Tables {
 public:
  Tables(const std::filesystem::path& content, Problems& problems);

  // Rows that other content brings; they stand before those of the file.
  void AddRows(const std::string& table, std::vector<TableRow> rows);
  void AddText(const std::string& key, const std::map<std::string, std::string>& byLanguage);

  // The English texts of content/lang/screens.json and their keys.
  const std::map<std::string, std::string>& KeysByText() const { return keysByText_; }

  const std::map<std::string, std::vector<TableRow>>& Rows() const { return rows_; }  // by table
  std::string TextOf(const std::string& table) const;                                 // as a JSON array
  const std::set<std::string>& Keys() const { return keys_; }

  // Language keys that a template uses, with their lines.
  void CheckKeys(const std::map<std::string, int>& keys, const std::filesystem::path& file,
                 Problems& problems) const;
  // All tables are one bundle, "data/config".
  void Pack(Output& out) const;

 private:
  void ReadLanguage(const std::filesystem::path& file, Problems& problems);

  std::map<std::string, std::vector<TableRow>> rows_;
  std::set<std::string> keys_;
  std::map<std::string, std::string> keysByText_;
  std::string languageRows_;
};

}  // namespace pack
