#include "framework/lang/ui_lang.h"

#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/graphic.h"

namespace GameFrame {

void IUILang::RefreshAll() {
  for (engine::SceneObject* root : engine::Scenes::Roots()) {
    std::vector<engine::Text*> texts;
    root->CollectBelow(texts, true);
    for (engine::Text* text : texts) text->Translate();
    std::vector<IUILang*> others;
    root->CollectBelow(others, true);
    for (IUILang* other : others) other->Refresh();
  }
  Msg::LanguageSwitched.Send();
}

}  // namespace GameFrame
