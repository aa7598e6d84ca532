#include "pack/songs/chart.h"

#include <algorithm>

#include "pack/songs/score.h"

namespace pack {

const Rules& RulesOf(int difficulty) {
  //                     tracks fingers density melody minGap fillGap tapGap liftGap reach runs slideStep
  //                     weakest
  static constexpr Rules kRules[] = {{4, 2, 0.8, 0.8, 800, 800, 600, 400, 60, 0, 800, 4.9},
                                     {4, 2, 1.5, 1.5, 370, 600, 360, 300, 50, 240, 420, 1},
                                     {4, 2, 2.5, 2.3, 180, 330, 220, 240, 35, 190, 300, 0},
                                     {5, 4, 4.0, 3.4, 110, 170, 200, 180, 25, 165, 230, 0}};
  return kRules[difficulty];
}

double FreeAfter(const Rules& rules, const ChartNote& note) {
  if (note.type == kTap) return note.ms + 408;  // the late window of one and the early one of the next
  return note.endMs + (note.type == kHold ? rules.liftGap : std::max(rules.liftGap, 260.0));
}

double Chart::Density() const {
  if (notes.size() < 2) return 0;
  return 1000.0 * notes.size() / (notes.back().ms - notes.front().ms + 1000);
}

Chart MakeChart(const Score& score, int difficulty) {
  Chart chart{difficulty, PickNotes(score, difficulty)};
  LayTracks(score, RulesOf(difficulty), chart.notes);
  return chart;
}

}  // namespace pack
