#include "framework/core/time/server_time_module.h"

#include "engine/base/clock.h"
#include "framework/core/events/msg_dispatcher.h"

namespace GameFrame {

void ServerTimeModule::Initialize() {
  serverTime_ = MsgDispatcher::Subscribe("GF_ReceiveServerTime", [](const MsgArgs& args) {
    const std::chrono::milliseconds serverTime(MsgArg<int64_t>(args, 0));
    ahead_ = TimeHelper::ToDateTime(serverTime) - engine::Clock::LocalNow();
  });
  FinishInitialize();
}

void ServerTimeModule::Shutdown() {
  serverTime_.End();
  ahead_ = {};
  GameFrameModule::Shutdown();
}

int32_t ServerTimeModule::GetNowTimestamp() {
  return TimeHelper::ToTimestamp(GetNowDateTime());
}
DateTime ServerTimeModule::GetNowDateTime() {
  return engine::Clock::LocalNow() + ahead_;
}

}  // namespace GameFrame
