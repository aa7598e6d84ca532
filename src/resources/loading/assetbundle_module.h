#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/handle.h"
#include "engine/routine/routine.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_module.h"
#include "resources/loading/asset.h"

namespace GameFrame {

// Gives screens and effects single assets by short names: templates as new objects, atlases, materials,
// pictures, recordings. Everything comes in two ways: to be awaited, or through a callback. What is
// remembered is answered within the call, all else on a later frame; what can't be loaded is logged once and
// answered with none.
class AssetbundleModule : public GameFrameModule {
 public:
  template <class T>
  using Result = std::function<void(const AssetRef<T>& asset)>;
  using ObjectRef = engine::Handle<engine::SceneObject>;
  using ObjectResult = std::function<void(const ObjectRef& object)>;
  using Progress = std::function<void(float progress)>;

  int32_t Priority() const override { return 120; }
  void Initialize() override;
  void Shutdown() override;

  // The bundle's path with its extension, if it has one, and the asset in it.
  template <class T>
  void SynLoadAsset(const std::string& assetBundleName, const std::string& assetName, Result<T> result) {
    Load(assetBundleName, assetName,
         [this, assetBundleName, result = std::move(result)](const AssetObject& asset) {
           const auto found = AssetAs<T>(asset);
           if (!found && !IsNone(asset)) LogWrongKind(assetBundleName);
           if (result) result(found);
         });
  }
  template <class T>
  engine::Later<AssetRef<T>> LoadAsset(const std::string& assetBundleName, const std::string& assetName) {
    engine::Later<AssetRef<T>> later;
    SynLoadAsset<T>(assetBundleName, assetName, [later](const AssetRef<T>& asset) { later.Set(asset); });
    return later;
  }

  // "PublicBtn"
  engine::Later<AssetRef<SpriteAtlas>> LoadSpriteAtlas(const std::string& assetBundleName);
  void SynLoadSpriteAtlas(const std::string& assetBundleName, Result<SpriteAtlas> result);
  // Below "Materials/", without extension.
  engine::Later<AssetRef<engine::Paint>> LoadMaterial(const std::string& assetBundleName);
  void SynLoadMaterial(const std::string& assetBundleName, Result<engine::Paint> result);

  // A new object each time, a root of the running scene: "Effect/Fire/Boom". Without an asset name: the
  // path's last part.
  engine::Later<ObjectRef> LoadPrefab(const std::string& assetBundleName, const std::string& assetName = "");
  void SynLoadPrefab(const std::string& assetBundleName, ObjectResult result,
                     const std::string& assetName = "");

  // The answer is the name of the running scene.
  engine::Later<std::string> LoadScene(const std::string& sceneName, bool isAdditive = false,
                                       Progress cbProgress = nullptr);
  void SynLoadScene(const std::string& sceneName, bool isAdditive,
                    std::function<void(const std::string&)> complete, Progress cbProgress = nullptr);

  // Pictures that others have made, for as long as somebody shows them.
  engine::SpriteRef GetSprite(const std::string& key) const;
  void AddSprite(const std::string& key, const engine::SpriteRef& sprite) { spriteCache_[key] = sprite; }
  AssetRef<engine::Texture> GetTexture2D(const std::string& key) const;
  void AddGetTexture2D(const std::string& key, const AssetRef<engine::Texture>& texture) {
    textureCache_[key] = texture;
  }

 private:
  void Load(const std::string& path, const std::string& assetName,
            std::function<void(const AssetObject&)> result);
  void LoadBundleAsset(const std::string& bundleName, const std::string& assetName,
                       std::function<void(const AssetObject&)> result);
  static void LogWrongKind(const std::string& path);

  std::map<std::string, AssetMemory> assetCache_;  // by bundle and asset
  std::map<std::string, std::weak_ptr<const engine::Sprite>> spriteCache_;
  std::map<std::string, std::weak_ptr<engine::Texture>> textureCache_;
};

}  // namespace GameFrame
