/*
 * Declares static shortcuts to AssetbundleModule in two shapes: one returns a Later, the other
 * takes a callback and numbers the load. The callback shape is built on the awaited one, so both
 * find assets by the same rules. The only state is the id counter, which all kinds of loads share,
 * so a texture and a scene asked for one after the other get different ids. Everything else is
 * kept by the module, which must exist before the first load.
 */
#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "framework/core/modules/game_frame_entry.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/assetbundle_module.h"

namespace GameFrame {

// The short way to single assets. Operations with a callback hand out a load id first, before any loading
// starts, so that a caller can tell its answers apart.
class LoadHelper {
 public:
  using ObjectRef = AssetbundleModule::ObjectRef;
  using TakeId = std::function<void(int32_t loadId)>;
  // The value may be none when the load failed, so the callback has to test it before use.
  template <class Value>
  using CallBack = std::function<void(int32_t loadId, const Value& value)>;

  // Below "Textures/", without extension.
  static engine::Later<AssetRef<engine::Texture>> LoadTexture(const std::string& path);
  // Made from the whole texture, and shared with others for as long as one of them holds it.
  static engine::Later<engine::SpriteRef> LoadSprite(const std::string& path);
  // Any picture, with extension.
  static engine::Later<engine::SpriteRef> LoadSpriteForAll(const std::string& path);
  // With extension: "Audio/Once/Click.ogg".
  static engine::Later<AssetRef<engine::AudioClip>> LoadSound(const std::string& path);
  // A picture of its own with the pixels of one sprite.
  static engine::Later<AssetRef<engine::Texture>> LoadTexture2DForAtlas(const std::string& uiAtlas,
                                                                        const std::string& spriteName);
  static engine::Later<ObjectRef> LoadPrefab(const std::string& name);       // below "Prefabs/"
  static engine::Later<ObjectRef> LoadModelPrefab(const std::string& name);  // below "Model/"
  static engine::Later<std::string> LoadScene(const std::string& sceneName, bool isAdditive = false,
                                              AssetbundleModule::Progress cbProgress = nullptr);
  // The path needs its extension. Without an asset name, the file's stem is asked for:
  // "Audio/Once/Click.ogg" looks for "Click".
  template <class T>
  static engine::Later<AssetRef<T>> LoadAsset(const std::string& path, const std::string& assetName = "") {
    return Module().LoadAsset<T>(path, NameIn(path, assetName));
  }

  // In this and the following forms loadTakId runs before the function returns, and callBack later
  // gets the same id. Either may be null.
  static void LoadTexture(const std::string& path, CallBack<AssetRef<engine::Texture>> callBack,
                          TakeId loadTakId = nullptr);
  static void LoadPrefab(const std::string& name, CallBack<ObjectRef> callBack, TakeId loadTakId = nullptr);
  static void LoadModelPrefab(const std::string& name, CallBack<ObjectRef> callBack,
                              TakeId loadTakId = nullptr);
  // Unlike the awaited form, this one takes isAdditive after both callbacks, so an additive load
  // has to pass loadTakId too, if only as nullptr.
  static void LoadScene(const std::string& sceneName, std::function<void(int32_t loadId)> callBack,
                        TakeId loadTakId = nullptr, bool isAdditive = false,
                        AssetbundleModule::Progress cbProgress = nullptr);
  // T can't be deduced from a lambda, so callers have to write it out.
  template <class T>
  static void LoadAsset(const std::string& path, CallBack<AssetRef<T>> callBack, TakeId loadTakId = nullptr,
                        const std::string& assetName = "") {
    const int32_t id = NextLoadId(loadTakId);
    // The id is captured by value, so overlapping loads each keep their own even though the
    // counter moves on.
    LoadAsset<T>(path, assetName).Then([id, callBack = std::move(callBack)](const AssetRef<T>& asset) {
      if (callBack) callBack(id, asset);
    });
  }

 private:
  // Asked for anew on each call, so no pointer outlives the module. The result is dereferenced
  // unchecked: the module has to be there.
  static AssetbundleModule& Module() { return *GameFrameEntry::GetModule<AssetbundleModule>(); }
  // A given name always wins. The stem ends at the first dot, while LoadSpriteForAll cuts at the
  // last: "Lake.v2.png" gives "Lake" here and "Lake.v2" there.
  static std::string NameIn(const std::string& path, const std::string& assetName) {
    return assetName.empty() ? std::string(bundles::BundleNames::StemToFirstDot(path)) : assetName;
  }
  static int32_t NextLoadId(const TakeId& loadTakId);
  static engine::Later<engine::SpriteRef> LoadSpriteOf(const std::string& path, const std::string& assetName);

  // Raised before it is used, so 0 appears as an id only after the counter has wrapped.
  static inline int32_t loadIdCounter_ = 0;
};

}  // namespace GameFrame
