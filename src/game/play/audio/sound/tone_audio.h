#pragma once

namespace Proj_Pvlo {
struct MusicPlayConfig;
}

namespace Proj_Pvlo::Audio {

// Turns rows of notes into tones of one instrument.
class ToneAudio {
 public:
  explicit ToneAudio(int audioSourceId) : audioSourceId_(audioSourceId) {}
  // `forcePercent` 0 to 1; false when the row has no tone of this instrument or is too soft to hear.
  bool PlayTone(const MusicPlayConfig& row, float forcePercent, double inMs = 0) const;

  // Lets the key go that the row has struck.
  void StopTone(const MusicPlayConfig& row) const;

  // What the row's strength, in percent, becomes.
  static float VolumeOf(int force, float forcePercent);

 private:
  int audioSourceId_;
};

}  // namespace Proj_Pvlo::Audio
