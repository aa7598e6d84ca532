/*
 * Announces a newly owned scene with sound and light, and shows its name and picture. Awake takes
 * the scene's id from the screen's argument, and Refresh looks it up in the item table.
 */
#include "game/ui/mainmenu/rewards/unlock_skin_scene_ui.h"

#include "engine/scene/scene_object.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

void UnlockSkinSceneUI::Awake() {
  skinSceneId = GetArg<int>();
  OnTap(btnGet, AudioDefine::close, [this] { CloseSelf(); });
  PlaySound(AudioDefine::ui_getReward);
  ShowEffect(UiEffect::RewardTitle, objTitle);
  ShowEffect(UiEffect::UnlockedLight, imgSkinScene->Object()->Parent());
}

void UnlockSkinSceneUI::Refresh() {
  const SkinSceneConfig* const skin = ItemTables::Instance().dicSkinScene.Find(skinSceneId);
  // An id that the table lacks leaves title and picture as the template has them.
  if (!skin) return;
  textMusicTitle->SetKey(skin->name);
  GameFrame::UIExtension::SetSprite(imgSkinScene.Get(), skin->icon, "PublicIcon");
}

}  // namespace Proj_Pvlo::UI
