#include <algorithm>
#include <array>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <string>

#include "pack/songs/chart.h"
#include "pack/songs/hands.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr int kMostTracks = 5;
constexpr int kDropped = -1;
constexpr size_t kWays = 160;    // kept in mind at once
constexpr int kHandsOfAWay = 3;  // the same tracks by other fingers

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
  std::array<Place, 4> melody;             // the newest first
  Place left;
  double cost = 0;
  int step = -1;        // of the search: the latest note's
  int track = 0;        // … and its first track, or kDropped
  size_t tracksId = 0;  // tells ways of other tracks apart
};

// What a search came to: all ways that are left, and the tracks of the best.
struct Found {
  std::vector<Way> ways;
  std::vector<int> tracks;  // of each note: the first track, or kDropped
};

// Lays the notes of a level on its tracks, bar by bar: the line's contour under the fingers, the same bar
// always on the same tracks, and nothing that the hands can't do.
class Layer {
 public:
  Layer(const Score& score, const Rules& rules, std::vector<ChartNote>& notes)
      : score_(score), rules_(rules), notes_(notes), remembered_(notes.size(), kDropped) {}

  void Lay() {
    Way start{Hands(rules_), {}, {}, {}};
    start.freeMs.fill(-1e9);
    Found found{{start}, {}};
    for (size_t first = 0; first < notes_.size();) {
      const size_t next = BarEnd(first);
      Remember(first, next);
      if (next < notes_.size()) Remember(next, BarEnd(next));
      const std::string content = Content(first, next);
      Found played;
      if (const auto known = known_.find(content); known != known_.end()) {
        played = Search(found.ways, first, next, &known->second);
      }
      if (played.ways.empty()) {
        std::vector<int> tracks = Search(found.ways, first, BarEnd(next), nullptr).tracks;
        tracks.resize(next - first);
        played = Search(found.ways, first, next, &tracks);
        known_.emplace(content, tracks);
      }
      for (size_t i = first; i < next; ++i) SetTracks(notes_[i], played.tracks[i - first]);
      Keep(first, next);
      found = std::move(played);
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

  std::string Tune(size_t first, size_t end) const {
    std::string text;
    for (size_t i = first; i < end; ++i) {
      if (!notes_[i].melody) continue;
      text += std::to_string(score_.InBar(notes_[i].tick)) + ' ' + std::to_string(notes_[i].pitch % 12) + ' ';
    }
    return text;
  }
  // Where the melody of a bar lay before, it wants to lie again, whatever the left hand does.
  void Keep(size_t first, size_t end) {
    std::vector<int>& tracks = tunes_[Tune(first, end)];
    if (!tracks.empty()) return;
    for (size_t i = first; i < end; ++i) {
      if (notes_[i].melody) tracks.push_back(notes_[i].tracks.empty() ? kDropped : notes_[i].tracks[0]);
    }
  }
  void Remember(size_t first, size_t end) {
    const auto tune = tunes_.find(Tune(first, end));
    if (tune == tunes_.end()) return;
    auto track = tune->second.begin();
    for (size_t i = first; i < end; ++i) {
      if (notes_[i].melody) remembered_[i] = *track++;
    }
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

  Found Search(std::vector<Way> ways, size_t first, size_t end, const std::vector<int>* fixed) const;
  std::vector<Way> Best(const std::vector<Way>& ways) const;
  void Extend(const Way& way, size_t index, int track, double home, std::vector<Way>& into) const;
  double Cost(const Way& way, size_t index, const int* tracks) const;
  double Contour(const Place& last, const ChartNote& note, int track) const;
  double Home(size_t index, int track) const;

  const Score& score_;
  const Rules& rules_;
  std::vector<ChartNote>& notes_;
  std::map<std::string, std::vector<int>> known_, tunes_;
  std::vector<int> remembered_;  // by note, or kDropped
};

// Follows the cheapest ways note by note; fixed: the tracks are given, only hands are sought.
Found Layer::Search(std::vector<Way> ways, size_t first, size_t end, const std::vector<int>* fixed) const {
  std::vector<std::pair<int, int>> steps;  // the step before, the track
  for (Way& way : ways) way.step = -1;
  for (size_t i = first; i < end && !ways.empty(); ++i) {
    std::vector<Way> next;
    for (int track = kDropped; track < rules_.tracks; ++track) {
      if (fixed && (*fixed)[i - first] != track) continue;
      const double home = track == kDropped ? 0 : Home(i, track);
      for (const Way& way : ways) {
        if (track != kDropped) {
          Extend(way, i, track, home, next);
          continue;
        }
        next.push_back(way);
        next.back().track = kDropped;
        next.back().cost += notes_[i].melody ? 14 + notes_[i].weight : 7;
      }
    }
    ways = Best(next);
    for (Way& way : ways) {
      steps.emplace_back(way.step, way.track);
      way.step = static_cast<int>(steps.size()) - 1;
    }
  }
  Found found{std::move(ways), std::vector<int>(end - first)};
  int step = found.ways.empty() ? -1 : found.ways[0].step;
  for (size_t i = end; step >= 0; step = steps[step].first) found.tracks[--i - first] = steps[step].second;
  return found;
}

std::vector<Way> Layer::Best(const std::vector<Way>& ways) const {
  std::vector<int> order(ways.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(), [&](int a, int b) { return ways[a].cost < ways[b].cost; });
  std::vector<Way> best;
  std::map<size_t, int> alike;
  for (size_t i = 0; i < order.size() && best.size() < kWays; ++i) {
    const size_t id = ways[order[i]].tracksId * 31 + ways[order[i]].track + 2;
    if (++alike[id] > kHandsOfAWay) continue;
    best.push_back(ways[order[i]]);
    best.back().tracksId = id;
  }
  return best;
}

void Layer::Extend(const Way& way, size_t index, int track, double home, std::vector<Way>& into) const {
  const ChartNote& note = notes_[index];
  int tracks[kMostTracks] = {};
  Path(note, track, tracks);
  const size_t count = std::max<size_t>(1, note.steps.size());
  for (size_t i = 0; i < count; ++i) {
    if (tracks[i] < 0 || tracks[i] >= rules_.tracks || note.ms < way.freeMs[tracks[i]]) return;
  }
  const double cost = home + Cost(way, index, tracks);
  for (int finger = 0; finger < way.hands.Count(); ++finger) {
    if (!way.hands.CanPlay(rules_, finger, note, tracks)) continue;
    Way& next = into.emplace_back(way);
    next.hands.Play(rules_, finger, note, tracks);
    for (size_t i = 0; i < count; ++i) next.freeMs[tracks[i]] = FreeAfter(rules_, note);
    next.cost += cost;
    if (note.melody) std::shift_right(next.melody.begin(), next.melody.end(), 1);
    (note.melody ? next.melody[0] : next.left) = {tracks[count - 1], note.pitch, note.ms, note.endMs};
    next.track = track;
  }
}

double Layer::Cost(const Way& way, size_t index, const int* tracks) const {
  const ChartNote& note = notes_[index];
  const Place& own = note.melody ? way.melody[0] : way.left;
  const Place& other = note.melody ? way.left : way.melody[0];
  double cost = Contour(own, note, tracks[0]);
  // Figures that swing between tones swing between tracks.
  for (size_t i = 1; note.melody && i < way.melody.size(); ++i) {
    if (way.melody[i].pitch != note.pitch || note.ms - way.melody[i].ms > 1700) continue;
    cost += std::min(3.0, 1.5 * std::abs(way.melody[i].track - tracks[0]));
    break;
  }
  // Both hands at once, or one within the other's hold: the lower tone lies on the left.
  const bool meet = note.ms - other.ms < 700 || note.ms < other.endMs;
  if (meet && other.track >= 0 && (note.pitch > other.pitch) != (tracks[0] > other.track)) {
    cost += note.ms - other.ms < 5 ? 6 : 2.5;
  }
  if (remembered_[index] != kDropped && remembered_[index] != tracks[0]) cost += 2;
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
