#pragma once

#include "engine/base/signal.h"
#include "engine/scene/component.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"

namespace Proj_Pvlo::UI {

// Lets a strip of equal items, the content of the scroll view on the same object, always come to rest with
// one of them in the middle, however it was moved.
class WorldTourAutoGrid : public engine::ComponentOf<WorldTourAutoGrid> {
 public:
  engine::Signal<int> passed;  // this item is now nearest to the middle

  // It begins with the item in the middle.
  void Init(int count, float itemWidth, int index);
  int GetIndex() const;
  void SlideTo(int index);

  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }

 private:
  engine::ScrollView* View() const;
  float Place() const;  // of the middle, in items
  void PlaceAt(float place);
  void TellNearest();
  void KeepMargins();
  int Landing(float speed) const;

  int count_ = 0, rest_ = 0, nearest_ = -1;
  float itemWidth_ = 1, viewWidth_ = 0;
  engine::Tween slide_;
};

}  // namespace Proj_Pvlo::UI
