#include "framework/core/storage/global_data.h"

#include <algorithm>

#include "framework/core/events/game_messages.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

bool IsUserNumber(const std::string& text) {
  return std::all_of(text.begin(), text.end(), [](char c) { return c >= '0' && c <= '9'; });
}

std::string StoredText::Get() const {
  const std::string value = UserDataPrefs::GetString(key_);
  return accepts_ && !accepts_(value) ? "" : value;
}

const StoredText& StoredText::operator=(const std::string& value) const {
  if (accepts_ && !accepts_(value)) throw GameFrameException(std::string(key_) + " can not be " + value);
  UserDataPrefs::SetString(key_, value);
  return *this;
}

DeviceInfo& GlobalData::Device() {
  static DeviceInfo device;
  return device;
}

bool GlobalData::IsReleaseVersion() {
  const auto& isDebug = Device().isDebugVersion;
  return AppSetting::IsVersionPackage || !isDebug || !isDebug();
}
bool GlobalData::JumpVideo() {
  return JumpVideoSwitch && !IsReleaseVersion();
}

int32_t GlobalData::InstallDay() {
  const auto& days = Device().daysSinceFirstLaunch;
  return days ? days() : 0;
}

void GlobalData::CheckNewDay() {
  CLog::SetIsShowLog(AppSetting::IsLogWanted || !IsReleaseVersion());
  const int32_t today = InstallDay();
  const int32_t before = Day;
  if (today == before) return;
  Day = today;
  Msg::GameEnterNewDay.Send(today, before);
}

}  // namespace GameFrame
