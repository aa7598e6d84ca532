/*
 * Holds how far the server's clock is ahead of the device's and adds it to each reading. The
 * server's message sets the offset; Shutdown stops listening and returns it to zero.
 */
#include "framework/core/time/server_time_module.h"

#include "engine/base/clock.h"
#include "framework/core/events/game_messages.h"

namespace GameFrame {

void ServerTimeModule::Initialize() {
  serverTime_ = Msg::GF_ReceiveServerTime.Listen([](int64_t milliseconds) {
    // Negative when the device runs fast: server 5000 and device 8000 give -3000.
    ahead_ = std::chrono::milliseconds(milliseconds - engine::Clock::UnixMilliseconds());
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
int64_t ServerTimeModule::GetNowUniversal() {
  const auto now = std::chrono::milliseconds(engine::Clock::UnixMilliseconds()) + ahead_;
  return std::chrono::floor<std::chrono::seconds>(now).count();
}

}  // namespace GameFrame
