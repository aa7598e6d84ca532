#include "game/config/shared/process_control.h"

#include <string>
#include <utility>

#include "engine/base/numbers.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "game/config/shared/announcements.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/system_tables.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo {

namespace {

constexpr int kADsBeforeOffer = 2;
constexpr int kNoTest = -1;  // the group of those who played before there were tests

const ChannelProcedureConfig* ProcedureOf(int channel) {
  const auto& tables = SystemTables::Instance();
  const auto* groups = tables.dicChannel.Find(static_cast<int>(GameFrame::AppSetting::EPlatformType));
  if (!groups || channel < kNoTest || channel > 2) return nullptr;
  const int procedures[] = {groups->noAB, groups->channelA, groups->channelB, groups->channelC};
  return tables.dicChannelProcedure.Find(procedures[channel - kNoTest]);
}

}  // namespace

void ProcessControl::OnInit() {
  auto& app = KRMSDK::AppInfoManager::Instance();
  int channel = app.GetAppChannelId();
  if (!app.IsInstallVersion() && channel != kNoTest) {
    channel = kNoTest;
    app.SetAppChannelId(channel);
  }
  procedure_ = ProcedureOf(channel);
  if (!procedure_) procedure_ = ProcedureOf(kNoTest);
  GameFrame::CLog::Log("Channel " + std::to_string(channel) + ", procedure " +
                       (procedure_ ? std::to_string(procedure_->id) : "none"));
}

void ProcessControl::ShowInsertAD() {
  if (!procedure_) return;
  const std::string online =
      KRMSDK::AppInfoManager::Instance().GetOnlineConfigParams(procedure_->AD_startLevel_netKey);
  const int threshold = engine::ToNumber<int>(online).value_or(procedure_->AD_startLevel);
  if (SDK_StartLevelCount < threshold) return;
  KRMSDK::AdsManager::Instance().ShowInterst(nullptr, [](bool shown) { I().insertADs_ += shown; });
}

void ProcessControl::OfferSubscription() {
  if (insertADs_ < kADsBeforeOffer || Screens::IsOpen("EvaluateUI")) return;  // one question at a time
  if (!std::exchange(isOffered_, true)) Screens::Announce("SubscribeTipUI", {});
}

void ProcessControl::ShowEvaluate() {
  if (SDK_CompleteLevelCount >= NET_CompleteLevelCount) KRMSDK::AppUserManager::Instance().ShowEvaluate_M();
}

}  // namespace Proj_Pvlo
