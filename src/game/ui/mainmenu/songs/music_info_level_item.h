#pragma once

#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::UI {

// One difficulty of the chosen song: name, notes, length, best grade, and the button that starts it.
class MusicInfoUI_LevelItem : public GameFrame::BaseItem {
 public:
  void SetDifficult(int difficult) { difficultId_ = difficult; }
  int DifficultId() const { return difficultId_; }
  int LevelId() const { return levelId_; }

  void InitMusicLevelInfo(const Proj_Pvlo::LevelConfig& levelConfig);
  // The song has no level of this difficulty.
  void Hide();

  void Awake() override;
  void Dispose() override;

 private:
  void TellHowToUnlock();

  GameFrame::Part<engine::Image> imgDifficult{this, "imgDifficult"};
  GameFrame::Part<engine::Text> textDifficult{this, "textDifficult"};
  GameFrame::ObjectPart objLevelSettle{this, "objLevelSettle"};
  GameFrame::Part<engine::Image> imgLevelSettle{this, "imgLevelSettle"};
  GameFrame::Part<engine::Text> textToneCount{this, "textToneCount"};
  GameFrame::Part<engine::Text> textToneTime{this, "textToneTime"};
  GameFrame::Part<engine::Button> btnPlay{this, "btnPlay"};
  GameFrame::ObjectPart objSettleEffectPat{this, "objSettleEffectPat"};
  GameFrame::Part<engine::Button> objLevelLock{this, "objLevelLock"};

  int difficultId_ = 0, levelId_ = 0;
  GameFrame::ShownEffect effect_playBtn_id, effect_settle_id;
};

}  // namespace Proj_Pvlo::UI
