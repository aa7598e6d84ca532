/*
 * Keeps the sprites of an atlas registered with the engine for as long as the atlas lives, and
 * remembers loaded assets without keeping the large ones alive.
 */
#include "resources/loading/asset.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/audio/audio_clip.h"
#include "engine/render/painter.h"
#include "resources/bundles/bundle_names.h"

namespace GameFrame {

SpriteAtlas::SpriteAtlas(std::string name, Sprites sprites)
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

bool SpriteAtlas::IsInUse() const {
  // The atlas and engine::Sprites hold one reference each, so a count of 3 means one user
  // elsewhere.
  return std::any_of(sprites_.begin(), sprites_.end(),
                     [](const auto& sprite) { return sprite.use_count() > 2; });
}

void SpriteAtlas::Redraw(const Sprites& redrawn) const {
  // Writes into the existing sprites, so that pointers held elsewhere stay valid. Sprites are
  // paired by position, so both lists need the same order; surplus ones on either side are
  // ignored.
  for (size_t i = 0; i < sprites_.size() && i < redrawn.size(); ++i) *sprites_[i] = *redrawn[i];
}

AssetMemory::AssetMemory(const AssetObject& asset) {
  if (const auto texture = AssetAs<engine::Texture>(asset))
    kept_ = std::weak_ptr(texture);
  else if (const auto clip = AssetAs<engine::AudioClip>(asset))
    kept_ = std::weak_ptr(clip);
  else if (const auto atlas = AssetAs<SpriteAtlas>(asset))
    kept_ = std::weak_ptr(atlas);
  else
    kept_ = asset;
}

AssetObject AssetMemory::Get() const {
  return std::visit(
      [](const auto& kept) -> AssetObject {
        if constexpr (requires { kept.lock(); }) {
          const auto object = kept.lock();
          // An empty pointer inside the variant would not count as none for IsNone, so an ended
          // asset becomes the empty state.
          return object ? AssetObject(object) : AssetObject();
        } else {
          return kept;
        }
      },
      kept_);
}

}  // namespace GameFrame
