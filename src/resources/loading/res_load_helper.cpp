/*
 * Forwards each request to ResourcesModule after putting the folder, and for materials the
 * extension, around the name. It keeps no state; callbacks and args are moved on to the module,
 * which answers on a later frame.
 */
#include "resources/loading/res_load_helper.h"

#include "framework/core/modules/game_frame_entry.h"

namespace GameFrame {
namespace {

// Dereferenced unchecked, so the module has to exist before the first request.
ResourcesModule& Module() {
  return *GameFrameEntry::GetModule<ResourcesModule>();
}

}  // namespace

void ResLoadHelper::LoadAsset(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadAsset(name, std::move(callback), std::move(args));
}
void ResLoadHelper::LoadAssetNoExtName(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadAssetNoExtName(name, std::move(callback), std::move(args));
}
void ResLoadHelper::LoadPrefab(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadPrefab("Prefabs/" + name, std::move(callback), std::move(args));
}
void ResLoadHelper::LoadModelPrefab(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadPrefab("Model/" + name, std::move(callback), std::move(args));
}
// "Wood" becomes "Materials/Wood.mat".
void ResLoadHelper::LoadMaterial(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadAsset("Materials/" + name + ".mat", std::move(callback), std::move(args));
}
// The caller gives the extension, "Bg/Lake.png", whereas LoadHelper::LoadTexture adds ".png"
// itself.
void ResLoadHelper::LoadTexture(const std::string& name, Handler callback, AssetArgs args) {
  Module().LoadAsset("Textures/" + name, std::move(callback), std::move(args));
}
void ResLoadHelper::LoadScene(const std::string& scenePath, Handler callback, bool isAdditive,
                              ResourcesModule::LoadProgressHandler progress) {
  Module().LoadScene(scenePath, std::move(callback), isAdditive, std::move(progress));
}

}  // namespace GameFrame
