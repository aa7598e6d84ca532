#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace pack {

struct ScoreNote {
  int voice = 0;  // 0 the melody, 1 the left hand, 2 inner voices
  int tick = 0;
  int ticks = 0;
  int pitch = 0;  // MIDI
  int velocity = 0;
  double ms = 0;
  double endMs = 0;    // the key is let go
  double quietMs = 0;  // the tone ends: later than endMs under the pedal
};

// A tune as it is played, on the level clock: the first bar starts at kLeadMs.
class Score {
 public:
  static constexpr int kTicksPerQuarter = 480;
  static constexpr double kLeadMs = 1000;

  // Runs abc2midi. Throws with file, line and what is wrong.
  explicit Score(const std::filesystem::path& abcFile);

  const std::vector<ScoreNote>& Notes() const { return notes_; }  // by time, then pitch
  const std::string& Midi() const { return midi_; }
  int BarTicks() const { return barTicks_; }
  int BeatTicks() const { return beatTicks_; }
  int BarOf(int tick) const;    // 0 is the first, perhaps short, bar
  int InBar(int tick) const;    // ticks since the bar's start
  int BarStart(int bar) const;  // may lie before the tune for a short first bar
  // How strong a place in the bar is: 0 first beat, 1 second half, 2 beats, 3 half beats, 4 quarters, 5 the
  // rest.
  int Weakness(int tick) const;
  double MsAt(int tick) const;
  double LastMs() const { return notes_.back().ms; }

 private:
  struct Tempo {
    int tick;
    double ms;
    double msPerTick;
  };
  void Read();
  void ReadPickup(const std::filesystem::path& abcFile);

  std::string midi_;
  std::vector<ScoreNote> notes_;
  std::vector<Tempo> tempi_;
  int barTicks_ = 4 * kTicksPerQuarter;
  int beatTicks_ = kTicksPerQuarter;
  int pickupTicks_ = 0;
};

}  // namespace pack
