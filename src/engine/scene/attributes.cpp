/*
 * Turns the stored text of an element's attributes into numbers, flags, colours, vectors and word
 * lists. The typed readers look the name up through Find and convert the text. Lists are cut by
 * Split, and Pair and Triple build on Numbers. An absent name quietly gives the fallback or an
 * empty list, while unreadable text is reported through LogBadValue first.
 */
#include "engine/scene/attributes.h"

#include <optional>
#include <set>

#include "engine/base/log.h"
#include "engine/base/numbers.h"

namespace engine {
namespace {

// The comma counts as a blank, so "1, 2,3" and "1 2 3" divide alike.
constexpr std::string_view kBlanks = " \t\r\n,";

template <class Each>
void Split(std::string_view text, Each each) {
  for (size_t at = text.find_first_not_of(kBlanks); at != text.npos;
       at = text.find_first_not_of(kBlanks, at)) {
    // The last word has no blank after it, and min turns npos into the text's length. In "10, 20"
    // the words span 0 to 2 and 4 to 6.
    const size_t end = std::min(text.find_first_of(kBlanks, at), text.size());
    each(text.substr(at, end - at));
    at = end;
  }
}

std::optional<float> Read(std::string_view word) {
  if (word.starts_with('+')) word.remove_prefix(1);
  return ToNumber<float>(word);
}

void LogBadValue(std::string_view name, std::string_view value) {
  // Remembers each name and value pair for the whole run; the same name with another bad value is
  // reported again.
  static std::set<std::string> told;
  std::string line =
      "Template attribute " + std::string(name) + "=\"" + std::string(value) + "\" can't be read; ";
  if (told.insert(line).second) Log::Write(LogKind::Warning, line + "its default is used");
}

}  // namespace

const std::string* Attributes::Find(std::string_view name) const {
  for (const auto& [key, value] : values_)
    if (key == name) return &value;
  return nullptr;
}

std::string Attributes::Text(std::string_view name, std::string_view fallback) const {
  const std::string* value = Find(name);
  return value ? *value : std::string(fallback);
}

std::vector<float> Attributes::Numbers(std::string_view name) const {
  std::vector<float> numbers;
  const std::string* value = Find(name);
  if (!value) return numbers;
  bool fine = true;
  Split(*value, [&](std::string_view word) {
    const auto number = Read(word);
    // One bad word spoils the whole list. The 0 pushed for it only fills the place and never
    // reaches the caller.
    fine &= number.has_value();
    numbers.push_back(number.value_or(0));
  });
  if (fine) return numbers;
  LogBadValue(name, *value);
  return {};
}

float Attributes::Number(std::string_view name, float fallback) const {
  const std::string* value = Find(name);
  if (!value) return fallback;
  if (const auto number = Read(*value)) return *number;
  LogBadValue(name, *value);
  return fallback;
}

int Attributes::Whole(std::string_view name, int fallback) const {
  // The cast cuts toward zero: "2.9" gives 2 and "-2.9" gives -2.
  return static_cast<int>(Number(name, static_cast<float>(fallback)));
}

bool Attributes::Flag(std::string_view name, bool fallback) const {
  const std::string* value = Find(name);
  if (!value) return fallback;
  if (*value == "true" || *value == "1") return true;
  if (*value == "false" || *value == "0") return false;
  LogBadValue(name, *value);
  return fallback;
}

Color Attributes::Colour(std::string_view name, Color fallback) const {
  const std::string* value = Find(name);
  if (!value) return fallback;
  // starts_with counts as 1 when true, so "#ff8800" has 7 - 1 = 6 digits.
  const size_t digits = value->size() - value->starts_with('#');
  if ((digits == 6 || digits == 8) && value->find_first_not_of("#0123456789abcdefABCDEF") == value->npos)
    return Color::Hex(*value);
  LogBadValue(name, *value);
  return fallback;
}

Vec2 Attributes::Pair(std::string_view name, Vec2 fallback) const {
  const auto numbers = Numbers(name);
  if (numbers.size() == 2) return {numbers[0], numbers[1]};
  // An empty list means the name is absent or Numbers has already reported it. With numbers
  // present, Find can't return null here.
  if (!numbers.empty()) LogBadValue(name, *Find(name));
  return fallback;
}

Vec3 Attributes::Triple(std::string_view name, Vec3 fallback) const {
  const auto numbers = Numbers(name);
  if (numbers.size() == 3) return {numbers[0], numbers[1], numbers[2]};
  if (!numbers.empty()) LogBadValue(name, *Find(name));
  return fallback;
}

std::vector<std::string> Attributes::Words(std::string_view name) const {
  std::vector<std::string> words;
  if (const std::string* value = Find(name))
    Split(*value, [&](std::string_view word) { words.emplace_back(word); });
  return words;
}

}  // namespace engine
