/*
 * Decides whether the player may be asked for a rating and starts the matching kind of request.
 * ShowEvaluate_M reads the online mode, has WhyNoRating look for an obstacle, and then either
 * hands the mode to the host's callback or starts the reward procedure. The checks answer in
 * strings: an empty one means go ahead, any other is the reason that gets logged.
 */
#include <utility>

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/drive_evaluate_procedure.h"

// When the player is asked for a rating, and how.
namespace KRMSDK {

using GameFrame::CLog;
using GameFrame::GlobalData;

namespace {

constexpr int32_t kUnknownSource = -1, kOrganic = 0;  // how the player came to the game

// Logs the reason and yields false, so that a caller can refuse in a single return statement.
bool Refuse(const std::string& text) {
  CLog::LogCode(text);
  return false;
}

// True means that no check refused, not that a dialog appeared: it is also returned when the host
// has set no callback.
bool Ask(const std::string& mode, std::function<void()> closed) {
  const auto& ask = KRMSDKManager::Host().askForRating;
  if (ask && !GameFrame::AppSetting::IsVersionPackage) ask(mode, std::move(closed));
  return true;
}

}  // namespace

std::string AppUserManager::WhyNoRating(const std::string& mode) {
  if (SDKToolManager::Instance().GetNetworkingStateStatic() == 0) return "网络未打开";
  if (GlobalData::IsShowEvaluate == 1) return "已经弹出了评价";
  GlobalData::CheckNewDay();
  if (GlobalData::LastShowEvaluateUIDay >= GlobalData::Day) return "今天已经弹出了评价了";
  if (!SDKExtension::IsOpen(SDKOpenFunction::ShowEvaluate)) return "评价开关被关闭";
  if (mode == "0") return "pingjia2020在线参数为0";
  if (!SDKExtension::IsOpen(SDKOpenFunction::DesignMode)) return "开了审核";
  const auto seconds = static_cast<float>(SDKToolManager::Instance().GetDurationTimeStatic());
  CLog::LogCode(
      GameFrame::Utility::Text::Format("App运行时长为[{0}],设置的评价第一次显示时间为[{1}] 是否显示评价[{2}]",
                                       seconds, firstEvaluateTimes_, seconds >= firstEvaluateTimes_));
  // Reaching the threshold exactly is enough: with 300 set, 299 seconds are refused and 300 pass.
  return seconds < firstEvaluateTimes_ ? "时长还未达到" : "";
}

std::string AppUserManager::WhyNoReward() const {
  if (!driveEvaluate_) return "激励评价流程未赋值，请调用:SetDriveEvaluateProcedure";
  return GlobalData::ShowEvaluateUICount != 0 ? "已经显示了普通评价" : "";
}

bool AppUserManager::ShowEvaluate_M(std::function<void()> CloseBackCall) {
  const std::string mode = AppInfoManager::Instance().GetOnlineConfigParams("pingjia2020");
  const std::string reason = WhyNoRating(mode);
  if (!reason.empty()) return Refuse("显示评价失败----" + reason);
  // The modes are compared as text, so only these two exact spellings lead to the reward
  // procedure.
  if (mode != "3.4" && mode != "3.5") return Ask(mode, std::move(CloseBackCall));

  const int32_t source = GetOrganicInstallStatic();
  if (source == kUnknownSource) {
    CLog::LogCode("在线参数配置了激励评价，但是平台获取不到用户类型。使用2.5评价");
    return Ask("2.5", std::move(CloseBackCall));
  }
  CLog::LogCode("使用激励评价");
  // An empty result also proves that driveEvaluate_ is set, because WhyNoReward tests it first;
  // the call below relies on that.
  const std::string noReward = source == kOrganic ? "该用户是自然量用户" : WhyNoReward();
  if (!noReward.empty()) return Refuse("显示激励评价失败----" + noReward);
  driveEvaluate_->StartDriveEvaluate(mode);
  return true;
}

void AppUserManager::SetDriveEvaluateProcedure(Evaluate::IDriveEvaluateProcedure* DriveEvaluate) {
  // Null is accepted and makes WhyNoReward refuse from then on.
  driveEvaluate_ = DriveEvaluate;
}

void AppUserManager::DriveEvaluateUserChoise(int32_t StarNum) {
  if (driveEvaluate_)
    driveEvaluate_->UserChoise(StarNum);
  else
    CLog::Log("激励评价流程未赋值，请调用:SetDriveEvaluateProcedure");
}

}  // namespace KRMSDK
