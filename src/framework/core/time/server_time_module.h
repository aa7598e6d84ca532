#pragma once

#include <chrono>
#include <cstdint>

#include "engine/base/subscription.h"
#include "framework/core/modules/game_frame_module.h"
#include "framework/core/time/time_helper.h"

namespace GameFrame {

// The date that the game goes by: the device's local date, corrected once the server's time has arrived
// ("GF_ReceiveServerTime", int64 milliseconds).
class ServerTimeModule : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.ServerTimeModule";

  void Initialize() override;
  void Shutdown() override;

  static int32_t GetNowTimestamp();  // seconds since the framework's epoch
  static DateTime GetNowDateTime();
  // Seconds since 1970 at UTC: no journey and no summer time moves it, so it measures how much time has
  // passed.
  static int64_t GetNowUniversal();

 private:
  static inline std::chrono::milliseconds ahead_{0};  // of the device's clock
  engine::Subscription serverTime_;
};

}  // namespace GameFrame
