/*
 * Answers for steady, local and Unix time from one State behind a mutex. The base is either the
 * system's clocks or, after TakeOver, a start date plus the seconds that Advance has added up.
 * Shift and zone are kept apart from that base and added when a date is read, so changing them
 * leaves steady time alone.
 */
#include "engine/base/clock.h"

#include <algorithm>
#include <ctime>
#include <mutex>

namespace engine {
namespace {

using std::chrono::milliseconds;

const auto kProgramStart = std::chrono::steady_clock::now();
const DateTime kUnixStart(1970, 1, 1);

struct State {
  std::mutex lock;
  milliseconds shift{0};
  milliseconds zone{0};
  bool owned = false;
  double steady = 0;  // while owned
  double advanced = 0;
  DateTime start;
};
State& Shared() {
  static State state;
  return state;
}

double SystemSteady() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - kProgramStart).count();
}
int64_t SystemUnix() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<milliseconds>(now).count();
}
DateTime SystemLocal() {
  const int64_t unixMs = SystemUnix();
  const std::time_t seconds = unixMs / 1000;
  std::tm local{};
  localtime_r(&seconds, &local);
  // A leap second can arrive as 60; it is held at 59 so that the result stays within its minute.
  return DateTime(local.tm_year + 1900, local.tm_mon + 1, local.tm_mday, local.tm_hour, local.tm_min,
                  std::min(local.tm_sec, 59), static_cast<int>(unixMs % 1000));
}
// The caller holds the lock. The tiny addend keeps truncation from losing a millisecond to
// rounding: ten steps of 0.1 add up to 0.9999999999999999 seconds, which must count as 1000 ms,
// not 999.
DateTime LocalUnshifted(const State& state) {
  return state.owned ? state.start + milliseconds(static_cast<int64_t>(state.advanced * 1000 + 1e-6))
                     : SystemLocal();
}

}  // namespace

double Clock::SteadySeconds() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  return state.owned ? state.steady + state.advanced : SystemSteady();
}

DateTime Clock::LocalNow() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  return LocalUnshifted(state) + state.shift + state.zone;
}

int64_t Clock::UnixMilliseconds() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  // The zone is left out here, as it moves local time but not the moment itself.
  const int64_t unshifted = state.owned ? (LocalUnshifted(state) - kUnixStart).count() : SystemUnix();
  return unshifted + state.shift.count();
}

void Clock::ShiftDate(milliseconds by) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  state.shift += by;
}

void Clock::SetDate(DateTime date) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  // Solves LocalNow for the shift and keeps the zone: with 10:00 unshifted and a zone of +2 h,
  // setting 15:00 gives a shift of 3 h.
  state.shift = date - LocalUnshifted(state) - state.zone;
}

void Clock::ShiftZone(milliseconds by) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  state.zone += by;
}

void Clock::TakeOver(DateTime date) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  // Must come before advanced is cleared: a second TakeOver carries steady time on from where it
  // stood.
  state.steady = state.owned ? state.steady + state.advanced : SystemSteady();
  state.advanced = 0;
  state.shift = state.zone = milliseconds(0);
  state.start = date;
  state.owned = true;
}

void Clock::Advance(double seconds) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  if (state.owned && seconds > 0) state.advanced += seconds;
}

void Clock::Release() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  state.owned = false;
  state.shift = state.zone = milliseconds(0);
}

}  // namespace engine
