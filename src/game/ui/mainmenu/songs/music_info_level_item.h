#pragma once

#include "engine/routine/routine.h"
#include "engine/ui/controls.h"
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

 protected:
  virtual void Play();

 private:
  static engine::Routine DropLock(MusicInfoUI_LevelItem* self);
  void LetLockFall();

  Part<engine::Image> imgDifficult{this, "imgDifficult"};
  Part<engine::Text> textDifficult{this, "textDifficult"};
  ObjectPart objLevelSettle{this, "objLevelSettle"};
  Part<engine::Image> imgLevelSettle{this, "imgLevelSettle"};
  Part<engine::Text> textToneCount{this, "textToneCount"};
  Part<engine::Text> textToneTime{this, "textToneTime"};
  Part<engine::Button> btnPlay{this, "btnPlay"};
  ObjectPart objSettleEffectPat{this, "objSettleEffectPat"};
  Part<engine::Button> objLevelLock{this, "objLevelLock"};

  int difficultId_ = 0, levelId_ = 0;
  bool isLockFalling_ = false;
  ShownEffect effect_settle_id;  // around a high grade
};

}  // namespace Proj_Pvlo::UI
