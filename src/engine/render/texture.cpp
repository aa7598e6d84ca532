#include "engine/render/texture.h"

#include <SDL2/SDL_image.h>

#include <array>
#include <cstring>
#include <map>
#include <set>
#include <utility>

#include "engine/base/log.h"
#include "engine/render/device.h"
#include "engine/render/loaded_sprites.h"
#include "engine/render/surface.h"
#include "engine/render/texture_levels.h"

namespace engine {
namespace {

struct SurfaceFree {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceFree>;

// By atlas, then by name, so that an atlas leaves in one step.
using Atlas = std::map<std::string, SpriteRef, std::less<>>;
std::map<std::string, Atlas, std::less<>>& Atlases() {
  // Never destroyed: bundles take their sprites out until the very end of the program.
  static auto& atlases = *new std::map<std::string, Atlas, std::less<>>;
  return atlases;
}

// "ui/button/on" gives "ui" and "button/on"; a name without a slash belongs to the atlas with the
// empty name. Both views point into `name` and live no longer than it.
std::pair<std::string_view, std::string_view> Split(std::string_view name) {
  const size_t slash = name.find('/');
  if (slash == std::string_view::npos) return {"", name};
  return {name.substr(0, slash), name.substr(slash + 1)};
}

// A sprite of one colour. Made anew for every window, since textures end with it.
class PlainSprite {
 public:
  PlainSprite(std::string name, std::array<uint8_t, 4> color) : name_(std::move(name)), color_(color) {}
  SpriteRef Get() {
    // Notes the present device number and compares the one before it: the same number means that
    // the sprite can be used again.
    if (std::exchange(madeFor_, Device::Number()) == Device::Number()) return sprite_;
    Pixels pixels{4, 4, {}};
    for (int i = 0; i < 16; ++i) pixels.rgba.insert(pixels.rgba.end(), color_.begin(), color_.end());
    auto sprite = std::make_shared<Sprite>();
    sprite->name = name_;
    sprite->texture = Texture::Make(pixels, false);
    // A box without extent in the middle of the picture: wherever it is sampled, it gives the same
    // point.
    sprite->uv = {0.5f, 0.5f, 0, 0};
    sprite->size = {8, 8};
    return sprite_ = std::move(sprite);
  }

 private:
  std::string name_;
  std::array<uint8_t, 4> color_;
  int madeFor_ = 0;
  SpriteRef sprite_;
};

}  // namespace

Pixels FromSurface(SDL_Surface* surface) {
  if (!surface) return {};
  // The converted copy is freed on return; the surface passed in remains the caller's.
  const Surface rgba(SDL_ConvertSurfaceFormat(surface, SDL_PIXELFORMAT_RGBA32, 0));
  if (!rgba) return {};
  Pixels pixels{rgba->w, rgba->h, std::vector<uint8_t>(static_cast<size_t>(rgba->w) * rgba->h * 4)};
  const size_t row = static_cast<size_t>(rgba->w) * 4;
  // Copied row by row, because a surface may have padding after each row (pitch above width × 4),
  // while Pixels has none.
  for (int y = 0; y < rgba->h; ++y)
    std::memcpy(&pixels.rgba[y * row], static_cast<const uint8_t*>(rgba->pixels) + y * rgba->pitch, row);
  return pixels;
}

Pixels Pixels::Decode(std::span<const uint8_t> file) {
  SDL_RWops* source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  // The 1 makes SDL_image close the source, even on failure. The temporary Surface lives until
  // FromSurface has returned, and a failed load reaches it as null, which gives empty pixels.
  return source ? FromSurface(Surface(IMG_Load_RW(source, 1)).get()) : Pixels{};
}

bool Pixels::SavePng(const std::string& path) const {
  if (rgba.empty()) return false;
  // The surface borrows the pixels instead of copying them. SDL asks for a pointer that isn't
  // const, but saving only reads.
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(rgba.data()), width, height,
                                                           32, width * 4, SDL_PIXELFORMAT_RGBA32));
  return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

std::shared_ptr<Texture> Texture::Make(Pixels pixels, bool mipmaps, bool repeat) {
  return Device::Get().MakeTexture(TextureLevels(std::move(pixels), mipmaps), repeat);
}

std::shared_ptr<Texture> Texture::Make(TextureLevels levels) {
  return Device::Get().MakeTexture(std::move(levels), false);
}

std::shared_ptr<Texture> Texture::Make(TextureLevels levels, std::function<TextureLevels()> again) {
  return Device::Get().MakeTexture(std::move(levels), false, std::move(again));
}

SpriteRef Sprites::Find(std::string_view name) {
  const auto [atlasName, spriteName] = Split(name);
  const auto atlas = Atlases().find(atlasName);
  if (atlas == Atlases().end()) return nullptr;
  const auto sprite = atlas->second.find(spriteName);
  return sprite == atlas->second.end() ? nullptr : sprite->second;
}

SpriteRef Sprites::Get(std::string_view name) {
  if (SpriteRef sprite = Find(name)) return sprite;
  // Remembers names already reported, so that a sprite asked for again and again is logged once.
  static std::set<std::string, std::less<>> reported;
  if (reported.emplace(name).second)
    Log::Write(LogKind::Warning, "No sprite \"" + std::string(name) + "\"; a faint one stands in for it");
  static PlainSprite standIn("missing", {120, 135, 200, 70});  // texts stay readable on it
  return standIn.Get();
}

std::vector<SpriteRef> LoadedSprites() {
  std::vector<SpriteRef> sprites;
  for (const auto& [name, atlas] : Atlases())
    for (const auto& [own, sprite] : atlas) sprites.push_back(sprite);
  return sprites;
}

void Sprites::Add(SpriteRef sprite) {
  const auto [atlas, name] = Split(sprite->name);
  // Both keys are copied into strings before the pointer is moved into the map, so the views into
  // the sprite's name hold long enough. A sprite of the same name is replaced.
  Atlases()[std::string(atlas)][std::string(name)] = std::move(sprite);
}

void Sprites::RemoveAtlas(std::string_view atlas) {
  const auto found = Atlases().find(atlas);
  // Only the register lets go: sprites still held elsewhere live on, though Find no longer knows
  // them.
  if (found != Atlases().end()) Atlases().erase(found);
}

SpriteRef Sprites::White() {
  static PlainSprite white("white", {255, 255, 255, 255});
  return white.Get();
}

SpriteRef Sprites::Whole(std::shared_ptr<Texture> texture) {
  auto sprite = std::make_shared<Sprite>();
  // The size must be read before the texture is moved away in the next line.
  sprite->size = {texture->Width(), texture->Height()};
  sprite->texture = std::move(texture);
  return sprite;
}

}  // namespace engine
