/*
 * Maps C++ values to JSON and back by their type, chosen at compile time. WriteJson walks a value
 * and calls JsonWriter; ReadJson takes a parsed JsonValue and fills a value, and both call
 * themselves for fields, items and pointees. Json wraps them for whole texts. Reading is lenient
 * inside containers: a record field of the wrong kind keeps its default, a list item does too and
 * holds its place, and a map entry is dropped. The order of the type branches matters, because
 * many types fit several of them.
 */
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "framework/core/data/json_value.h"
#include "framework/core/data/record.h"

namespace GameFrame::Tools {

// Specialise it for a value that is stored as a text: static std::string Write(const T&) and
// static bool Read(const std::string&, T&).
template <class T>
struct JsonTextOf;

// Writes JSON without white space, in the order of the calls.
class JsonWriter {
 public:
  // The bracket is itself a value and may need a comma before it, but its first item needs none.
  void Begin(char bracket) { Separate(), text_ += bracket, first_ = true; }
  // Whatever follows the closed bracket is a sibling: in [[1],2] this puts the comma before 2.
  void End(char bracket) { text_ += bracket, first_ = false; }
  void Key(std::string_view name);
  void None() { Separate(), text_ += "null"; }
  void Bool(bool value) { Separate(), text_ += value ? "true" : "false"; }
  void Int(int64_t value);
  void UInt(uint64_t value);
  void Float(float value);
  void Double(double value);
  void Text(std::string_view value);
  std::string Take() { return std::move(text_); }

 private:
  // Runs before every value and key; first_ is true just after an opening bracket, after a key and
  // at the very start.
  void Separate() {
    if (!first_) text_ += ',';
    first_ = false;
  }
  std::string text_;
  bool first_ = true;
};

// Declared ahead because Json and the helpers in detail call these two, which in turn call the
// helpers.
template <class T>
void WriteJson(JsonWriter& out, const T& value);
// False, and nothing changed, when the JSON is of the wrong kind.
template <class T>
bool ReadJson(const JsonValue& json, T& value);

namespace detail {

// Recognised by the pair in value_type, so std::map, OrderedMap and JsonMap all match.
template <class T>
concept MapLike = requires(T& map) {
  typename T::value_type::first_type;
  typename T::value_type::second_type;
  map.begin();
};
// Asks for what reading needs. A container without emplace_back, such as std::set, can be written
// but not read.
template <class T>
concept ListLike = !MapLike<T> && requires(T & list) {
  list.begin();
  list.clear();
  list.emplace_back();
};

}  // namespace detail

// Records, lists, maps, numbers and texts to JSON text and back. A record is a struct with GF_RECORD.
class Json {
 public:
  template <class T>
  static std::string ToJson(const T& value) {
    JsonWriter out;
    WriteJson(out, value);
    return out.Take();
  }
  // A new T: missing members keep the constructor's value, unknown ones are skipped. None when the text is
  // empty, null or not JSON.
  template <class T>
  static std::optional<T> ToObject(std::string_view text) {
    T value{};
    if constexpr (detail::ListLike<T>) {
      // Lists are read element by element, so the parsed document is not held in memory beside the
      // result. An unreadable element stays as its default, which keeps the positions of the
      // others.
      const bool isList = ForEachElement(text, [&value](const JsonValue& element) {
        typename T::value_type item{};
        ReadJson(element, item);
        value.push_back(std::move(item));
      });
      if (!isList) return std::nullopt;
    } else {
      const JsonValue json = Deserialize(text);
      // A JSON null gives none here even when T is an optional.
      if (json.IsNone() || !ReadJson(json, value)) return std::nullopt;
    }
    return std::optional<T>(std::move(value));
  }
  // Nothing for anything invalid.
  static JsonValue Deserialize(std::string_view text);

  // Reads a long array without keeping it: one element after the other. False when the text is no whole
  // array; `take` may have had some elements by then.
  static bool ForEachElement(std::string_view text, const std::function<void(const JsonValue&)>& take);

  // A text as a JSON literal with its quotes, pure ASCII: the double quote and all other characters are
  // \uXXXX.
  static std::string ToLiteral(std::string_view text);
  // None when the literal is no JSON text, for instance a number.
  static std::optional<std::string> FromLiteral(std::string_view literal);
};

namespace detail {

// Matches std::unique_ptr and std::shared_ptr. std::optional has no element_type and is told by
// isOptional instead.
template <class T>
concept PointerLike = requires(T& pointer) {
  typename T::element_type;
  pointer.reset();
};
template <class T>
constexpr bool isOptional = false;
template <class T>
constexpr bool isOptional<std::optional<T>> = true;

std::optional<int64_t> ParseWhole(std::string_view text);
// The number as a whole one when it is one and lies between the limits.
std::optional<int64_t> WholeNumber(const JsonValue& json, int64_t least, int64_t most);

template <class Map>
bool ReadMap(const JsonValue& json, Map& value) {
  using K = std::remove_const_t<typename Map::value_type::first_type>;
  using V = typename Map::value_type::second_type;
  const auto* map = json.AsMap();
  if (!map) return false;
  // Assigned rather than cleared, as OrderedMap has no clear().
  value = Map();
  for (const auto& [name, member] : *map) {
    V item{};
    // A null member still makes an entry, with a default value if V cannot read null; another
    // misfit is skipped.
    if (!ReadJson(member, item) && !member.IsNone()) continue;
    if constexpr (std::is_same_v<K, std::string>) {
      // A repeated name overwrites the earlier entry, unlike in records, where the lookup stops at
      // a match.
      value[name] = std::move(item);
    } else if (const auto key = ParseWhole(name)) {
      value[static_cast<K>(*key)] = std::move(item);
    }
  }
  return true;
}

template <class List>
bool ReadList(const JsonValue& json, List& value) {
  const auto* list = json.AsList();
  if (!list) return false;
  value.clear();
  // Not every list type can reserve; std::list and std::deque cannot.
  if constexpr (requires { value.reserve(list->size()); }) value.reserve(list->size());
  for (const auto& member : *list) {
    typename List::value_type item{};
    // The result is ignored on purpose of position: [1,"x",3] read as int gives 1, 0, 3.
    ReadJson(member, item);
    value.push_back(std::move(item));
  }
  return true;
}

template <class T>
void WriteMap(JsonWriter& out, const T& value) {
  out.Begin('{');
  for (const auto& [key, item] : value) {
    if constexpr (std::is_convertible_v<decltype(key), std::string_view>) {
      out.Key(key);
    } else {
      // Enum and integer keys are written as their number in quotes, which ReadMap parses back.
      out.Key(std::to_string(static_cast<int64_t>(key)));
    }
    WriteJson(out, item);
  }
  out.End('}');
}

}  // namespace detail

template <class T>
void WriteJson(JsonWriter& out, const T& value) {
  // Comes first so that a JsonTextOf overrides the treatment a type would get by its kind.
  if constexpr (requires { JsonTextOf<T>::Write(value); }) {
    out.Text(JsonTextOf<T>::Write(value));
  } else if constexpr (std::is_same_v<T, JsonValue>) {
    if (const auto* map = value.AsMap()) return WriteJson(out, *map);
    if (const auto* list = value.AsList()) return WriteJson(out, *list);
    if (const auto* text = value.AsText()) return out.Text(*text);
    if (const auto* whole = value.AsInt()) return out.Int(*whole);
    if (const auto* number = value.AsDouble()) return out.Double(*number);
    if (const auto* truth = value.AsBool()) return out.Bool(*truth);
    out.None();
  } else if constexpr (std::is_same_v<T, bool>) {
    out.Bool(value);
  } else if constexpr (std::is_enum_v<T>) {
    out.Int(static_cast<int64_t>(value));
  } else if constexpr (std::is_same_v<T, float>) {
    out.Float(value);
  } else if constexpr (std::is_floating_point_v<T>) {
    out.Double(value);
  } else if constexpr (std::is_unsigned_v<T>) {
    out.UInt(value);
  } else if constexpr (std::is_integral_v<T>) {
    out.Int(value);
  } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
    out.Text(value);
  } else if constexpr (detail::isOptional<T> || detail::PointerLike<T>) {
    value ? WriteJson(out, *value) : out.None();
  } else if constexpr (Record<T>) {
    out.Begin('{');
    value.VisitFields([&out](const char* name, const auto& field) {
      out.Key(name);
      WriteJson(out, field);
    });
    out.End('}');
  } else if constexpr (detail::MapLike<T>) {
    detail::WriteMap(out, value);
  } else {
    out.Begin('[');
    // The cast turns the proxy items of std::vector<bool> into a real bool, so the right branch is
    // chosen.
    for (const auto& item : value) WriteJson(out, static_cast<const typename T::value_type&>(item));
    out.End(']');
  }
}

template <class T>
bool ReadJson(const JsonValue& json, T& value) {
  if constexpr (requires(const std::string& text) { JsonTextOf<T>::Read(text, value); }) {
    return json.AsText() && JsonTextOf<T>::Read(*json.AsText(), value);
  } else if constexpr (std::is_same_v<T, JsonValue>) {
    value = json;
    return true;
  } else if constexpr (std::is_same_v<T, bool>) {
    if (json.AsBool()) value = *json.AsBool();
    return json.AsBool() != nullptr;
  } else if constexpr (std::is_enum_v<T>) {
    std::underlying_type_t<T> number{};
    if (!ReadJson(json, number)) return false;
    // The number is not compared with the named values, so the enum may hold one without a name.
    value = static_cast<T>(number);
    return true;
  } else if constexpr (std::is_floating_point_v<T>) {
    if (json.Number()) value = static_cast<T>(*json.Number());
    return json.Number().has_value();
  } else if constexpr (std::is_integral_v<T>) {
    // The maximum of uint64_t does not fit int64_t, so its upper limit is that of int64_t. For
    // smaller types a number out of range is refused, not cut: 300 leaves a uint8_t unchanged.
    constexpr bool fits = sizeof(T) < 8 || std::is_signed_v<T>;
    const auto number = detail::WholeNumber(
        json, static_cast<int64_t>(std::numeric_limits<T>::min()),
        fits ? static_cast<int64_t>(std::numeric_limits<T>::max()) : std::numeric_limits<int64_t>::max());
    if (number) value = static_cast<T>(*number);
    return number.has_value();
  } else if constexpr (std::is_same_v<T, std::string>) {
    if (json.AsText()) value = *json.AsText();
    return json.AsText() != nullptr;
  } else if constexpr (detail::isOptional<T>) {
    typename T::value_type item{};
    // Null is a valid reading here: it empties the value and counts as success.
    if (json.IsNone()) return value.reset(), true;
    return ReadJson(json, item) && (value = std::move(item), true);
  } else if constexpr (detail::PointerLike<T>) {
    if (json.IsNone()) return value.reset(), true;
    // Read into a new object and handed over on success, so a failure keeps the old pointee.
    T item(new typename T::element_type{});
    return ReadJson(json, *item) && (value = std::move(item), true);
  } else if constexpr (Record<T>) {
    const JsonMap* const members = json.AsMap();
    if (!members) return false;
    // Carries the position from field to field: when members are written in field order, each is
    // found at the first comparison. A missing one costs a full round and leaves the position as
    // it was.
    size_t place = 0;
    value.VisitFields([&](const char* name, auto& field) {
      if (const JsonValue* member = members->FindNext(name, place)) ReadJson(*member, field);
    });
    return true;
  } else if constexpr (detail::MapLike<T>) {
    return detail::ReadMap(json, value);
  } else if constexpr (detail::ListLike<T>) {
    return detail::ReadList(json, value);
  } else {
    // Depends on T, so it stops the build just for a type that reaches this branch.
    static_assert(!sizeof(T), "Give the type a GF_RECORD or a JsonTextOf.");
  }
}

}  // namespace GameFrame::Tools
