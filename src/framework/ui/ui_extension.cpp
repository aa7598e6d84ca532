/*
 * Sets pictures that arrive later on controls, and changes the paint of all graphics below an
 * object. Each picture setter starts a load and hands it to ShowLater, which notes the wanted name
 * on the control's object, so that a slow earlier load can't replace a newer choice. An atlas or
 * sprite file that fails to load leaves the old picture in place.
 */
#include "framework/ui/ui_extension.h"

#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "resources/loading/load_helper.h"

namespace GameFrame {

namespace {

constexpr const char* kDefaultSprite = "Default";

// The picture that a control waits for.
class AwaitedPicture : public engine::ComponentOf<AwaitedPicture> {
 public:
  // Of the latest request; what arrives under another name is dropped.
  std::string name;
};

// Hands over what arrives, if the control is still there and waits for nothing else by then.
template <class Control, class Asset, class Show>
void ShowLater(Control* control, const std::string& name, const engine::Later<Asset>& asset, Show show) {
  // There is one for each object, not for each control: a request for one control also outdates a
  // pending one of another control on the same object, unless the names are equal.
  auto* const waits = control->Object()->template GetOrAdd<AwaitedPicture>();
  // Set before Then, so that the name already matches should the callback run at once.
  waits->name = name;
  asset.Then([name, show, awaited = engine::Handle<AwaitedPicture>(waits),
              shown = engine::Handle<Control>(control)](const Asset& value) {
    // If "a" is asked for and then "b", a late "a" finds the name "b" here and is ignored.
    if (shown && awaited && awaited->name == name) show(*shown, value);
  });
}

engine::SpriteRef SpriteIn(const SpriteAtlas& atlas, const std::string& name) {
  const engine::SpriteRef sprite = atlas.GetSprite(name);
  const std::string& in = atlas.Name();
  // Only in these three atlases does an unknown name fall back to the default picture; for others
  // the empty sprite is handed on.
  const bool hasDefault = in == "PublicIcon" || in == "PublickIcon" || in == "PublickBK";
  return sprite || !hasDefault ? sprite : atlas.GetSprite(kDefaultSprite);
}

template <class Control, class Done>
void SetFromAtlas(Control* img, const std::string& spriteName, const std::string& uiAtlas, Done done) {
  if (!img) return;
  const auto atlas = GameFrameEntry::GetModule<AssetbundleModule>()->LoadSpriteAtlas(uiAtlas);
  // The atlas is part of the awaited name, since two atlases may hold sprites of the same name.
  ShowLater(img, uiAtlas + "/" + spriteName, atlas,
            [spriteName, done](Control& image, const AssetRef<SpriteAtlas>& loaded) {
              if (!loaded) return;
              image.sprite = SpriteIn(*loaded, spriteName);
              // Comes after the sprite is set, because a native size is taken from it.
              done(image);
            });
}

using LoadSprite = engine::Later<engine::SpriteRef> (*)(const std::string& path);

void SetFromFile(engine::Image* img, const std::string& path, bool autoSetSize, LoadSprite load) {
  if (!img) return;
  const auto sprite = load(path);
  // Listens apart from ShowLater, so that a failed load is logged even when the control is gone or
  // waits for something else by then.
  sprite.Then([path](const engine::SpriteRef& loaded) {
    if (!loaded) CLog::Error("图片加载失败[" + path + "]");
  });
  ShowLater(img, path, sprite, [autoSetSize](engine::Image& image, const engine::SpriteRef& loaded) {
    if (!loaded) return;
    image.sprite = loaded;
    if (autoSetSize) image.SetNativeSize();
  });
}

template <class Change>
void ChangePaint(engine::SceneObject* object, Change change) {
  if (!object) return;
  std::vector<engine::Graphic*> graphics;
  object->CollectBelow(graphics);
  for (engine::Graphic* graphic : graphics) change(graphic->paint);
}

}  // namespace

void UIExtension::SetSprite(engine::Image* img, const std::string& spriteName, const std::string& uiAtlas,
                            bool autoSetSize) {
  SetFromAtlas(img, spriteName, uiAtlas, [autoSetSize](engine::Image& image) {
    if (autoSetSize) image.SetNativeSize();
  });
}

void UIExtension::SetSpriteImage(engine::SpriteRenderer* img, const std::string& spriteName,
                                 const std::string& uiAtlas) {
  SetFromAtlas(img, spriteName, uiAtlas, [](engine::SpriteRenderer&) {});
}

void UIExtension::SetTexturesSprite(engine::Image* img, const std::string& path, bool autoSetSize) {
  SetFromFile(img, path, autoSetSize, &LoadHelper::LoadSprite);
}

void UIExtension::SetTexturesSpriteForAll(engine::Image* img, const std::string& path, bool autoSetSize) {
  SetFromFile(img, path, autoSetSize, &LoadHelper::LoadSpriteForAll);
}

engine::Later<AssetRef<engine::Texture>> UIExtension::SetTextures(engine::RawImage* img,
                                                                  const std::string& imgName) {
  engine::Later<AssetRef<engine::Texture>> texture;
  if (!img) {
    // Without a control the result is set to null here, so that whoever waits for it still gets an
    // answer.
    texture.Set(nullptr);
    return texture;
  }
  texture = LoadHelper::LoadTexture(imgName);
  // Unlike with sprites, an empty result is assigned as well.
  ShowLater(img, imgName, texture,
            [](engine::RawImage& image, const AssetRef<engine::Texture>& loaded) { image.texture = loaded; });
  return texture;
}

void UIExtension::SetGray(engine::SceneObject* object, bool on) {
  ChangePaint(object, [on](engine::Paint& paint) { paint.grey = on ? 1.f : 0.f; });
}

void UIExtension::SetLight(engine::SceneObject* object, bool on, float brightness) {
  // The paint holds the difference from normal: a brightness of 1.5 is stored as 0.5, and 0 is the
  // unchanged look.
  ChangePaint(object, [on, brightness](engine::Paint& paint) { paint.bright = on ? brightness - 1 : 0; });
}

}  // namespace GameFrame
