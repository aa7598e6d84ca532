#pragma once

#include <memory>
#include <utility>

#include "framework/ui/ui_object.h"

namespace GameFrame {

// A row of a list, a card, a page: a part of a screen with parts and behaviour of its own. Its template is an
// object of the screen's template with scope="true", which usually stays hidden there.
class BaseItem : public UIObject {
 public:
  // Binds a copy of the template below the parent; the hooks, Awake included, have run when it returns.
  void Instantiate(const engine::SceneObject* pattern, engine::SceneObject* parent);
  // Binds the object itself, for pages and cells that are there already.
  void InstantiateNoNewItem(engine::SceneObject* object) { initGameObject(object); }
  virtual void Refresh() {}
  // Ends the object too. Items that leave it to its parent override this without calling the base.
  void Dispose() override;
};

// auto row = MakeItem<RewardCell>(rewardCell.Get(), list, data);
template <class Item, class... Args>
std::shared_ptr<Item> MakeItem(const engine::SceneObject* pattern, engine::SceneObject* parent,
                               Args&&... args) {
  auto item = std::make_shared<Item>(std::forward<Args>(args)...);
  item->Instantiate(pattern, parent);
  return item;
}

}  // namespace GameFrame
