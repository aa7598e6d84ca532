/*
 * Turns beat numbers into seconds and back along straight lines between neighbouring beats, which
 * takes times that rise.
 */
#include "game/play/level/scene/song_beats.h"

#include <algorithm>
#include <cmath>

#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::Level {

// With neither two listed beats nor a BPM, the default of one beat per second stays.
SongBeats::SongBeats(const MusicConfig& music) {
  if (music.beats.size() > 1) {
    times_.clear();
    for (const int ms : music.beats) times_.push_back(ms / 1000.0);
  } else if (music.BPM > 0) {
    const double first = -music.lineTimeOffset / 1000.0;
    times_ = {first, first + 60'000.0 / music.BPM};
  }
}

double SongBeats::TimeOf(double number) const {
  // At 120 BPM from 0 s, number 3 gives 0 + 3 * 0.5 = 1.5.
  const double last = static_cast<double>(times_.size() - 2);
  const auto before = static_cast<size_t>(std::clamp(std::floor(number), 0.0, last));
  return times_[before] + (number - static_cast<double>(before)) * (times_[before + 1] - times_[before]);
}

double SongBeats::NumberAt(double seconds) const {
  // Both ends are left out of the search, so there is a neighbour on either side even outside the
  // song.
  const auto after = std::upper_bound(times_.begin() + 1, times_.end() - 1, seconds);
  const auto before = after - 1;
  return static_cast<double>(before - times_.begin()) + (seconds - *before) / (*after - *before);
}

}  // namespace Proj_Pvlo::Level
