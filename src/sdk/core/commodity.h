#pragma once

#include <cstdint>
#include <string>

#include "framework/core/data/record.h"

namespace KRMSDK::Iap {

// One thing that the player owns for money.
struct Commodity {
  std::string GameKey;
  std::string productType;  // "0" owned for good, "2" subscription
  int32_t state = 0;        // 2 owned, 1 a running subscription
  std::string dataTime;     // when the subscription ends, as the store wrote it
  GF_RECORD(GameKey, productType, state, dataTime)
};

}  // namespace KRMSDK::Iap
