#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "framework/core/data/record.h"

namespace sdk {

// What the stand-in device remembers between runs.
struct DeviceState {
  struct Order {
    std::string id, product;
    int64_t timeMs = 0;  // since 1970, UTC
    int64_t paidMs = 0;  // when its money arrives, which may be later; 0: never
    bool delivered = false;
    bool repaired = false;  // comes back as a repaired order, not as a failed one
    GF_RECORD(id, product, timeMs, paidMs, delivered, repaired)
    bool IsPaid(int64_t nowMs) const { return paidMs > 0 && paidMs <= nowMs; }
  };

  std::string deviceId;
  std::string firstDay;      // the date on this device
  int64_t firstStartMs = 0;  // since 1970, UTC
  int32_t starts = 0;
  std::string installVersion, lastVersion;
  int32_t channelId = 0, gameId = 0, appDebug = 0;
  bool notifications = false, adsRemoved = false;
  bool consent = false, isConsentAsked = false;
  float effectsVolume = 1;
  GameFrame::OrderedMap<std::string, std::string> userData;
  std::vector<Order> orders;
  GF_RECORD(deviceId, firstDay, firstStartMs, starts, installVersion, lastVersion, channelId, gameId,
            appDebug, notifications, adsRemoved, consent, isConsentAsked, effectsVolume, userData, orders)
};

}  // namespace sdk
