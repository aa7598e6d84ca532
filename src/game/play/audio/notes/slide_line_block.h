#pragma once

#include "game/play/audio/notes/sustained_block.h"
#include "game/play/touch/lines/touch_const.h"

namespace Proj_Pvlo::Audio {

// The tap at the end of a slide. It can be touched once the slide's head was.
class SlideLineBlock_Click : public ToneBlockBase {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  bool Touch() override;
  void ToneBlockStop() override;
  void UpdateTone() override {}  // it rides on its slide
  void Destroy() override;
  double NextMs() const override;
  void Happen() override;

  bool isSlideLineBlockStart = false;

 private:
  double firstDetextPosZ_ = 0;
  bool isAddToneKeyLine_ = false;  // its key knows it
};

// A way over several tracks that a finger follows.
class SlideLineBlock : public SustainedBlock {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  void UpdateTone() override;
  void StartPauseBlock(bool isStart) override;
  void Destroy() override;

 protected:
  bool IsHeldAt(double clockMs, double afterMs) const override;
  int IntervalMs() const override { return toneBlockInfo.slideDetectTime; }
  double StaysMs() const override { return 2 * Touch::TouchConst::DetectLine / DropSpeed * 1000; }
  void OnHeadTouched() override;
  void ShowHeld() override;
  void ShowGray() override;
  void ShowAllChecked() override;

 private:
  int StepAt(double afterMs) const;
  void MakeEndTap();
  void InitSlideLine();
  void LoadHitEffect();
  void EndHitEffect();
  void DropEndTap();

  std::vector<int> toneStepTimes_;  // when each step ends, ms after the head
  int lastToneIndex_ = 0;
  std::shared_ptr<SlideLineBlock_Click> lastSlideClickBlock_;
  engine::Handle<engine::SceneObject> slideObject_Normal_, slideObject_Gray_, effect_line_hit_;
};

}  // namespace Proj_Pvlo::Audio
