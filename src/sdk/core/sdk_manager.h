#pragma once

#include <memory>

#include "engine/base/handle.h"
#include "engine/scene/component.h"

namespace KRMSDK {

// One of the bridge's managers, each once on the bridge's object. Before the bridge starts and after it has
// ended a sleeping one takes the calls, so that nobody has to ask whether there is one.
template <class T>
class SdkManager : public engine::Component {
 public:
  static T& Instance() {
    if (T* live = live_.Get()) return *live;
    static T sleeping;
    return sleeping;
  }
  static bool Exists() { return live_.Get() != nullptr; }

  std::unique_ptr<engine::Component> Clone() const override { return std::make_unique<T>(); }
  void Awake() override { live_ = static_cast<T*>(this); }

 private:
  static inline engine::Handle<T> live_;
};

}  // namespace KRMSDK
