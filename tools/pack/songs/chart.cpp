/*
 * Derives a level's limits from difficulty and number, then makes its chart in two steps: notes
 * are picked first, and the picked ones laid on tracks under the same rules.
 */
#include "pack/songs/chart.h"

#include <algorithm>
#include <cmath>

#include "pack/songs/score.h"

namespace pack {

Rules RulesOf(int difficulty, int number) {
  if (difficulty == 0) return {4, 2, 600, 400, 60, 800, 0.8, 800, 1, true, true, false, false};
  Rules rules = difficulty == 1   ? Rules{4, 2, 330, 300, 45, 420}
                : difficulty == 2 ? Rules{4, 2, 220, 240, 35, 300}
                                  : Rules{5, 4, 200, 180, 25, 230};
  // Number 5 gives about 2 notes a second and a gap of about 225 ms.
  rules.density = std::pow(1.19, number - 1);
  rules.minGap = 430 / std::pow(rules.density, 0.93);
  rules.finest = number == 1 ? 2 : number == 2 ? 3 : 5;
  rules.holds = number > 1;
  rules.slides = number > 2;
  rules.leftHand = difficulty > 1 && number > 2;
  rules.chords = difficulty > 1 && number > 4;
  return rules;
}

double FreeAfter(const Rules& rules, const ChartNote& note) {
  // Late touches of one note and early ones of the next stay apart.
  return note.type == kTap ? note.ms + 350 : note.endMs + std::max(rules.liftGap, 260.0);
}

double Chart::Density() const {
  if (notes.size() < 2) return 0;
  // The extra second keeps notes struck together from dividing by zero: 11 notes over 10 s make
  // 1.0.
  return 1000.0 * notes.size() / (notes.back().ms - notes.front().ms + 1000);
}

Chart MakeChart(const Score& score, int difficulty, int number) {
  Chart chart{difficulty, RulesOf(difficulty, number), {}};
  chart.notes = PickNotes(score, chart.rules);
  LayTracks(score, chart.rules, chart.notes);
  return chart;
}

}  // namespace pack
