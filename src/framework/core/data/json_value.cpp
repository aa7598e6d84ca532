/*
 * Looks up and adds members of JSON objects by a linear search over a vector. Lookups return
 * pointers into that vector, so adding a member may invalidate them.
 */
#include "framework/core/data/json_value.h"

namespace GameFrame::Tools {

const JsonValue* JsonMap::FindNext(std::string_view key, size_t& place) const {
  for (size_t step = 0; step < members_.size(); ++step) {
    // Wraps around: with three members and place 2 the order is 2, 0, 1. An empty map skips the
    // loop, so there is no division by zero.
    const size_t i = (place + step) % members_.size();
    if (members_[i].first != key) continue;
    place = i + 1;
    return &members_[i].second;
  }
  return nullptr;
}

const JsonValue* JsonMap::Find(std::string_view key) const {
  size_t place = 0;
  return FindNext(key, place);
}

JsonValue& JsonMap::operator[](std::string_view key) {
  if (const JsonValue* value = Find(key)) return const_cast<JsonValue&>(*value);
  return members_.emplace_back(key, JsonValue()).second;
}

void JsonMap::Append(std::string key, JsonValue value) {
  // Does not look for an equal name; Find starts at 0 and gives the first.
  members_.emplace_back(std::move(key), std::move(value));
}

std::optional<double> JsonValue::Number() const {
  if (const int64_t* whole = AsInt()) return static_cast<double>(*whole);
  if (const double* number = AsDouble()) return *number;
  return std::nullopt;
}

const JsonValue* JsonValue::Find(std::string_view key) const {
  const Map* const map = AsMap();
  return map ? map->Find(key) : nullptr;
}

}  // namespace GameFrame::Tools
