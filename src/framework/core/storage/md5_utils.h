#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace GameFrame {

// Digests as 32 lower-case hex digits.
class MD5Utils {
 public:
  // Raises when there is no such file. `size` gets the file's length in bytes.
  static std::string MD5File(const std::string& path, int64_t& size);
  static std::string MD5(std::string_view bytes);
};

}  // namespace GameFrame
