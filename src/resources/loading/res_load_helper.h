#pragma once
#include <string>

#include "resources/loading/resources_module.h"

namespace GameFrame {

// The short way to ResourcesModule, with the folders of the common kinds of assets.
class ResLoadHelper {
 public:
  using Handler = ResourcesModule::LoadAssetCompleteHandler;

  static void LoadAsset(const std::string& name, Handler callback, AssetArgs args = {});
  static void LoadAssetNoExtName(const std::string& name, Handler callback, AssetArgs args = {});
  static void LoadPrefab(const std::string& name, Handler callback, AssetArgs args = {});  // in "Prefabs/"
  static void LoadModelPrefab(const std::string& name, Handler callback, AssetArgs args = {});  // in "Model/"
  static void LoadMaterial(const std::string& name, Handler callback,
                           AssetArgs args = {});  // in "Materials/"
  static void LoadTexture(const std::string& name, Handler callback,
                          AssetArgs args = {});  // in "Textures/", with extension
  static void LoadScene(const std::string& scenePath, Handler callback, bool isAdditive = false,
                        ResourcesModule::LoadProgressHandler progress = nullptr);
};

}  // namespace GameFrame
