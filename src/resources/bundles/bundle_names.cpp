/*
 * Turns the paths that code asks for into bundle names, takes paths apart and compares names. The
 * builders differ only in the folder and extension that they pass to one shared helper, which
 * lowers the result and adds the bundle suffix. No state is kept and no path is checked, so even
 * an empty one gives a name.
 */
#include "resources/bundles/bundle_names.h"

#include <algorithm>
#include <cstdint>

namespace bundles {
namespace {

// Only ASCII letters change; the bytes of other UTF-8 characters stay as they are.
char LowerChar(char c) {
  return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c;
}

std::string Join(std::string_view folder, std::string_view path, std::string_view extension) {
  std::string name(folder);
  name.append(path).append(extension);
  return BundleNames::Lower(name).append(BundleNames::BundleSuffix);
}

}  // namespace

std::string BundleNames::Asset(std::string_view path) {
  return Join("", path, "");
}
std::string BundleNames::Prefab(std::string_view path) {
  return Join("", path, ".prefab");
}
std::string BundleNames::Scene(std::string_view path) {
  return Join("scene/", path, SceneSuffix);
}
std::string BundleNames::Atlas(std::string_view atlas) {
  return Join("UIAtlas/", atlas, ".spriteatlas");
}
std::string BundleNames::Material(std::string_view path) {
  return Join("Materials/", path, ".mat");
}
std::string BundleNames::Texture(std::string_view path) {
  return Join("Textures/", path, ".png");
}

std::string_view BundleNames::Last(std::string_view path) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is returned.
  return path.substr(path.rfind('/') + 1);
}
std::string_view BundleNames::StemToFirstDot(std::string_view path) {
  const auto last = Last(path);
  // For a/b.c.d this gives b, where StemToLastDot gives b.c; without a dot both keep the whole
  // name.
  return last.substr(0, last.find('.'));
}
std::string_view BundleNames::StemToLastDot(std::string_view path) {
  const auto last = Last(path);
  return last.substr(0, last.rfind('.'));
}

bool BundleNames::IsMedia(std::string_view name) {
  return name.find('/') != name.npos && !name.ends_with(BundleSuffix);
}

std::string BundleNames::StoredName(std::string_view bundleName) {
  uint64_t hash = 0xcbf29ce484222325;
  // FNV-1a with 64 bits, over the bytes as they come: upper and lower case count as different
  // here.
  for (const char c : bundleName) hash = (hash ^ static_cast<uint8_t>(c)) * 0x100000001b3;
  std::string name;
  // Sixteen hex digits, highest first and with leading zeros, so that a stored name always has 20
  // characters.
  for (int shift = 60; shift >= 0; shift -= 4) name += "0123456789abcdef"[hash >> shift & 15];
  return name + ".dat";
}

std::string BundleNames::Lower(std::string_view text) {
  std::string lower(text);
  std::transform(lower.begin(), lower.end(), lower.begin(), LowerChar);
  return lower;
}

bool BundleNames::Same(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return LowerChar(x) == LowerChar(y); });
}

}  // namespace bundles
