#include "resources/bundles/streaming_manifest_reader.h"

#include "framework/core/storage/game_path.h"

namespace GameFrame {

BundleAssetInfo StreamingManifestReader::GetAssetBundleInfo(const std::string& bundleName) {
  const PatchElement* element = manifest_.TryGetValue(bundleName);
  if (!element) return {bundleName};
  return {bundleName, GamePath::Instance().StreamingAssetsPath() + "/System/" + element->ObfuscatorName, "",
          element->Version, manifest_.IsEncrypAB};
}

}  // namespace GameFrame
