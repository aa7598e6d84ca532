#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <map>
#include <string>

#include "pack/songs/chart.h"
#include "pack/songs/hands.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr int kMostTracks = 5;
constexpr int kDropped = -1;
constexpr size_t kWays = 48;     // kept in mind at once
constexpr int kHandsOfAWay = 4;  // the same tracks by other fingers

// Where the melody (or the left hand) was last, so that tracks can follow its contour.
struct Place {
  int track = -1;
  int pitch = 0;
  double ms = -1e9;
  double endMs = -1e9;
};

// One way to have played the notes so far.
struct Way {
  Hands hands;
  std::array<double, kMostTracks> freeMs;  // a track takes no new note before
  Place melody, left;
  double cost = 0;
  std::vector<int> tracks;  // of each note since the search began: the first track, or kDropped
};

// Lays the notes of a level on its tracks, bar by bar: the line's contour under the fingers, the same bar always
// on the same tracks, and nothing that the hands can't do.
class Layer {
 public:
  Layer(const Score& score, const Rules& rules, std::vector<ChartNote>& notes)
      : score_(score), rules_(rules), notes_(notes) {}

  void Lay() {
    Way start{Hands(rules_), {}, {}, {}, 0, {}};
    start.freeMs.fill(-1e9);
    std::vector<Way> ways = {start};
    for (size_t first = 0; first < notes_.size();) {
      const size_t next = BarEnd(first);
      const std::string content = Content(first, next);
      std::vector<Way> played;
      if (const auto known = known_.find(content); known != known_.end()) {
        played = Search(ways, first, next, &known->second);
      }
      if (played.empty()) {
        const std::vector<Way> ahead = Search(ways, first, next < notes_.size() ? BarEnd(next) : next, nullptr);
        std::vector<int> tracks(ahead[0].tracks.begin(), ahead[0].tracks.begin() + (next - first));
        played = Search(ways, first, next, &tracks);
        known_.emplace(content, tracks);
      }
      for (size_t i = first; i < next; ++i) SetTracks(notes_[i], played[0].tracks[i - first]);
      ways = std::move(played);
      for (Way& way : ways) way.tracks.clear();
      first = next;
    }
    std::erase_if(notes_, [](const ChartNote& note) { return note.tracks.empty(); });
  }

 private:
  size_t BarEnd(size_t first) const {
    size_t end = first;
    while (end < notes_.size() && score_.BarOf(notes_[end].tick) == score_.BarOf(notes_[first].tick)) ++end;
    return end;
  }

  // What makes two bars alike, also an octave apart.
  std::string Content(size_t first, size_t end) const {
    const int octave = notes_[first].pitch / 12 * 12;
    std::string text;
    for (size_t i = first; i < end; ++i) {
      const ChartNote& note = notes_[i];
      text += std::to_string(score_.InBar(note.tick)) + ' ' + std::to_string(note.pitch - octave) + ' ' +
              std::to_string(note.type) + std::to_string(note.steps.size()) + (note.melody ? "m " : "l ");
    }
    return text;
  }

  static void Path(const ChartNote& note, int track, int* tracks) {
    tracks[0] = track;
    for (size_t i = 1; i < note.steps.size(); ++i) tracks[i] = tracks[i - 1] + note.steps[i - 1].direction;
  }

  static void SetTracks(ChartNote& note, int track) {
    note.tracks.clear();
    if (track == kDropped) return;
    note.tracks.resize(std::max<size_t>(1, note.steps.size()));
    Path(note, track, note.tracks.data());
  }

  std::vector<Way> Search(const std::vector<Way>& from, size_t first, size_t end, const std::vector<int>* fixed) const;
  void Extend(const Way& way, size_t index, int track, std::vector<Way>& into) const;
  double Cost(const Way& way, size_t index, const int* tracks) const;
  double Contour(const Place& last, const ChartNote& note, int track) const;
  double Home(size_t index, int track) const;

  const Score& score_;
  const Rules& rules_;
  std::vector<ChartNote>& notes_;
  std::map<std::string, std::vector<int>> known_;
};

std::vector<Way> Layer::Search(const std::vector<Way>& from, size_t first, size_t end,
                               const std::vector<int>* fixed) const {
  std::vector<Way> ways = from;
  for (size_t i = first; i < end && !ways.empty(); ++i) {
    std::vector<Way> next;
    for (const Way& way : ways) {
      for (int track = fixed ? (*fixed)[i - first] : 0; track < rules_.tracks; ++track) {
        if (track != kDropped) Extend(way, i, track, next);
        if (fixed) break;
      }
      if (fixed && (*fixed)[i - first] != kDropped) continue;
      next.push_back(way);
      next.back().tracks.push_back(kDropped);
      next.back().cost += notes_[i].melody ? 14 + notes_[i].weight : 7;
    }
    std::stable_sort(next.begin(), next.end(), [](const Way& a, const Way& b) { return a.cost < b.cost; });
    ways.clear();
    for (Way& way : next) {
      if (ways.size() == kWays) break;
      const auto alike = std::count_if(ways.begin(), ways.end(), [&](const Way& w) { return w.tracks == way.tracks; });
      if (alike < kHandsOfAWay) ways.push_back(std::move(way));
    }
  }
  return ways;
}

void Layer::Extend(const Way& way, size_t index, int track, std::vector<Way>& into) const {
  const ChartNote& note = notes_[index];
  int tracks[kMostTracks] = {};
  Path(note, track, tracks);
  const size_t count = std::max<size_t>(1, note.steps.size());
  for (size_t i = 0; i < count; ++i) {
    if (tracks[i] < 0 || tracks[i] >= rules_.tracks || note.ms < way.freeMs[tracks[i]]) return;
  }
  const double cost = Cost(way, index, tracks);
  for (int finger = 0; finger < way.hands.Count(); ++finger) {
    if (!way.hands.CanPlay(rules_, finger, note, tracks)) continue;
    Way& next = into.emplace_back(way);
    next.hands.Play(rules_, finger, note, tracks);
    for (size_t i = 0; i < count; ++i) {
      next.freeMs[tracks[i]] = std::max(note.ms + kSameTrackMs, note.endMs + kAfterHoldMs);
    }
    next.cost += cost;
    (note.melody ? next.melody : next.left) = {tracks[count - 1], note.pitch, note.ms, note.endMs};
    next.tracks.push_back(track);
  }
}

double Layer::Cost(const Way& way, size_t index, const int* tracks) const {
  const ChartNote& note = notes_[index];
  const Place& own = note.melody ? way.melody : way.left;
  const Place& other = note.melody ? way.left : way.melody;
  double cost = Contour(own, note, tracks[0]) + Home(index, tracks[0]);
  // Both hands at once, or one within the other's hold: the lower tone lies on the left.
  const bool meet = note.ms - other.ms < 700 || note.ms < other.endMs;
  if (meet && other.track >= 0 && (note.pitch > other.pitch) != (tracks[0] > other.track)) {
    cost += note.ms - other.ms < 5 ? 6 : 2.5;
  }
  return cost;
}

// The tracks rise where the line rises, further for a leap; a repeated tone repeats its track.
double Layer::Contour(const Place& last, const ChartNote& note, int track) const {
  if (last.track < 0) return 0;
  const double near = note.ms - last.ms < 1600 ? 1 : 0.4;
  const int interval = note.pitch - last.pitch, move = track - last.track;
  if (interval == 0) return near * 2 * std::abs(move);
  const int way = interval > 0 ? 1 : -1;
  if (move == 0) return near * 3;
  if (move * way < 0) return near * (score_.Weakness(note.tick) <= 2 ? 3.5 : 4.5);
  const int wanted = std::abs(interval) <= 4 ? 1 : std::abs(interval) <= 8 ? 2 : 3;
  return near * 0.7 * std::abs(std::abs(move) - wanted);
}

// Each tone has its home in the range of the bars around it, as on a keyboard.
double Layer::Home(size_t index, int track) const {
  const ChartNote& note = notes_[index];
  const int bar = score_.BarOf(note.tick);
  int low = note.pitch, high = note.pitch;
  bool twoHands = false;
  const auto look = [&](const ChartNote& other) {
    const int away = score_.BarOf(other.tick) - bar;
    if (std::abs(away) > 1) return false;
    if (other.melody != note.melody) {
      twoHands = twoHands || away == 0;
    } else {
      low = std::min(low, other.pitch);
      high = std::max(high, other.pitch);
    }
    return true;
  };
  for (size_t i = index; i < notes_.size() && look(notes_[i]);) ++i;
  for (size_t i = index; i > 0 && look(notes_[i - 1]);) --i;
  const double share = high - low < 5 ? 0.5 : static_cast<double>(note.pitch - low) / (high - low);
  const int last = rules_.tracks - 1;
  const double from = twoHands && note.melody ? 1 : 0;
  const double to = twoHands && !note.melody ? 1 : last;
  const double away = track - (from + share * (to - from));
  return 0.35 * away * away;
}

}  // namespace

void LayTracks(const Score& score, const Rules& rules, std::vector<ChartNote>& notes) {
  Layer(score, rules, notes).Lay();
}

}  // namespace pack
