#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <map>
#include <numeric>
#include <set>
#include <string>

#include "pack/songs/chart.h"
#include "pack/songs/figures.h"
#include "pack/songs/melody.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

constexpr double kRunWeight = 9;

// A finger may leave a little before a hold's end: its last check comes well before.
int KindLength(double ms) {
  const int length = static_cast<int>(ms);
  return length % kCheckMs < 120 ? length / kCheckMs * kCheckMs - 10 : length;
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
  Picker(const Score& score, const Rules& rules)
      : score_(score), rules_(rules), melody_(Melody(score)), figures_(score, melody_) {
    std::vector<int> ticks;
    for (const MelodyNote& note : melody_) {
      ticks.push_back(note.ticks);
      melodyTicks_.insert(note.tick);
    }
    std::nth_element(ticks.begin(), ticks.begin() + ticks.size() / 2, ticks.end());
    usualTicks_ = ticks[ticks.size() / 2];
    melody_.back().weight += 20;  // a level ends with the piece
    least_.resize(figures_.Count());
  }

  std::vector<ChartNote> Pick() {
    OfferNotes();
    const double most = rules_.density * (rules_.leftHand ? 0.9 : 1);
    for (double least = 0; least < 12; least += 0.25) {
      std::fill(least_.begin(), least_.end(), least);
      Choose();
      if (Density() <= most) break;
    }
    ThickenThinFigures(most);
    SetHolds();
    JoinSighs();
    if (rules_.leftHand) AddLeftHand();
    return picked_;
  }

 private:
  double Density() const { return Chart{1, rules_, picked_}.Density(); }
  double Progress(int tick) const { return static_cast<double>(tick) / melody_.back().tick; }
  // The learning song shows one kind of note after the other.
  bool IsLearning() const { return rules_.density < 1; }
  bool MayHold(int tick) const { return rules_.holds && (!IsLearning() || Progress(tick) > 0.34); }
  bool MaySlide(int tick) const { return rules_.slides && (!IsLearning() || Progress(tick) > 0.64); }

  int TicksBetweenSlides() const {
    const double bars = 7000 / (score_.LastMs() - Score::kLeadMs) * score_.BarOf(melody_.back().tick);
    return score_.BarTicks() * std::max(2, static_cast<int>(bars));
  }
  ChartNote Ask(const MelodyNote& from) const {
    return {from.note, from.tick, from.pitch,  score_.Notes()[from.note].voice,
            from.ms,   from.ms,   from.weight, true,
            kTap,      {},        {}};
  }
  void OfferNotes();
  std::map<size_t, size_t> FindSlides() const;
  size_t EndOfRun(size_t first) const;
  size_t EndOfSlide(size_t first, size_t last) const;
  ChartNote RunFrom(size_t first, size_t last) const;
  void Choose();
  void LeaveOutHurriedSteps();
  void ThickenThinFigures(double most);
  std::vector<double> Fullness() const;
  void SetHolds();
  void JoinSighs();
  bool IsSigh(size_t index) const;
  void AddLeftHand();
  void AddLayer(const Layer& layer, int figure);
  bool Add(int note, bool together);

  const Score& score_;
  const Rules& rules_;
  std::vector<MelodyNote> melody_;
  Figures figures_;
  std::set<int> melodyTicks_;
  int usualTicks_ = 0;              // the tune's middling note length
  std::vector<ChartNote> offered_;  // taps and runs to choose from
  std::vector<ChartNote> picked_;
  std::vector<double> least_;  // by figure: lighter notes are left to the accompaniment
};

// Some runs too fast to tap become slides; the rest is offered as taps.
void Picker::OfferNotes() {
  const std::map<size_t, size_t> slides = FindSlides();
  for (size_t i = 0; i < melody_.size(); ++i) {
    if (const auto slide = slides.find(i); slide != slides.end()) {
      offered_.push_back(RunFrom(i, slide->second));
      i = slide->second;
    } else if (score_.Weakness(melody_[i].tick) <= rules_.finest || i + 1 == melody_.size()) {
      offered_.push_back(Ask(melody_[i]));
    }
  }
}

// First and last note of each. The same run is treated alike wherever it comes, and slides stay rare.
std::map<size_t, size_t> Picker::FindSlides() const {
  Rarities<std::string> rare(TicksBetweenSlides());
  std::map<std::string, std::map<size_t, size_t>> found;
  for (size_t i = 0; i < melody_.size(); ++i) {
    const size_t run = EndOfRun(i);
    const size_t last = run >= i + 3 && MaySlide(melody_[i].tick) ? EndOfSlide(i, run) : i;
    if (last == i) continue;
    std::string tune;
    for (size_t at = i; at <= last; ++at) tune += std::to_string(melody_[at].pitch % 12) + ' ';
    found[tune][i] = last;
    rare.Add(tune, melody_[i].tick);
    i = run;
  }
  std::map<size_t, size_t> slides;
  for (const std::string& tune : rare.Choose()) slides.merge(found[tune]);
  return slides;
}

size_t Picker::EndOfRun(size_t first) const {
  size_t last = first;
  const int way = first + 1 < melody_.size() ? Direction(melody_[first].pitch, melody_[first + 1].pitch) : 0;
  while (way != 0 && last + 1 < melody_.size() &&
         melody_[last + 1].ms - melody_[last].ms < 0.9 * rules_.minGap &&
         Direction(melody_[last].pitch, melody_[last + 1].pitch) == way) {
    ++last;
  }
  return last;
}

// A slide ends on a strong place, if the run has one; `first` when the run is too short for one.
size_t Picker::EndOfSlide(size_t first, size_t last) const {
  const double longest = rules_.slideStep * 1.7 * (rules_.tracks - 1);
  while (melody_[last].ms - melody_[first].ms > longest) --last;
  size_t end = last;
  while (end > first + 2 && score_.Weakness(melody_[end].tick) > 2) --end;
  if (score_.Weakness(melody_[end].tick) > 2) end = last;
  return end < first + 2 || melody_[end].ms - melody_[first].ms < rules_.slideStep ? first : end;
}

// A run becomes a slide that turns to the next track where a note of the run sounds.
ChartNote Picker::RunFrom(size_t first, size_t last) const {
  ChartNote slide = Ask(melody_[first]);
  slide.type = kSlide;
  slide.weight = std::max(slide.weight, kRunWeight);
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

// The heaviest selection in which every note leaves time for the next.
void Picker::Choose() {
  const size_t count = offered_.size();
  std::vector<double> best(count + 1, 0);
  std::vector<size_t> before(count, 0);
  for (size_t i = 0; i < count; ++i) {
    size_t free = i;
    while (free > 0 && offered_[free - 1].endMs + rules_.minGap > offered_[i].ms + 1) --free;
    before[i] = free;
    const double gain = offered_[i].weight - least_[figures_.At(offered_[i].tick)];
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
  if (rules_.fingers == 2) LeaveOutHurriedSteps();
}

// Two thumbs can't walk over three tracks so fast: the middle one of three steps in one direction is left to
// the accompaniment.
void Picker::LeaveOutHurriedSteps() {
  const double step = rules_.tapGap;
  for (size_t i = 1; i + 1 < picked_.size(); ++i) {
    const ChartNote &before = picked_[i - 1], &note = picked_[i], &after = picked_[i + 1];
    const int way = Direction(before.pitch, note.pitch);
    if (note.type != kTap || before.type != kTap || way == 0 || way != Direction(note.pitch, after.pitch))
      continue;
    if (note.ms - before.ms >= step || after.ms - note.ms >= step) continue;
    if (score_.Weakness(note.tick) > score_.Weakness(after.tick)) picked_.erase(picked_.begin() + i);
  }
}

// How much of what each figure calls for it has: fast and well-known ones call for more.
std::vector<double> Picker::Fullness() const {
  std::vector<double> notes(figures_.Count(), 0);
  for (const ChartNote& note : picked_) ++notes[figures_.At(note.tick)];
  for (size_t i = 0; i < notes.size(); ++i) notes[i] /= figures_.Call(i);
  return notes;
}

// Brings notes back where the level is thinner than it may be.
void Picker::ThickenThinFigures(double most) {
  std::vector<bool> done(least_.size(), false);
  while (true) {
    const std::vector<double> fullness = Fullness();
    int thinnest = -1;
    for (size_t i = 0; i < fullness.size(); ++i) {
      if (!done[i] && (thinnest < 0 || fullness[i] < fullness[thinnest])) thinnest = i;
    }
    if (thinnest < 0) return;
    const double least = least_[thinnest];
    const std::vector<ChartNote> before = picked_;
    least_[thinnest] = least - 0.5;
    Choose();
    if (least_[thinnest] >= 0 && Density() <= kMostOver * most) continue;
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

// A legato step into the long note that ends a phrase.
bool Picker::IsSigh(size_t i) const {
  const ChartNote &step = picked_[i], &rest = picked_[i + 1];
  const int interval = std::abs(rest.pitch - step.pitch);
  const bool legato = std::abs(score_.Notes()[step.note].endMs - rest.ms) < 60 &&
                      score_.Weakness(rest.tick) <= score_.Weakness(step.tick);
  return step.type == kTap && rest.type == kHold && interval > 0 && interval <= 4 &&
         rest.ms - step.ms >= std::max(400.0, rules_.slideStep) && MaySlide(step.tick) &&
         (IsLearning() || legato);
}

// Some of them are played as one gesture; the piece's last tone is struck.
void Picker::JoinSighs() {
  Rarities<std::pair<int, int>> rare(IsLearning() ? 1 : TicksBetweenSlides());
  const auto kind = [&](size_t i) {
    return std::pair(score_.InBar(picked_[i].tick), picked_[i + 1].pitch - picked_[i].pitch);
  };
  for (const ChartNote& note : picked_)
    if (note.type == kSlide) rare.Avoid(note.tick);
  for (size_t i = 0; i + 2 < picked_.size(); ++i)
    if (IsSigh(i)) rare.Add(kind(i), picked_[i].tick);
  const auto chosen = rare.Choose();
  for (size_t i = 0; i + 2 < picked_.size(); ++i) {
    if (!IsSigh(i) || !chosen.contains(kind(i))) continue;
    ChartNote& step = picked_[i];
    const ChartNote& rest = picked_[i + 1];
    const int length = static_cast<int>(std::lround(rest.ms - step.ms)),
              total = KindLength(rest.endMs - step.ms);
    step.type = kSlide;
    step.steps = {{length, Direction(step.pitch, rest.pitch)}, {total - length, 0}};
    step.endMs = step.ms + total;
    picked_.erase(picked_.begin() + i + 1);
  }
}

// Adds the left hand and chords, strong beats and thin figures first, as far as the level's density goes.
void Picker::AddLeftHand() {
  static const std::vector<Layer> kLayers = {{false, 0}, {false, 1}, {true, 0},  {false, 2}, {true, 1},
                                             {false, 3}, {true, 2},  {false, 4}, {true, 3}};
  for (const Layer& layer : kLayers) {
    if (layer.weakness > rules_.finest || (layer.together && !rules_.chords)) continue;
    const std::vector<double> fullness = Fullness();
    std::vector<int> figures(fullness.size());
    std::iota(figures.begin(), figures.end(), 0);
    std::stable_sort(figures.begin(), figures.end(), [&](int a, int b) { return fullness[a] < fullness[b]; });
    for (const int figure : figures) {
      const std::vector<ChartNote> before = picked_;
      AddLayer(layer, figure);
      if (Density() > kMostOver * rules_.density) picked_ = before;
    }
  }
}

void Picker::AddLayer(const Layer& layer, int figure) {
  const auto& notes = score_.Notes();
  int last = -1;
  for (size_t i = 0; i < notes.size(); ++i) {
    if (notes[i].voice == 0 || notes[i].tick == last || figures_.At(notes[i].tick) != figure) continue;
    if (score_.Weakness(notes[i].tick) <= layer.weakness && Add(i, layer.together)) last = notes[i].tick;
  }
}

bool Picker::Add(int index, bool together) {
  const ScoreNote& tone = score_.Notes()[index];
  const double fillGap = 1.5 * rules_.minGap;
  const auto at = std::lower_bound(picked_.begin(), picked_.end(), tone.ms - 1,
                                   [](const ChartNote& note, double ms) { return note.ms < ms; });
  const bool meets = at != picked_.end() && at->tick == tone.tick;
  if (meets != together || (!meets && melodyTicks_.contains(tone.tick))) return false;
  if (meets && (!at->melody || at->note == index || at->type == kSlide ||
                (at + 1 != picked_.end() && at[1].tick == tone.tick)))
    return false;
  const auto after = meets ? at + 1 : at;
  if (after != picked_.end() && after->ms - tone.ms < fillGap) return false;
  if (at != picked_.begin()) {
    const ChartNote& previous = *(at - 1);
    if (tone.ms - previous.ms < fillGap) return false;
    if (rules_.fingers == 2 && previous.type == kSlide && previous.endMs + rules_.liftGap > tone.ms)
      return false;
  }
  ChartNote note{index, tone.tick, tone.pitch, tone.voice, tone.ms, tone.ms, 1, false, kTap, {}, {}};
  picked_.insert(at, note);
  return true;
}

}  // namespace

std::vector<ChartNote> PickNotes(const Score& score, const Rules& rules) {
  return Picker(score, rules).Pick();
}

}  // namespace pack
