#pragma once

#include <chrono>
#include <cstdint>

#include "engine/base/date_time.h"

namespace engine {

// Every time source of the program. Nothing else asks the system for the time, so a test or a script can own
// it: TakeOver stops both clocks, and they move only by Advance. Callable from any thread.
class Clock {
 public:
  // Seconds since the program started; never goes back, whatever happens to the date.
  static double SteadySeconds();
  // The device's local date and time.
  static DateTime LocalNow();
  // Milliseconds since 1 January 1970, 00:00 UTC. While the clock is owned the device counts as being at UTC.
  static int64_t UnixMilliseconds();

  // Sets the date ahead or back without touching the steady clock, as a player who changes the device's date.
  static void ShiftDate(std::chrono::milliseconds by);
  static void SetDate(DateTime date);
  // Moves the local date against UTC, as a journey or summer time does.
  static void ShiftZone(std::chrono::milliseconds by);

  static void TakeOver(DateTime date);
  static void Advance(double seconds);  // only while the clock is owned
  static void Release();                // back to the system's clocks, without any shift
};

}  // namespace engine
