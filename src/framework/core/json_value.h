#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "framework/core/ordered_map.h"

namespace GameFrame::Tools {

// A JSON document in memory: nothing, truth value, whole number, number, text, list or map in written order.
class JsonValue {
 public:
  using List = std::vector<JsonValue>;
  using Map = OrderedMap<std::string, JsonValue>;

  JsonValue() = default;
  JsonValue(bool value) : value_(value) {}
  JsonValue(int value) : value_(int64_t{value}) {}
  JsonValue(int64_t value) : value_(value) {}
  JsonValue(double value) : value_(value) {}
  JsonValue(const char* value) : value_(std::string(value)) {}
  JsonValue(std::string value) : value_(std::move(value)) {}
  JsonValue(List value) : value_(std::move(value)) {}
  JsonValue(Map value) : value_(std::move(value)) {}

  bool IsNone() const { return value_.index() == 0; }
  const bool* AsBool() const { return std::get_if<bool>(&value_); }
  const int64_t* AsInt() const { return std::get_if<int64_t>(&value_); }
  const double* AsDouble() const { return std::get_if<double>(&value_); }
  const std::string* AsText() const { return std::get_if<std::string>(&value_); }
  const List* AsList() const { return std::get_if<List>(&value_); }
  const Map* AsMap() const { return std::get_if<Map>(&value_); }

  // Any number, whole or not.
  std::optional<double> Number() const;
  // The member of a map; none when this is no map or has no such member.
  const JsonValue* Find(std::string_view key) const;

 private:
  std::variant<std::monostate, bool, int64_t, double, std::string, List, Map> value_;
};

}  // namespace GameFrame::Tools
