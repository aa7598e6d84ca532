#pragma once

#include <optional>
#include <string>

namespace GameFrame {

// The framework's whole-file operations. Texts are UTF-8. Writing replaces the file safely and raises the
// file system's errors.
class FileManager {
 public:
  static FileManager& Instance();

  static bool IsFileExists(const std::string& path);
  static std::string ReadFileText(const std::string& path, bool utf8 = true);  // "" when missing
  static std::optional<std::string> ReadFileBytes(const std::string& path);
  static void SaveFile(const std::string& path, const std::string& text, bool utf8 = true);
  static void SaveFileBytes(const std::string& path, const std::string& bytes);
  static void DelFile(const std::string& path);

  // The same, disguised under the framework's file key. A missing or damaged file reads as "".
  static std::string ReadFilByEncrypt(const std::string& path);
  static void SaveFileByEncrypt(const std::string& path, const std::string& text, bool flag = true);
  static std::string DecryptString(const std::string& bytes);
  static std::string EncryptString(const std::string& text);
};

}  // namespace GameFrame
