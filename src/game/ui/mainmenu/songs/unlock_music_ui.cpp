#include "game/ui/mainmenu/songs/unlock_music_ui.h"

#include "engine/scene/scene_object.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/level_manager.h"
#include "game/ui/common/models.h"
#include "game/ui/common/tap.h"

namespace Proj_Pvlo::UI {

UnlockMusicUI::UnlockMusicUI() {
  UINode = GameFrame::EUINode::UITip;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
}

void UnlockMusicUI::Awake() {
  musicId = GetArg<int>();
  AddTap(btnGet.Object(), this, [this] {
    PlaySound(GameFrame::AudioDefine::close);
    CloseSelf();
  });
  PlaySound(GameFrame::AudioDefine::ui_getReward);
  effect_title_id.Show(GameFrame::UiEffect::RewardTitle, objTitle.Get());
  effect_icon_id.Show(GameFrame::UiEffect::UnlockedLight, imgMusicPost->Object()->Parent());
}

void UnlockMusicUI::Refresh() {
  const MusicConfig* song = ConfigMgr::Instance().dicMusic.Find(musicId);
  if (!song) return;
  textMusicTitle->SetKey(song->title);
  textMusicAuthor->SetKey(song->author);
  cover_.Show(musicId, imgMusicPost.Get());
}

void UnlockMusicUI::Dispose() {
  effect_title_id.Close();
  effect_icon_id.Close();
  BaseUI::Dispose();
  // Not when the game ends: the other songs wait for the next time.
  if (GameFrame::GameFrameEntry::IsStarted()) Model<Level::LevelManager>().ShowUnlockMusicUI();
}

}  // namespace Proj_Pvlo::UI
