#pragma once
#include <string>

#include "resources/bundles/bundle_services.h"
#include "resources/bundles/patch_manifest.h"

namespace GameFrame {

// The bundles that were shipped with the game, by their list "ABFiles.txt".
class StreamingManifestReader : public IBundleServices {
 public:
  // A damaged line costs its bundle only, and a log line. Throws GameFrameException for what is no list.
  void ReadStreamingPatchManifest(const std::string& text);
  const PatchManifest& Manifest() const { return manifest_; }

  // Whether the file is still as it was shipped. Any thread.
  bool CheckContentIntegrity(const std::string& bundleName) override;
  BundleAssetInfo GetAssetBundleInfo(const std::string& bundleName) override;
  bool CheckHaveLocalAsset(const std::string& bundleName) override {
    return manifest_.ContainsByBundleName(bundleName);
  }

 private:
  static std::string PathOf(const PatchElement& element);

  PatchManifest manifest_;
};

}  // namespace GameFrame
