#pragma once

#include <memory>
#include <string>

#include "engine/base/subscription.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

class LevelUseItem;

// What lies over the field while a level runs: score, health, judgements, progress, helpers, and the count-in
// after every pause. It follows messages of the level; only the pause begins here.
class MainUI : public GameFrame::BaseUI {
  GF_SCREEN(MainUI, "MainMenu")
  MainUI() { OpenAnim = CloseAnim = EUIAnim::None; }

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
  void RefreshProgress();
  void ShowStartReady();
  void ShowReadyNumber(int number);
  void EndReady();
  void ShowMask();
  void InitLevelItem();
  void UseLevelItem(LevelItemType type);
  static engine::Routine SlideLevelInfoAway(MainUI* self);
  void Pause();
  void OnFocus(bool isLost);

  Part<engine::Button> btnPause{this, "btnPause"};
  Part<engine::Text> textLevelName{this, "textLevelName"};
  Part<engine::Image> imgLevelPost{this, "imgLevelPost"};
  Part<engine::Image> imgLevelDiffi{this, "imgLevelDiffi"};
  Part<engine::Text> textLevelDiffi{this, "textLevelDiffi"};
  Part<engine::Image> textHP{this, "textHP"};  // the fill of the bar; its parent is the panel
  Part<engine::Text> textScore{this, "textScore"};
  Part<engine::Text> textPerfectCount{this, "textPerfectCount"};
  Part<engine::Text> textGreatCount{this, "textGreatCount"};
  Part<engine::Text> textGoodCount{this, "textGoodCount"};
  Part<engine::Text> textMissCount{this, "textMissCount"};
  ObjectPart objPlayDetect{this, "objPlayDetect"};
  ObjectPart objReady{this, "objReady"};
  ObjectPart imgReadyRing{this, "imgReadyRing"};
  Part<engine::Text> textReady{this, "textReady"};
  ObjectPart objMask{this, "objMask"};
  ObjectPart objLevelItemList{this, "objLevelItemList"};
  ObjectPart itemPattern_{this, "LevelUseItem"};
  Part<engine::Slider> sliderLevelPro{this, "sliderLevelPro"};
  Part<engine::Text> textCondition{this, "textCondition"};
  ObjectPart objLevelInfo{this, "objLevelInfo"};

  GameFrame::OrderedMap<LevelItemType, std::shared_ptr<LevelUseItem>> levelUseItems;
  SongCover cover_;
  engine::Subscription focus_;
  int shownNumber_ = 0;
  bool isSongOver_ = false;
  engine::Tween ready_, ring_;
};

}  // namespace Proj_Pvlo::UI
