#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/progress/player/player_level_data.h"
#include "game/ui/mainmenu/result/played_level.h"

namespace Proj_Pvlo {
class AchieveBase;
}

namespace Proj_Pvlo::UI {

// The result of a won level, told step by step: the grade falls into its place, the numbers count up, marks
// light up, and only then the buttons work. A tap beside the buttons tells the rest at once. Each activity
// has its own screen, which adds what its result means there and says where the buttons lead.
class SettleBase : public GameFrame::BaseUI {
 public:
  // What is recorded in the frame in which the screen was opened is there already.
  void Awake() override;
  void CloseBefore() override;

 protected:
  // The parts that show the difficulty are not called the same in every template.
  explicit SettleBase(const char* difficultIcon = "imgDiffi", const char* difficultText = "textDiffi");

  // What stands there from the beginning.
  virtual void InitSettleInfo();
  // When everything has been told. Controls that are added here are silent until then, as all others are.
  virtual void BindButtons();
  // Asks for another run; the screen closes when it begins.
  void StartLevel(int playFunId);
  // Opens the screen from which the level was chosen; this one then closes.
  virtual void GoBack() { PlayedLevel::OpenActivity(); }
  void Leave();
  // Shows a mark with a ring behind its words.
  void LightUp(engine::SceneObject* mark);

  Player::PlayerLevelData playerLevelData;  // of the run

  Part<engine::Button> btnRestart{this, "btnRestart"};
  Part<engine::Button> btnBackChapter{this, "btnBackChapter"};
  ObjectPart objDetect{this, "objDetect"};

 private:
  void EnableButtons(bool enable);
  void ShowJudgements();
  static engine::Routine Tell(SettleBase* self);
  void TellTheRest();  // at once
  void EndTelling();
  void ShowGradeLight();
  void ShowBestScore();
  void ShowMaxHitCount();
  void ShowExp();
  void ShowGold();
  void CountUp(engine::Text* text, std::string sign, int value, float seconds, void (SettleBase::*next)());
  void PlaceMarks();
  engine::SceneObject* MarkOf(const AchieveBase& achieve) const;
  void ShowMark(const AchieveBase& achieve, bool withLight);

  Part<engine::Button> btnHelp{this, "btnHelp"};
  Part<engine::Text> textMusicName{this, "textMusicName"};
  Part<engine::Image> difficultIcon_;
  Part<engine::Text> difficultText_;
  Part<engine::Image> imgGrade{this, "imgGrade"};
  Part<engine::CanvasGroup> objGradeLight{this, "objGradeLight"};    // behind a high grade
  Part<engine::CanvasGroup> objGradeSparks{this, "objGradeSparks"};  // and before it
  Part<engine::Animator> objLevelInfoMenu{this, "objLevelInfoMenu"};
  Part<engine::Text> textScore{this, "textScore"};
  Part<engine::Text> textHitCount{this, "textHitCount"};
  Part<engine::Text> textGetExp{this, "textGetExp", true};  // not where none is paid
  Part<engine::Text> textGetGold{this, "textGetGold", true};
  Part<engine::Text> textPerfectCount{this, "textPerfectCount"};
  Part<engine::Text> texGreattCount{this, "texGreattCount"};
  Part<engine::Text> textGoodCount{this, "textGoodCount"};
  Part<engine::Text> textMissCount{this, "textMissCount"};
  ObjectPart imgPerfectBar{this, "imgPerfectBar"};
  ObjectPart imgGreatBar{this, "imgGreatBar"};
  ObjectPart imgGoodBar{this, "imgGoodBar"};
  ObjectPart imgMissBar{this, "imgMissBar"};
  ObjectPart objNewScore{this, "objNewScore"};
  ObjectPart objAllCombo{this, "objAllCombo"};
  ObjectPart imgSkip{this, "imgSkip"};

  std::vector<std::shared_ptr<AchieveBase>> levelAchieves;
  bool hasHighGrade_ = false;
  engine::RoutineRef telling_;
  engine::Tween motion_, count_;
};

}  // namespace Proj_Pvlo::UI
