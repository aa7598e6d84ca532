#pragma once

#include <string>
#include <string_view>

namespace engine::utf8 {

constexpr char32_t kBad = 0xFFFD;

// Takes the first character off the text, which must not be empty. Bytes that are no UTF-8 give kBad one by
// one.
char32_t Take(std::string_view& text);
bool IsValid(std::string_view text);
void Append(std::string& text, char32_t character);
std::u16string ToUtf16(std::string_view text);

}  // namespace engine::utf8
