#include "game/progress/account/player_time.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/clock.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/time/server_time_module.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::ServerTimeModule;

// A longer absence is a broken clock, and sums must stay within an int.
constexpr int64_t kLongest = std::chrono::seconds(std::chrono::years(10)).count();

int Absence(int64_t seconds) {
  return static_cast<int>(std::clamp<int64_t>(seconds, 0, kLongest));
}

}  // namespace

void PlayerTime::Start(int64_t counted, Pass pass) {
  const int64_t now = ServerTimeModule::GetNowUniversal();
  pass_ = std::move(pass);
  counted_ = std::max(now, counted);
  steady_ = engine::Clock::SteadySeconds();
  frames_ = GameFrame::UpdateManager::EveryFrame({this, &PlayerTime::Step});
  pass_(counted < 0 ? 0 : Absence(now - counted));
}

void PlayerTime::Step() {
  const int running = static_cast<int>(engine::Clock::SteadySeconds() - steady_ + 1e-6);
  if (running < 1) return;
  steady_ += running;
  counted_ += running;
  // The steady clock stands still while the device sleeps. A difference below two seconds is only the
  // fraction that both clocks are ahead of what was told.
  const int64_t slept = ServerTimeModule::GetNowUniversal() - counted_;
  const int missed = slept < 2 ? 0 : Absence(slept);
  if (missed) counted_ += slept;
  pass_(running + missed);
}

bool PlayerTime::NoteToday(int& dayOfYear, int& day) {
  const engine::DateTime now = ServerTimeModule::GetNowDateTime();
  const int today = std::chrono::floor<std::chrono::days>(now - engine::DateTime(1970, 1, 1)).count();
  // A little behind: a journey or a clock set back, and the noted day comes again. Far behind: the clock is
  // or was wrong. Days go on from here, but when it is put right again, the later day isn't new a second
  // time.
  int later = std::max(0, -dayOfYear);
  if (day != 0 && today <= day) {
    if (today > day - 7) return false;
    later = std::max(later, day);
  }
  const bool isNew = day == 0 ? dayOfYear != now.DayOfYear() : today > day && today != later;
  dayOfYear = later > today ? -later : now.DayOfYear();
  day = today;
  return isNew;
}

}  // namespace Proj_Pvlo
