#pragma once

#include <deque>

#include "game/play/level/modes/mode_level_play.h"

namespace Proj_Pvlo::Level {

// A song of chords: notes that are struck together have one colour, and a bar of light joins them.
class Mode_NoLineNoKeyLevelPlay : public Mode_LevelPlay {
 public:
  int ChordSize(const MusicPlayConfig& row) const override;

 protected:
  std::vector<int> OwnLights() const override;
  void InitModeInfo() override;
  void ExitLevelMode() override;

 private:
  struct Bar {
    const char* pattern;
    engine::Handle<engine::SceneObject> picture;
    double ms;  // when it reaches the line
  };
  // The taps of the row's moment, from left to right.
  std::vector<const MusicPlayConfig*> ChordOf(const MusicPlayConfig& row) const;
  void MoveBars();
  void AddBar(const std::vector<const MusicPlayConfig*>& chord);

  std::vector<std::vector<const MusicPlayConfig*>> chords_;  // of more than one note, by time
  size_t nextChord_ = 0;
  std::deque<Bar> bars_;
  engine::Subscription movingBars_;
};

}  // namespace Proj_Pvlo::Level
