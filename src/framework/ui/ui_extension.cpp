#include "framework/ui/ui_extension.h"

#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "resources/loading/load_helper.h"

namespace GameFrame {

namespace {

constexpr const char* kDefaultSprite = "Default";

// The picture that a control waits for.
class AwaitedPicture : public engine::ComponentOf<AwaitedPicture> {
 public:
  std::string name;
};

engine::Handle<AwaitedPicture> Await(engine::Component* control, const std::string& name) {
  auto* awaited = control->Object()->GetOrAdd<AwaitedPicture>();
  awaited->name = name;
  return awaited;
}

engine::SpriteRef SpriteIn(const SpriteAtlas& atlas, const std::string& name) {
  const engine::SpriteRef sprite = atlas.GetSprite(name);
  const bool icons = atlas.Name() == "PublicIcon" || atlas.Name() == "PublickIcon";
  return sprite || !icons ? sprite : atlas.GetSprite(kDefaultSprite);
}

}  // namespace

void UIExtension::SetSprite(engine::Image* img, const std::string& spriteName, const std::string& uiAtlas,
                            bool autoSetSize) {
  if (!img) return;
  const std::string name = uiAtlas + "/" + spriteName;
  const auto awaited = Await(img, name);
  const engine::Handle<engine::Image> image = img;
  GameFrameEntry::GetModule<AssetbundleModule>()->SynLoadSpriteAtlas(
      uiAtlas, [=](const AssetRef<SpriteAtlas>& atlas) {
        if (!image || !atlas || !awaited || awaited->name != name) return;
        image->sprite = SpriteIn(*atlas, spriteName);
        if (autoSetSize && image->sprite) image->SetNativeSize();
      });
}

void UIExtension::SetTextures(engine::RawImage* img, const std::string& imgName) {
  if (!img) return;
  const auto awaited = Await(img, imgName);
  const engine::Handle<engine::RawImage> image = img;
  LoadHelper::LoadTexture(imgName).Then([=](const AssetRef<engine::Texture>& texture) {
    if (image && awaited && awaited->name == imgName) image->texture = texture;
  });
}

void UIExtension::SetGray(engine::SceneObject* object, bool on) {
  if (!object) return;
  std::vector<engine::Graphic*> graphics;
  object->CollectBelow(graphics);
  for (engine::Graphic* graphic : graphics) graphic->paint.grey = on ? 1.f : 0.f;
}

}  // namespace GameFrame
