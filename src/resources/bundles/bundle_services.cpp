/*
 * Checks a bundle by reading its whole file; when no MD5 is known, being readable is enough.
 */
#include "resources/bundles/bundle_services.h"

#include "engine/files/files.h"
#include "framework/core/storage/md5_utils.h"

namespace GameFrame {

bool BundleAssetInfo::IsIntact() const {
  const auto file = engine::files::Read(PlainPath());
  return file && (MD5.empty() || MD5Utils::MD5(*file) == MD5);
}

}  // namespace GameFrame
