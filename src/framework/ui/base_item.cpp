#include "framework/ui/base_item.h"

#include "framework/core/text/clog.h"

namespace GameFrame {

void BaseItem::Instantiate(const engine::SceneObject* pattern, engine::SceneObject* parent) {
  if (!pattern) return CLog::Error("An item has no template.");
  initGameObject(engine::SceneObject::Clone(pattern, parent));
}

void BaseItem::Dispose() {
  engine::SceneObject::Destroy(gameObject());
  UIObject::Dispose();
}

}  // namespace GameFrame
