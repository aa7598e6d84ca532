#pragma once

#include <cstdint>
#include <functional>

#include "engine/base/subscription.h"

namespace Proj_Pvlo {

// The player's account of time: tells whole seconds as they pass, while the game runs and while it was
// closed, each second once. A clock that is set back gives nothing and takes nothing, and what it had been
// ahead is not told again when it is put right.
class PlayerTime {
 public:
  using Pass = std::function<void(int seconds)>;

  // `counted`: what Counted() said when the record was saved, -1 when there is none. The time since then is
  // told at once, 0 included, everything later once a second.
  void Start(int64_t counted, Pass pass);
  void Stop() { frames_.End(); }
  // Up to when all time has been told, in seconds since 1970 at UTC. To be saved beside what it has changed.
  int64_t Counted() const { return counted_; }

  // Notes today in a record, as day of the year and as day since 1970. True when a new day has begun since
  // the last one noted; a clock that was set back begins none. `day` is 0 in records that know only the
  // first; a first one below 0 is a later day since 1970, noted before the clock was set back.
  static bool NoteToday(int& dayOfYear, int& day);

 private:
  void Step();

  Pass pass_;
  double steady_ = 0;  // reading of the steady clock up to which everything is told
  int64_t counted_ = -1;
  engine::Subscription frames_;
};

}  // namespace Proj_Pvlo
