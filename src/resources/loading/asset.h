#pragma once
// What bundles give out. Everybody shares the same object; it ends with its last user.
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

#include "engine/render/texture.h"

namespace engine {
class AudioClip;
class Template;
struct Paint;
}  // namespace engine
namespace bundles {
struct BundleManifest;
}

namespace GameFrame {

// A text, or any bytes.
struct TextAsset {
  std::string name;
  std::string text;
};

// The sprites of one atlas. While its bundle is loaded, engine::Sprites knows them as "atlas/sprite" too.
class SpriteAtlas {
 public:
  using Sprites = std::vector<std::shared_ptr<engine::Sprite>>;
  SpriteAtlas(std::string name, Sprites sprites);
  ~SpriteAtlas();
  SpriteAtlas(const SpriteAtlas&) = delete;
  SpriteAtlas& operator=(const SpriteAtlas&) = delete;

  const std::string& Name() const { return name_; }
  engine::SpriteRef GetSprite(std::string_view sprite) const;  // without the atlas's name; none when unknown
  // Somebody beside the atlas and the list of all sprites holds one of them.
  bool IsInUse() const;
  // Gives the same sprites other pictures, finer or coarser ones, wherever they are shown.
  void Redraw(const Sprites& redrawn) const;

 private:
  std::string name_;
  Sprites sprites_;
};

// engine::Template, engine::Texture, engine::AudioClip, engine::Paint (a material), SpriteAtlas or TextAsset.
template <class T>
using AssetRef = std::shared_ptr<std::conditional_t<
    std::is_same_v<T, engine::Texture> || std::is_same_v<T, engine::AudioClip>, T, const T>>;

using AssetObject = std::variant<std::monostate, AssetRef<engine::Template>, AssetRef<engine::Texture>,
                                 AssetRef<engine::AudioClip>, AssetRef<engine::Paint>, AssetRef<SpriteAtlas>,
                                 AssetRef<TextAsset>, AssetRef<bundles::BundleManifest>>;

// None when there is no asset or it is of another kind.
template <class T>
AssetRef<T> AssetAs(const AssetObject& asset) {
  const auto* found = std::get_if<AssetRef<T>>(&asset);
  return found ? *found : nullptr;
}
inline bool IsNone(const AssetObject& asset) {
  return asset.index() == 0;
}

// Remembers an asset: atlases, pictures and recordings, which are large, only while somebody holds them.
class AssetMemory {
 public:
  AssetMemory() = default;
  explicit AssetMemory(const AssetObject& asset);
  AssetObject Get() const;  // none when it has ended

 private:
  std::variant<AssetObject, std::weak_ptr<engine::Texture>, std::weak_ptr<engine::AudioClip>,
               std::weak_ptr<const SpriteAtlas>>
      kept_;
};

}  // namespace GameFrame
