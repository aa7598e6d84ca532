/*
 * Draws from one loaded bundle what callers want: its main asset, objects, a sprite or an atlas
 * picture. Assets are read at the first need and kept, and the other methods build on
 * mainObject(). Unload lets go of the bundle and then tells the loader.
 */
#include "resources/loading/resources_info.h"

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"

namespace GameFrame {

// An empty bundle or a failed read leaves the member none, so the next call tries again.
const AssetObject& ResourcesInfo::mainObject() {
  if (IsNone(mainObject_) && bundle_) {
    const auto names = bundle_->GetAllAssetNames();
    if (!names.empty()) mainObject_ = bundle_->LoadAsset(names.front());
  }
  return mainObject_;
}

engine::SceneObject* ResourcesInfo::Instantiate(bool active, engine::SceneObject* parent) {
  const auto source = AssetAs<engine::Template>(mainObject());
  engine::SceneObject* object = source ? source->Instantiate(parent) : nullptr;
  if (object && object->ActiveSelf() != active) object->SetActive(active);
  return object;
}

engine::SceneObject* ResourcesInfo::Instantiate(engine::Vec3 position, engine::Quat rotation, bool active) {
  engine::SceneObject* object = Instantiate(active);
  if (!object) return nullptr;
  object->SetPosition(position);
  object->SetRotation(rotation);
  return object;
}

engine::SpriteRef ResourcesInfo::LoadSprite() {
  if (!sprite_)
    if (const auto texture = AssetAs<engine::Texture>(mainObject()))
      sprite_ = engine::Sprites::Whole(texture);
  return sprite_;
}

AssetRef<engine::Texture> ResourcesInfo::LoadTextureForAtlas(const std::string& spriteName) {
  const auto atlas = AssetAs<SpriteAtlas>(mainObject());
  if (!atlasTexture_ && atlas) {
    // The atlas test also guards bundle_: Unload clears the main object along with the bundle, so
    // without a bundle there is no atlas either.
    const engine::Pixels pixels = bundle_->ReadSpritePixels(atlas->Name(), spriteName);
    if (!pixels.rgba.empty()) atlasTexture_ = engine::Texture::Make(pixels);
  }
  return atlasTexture_;
}

void ResourcesInfo::Unload() {
  // Taken out first, so a second Unload tells nobody twice. It is called last because the loader
  // then drops its reference to this record.
  const auto unloaded = std::exchange(onUnloaded, nullptr);
  mainObject_ = {};
  sprite_.reset();
  args.clear();
  bundle_.reset();
  if (unloaded) unloaded();
}

}  // namespace GameFrame
