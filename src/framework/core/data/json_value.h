#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

namespace GameFrame::Tools {

class JsonValue;

// The members of a JSON object in written order. Objects are small and read in order, so they are searched
// rather than hashed; of two members with one name the first counts.
class JsonMap {
 public:
  using value_type = std::pair<std::string, JsonValue>;

  // Adds the member when it is missing.
  JsonValue& operator[](std::string_view key);
  const JsonValue* Find(std::string_view key) const;
  // The same for somebody who asks for one member after the other: `place` is where the last one was found.
  const JsonValue* FindNext(std::string_view key, size_t& place) const;
  void Append(std::string key, JsonValue value);

  size_t Count() const { return members_.size(); }
  bool empty() const { return members_.empty(); }
  auto begin() const { return members_.begin(); }
  auto end() const { return members_.end(); }

 private:
  std::vector<value_type> members_;
};

// A JSON document in memory: nothing, truth value, whole number, number, text, list or map.
class JsonValue {
 public:
  using List = std::vector<JsonValue>;
  using Map = JsonMap;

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
