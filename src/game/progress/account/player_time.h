#pragma once

#include <functional>

#include "engine/base/date_time.h"
#include "engine/base/subscription.h"

namespace Proj_Pvlo {

// Tells whole seconds as they pass for the player, while the game runs and while it was closed; each second
// once. A clock that is set back gives nothing and takes nothing.
class PlayerTime {
 public:
  using Pass = std::function<void(int seconds)>;

  // `lastSeen` is the timestamp of the last save, -1 when there is none. The time since then is told at once,
  // 0 included, everything later once a second.
  void Start(int lastSeen, Pass pass);
  void Stop() { frames_.End(); }

  // Notes today in a record, as day of the year and as day since 1970. True when a new day has begun since
  // the last one noted; a clock that was set back begins none. `day` is 0 in records that know only the
  // first.
  static bool NoteToday(int& dayOfYear, int& day);

 private:
  void Step();

  Pass pass_;
  double steady_ = 0;         // reading of the steady clock up to which everything is told
  engine::DateTime reached_;  // the same on the calendar
  engine::Subscription frames_;
};

}  // namespace Proj_Pvlo
