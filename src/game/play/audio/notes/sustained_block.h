#pragma once

#include "game/play/audio/notes/tone_block_base.h"

namespace Proj_Pvlo::Audio {

// A note whose head is touched like a tap and whose key then has to stay touched: it is checked at a fixed
// interval from the moment its head is due, each check counting like the head. A check without a finger is a
// miss and the last one.
class SustainedBlock : public ToneBlockBase {
 public:
  bool Touch() override;
  void ToneBlockStop() override;  // it begins, touched or missed
  double NextMs() const override;
  void Happen() override;

 protected:
  // Whether a finger is where the note wants it; `afterMs`: since the head was due.
  virtual bool IsHeldAt(double clockMs, double afterMs) const = 0;
  virtual int IntervalMs() const = 0;
  virtual double StaysMs() const = 0;  // after its end
  virtual void OnHeadTouched() {}
  virtual void ShowHeld() {}
  virtual void ShowGray() {}
  virtual void ShowAllChecked() {}

 private:
  void UpdateMiss();
  void Check();
  // Whether an item turns the miss into a Great. Otherwise the note is lost and turns grey.
  void Save(double missPosZ);
  void SetGray();

  double firstTouchPosZ_ = 0;  // where head and checks are judged
  double endMs_ = kNever;
  int checks_ = 0, detectCount_ = 0;
  bool isDetect_ = true;
  bool isUseItem_ = false;
  bool isGray_ = false;
};

}  // namespace Proj_Pvlo::Audio
