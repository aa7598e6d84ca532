/*
 * Finds stretches of a level with the same notes, and tells each note on which tracks its like
 * mostly lie. The constructor groups them once; Learn can follow every new layout and replaces
 * what was learnt before.
 */
#include "pack/songs/habits.h"

#include <algorithm>
#include <map>

#include "pack/songs/score.h"

namespace pack {

Habits::Habits(const Score& score, const std::vector<ChartNote>& notes) : habits_(notes.size()) {
  Group(score, notes, score.BarTicks(), 1);
  // A beat needs three notes to count, a bar only one. A note may be in both groupings and then
  // gets two habits.
  Group(score, notes, score.BeatTicks(), 3);
}

// Parts the level into spans of so many ticks, and finds those that are alike, also an octave apart.
void Habits::Group(const Score& score, const std::vector<ChartNote>& notes, int ticks, size_t least) {
  std::map<std::string, std::vector<Place>> found;
  for (size_t first = 0; first < notes.size();) {
    const auto span = [&](const ChartNote& note) {
      return std::pair(score.BarOf(note.tick), score.InBar(note.tick) / ticks);
    };
    // Pitches count from the C below the first note: 64 and 67 become 4 and 7, and so do 76 and
    // 79.
    const int octave = notes[first].pitch / 12 * 12;
    std::string content;
    const int start = notes[first].tick - score.InBar(notes[first].tick) % ticks;
    Place place{score.MsAt(start + ticks) - score.MsAt(start), {}};
    size_t at = first;
    // Relies on notes sorted by time, as a span ends at the first note outside it.
    for (; at < notes.size() && span(notes[at]) == span(notes[first]); ++at) {
      const ChartNote& note = notes[at];
      content += std::to_string(score.InBar(note.tick) % ticks) + ' ' + std::to_string(note.pitch - octave) +
                 ' ' + std::to_string(note.type) + (note.melody ? "m " : "l ");
      place.notes.push_back(at);
    }
    if (place.notes.size() >= least) found[content].push_back(std::move(place));
    first = at;
  }
  for (auto& [content, places] : found)
    if (places.size() > 1) alike_.push_back(std::move(places));
}

// The fastest places say how a figure lies: what can be played there can be played everywhere.
void Habits::Learn(const std::vector<int>& tracks) {
  for (auto& habit : habits_) habit.clear();
  for (const auto& places : alike_) {
    const auto isShorter = [](const Place& a, const Place& b) { return a.ms < b.ms; };
    const double fastest = std::min_element(places.begin(), places.end(), isShorter)->ms;
    std::map<std::vector<int>, int> counts;
    for (const Place& place : places) {
      // Places up to a tenth slower still have a say: with 1000 ms as the fastest, those up to
      // 1100. The fastest itself always passes, so counts is not empty.
      if (place.ms > 1.1 * fastest) continue;
      std::vector<int> lain;
      for (const size_t note : place.notes) lain.push_back(tracks[note]);
      ++counts[lain];
    }
    const auto isRarer = [](const auto& a, const auto& b) { return a.second < b.second; };
    const std::vector<int>& usual = std::max_element(counts.begin(), counts.end(), isRarer)->first;
    // Slower places take over the habit too. The indexes fit, since places with equal content have
    // equally many notes.
    for (const Place& place : places)
      for (size_t i = 0; i < usual.size(); ++i) habits_[place.notes[i]].push_back(usual[i]);
  }
}

}  // namespace pack
