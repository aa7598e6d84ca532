#include "resources/bundles/streaming_manifest_reader.h"

#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

void StreamingManifestReader::ReadStreamingPatchManifest(const std::string& text) {
  if (text.find('|') == text.npos) throw GameFrameException("This is no list of bundles.");
  manifest_ = PatchManifest(
      text, [](const std::string& problem) { CLog::Error("A bundle is left out. " + problem); });
}

BundleAssetInfo StreamingManifestReader::GetAssetBundleInfo(const std::string& bundleName) {
  const PatchElement* element = manifest_.TryGetValue(bundleName);
  if (!element) {
    CLog::Warning("Not found element in patch manifest : " + bundleName);
    return {bundleName};
  }
  return {bundleName, GamePath::Instance().StreamingAssetsPath() + "/System/" + element->ObfuscatorName, "",
          element->Version, manifest_.IsEncrypAB};
}

}  // namespace GameFrame
