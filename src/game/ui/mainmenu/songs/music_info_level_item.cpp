#include "game/ui/mainmenu/songs/music_info_level_item.h"

#include "engine/scene/scene_object.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

void MusicInfoUI_LevelItem::Awake() {
  OnTap(btnPlay, AudioDefine::none, [this] {  // sounds when the level begins
    auto* screen = Screens::Get<MusicInfoUI>();
    if (screen && levelId_ != 0) screen->SelectMusicLevel(levelId_);
  });
  OnTap(objLevelLock, [this] { TellHowToUnlock(); });
  ShowEffect(UiEffect::PlayButtonBeam, btnPlay);
}

// The difficulty before always opens a level, whatever its grade.
void MusicInfoUI_LevelItem::TellHowToUnlock() {
  const auto& config = MusicTables::Instance();
  const Proj_Pvlo::LevelConfig* level = config.dicLevel.Find(levelId_);
  const PlayDifficultConfig* easier = level ? config.dicPlayDifficult.Find(level->difficultId - 1) : nullptr;
  if (!easier) return;
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  KRMSDK::SDKToolManager::Instance().ShowToast(
      lang->GetFormat("MusicInfoUI.Locked", lang->Get(easier->name)));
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

void MusicInfoUI_LevelItem::Hide() {
  levelId_ = 0;
  gameObject()->SetActive(false);
}

}  // namespace Proj_Pvlo::UI
