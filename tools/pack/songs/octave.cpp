#include "pack/songs/octave.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "pack/songs/hands.h"
#include "pack/songs/melody.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr int kOctave = 12;
constexpr int kPlaces = 6;  // of Score::Weakness

int KeyOf(int pitch) {
  return pitch % kOctave;
}

// Keys are narrower than tracks, so that fingers travel less from one to the next, but there are more to
// find.
Rules OctaveRules(int difficulty, int number) {
  constexpr double kFewer = 0.8, kReach = 0.4;
  Rules rules = RulesOf(difficulty, number);
  rules.tracks = kOctave;
  rules.ownKeys = true;
  rules.reach *= kReach;
  rules.density *= kFewer;
  rules.minGap /= kFewer;
  rules.slides = false;
  rules.leftHand = true;  // where the tune rests
  return rules;
}

// Leaves out what lies too near to another note of its key or what hands can't reach: of two notes that are
// in each other's way the lighter one.
class Reachable {
 public:
  Reachable(const Rules& rules, const std::vector<ChartNote>& notes) : rules_(rules) {
    const auto last =
        std::find_if(notes.rbegin(), notes.rend(), [](const auto& note) { return note.weight > 0; });
    for (const ChartNote& note : notes) Take(note, &note == &*last);
  }
  std::vector<ChartNote> Notes() && { return std::move(notes_); }

 private:
  bool IsFree(const ChartNote& note) const {
    return std::none_of(notes_.rbegin(), notes_.rend(), [&](const ChartNote& before) {
      return before.tracks == note.tracks && note.ms < FreeAfter(rules_, before);
    });
  }
  bool Add(const ChartNote& note) {
    if (!IsFree(note)) return false;
    auto ways = PlayOn(rules_, ways_.back(), note);
    if (ways.empty()) return false;
    ways_.push_back(std::move(ways));
    notes_.push_back(note);
    return true;
  }
  void Drop() { notes_.pop_back(), ways_.pop_back(); }

  // The last note ends the level, so it stays.
  void Take(const ChartNote& note, bool isLast) {
    if (Add(note)) return;
    if (!isLast && (notes_.empty() || notes_.back().weight >= note.weight)) return;
    const ChartNote before = notes_.back();
    Drop();
    if (Add(note)) return;
    if (!isLast) {
      Add(before);
      return;
    }
    while (!notes_.empty() && !Add(note)) Drop();
  }

  const Rules& rules_;
  std::vector<ChartNote> notes_;
  std::vector<std::vector<Hands>> ways_{{Hands(rules_)}};  // before each note, and now
};

void LayKeys(Chart& chart) {
  for (ChartNote& note : chart.notes) note.tracks = {KeyOf(note.pitch)};
  chart.notes = Reachable(chart.rules, chart.notes).Notes();
}

// How many keys are struck at once, by the place in the bar.
int ChordSize(int difficulty, int weakness) {
  constexpr int kSizes[][kPlaces] = {{2, 2, 1, 1, 1, 1}, {3, 2, 1, 1, 1, 1}, {4, 3, 2, 1, 1, 1}};
  return kSizes[difficulty - 1][weakness];
}

// Finds what belongs under the notes of a tune.
class Harmony {
 public:
  Harmony(const Score& score, Chart& chart) : score_(score), chart_(chart) {}

  // The note with the others of its chord. What the left hand strikes between the tune's notes comes whole.
  std::vector<ChartNote> Under(const ChartNote& top) {
    chord_ = {top};
    size_ = ChordSize(chart_.difficulty, top.melody ? score_.Weakness(top.tick) : 0);
    const auto& notes = score_.Notes();
    const auto first = std::lower_bound(notes.begin(), notes.end(), top.tick,
                                        [](const ScoreNote& note, int tick) { return note.tick < tick; });
    for (auto note = first; note != notes.end() && note->tick == top.tick; ++note)
      if (IsMissing(note->pitch, 1)) Join(top, static_cast<int>(note - notes.begin()), note->pitch);
    // Broken chords are struck together on strong places, besides sounding as they are written.
    constexpr int kThird = 3;
    if (top.melody && score_.Weakness(top.tick) <= 1)
      for (auto note = first; note != notes.end() && note->tick < top.tick + score_.BarTicks() / 2; ++note)
        if (note->voice != 0 && IsMissing(note->pitch, kThird))
          Join(top, Strike(top, note->pitch), note->pitch);
    return std::move(chord_);
  }

 private:
  bool IsMissing(int pitch, int distance) const {
    return static_cast<int>(chord_.size()) < size_ &&
           std::all_of(chord_.begin(), chord_.end(), [&](const ChartNote& note) {
             const int apart = std::abs(KeyOf(note.pitch) - KeyOf(pitch));
             return std::min(apart, kOctave - apart) >= distance;
           });
  }
  void Join(const ChartNote& top, int note, int pitch) {
    ChartNote& joined = chord_.emplace_back(top);
    joined.note = note, joined.pitch = pitch;
    joined.melody = false, joined.weight = 0;
  }
  // A new tone right below the tune.
  int Strike(const ChartNote& top, int pitch) {
    const int below = (KeyOf(top.pitch) - KeyOf(pitch) + kOctave) % kOctave;
    chart_.added.push_back({top.note, top.pitch - below});
    return static_cast<int>(score_.Notes().size() + chart_.added.size()) - 1;
  }

  const Score& score_;
  Chart& chart_;
  std::vector<ChartNote> chord_;
  int size_ = 1;
};

}  // namespace

Chart MakeWaitingChart(const Score& score) {
  constexpr double kNearestMs = 180;  // of what sounds closer together, the weightier one is played
  std::vector<MelodyNote> tune;
  for (const MelodyNote& note : Melody(score)) {
    if (!tune.empty() && note.ms - tune.back().ms < kNearestMs) {
      if (note.weight <= tune.back().weight) continue;
      tune.pop_back();
    }
    tune.push_back(note);
  }
  // The level ends with its last row, so the player strikes what sounds last.
  const ScoreNote& last = score.Notes().back();
  if (tune.back().ms < last.ms)
    tune.push_back({static_cast<int>(score.Notes().size()) - 1, last.tick, last.ticks, last.pitch, last.ms,
                    last.endMs, 0});
  Chart chart;
  chart.rules = {.tracks = kOctave, .ownKeys = true};
  for (const MelodyNote& note : tune) {
    ChartNote& played = chart.notes.emplace_back();
    played.note = note.note, played.tick = note.tick, played.pitch = note.pitch;
    played.ms = played.endMs = note.ms;
    played.type = kWaitingTap;
    played.tracks = {KeyOf(note.pitch)};
  }
  return chart;
}

Chart MakeShortKeysChart(const Score& score, int difficulty, int number) {
  Chart chart{difficulty, OctaveRules(difficulty, number), {}};
  chart.notes = PickNotes(score, chart.rules);
  LayKeys(chart);
  return chart;
}

Chart MakeChordsChart(const Score& score, int difficulty, int number) {
  constexpr double kStruck[] = {1, 0.8, 0.8}, kMostKeys = 2.5;  // parts of the density: chords, and all keys
  Chart chart{difficulty, OctaveRules(difficulty, number), {}};
  Rules& rules = chart.rules;
  rules.fingers = difficulty == 1 ? 2 : 4;
  rules.holds = rules.chords = false;
  rules.density *= kStruck[difficulty - 1];
  for (const ChartNote& top : PickNotes(score, rules)) {
    const auto chord = Harmony(score, chart).Under(top);
    chart.notes.insert(chart.notes.end(), chord.begin(), chord.end());
  }
  rules.density *= kMostKeys;
  LayKeys(chart);
  return chart;
}

}  // namespace pack
