#pragma once

#include <memory>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/tween/tween.h"
#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "game/ui/common/song_cover.h"

namespace Proj_Pvlo::UI {

class LevelUseItem;

// What lies over the field while a level runs: score, health, judgements, progress, helpers, and the count-in
// after every pause. It follows messages of the level; only the pause begins here.
class MainUI : public GameFrame::BaseUI {
  GF_SCREEN(MainUI, "MainMenu")
  MainUI();
  ~MainUI() override;

  // The panel of the condition under which the activity's level is passed. It shows in runs of the ladder and
  // of daily tasks, whose messages fill it.
  engine::SceneObject* obj_breakLevel() const;
  // A text, and whether it holds at this moment.
  void UI_RefreshLevelStatistic(const GameFrame::MsgArgs& args);

  void Awake() override;
  void Dispose() override;

 private:
  void Listen();
  void ShowCondition();
  void InitLevelInfo();
  void ShowModeParts();
  void ShowLevelName();
  void RefreshLevelInfo();
  void RefreshProgress();
  void ShowStartReady();
  void UpdateReady();
  void ShowReadyNumber(int number);
  void InitLevelItem();
  void UseLevelItem(LevelItemType type);
  static engine::Routine SlideLevelInfoAway(MainUI* self);
  void Pause();
  void OnFocus(bool isLost);

  GameFrame::Part<engine::Button> btnPause{this, "btnPause"};
  GameFrame::Part<engine::Text> textLevelName{this, "textLevelName"};
  GameFrame::Part<engine::Image> imgLevelPost{this, "imgLevelPost"};
  GameFrame::Part<engine::Image> imgLevelDiffi{this, "imgLevelDiffi"};
  GameFrame::Part<engine::Text> textLevelDiffi{this, "textLevelDiffi"};
  GameFrame::Part<engine::Image> textHP{this, "textHP"};  // the fill of the bar; its parent is the panel
  GameFrame::Part<engine::Text> textScore{this, "textScore"};
  GameFrame::Part<engine::Text> textPerfectCount{this, "textPerfectCount"};
  GameFrame::Part<engine::Text> textGreatCount{this, "textGreatCount"};
  GameFrame::Part<engine::Text> textGoodCount{this, "textGoodCount"};
  GameFrame::Part<engine::Text> textMissCount{this, "textMissCount"};
  GameFrame::ObjectPart objPlayDetect{this, "objPlayDetect"};
  GameFrame::ObjectPart objReady{this, "objReady"};
  GameFrame::ObjectPart imgReadyRing{this, "imgReadyRing"};
  GameFrame::Part<engine::Text> textReady{this, "textReady"};
  GameFrame::ObjectPart objMask{this, "objMask"};
  GameFrame::ObjectPart objLevelItemList{this, "objLevelItemList"};
  GameFrame::ObjectPart itemPattern_{this, "LevelUseItem"};
  GameFrame::Part<engine::Slider> sliderLevelPro{this, "sliderLevelPro"};
  GameFrame::Part<engine::Text> textCondition{this, "textCondition"};
  GameFrame::ObjectPart objLevelInfo{this, "objLevelInfo"};

  GameFrame::OrderedMap<LevelItemType, std::shared_ptr<LevelUseItem>> levelUseItems;
  SongCover cover_;
  std::vector<engine::Subscription> messages_;
  engine::Subscription focus_, condition_, progress_, ready_;
  float readyTimer = 0;  // seconds
  int shownNumber_ = 0;
  engine::Tween ring_;
};

}  // namespace Proj_Pvlo::UI
