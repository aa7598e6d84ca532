#pragma once
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "resources/loading/asset.h"
#include "resources/loading/asset_bundle.h"

namespace engine {
class SceneObject;
}

namespace GameFrame {

using AssetArgs = std::vector<std::any>;

// The record of a loaded bundle, shared by everybody who asked for it. After Unload it gives nothing any
// more.
class ResourcesInfo {
 public:
  explicit ResourcesInfo(std::string bundleName) : bundleName(std::move(bundleName)) {}

  // The first asset of the bundle.
  const AssetObject& mainObject();
  // A new object from the bundle's template, below the parent or as a root; none when it holds no template.
  engine::SceneObject* Instantiate(bool active = true, engine::SceneObject* parent = nullptr);
  engine::SceneObject* Instantiate(engine::Vec3 position, engine::Quat rotation, bool active = true);
  // The bundle's picture as a sprite; none when it holds no picture. Around which point it is placed and
  // turned, the rectangle that shows it decides.
  engine::SpriteRef LoadSprite();
  // A picture of its own with the pixels of one sprite of the bundle's atlas. The first one asked for is
  // kept.
  AssetRef<engine::Texture> LoadTextureForAtlas(const std::string& spriteName);
  // Any asset of the bundle by name, such as a table of "data/config".
  template <class T>
  AssetRef<T> LoadAsset(const std::string& assetName) const {
    return bundle_ ? AssetAs<T>(bundle_->LoadAsset(assetName)) : nullptr;
  }

  // What the first request for the bundle was given to carry: the first T, or the one at the index.
  template <class T>
  T GetArg() const {
    for (const std::any& arg : args)
      if (const T* value = std::any_cast<T>(&arg)) return *value;
    return T();
  }
  template <class T>
  T GetArg(size_t index) const {
    return index < args.size() && args[index].has_value() ? std::any_cast<T>(args[index]) : T();
  }

  const std::shared_ptr<AssetBundle>& MyAssetBundle() const { return bundle_; }
  void Unload();

  const std::string bundleName;  // lower case
  AssetArgs args;
  std::function<void()> onUnloaded;

 private:
  friend class ResourcesModule;
  std::shared_ptr<AssetBundle> bundle_;
  AssetObject mainObject_;
  engine::SpriteRef sprite_;
  AssetRef<engine::Texture> atlasTexture_;
};

using ResourcesInfoRef = std::shared_ptr<ResourcesInfo>;

}  // namespace GameFrame
