/*
 * Keeps one engine::PrefStore for the process, created by the first access, and passes the typed
 * getters and setters through to it. OnSave and Forget look at the pointer directly, so neither
 * creates a store merely to save or drop it.
 */
#include "framework/core/storage/user_data_prefs.h"

#include <memory>

#include "engine/base/reset.h"
#include "engine/prefs/prefs.h"
#include "framework/core/storage/game_path.h"

namespace GameFrame {
namespace {

std::unique_ptr<engine::PrefStore>& Single() {
  static std::unique_ptr<engine::PrefStore> store;
  return store;
}

// The path is asked for only when a store is created, so after Forget the next call uses the
// user-data path valid then.
engine::PrefStore& Store() {
  if (!Single())
    Single() = std::make_unique<engine::PrefStore>(GamePath::Instance().UserDataPath() + "UserData.txt");
  return *Single();
}

const engine::OnReset reset(engine::ResetStep::Memory, &UserDataPrefs::Forget);

}  // namespace

int UserDataPrefs::GetInt(const std::string& key, int otherwise) {
  return Store().GetInt(key, otherwise);
}
float UserDataPrefs::GetFloat(const std::string& key, float otherwise) {
  return Store().GetFloat(key, otherwise);
}
std::string UserDataPrefs::GetString(const std::string& key, const std::string& otherwise) {
  return Store().GetText(key, otherwise);
}
void UserDataPrefs::SetInt(const std::string& key, int value) {
  Store().SetInt(key, value);
}
void UserDataPrefs::SetFloat(const std::string& key, float value) {
  Store().SetFloat(key, value);
}
void UserDataPrefs::SetString(const std::string& key, const std::string& value) {
  Store().SetText(key, value);
}
bool UserDataPrefs::HasKey(const std::string& key) {
  return Store().Has(key);
}
void UserDataPrefs::DeleteKey(const std::string& key) {
  Store().Remove(key);
}

void UserDataPrefs::Load() {
  Store();
}
void UserDataPrefs::OnSave() {
  if (Single()) Single()->Save();
}
// Does not call Save, so a caller that wants to keep its changes calls OnSave first.
void UserDataPrefs::Forget() {
  Single().reset();
}

}  // namespace GameFrame
