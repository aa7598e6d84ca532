/*
 * Picks the top notes of voice 0 and fills its long rests with the top notes of whatever else
 * sounds. Both steps rely on the score's order by tick, then pitch. Weights come last, since they
 * depend on the neighbours in the finished line.
 */
#include "pack/songs/melody.h"

#include <algorithm>

#include "pack/songs/score.h"

namespace pack {
namespace {

MelodyNote From(const Score& score, int index) {
  const ScoreNote& note = score.Notes()[index];
  return {index, note.tick, note.ticks, note.pitch, note.ms, note.endMs, 0};
}

// Notes come by time, then pitch: the last one of a moment is the upper one.
void Add(std::vector<MelodyNote>& line, const MelodyNote& note) {
  if (!line.empty() && line.back().tick == note.tick) line.pop_back();
  line.push_back(note);
}

void Weigh(const Score& score, std::vector<MelodyNote>& line) {
  static constexpr double kByPlace[] = {5, 4, 3.5, 2, 1, 0.5};
  for (size_t i = 0; i < line.size(); ++i) {
    // The last note has no successor, so its own length counts.
    const int next = i + 1 < line.size() ? line[i + 1].tick : line[i].tick + line[i].ticks;
    const double beats = static_cast<double>(next - line[i].tick) / score.BeatTicks();
    const bool begins = i == 0 || line[i].tick - line[i - 1].tick >= 1.9 * score.BeatTicks();
    const bool repeats = i > 0 && line[i].pitch == line[i - 1].pitch;
    // A note at weakness 0 that lasts one beat gets 5 + 2; length adds no more than 3, reached at
    // one and a half beats.
    line[i].weight = kByPlace[score.Weakness(line[i].tick)] + std::min(3.0, 2 * beats) + (begins ? 1 : 0);
    if (repeats && !begins) line[i].weight -= 1;
  }
}

}  // namespace

std::vector<MelodyNote> Melody(const Score& score) {
  std::vector<MelodyNote> sung, line;
  const auto& notes = score.Notes();
  for (size_t i = 0; i < notes.size(); ++i) {
    if (notes[i].voice == 0) Add(sung, From(score, i));
  }
  int silentFrom = 0;
  size_t other = 0;
  for (const MelodyNote& next : sung) {
    const bool rests = next.tick - silentFrom >= score.BarTicks() * 9 / 10;
    // The index moves on even where nothing is taken, so notes under the sung line are passed once
    // and never looked at again.
    for (; other < notes.size() && notes[other].tick < next.tick; ++other) {
      if (rests && notes[other].tick >= silentFrom) Add(line, From(score, other));
    }
    line.push_back(next);
    silentFrom = next.tick + next.ticks;
  }
  // After the last sung note any rest is filled, however short. Without a voice 0 this takes the
  // whole score.
  for (; other < notes.size(); ++other) {
    if (notes[other].tick >= silentFrom) Add(line, From(score, other));
  }
  Weigh(score, line);
  return line;
}

}  // namespace pack
