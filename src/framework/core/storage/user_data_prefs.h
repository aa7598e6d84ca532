#pragma once

#include <string>

namespace GameFrame {

// Settings and marks of the player, one JSON file "UserData.txt" in GamePath's user-data folder. Read on
// first use; writes change the memory only, until OnSave. The engine's own preferences are another store.
class UserDataPrefs {
 public:
  static int GetInt(const std::string& key, int otherwise = 0);
  static float GetFloat(const std::string& key, float otherwise = 0);
  static std::string GetString(const std::string& key, const std::string& otherwise = {});
  static void SetInt(const std::string& key, int value);
  static void SetFloat(const std::string& key, float value);
  static void SetString(const std::string& key, const std::string& value);
  static bool HasKey(const std::string& key);
  static void DeleteKey(const std::string& key);

  static void Load();    // done by the first use
  static void OnSave();  // nothing when nothing was loaded
  static void Forget();  // the next use reads the file again
};

}  // namespace GameFrame
