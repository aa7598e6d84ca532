#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "pack/problems.h"

namespace pack {

class Output;

// content/tables/*.json, each an array of rows and named like the table, and the texts of all languages,
// content/lang/*.json with rows {id, zh_cn, zh_tw, en, ja, ko}, which together are the table
// "LanguageConfig".
class Tables {
 public:
  Tables(const std::filesystem::path& content, Problems& problems);

  // Rows, as JSON objects, that other content brings; they stand before those of the file.
  void AddRows(const std::string& table, const std::vector<std::string>& rows);
  void AddText(const std::string& key, const std::map<std::string, std::string>& byLanguage);

  // The English texts of content/lang/screens.json and their keys.
  const std::map<std::string, std::string>& KeysByText() const { return keysByText_; }

  const std::map<std::string, std::string>& Texts() const { return texts_; }  // table → its rows as JSON
  const std::set<std::string>& Keys() const { return keys_; }

  // Language keys that a template uses, with their lines.
  void CheckKeys(const std::map<std::string, int>& keys, const std::filesystem::path& file,
                 Problems& problems) const;
  // All tables are one bundle, "data/config".
  void Pack(Output& out) const;

 private:
  void ReadTable(const std::filesystem::path& file, Problems& problems);
  void ReadLanguage(const std::filesystem::path& file, Problems& problems);

  std::map<std::string, std::string> texts_;
  std::set<std::string> keys_;
  std::map<std::string, std::string> keysByText_;
  std::string languageRows_;
};

}  // namespace pack
