#pragma once

#include <string>
#include <vector>

#include "pack/songs/chart.h"

namespace pack {

class Score;

// What sounds alike shall lie alike: knows which notes of a level belong to the same bar or the same fast
// beat as others, and how those lie mostly.
class Habits {
 public:
  Habits(const Score& score, const std::vector<ChartNote>& notes);

  // The first track of each note as it was laid, or any other number for one that was not.
  void Learn(const std::vector<int>& tracks);
  // Where notes like this one lie mostly, by how many kinds of figures say so.
  const std::vector<int>& Of(size_t note) const { return habits_[note]; }

 private:
  struct Place {
    double ms = 0;  // that it lasts
    std::vector<size_t> notes;
  };
  void Group(const Score& score, const std::vector<ChartNote>& notes, int ticks, size_t least);

  std::vector<std::vector<Place>> alike_;
  std::vector<std::vector<int>> habits_;
};

}  // namespace pack
