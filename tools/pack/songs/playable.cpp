/*
 * Judges a finished chart and puts into words what is wrong with it, and measures how much of the
 * tune it covers. Unplayable hands score and chart to a Check, whose passes walk the notes one
 * after the other and append to one list; an empty list means that nothing was found. The notes
 * must be in order of time, since the passes compare neighbours and move a window along.
 */
#include "pack/songs/playable.h"

#include <algorithm>
#include <cstdio>

#include "pack/songs/hands.h"
#include "pack/songs/melody.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr double kLongestRestMs = 6500;  // without anything to do
constexpr double kWindowMs = 2000;       // for the busiest moment

class Check {
 public:
  Check(const Score& score, const Chart& chart) : score_(score), chart_(chart), rules_(chart.rules) {}

  std::vector<std::string> Run() {
    // The passes take the front and back of the notes, so an empty chart has to end here.
    if (chart_.notes.empty()) return {"the chart is empty"};
    Order();
    Tracks();
    Reach();
    Amount();
    return found_;
  }

 private:
  void Say(const ChartNote& note, const std::string& what) {
    char place[64];
    std::snprintf(place, sizeof place, "difficulty %d, bar %d (%.1f s): ", chart_.difficulty,
                  score_.BarOf(note.tick), note.ms / 1000);
    found_.push_back(place + what);
  }

  void Order();
  void Tracks();
  void Reach();
  void Amount();

  const Score& score_;
  const Chart& chart_;
  const Rules& rules_;
  std::vector<std::string> found_;
};

void Check::Order() {
  double busyMs = 0;
  for (const ChartNote& note : chart_.notes) {
    if (note.ms - busyMs > kLongestRestMs) Say(note, "nothing to play for more than 6.5 s before");
    // A long note may outlast the ones after it, so a rest counts from the latest end so far.
    busyMs = std::max(busyMs, note.endMs);
  }
  const ChartNote& last = chart_.notes.back();
  if (last.ms + 1 < score_.LastMs()) Say(last, "the last tone of the piece must be played");
  // The picker holds a closing note for at most kClosingMs; 1 ms more leaves room for fractions.
  if (busyMs - last.ms > kClosingMs + 1) Say(last, "the level is over before this note ends");
}

// Late and early touches of neighbours in time must not be mistaken for each other.
void Check::Tracks() {
  // The far negative start leaves every track free for its first note.
  std::vector<double> freeMs(rules_.tracks, -1e9);
  std::vector<int> used(rules_.tracks, 0);
  for (const ChartNote& note : chart_.notes) {
    if (note.tracks.size() != std::max<size_t>(1, note.steps.size())) Say(note, "one track a step expected");
    for (const int track : note.tracks) {
      if (track < 0 || track >= rules_.tracks) {
        Say(note, "track " + std::to_string(track + 1) + " does not exist");
        return;
      }
      if (note.ms < freeMs[track])
        Say(note, "too near to the note before on track " + std::to_string(track + 1));
      ++used[track];
    }
    for (const int track : note.tracks) freeMs[track] = FreeAfter(rules_, note);
  }
  for (int track = 0; track < rules_.tracks && !rules_.ownKeys; ++track) {
    // A track should get about a quarter of an even share, less an allowance. With 4 tracks and
    // 100 notes, 5 uses give 5 * 16 + 12 = 92 and are reported, 6 give 108 and pass. Up to 12
    // notes nothing is reported.
    if (used[track] * rules_.tracks * 4 + 12 < static_cast<int>(chart_.notes.size())) {
      Say(chart_.notes.front(), "track " + std::to_string(track + 1) + " is hardly used");
    }
  }
}

// Follows every way in which the hands could have played so far; where none is left, the note can't be
// reached.
void Check::Reach() {
  std::vector<Hands> ways = {Hands(rules_)};
  for (const ChartNote& note : chart_.notes) {
    ways = PlayOn(rules_, ways, note);
    if (!ways.empty()) continue;
    Say(note,
        rules_.fingers == 2 ? "two thumbs can't reach it in time" : "four fingers can't reach it in time");
    // With no way left there is nothing to go on from, so the first such note ends the pass.
    return;
  }
}

void Check::Amount() {
  const ChartNote& first = chart_.notes.front();
  char text[96];
  if (chart_.Density() > kMostOver * rules_.density) {
    std::snprintf(text, sizeof text, "%.2f notes a second, at most %.1f expected", chart_.Density(),
                  rules_.density);
    Say(first, text);
  }
  size_t from = 0;
  for (size_t i = 0; i < chart_.notes.size(); ++i) {
    while (chart_.notes[i].ms - chart_.notes[from].ms >= kWindowMs) ++from;
    // At a density of 2 the window may hold 5.4 * 2 = 10.8 notes: 10 pass, 11 are reported, and
    // only the first such place.
    if ((i - from + 1) * 1000 <= (2.4 * rules_.density + 0.6) * kWindowMs) continue;
    Say(chart_.notes[i], std::to_string(i - from + 1) + " notes within 2 s are too many");
    break;
  }
  // Indexed by difficulty, which must lie between 0 and 3.
  static constexpr double kLeast[] = {0.2, 0.3, 0.45, 0.55};
  constexpr double kOfManyKeys = 0.6;
  const double covered = MelodyCovered(score_, chart_);
  const double least = kLeast[chart_.difficulty] * (rules_.ownKeys ? kOfManyKeys : 1);
  if (covered < least) {
    std::snprintf(text, sizeof text, "only %.0f %% of the melody lies under the fingers", covered * 100);
    Say(first, text);
  }
}

}  // namespace

// Walks melody and chart side by side, taking times within 1 ms as equal. A tone counts if the
// chart has that very note or an earlier slide still runs.
double MelodyCovered(const Score& score, const Chart& chart) {
  const auto melody = Melody(score);
  size_t covered = 0;
  auto note = chart.notes.begin();
  double slideEndMs = 0;
  for (const MelodyNote& tone : melody) {
    while (note != chart.notes.end() && note->ms < tone.ms - 1) ++note;
    bool played = tone.ms <= slideEndMs + 1;
    for (auto at = note; at != chart.notes.end() && at->ms < tone.ms + 1; ++at) {
      played = played || at->note == tone.note;
      // Set after the test, for the tones that follow: a slide from 1000 to 1600 ms also covers
      // those at 1200 and 1600.
      if (at->type == kSlide) slideEndMs = at->endMs;
    }
    covered += played;
  }
  return static_cast<double>(covered) / melody.size();
}

std::vector<std::string> Unplayable(const Score& score, const Chart& chart) {
  return Check(score, chart).Run();
}

}  // namespace pack
