#pragma once

#include <algorithm>
#include <charconv>
#include <optional>
#include <string_view>
#include <vector>

namespace engine {

// The number that the whole text is; none when it is no number, or one that T can't hold.
template <class T>
std::optional<T> ToNumber(std::string_view text) {
  T number{};
  const char* const end = text.data() + text.size();
  const auto [read, error] = std::from_chars(text.data(), end, number);
  return error == std::errc() && read == end ? std::optional(number) : std::nullopt;
}

// "1;0;2" → 1, 0, 2. One entry for each part, so that its place counts; one that is no number reads as 0.
template <class T>
std::vector<T> ToNumbers(std::string_view text, char separator) {
  std::vector<T> numbers;
  for (size_t from = 0; from <= text.size();) {
    const size_t end = std::min(text.find(separator, from), text.size());
    numbers.push_back(ToNumber<T>(text.substr(from, end - from)).value_or(T()));
    from = end + 1;
  }
  return numbers;
}

}  // namespace engine
