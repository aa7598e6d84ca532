/*
 * Fetches the text of a table and parses its rows, answering nullopt when either fails.
 */
#include "framework/core/config_read.h"

namespace GameFrame {

std::optional<std::string> ConfigRead::TextOf(const std::string& tableName) {
  return configRes ? configRes(tableName) : std::nullopt;
}

std::optional<Tools::JsonValue> ConfigRead::RowsOf(const std::string& tableName, const std::string& text) {
  // Parsing starts at the first bracket, so text before it is ignored. The rows are either the
  // list itself or the list under "Datas" in an object, as IsUserJsonUtility says.
  const size_t start = text.find(IsUserJsonUtility ? '{' : '[');
  if (start != std::string::npos) {
    const auto json = Tools::Json::Deserialize(std::string_view(text).substr(start));
    const Tools::JsonValue* const rows = IsUserJsonUtility ? json.Find("Datas") : &json;
    if (rows && rows->AsList()) return *rows;
  }
  CLog::Error("表[" + tableName + "]无法解析");
  return std::nullopt;
}

void ConfigRead::LogRepeatedKey(const std::string& tableName, const TextValue& key) {
  CLog::Error("表[" + tableName + "]中有相同键(" + key.ToString() + ")");
}

}  // namespace GameFrame
