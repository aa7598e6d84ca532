#pragma once

#include <vector>

namespace engine {
class SynthCore;
}

namespace pack {

class Score;

// A tone as the rows of a level have it.
struct LevelTone {
  int time = 0;
  int toneId = 0;  // 1 is a piano's lowest A
  int force = 0;   // 1 to 100: its amplitude
  int lenth = 0;

  static constexpr int kLowest = 21;  // MIDI note of tone 1
  static constexpr int IdOf(int pitch) { return pitch - kLowest + 1; }
};

// How a piece sounds in its levels when every note is struck: as loud as all other pieces.
class LevelSound {
 public:
  explicit LevelSound(const Score& score);

  const std::vector<LevelTone>& Tones() const { return tones_; }  // one for each note of the score

  // Finds the force with which it is as loud as the others, and answers the loudness (LUFS) that it came to.
  double Even();

 private:
  double Loudness(engine::SynthCore& piano) const;
  void SetForces(double gain);

  const Score& score_;
  std::vector<LevelTone> tones_;
};

}  // namespace pack
