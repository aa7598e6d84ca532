#include "resources/bundles/streaming_manifest_reader.h"

#include "engine/files/files.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {

void StreamingManifestReader::ReadStreamingPatchManifest(const std::string& text) {
  if (text.find('|') == text.npos) throw GameFrameException("This is no list of bundles.");
  manifest_ = PatchManifest(
      text, [](const std::string& problem) { CLog::Error("A bundle is left out. " + problem); });
}

std::string StreamingManifestReader::PathOf(const PatchElement& element) {
  return GamePath::Instance().StreamingAssetsPath() + "/System/" + element.ObfuscatorName;
}

bool StreamingManifestReader::CheckContentIntegrity(const std::string& bundleName) {
  const PatchElement* const element = manifest_.TryGetValue(bundleName);
  const auto file = element ? engine::files::Read(PathOf(*element)) : std::nullopt;
  return file && MD5Utils::MD5(*file) == element->MD5;
}

BundleAssetInfo StreamingManifestReader::GetAssetBundleInfo(const std::string& bundleName) {
  const PatchElement* element = manifest_.TryGetValue(bundleName);
  if (!element) {
    CLog::Warning("Not found element in patch manifest : " + bundleName);
    return {bundleName};
  }
  return {bundleName, PathOf(*element), "", element->Version, manifest_.IsEncrypAB};
}

}  // namespace GameFrame
