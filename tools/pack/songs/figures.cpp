/*
 * Sorts the beats of a melody into numbered figures by their content, and weighs how many notes
 * each calls for. The constructor does all the work; later calls only look up.
 */
#include "pack/songs/figures.h"

#include <algorithm>
#include <cmath>

#include "pack/songs/melody.h"
#include "pack/songs/score.h"

namespace pack {

Figures::Figures(const Score& score, const std::vector<MelodyNote>& melody)
    : score_(score), beats_(score.BarTicks() / score.BeatTicks()) {
  ofBeat_.resize(beats_ * (score.BarOf(score.Notes().back().tick) + 1));
  std::vector<std::string> contents(ofBeat_.size());
  std::vector<int> counts(ofBeat_.size(), 0);
  for (const MelodyNote& note : melody) {
    const int beat = BeatOf(note.tick);
    ++counts[beat];
    // The octave is dropped, so a figure that returns higher or lower still matches.
    contents[beat] += std::to_string(score.InBar(note.tick) % score.BeatTicks()) + ' ' +
                      std::to_string(note.pitch % 12) + ' ';
  }
  // Four or six beats are grouped in twos; two or three make one group of the whole bar.
  const int group = beats_ > 2 && beats_ % 2 == 0 ? 2 : beats_;
  std::map<std::string, int> known;
  std::vector<double> notes, ms;
  std::vector<int> times;
  for (size_t first = 0; first < ofBeat_.size(); first += group) {
    std::string slow;
    // A beat of three or more notes stands as "-" here and becomes a figure by itself.
    for (int i = 0; i < group; ++i) slow += counts[first + i] < 3 ? contents[first + i] + '|' : "-";
    for (size_t beat = first; beat < first + group; ++beat) {
      const std::string& content = counts[beat] < 3 ? slow : contents[beat];
      // Known content keeps its number; new content gets the next one.
      const int figure = known.emplace(content, static_cast<int>(known.size())).first->second;
      ofBeat_[beat] = figure;
      notes.resize(known.size());
      ms.resize(known.size());
      times.resize(known.size());
      notes[figure] += counts[beat];
      const int start = score.BarStart(beat / beats_) + beat % beats_ * score.BeatTicks();
      ms[figure] += score.MsAt(start + score.BeatTicks()) - score.MsAt(start);
      ++times[figure];
    }
  }
  // Half as many notes do for a figure that is four times as slow; what comes back again and again is what
  // people know of a piece.
  const double all = melody.size() / (melody.back().ms - melody.front().ms);
  for (size_t i = 0; i < notes.size(); ++i) {
    const double pace = std::max(0.25, notes[i] / ms[i] / all);
    // Each place adds a tenth, up to ten: three give 1.3 times the weight, ten or more twice.
    calls_.push_back(ms[i] * std::pow(pace, 0.6) * (1 + 0.1 * std::min(times[i], 10)));
  }
}

int Figures::BeatOf(int tick) const {
  const int bar = score_.BarOf(tick);
  // The limit matters where a bar is no whole number of beats: what is left over belongs to the
  // last one.
  return bar * beats_ + std::min(beats_ - 1, (tick - score_.BarStart(bar)) / score_.BeatTicks());
}

int Figures::At(int tick) const {
  // Ticks behind the last bar count as its last beat.
  return ofBeat_[std::min<size_t>(BeatOf(tick), ofBeat_.size() - 1)];
}

}  // namespace pack
