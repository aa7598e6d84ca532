#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace GameFrame {

// Corrected block TEA over the bytes and their length: a disguise for files, not a protection.
class XXTEAHelper {
 public:
  static std::string Encrypt(std::string_view bytes, std::string_view keyText);
  // None when the bytes were not made with this key or are damaged.
  static std::optional<std::string> Decrypt(std::string_view bytes, std::string_view keyText);
};

}  // namespace GameFrame
