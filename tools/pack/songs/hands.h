#pragma once

#include <array>
#include <vector>

#include "pack/songs/chart.h"

namespace pack {

// Two thumbs or four fingers over the tracks: who can play the next note in time, without crossing another.
class Hands {
 public:
  explicit Hands(const Rules& rules);

  int Count() const { return count_; }
  bool CanPlay(const Rules& rules, int finger, const ChartNote& note, const int* tracks) const;
  void Play(const Rules& rules, int finger, const ChartNote& note, const int* tracks);
  bool operator==(const Hands& other) const = default;

 private:
  struct Finger {
    double readyMs = -1e9;
    int low = 0, high = 0;  // tracks it covers until then
    int track = 0;
    bool operator==(const Finger& other) const = default;
  };
  std::array<Finger, 4> fingers_;
  int count_;
};

// All ways in which hands that have played so far can play the next note too. None: it can't be reached.
std::vector<Hands> PlayOn(const Rules& rules, const std::vector<Hands>& ways, const ChartNote& note);

}  // namespace pack
