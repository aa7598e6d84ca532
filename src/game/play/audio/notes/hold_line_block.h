/*
 * Declares how a hold note differs from other sustained ones: what counts as held, its times and
 * its looks. Init fills the bar handles from the picture; a bar that the picture lacks leaves its
 * handle empty.
 */
#pragma once

#include "game/play/audio/notes/sustained_block.h"
#include "game/play/touch/lines/touch_const.h"

namespace Proj_Pvlo::Audio {

// A head with a line: touch it and keep the finger on the key.
class HoldLineBlock : public SustainedBlock {
 public:
  void Init(ToneKeyBase& view, const MusicPlayConfig& info, const ToneBlockParams& initBlockParams) override;
  void Destroy() override;

 protected:
  bool IsHeldAt(double clockMs, double afterMs) const override;
  int IntervalMs() const override { return toneBlockInfo.KeyParam2; }
  // The time in ms to fall the distance DetectLine: 2 at a speed of 10 takes 200 ms.
  double StaysMs() const override { return Touch::TouchConst::DetectLine / DropSpeed * 1000; }
  void ShowHeld() override;
  void ShowGray() override;
  void ShowAllChecked() override;

 private:
  void ShowLines();
  void ShowLine(const engine::Handle<engine::SceneObject>& shown);
  void CloseHoldEffect();
  engine::Handle<engine::SceneObject> lineObject_Normal_, lineObject_Gray_, lineObject_Lit_;
  // 0 while no effect is running.
  int effect_line_hit_id_ = 0;
};

}  // namespace Proj_Pvlo::Audio
