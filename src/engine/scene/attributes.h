/*
 * Holds an element's name and value pairs as plain text and converts them anew at each request, so
 * nothing is checked until a reader asks for it by name and type.
 */
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/math.h"

namespace engine {

// The attributes of one element, read leniently: a bad value is logged once and the default holds.
class Attributes {
 public:
  explicit Attributes(std::vector<std::pair<std::string, std::string>> values = {})
      : values_(std::move(values)) {}
  bool Has(std::string_view name) const { return Find(name) != nullptr; }
  std::string Text(std::string_view name, std::string_view fallback = "") const;
  float Number(std::string_view name, float fallback = 0) const;
  int Whole(std::string_view name, int fallback = 0) const;
  bool Flag(std::string_view name, bool fallback = false) const;
  Color Colour(std::string_view name, Color fallback = {}) const;
  Vec2 Pair(std::string_view name, Vec2 fallback = {0, 0}) const;
  Vec3 Triple(std::string_view name, Vec3 fallback = {0, 0, 0}) const;
  // Empty both when the name is absent and when one of the words is unreadable.
  std::vector<float> Numbers(std::string_view name) const;
  std::vector<std::string> Words(std::string_view name) const;  // divided by blanks
  // The reference is valid only as long as this object lives.
  const std::vector<std::pair<std::string, std::string>>& All() const { return values_; }

 private:
  const std::string* Find(std::string_view name) const;
  // Searched from the front, so the first of two equal names wins.
  std::vector<std::pair<std::string, std::string>> values_;
};

}  // namespace engine
