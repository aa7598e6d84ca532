#include "game/ui/mainmenu/songs/music_info_level_item.h"

#include "engine/scene/scene_object.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/songs/select_level.h"

namespace Proj_Pvlo::UI {

void MusicInfoUI_LevelItem::Awake() {
  OnTap(btnPlay, AudioDefine::none, [this] { Play(); });  // sounds when the level begins
  OnTap(objLevelLock, [this] { TellHowToUnlock(levelId_); });
  ShowEffect(UiEffect::PlayButtonBeam, btnPlay);
}

void MusicInfoUI_LevelItem::InitMusicLevelInfo(const Proj_Pvlo::LevelConfig& levelConfig) {
  levelId_ = levelConfig.id;
  textDifficult->SetText(DifficultName(levelConfig));
  GameFrame::UIExtension::SetSprite(
      imgDifficult.Get(), "nandutaitou_xxxx_" + std::to_string(levelConfig.difficultId), "PublicIcon");
  ShowToneStatistic(levelId_, textToneCount.Get(), textToneTime.Get());

  effect_settle_id.Close();
  const SettleScoreConfig* grade = ShowBestGrade(levelId_, imgLevelSettle.Get());
  objLevelSettle->SetActive(grade != nullptr);
  if (grade && grade->id <= Level::LevelConst::Settle_s_Id() && grade->musicInfo_settleEffect != 0)
    effect_settle_id.Show(UiEffect{grade->musicInfo_settleEffect}, objSettleEffectPat.Get());

  const bool isOpen = Player::PlayerControl::I().IsUnlockLevel(levelConfig);
  btnPlay.Object()->SetActive(isOpen);
  objLevelLock.Object()->SetActive(!isOpen);
  gameObject()->SetActive(true);
}

void MusicInfoUI_LevelItem::Play() {
  SelectMusicLevel(levelId_);
}

void MusicInfoUI_LevelItem::Hide() {
  levelId_ = 0;
  gameObject()->SetActive(false);
}

}  // namespace Proj_Pvlo::UI
