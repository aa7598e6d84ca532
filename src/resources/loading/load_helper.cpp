/*
 * Turns short asset paths into requests at AssetbundleModule and hands the result back as a Later.
 * The callback forms draw a load id, give it out, then run the awaited form and pass its value on
 * together with the id. Sprites and single atlas pictures are first looked up in the module's weak
 * caches and entered there once made, so they are shared only while somebody holds them. The atlas
 * pictures skip the module's loading: they take the bundle from AssetBundleManager and have the
 * pixels read by a worker.
 */
#include "resources/loading/load_helper.h"

#include <limits>

#include "engine/audio/audio_clip.h"
#include "engine/base/workers.h"
#include "framework/core/text/clog.h"
#include "resources/loading/asset_bundle.h"
#include "resources/loading/asset_bundle_manager.h"

namespace GameFrame {

using bundles::BundleNames;

// The first id is 1. The counter falls back to 0 when it reaches the largest int32_t, so
// 2147483646 is followed by 0 and then 1, and the increment can't overflow. An id can therefore
// come again after a full round.
int32_t LoadHelper::NextLoadId(const TakeId& loadTakId) {
  if (++loadIdCounter_ == std::numeric_limits<int32_t>::max()) loadIdCounter_ = 0;
  const int32_t id = loadIdCounter_;
  if (loadTakId) loadTakId(id);
  return id;
}

// The asset name is taken before the folder and extension are added: "Bg/Lake" asks for
// "Textures/Bg/Lake.png" and in it for "Lake".
engine::Later<AssetRef<engine::Texture>> LoadHelper::LoadTexture(const std::string& path) {
  return Module().LoadAsset<engine::Texture>("Textures/" + path + ".png",
                                             std::string(BundleNames::Last(path)));
}

engine::Later<engine::SpriteRef> LoadHelper::LoadSprite(const std::string& path) {
  return LoadSpriteOf("Textures/" + path + ".png", std::string(BundleNames::Last(path)));
}

// The path goes on unchanged and is also the cache key, so "Textures/Bg/Lake.png" here and
// "Bg/Lake" in LoadSprite share one sprite.
engine::Later<engine::SpriteRef> LoadHelper::LoadSpriteForAll(const std::string& path) {
  return LoadSpriteOf(path, std::string(BundleNames::StemToLastDot(path)));
}

// Two requests made before the first load has ended both miss the cache; each then makes its own
// sprite, and the later one takes over the entry.
engine::Later<engine::SpriteRef> LoadHelper::LoadSpriteOf(const std::string& path,
                                                          const std::string& assetName) {
  engine::Later<engine::SpriteRef> later;
  if (const auto known = Module().GetSprite(path)) {
    later.Set(known);
    return later;
  }
  Module().SynLoadAsset<engine::Texture>(
      path, assetName, [later, path](const AssetRef<engine::Texture>& texture) {
        // A texture that didn't load gives no sprite. Nothing is remembered then, so the next
        // request tries the load again.
        const engine::SpriteRef sprite = texture ? engine::Sprites::Whole(texture) : nullptr;
        if (sprite) Module().AddSprite(path, sprite);
        later.Set(sprite);
      });
  return later;
}

engine::Later<AssetRef<engine::AudioClip>> LoadHelper::LoadSound(const std::string& path) {
  return LoadAsset<engine::AudioClip>(path);
}

// Works in three stages, each of which can end with the answer: the cache, the bundle, the reading
// of the pixels. The key joins both names, "UI/Common" and "Ok" to "UI/Common/Ok", as one atlas
// holds many sprites.
engine::Later<AssetRef<engine::Texture>> LoadHelper::LoadTexture2DForAtlas(const std::string& uiAtlas,
                                                                           const std::string& spriteName) {
  engine::Later<AssetRef<engine::Texture>> later;
  const std::string key = uiAtlas + "/" + spriteName;
  if (const auto known = Module().GetTexture2D(key)) {
    later.Set(known);
    return later;
  }
  const std::string bundleName = BundleNames::Atlas(uiAtlas);
  AssetBundleManager::LoadAssetBundleAsync(bundleName, [=](const AssetBundleLoadOperation& operation) {
    const auto bundle = operation.GetAssetBundle();
    if (!bundle) return later.Set(nullptr);
    // The worker's function below holds its own pointer to the bundle, which keeps the object
    // alive until the pixels are read, although the manager is told here already that it is done
    // with.
    AssetBundleManager::UnloadAssetBundle(bundleName);
    // Shared by both functions: the first fills it, the second reads it and so has to run after
    // the first.
    const auto pixels = std::make_shared<engine::Pixels>();
    const std::string atlas(BundleNames::Last(uiAtlas));
    engine::Workers::Run([=] { *pixels = bundle->ReadSpritePixels(atlas, spriteName); },
                         [=] {
                           // Empty pixels are the sign that the sprite wasn't found. The answer is
                           // none, and nothing enters the cache.
                           if (pixels->rgba.empty()) {
                             CLog::Error("The atlas " + uiAtlas + " has no picture " + spriteName);
                             return later.Set(nullptr);
                           }
                           const AssetRef<engine::Texture> texture = engine::Texture::Make(*pixels);
                           Module().AddGetTexture2D(key, texture);
                           later.Set(texture);
                         });
  });
  return later;
}

// No asset name is given, so the module takes the path's last part: "Fire/Boom" becomes
// "Prefabs/Fire/Boom" with the asset "Boom".
engine::Later<LoadHelper::ObjectRef> LoadHelper::LoadPrefab(const std::string& name) {
  return Module().LoadPrefab("Prefabs/" + name);
}
engine::Later<LoadHelper::ObjectRef> LoadHelper::LoadModelPrefab(const std::string& name) {
  return Module().LoadPrefab("Model/" + name);
}
engine::Later<std::string> LoadHelper::LoadScene(const std::string& sceneName, bool isAdditive,
                                                 AssetbundleModule::Progress cbProgress) {
  return Module().LoadScene(sceneName, isAdditive, std::move(cbProgress));
}

namespace {

// Hands the value that arrives to a callback that wants the load's id with it.
template <class Value>
std::function<void(const Value&)> WithId(int32_t id, LoadHelper::CallBack<Value> callBack) {
  return [id, callBack = std::move(callBack)](const Value& value) {
    // A caller may leave the callback out; the load runs all the same.
    if (callBack) callBack(id, value);
  };
}

}  // namespace

// The id has to be out before the load begins, because the module can answer what it remembers
// within the call. The inner call has one argument and so picks the awaited form, not this one
// again.
void LoadHelper::LoadTexture(const std::string& path, CallBack<AssetRef<engine::Texture>> callBack,
                             TakeId loadTakId) {
  const int32_t id = NextLoadId(loadTakId);
  LoadTexture(path).Then(WithId(id, std::move(callBack)));
}
void LoadHelper::LoadPrefab(const std::string& name, CallBack<ObjectRef> callBack, TakeId loadTakId) {
  const int32_t id = NextLoadId(loadTakId);
  LoadPrefab(name).Then(WithId(id, std::move(callBack)));
}
void LoadHelper::LoadModelPrefab(const std::string& name, CallBack<ObjectRef> callBack, TakeId loadTakId) {
  const int32_t id = NextLoadId(loadTakId);
  LoadModelPrefab(name).Then(WithId(id, std::move(callBack)));
}
void LoadHelper::LoadScene(const std::string& sceneName, std::function<void(int32_t loadId)> callBack,
                           TakeId loadTakId, bool isAdditive, AssetbundleModule::Progress cbProgress) {
  const int32_t id = NextLoadId(loadTakId);
  LoadScene(sceneName, isAdditive, std::move(cbProgress))
      .Then([id, callBack = std::move(callBack)](const auto&) {
        if (callBack) callBack(id);
      });
}

}  // namespace GameFrame
