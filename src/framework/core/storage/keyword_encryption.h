#pragma once

#include <string>

namespace GameFrame {

// Shipped files may carry other names than the code uses for them; this table translates.
class KeywordEncryption {
 public:
  // Reads the shipped table, if there is one.
  static void LoadKeywords();
  // The key itself when the table has nothing for it.
  static std::string GetValue(const std::string& key);
};

}  // namespace GameFrame
