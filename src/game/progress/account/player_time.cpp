#include "game/progress/account/player_time.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/clock.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/time/server_time_module.h"

namespace Proj_Pvlo {

namespace {

using std::chrono::seconds;

// A longer absence is a broken clock, and sums must stay within an int.
constexpr seconds kLongest = std::chrono::years(10);

int WholeSeconds(std::chrono::milliseconds span) {
  const auto whole = std::chrono::floor<seconds>(span);
  return static_cast<int>(std::clamp(whole, seconds(0), kLongest).count());
}

}  // namespace

void PlayerTime::Start(int lastSeen, Pass pass) {
  const engine::DateTime now = GameFrame::ServerTimeModule::GetNowDateTime();
  const engine::DateTime seen = lastSeen < 0 ? now : GameFrame::TimeHelper::ToDateTime(seconds(lastSeen));
  pass_ = std::move(pass);
  reached_ = std::max(now, seen);
  steady_ = engine::Clock::SteadySeconds();
  frames_ = GameFrame::UpdateManager::EveryFrame({this, &PlayerTime::Step});
  pass_(WholeSeconds(now - seen));
}

void PlayerTime::Step() {
  const int running = static_cast<int>(engine::Clock::SteadySeconds() - steady_ + 1e-6);
  if (running < 1) return;
  steady_ += running;
  reached_ = reached_ + seconds(running);
  // The steady clock stands still while the device sleeps. A difference below two seconds is only the
  // fraction that both clocks are ahead of what was told.
  const int slept = WholeSeconds(GameFrame::ServerTimeModule::GetNowDateTime() - reached_);
  const int missed = slept < 2 ? 0 : slept;
  reached_ = reached_ + seconds(missed);
  pass_(running + missed);
}

bool PlayerTime::NoteToday(int& dayOfYear, int& day) {
  const engine::DateTime now = GameFrame::ServerTimeModule::GetNowDateTime();
  const int today = std::chrono::floor<std::chrono::days>(now - engine::DateTime(1970, 1, 1)).count();
  // A little behind: a journey or a clock set back, and the noted day comes again. Far behind: the clock was
  // wrong when the day was noted.
  if (today <= day && today > day - 7) return false;
  const bool isNew = day == 0 ? dayOfYear != now.DayOfYear() : today > day;
  dayOfYear = now.DayOfYear();
  day = today;
  return isNew;
}

}  // namespace Proj_Pvlo
