#pragma once

#include "framework/core/events/message.h"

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

namespace Msg {
// Texts that code puts together are due anew; those with a key have followed by themselves.
inline constexpr Message<> LanguageSwitched{"LanguageSwitched"};
}  // namespace Msg

}  // namespace GameFrame
