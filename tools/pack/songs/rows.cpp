#include "pack/songs/rows.h"

#include <algorithm>
#include <cstdio>
#include <numeric>
#include <vector>

#include "pack/songs/chart.h"
#include "pack/songs/level_sound.h"

namespace pack {
namespace {

std::string List(const std::vector<int>& numbers) {
  std::string text = "[";
  for (const int number : numbers) text += (text.size() > 1 ? "," : "") + std::to_string(number);
  return text + "]";
}

std::string Row(int id, const LevelTone& tone, const ChartNote* note) {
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

}  // namespace

std::string NoteRows(const std::vector<LevelTone>& tones, const Chart& chart, bool hasRecording) {
  std::vector<const ChartNote*> judged(tones.size(), nullptr);
  for (const ChartNote& note : chart.notes) judged[note.note] = &note;
  std::vector<size_t> order(tones.size());
  std::iota(order.begin(), order.end(), 0);
  if (hasRecording) std::erase_if(order, [&](size_t tone) { return !judged[tone]; });
  // Of tones that sound together the player's come last, since a level ends with its last row.
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
    if (tones[a].time != tones[b].time) return tones[a].time < tones[b].time;
    if (!judged[a] != !judged[b]) return !judged[a];
    return tones[a].force > tones[b].force;
  });
  std::string text = "[\n";
  for (size_t i = 0; i < order.size(); ++i) {
    text += (i > 0 ? ",\n" : "") + Row(static_cast<int>(i) + 1, tones[order[i]], judged[order[i]]);
  }
  return text + "\n]\n";
}

}  // namespace pack
