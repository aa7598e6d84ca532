/*
 * Writes a level's note file as JSON, one row a tone. NoteRows appends the chart's added tones to
 * those of the score, links tones to the chart notes that judge them, drops what need not sound,
 * sorts the rest and numbers the rows. Chart notes refer to tones by index, so the list keeps its
 * order and only a list of indices is sorted.
 */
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

// Columns that are left out are 0 or empty.
std::string Row(int id, const LevelTone& tone, const ChartNote* note) {
  char text[256];
  std::snprintf(text, sizeof text,
                R"({"id":%d,"time":%d,"playType":%d,"toneIndex":%d,"toneId":%d,"force":%d,"lenth":%d)", id,
                tone.time, note ? note->type : kBackground, note ? note->tracks[0] + 1 : 1, tone.toneId,
                tone.force, tone.lenth);
  // The object is still open here; holds and slides add their columns before the brace closes it.
  std::string row = text;
  if (note && note->type == kHold)
    row += ",\"KeyParam\":" + std::to_string(note->HoldMs()) + ",\"KeyParam2\":" + std::to_string(kCheckMs);
  if (note && note->type == kSlide) {
    // Tracks count from 0 in the chart and from 1 in the file.
    std::vector<int> tracks, times;
    for (const int track : note->tracks) tracks.push_back(track + 1);
    for (const SlideStep& step : note->steps) times.push_back(step.ms);
    row += ",\"slideTones\":" + List(tracks) + ",\"slideTimes\":" + List(times) +
           ",\"slideDetectTime\":" + std::to_string(kCheckMs);
  }
  return row + "}";
}

std::vector<LevelTone> WithAdded(std::vector<LevelTone> tones, const Chart& chart) {
  constexpr double kSofter = 0.45;
  for (const AddedTone& added : chart.added) {
    // The copy keeps time and length of the tone it goes with. Force falls to 45 %, so 90 becomes
    // 40, but never below 1.
    LevelTone tone = tones[added.with];
    tone.toneId = LevelTone::IdOf(added.pitch);
    tone.force = std::max(1, static_cast<int>(tone.force * kSofter));
    tones.push_back(tone);
  }
  return tones;
}

}  // namespace

std::string NoteRows(const std::vector<LevelTone>& ofScore, const Chart& chart, bool hasRecording) {
  const std::vector<LevelTone> tones = WithAdded(ofScore, chart);
  std::vector<const ChartNote*> judged(tones.size(), nullptr);
  for (const ChartNote& note : chart.notes) judged[note.note] = &note;
  std::vector<size_t> order(tones.size());
  std::iota(order.begin(), order.end(), 0);
  // An added tone gets a row only if it is judged; a tone of the score also gets one when no
  // recording plays it.
  const auto isNeeded = [&](size_t tone) { return judged[tone] || (!hasRecording && tone < ofScore.size()); };
  std::erase_if(order, [&](size_t tone) { return !isNeeded(tone); });
  // Of tones that sound together the player's come last, since a level ends with its last row.
  std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
    if (tones[a].time != tones[b].time) return tones[a].time < tones[b].time;
    if (!judged[a] != !judged[b]) return !judged[a];
    // Among equals the louder tone goes first.
    return tones[a].force > tones[b].force;
  });
  std::string text = "[\n";
  for (size_t i = 0; i < order.size(); ++i) {
    text += (i > 0 ? ",\n" : "") + Row(static_cast<int>(i) + 1, tones[order[i]], judged[order[i]]);
  }
  return text + "\n]\n";
}

}  // namespace pack
