#pragma once
#include <string>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "resources/bundles/patch_manifest.h"

namespace GameFrame {

// The files that were downloaded and found whole, by the digest of their content. Each change writes the
// index.
class PatchCache {
 public:
  // Files that are gone or have another size are left out: they will be fetched again.
  static PatchCache LoadCache();
  void SaveCache() const;

  void CacheDownloadPatchFile(const PatchElement& element) { CacheDownloadPatchFiles({element}); }
  void CacheDownloadPatchFiles(const std::vector<PatchElement>& elements);
  // Deletes their files, too.
  void RemoveCashPatchFiles(const std::vector<PatchElement>& elements);

  // Deletes what no entry names: parts of files and the like.
  void RemoveLeftovers() const;

  bool ContainsByMD5(const PatchElement& element) const { return dicPatchInfo_.ContainsKey(element.MD5); }
  const OrderedMap<std::string, PatchElement>& DicPatchInfo() const { return dicPatchInfo_; }

  // Where the element's file lies, or belongs: under its own name, unless other content has that. Empty for a
  // name that would leave the folder.
  std::string PathOf(const PatchElement& element) const;

 private:
  PatchElement Placed(PatchElement element) const;

  OrderedMap<std::string, PatchElement> dicPatchInfo_;
};

}  // namespace GameFrame
