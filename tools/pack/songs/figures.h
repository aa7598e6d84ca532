#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

namespace pack {

class Score;
struct MelodyNote;

// The figures that a melody is made of: beats of fast notes, and half bars or bars of slower ones. What
// sounds alike is one figure, wherever it comes, and gets the same notes.
class Figures {
 public:
  Figures(const Score& score, const std::vector<MelodyNote>& melody);

  int Count() const { return static_cast<int>(calls_.size()); }
  int At(int tick) const;
  // Notes that all its places together call for, in proportion to other figures'.
  double Call(int figure) const { return calls_[figure]; }

 private:
  int BeatOf(int tick) const;

  const Score& score_;
  int beats_;  // in a bar
  std::vector<int> ofBeat_;
  std::vector<double> calls_;
};

// Chooses kinds of things of which no two may come closely together, those that come most often first.
template <typename Kind>
class Rarities {
 public:
  explicit Rarities(int ticksBetween) : ticksBetween_(ticksBetween) {}

  void Add(const Kind& kind, int tick) { places_[kind].push_back(tick); }
  void Avoid(int tick) { taken_.insert(tick); }

  std::set<Kind> Choose() {
    std::multimap<size_t, const Kind*, std::greater<>> byCount;
    for (const auto& [kind, ticks] : places_) byCount.emplace(ticks.size(), &kind);
    std::set<Kind> chosen;
    for (const auto& [count, kind] : byCount) {
      std::set<int> taken = taken_;
      taken.insert(places_[*kind].begin(), places_[*kind].end());
      if (taken.size() < taken_.size() + count || !AreFar(taken)) continue;
      taken_ = taken;
      chosen.insert(*kind);
    }
    return chosen;
  }

 private:
  bool AreFar(const std::set<int>& ticks) const {
    int last = -ticksBetween_;
    for (const int tick : ticks) {
      if (tick - last < ticksBetween_) return false;
      last = tick;
    }
    return true;
  }

  int ticksBetween_;
  std::map<Kind, std::vector<int>> places_;
  std::set<int> taken_;
};

}  // namespace pack
