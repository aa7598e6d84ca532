#pragma once

#include <string>

#include "engine/ui/graphic.h"

namespace GameFrame {

// Pictures for controls, from atlases and folders that may still have to be loaded. What was asked for last
// is shown, whatever arrives first; a control that has ended meanwhile is left alone.
class UIExtension {
 public:
  // A sprite that its atlas lacks: "Default" in the atlas of icons, else no picture.
  static void SetSprite(engine::Image* img, const std::string& spriteName, const std::string& uiAtlas,
                        bool autoSetSize = false);
  // Below "Textures/", without extension. Missing: no picture.
  static void SetTextures(engine::RawImage* img, const std::string& imgName);
  // Without colour: the object and everything below it.
  static void SetGray(engine::SceneObject* object, bool on);
};

}  // namespace GameFrame
