/*
 * Answers where a shipped bundle lies and whether its file is unchanged, from a list that must be
 * read first; until then no bundle is known.
 */
#include "resources/bundles/streaming_manifest_reader.h"

#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

void StreamingManifestReader::ReadStreamingPatchManifest(const std::string& text) {
  // PatchManifest takes empty text for an empty list, so text without a separator is refused here,
  // before it replaces the present list.
  if (text.find('|') == text.npos) throw GameFrameException("This is no list of bundles.");
  manifest_ = PatchManifest(
      text, [](const std::string& problem) { CLog::Error("A bundle is left out. " + problem); });
}

std::string StreamingManifestReader::PathOf(const PatchElement& element) {
  return GamePath::Instance().StreamingAssetsPath() + "/System/" + element.ObfuscatorName;
}

bool StreamingManifestReader::CheckContentIntegrity(const std::string& bundleName) {
  // Asking the list first spares unknown names the warning that GetAssetBundleInfo logs.
  return manifest_.ContainsByBundleName(bundleName) && GetAssetBundleInfo(bundleName).IsIntact();
}

BundleAssetInfo StreamingManifestReader::GetAssetBundleInfo(const std::string& bundleName) {
  const PatchElement* element = manifest_.TryGetValue(bundleName);
  if (!element) {
    CLog::Warning("Not found element in patch manifest : " + bundleName);
    // LocalPath stays empty, which means that the bundle is not on the device.
    return {bundleName};
  }
  return {.BundleName = bundleName,
          .LocalPath = PathOf(*element),
          .Version = element->Version,
          .IsEncrypAB = manifest_.IsEncrypAB,
          .MD5 = element->MD5};
}

}  // namespace GameFrame
