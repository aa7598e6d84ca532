/*
 * Loads lines of the form key|value from an encrypted file into one table shared by the whole
 * process, then answers lookups from it. Until LoadKeywords has filled the table, GetValue hands
 * each key back unchanged.
 */
#include "framework/core/storage/keyword_encryption.h"

#include <algorithm>
#include <string_view>
#include <unordered_map>

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"

namespace GameFrame {
namespace {

std::unordered_map<std::string, std::string>& Table() {
  static std::unordered_map<std::string, std::string> table;
  return table;
}

std::string Trimmed(std::string_view text) {
  const size_t first = text.find_first_not_of(" \t\r");
  if (first == text.npos) return {};
  return std::string(text.substr(first, text.find_last_not_of(" \t\r") - first + 1));
}

}  // namespace

void KeywordEncryption::LoadKeywords() {
  const std::string folder = GamePath::Instance().StreamingAssetsPath() + "/" + GamePath::PlatformFolder();
  const std::string text = FileManager::ReadFilByEncrypt(folder + "/" + AppSetting::KeywordFile);
  for (std::string_view rest = text; !rest.empty();) {
    const std::string_view line = rest.substr(0, rest.find('\n'));
    const size_t bar = line.find('|');
    // Only the first bar splits, so "a|b|c" gives key "a" and value "b|c"; a line without a bar is
    // skipped. try_emplace keeps the first value of a repeated key.
    if (bar != line.npos)
      Table().try_emplace(std::string(line.substr(0, bar)), Trimmed(line.substr(bar + 1)));
    // The last line may lack a newline, so the step is capped at what is left.
    rest.remove_prefix(std::min(line.size() + 1, rest.size()));
  }
}

std::string KeywordEncryption::GetValue(const std::string& key) {
  const auto found = Table().find(key);
  return found == Table().end() ? key : found->second;
}

}  // namespace GameFrame
