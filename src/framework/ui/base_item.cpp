/*
 * Binds an item to its own clone of a template and destroys that clone with the item; an object
 * bound without cloning never enters copy_.
 */
#include "framework/ui/base_item.h"

#include "framework/core/text/clog.h"

namespace GameFrame {

void BaseItem::Instantiate(const engine::SceneObject* pattern, engine::SceneObject* parent) {
  if (!pattern) return CLog::Error("An item has no template.");
  copy_ = engine::SceneObject::Clone(pattern, parent);
  initGameObject(copy_.Get());
}

void BaseItem::Dispose() {
  engine::SceneObject::Destroy(copy_.Get());
  UIObject::Dispose();
}

}  // namespace GameFrame
