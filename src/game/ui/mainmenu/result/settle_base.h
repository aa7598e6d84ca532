#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/progress/player/player_level_data.h"

namespace Proj_Pvlo {
class AchieveBase;
}

namespace Proj_Pvlo::UI {

// The result of a won level, told step by step: the grade falls into its place, the numbers count up, marks
// light up, and only then the buttons work. Each activity has its own screen, which adds what its result
// means there and says where the buttons lead.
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
  // The id with which the activity starts the same level again.
  virtual int RestartId() const;
  // Opens the screen from which the level was chosen; this one then closes.
  virtual void GoBack() = 0;
  void Leave();

  Player::PlayerLevelData playerLevelData;  // of the run

  GameFrame::Part<engine::Button> btnRestart{this, "btnRestart"};
  GameFrame::Part<engine::Button> btnBackChapter{this, "btnBackChapter"};
  GameFrame::ObjectPart objDetect{this, "objDetect"};

 private:
  void EnableButtons(bool enable);
  void ShowJudgements();
  static engine::Routine LoadEffect(SettleBase* self);
  static engine::Routine ShowLevelInfo(SettleBase* self);
  static engine::Routine InitLevelAchieve(SettleBase* self);
  void ShowGradeLight();
  void ShowBestScore();
  void ShowMaxHitCount();
  void ShowExp();
  void ShowGold();
  void CountUp(engine::Text* text, std::string sign, int value, float seconds, void (SettleBase::*next)());
  std::vector<const AchieveBase*> MarksToShow() const;
  void ShowMark(engine::SceneObject* mark, const AchieveBase& achieve);

  GameFrame::Part<engine::Button> btnHelp{this, "btnHelp"};
  GameFrame::Part<engine::Text> textMusicName{this, "textMusicName"};
  GameFrame::Part<engine::Image> difficultIcon_;
  GameFrame::Part<engine::Text> difficultText_;
  GameFrame::Part<engine::Image> imgGrade{this, "imgGrade"};
  GameFrame::Part<engine::CanvasGroup> objGradeLight{this, "objGradeLight"};    // behind a high grade
  GameFrame::Part<engine::CanvasGroup> objGradeSparks{this, "objGradeSparks"};  // and before it
  GameFrame::Part<engine::Animator> objLevelInfoMenu{this, "objLevelInfoMenu"};
  GameFrame::Part<engine::Text> textScore{this, "textScore"};
  GameFrame::Part<engine::Text> textHitCount{this, "textHitCount"};
  GameFrame::Part<engine::Text> textGetExp{this, "textGetExp", true};  // not where none is paid
  GameFrame::Part<engine::Text> textGetGold{this, "textGetGold"};
  GameFrame::Part<engine::Text> textPerfectCount{this, "textPerfectCount"};
  GameFrame::Part<engine::Text> texGreattCount{this, "texGreattCount"};
  GameFrame::Part<engine::Text> textGoodCount{this, "textGoodCount"};
  GameFrame::Part<engine::Text> textMissCount{this, "textMissCount"};
  GameFrame::ObjectPart imgPerfectBar{this, "imgPerfectBar"};
  GameFrame::ObjectPart imgGreatBar{this, "imgGreatBar"};
  GameFrame::ObjectPart imgGoodBar{this, "imgGoodBar"};
  GameFrame::ObjectPart imgMissBar{this, "imgMissBar"};
  GameFrame::ObjectPart objNewScore{this, "objNewScore"};
  GameFrame::ObjectPart objAllCombo{this, "objAllCombo"};

  std::vector<std::shared_ptr<AchieveBase>> levelAchieves;
  bool hasHighGrade_ = false;
};

}  // namespace Proj_Pvlo::UI
