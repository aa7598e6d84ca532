/*
 * Turns TextValues into text, fills them into format strings, and converts pixels and raw bytes.
 * Fill walks the format and hands an opening brace that is not doubled to AppendPlaceholder, which
 * reads the index and asks TextValue::ToString for the text. ToString tries the numeric formats
 * first and falls back to the plain form, so a format that does not suit the value is ignored.
 */
#include "framework/core/text/text.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

#include "engine/base/utf8.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

template <class T>
std::string Shortest(T value) {
  if (std::isnan(value)) return "NaN";
  if (std::isinf(value)) return value < 0 ? "-Infinity" : "Infinity";
  std::array<char, 64> digits;
  // Plain decimals while that is readable.
  const bool plain = value == 0 || (std::abs(value) >= T(1e-5) && std::abs(value) < T(1e15));
  // Outside those limits to_chars picks the shorter of the fixed and the scientific form, so 1e20
  // becomes "1e+20".
  const auto end = plain ? std::to_chars(digits.begin(), digits.end(), value, std::chars_format::fixed)
                         : std::to_chars(digits.begin(), digits.end(), value);
  return {digits.data(), end.ptr};
}

// Zeros go between the sign and the digits, and the sign does not count: "-5" at width 3 becomes
// "-005".
std::string Padded(std::string digits, size_t width) {
  const size_t sign = digits.starts_with('-');
  if (digits.size() - sign < width) digits.insert(sign, width - (digits.size() - sign), '0');
  return digits;
}

std::string Hex(uint64_t value, bool upper, size_t width) {
  std::array<char, 16> digits;
  std::string text(digits.data(), std::to_chars(digits.begin(), digits.end(), value, 16).ptr);
  if (upper) {
    for (char& digit : text) digit = digit >= 'a' ? static_cast<char>(digit - 'a' + 'A') : digit;
  }
  return Padded(text, width);
}

// The buffer holds a sign, the 309 digits of the largest double, the point and 89 decimals. Where
// that is not enough, Shortest takes over.
std::string Fixed(double value, int decimals) {
  std::array<char, 400> digits;
  const auto end = std::to_chars(digits.begin(), digits.end(), value, std::chars_format::fixed, decimals);
  return end.ec == std::errc() ? std::string(digits.data(), end.ptr) : Shortest(value);
}

}  // namespace

std::string TextValue::ToString(std::string_view format) const {
  const bool isWhole = kind_ == Kind::Int || kind_ == Kind::UInt;
  const bool isNumber = isWhole || kind_ == Kind::Float || kind_ == Kind::Double;
  int count = -1;
  const bool hasCount =
      format.size() > 1 &&
      std::from_chars(format.data() + 1, format.data() + format.size(), count).ec == std::errc();
  // "F" alone means two decimals, while "D" and "X" alone add no zeros. A count above 99 sends the
  // value on to the plain form below.
  if (isNumber && !format.empty() && (hasCount || format.size() == 1) && count <= 99) {
    const size_t width = hasCount ? static_cast<size_t>(count) : 0;
    const char kind = format.front();
    if (kind == 'F' || kind == 'f')
      return Fixed(isWhole ? static_cast<double>(number_.i) : number_.d, hasCount ? count : 2);
    // The call without a format gives the plain digits, which are then padded: 7 with "D2" gives
    // "07".
    if (isWhole && (kind == 'D' || kind == 'd')) return Padded(ToString(), width);
    if (isWhole && (kind == 'x' || kind == 'X'))
      return Hex(static_cast<uint64_t>(number_.i), kind == 'X', width);
  }
  switch (kind_) {
    case Kind::None:
      return {};
    case Kind::Bool:
      return number_.i ? "True" : "False";
    case Kind::Int:
      return std::to_string(number_.i);
    case Kind::UInt:
      // Unsigned values are stored in the signed member; the cast back restores those above the
      // int64 range.
      return std::to_string(static_cast<uint64_t>(number_.i));
    case Kind::Float:
      // Back to float first, so that 0.1f gives "0.1" and not the digits of its double value,
      // "0.10000000149011612".
      return Shortest(static_cast<float>(number_.d));
    case Kind::Double:
      return Shortest(number_.d);
    case Kind::Text:
      return std::string(text_);
  }
  return {};
}

namespace Utility {
namespace {

// Reads "0}" or "0:F2}" behind an opening brace. 0 when it is no placeholder with a value.
size_t AppendPlaceholder(std::string& out, std::string_view rest, const TextValue* values, size_t count) {
  // For "0:F2}" end is 4 and read is 1, so the format is the two characters from 2 on, "F2", and 5
  // is returned. The checks that return 0 come before out is touched, so the caller can still copy
  // the brace.
  const size_t end = rest.find('}');
  size_t index = 0;
  const char* const first = rest.data();
  const auto number = std::from_chars(first, first + std::min(end, rest.size()), index);
  if (end == rest.npos || number.ec != std::errc() || index >= count) return 0;
  const auto read = static_cast<size_t>(number.ptr - first);
  if (read != end && rest[read] != ':') return 0;
  out += values[index].ToString(read == end ? std::string_view() : rest.substr(read + 1, end - read - 1));
  return end + 1;
}

}  // namespace

std::string Text::Fill(std::string_view format, std::initializer_list<TextValue> values) {
  return Fill(format, values.begin(), values.size());
}

std::string Text::Fill(std::string_view format, const TextValue* values, size_t count) {
  // Only a view without data counts as invalid; "" has data and gives an empty text.
  if (format.data() == nullptr) throw GameFrameException("Format is invalid.");
  std::string out;
  for (size_t i = 0; i < format.size();) {
    const char c = format[i];
    const bool isBrace = c == '{' || c == '}';
    // Doubled braces are tested before placeholders, so "{{0}}" gives "{0}" and looks up no value.
    if (isBrace && i + 1 < format.size() && format[i + 1] == c) {
      out += c;
      i += 2;
      continue;
    }
    // When nothing was taken, the brace is copied and the walk goes on right behind it, so an
    // unknown "{9}" comes out whole.
    const size_t taken = c == '{' ? AppendPlaceholder(out, format.substr(i + 1), values, count) : 0;
    if (taken == 0) out += c;
    i += 1 + taken;
  }
  return out;
}

float Converter::GetInchesFromPixels(float pixels) {
  // Written as a negation so that NaN is refused too.
  if (!(ScreenDpi > 0)) throw GameFrameException("You must set screen DPI first.");
  return pixels / ScreenDpi;
}

float Converter::GetCentimetersFromPixels(float pixels) {
  return GetInchesFromPixels(pixels) * 2.54f;
}

std::string Converter::GetStringFromBytes(const std::optional<std::string>& bytes) {
  if (!bytes) throw GameFrameException("Bytes is invalid.");
  if (engine::utf8::IsValid(*bytes)) return *bytes;
  std::string text;
  // Take has to shorten rest at each call, as the loop has no other end.
  for (std::string_view rest = *bytes; !rest.empty();) engine::utf8::Append(text, engine::utf8::Take(rest));
  return text;
}

}  // namespace Utility
}  // namespace GameFrame
