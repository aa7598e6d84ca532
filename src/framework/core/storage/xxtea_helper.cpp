/*
 * Encrypts and decrypts byte strings with XXTEA on little-endian 32-bit words. Encrypt appends the
 * byte count as one more word and mixes the whole block in rounds; Decrypt runs the rounds
 * backwards and uses that last word to cut the padding and to notice a wrong key.
 */
#include "framework/core/storage/xxtea_helper.h"

#include <array>
#include <cstdint>
#include <vector>

#include "engine/base/utf8.h"

namespace GameFrame {
namespace {

using Words = std::vector<uint32_t>;
using Key = std::array<uint32_t, 4>;

constexpr uint32_t kDelta = 0x9E3779B9;

// Five bytes take two words, the unused high bytes staying zero. The cast through unsigned char
// stops bytes from 0x80 up from sign-extending over their neighbours.
Words ToWords(std::string_view bytes) {
  Words words((bytes.size() + 3) / 4);
  for (size_t i = 0; i < bytes.size(); ++i) {
    words[i / 4] |= static_cast<uint32_t>(static_cast<unsigned char>(bytes[i])) << (i % 4 * 8);
  }
  return words;
}

std::string ToBytes(const Words& words) {
  std::string bytes(words.size() * 4, '\0');
  for (size_t i = 0; i < bytes.size(); ++i) bytes[i] = static_cast<char>(words[i / 4] >> (i % 4 * 8));
  return bytes;
}

// The first eight UTF-16 units of the text, two in a word.
Key KeyOf(std::string_view text) {
  const std::u16string units = engine::utf8::ToUtf16(text);
  Key key{};
  for (size_t i = 0; i < units.size() && i < 8; ++i)
    key[i / 2] |= static_cast<uint32_t>(units[i]) << (i % 2 * 16);
  return key;
}

uint32_t Mix(uint32_t before, uint32_t after, uint32_t sum, size_t position, const Key& key) {
  return (((before >> 5) ^ (after << 2)) + ((after >> 3) ^ (before << 4))) ^
         ((sum ^ after) + (key[(position & 3) ^ (sum >> 2 & 3)] ^ before));
}

// Two words give 6 + 26 = 32 rounds, more than 52 give 6. An empty block would divide by zero, so
// callers rule it out.
uint32_t Rounds(const Words& words) {
  return 6 + 52 / static_cast<uint32_t>(words.size());
}

}  // namespace

std::string XXTEAHelper::Encrypt(std::string_view bytes, std::string_view keyText) {
  if (bytes.empty()) return {};
  Words words = ToWords(bytes);
  words.push_back(static_cast<uint32_t>(bytes.size()));
  const Key key = KeyOf(keyText);
  const size_t n = words.size();
  uint32_t sum = 0;
  for (uint32_t round = Rounds(words); round > 0; --round) {
    sum += kDelta;
    // For p above 0 the word before has already changed in this round, so Decrypt must walk p
    // downwards to undo it.
    for (size_t p = 0; p < n; ++p) words[p] += Mix(words[(p + n - 1) % n], words[(p + 1) % n], sum, p, key);
  }
  return ToBytes(words);
}

std::optional<std::string> XXTEAHelper::Decrypt(std::string_view bytes, std::string_view keyText) {
  if (bytes.empty()) return std::string();
  if (bytes.size() % 4 != 0 || bytes.size() < 8) return std::nullopt;
  Words words = ToWords(bytes);
  const Key key = KeyOf(keyText);
  const size_t n = words.size();
  for (uint32_t sum = Rounds(words) * kDelta; sum != 0; sum -= kDelta) {
    for (size_t p = n; p-- > 0;) words[p] -= Mix(words[(p + n - 1) % n], words[(p + 1) % n], sum, p, key);
  }
  const size_t length = words.back();
  const size_t room = (n - 1) * 4;
  // At most three bytes may be padding: with a room of 8, only lengths 5 to 8 pass.
  if (length > room || length + 3 < room) return std::nullopt;
  return ToBytes(words).substr(0, length);
}

}  // namespace GameFrame
