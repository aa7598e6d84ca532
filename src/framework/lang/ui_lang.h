#pragma once

#include "engine/scene/component.h"

namespace GameFrame {

// What follows the player's language besides the texts with a key.
class IUILang {
 public:
  virtual ~IUILang() = default;
  virtual void Refresh() = 0;

  // Everything that there is, texts too, in hidden windows as well.
  static void RefreshAll();
};

}  // namespace GameFrame
