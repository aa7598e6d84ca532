/*
 * Reads, checks and writes UTF-8 and converts it to UTF-16. Take and IsValid share one strict
 * decoder, so bytes that Take replaces with kBad make IsValid fail.
 */
#include "engine/base/utf8.h"

namespace engine::utf8 {
namespace {

// The length that the first byte announces; 0 for a byte that starts no character.
size_t AnnouncedLength(unsigned char first) {
  if (first < 0x80) return 1;
  // C0 and C1 could only begin overlong forms of characters below 0x80.
  if (first >= 0xC2 && first < 0xE0) return 2;
  if (first >= 0xE0 && first < 0xF0) return 3;
  if (first >= 0xF0 && first < 0xF5) return 4;
  return 0;
}

// 0 when the text does not start with a whole, shortest-form character.
size_t Decode(std::string_view text, char32_t& character) {
  // The least character that needs each length: E0 80 80 decodes to 0, below 0x800, and is
  // refused.
  static constexpr char32_t kLeast[] = {0, 0, 0x80, 0x800, 0x10000};
  const auto first = static_cast<unsigned char>(text.front());
  const size_t length = AnnouncedLength(first);
  if (length == 0 || length > text.size()) return 0;
  // Drops the length marks: the mask is 0x1F for two bytes, 0x0F for three, 0x07 for four.
  character = length == 1 ? first : first & (0x7F >> length);
  for (size_t i = 1; i < length; ++i) {
    const auto next = static_cast<unsigned char>(text[i]);
    if ((next & 0xC0) != 0x80) return 0;
    character = character << 6 | (next & 0x3F);
  }
  const bool isSurrogate = character >= 0xD800 && character < 0xE000;
  return character < kLeast[length] || isSurrogate || character > 0x10FFFF ? 0 : length;
}

}  // namespace

char32_t Take(std::string_view& text) {
  char32_t character = kBad;
  const size_t length = Decode(text, character);
  // A failure costs one byte, so loops advance and the next byte may start a character.
  text.remove_prefix(length == 0 ? 1 : length);
  return length == 0 ? kBad : character;
}

bool IsValid(std::string_view text) {
  char32_t character = 0;
  while (!text.empty()) {
    const size_t length = Decode(text, character);
    if (length == 0) return false;
    text.remove_prefix(length);
  }
  return true;
}

void Append(std::string& text, char32_t character) {
  const auto add = [&text](char32_t byte) { text += static_cast<char>(byte); };
  if (character < 0x80) return add(character);
  if (character < 0x800) {
    add(0xC0 | character >> 6);
  } else {
    // 0x20AC takes this way and becomes E2 82 AC.
    if (character < 0x10000) {
      add(0xE0 | character >> 12);
    } else {
      add(0xF0 | character >> 18);
      add(0x80 | (character >> 12 & 0x3F));
    }
    add(0x80 | (character >> 6 & 0x3F));
  }
  add(0x80 | (character & 0x3F));
}

std::u16string ToUtf16(std::string_view text) {
  std::u16string units;
  while (!text.empty()) {
    const char32_t character = Take(text);
    if (character < 0x10000) {
      units += static_cast<char16_t>(character);
    } else {
      // 0x1F600 less 0x10000 is 0xF600; its upper ten bits give D83D, its lower ten DE00.
      units += static_cast<char16_t>(0xD800 + ((character - 0x10000) >> 10));
      units += static_cast<char16_t>(0xDC00 + ((character - 0x10000) & 0x3FF));
    }
  }
  return units;
}

}  // namespace engine::utf8
