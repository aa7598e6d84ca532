#include "framework/core/time/server_time_module.h"

#include "engine/base/clock.h"
#include "framework/core/events/game_messages.h"

namespace GameFrame {

void ServerTimeModule::Initialize() {
  serverTime_ = Msg::GF_ReceiveServerTime.Listen([](int64_t milliseconds) {
    const std::chrono::milliseconds serverTime(milliseconds);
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
