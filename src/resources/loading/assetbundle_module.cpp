/*
 * Offers loads by path and name on top of AssetBundleManager, answering through a callback or an
 * engine::Later that the callback fills. Prefabs and plain assets go through LoadBundleAsset,
 * which looks in assetCache_ before it asks the manager; scenes go to the manager directly.
 * Initialize has to run first, as it loads the manifest without which the manager takes no bundle.
 */
#include "resources/loading/assetbundle_module.h"

#include "engine/assets/template.h"
#include "engine/render/painter.h"
#include "engine/scene/scenes.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/asset_bundle_manager.h"

namespace GameFrame {

using bundles::BundleNames;

void AssetbundleModule::Initialize() {
  if (isInitialized) return FinishInitialize();
  AssetBundleManager::logMode = AssetBundleManager::LogMode::JustErrors;
  // The outcome is ignored: initializing finishes even when the manifest could not be read.
  AssetBundleManager::LoadManifest(AppSetting::MineGameName(), [this](bool) {
    CLog::CodeLog("AssetbundleModule初始化完成");
    FinishInitialize();
  });
}

void AssetbundleModule::Shutdown() {
  GameFrameModule::Shutdown();
  spriteCache_.clear();
  textureCache_.clear();
  assetCache_.clear();
  // Drops the open requests, so that their callbacks, which hold `this`, are not called any more.
  AssetBundleManager::Shutdown();
}

void AssetbundleModule::Load(const std::string& path, const std::string& assetName,
                             std::function<void(const AssetObject&)> result) {
  LoadBundleAsset(BundleNames::Asset(path), assetName, std::move(result));
}

// A cached asset is handed over within this call and adds no use of its bundle; otherwise the
// answer comes in a later pass of the manager. Callers have to cope with both. A cache entry that
// gives none counts as a miss and is loaded again.
void AssetbundleModule::LoadBundleAsset(const std::string& bundleName, const std::string& assetName,
                                        std::function<void(const AssetObject&)> result) {
  const std::string key = bundleName + assetName;
  const auto cached = assetCache_.find(key);
  const AssetObject known = cached == assetCache_.end() ? AssetObject() : cached->second.Get();
  if (!IsNone(known)) return result(known);
  AssetBundleManager::LoadAssetAsync(bundleName, assetName,
                                     [this, key, result = std::move(result)](const AssetObject& asset) {
                                       // Stored before `result` is called, so that a load of the
                                       // same asset from inside it finds the entry.
                                       assetCache_[key] = AssetMemory(asset);
                                       result(asset);
                                     });
}

void AssetbundleModule::LogWrongKind(const std::string& path) {
  CLog::Error("加载资源失败:" + path + " holds an asset of another kind");
}

// "Shop" is looked for at "UIAtlas/Shop.spriteatlas".
void AssetbundleModule::SynLoadSpriteAtlas(const std::string& assetBundleName, Result<SpriteAtlas> result) {
  SynLoadAsset<SpriteAtlas>("UIAtlas/" + assetBundleName + ".spriteatlas",
                            std::string(BundleNames::Last(assetBundleName)), std::move(result));
}
engine::Later<AssetRef<SpriteAtlas>> AssetbundleModule::LoadSpriteAtlas(const std::string& assetBundleName) {
  engine::Later<AssetRef<SpriteAtlas>> later;
  // The callback holds a copy of `later` that stands for the same answer as the returned one, so
  // it doesn't matter whether the answer comes before or after the return.
  SynLoadSpriteAtlas(assetBundleName, [later](const auto& atlas) { later.Set(atlas); });
  return later;
}

// "Hero" is looked for at "Materials/Hero.mat".
void AssetbundleModule::SynLoadMaterial(const std::string& assetBundleName, Result<engine::Paint> result) {
  SynLoadAsset<engine::Paint>("Materials/" + assetBundleName + ".mat",
                              std::string(BundleNames::Last(assetBundleName)), std::move(result));
}
engine::Later<AssetRef<engine::Paint>> AssetbundleModule::LoadMaterial(const std::string& assetBundleName) {
  engine::Later<AssetRef<engine::Paint>> later;
  SynLoadMaterial(assetBundleName, [later](const auto& material) { later.Set(material); });
  return later;
}

// What is cached is the template, so each call makes a new object from it. `result` gets null when
// the asset is missing or no template. An empty assetName stands for the name that
// BundleNames::Last takes from the bundle's.
void AssetbundleModule::SynLoadPrefab(const std::string& assetBundleName, ObjectResult result,
                                      const std::string& assetName) {
  const std::string asset = assetName.empty() ? std::string(BundleNames::Last(assetBundleName)) : assetName;
  LoadBundleAsset(BundleNames::Prefab(assetBundleName), asset,
                  [result = std::move(result)](const AssetObject& object) {
                    const auto source = AssetAs<engine::Template>(object);
                    const ObjectRef made = source ? source->Instantiate(nullptr) : nullptr;
                    if (result) result(made);
                  });
}
engine::Later<AssetbundleModule::ObjectRef> AssetbundleModule::LoadPrefab(const std::string& assetBundleName,
                                                                          const std::string& assetName) {
  engine::Later<ObjectRef> later;
  SynLoadPrefab(
      assetBundleName, [later](const ObjectRef& object) { later.Set(object); }, assetName);
  return later;
}

// `complete` is also called when the scene could not be loaded. It is told the scene active at
// that moment, so the name alone does not prove that sceneName was loaded.
void AssetbundleModule::SynLoadScene(const std::string& sceneName, bool isAdditive,
                                     std::function<void(const std::string&)> complete, Progress cbProgress) {
  const std::string levelName(BundleNames::Last(sceneName));
  AssetBundleManager::LoadLevelAsync(
      BundleNames::Scene(sceneName), levelName, isAdditive,
      [complete = std::move(complete)](const auto&) {
        if (complete) complete(engine::Scenes::ActiveName());
      },
      std::move(cbProgress));
}
engine::Later<std::string> AssetbundleModule::LoadScene(const std::string& sceneName, bool isAdditive,
                                                        Progress cbProgress) {
  engine::Later<std::string> later;
  SynLoadScene(
      sceneName, isAdditive, [later](const std::string& name) { later.Set(name); }, std::move(cbProgress));
  return later;
}

// Looks only in the cache and never loads. The cache does not keep sprites alive, so null means
// either an unknown key or a sprite that has ended since.
engine::SpriteRef AssetbundleModule::GetSprite(const std::string& key) const {
  const auto found = spriteCache_.find(key);
  return found == spriteCache_.end() ? nullptr : found->second.lock();
}
// Textures are held just as loosely: null for an unknown key and for one that has ended.
AssetRef<engine::Texture> AssetbundleModule::GetTexture2D(const std::string& key) const {
  const auto found = textureCache_.find(key);
  return found == textureCache_.end() ? nullptr : found->second.lock();
}

}  // namespace GameFrame
