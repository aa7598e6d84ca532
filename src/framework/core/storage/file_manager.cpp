#include "framework/core/storage/file_manager.h"

#include "engine/files/files.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/xxtea_helper.h"

namespace GameFrame {

FileManager& FileManager::Instance() {
  static FileManager manager;
  return manager;
}

bool FileManager::IsFileExists(const std::string& path) {
  return engine::files::Exists(path);
}
std::string FileManager::ReadFileText(const std::string& path, bool) {
  return engine::files::Read(path).value_or("");
}
std::optional<std::string> FileManager::ReadFileBytes(const std::string& path) {
  return engine::files::Read(path);
}
void FileManager::SaveFile(const std::string& path, const std::string& text, bool) {
  SaveFileBytes(path, text);
}

void FileManager::SaveFileBytes(const std::string& path, const std::string& bytes) {
  const std::string folder = engine::files::FolderOf(path);
  if (engine::files::Exists(folder)) engine::files::Delete(folder);  // a plain file in the folder's place
  engine::files::Replace(path, bytes);
}

void FileManager::DelFile(const std::string& path) {
  if (engine::files::Exists(path)) engine::files::Delete(path);
}

std::string FileManager::ReadFilByEncrypt(const std::string& path) {
  const auto bytes = engine::files::Read(path);
  return bytes ? DecryptString(*bytes) : std::string();
}
void FileManager::SaveFileByEncrypt(const std::string& path, const std::string& text, bool) {
  SaveFileBytes(path, EncryptString(text));
}
std::string FileManager::DecryptString(const std::string& bytes) {
  return XXTEAHelper::Decrypt(bytes, AppSetting::FileKey).value_or("");
}
std::string FileManager::EncryptString(const std::string& text) {
  return XXTEAHelper::Encrypt(text, AppSetting::FileKey);
}

}  // namespace GameFrame
