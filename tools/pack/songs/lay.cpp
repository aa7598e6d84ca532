#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <map>
#include <numeric>

#include "pack/songs/chart.h"
#include "pack/songs/habits.h"
#include "pack/songs/hands.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr int kMostTracks = 5;
constexpr int kDropped = -1;
constexpr size_t kWays = 120;    // kept in mind at once
constexpr int kHandsOfAWay = 3;  // the same latest tracks by other fingers

// Where the melody (or the left hand) was last, so that tracks can follow its contour.
struct Place {
  int track = -1;
  int pitch = 0;
  int voice = 0;
  double ms = -1e9;
  double endMs = -1e9;
};

// One way to have played the notes so far.
struct Way {
  Hands hands;
  std::array<double, kMostTracks> freeMs;  // a track takes no new note before
  std::array<Place, 4> melody;             // the newest first
  Place left;
  int inARow = 0;  // different tones of the melody on its latest track
  double cost = 0;
  int step = -1;        // of the search: the latest note's
  uint32_t latest = 0;  // tracks of the last few notes: tells ways apart that go on differently
};

// A way's next note.
struct Turn {
  int way;
  int track;  // the first one, or kDropped
  int finger;
  uint32_t latest;
  double cost;
};

// Lays notes on the tracks of a level: the line's contour under the fingers, what sounds alike always on the
// same tracks, and nothing that the hands can't do.
class Layer {
 public:
  Layer(const Score& score, const Rules& rules, const std::vector<ChartNote>& notes)
      : score_(score), rules_(rules), notes_(notes), habits_(score, notes), wishes_(notes.size()) {}

  // Where notes want to lie that were laid before.
  void Wish(size_t note, int track, double cost) {
    for (int other = 0; other < rules_.tracks; ++other)
      if (other != track) wishes_[note][other] += cost;
  }

  // The first track of each note, or kDropped. Laid several times: first as each note likes it, then more and
  // more as others of its kind lie.
  std::vector<int> Lay() {
    std::vector<int> tracks;
    for (const double firmness : {0.0, 1.0, 2.0, 4.0, 8.0}) {
      SetHomes(firmness);
      tracks = Search();
      habits_.Learn(tracks);
      Count(tracks);
    }
    return tracks;
  }

  static void Path(const ChartNote& note, int track, int* tracks) {
    tracks[0] = track;
    for (size_t i = 1; i < note.steps.size(); ++i) tracks[i] = tracks[i - 1] + note.steps[i - 1].direction;
  }

 private:
  using Costs = std::array<double, kMostTracks>;

  std::vector<int> Search() const;
  void Offer(const Way& way, int number, size_t index, std::vector<Turn>& turns) const;
  static void KeepBest(std::vector<Turn>& turns);
  Way Take(const Way& way, size_t index, const Turn& turn) const;
  double Cost(const Way& way, size_t index, int track) const;
  double Contour(const Place& last, const ChartNote& note, int track) const;
  double Home(size_t index, int track) const;
  void SetHomes(double firmness);
  void Count(const std::vector<int>& tracks);

  const Score& score_;
  const Rules& rules_;
  const std::vector<ChartNote>& notes_;
  Habits habits_;
  std::vector<Costs> wishes_ = {}, homes_ = {};  // by note and track
  Costs crowds_ = {};                            // by track: no part of the field stays empty
};

// Follows the cheapest ways note by note.
std::vector<int> Layer::Search() const {
  std::vector<std::pair<int, int>> steps;  // the step before, the track
  Way start{Hands(rules_), {}, {}, {}};
  start.freeMs.fill(-1e9);
  std::vector<Way> ways = {start}, next;
  std::vector<Turn> turns;
  for (size_t i = 0; i < notes_.size(); ++i) {
    turns.clear();
    for (size_t way = 0; way < ways.size(); ++way) Offer(ways[way], static_cast<int>(way), i, turns);
    KeepBest(turns);
    next.clear();
    for (const Turn& turn : turns) {
      steps.emplace_back(ways[turn.way].step, turn.track);
      next.push_back(Take(ways[turn.way], i, turn));
      next.back().step = static_cast<int>(steps.size()) - 1;
    }
    std::swap(ways, next);
  }
  std::vector<int> tracks(notes_.size());
  int step = ways[0].step;
  for (size_t i = notes_.size(); i > 0; step = steps[step].first) tracks[--i] = steps[step].second;
  return tracks;
}

// All that can be done with a note after this way.
void Layer::Offer(const Way& way, int number, size_t index, std::vector<Turn>& turns) const {
  const ChartNote& note = notes_[index];
  const auto latest = [&](int track) { return (way.latest << 3 | (track + 1)) & 0x7fff; };
  turns.push_back({number, kDropped, 0, latest(kDropped), way.cost + (note.melody ? 14 + note.weight : 7)});
  for (int track = 0; track < rules_.tracks; ++track) {
    int tracks[kMostTracks] = {};
    Path(note, track, tracks);
    const size_t count = std::max<size_t>(1, note.steps.size());
    const bool fits = std::all_of(tracks, tracks + count, [&](int at) {
      return at >= 0 && at < rules_.tracks && note.ms >= way.freeMs[at];
    });
    if (!fits) continue;
    const double cost = way.cost + homes_[index][track] + Cost(way, index, track);
    for (int finger = 0; finger < way.hands.Count(); ++finger) {
      if (way.hands.CanPlay(rules_, finger, note, tracks))
        turns.push_back({number, track, finger, latest(track), cost});
    }
  }
}

// The cheapest, and few of those that will go on alike.
void Layer::KeepBest(std::vector<Turn>& turns) {
  std::stable_sort(turns.begin(), turns.end(), [](const Turn& a, const Turn& b) { return a.cost < b.cost; });
  std::array<uint8_t, 0x8000> alike{};
  size_t kept = 0;
  for (size_t i = 0; i < turns.size() && kept < kWays; ++i) {
    if (alike[turns[i].latest]++ < kHandsOfAWay) turns[kept++] = turns[i];
  }
  turns.resize(kept);
}

Way Layer::Take(const Way& way, size_t index, const Turn& turn) const {
  Way next = way;
  next.cost = turn.cost;
  next.latest = turn.latest;
  if (turn.track == kDropped) return next;
  const ChartNote& note = notes_[index];
  int tracks[kMostTracks] = {};
  Path(note, turn.track, tracks);
  const size_t count = std::max<size_t>(1, note.steps.size());
  next.hands.Play(rules_, turn.finger, note, tracks);
  for (size_t i = 0; i < count; ++i) next.freeMs[tracks[i]] = FreeAfter(rules_, note);
  if (note.melody) {
    const Place& last = way.melody[0];
    next.inARow = last.track == turn.track ? way.inARow + (last.pitch != note.pitch) : 1;
    std::shift_right(next.melody.begin(), next.melody.end(), 1);
  }
  (note.melody ? next.melody[0] : next.left) = {tracks[count - 1], note.pitch, note.voice, note.ms,
                                                note.endMs};
  return next;
}

double Layer::Cost(const Way& way, size_t index, int track) const {
  const ChartNote& note = notes_[index];
  const Place& own = note.melody ? way.melody[0] : way.left;
  const Place& other = note.melody ? way.left : way.melody[0];
  double cost = (note.melody ? 1.3 : 0.4) * Contour(own, note, track);
  if (note.melody && own.track == track && own.pitch != note.pitch) {
    static constexpr double kInARow[] = {0, 0, 3, 8, 40};
    cost += kInARow[std::min(way.inARow, 4)];
  }
  // Figures that swing between tones swing between tracks.
  for (size_t i = 1; note.melody && i < way.melody.size(); ++i) {
    if (way.melody[i].pitch != note.pitch || note.ms - way.melody[i].ms > 1700) continue;
    cost += std::min(3.0, 1.5 * std::abs(way.melody[i].track - track));
    break;
  }
  // Both hands at once, or one within the other's hold: the lower tone lies on the left.
  const bool meet = note.ms - other.ms < 700 || note.ms < other.endMs;
  if (meet && other.track >= 0 && (note.pitch > other.pitch) != (track > other.track)) {
    cost += note.ms - other.ms < 5 || note.ms < other.endMs ? 9 : 5;
  }
  return cost;
}

// The tracks rise where the line rises, further for a leap; a repeated tone repeats its track.
double Layer::Contour(const Place& last, const ChartNote& note, int track) const {
  if (last.track < 0 || last.voice != note.voice) return 0;
  const double near = note.ms - last.endMs < 1600 ? 1 : 0.4;
  const int interval = note.pitch - last.pitch, move = track - last.track;
  if (interval == 0) return near * 2 * std::abs(move);
  const int way = interval > 0 ? 1 : -1;
  if (move == 0) return near * 3;
  if (move * way < 0) return near * (score_.Weakness(note.tick) <= 2 ? 6 : 7);
  const int wanted = std::abs(interval) <= 4 ? 1 : std::abs(interval) <= 8 ? 2 : 3;
  return near * (std::abs(move) < wanted ? 1.1 : 0.7) * std::abs(std::abs(move) - wanted);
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
    } else if (other.voice == note.voice) {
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

void Layer::SetHomes(double firmness) {
  homes_ = wishes_;
  for (size_t i = 0; i < notes_.size(); ++i) {
    for (int track = 0; track < rules_.tracks; ++track) {
      homes_[i][track] += Home(i, track) + crowds_[track];
      for (const int usual : habits_.Of(i)) homes_[i][track] += usual == track ? 0 : firmness;
    }
  }
}

void Layer::Count(const std::vector<int>& tracks) {
  for (int track = 0; track < rules_.tracks; ++track) {
    const double share = static_cast<double>(std::count(tracks.begin(), tracks.end(), track)) / tracks.size();
    crowds_[track] += share * rules_.tracks - 1;
  }
}

}  // namespace

// The melody first; the left hand takes what is left.
void LayTracks(const Score& score, const Rules& rules, std::vector<ChartNote>& notes) {
  std::vector<ChartNote> melody;
  std::vector<size_t> places;
  for (size_t i = 0; i < notes.size(); ++i) {
    if (!notes[i].melody) continue;
    melody.push_back(notes[i]);
    places.push_back(i);
  }
  std::vector<int> tracks = Layer(score, rules, melody).Lay();
  if (melody.size() < notes.size()) {
    Layer both(score, rules, notes);
    for (size_t i = 0; i < places.size(); ++i)
      if (tracks[i] != kDropped) both.Wish(places[i], tracks[i], 10);
    tracks = both.Lay();
  }
  for (size_t i = 0; i < notes.size(); ++i) {
    if (tracks[i] == kDropped) continue;
    notes[i].tracks.resize(std::max<size_t>(1, notes[i].steps.size()));
    Layer::Path(notes[i], tracks[i], notes[i].tracks.data());
  }
  std::erase_if(notes, [](const ChartNote& note) { return note.tracks.empty(); });
}

}  // namespace pack
