#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace GameFrame {

// One value on its way into a text: number, truth value, text or nothing.
class TextValue {
 public:
  enum class Kind : uint8_t { None, Bool, Int, UInt, Float, Double, Text };

  TextValue(std::nullptr_t) {}
  TextValue(bool value) : kind_(Kind::Bool) { number_.i = value; }
  template <std::integral T>
  TextValue(T value) : kind_(std::is_signed_v<T> ? Kind::Int : Kind::UInt) {
    number_.i = static_cast<int64_t>(value);
  }
  template <class T>
  requires std::is_enum_v<T> TextValue(T value) : TextValue(static_cast<std::underlying_type_t<T>>(value)) {}
  TextValue(float value) : kind_(Kind::Float) { number_.d = value; }
  TextValue(double value) : kind_(Kind::Double) { number_.d = value; }
  TextValue(const char* text) : kind_(text ? Kind::Text : Kind::None), text_(text ? text : "") {}
  TextValue(const std::string& text) : kind_(Kind::Text), text_(text) {}
  TextValue(std::string_view text) : kind_(Kind::Text), text_(text) {}
  template <class T>
  TextValue(const std::optional<T>& value) : TextValue(value ? TextValue(*value) : TextValue(nullptr)) {}

  // With format "F2", "D2", "x2" or "X2"; "" is the plain form. Numbers use "." whatever the locale; nothing
  // is "".
  std::string ToString(std::string_view format = {}) const;
  bool IsNone() const { return kind_ == Kind::None; }

 private:
  Kind kind_ = Kind::None;
  union {
    int64_t i = 0;
    double d;
  } number_;
  std::string_view text_;  // the caller's text: a value lives no longer than the call it is made for
};

namespace Utility {

class Text {
 public:
  // Fills "{0}" and "{0:F2}"; "{{" and "}}" are braces. Formats come from tables too: a placeholder without a
  // value stays as it stands.
  template <class... Values>
  static std::string Format(std::string_view format, const Values&... values) {
    return Fill(format, {TextValue(values)...});
  }
  static std::string Fill(std::string_view format, std::initializer_list<TextValue> values);
  static std::string Fill(std::string_view format, const TextValue* values, size_t count);
};

class Converter {
 public:
  static inline float ScreenDpi = 0;  // dots per inch
  static float GetInchesFromPixels(float pixels);
  static float GetCentimetersFromPixels(float pixels);
  static std::string GetStringFromBytes(const std::optional<std::string>& bytes);
};

}  // namespace Utility
}  // namespace GameFrame
