#pragma once

#include <memory>
#include <utility>

#include "engine/base/handle.h"

namespace GameFrame {

// One strand of the game's logic (levels, touches, guides …), updated every frame by the logic module.
class IControl : public engine::Mortal {
 public:
  virtual bool ActiveUpdate() const = 0;
  virtual void ActiveUpdate(bool active) = 0;
  virtual void OnInit() = 0;
  virtual void Updata(float elapseSeconds, float realElapseSeconds) = 0;
  virtual void OnDispose() = 0;
};

// A control of which there is one, T::I(), made on first use. A control's own OnDispose calls the base's,
// which lets go of it, so that the next I() makes a fresh one. What belongs to it ends then.
template <class T>
class ControlBase : public IControl {
 public:
  static T& I() { return *Shared(); }
  static std::shared_ptr<T> Shared() {
    if (!instance) instance = std::make_shared<T>();
    return instance;
  }
  static bool Exists() { return instance != nullptr; }

  bool ActiveUpdate() const override { return activeUpdate_; }
  void ActiveUpdate(bool active) override { activeUpdate_ = active; }
  void OnInit() override {}
  void Updata(float elapseSeconds, float realElapseSeconds) override {}
  void OnDispose() override {
    Die();
    retired_ = std::exchange(instance, nullptr);
  }

 protected:
  static inline std::shared_ptr<T> instance;

 private:
  static inline std::shared_ptr<T> retired_;  // a control may dispose of itself: it must outlive the call
  bool activeUpdate_ = true;
};

}  // namespace GameFrame
