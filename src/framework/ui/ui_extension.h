#pragma once

#include <string>

#include "engine/render/drawable.h"
#include "engine/routine/routine.h"
#include "engine/ui/graphic.h"
#include "resources/loading/asset.h"

namespace GameFrame {

// Pictures for controls, from atlases and folders that may still have to be loaded. What was asked for last
// is shown, whatever arrives first; a control that has ended meanwhile is left alone. No control is allowed.
class UIExtension {
 public:
  // A sprite that its atlas lacks: "Default" in the atlases of icons and of backgrounds, else no picture.
  static void SetSprite(engine::Image* img, const std::string& spriteName, const std::string& uiAtlas,
                        bool autoSetSize = false);
  static void SetSpriteImage(engine::SpriteRenderer* img, const std::string& spriteName,
                             const std::string& uiAtlas);
  // Single pictures. Below "Textures/", without extension; ForAll: any, with extension. Missing: an error
  // line, and the old picture stays.
  static void SetTexturesSprite(engine::Image* img, const std::string& path, bool autoSetSize = false);
  static void SetTexturesSpriteForAll(engine::Image* img, const std::string& path, bool autoSetSize = false);
  // Below "Textures/", without extension. Missing: no picture. May be awaited.
  static engine::Later<AssetRef<engine::Texture>> SetTextures(engine::RawImage* img,
                                                              const std::string& imgName);
  // The object and everything below it: without colour, and brighter (1: as it is, 2: white).
  static void SetGray(engine::SceneObject* object, bool on);
  static void SetLight(engine::SceneObject* object, bool on, float brightness = 1.5f);
};

}  // namespace GameFrame
