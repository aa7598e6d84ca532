#pragma once

#include "framework/ui/ui_object.h"

namespace GameFrame {

// A row of a list, a card, a page: a part of a screen with parts and behaviour of its own. Its template is an
// object of the screen's template with scope="true", which usually stays hidden there. Screens make them by
// MakeItem.
class BaseItem : public UIObject {
 public:
  // Binds a copy of the template below the parent; the hooks, Awake included, have run when it returns.
  void Instantiate(const engine::SceneObject* pattern, engine::SceneObject* parent);
  // Binds the object itself, for pages and cells that are there already. It stays when the item ends.
  void InstantiateNoNewItem(engine::SceneObject* object) { initGameObject(object); }
  virtual void Refresh() {}
  void Dispose() override;

 private:
  engine::Handle<engine::SceneObject> copy_;
};

}  // namespace GameFrame
