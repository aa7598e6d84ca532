/*
 * Holds the rules for single note rows: which can be played, how long they last and how many
 * judgements they bring. NoteRowProblem tests a row by its playType and leaves the lists of a
 * slide to SlideProblem; MendNoteRow uses it twice, before and after reducing a note to a tap.
 * HitCount builds on CheckCount, which builds on HoldLength. The counts do not validate, so they
 * are meant for rows that passed the tests.
 */
#include "game/config/tables/note_rows.h"

#include <algorithm>
#include <numeric>

#include "framework/core/text/clog.h"
#include "game/config/tables/music_play_config.h"

namespace Proj_Pvlo {

namespace {

// Values of playType.
enum { kBackground = 0, kTap = 1, kHold = 2, kSlide = 3, kWaitingTap = 11 };

constexpr int kMostTracks = 88;

std::string SlideProblem(const MusicPlayConfig& row) {
  const auto& tones = row.slideTones;
  const auto& times = row.slideTimes;
  // The order matters: with this and the length test passed, both lists have a first element for
  // the tests below to read.
  if (tones.empty()) return "slideTones is empty";
  if (tones.size() != times.size()) return "slideTones and slideTimes differ in length";
  const auto isNoTrack = [](int tone) { return tone < 1 || tone > kMostTracks; };
  if (std::any_of(tones.begin(), tones.end(), isNoTrack)) return "slideTones names a track that can't be";
  if (tones.front() != row.toneIndex) return "slideTones does not begin on toneIndex";
  if (std::any_of(times.begin(), times.end(), [](int time) { return time < 0; }))
    return "slideTimes has a negative time";
  // A closing 0 stands for the end tap, but HasEndTap wants more than one step, so a lone 0 would
  // leave neither a length nor a tap.
  if (times.size() == 1 && times[0] == 0) return "a slide of one step needs a time";
  if (row.slideDetectTime < 1) return "slideDetectTime must be above 0";
  return {};
}

}  // namespace

int HoldLength(const MusicPlayConfig& row) {
  if (row.playType == kHold) return row.KeyParam;
  // The sum is an int. ReadNote refuses sums above 86,400,000 ms, which fits as long as negative
  // times are refused as well.
  if (row.playType == kSlide) return std::accumulate(row.slideTimes.begin(), row.slideTimes.end(), 0);
  return 0;
}

int CheckCount(const MusicPlayConfig& row) {
  const int interval = row.playType == kHold ? row.KeyParam2 : row.slideDetectTime;
  // Whole intervals count: a hold of 1000 ms checked each 300 ms gives 3. The test for 0 prevents
  // a division by zero, and other note types come out as 0 through HoldLength.
  return interval > 0 ? HoldLength(row) / interval : 0;
}

bool HasEndTap(const MusicPlayConfig& row) {
  return row.playType == kSlide && row.slideTimes.size() > 1 && row.slideTimes.back() == 0;
}

int HitCount(const MusicPlayConfig& row) {
  switch (row.playType) {
    case kTap:
    case kWaitingTap:
      return 1;
    case kHold:
    case kSlide:
      // The end tap adds 1 as a bool. A slide with slideTimes 200, 300, 0 and slideDetectTime 100
      // lasts 500 ms and makes 1 + 5 + 1 = 7.
      return 1 + CheckCount(row) + HasEndTap(row);
    default:
      return 0;
  }
}

std::string NoteRowProblem(const MusicPlayConfig& row) {
  if (row.time < 0) return "time is negative";
  // Background notes leave before the track test, so their toneIndex may be anything.
  if (row.playType == kBackground) return {};
  if (row.toneIndex < 1 || row.toneIndex > kMostTracks) return "toneIndex names a track that can't be";
  switch (row.playType) {
    case kTap:
    case kWaitingTap:
      return {};
    case kHold:
      if (row.KeyParam < 1) return "KeyParam, the time to hold, must be above 0";
      return row.KeyParam2 < 1 ? "KeyParam2, the time between two checks, must be above 0" : "";
    case kSlide:
      return SlideProblem(row);
    default:
      return "playType " + std::to_string(row.playType) + " is unknown";
  }
}

bool MendNoteRow(MusicPlayConfig& row) {
  const std::string problem = NoteRowProblem(row);
  if (problem.empty()) return true;
  GameFrame::CLog::Error("音符 " + std::to_string(row.id) + " 配置错误: " + problem);
  if (row.playType != kHold && row.playType != kSlide) return false;
  // The hold and slide columns keep their values, but the counts go by playType and so ignore
  // them. Testing again is needed because a negative time or an impossible toneIndex spoils a tap
  // too.
  row.playType = kTap;
  return NoteRowProblem(row).empty();
}

}  // namespace Proj_Pvlo
