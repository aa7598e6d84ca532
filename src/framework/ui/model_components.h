#pragma once

#include "engine/base/math.h"
#include "engine/base/signal.h"
#include "engine/scene/component.h"

namespace GameFrame {

// Turns its object about the vertical axis of the world, for as long as it is seen.
class Rotate : public engine::ComponentOf<Rotate> {
 public:
  void Start() override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }

 private:
  engine::Vec3 angle_{0};
};

// Tells of every press on the collider of its object. Attributes: needCheck="false": also of those on a part
// of the interface that lies before it.
class ModelClick : public engine::ComponentOf<ModelClick> {
 public:
  engine::Signal<> clickEvent;
  bool needCheck = true;
  void Load(const engine::Attributes& attributes) override;
  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
};

}  // namespace GameFrame
