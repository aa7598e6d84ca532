#pragma once
// The list of the bundle files of one resource version, shipped with the game or given out by a server.
//
// clang-format off
//   ResourceVersion|ResourceVersionData[|x|y]     a header of four fields: bundles begin behind 32 leading bytes
//   EName|ObfuscatorName|MD5|Size[|Version]       one line a bundle
// clang-format on
//
// The shipped content folder holds it as "ABFiles.txt" and as "AssetFile_Local.db", and the bundles as
// "System/" + ObfuscatorName. It is made like this:
//
//   GameFrame::PatchManifest manifest(version, "2027-01", true);
//   manifest.Add({bundleName, bundles::BundleNames::StoredName(bundleName), md5, size, version});
//   manifest.GetText();
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "framework/core/data/ordered_map.h"
#include "framework/core/data/record.h"

namespace GameFrame {

struct PatchElement {
  std::string EName;           // the bundle's name
  std::string ObfuscatorName;  // its file's name, locally and on the server
  std::string MD5;             // of the whole file, 32 lower-case digits
  uint64_t Size = 0;           // of the whole file
  int32_t Version = 0;

  GF_RECORD(EName, ObfuscatorName, MD5, Size, Version)

  std::string GetFileString() const;
};

class PatchManifest {
 public:
  PatchManifest() = default;
  PatchManifest(int32_t resourceVersion, std::string resourceVersionData, bool leadingBytes);
  // Throws GameFrameException for damaged text, and for file names that could leave their folder. With `tell`
  // such a line is told and left out instead.
  explicit PatchManifest(std::string_view text,
                         const std::function<void(const std::string& problem)>& tell = nullptr);

  bool IsEncrypAB = false;  // bundles begin behind 32 leading bytes
  int32_t ResourceVersion = 0;
  std::string ResourceVersionData;

  const OrderedMap<std::string, PatchElement>& DicPatchInfo() const { return elements_; }
  const PatchElement* TryGetValue(std::string_view name) const { return elements_.Find(name); }
  bool ContainsByBundleName(std::string_view name) const { return elements_.ContainsKey(name); }
  bool ContainsByMD5(const PatchElement& element) const;
  // 1: the element is newer than what stands here, or unknown; 0: the same version; 2: older.
  int CheckVer(const PatchElement& element) const;

  // Throws GameFrameException when the name is taken or the file name is not allowed.
  void Add(PatchElement element);
  std::string GetText() const;

 private:
  void ReadHeader(std::string_view line);
  void ReadElement(std::string_view line);

  OrderedMap<std::string, PatchElement> elements_;
};

}  // namespace GameFrame
