/*
 * Makes the empty value of a kind and the text of a value; lists are written by sending each item
 * through ToText again.
 */
#include "sdk/port/sdk_value.h"

#include <charconv>
#include <type_traits>

namespace sdk {
namespace {

template <class T>
std::string ListText(const std::vector<T>& list) {
  std::string text = "[";
  for (const T& item : list) {
    if (text.size() > 1) text += ',';
    text += ToText(SdkValue(item));
  }
  return text + "]";
}

}  // namespace

SdkValue Neutral(ValueKind kind) {
  switch (kind) {
    case ValueKind::None:
      return {};
    case ValueKind::Bool:
      return false;
    case ValueKind::Int:
      return int32_t{0};
    case ValueKind::Long:
      return int64_t{0};
    case ValueKind::Float:
      return 0.0f;
    case ValueKind::Text:
      return std::string();
    case ValueKind::Ints:
      return std::vector<int32_t>();
    case ValueKind::Texts:
      return std::vector<std::string>();
  }
  // Reached only by a number cast to ValueKind that names no kind.
  return {};
}

std::string ToText(const SdkValue& value) {
  return std::visit(
      []<class T>(const T& held) -> std::string {
        if constexpr (std::is_same_v<T, std::monostate>) {
          return {};
        } else if constexpr (std::is_same_v<T, bool>) {
          // Tested before the arithmetic branch, because bool is an arithmetic type too.
          return held ? "True" : "False";
        } else if constexpr (std::is_same_v<T, std::string>) {
          return held;
        } else if constexpr (std::is_arithmetic_v<T>) {
          char digits[32];
          // to_chars writes no closing zero, so the text ends at the returned pointer; the decimal
          // point does not depend on the locale.
          return {digits, std::to_chars(digits, digits + sizeof(digits), held).ptr};
        } else {
          return ListText(held);
        }
      },
      value);
}

}  // namespace sdk
