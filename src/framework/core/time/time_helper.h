#pragma once

#include <chrono>
#include <cstdint>
#include <string>

#include "engine/base/date_time.h"

namespace GameFrame {

using engine::DateTime;

// Dates as numbers. The framework counts from 1 January 1970, 08:00:00, so that a Unix timestamp reads as the
// clock at UTC+8.
class TimeHelper {
 public:
  static int32_t ToTimestamp(DateTime dateTime);      // seconds
  static int64_t ToTimestampLong(DateTime dateTime);  // milliseconds
  // ToDateTime(std::chrono::seconds(n)) or ToDateTime(std::chrono::milliseconds(n)).
  static DateTime ToDateTime(std::chrono::milliseconds sinceEpoch);
  // 176707 gives "49:05:07".
  static std::string ToHHMMSS(int64_t seconds);
};

}  // namespace GameFrame
