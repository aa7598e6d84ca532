/*
 * Converts dates to counts since one fixed epoch and back, and writes durations as clock text.
 */
#include "framework/core/time/time_helper.h"

#include <algorithm>

#include "framework/core/text/text.h"

namespace GameFrame {
namespace {

const DateTime kEpoch(1970, 1, 1, 8);

}  // namespace

int32_t TimeHelper::ToTimestamp(DateTime dateTime) {
  // Floor, not truncation: half a second before the epoch gives -1.
  return static_cast<int32_t>(std::chrono::floor<std::chrono::seconds>(dateTime - kEpoch).count());
}
int64_t TimeHelper::ToTimestampLong(DateTime dateTime) {
  return (dateTime - kEpoch).count();
}
DateTime TimeHelper::ToDateTime(std::chrono::milliseconds sinceEpoch) {
  return kEpoch + sinceEpoch;
}

std::string TimeHelper::ToHHMMSS(int64_t seconds) {
  seconds = std::max<int64_t>(seconds, 0);
  // Hours are neither padded nor wrapped into days; 3661 gives "1:01:01".
  return Utility::Text::Format("{0}:{1:D2}:{2:D2}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

}  // namespace GameFrame
