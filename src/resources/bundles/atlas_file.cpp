/*
 * Packs pictures and sprite tables into one block of bytes and reads them back. An atlas starts
 * with two numbers, the length of the sprite table and the count of pictures; the table follows as
 * JSON, then the pictures, each after its own length. Writing throws on content that breaks the
 * rules, while reading reports damage through the error text and an empty result. Both directions
 * use the same check that a sprite lies inside its picture.
 */
#include "resources/bundles/atlas_file.h"

#include <lz4.h>

#include <cstring>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "engine/base/large_bytes.h"

namespace bundles {
namespace {

using nlohmann::json;

constexpr char kPictureMagic[8] = {'K', 'L', 'P', 'X', 'l', 'z', '4', '1'};
// 8 bytes of magic, then 4 for the width and 4 for the height.
constexpr size_t kPictureHead = 16;
// Even a square of this side takes 4 * 16384 * 16384 = 1073741824 bytes, which still fits the int
// sizes LZ4 works with.
constexpr uint32_t kLargestSide = 16384;

void AppendNumber(std::string& bytes, uint32_t number) {
  // The lowest byte goes first whatever the machine's own order: 258 becomes 2, 1, 0, 0.
  for (int shift = 0; shift < 32; shift += 8) bytes += static_cast<char>(number >> shift);
}

uint32_t NumberAt(std::string_view bytes, size_t at) {
  uint32_t number = 0;
  // The cast to an unsigned byte keeps bytes from 128 up from turning negative and spoiling the
  // higher bits. The caller makes sure that 4 bytes are there.
  for (int i = 3; i >= 0; --i) number = number << 8 | static_cast<uint8_t>(bytes[at + i]);
  return number;
}

bool Fits(const AtlasSprite& sprite, const std::vector<engine::Pixels>& pictures) {
  if (sprite.picture < 0 || sprite.picture >= static_cast<int>(pictures.size())) return false;
  const engine::Pixels& picture = pictures[sprite.picture];
  // Subtracting from the picture's side avoids the overflow that x + width could have with numbers
  // read from a file. In a picture 100 wide, x 90 allows a width of 10 but not 11.
  return sprite.x >= 0 && sprite.y >= 0 && sprite.width >= 0 && sprite.height >= 0 &&
         sprite.width <= picture.width - sprite.x && sprite.height <= picture.height - sprite.y;
}

// The columns have no names, so their order is the format: ToSprite must read them in the same
// order.
json ToJson(const AtlasSprite& sprite) {
  return {sprite.name,     sprite.picture,  sprite.x,      sprite.y,          sprite.width,
          sprite.height,   sprite.size.x,   sprite.size.y, sprite.border.x,   sprite.border.y,
          sprite.border.z, sprite.border.w, sprite.over,   sprite.scaleHeight};
}

AtlasSprite ToSprite(const json& row) {
  AtlasSprite sprite;
  sprite.name = row.at(0).get<std::string>();
  int* const whole[] = {&sprite.picture, &sprite.x, &sprite.y, &sprite.width, &sprite.height};
  float* const units[] = {&sprite.size.x,   &sprite.size.y,   &sprite.border.x, &sprite.border.y,
                          &sprite.border.z, &sprite.border.w, &sprite.over,     &sprite.scaleHeight};
  // Column 0 was the name; 1 to 5 are whole numbers and 6 to 13 floats. A short row or a wrong
  // type throws a json exception, which ReadAtlas catches.
  size_t column = 1;
  for (int* value : whole) *value = row.at(column++).get<int>();
  for (float* value : units) *value = row.at(column++).get<float>();
  return sprite;
}

}  // namespace

std::string PackPicture(const engine::Pixels& pixels) {
  const int size = static_cast<int>(pixels.rgba.size());
  if (pixels.width <= 0 || pixels.height <= 0 ||
      pixels.rgba.size() != size_t(4) * pixels.width * pixels.height)
    throw std::invalid_argument("the picture has no pixels");
  std::string data(kPictureMagic, sizeof kPictureMagic);
  AppendNumber(data, pixels.width);
  AppendNumber(data, pixels.height);
  // Room for the worst case comes first, as data that won't compress can grow; the surplus is cut
  // off after packing.
  data.resize(kPictureHead + LZ4_compressBound(size));
  const int packed =
      LZ4_compress_default(reinterpret_cast<const char*>(pixels.rgba.data()), &data[kPictureHead], size,
                           static_cast<int>(data.size() - kPictureHead));
  data.resize(kPictureHead + packed);
  return data;
}

engine::Pixels UnpackPicture(std::string_view data, std::string& error) {
  if (data.size() < kPictureHead || std::memcmp(data.data(), kPictureMagic, sizeof kPictureMagic) != 0) {
    // Data without the magic is tried as an ordinary picture file.
    engine::Pixels pixels =
        engine::Pixels::Decode({reinterpret_cast<const uint8_t*>(data.data()), data.size()});
    if (pixels.rgba.empty()) error = "the picture can't be read";
    return pixels;
  }
  const uint32_t width = NumberAt(data, 8), height = NumberAt(data, 12);
  // Counted in 64 bits, because the sides haven't been checked yet and the product could overflow
  // 32.
  const uint64_t size = uint64_t(4) * width * height;
  // LZ4 makes at most 255 bytes out of one; a damaged size must not claim memory.
  if (!width || !height || width > kLargestSide || height > kLargestSide || size / 255 > data.size())
    return error = "the picture's size is damaged", engine::Pixels();
  engine::Pixels pixels{static_cast<int>(width), static_cast<int>(height), engine::LargeBytes(size)};
  const int unpacked =
      LZ4_decompress_safe(&data[kPictureHead], reinterpret_cast<char*>(pixels.rgba.data()),
                          static_cast<int>(data.size() - kPictureHead), static_cast<int>(size));
  // A shorter result counts as damage too, as part of the picture would be unset. LZ4 reports its
  // errors as negative numbers, which differ from size as well.
  if (unpacked != static_cast<int>(size)) return error = "the picture is damaged", engine::Pixels();
  return pixels;
}

std::string WriteAtlas(const AtlasContent& atlas) {
  auto rows = json::array();
  for (const AtlasSprite& sprite : atlas.sprites) {
    if (!Fits(sprite, atlas.pictures))
      throw std::invalid_argument("sprite outside of its atlas: " + sprite.name);
    rows.push_back(ToJson(sprite));
  }
  const std::string sprites = rows.dump();
  std::string data;
  AppendNumber(data, static_cast<uint32_t>(sprites.size()));
  AppendNumber(data, static_cast<uint32_t>(atlas.pictures.size()));
  data += sprites;
  for (const engine::Pixels& picture : atlas.pictures) {
    const std::string packed = PackPicture(picture);
    AppendNumber(data, static_cast<uint32_t>(packed.size()));
    data += packed;
  }
  return data;
}

std::optional<AtlasContent> ReadAtlas(std::string_view data, std::string& error) {
  const auto damaged = [&error] { return error = "the atlas is damaged", std::nullopt; };
  if (data.size() < 8) return damaged();
  const uint32_t spritesSize = NumberAt(data, 0), pictures = NumberAt(data, 4);
  // The 8 bytes of the head are taken off the length, which the check above allows, rather than
  // added to a number from the file that could wrap around.
  if (spritesSize > data.size() - 8) return damaged();
  // With false as the last argument a parse error doesn't throw but gives a value that is no
  // array, which is turned down further below.
  const auto rows = json::parse(data.substr(8, spritesSize), nullptr, false);
  data.remove_prefix(8 + spritesSize);

  AtlasContent atlas;
  for (uint32_t i = 0; i < pictures; ++i) {
    if (data.size() < 4 || NumberAt(data, 0) > data.size() - 4) return damaged();
    const uint32_t size = NumberAt(data, 0);
    atlas.pictures.push_back(UnpackPicture(data.substr(4, size), error));
    // UnpackPicture has already set the error.
    if (atlas.pictures.back().rgba.empty()) return std::nullopt;
    data.remove_prefix(4 + size);
  }
  // The sprites wait until the pictures are read, since Fits needs their sizes.
  try {
    if (!rows.is_array()) return damaged();
    for (const json& row : rows) {
      atlas.sprites.push_back(ToSprite(row));
      if (!Fits(atlas.sprites.back(), atlas.pictures)) return damaged();
    }
  } catch (const json::exception&) {
    return damaged();
  }
  return atlas;
}

}  // namespace bundles
