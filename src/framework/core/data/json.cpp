/*
 * Turns JSON text into JsonValue trees and values back into text. A SAX parser drives Builder,
 * which keeps a stack of open lists and maps: a closed one is put into its parent, and the
 * outermost becomes the root. Deserialize returns that root, while ForEachElement hands over the
 * top-level elements as they are completed. JsonWriter goes the other way with one flag that
 * decides on commas, so its calls must come in document order.
 */
#include "framework/core/data/json.h"

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/numbers.h"
#include "engine/base/utf8.h"
#include "framework/core/text/text.h"

namespace GameFrame::Tools {
namespace {

constexpr size_t kMostLevels = 200;  // texts come from outside: no nesting may exhaust the stack

// Builds the document from the parser's calls.
class Builder {
 public:
  using Taker = std::function<void(JsonValue)>;
  explicit Builder(Taker takeElement = nullptr) : takeElement_(std::move(takeElement)) {}

  using number_integer_t = int64_t;
  using number_unsigned_t = uint64_t;
  using number_float_t = double;
  using string_t = std::string;
  using binary_t = std::vector<uint8_t>;

  bool null() { return Put(JsonValue()); }
  bool boolean(bool value) { return Put(value); }
  bool number_integer(int64_t value) { return Put(value); }
  bool number_unsigned(uint64_t value) {
    // A value above the int64_t range, such as 9223372036854775808, is kept as a double and loses
    // its exact digits.
    return std::in_range<int64_t>(value) ? Put(static_cast<int64_t>(value)) : Put(static_cast<double>(value));
  }
  bool number_float(double value, const std::string&) { return Put(value); }
  bool string(std::string& value) { return Put(std::move(value)); }
  bool binary(binary_t&) { return false; }
  bool start_object(size_t) { return Open(JsonValue::Map()); }
  bool start_array(size_t) { return Open(JsonValue::List()); }
  bool key(std::string& value) {
    levels_.back().key = std::move(value);
    return true;
  }
  bool end_object() { return Close(); }
  bool end_array() { return Close(); }
  // Returning false makes sax_parse report failure instead of throwing.
  bool parse_error(size_t, const std::string&, const nlohmann::json::exception&) { return false; }

  JsonValue Take() { return std::move(root_); }

 private:
  // A list or map still being filled, with the member name that waits for its value. The name
  // belongs to the level so that in {"a":{"b":1}} the inner "b" does not overwrite "a", which is
  // needed when the inner map closes.
  struct Level {
    std::variant<JsonValue::List, JsonValue::Map> content;
    std::string key;
  };

  template <class Content>
  bool Open(Content content) {
    if (levels_.size() >= kMostLevels) return false;
    levels_.push_back({std::move(content), {}});
    return true;
  }
  bool Close() {
    // Moved out before the level is dropped, because Put must then find the parent on top, or no
    // level at all for the root.
    auto content = std::move(levels_.back().content);
    levels_.pop_back();
    return std::visit([this](auto& closed) { return Put(std::move(closed)); }, content);
  }
  bool Put(JsonValue value) {
    if (levels_.empty()) {
      root_ = std::move(value);
    } else if (auto* list = std::get_if<JsonValue::List>(&levels_.back().content)) {
      // Depth 1 is the outermost list: for [[1],2] the taker gets [1] and then 2, while the inner
      // 1 is stored as usual.
      takeElement_&& levels_.size() == 1 ? takeElement_(std::move(value)) : list->push_back(std::move(value));
    } else {
      std::get<JsonValue::Map>(levels_.back().content)
          .Append(std::move(levels_.back().key), std::move(value));
    }
    return true;
  }

  Taker takeElement_;
  JsonValue root_;
  std::vector<Level> levels_;
};

void AppendEscaped(std::string& out, char32_t unit) {
  out += "\\u" + TextValue(static_cast<uint32_t>(unit)).ToString("x4");
}

}  // namespace

void JsonWriter::Key(std::string_view name) {
  Text(name);
  text_ += ':';
  // The value after the colon must not get a comma; writing it clears the flag again, so the next
  // key does.
  first_ = true;
}
void JsonWriter::Int(int64_t value) {
  Separate(), text_ += std::to_string(value);
}
void JsonWriter::UInt(uint64_t value) {
  Separate(), text_ += std::to_string(value);
}
void JsonWriter::Float(float value) {
  // JSON has no infinity or NaN, so these become null. None() separates by itself, hence
  // Separate() stands in the other branch alone.
  std::isfinite(value) ? (Separate(), text_ += TextValue(value).ToString(), void()) : None();
}
void JsonWriter::Double(double value) {
  std::isfinite(value) ? (Separate(), text_ += TextValue(value).ToString(), void()) : None();
}

void JsonWriter::Text(std::string_view value) {
  Separate();
  text_ += '"';
  while (!value.empty()) {
    const char c = value.front();
    if (static_cast<unsigned char>(c) >= 0x80) {
      // Take must shorten the view itself, as this branch skips remove_prefix below.
      engine::utf8::Append(text_, engine::utf8::Take(value));  // a broken one must not cost the whole record
      continue;
    }
    value.remove_prefix(1);
    if (c == '"' || c == '\\') {
      text_ += '\\';
      text_ += c;
    } else if (c == '\n') {
      text_ += "\\n";
    } else if (static_cast<unsigned char>(c) < 0x20) {
      AppendEscaped(text_, static_cast<unsigned char>(c));
    } else {
      text_ += c;
    }
  }
  text_ += '"';
}

JsonValue Json::Deserialize(std::string_view text) {
  Builder builder;
  // A failed parse and the text null both give an empty value, so callers cannot tell them apart.
  if (text.empty() || !nlohmann::json::sax_parse(text, &builder)) return {};
  return builder.Take();
}

bool Json::ForEachElement(std::string_view text, const std::function<void(const JsonValue&)>& take) {
  Builder builder(take);
  // The elements went to the taker, so the root is an empty list; AsList still tells an array from
  // an object or a lone number.
  return nlohmann::json::sax_parse(text, &builder) && builder.Take().AsList();
}

std::string Json::ToLiteral(std::string_view text) {
  std::string literal = "\"";
  for (const char16_t unit : engine::utf8::ToUtf16(text)) {
    if (unit == '\\') {
      literal += "\\\\";
    } else if (unit == '"' || unit < 0x20 || unit > 0x7E) {
      AppendEscaped(literal, unit);
    } else {
      literal += static_cast<char>(unit);
    }
  }
  return literal + '"';
}

std::optional<std::string> Json::FromLiteral(std::string_view literal) {
  const JsonValue value = Deserialize(literal);
  return value.AsText() ? std::optional(*value.AsText()) : std::nullopt;
}

std::optional<int64_t> detail::ParseWhole(std::string_view text) {
  return engine::ToNumber<int64_t>(text);
}

std::optional<int64_t> detail::WholeNumber(const JsonValue& json, int64_t least, int64_t most) {
  if (const double* number = json.AsDouble()) {
    // The bound keeps the cast inside int64_t and also refuses NaN and infinity. 3.0 passes as 3
    // and is then checked against the limits; 3.5 gives none.
    const bool isWhole = std::abs(*number) < 0x1p62 && std::trunc(*number) == *number;
    return isWhole ? WholeNumber(JsonValue(static_cast<int64_t>(*number)), least, most) : std::nullopt;
  }
  const int64_t* const whole = json.AsInt();
  return whole && *whole >= least && *whole <= most ? std::optional(*whole) : std::nullopt;
}

}  // namespace GameFrame::Tools
