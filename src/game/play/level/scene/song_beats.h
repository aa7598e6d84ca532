#pragma once

#include <vector>

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::Level {

// When the beats of a song fall, by the level's clock in seconds. They have numbers, the first one 0, and go
// on at the pace of the first and last ones before and after the song.
class SongBeats {
 public:
  SongBeats() = default;
  explicit SongBeats(const MusicConfig& music);

  double TimeOf(double number) const;
  double NumberAt(double seconds) const;

 private:
  std::vector<double> times_{0, 1};
};

}  // namespace Proj_Pvlo::Level
