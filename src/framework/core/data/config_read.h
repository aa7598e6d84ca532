#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "framework/core/data/base_config.h"
#include "framework/core/data/json.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/text/clog.h"

namespace GameFrame {

// Reads configuration tables: JSON arrays of rows whose members are named like the columns.
class ConfigRead {
 public:
  // Gives the text of a table by its name, or none. Empty until the configuration bundle is loaded: test it
  // first.
  static inline std::function<std::optional<std::string>(const std::string& tableName)> configRes;
  // The rows lie in the member "Datas" of an object instead of in an array.
  static inline bool IsUserJsonUtility = false;

  // None when there is no such table or its text is no table, which is logged.
  template <class T>
  static std::optional<std::vector<T>> readConfigList(const std::string& tableName) {
    const auto text = TextOf(tableName);
    return text ? ParseRows<T>(tableName, *text) : std::nullopt;
  }
  // By UniqueID, in the order of the file. The first row of a key wins.
  template <class T>
  static auto readConfig(const std::string& tableName) {
    const auto text = TextOf(tableName);
    return text ? readConfigB<T>(tableName, *text) : std::nullopt;
  }
  // The first row alone: tables of settings.
  template <class T>
  static std::optional<T> readConfigV(const std::string& tableName) {
    auto rows = readConfigList<T>(tableName);
    if (!rows || rows->empty()) return std::nullopt;
    return std::move(rows->front());
  }
  // The same as readConfig from a text at hand; the name serves the log.
  template <class T>
  static auto readConfigB(const std::string& tableName, const std::string& text) {
    using Key = std::decay_t<decltype(std::declval<const T&>().UniqueID())>;
    std::optional<OrderedMap<Key, T>> table;
    auto rows = ParseRows<T>(tableName, text);
    if (!rows) return table;
    table.emplace();
    for (T& row : *rows) {
      const Key key = row.UniqueID();
      if (!table->Add(key, std::move(row))) LogRepeatedKey(tableName, TextValue(key));
    }
    return table;
  }

 private:
  template <class T>
  static std::optional<std::vector<T>> ParseRows(const std::string& tableName, const std::string& text) {
    std::optional<std::vector<T>> rows;
    const size_t start = text.find(IsUserJsonUtility ? '{' : '[');
    const auto json = std::string_view(text).substr(std::min(start, text.size()));
    if (IsUserJsonUtility) {
      const auto record = Tools::Json::Deserialize(json);
      const auto* const list = record.Find("Datas");
      if (!list || !Tools::ReadJson(*list, rows)) rows.reset();
    } else {
      rows = Tools::Json::ToObject<std::vector<T>>(json);
    }
    if (!rows) LogUnreadable(tableName);
    return rows;
  }
  static std::optional<std::string> TextOf(const std::string& tableName);
  static void LogUnreadable(const std::string& tableName);
  static void LogRepeatedKey(const std::string& tableName, const TextValue& key);
};

}  // namespace GameFrame
