/*
 * Turns a key into a picture: LangModule gives an atlas and a sprite name for it, and UIExtension
 * sets that sprite on the Image.
 */
#include "framework/ui/lang_image.h"

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"

namespace GameFrame {

void MLangImage::Load(const engine::Attributes& attributes) {
  // Read before the key, since SetKey may refresh at once and passes this flag on.
  autoSetSize_ = attributes.Flag("autoSetSize", autoSetSize_);
  SetKey(attributes.Text("key", key_));
}

void MLangImage::SetKey(const std::string& key) {
  if (key == key_) return;
  key_ = key;
  Refresh();
}

void MLangImage::Refresh() {
  if (key_.empty()) return;
  const auto& image = GameFrameEntry::GetModule<LangModule>()->GetImageData(key_);
  if (!image[1].empty())
    UIExtension::SetSprite(Object()->Get<engine::Image>(), image[1], image[0], autoSetSize_);
}

}  // namespace GameFrame
