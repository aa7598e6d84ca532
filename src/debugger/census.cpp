/*
 * Lists what the running game holds in memory, kind by kind, each entry with a name, a type and a
 * size in bytes. Three sources feed the lists: the assets of all loaded bundles, the tree of scene
 * objects with their components, and the engine's or framework's own pools for sprites, glyph
 * pages and data. Each call walks them afresh and keeps nothing between calls. Sizes are partly
 * worked out from dimensions and partly asked from the heap.
 */
#include "debugger/census.h"

#include <set>
#include <typeinfo>

#include "debugger/process_memory.h"
#include "engine/animation/animator.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/clip_samples.h"
#include "engine/render/drawable.h"
#include "engine/render/glyphs.h"
#include "engine/render/loaded_sprites.h"
#include "engine/render/painter.h"
#include "engine/scene/scenes.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/text/class_name.h"
#include "resources/loading/asset_bundle.h"
#include "resources/loading/asset_bundle_manager.h"

namespace debugger {

using engine::SceneObject;
using GameFrame::AssetAs;
using GameFrame::AssetBundle;

namespace {

using Found = std::vector<LoadedObject>;

template <class Visit>
void ForEachAsset(const Visit& visit) {
  for (const auto& bundle : GameFrame::AssetBundleManager::GetAllLoadedAssetBundles())
    for (const AssetBundle::LoadedAsset& loaded : bundle->GetLoadedAssets()) visit(loaded);
}

template <class Visit>
void ForEachObject(const SceneObject& object, const Visit& visit) {
  // The object comes before its children, so lists follow the tree from the top down.
  visit(object);
  for (const auto& child : object.Children()) ForEachObject(*child, visit);
}
template <class Visit>
void ForEachObject(const Visit& visit) {
  for (const SceneObject* root : engine::Scenes::Roots()) ForEachObject(*root, visit);
}

// Finer levels below it take another third.
int64_t PictureBytes(const engine::Texture& texture) {
  // Four bytes a pixel, and a third more for the smaller levels: 1024 by 1024 gives 5592405.
  // Starting with int64_t keeps the whole product from overflowing an int.
  return int64_t{texture.Width()} * texture.Height() * 4 * 4 / 3;
}

// Parts of one type in the scenes, with what they hold beside themselves.
template <class T, class Bytes>
Found Parts(const Bytes& moreBytes) {
  Found found;
  // The cast also accepts types derived from T, and typeid then names the real one. Casting to
  // const void* gives the start of the complete object, whichever base the pointer was for.
  ForEachObject([&](const SceneObject& object) {
    for (const auto& part : object.Components())
      if (const auto* wanted = dynamic_cast<const T*>(part.get()))
        found.push_back({object.Name(), GameFrame::ReadableTypeName(typeid(*wanted)),
                         HeapBytes(dynamic_cast<const void*>(wanted)) + moreBytes(*wanted)});
  });
  return found;
}

template <class T>
Found Assets(const char* type) {
  Found found;
  // The cast serves only as a test of the type; the size is the one noted for the stored asset,
  // not one measured in memory.
  ForEachAsset([&](const AssetBundle::LoadedAsset& loaded) {
    if (AssetAs<T>(loaded.asset))
      found.push_back({loaded.name, type, static_cast<int64_t>(loaded.storedBytes)});
  });
  return found;
}

void Append(Found& all, Found more) {
  // The list came by value, so its strings can be moved instead of copied.
  all.insert(all.end(), std::make_move_iterator(more.begin()), std::make_move_iterator(more.end()));
}

}  // namespace

Found Census::Textures() {
  Found found;
  std::set<const engine::Texture*> seen;  // the sprites of an atlas share few
  const auto add = [&](const std::string& name, const engine::Texture* texture) {
    // Only the first name for a texture is kept, so bundles go first: a texture that is an asset
    // itself appears under its own name, not under that of a sprite.
    if (texture && seen.insert(texture).second) found.push_back({name, "Texture", PictureBytes(*texture)});
  };
  ForEachAsset([&](const AssetBundle::LoadedAsset& loaded) {
    if (const auto texture = AssetAs<engine::Texture>(loaded.asset)) add(loaded.name, texture.get());
  });
  for (const engine::SpriteRef& sprite : engine::LoadedSprites())
    add(sprite->name.substr(0, sprite->name.find('/')), sprite->texture.get());
  return found;
}

Found Census::Meshes() {
  return Parts<engine::MeshRenderer>([](const engine::MeshRenderer& mesh) {
    // Capacity, not size, since reserved room takes memory too. sizeof does not evaluate its
    // operand, so empty lists do no harm.
    return static_cast<int64_t>(mesh.vertices.capacity() * sizeof(mesh.vertices[0]) +
                                mesh.indices.capacity() * sizeof(mesh.indices[0]));
  });
}

Found Census::Materials() {
  return Assets<engine::Paint>("Paint");
}

Found Census::Animations() {
  // Nothing is added to the component's own block on the heap.
  return Parts<engine::Animator>([](const engine::Animator&) { return 0; });
}

Found Census::Sounds() {
  Found found;
  ForEachAsset([&](const AssetBundle::LoadedAsset& loaded) {
    const auto clip = AssetAs<engine::AudioClip>(loaded.asset);
    if (!clip) return;
    const engine::ClipSamples& samples = clip->Samples();
    // Two bytes a sample: 44100 frames in two channels make 176400.
    found.push_back({loaded.name, "AudioClip", samples.frames.load() * samples.channels * 2});
  });
  return found;
}

Found Census::Fonts() {
  Found found;
  // One byte a pixel, so a page of 512 by 512 counts 262144.
  for (const auto& page : engine::Glyphs::Pages())
    found.push_back({"Letters", "GlyphPage", int64_t{page->Width()} * page->Height()});
  return found;
}

Found Census::Texts() {
  return Assets<GameFrame::TextAsset>("TextAsset");
}

Found Census::Data() {
  Found found;
  for (const GameFrame::DataManagerBase* manager : GameFrame::DataManagerPool::Instance().Managers())
    found.push_back({manager->DataKey(), GameFrame::ReadableTypeName(typeid(*manager)),
                     HeapBytes(dynamic_cast<const void*>(manager))});
  return found;
}

Found Census::All() {
  Found all = Textures();
  // Meshes and Animations are not in this row, because the pass over all components below meets
  // those parts too and would list them twice.
  for (Found (*kind)() : {&Materials, &Sounds, &Fonts, &Texts, &Data}) Append(all, kind());
  Append(all, Assets<engine::Template>("Template"));
  Append(all, Parts<engine::Component>([](const engine::Component&) { return 0; }));
  // The objects themselves come last, apart from the components they carry.
  ForEachObject([&](const SceneObject& object) {
    all.push_back({object.Name(), "SceneObject", HeapBytes(&object)});
  });
  return all;
}

}  // namespace debugger
