#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

#include "framework/core/storage/user_data_prefs.h"

namespace GameFrame {

enum class ELangType : int32_t;          // defined by the language module
enum class LocalELangLibrary : int32_t;  // likewise

// A variable that lives in the player's preferences: reads and writes like a plain one.
template <class T>
class StoredValue {
 public:
  constexpr StoredValue(const char* key, T otherwise) : key_(key), otherwise_(otherwise) {}
  operator T() const { return Get(); }
  T Get() const {
    if constexpr (std::is_same_v<T, float>) {
      return UserDataPrefs::GetFloat(key_, otherwise_);
    } else {
      return static_cast<T>(UserDataPrefs::GetInt(key_, otherwise_));
    }
  }
  const StoredValue& operator=(T value) const {
    if constexpr (std::is_same_v<T, float>) {
      UserDataPrefs::SetFloat(key_, value);
    } else {
      UserDataPrefs::SetInt(key_, value);
    }
    return *this;
  }
  StoredValue(const StoredValue&) = delete;

 private:
  const char* key_;
  T otherwise_;
};

class StoredText {
 public:
  // A value that `accepts` refuses is not stored and raises.
  constexpr explicit StoredText(const char* key, bool (*accepts)(const std::string&) = nullptr)
      : key_(key), accepts_(accepts) {}
  operator std::string() const { return Get(); }
  std::string Get() const;  // "" when the file holds one that is refused
  const StoredText& operator=(const std::string& value) const;
  StoredText(const StoredText&) = delete;

 private:
  const char* key_;
  bool (*accepts_)(const std::string&);
};

// What the core asks of the device's services, filled in by their bridge. Without them this is a release
// build on the first day.
struct DeviceInfo {
  std::function<bool()> isDebugVersion;
  std::function<int32_t()> daysSinceFirstLaunch;
};

bool IsUserNumber(const std::string& text);  // digits only, or empty: it becomes a folder

// Facts about this player and this run that every room may ask for.
class GlobalData {
 public:
  static constexpr StoredValue<float> MusicGameVolume{"MusicGameVolume", 1};
  static constexpr StoredValue<float> SoundGameVolume{"SoundGameVolume", 1};
  static constexpr StoredValue<bool> Vibration{"GF_Vibration", false};
  static constexpr StoredText LoginUserID{"GF_LoginUserID", IsUserNumber};
  static constexpr StoredValue<int> IsSynLocalData{"GF_IsSynLocalData", 0};
  static constexpr StoredValue<bool> ClickUserProtocol{"GF_ClickUserProtocol", false};
  static constexpr StoredValue<bool> IsFirstStart{"GF_FirstStart",
                                                  false};  // true once the game has been started
  static constexpr StoredValue<bool> IDFAIsOpen{"GF_IDFAIsOpen", false};
  static constexpr StoredValue<bool> IDFAReceiveAward{"GF_ReceiveAward", false};
  static constexpr StoredValue<int> IsShowEvaluate{"GF_IsShowEvaluate", 0};
  static constexpr StoredValue<int> ShowEvaluateUICount{"GF_ShowEvaluateUICount", 0};
  static constexpr StoredValue<int> LastShowEvaluateUIDay{"GF_LastShowEvaluateUIDay", -1};
  static constexpr StoredValue<int> Day{"Day", 0};
  static constexpr StoredValue<int> NoticeCount{"GF_NoticeCount", 0};
  static constexpr StoredText NoticeTouchtime{"GF_NoticeTouchtime"};
  static constexpr StoredText IDFATouchtime{"GF_IDFATouchtime"};

  static inline bool IsLookVideo = false;  // a rewarded video is on screen
  static inline bool JumpVideoSwitch = false;
  static bool JumpVideo();  // never in a release build
  static inline ELangType appDefaultLangType{};
  static inline LocalELangLibrary localELangLibrary{};
  static inline std::string MineAppName;
  static bool IsReleaseVersion();
  static int32_t InstallDay();  // days since the first launch
  // Sends "GameEnterNewDay" (new day, old day) when the day has changed.
  static void CheckNewDay();

  static DeviceInfo& Device();
};

}  // namespace GameFrame
