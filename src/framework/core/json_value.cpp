/*
 * Reads whole and fractional numbers alike as double, exact for whole ones up to 2^53, and finds
 * map members by key.
 */
#include "framework/core/json_value.h"

namespace GameFrame::Tools {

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
