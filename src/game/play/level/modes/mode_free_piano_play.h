#pragma once

#include "game/play/level/modes/free_play.h"

namespace Proj_Pvlo::Level {

struct KeyPlace;

// A whole piano, of which as many keys fill the screen as the player wants to see.
class Mode_FreePianoPlay : public FreePlay {
 public:
  static constexpr int kScreenKeys = 14;  // white keys that fill the screen at scale 1

  Mode_FreePianoPlay() : FreePlay("FreePianoPlay", "FreePlayUI") {}

  void SetFreeKeyScale(float scaleX);
  // 0: the lowest keys are in view, 1: the highest.
  void MoveView(float place);
  int WhiteKeyCount() const { return whiteKeyCount_; }

  std::vector<Letter> Letters() const override;

 protected:
  bool BuildKeys(const KeyArrangeConfig& row) override;
  void PlaceCamera(const KeyArrangeConfig& row) override;

 private:
  void BuildKey(const KeyArrangeConfig& row, const KeyPlace& place);
  void ShowView();
  float KeyWidth() const;  // of a white one, as it is shown
  float ViewWidth() const;

  int whiteKeyCount_ = 0;
  float scaleX_ = 1, place_ = 0.5f;
};

}  // namespace Proj_Pvlo::Level
