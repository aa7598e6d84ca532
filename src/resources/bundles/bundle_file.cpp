/*
 * Writes bundles of named assets and reads single assets back from them. A bundle begins with
 * leading bytes, then a short head, a JSON index and the contents end to end. Open reads only the
 * head and the index, and checks that the ranges lie within the file; Read later fetches one
 * asset's bytes from disk by the range that Open stored. The manifest is a separate JSON text that
 * lists, per bundle, the names of others.
 */
#include "resources/bundles/bundle_file.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "resources/bundles/bundle_names.h"

namespace bundles {
namespace {

constexpr std::string_view kTag = "keylight";
constexpr std::string_view kMagic = "KLBF";
constexpr uint32_t kVersion = 1;
// 4 bytes each for the magic, the version and the length of the index.
constexpr size_t kHeadSize = 12;
// 16 << 20 is 16777216 bytes; the limit keeps a damaged length from claiming more memory than
// that.
constexpr uint32_t kLargestIndex = 16 << 20;

// The position of a name is the number of its AssetType, in both directions. The order must follow
// the enum, and a new type needs its name at the matching place.
constexpr std::array<std::string_view, 9> kTypeNames = {"template", "scene",    "text", "atlas",   "texture",
                                                        "sound",    "material", "raw",  "manifest"};

std::optional<AssetType> TypeOf(std::string_view name) {
  const auto found = std::find(kTypeNames.begin(), kTypeNames.end(), name);
  if (found == kTypeNames.end()) return std::nullopt;
  return static_cast<AssetType>(found - kTypeNames.begin());
}

void AppendNumber(std::string& bytes, uint32_t number) {
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
}

uint32_t NumberAt(const char* bytes) {
  uint32_t number = 0;
  for (int i = 3; i >= 0; --i) number = number << 8 | static_cast<uint8_t>(bytes[i]);
  return number;
}

bool ReadAt(std::ifstream& file, uint64_t offset, char* into, uint64_t size) {
  file.seekg(static_cast<std::streamoff>(offset));
  file.read(into, static_cast<std::streamsize>(size));
  // A read that gets fewer bytes than asked sets the fail bit and gives false; one that ends
  // exactly at the end of the file is still good.
  return file.good();
}

// False when a row is malformed, repeats a name or points outside the contents.
bool ReadIndex(const std::string& text, uint64_t contents, uint64_t fileSize,
               std::vector<BundleFile::Asset>& assets) {
  const auto index = nlohmann::json::parse(text, nullptr, false);
  if (!index.is_array()) return false;
  for (const auto& row : index) {
    if (!row.is_array() || row.size() != 4 || !row[0].is_string() || !row[1].is_string() ||
        !row[2].is_number_unsigned() || !row[3].is_number_unsigned())
      return false;
    const auto type = TypeOf(row[1].get_ref<const std::string&>());
    // The caller has checked that contents is no larger than fileSize, or this would wrap around.
    const uint64_t offset = row[2], size = row[3], room = fileSize - contents;
    // The size is compared with what is left after the offset, so no sum can overflow: with room
    // 100 and offset 90, a size of 20 is refused as more than 10.
    if (!type || offset > room || size > room - offset) return false;
    // Offsets in the index count from the start of the contents; from here on they count from the
    // start of the file.
    assets.push_back({row[0], *type, contents + offset, size});
  }
  return true;
}

}  // namespace

std::string_view NameOf(AssetType type) {
  return kTypeNames[static_cast<size_t>(type)];
}

void BundleWriter::Add(std::string name, AssetType type, std::string content) {
  if (name.empty()) throw std::invalid_argument("an asset of a bundle has no name");
  // Names are compared as Find compares them, so two that Find could not tell apart are refused
  // here.
  for (const Asset& asset : assets_)
    if (BundleNames::Same(asset.name, name))
      throw std::invalid_argument("two assets of a bundle are named " + name);
  assets_.push_back({std::move(name), type, std::move(content)});
}

std::string BundleWriter::Bytes() const {
  auto index = nlohmann::json::array();
  // Counting from the start of the contents keeps the offsets independent of the index's own
  // length. Contents of 10 and 5 bytes get the offsets 0 and 10.
  uint64_t offset = 0;
  for (const Asset& asset : assets_) {
    index.push_back({asset.name, NameOf(asset.type), offset, asset.content.size()});
    offset += asset.content.size();
  }
  const std::string indexText = index.dump();

  std::string bytes(kTag);
  bytes.reserve(kLeadingBytes + kHeadSize + indexText.size() + offset);
  // Zero bytes fill the space between the tag and kLeadingBytes, where the head begins.
  bytes.resize(kLeadingBytes);
  bytes += kMagic;
  AppendNumber(bytes, kVersion);
  AppendNumber(bytes, static_cast<uint32_t>(indexText.size()));
  bytes += indexText;
  for (const Asset& asset : assets_) bytes += asset.content;
  return bytes;
}

// start is where the head lies in the file; for bytes just as the writer makes them, that is
// kLeadingBytes. On failure the result is null and error holds the reason.
std::shared_ptr<const BundleFile> BundleFile::Open(const std::string& path, uint64_t start,
                                                   std::string& error) {
  std::error_code missing;
  const uint64_t fileSize = std::filesystem::file_size(path, missing);
  std::ifstream file(path, std::ios::binary);
  if (missing || !file) return error = "there is no such file", nullptr;

  std::array<char, kHeadSize> head;
  if (fileSize < start + kHeadSize || !ReadAt(file, start, head.data(), kHeadSize) ||
      std::string_view(head.data(), kMagic.size()) != kMagic)
    return error = "the file is no bundle", nullptr;
  if (NumberAt(&head[4]) != kVersion)
    return error = "the bundle has the unknown format " + std::to_string(NumberAt(&head[4])), nullptr;

  auto bundle = std::make_shared<BundleFile>();
  const uint32_t indexSize = NumberAt(&head[8]);
  const uint64_t contents = start + kHeadSize + indexSize;
  // Both checks come before the index gets its memory, and the second also keeps ReadIndex from
  // subtracting below zero.
  if (indexSize > kLargestIndex || contents > fileSize) return error = "the bundle is cut off", nullptr;
  std::string index(indexSize, '\0');
  if (!ReadAt(file, start + kHeadSize, index.data(), indexSize) ||
      !ReadIndex(index, contents, fileSize, bundle->assets_))
    return error = "the bundle's index is damaged", nullptr;
  bundle->path_ = path;
  bundle->fileSize_ = fileSize;
  return bundle;
}

// Gives the first match or null. The pointer leads into the bundle's own list, so it must not
// outlive the bundle.
const BundleFile::Asset* BundleFile::Find(std::string_view name) const {
  for (const Asset& asset : assets_)
    if (BundleNames::Same(asset.name, name)) return &asset;
  return nullptr;
}

std::optional<std::string> BundleFile::Read(const Asset& asset, std::string& error) const {
  std::error_code missing;
  // The stored ranges fit the file as Open saw it, so a different size ends the read.
  if (std::filesystem::file_size(path_, missing) != fileSize_ || missing)
    return error = "the file has changed since it was opened", std::nullopt;
  // The file is opened anew for each read, so that calls share no stream position.
  std::ifstream file(path_, std::ios::binary);
  std::string content(asset.size, '\0');
  if (!file || !ReadAt(file, asset.offset, content.data(), asset.size))
    return error = "the file can't be read", std::nullopt;
  return content;
}

std::string BundleManifest::ToText() const {
  auto json = nlohmann::json::object();
  for (const auto& [bundle, others] : needs) json[bundle] = others;
  return json.dump(1);
}

std::optional<BundleManifest> BundleManifest::Parse(std::string_view text, std::string& error) {
  const auto json = nlohmann::json::parse(text, nullptr, false);
  BundleManifest manifest;
  // Anything but an object, a failed parse included, skips the loop and ends in the error.
  bool good = json.is_object();
  for (auto bundle = json.begin(); good && bundle != json.end(); ++bundle) {
    // The types are checked before the conversion, which would throw on an entry that is no
    // string. An empty list passes.
    good = bundle->is_array() &&
           std::all_of(bundle->begin(), bundle->end(), [](auto& x) { return x.is_string(); });
    if (good) manifest.needs[bundle.key()] = bundle->get<std::vector<std::string>>();
  }
  if (!good) return error = "the manifest is no JSON object of lists", std::nullopt;
  return manifest;
}

}  // namespace bundles
