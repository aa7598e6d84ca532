#pragma once

#include <memory>
#include <string>

namespace engine {

// Named numbers and texts in one JSON file. Writes change the memory only, until Save. Main thread.
class PrefStore {
 public:
  explicit PrefStore(std::string path);
  ~PrefStore();
  PrefStore(const PrefStore&) = delete;
  PrefStore& operator=(const PrefStore&) = delete;

  int GetInt(const std::string& key, int otherwise = 0) const;
  float GetFloat(const std::string& key, float otherwise = 0) const;
  std::string GetText(const std::string& key, const std::string& otherwise = {}) const;
  void SetInt(const std::string& key, int value);
  void SetFloat(const std::string& key, float value);
  void SetText(const std::string& key, const std::string& value);

  bool Has(const std::string& key) const;
  void Remove(const std::string& key);
  void Clear();
  // Replaces the file, beside the main thread, when something has changed since it was read or saved.
  void Save();

 private:
  struct Values;
  std::string path_;
  std::unique_ptr<Values> values_;
  bool changed_ = false;
};

// The engine's own preferences (language, developer settings), apart from what the player's profile keeps:
// "prefs.json" in the user folder, read on first use.
PrefStore& Prefs();
// Forgets the values in memory, so that the next use reads the file of the present user folder.
void ReloadPrefs();

}  // namespace engine
