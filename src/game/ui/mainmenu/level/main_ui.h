#pragma once

#include <memory>
#include <string>

#include "engine/animation/animator.h"
#include "engine/base/subscription.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

class LevelUseItem;

// What lies over the field while a level runs: score, health, judgements, progress, helpers, the count-in
// after every pause, and what was reached when the last note has died away. It follows messages of the level;
// only the pause begins here.
class MainUI : public GameFrame::BaseUI {
  GF_SCREEN(MainUI, "MainMenu")
  MainUI() { OpenAnim = EUIAnim::None; }

  // The panel of the condition under which the activity's level is passed. It shows in runs of the ladder and
  // of daily tasks, whose messages fill it.
  engine::SceneObject* obj_breakLevel() const;
  // A text, and whether it holds at this moment.
  void UI_RefreshLevelStatistic(const std::string& condition, bool isMet);

  void Awake() override;

 private:
  void FollowLevel();
  void ShowCondition();
  void InitLevelInfo();
  void ShowModeParts();
  void ShowLevelName();
  void RefreshLevelInfo();
  void ShowHealth();
  void RefreshProgress();
  void ShowStartReady();
  void ShowReadyNumber(int number);
  void EndReady();
  void ShowMask();
  void InitLevelItem();
  void UseLevelItem(LevelItemType type);
  void ShowPlate();
  static engine::Routine SlideLevelInfoAway(MainUI* self);
  void ShowFinale();
  void Pause();
  void OnFocus(bool isLost);
  void RestLesson(bool rests);

  Part<engine::Button> btnPause{this, "btnPause"};
  Part<engine::Text> textLevelName{this, "textLevelName"};
  Part<engine::Image> imgLevelPost{this, "imgLevelPost"};
  Part<engine::Image> imgLevelDiffi{this, "imgLevelDiffi"};
  Part<engine::Text> textLevelDiffi{this, "textLevelDiffi"};
  Part<engine::Image> textHP{this, "textHP"};  // the fill of the bar; its parent is the panel
  Part<engine::Image> imgLowHP{this, "imgLowHP"};
  Part<engine::Animator> objHeart{this, "objHeart"};
  ObjectPart imgShield{this, "imgShield"};  // the health can't be lost
  ObjectPart objLowHealth{this, "objLowHealth"};
  Part<engine::Text> textScore{this, "textScore"};
  Part<engine::Text> textPerfectCount{this, "textPerfectCount"};
  Part<engine::Text> textGreatCount{this, "textGreatCount"};
  Part<engine::Text> textGoodCount{this, "textGoodCount"};
  Part<engine::Text> textMissCount{this, "textMissCount"};
  ObjectPart objPlayDetect{this, "objPlayDetect"};
  ObjectPart objReady{this, "objReady"};
  ObjectPart imgReadyRing{this, "imgReadyRing"};
  Part<engine::Text> textReady{this, "textReady"};
  Part<engine::Image> imgReadyVeil{this, "imgReadyVeil"};
  ObjectPart objMask{this, "objMask"};
  ObjectPart objLevelItemList{this, "objLevelItemList"};
  ObjectPart itemPattern_{this, "LevelUseItem"};
  Part<engine::Slider> sliderLevelPro{this, "sliderLevelPro"};
  Part<engine::Text> textCondition{this, "textCondition"};
  Part<engine::CanvasGroup> objLevelInfo{this, "objLevelInfo"};
  Part<engine::CanvasGroup> objFinale{this, "objFinale"};
  Part<engine::Text> textFinale{this, "textFinale"};

  GameFrame::OrderedMap<LevelItemType, std::shared_ptr<LevelUseItem>> levelUseItems;
  SongCover cover_;
  engine::Subscription focus_;
  int shownNumber_ = 0;
  bool isSongOver_ = false, isConditionMet_ = false, isPlateShown_ = false, isResting_ = false;
  engine::Tween ready_, ring_;
};

}  // namespace Proj_Pvlo::UI
