#pragma once
// A bundle: a file that holds one asset, or several that always go together (all tables of the game).
//
//   32 bytes   the tag "keylight", zero-padded; manifests tell readers to begin behind it
//    4 bytes   "KLBF"
//    4 bytes   format version, 1
//    4 bytes   length of the index
//   index      JSON array of [name, type, offset, size], in order; offsets count from the end of the index
//   contents
//
// Numbers are little-endian. The same assets give the same file, byte by byte.
//
// What an asset of each type holds:
//   template   XML of engine/assets/template.h: screens, items, effects, models
//   scene      the same for a scene, one a bundle
//   text       UTF-8 text: tables (JSON), note files, language texts
//   atlas      WriteAtlas of atlas_file.h: pictures with their sprites
//   texture    PackPicture of atlas_file.h, or a PNG, JPEG or WebP file
//   sound      an ogg, mp3 or wav file
//   material   text
//   raw        any bytes
//   manifest   BundleManifest below: which bundles need which others
// Names of bundles and assets: bundle_names.h. Lists of bundle files: patch_manifest.h.
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace bundles {

enum class AssetType : uint8_t { Template, Scene, Text, Atlas, Texture, Sound, Material, Raw, Manifest };
std::string_view NameOf(AssetType type);

constexpr uint64_t kLeadingBytes = 32;

class BundleWriter {
 public:
  // Throws std::invalid_argument when the name is empty or taken; names differ by more than upper and lower
  // case.
  void Add(std::string name, AssetType type, std::string content);
  // The whole file, with its leading bytes.
  std::string Bytes() const;

 private:
  struct Asset {
    std::string name;
    AssetType type;
    std::string content;
  };
  std::vector<Asset> assets_;
};

// An opened bundle file. Only the index is kept in memory. Any thread.
class BundleFile {
 public:
  struct Asset {
    std::string name;
    AssetType type;
    uint64_t offset, size;  // in the file
  };

  // `start`: where the bundle begins in the file, 0 or kLeadingBytes. None when it is missing or damaged.
  static std::shared_ptr<const BundleFile> Open(const std::string& path, uint64_t start, std::string& error);

  const std::vector<Asset>& Assets() const { return assets_; }
  const Asset* Find(std::string_view name) const;  // without regard to case
  std::optional<std::string> Read(const Asset& asset, std::string& error) const;
  const std::string& Path() const { return path_; }

 private:
  std::string path_;
  uint64_t fileSize_ = 0;
  std::vector<Asset> assets_;
};

// Per bundle all others that must be there first, directly or through others.
struct BundleManifest {
  std::map<std::string, std::vector<std::string>> needs;

  std::string ToText() const;
  static std::optional<BundleManifest> Parse(std::string_view text, std::string& error);
};

}  // namespace bundles
