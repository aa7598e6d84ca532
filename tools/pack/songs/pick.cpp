#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <string>

#include "pack/songs/chart.h"
#include "pack/songs/melody.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

// A finger may leave a little before a hold's end: its last check comes well before.
int KindLength(double ms) {
  const int length = static_cast<int>(ms);
  return length % kCheckMs < 120 ? length / kCheckMs * kCheckMs - 10 : length;
}

ChartNote Ask(const MelodyNote& from) {
  return {from.note, from.tick, from.pitch, from.ms, from.ms, from.weight, true, kTap, {}, {}};
}

int Direction(int from, int to) {
  return to > from ? 1 : to < from ? -1 : 0;
}

// Places for the left hand.
struct Layer {
  bool together;  // with a note of the melody, or between them
  int weakness;
};

// Picks the notes of one level.
class Picker {
 public:
  Picker(const Score& score, int difficulty)
      : score_(score), rules_(RulesOf(difficulty)), difficulty_(difficulty), melody_(Melody(score)) {
    std::vector<int> ticks;
    for (const MelodyNote& note : melody_) ticks.push_back(note.ticks);
    std::nth_element(ticks.begin(), ticks.begin() + ticks.size() / 2, ticks.end());
    usualTicks_ = ticks[ticks.size() / 2];
  }

  std::vector<ChartNote> Pick() {
    FindRuns();
    SortBars();
    for (double least = rules_.weakest; least < 12; least += 0.25) {
      std::fill(least_.begin(), least_.end(), least);
      Choose();
      if (Density() <= rules_.melody) break;
    }
    ThickenThinBars();
    AddLeftHand();
    return picked_;
  }

 private:
  double Density() const { return Chart{difficulty_, picked_}.Density(); }
  double Until(size_t i) const { return i + 1 < melody_.size() ? melody_[i + 1].ms : melody_[i].endMs; }
  double Progress(int tick) const { return static_cast<double>(tick) / melody_.back().tick; }
  // The learning song shows one kind of note after the other.
  bool MayHold(int tick) const { return difficulty_ > 0 || Progress(tick) > 0.34; }
  bool MaySlide(int tick) const { return difficulty_ > 0 || Progress(tick) > 0.64; }

  void FindRuns();
  size_t EndOfRun(size_t first) const;
  void OfferSlides(size_t first, size_t last);
  ChartNote RunFrom(size_t first, size_t last) const;
  void SortBars();
  void Choose();
  void ThickenThinBars();
  std::vector<double> DensityOfSorts() const;
  std::vector<double> Familiarity() const;
  void SetHolds();
  void JoinSighs();
  void AddLeftHand();
  void AddLayer(const Layer& layer, int sort);
  bool Add(int note, bool together);

  const Score& score_;
  const Rules& rules_;
  int difficulty_;
  std::vector<MelodyNote> melody_;
  int usualTicks_ = 0;              // the tune's middling note length
  std::vector<ChartNote> offered_;  // taps and runs to choose from
  std::vector<ChartNote> picked_;
  std::vector<int> sortOfBar_;  // bars of the same melody are of one sort and get the same notes
  std::vector<double> least_;   // by sort: lighter notes are left to the accompaniment
};

// Runs too fast to tap become slides; the rest is offered as taps.
void Picker::FindRuns() {
  for (size_t i = 0; i < melody_.size();) {
    const size_t last = EndOfRun(i);
    if (last >= i + 3 && MaySlide(melody_[i].tick)) {
      OfferSlides(i, last);
      i = last + 1;
    } else {
      offered_.push_back(Ask(melody_[i++]));
    }
  }
}

size_t Picker::EndOfRun(size_t first) const {
  size_t last = first;
  const int way = first + 1 < melody_.size() ? Direction(melody_[first].pitch, melody_[first + 1].pitch) : 0;
  while (way != 0 && last + 1 < melody_.size() &&
         melody_[last + 1].ms - melody_[last].ms < rules_.runSpacing &&
         Direction(melody_[last].pitch, melody_[last + 1].pitch) == way) {
    ++last;
  }
  return last;
}

// Long runs are parted where a strong beat falls, with time to lift the finger.
void Picker::OfferSlides(size_t first, size_t last) {
  const double longest = rules_.slideStep * 1.7 * (rules_.tracks - 1);
  while (first < last) {
    const bool hurried = !offered_.empty() && offered_.back().type == kSlide &&
                         melody_[first].ms < offered_.back().endMs + rules_.liftGap + rules_.reach;
    if (hurried || (last < first + 3 && !offered_.empty() && offered_.back().type == kSlide)) {
      ++first;
      continue;
    }
    size_t end = last;
    while (melody_[end].ms - melody_[first].ms > longest) --end;
    while (end < last && end > first + 3 && score_.Weakness(melody_[end].tick) > 2) --end;
    if (end < first + 2 || melody_[end].ms - melody_[first].ms < rules_.slideStep) break;
    offered_.push_back(RunFrom(first, end));
    first = end + 1;
  }
  for (; first <= last; ++first) offered_.push_back(Ask(melody_[first]));
}

// A run becomes a slide that turns to the next track where a note of the run sounds.
ChartNote Picker::RunFrom(size_t first, size_t last) const {
  ChartNote slide = Ask(melody_[first]);
  slide.type = kSlide;
  slide.weight = 20;
  const double start = slide.ms, length = melody_[last].ms - start;
  const int most = std::min<int>(rules_.tracks - 1, last - first);
  const int moves = std::clamp(static_cast<int>(length / rules_.slideStep), 1, most);
  const int way = Direction(melody_[first].pitch, melody_[last].pitch);
  double from = start;
  for (int move = 1; move <= moves; ++move) {
    const double wanted = start + length * move / moves;
    size_t turn = last;
    while (turn > first && std::abs(melody_[turn - 1].ms - wanted) < std::abs(melody_[turn].ms - wanted))
      --turn;
    if (melody_[turn].ms <= from) continue;
    slide.steps.push_back({static_cast<int>(std::lround(melody_[turn].ms) - std::lround(from)), way});
    from = melody_[turn].ms;
  }
  slide.steps.push_back({0, 0});
  slide.endMs = melody_[last].ms;
  return slide;
}

void Picker::SortBars() {
  std::map<std::string, int> sorts;
  std::vector<std::string> contents(score_.BarOf(score_.Notes().back().tick) + 1);
  for (const MelodyNote& note : melody_) {
    std::string& content = contents[score_.BarOf(note.tick)];
    content += std::to_string(score_.InBar(note.tick)) + ' ' + std::to_string(note.pitch % 12) + ' ';
  }
  for (const std::string& content : contents) {
    sortOfBar_.push_back(sorts.emplace(content, static_cast<int>(sorts.size())).first->second);
  }
  least_.resize(sorts.size());
}

// The heaviest selection in which every note leaves time for the next.
void Picker::Choose() {
  const size_t count = offered_.size();
  std::vector<double> best(count + 1, 0);
  std::vector<size_t> before(count, 0);
  for (size_t i = 0; i < count; ++i) {
    size_t free = i;
    while (free > 0 && offered_[free - 1].endMs + rules_.minGap > offered_[i].ms + 1) --free;
    before[i] = free;
    const double gain = offered_[i].weight - least_[sortOfBar_[score_.BarOf(offered_[i].tick)]];
    best[i + 1] = std::max(best[i], best[free] + gain);
  }
  picked_.clear();
  for (size_t i = count; i > 0;) {
    if (best[i] == best[i - 1]) {
      --i;
    } else {
      picked_.push_back(offered_[i - 1]);
      i = before[i - 1];
    }
  }
  std::reverse(picked_.begin(), picked_.end());
  SetHolds();
  JoinSighs();
}

std::vector<double> Picker::DensityOfSorts() const {
  std::vector<double> notes(least_.size(), 0), ms(least_.size(), 0);
  for (size_t bar = 0; bar < sortOfBar_.size(); ++bar) {
    const int start = std::max(0, score_.BarStart(bar));
    ms[sortOfBar_[bar]] += score_.MsAt(score_.BarStart(bar + 1)) - score_.MsAt(start);
  }
  for (const ChartNote& note : picked_) ++notes[sortOfBar_[score_.BarOf(note.tick)]];
  for (size_t sort = 0; sort < notes.size(); ++sort) notes[sort] *= 1000 / ms[sort];
  return notes;
}

// What comes back again and again is what people know of a piece: it gets its notes first.
std::vector<double> Picker::Familiarity() const {
  std::vector<double> times(least_.size(), 1);
  for (const int sort : sortOfBar_) times[sort] += 0.15;
  return times;
}

// Brings notes back where the level is thinner than it may be.
void Picker::ThickenThinBars() {
  const std::vector<double> familiar = Familiarity();
  std::vector<bool> done(least_.size(), false);
  while (true) {
    const std::vector<double> density = DensityOfSorts();
    int thinnest = -1;
    for (size_t sort = 0; sort < density.size(); ++sort) {
      if (done[sort]) continue;
      if (thinnest < 0 || density[sort] * familiar[thinnest] < density[thinnest] * familiar[sort])
        thinnest = sort;
    }
    if (thinnest < 0) return;
    const double least = least_[thinnest];
    const std::vector<ChartNote> before = picked_;
    least_[thinnest] = least - 0.5;
    Choose();
    const bool tooDense = Density() > rules_.melody || DensityOfSorts()[thinnest] > 1.7 * rules_.density;
    if (least_[thinnest] >= rules_.weakest && !tooDense) continue;
    least_[thinnest] = least;
    picked_ = before;
    done[thinnest] = true;
  }
}

void Picker::SetHolds() {
  for (size_t i = 0; i < picked_.size(); ++i) {
    ChartNote& note = picked_[i];
    const ScoreNote& tone = score_.Notes()[note.note];
    const bool closing = i + 1 == picked_.size();
    const double next = closing ? note.ms + kClosingMs : picked_[i + 1].ms - rules_.liftGap;
    const int length = KindLength(std::min(tone.endMs, next) - note.ms);
    const bool isLong = tone.ticks >= std::min(1.9 * score_.BeatTicks(), 2.9 * usualTicks_);
    if (note.type != kTap || !isLong || tone.endMs - tone.ms < 850 || length < 600 || !MayHold(note.tick))
      continue;
    note.type = kHold;
    note.endMs = note.ms + length;
  }
}

// A legato step into the long note that ends a phrase is played as one gesture; the piece's last tone is
// struck.
void Picker::JoinSighs() {
  for (size_t i = 0; i + 2 < picked_.size(); ++i) {
    ChartNote& step = picked_[i];
    const ChartNote& rest = picked_[i + 1];
    const int interval = rest.pitch - step.pitch;
    const double length = rest.ms - step.ms;
    const bool legato = std::abs(score_.Notes()[step.note].endMs - rest.ms) < 60 &&
                        score_.Weakness(rest.tick) <= score_.Weakness(step.tick);
    if (step.type != kTap || rest.type != kHold || interval == 0 || std::abs(interval) > 4 ||
        length < std::max(400.0, rules_.slideStep) || !MaySlide(step.tick) || (difficulty_ > 0 && !legato)) {
      continue;
    }
    const int total = KindLength(rest.endMs - step.ms);
    step.type = kSlide;
    step.steps = {{static_cast<int>(std::lround(length)), Direction(0, interval)},
                  {total - static_cast<int>(std::lround(length)), 0}};
    step.endMs = step.ms + total;
    picked_.erase(picked_.begin() + i + 1);
  }
}

// Adds the left hand and chords, strong beats and thin bars first, as far as the level's density goes.
void Picker::AddLeftHand() {
  static const std::vector<Layer> kNormal = {{false, 0}, {false, 1}, {false, 2}, {true, 0}, {false, 3}};
  static const std::vector<Layer> kHard = {{false, 1}, {true, 0},  {false, 2}, {false, 3},
                                           {true, 1},  {false, 4}, {true, 2}};
  if (difficulty_ < 2) return;
  // A calm piece stays calm.
  const double pace = 1000 * melody_.size() / (melody_.back().endMs - melody_.front().ms);
  const double most = std::min(rules_.density, 0.375 * rules_.density + pace);
  for (const Layer& layer : difficulty_ == 2 ? kNormal : kHard) {
    const std::vector<double> density = DensityOfSorts();
    std::vector<int> sorts(density.size());
    std::iota(sorts.begin(), sorts.end(), 0);
    std::stable_sort(sorts.begin(), sorts.end(), [&](int a, int b) { return density[a] < density[b]; });
    for (const int sort : sorts) {
      const std::vector<ChartNote> before = picked_;
      AddLayer(layer, sort);
      if (Density() <= most) continue;
      picked_ = before;
      return;
    }
  }
}

void Picker::AddLayer(const Layer& layer, int sort) {
  const auto& notes = score_.Notes();
  int last = -1;
  for (size_t i = 0; i < notes.size(); ++i) {
    if (notes[i].voice == 0 || notes[i].tick == last || sortOfBar_[score_.BarOf(notes[i].tick)] != sort)
      continue;
    if (score_.Weakness(notes[i].tick) <= layer.weakness && Add(i, layer.together)) last = notes[i].tick;
  }
}

bool Picker::Add(int index, bool together) {
  const ScoreNote& tone = score_.Notes()[index];
  const auto at = std::lower_bound(picked_.begin(), picked_.end(), tone.ms - 1,
                                   [](const ChartNote& note, double ms) { return note.ms < ms; });
  const bool meets = at != picked_.end() && at->tick == tone.tick;
  if (meets != together) return false;
  if (meets && (!at->melody || at->note == index || at->type == kSlide ||
                (at + 1 != picked_.end() && at[1].tick == tone.tick)))
    return false;
  const auto after = meets ? at + 1 : at;
  if (after != picked_.end() && after->ms - tone.ms < rules_.fillGap) return false;
  if (at != picked_.begin()) {
    const ChartNote& previous = *(at - 1);
    if (tone.ms - previous.ms < rules_.fillGap) return false;
    if (rules_.fingers == 2 && previous.type == kSlide && previous.endMs + rules_.liftGap > tone.ms)
      return false;
  }
  ChartNote note{index, tone.tick, tone.pitch, tone.ms, tone.ms, 1, false, kTap, {}, {}};
  picked_.insert(at, note);
  return true;
}

}  // namespace

std::vector<ChartNote> PickNotes(const Score& score, int difficulty) {
  return Picker(score, difficulty).Pick();
}

}  // namespace pack
