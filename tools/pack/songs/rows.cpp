#include "pack/songs/rows.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <numeric>
#include <vector>

#include "pack/songs/chart.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr int kLowestTone = 21;  // MIDI note of tone 1

std::string List(const std::vector<int>& numbers) {
  std::string text = "[";
  for (const int number : numbers) text += (text.size() > 1 ? "," : "") + std::to_string(number);
  return text + "]";
}

// A tone as the level sounds it.
struct Tone {
  int time, toneId, force, lenth;
};

class Rows {
 public:
  explicit Rows(const Score& score) : score_(score) {
    int loudest = 1;
    for (const ScoreNote& note : score.Notes()) loudest = std::max(loudest, note.velocity);
    strongest_ = 1.1 * loudest;
  }

  std::string Write(const Chart& chart) const {
    const auto& notes = score_.Notes();
    std::vector<const ChartNote*> judged(notes.size(), nullptr);
    for (const ChartNote& note : chart.notes) judged[note.note] = &note;
    LeaveTheLastToneToThePiece(judged);
    std::vector<size_t> order(judged.size());
    std::iota(order.begin(), order.end(), 0);
    // Of tones that sound together the player's come last, since a level ends with its last row.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
      if (Time(a) != Time(b)) return Time(a) < Time(b);
      if (!judged[a] != !judged[b]) return !judged[a];
      return notes[a].velocity > notes[b].velocity;
    });
    std::string text = "[\n";
    for (size_t i = 0; i < order.size(); ++i) {
      text += (i > 0 ? ",\n" : "") + Row(static_cast<int>(i) + 1, ToneOf(order[i]), judged[order[i]]);
    }
    return text + "\n]\n";
  }

 private:
  int Time(size_t index) const { return static_cast<int>(std::lround(score_.Notes()[index].ms)); }

  // The closing fade of a level silences its last row. The last touch gets the chord's faintest tone, so that
  // the melody's sounds all the same.
  void LeaveTheLastToneToThePiece(std::vector<const ChartNote*>& judged) const {
    const auto& notes = score_.Notes();
    const size_t last = std::find_if(judged.rbegin(), judged.rend(), [](auto* note) { return note; }).base() -
                        judged.begin() - 1;
    size_t faintest = last;
    for (size_t i = 0; i < notes.size(); ++i) {
      if (notes[i].tick == notes[last].tick && !judged[i] && notes[i].velocity < notes[faintest].velocity)
        faintest = i;
    }
    std::swap(judged[last], judged[faintest]);
  }

  Tone ToneOf(size_t index) const {
    const ScoreNote& note = score_.Notes()[index];
    const double strength = note.velocity / strongest_;  // loudness goes with its square
    return {Time(index), note.pitch - kLowestTone + 1,
            std::max(4, static_cast<int>(100 * strength * strength)),
            std::max(80, static_cast<int>(note.quietMs - note.ms))};
  }

  static std::string Row(int id, const Tone& tone, const ChartNote* note) {
    std::vector<int> tracks, times;
    if (note && note->type == kSlide) {
      for (const int track : note->tracks) tracks.push_back(track + 1);
      for (const SlideStep& step : note->steps) times.push_back(step.ms);
    }
    const bool holds = note && note->type == kHold, slides = !times.empty();
    char row[256];
    std::snprintf(row, sizeof row,
                  R"({"id":%d,"time":%d,"playType":%d,"toneIndex":%d,"toneId":%d,"force":%d,"lenth":%d,)"
                  R"("KeyParam":%d,"KeyParam2":%d,)",
                  id, tone.time, note ? note->type : kBackground, note ? note->tracks[0] + 1 : 1, tone.toneId,
                  tone.force, tone.lenth, holds ? note->HoldMs() : 0, holds ? kCheckMs : 0);
    return row + ("\"slideTones\":" + List(tracks)) + ",\"slideTimes\":" + List(times) +
           ",\"slideDetectTime\":" + std::to_string(slides ? kCheckMs : 0) + "}";
  }

  const Score& score_;
  double strongest_;
};

}  // namespace

std::string NoteRows(const Score& score, const Chart& chart) {
  return Rows(score).Write(chart);
}

}  // namespace pack
