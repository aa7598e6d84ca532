/*
 * Decides whether the reward for allowing the advertising identifier is on offer, and takes the
 * player to where it can be allowed. The device's tracking state is compared with the one kept in
 * GlobalData, which is brought up to date and tells when permission was withdrawn. The entry, the
 * button and the award build on that state, and steps along the way are reported.
 */
#include "sdk/user/idfa_helper.h"

#include <string>

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/report/report_manager.h"

namespace KRMSDK::IDFA {

using GameFrame::CLog;
using GameFrame::GlobalData;

namespace {

enum TrackState : int32_t { kUndecided = -1, kAllowed = 1, kNoIdentifier = 2 };

// The game's name is part of the label, so each pair of step and game counts as an event of its
// own.
void ReportIDFA(const std::string& label) {
  ReportManager::Instance().OnEventOnlyOnce("IDFAreward",
                                            label + "_" + GameFrame::AppSetting::MineGameName());
}

bool Refuse(const char* why) {
  CLog::LogCode(why);
  return false;
}

}  // namespace

// Not a plain query: it also reports and updates the kept state. A missing identifier comes before
// everything else, even a reward already collected.
IDFAState IDFAHelper::GetIDFAState() {
  const int32_t tracking = AppInfoManager::Instance().GetATTrackStateStatic();
  if (tracking == kNoIdentifier) return IDFAState::NoIDFA;
  const bool isAllowed = tracking == kAllowed;
  // Compares with the kept value before the line below overwrites it. If permission was kept as
  // true and the device now says -1, "Close" is reported, the kept value becomes false and, with
  // no reward collected, the result is NoOpenIDFA. A player who never allowed it causes no report.
  if (isAllowed)
    ReportIDFA("Open");
  else if (GlobalData::IDFAIsOpen)
    ReportIDFA("Close");
  if (GlobalData::IDFAIsOpen != isAllowed) GlobalData::IDFAIsOpen = isAllowed;
  // Comes after the update, so the kept state stays current even once the reward is collected.
  if (GlobalData::IDFAReceiveAward) return IDFAState::ReceiveAward;
  return isAllowed ? IDFAState::NoReceiveAward : IDFAState::NoOpenIDFA;
}

bool IDFAHelper::RefreshIDFAEnterState() {
  const std::string parameter = "IDFA_Game_" + GameFrame::AppSetting::MineGameName();
  // Needs exactly "1" under a name that ends in the game's own, so each game is switched on
  // separately.
  if (AppInfoManager::Instance().GetOnlineConfigParams(parameter) != "1")
    return Refuse("IDFA:在线参数配置错误");
  if (!SDKExtension::IsOpen(SDKOpenFunction::DesignMode)) return Refuse("IDFA:审核状态，不开启入口");
  const IDFAState state = GetIDFAState();
  return state == IDFAState::NoOpenIDFA || state == IDFAState::NoReceiveAward;
}

void IDFAHelper::ClickIDFAEnterBtn() {
  ReportIDFA("Show");
}

void IDFAHelper::ClickOpenIDFABtn() {
  if (GetIDFAState() != IDFAState::NoOpenIDFA) return;
  ReportIDFA("Click");
  auto& device = AppInfoManager::Instance();
  // Only -1 leads to the device's question; another state that still counts as not open, such as
  // 0, leads to the settings.
  if (device.GetATTrackStateStatic() == kUndecided)
    device.ShowAllowedUserATTrackStatic();
  else
    device.ShowPreferences();
}

void IDFAHelper::ReceiveIDFAAward() {
  // Saved at once, so that a restart does not offer the reward again.
  GlobalData::IDFAReceiveAward = true;
  GameFrame::UserDataPrefs::OnSave();
}

}  // namespace KRMSDK::IDFA
