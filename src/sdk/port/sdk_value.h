#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace sdk {

// What crosses the boundary to the device: nothing, truth value, number, text or a short list.
using SdkValue = std::variant<std::monostate, bool, int32_t, int64_t, float, std::string,
                              std::vector<int32_t>, std::vector<std::string>>;

// The places of the kinds in SdkValue.
enum class ValueKind : uint8_t { None, Bool, Int, Long, Float, Text, Ints, Texts };

inline ValueKind KindOf(const SdkValue& value) {
  return static_cast<ValueKind>(value.index());
}
// False, 0, "" or an empty list.
SdkValue Neutral(ValueKind kind);
// "True", "12", "0.5", "[1,2]"; nothing gives "".
std::string ToText(const SdkValue& value);

template <class T>
struct ValueOf {
  using type = T;
};
template <>
struct ValueOf<std::string_view> {
  using type = std::string;
};

}  // namespace sdk
