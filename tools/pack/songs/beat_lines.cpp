/*
 * Takes pace and offset from the bar whose beat fits most notes, the earliest if several tie, then
 * lists the beats up to the last note by the score's own clock.
 */
#include "pack/songs/beat_lines.h"

#include <cmath>

#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr double kNearMs = 25;

// Notes on a beat through which a line passes.
int Met(const Score& score, double firstMs, double beatMs) {
  int met = 0;
  for (const ScoreNote& note : score.Notes()) {
    // Signed distance to the nearest line: 980 ms at a beat of 500 gives -20, which still counts.
    const double away = std::remainder(note.ms - firstMs, beatMs);
    met += score.Weakness(note.tick) <= 2 && std::abs(away) <= kNearMs;
  }
  return met;
}

}  // namespace

BeatLines FindBeatLines(const Score& score) {
  BeatLines best;
  int most = 0;
  const int bars = score.BarOf(score.Notes().back().tick);
  for (int bar = 0; bar < bars; ++bar) {
    const int start = score.BarStart(bar);
    const double firstMs = score.MsAt(start), beatMs = score.MsAt(start + score.BeatTicks()) - firstMs;
    const int met = Met(score, firstMs, beatMs);
    if (start < 0 || met <= most) continue;
    most = met;
    // A beat of 500 ms gives 120000.
    best.BPM = static_cast<int>(std::lround(60000 * 1000 / beatMs));
    // A bar at 1300 ms with that beat gives 1500 - 1300 = 200.
    best.offsetMs = static_cast<int>(std::lround((std::ceil(firstMs / beatMs) * beatMs) - firstMs));
  }
  for (int tick = score.BarStart(1) % score.BeatTicks(); tick <= score.Notes().back().tick;
       tick += score.BeatTicks())
    best.beats.push_back(static_cast<int>(std::lround(score.MsAt(tick))));
  return best;
}

}  // namespace pack
