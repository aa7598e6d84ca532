#pragma once

#include "engine/scene/component.h"
#include "engine/tween/tween.h"

namespace GameFrame {

// On the root of a card or page, beside a group with alpha: it fades in whenever it is shown.
class ItemUIAnima : public engine::ComponentOf<ItemUIAnima> {
 public:
  ItemUIAnima() = default;
  ItemUIAnima(const ItemUIAnima& other) : ComponentOf(other) {}
  void SetVisible(bool visible);

 private:
  engine::Tween fade_;
};

}  // namespace GameFrame
