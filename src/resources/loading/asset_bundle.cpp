/*
 * Loads the assets of a bundle file in two stages. Unpacking reads and decodes an asset's content
 * and leaves a maker, a function that can later create the shared object; taking an item runs its
 * maker once and remembers the result. Large assets are remembered only weakly, so when their last
 * user is gone the next load unpacks them from the file again. Atlases are the exception: once
 * opened, the bundle holds them itself, and it can exchange their pictures when the screen size
 * changes.
 */
#include "resources/loading/asset_bundle.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/audio/audio_clip.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "engine/render/painter.h"
#include "engine/render/texture_levels.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "framework/core/data/json.h"
#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_names.h"

namespace GameFrame {
namespace {

using bundles::AssetType;
using bundles::BundleNames;

struct UnpackedAtlas {
  std::vector<bundles::AtlasSprite> sprites;
  std::vector<engine::SpriteShape> shapes;  // of the sprites
  std::vector<engine::TextureLevels> pictures;

  explicit UnpackedAtlas(bundles::AtlasContent content) : sprites(std::move(content.sprites)) {
    // The shapes need the raw pixels, so they are made before the loop below moves the pictures
    // away. Borders are scaled from sprite units to pixels: 200 pixels for a size of 100 double
    // them. The 1 in max keeps a zero size from dividing by zero.
    for (const bundles::AtlasSprite& sprite : sprites)
      shapes.push_back(engine::SpriteShape::Of(
          content.pictures[sprite.picture], sprite.x, sprite.y, sprite.width, sprite.height,
          sprite.border * (static_cast<float>(sprite.width) / std::max(sprite.size.x, 1.f))));
    for (engine::Pixels& picture : content.pictures) {
      // What fills the screen is never drawn much smaller.
      const bool isBackground = sprites.size() == 1 && picture.width >= engine::Screen::kReference.x;
      // False only for an atlas with a single sprite whose picture is at least as wide as the
      // reference screen.
      pictures.emplace_back(std::move(picture), !isBackground);
    }
  }
};

// Reads an atlas's content once more.
using Again = std::function<std::optional<std::string>()>;

// Reads and decodes the whole atlas to get one of its pictures. When that fails, a single
// transparent pixel stands in, since the caller needs some picture in any case.
engine::TextureLevels ReadAgain(const Again& again, size_t picture) {
  std::string error;
  const auto content = again();
  auto atlas = content ? bundles::ReadAtlas(*content, error) : std::nullopt;
  if (!atlas || picture >= atlas->pictures.size()) return {engine::Pixels{1, 1, {0, 0, 0, 0}}, false};
  return std::move(UnpackedAtlas(std::move(*atlas)).pictures[picture]);
}

// Makes one texture for each picture, shared by the sprites on it. The sprites come out in the
// order of the atlas file, on which SpriteAtlas::Redraw relies when it pairs old and new ones.
SpriteAtlas::Sprites MakeSprites(const std::string& name, UnpackedAtlas atlas, const Again& again) {
  std::vector<std::shared_ptr<engine::Texture>> textures;
  for (size_t i = 0; i < atlas.pictures.size(); ++i)
    textures.push_back(
        engine::Texture::Make(std::move(atlas.pictures[i]), [again, i] { return ReadAgain(again, i); }));
  SpriteAtlas::Sprites sprites;
  for (size_t i = 0; i < atlas.sprites.size(); ++i) {
    const bundles::AtlasSprite& record = atlas.sprites[i];
    const auto& texture = textures[record.picture];
    const float width = static_cast<float>(texture->Width()), height = static_cast<float>(texture->Height());
    auto sprite = std::make_shared<engine::Sprite>();
    sprite->name = name + "/" + record.name;
    sprite->texture = texture;
    // Pixels become fractions of the texture: x 256 on a width of 1024 gives 0.25.
    sprite->uv = {record.x / width, record.y / height, record.width / width, record.height / height};
    sprite->size = record.size;
    sprite->border = record.border;
    sprite->over = record.over;
    sprite->scaleHeight = record.scaleHeight;
    sprite->shape = atlas.shapes[i];
    sprites.push_back(std::move(sprite));
  }
  return sprites;
}

// {"tint": "RRGGBBAA", "additive": false, "grey": 0, "bright": 0}
AssetRef<engine::Paint> ReadMaterial(const std::string& text, std::string& error) {
  const auto json = Tools::Json::Deserialize(text);
  if (!json.AsMap()) return error = "the material is no JSON object", nullptr;
  auto paint = std::make_shared<engine::Paint>();
  std::string tint;
  // A field that is missing leaves the default of engine::Paint in place.
  if (const auto* value = json.Find("tint"); value && Tools::ReadJson(*value, tint))
    paint->tint = engine::Color::Hex(tint);
  if (const auto* value = json.Find("additive")) Tools::ReadJson(*value, paint->additive);
  if (const auto* value = json.Find("grey")) Tools::ReadJson(*value, paint->grey);
  if (const auto* value = json.Find("bright")) Tools::ReadJson(*value, paint->bright);
  return paint;
}

template <class T>
std::function<AssetObject()> Ready(AssetRef<T> asset) {
  // A null asset gives an empty function, which Unpack takes as the sign of damaged content.
  if (!asset) return nullptr;
  return [asset = std::move(asset)] { return AssetObject(asset); };
}

// None, with the reason, when the content is damaged.
std::function<AssetObject()> UnpackContent(const std::string& name, AssetType type, std::string content,
                                           const Again& again, std::string& error) {
  switch (type) {
    case AssetType::Template:
    case AssetType::Scene:
      return Ready<engine::Template>(engine::Template::Parse(name, content));
    case AssetType::Atlas: {
      auto atlas = bundles::ReadAtlas(content, error);
      if (!atlas) return nullptr;
      // A std::function has to be copyable, so the atlas sits behind a shared pointer. The call
      // moves the content out, so this maker is good for one run only; Take sees to that.
      return [name, again, atlas = std::make_shared<UnpackedAtlas>(std::move(*atlas))] {
        return AssetRef<SpriteAtlas>(
            std::make_shared<SpriteAtlas>(name, MakeSprites(name, std::move(*atlas), again)));
      };
    }
    case AssetType::Texture: {
      engine::Pixels pixels = bundles::UnpackPicture(content, error);
      if (pixels.rgba.empty()) return nullptr;
      // Also good for one run only. Unlike the pictures of an atlas, this texture gets no function
      // to read it again.
      return [picture = std::make_shared<engine::TextureLevels>(std::move(pixels), true)] {
        return AssetObject(engine::Texture::Make(std::move(*picture)));
      };
    }
    case AssetType::Sound:
      return Ready<engine::AudioClip>(engine::AudioClip::Decode(std::move(content), &error));
    case AssetType::Material:
      return Ready<engine::Paint>(ReadMaterial(content, error));
    case AssetType::Manifest: {
      auto manifest = bundles::BundleManifest::Parse(content, error);
      if (!manifest) return nullptr;
      return Ready<bundles::BundleManifest>(std::make_shared<bundles::BundleManifest>(std::move(*manifest)));
    }
    case AssetType::Text:
    case AssetType::Raw:
      break;
  }
  // Text and raw bytes are passed on unchecked, so they can't be reported as damaged here.
  return Ready<TextAsset>(std::make_shared<TextAsset>(TextAsset{name, std::move(content)}));
}

Again ReaderOf(std::shared_ptr<const bundles::BundleFile> file, const bundles::BundleFile::Asset& asset) {
  // The reference points into the index of the file, so the captured file pointer also keeps the
  // asset record alive. The asset must therefore belong to this very file.
  return [file = std::move(file), &asset] {
    std::string error;
    return file->Read(asset, error);
  };
}

engine::Pixels Cut(const engine::Pixels& from, const bundles::AtlasSprite& sprite) {
  engine::Pixels part{sprite.width, sprite.height, {}};
  part.rgba.reserve(size_t(4) * sprite.width * sprite.height);
  for (int row = 0; row < sprite.height; ++row) {
    // Four bytes a pixel: in a picture 10 wide, a sprite at x 2, y 3 begins at byte 4 * (3 * 10 +
    // 2) = 128. The sprite must lie wholly inside the picture.
    const auto begin = from.rgba.begin() + 4 * (ptrdiff_t(sprite.y + row) * from.width + sprite.x);
    part.rgba.insert(part.rgba.end(), begin, begin + ptrdiff_t(4) * sprite.width);
  }
  return part;
}

}  // namespace

std::shared_ptr<AssetBundle> AssetBundle::Read(const std::string& bundleName, const std::string& path,
                                               uint64_t start, std::string& error,
                                               std::atomic<float>* share) {
  auto file = bundles::BundleFile::Open(path, start, error);
  if (!file) return nullptr;
  auto bundle = std::make_shared<AssetBundle>();
  bundle->name_ = bundleName;
  bundle->file_ = std::move(file);
  const auto& assets = bundle->file_->Assets();
  for (const auto& source : assets) {
    // Every asset gets an item, in the order of the file's index, because Find uses the position
    // in one list for the other.
    Item& item = bundle->items_.emplace_back(Item{&source});
    // Large variants are not unpacked on their own; ForScreen picks their content when the plain
    // atlas is unpacked. A damaged asset leaves its item without a maker, and the rest of the
    // bundle still loads.
    if (!source.name.ends_with(BundleNames::kLargeSuffix)) Fill(item, bundle->Unpack(source));
    if (share) *share = static_cast<float>(bundle->items_.size()) / static_cast<float>(assets.size());
  }
  return bundle;
}

const bundles::BundleFile::Asset& AssetBundle::ForScreen(const bundles::BundleFile::Asset& source) const {
  if (source.type != AssetType::Atlas || !forLargeScreen) return source;
  // For PublicBtn this looks for PublicBtn@large, and falls back to the plain atlas when there is
  // none.
  const auto* large = file_->Find(source.name + std::string(BundleNames::kLargeSuffix));
  return large ? *large : source;
}

AssetBundle::Maker AssetBundle::Unpack(const bundles::BundleFile::Asset& source) const {
  // Stands for failures that bring no reason of their own, such as a template that can't be
  // parsed.
  std::string error = "its text is damaged";
  const bundles::BundleFile::Asset& fitting = ForScreen(source);
  auto content = file_->Read(fitting, error);
  // The content may come from the large variant, but name and type are those of the plain asset,
  // so sprites are called the same on every screen.
  Maker maker =
      content ? UnpackContent(source.name, source.type, std::move(*content), ReaderOf(file_, fitting), error)
              : nullptr;
  if (!maker)
    engine::Log::Write(engine::LogKind::Error, "The " + std::string(bundles::NameOf(source.type)) + " " +
                                                   source.name + " of the bundle " + name_ +
                                                   " is left out: " + error + ". File: " + file_->Path());
  return maker;
}

void AssetBundle::Fill(Item& item, Maker maker) {
  // Must come before the move, which leaves the maker in an unspecified state.
  item.isDamaged = !maker;
  item.maker = std::move(maker);
}

// Creates the atlases at once, since their sprites become known to the engine only when a
// SpriteAtlas is constructed. The list holds them strongly; the item's memory alone would let them
// end. An atlas whose maker is already used up is passed over, so this belongs before other loads.
void AssetBundle::Open() {
  for (Item& item : items_)
    if (item.source->type == AssetType::Atlas && item.maker)
      atlases_.push_back(AssetAs<SpriteAtlas>(Take(item)));
}

void AssetBundle::FollowScreen() {
  for (const auto& atlas : atlases_) {
    const auto* source = file_->Find(atlas->Name());
    // An atlas without a large variant has the same pictures for every screen.
    if (!source || !file_->Find(source->name + std::string(BundleNames::kLargeSuffix))) continue;
    // Carries the result from the first function to the second; it stays empty when reading fails,
    // and the atlas then keeps its present pictures.
    const auto unpacked = std::make_shared<std::optional<UnpackedAtlas>>();
    // The choice at the start, to be compared with the current one when the work is done.
    const bool large = forLargeScreen;
    const Again again = ReaderOf(file_, ForScreen(*source));
    engine::Workers::Run(
        [again, unpacked] {
          std::string error;
          const auto content = again();
          if (auto read = content ? bundles::ReadAtlas(*content, error) : std::nullopt)
            unpacked->emplace(std::move(*read));
        },
        [atlas, again, unpacked, large] {
          // If the screen setting has changed again meanwhile, this result is out of date and is
          // dropped. Otherwise the sprites already in use get the new textures, so nobody has to
          // fetch them again.
          if (*unpacked && large == forLargeScreen)
            atlas->Redraw(MakeSprites(atlas->Name(), std::move(**unpacked), again));
        });
  }
}

// Only atlases count: textures, recordings or templates that somebody still holds don't make the
// bundle count as in use.
bool AssetBundle::IsInUse() const {
  return std::any_of(atlases_.begin(), atlases_.end(), [](const auto& atlas) { return atlas->IsInUse(); });
}

std::vector<std::string> AssetBundle::GetAllAssetNames() const {
  std::vector<std::string> names;
  for (const Item& item : items_) names.push_back(item.source->name);
  return names;
}

std::vector<AssetBundle::LoadedAsset> AssetBundle::GetLoadedAssets() const {
  std::vector<LoadedAsset> loaded;
  // Items that are unpacked but not yet taken are left out, as are large assets that have ended.
  // The size is that of the plain asset in the file, not in memory.
  for (const Item& item : items_)
    if (AssetObject asset = item.memory.Get(); !IsNone(asset))
      loaded.push_back({item.source->name, std::move(asset), item.source->size});
  return loaded;
}

AssetBundle::Item* AssetBundle::Find(std::string_view name) {
  const auto* source = file_->Find(name);
  // The distance of the record from the start of the index is also the position of its item.
  return source ? &items_[source - file_->Assets().data()] : nullptr;
}

AssetObject AssetBundle::Take(Item& item) {
  AssetObject asset = item.memory.Get();
  if (IsNone(asset) && item.maker) {
    // The maker is emptied before it runs, so it can't run twice, and the data it captured is
    // released after the call. The local asset keeps the new object alive, as the memory may hold
    // it only weakly.
    asset = std::exchange(item.maker, nullptr)();
    item.memory = AssetMemory(asset);
  }
  return asset;
}

AssetObject AssetBundle::LoadAsset(std::string_view name) {
  Item* item = Find(name);
  if (!item) return {};
  AssetObject asset = Take(*item);
  // A damaged asset is not tried again; the caller gets none each time.
  if (!IsNone(asset) || item->isDamaged) return asset;
  // Reached when the object has ended and its maker is used up. The file is read again within this
  // call, and a failure now marks the item as damaged for later calls.
  Fill(*item, Unpack(*item->source));
  return Take(*item);
}

void AssetBundle::LoadAssetAsync(std::string_view name, std::function<void(const AssetObject&)> whenLoaded) {
  Item* item = Find(name);
  AssetObject asset = item ? Take(*item) : AssetObject();
  // For an unknown, damaged or already available asset the callback runs at once, before this
  // method returns.
  if (!item || item->isDamaged || !IsNone(asset)) return whenLoaded(asset);
  const auto maker = std::make_shared<Maker>();
  // Holding the bundle keeps the item pointer valid until both functions are done, even if all
  // others let go of it. Only the file is read here; the item is left untouched until the second
  // function.
  engine::Workers::Run([self = shared_from_this(), item, maker] { *maker = self->Unpack(*item->source); },
                       [self = shared_from_this(), item, maker, whenLoaded = std::move(whenLoaded)] {
                         // Another load may have brought the asset in the meantime. Its object is
                         // then shared and the new maker dropped, so that there are never two of
                         // them in use.
                         if (IsNone(item->memory.Get())) Fill(*item, std::move(*maker));
                         whenLoaded(Take(*item));
                       });
}

engine::Pixels AssetBundle::ReadSpritePixels(std::string_view atlas, std::string_view sprite) const {
  std::string error;
  const auto* source = file_->Find(atlas);
  const bool isAtlas = source && source->type == AssetType::Atlas;
  // Reads from the file, not from the loaded atlas, and makes no texture. On a large screen the
  // pixels come from the large variant, so the cut can be bigger than the plain sprite.
  const auto data = isAtlas ? file_->Read(ForScreen(*source), error) : std::nullopt;
  const auto content = data ? bundles::ReadAtlas(*data, error) : std::nullopt;
  if (!content) return {};
  // Names in the file lack the atlas prefix, and their case must match here, unlike that of the
  // atlas. An unknown sprite gives empty pixels, just as a failed read does.
  for (const auto& record : content->sprites)
    if (record.name == sprite) return Cut(content->pictures[record.picture], record);
  return {};
}

}  // namespace GameFrame
