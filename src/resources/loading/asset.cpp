#include "resources/loading/asset.h"

#include "engine/assets/template.h"
#include "engine/audio/audio_clip.h"
#include "engine/render/painter.h"
#include "resources/bundles/bundle_names.h"

namespace GameFrame {

SpriteAtlas::SpriteAtlas(std::string name, std::vector<engine::SpriteRef> sprites)
    : name_(std::move(name)), sprites_(std::move(sprites)) {
  for (const auto& sprite : sprites_) engine::Sprites::Add(sprite);
}

SpriteAtlas::~SpriteAtlas() {
  engine::Sprites::RemoveAtlas(name_);
}

engine::SpriteRef SpriteAtlas::GetSprite(std::string_view sprite) const {
  for (const auto& own : sprites_)
    if (bundles::BundleNames::Last(own->name) == sprite) return own;
  return nullptr;
}

AssetMemory::AssetMemory(const AssetObject& asset) {
  if (const auto texture = AssetAs<engine::Texture>(asset))
    kept_ = std::weak_ptr(texture);
  else if (const auto clip = AssetAs<engine::AudioClip>(asset))
    kept_ = std::weak_ptr(clip);
  else
    kept_ = asset;
}

AssetObject AssetMemory::Get() const {
  if (const auto* texture = std::get_if<std::weak_ptr<engine::Texture>>(&kept_)) {
    const auto object = texture->lock();
    return object ? AssetObject(object) : AssetObject();
  }
  if (const auto* clip = std::get_if<std::weak_ptr<engine::AudioClip>>(&kept_)) {
    const auto object = clip->lock();
    return object ? AssetObject(object) : AssetObject();
  }
  return std::get<AssetObject>(kept_);
}

}  // namespace GameFrame
