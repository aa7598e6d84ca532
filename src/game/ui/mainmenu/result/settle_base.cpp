#include "game/ui/mainmenu/result/settle_base.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/mainmenu/result/settle_help_ui.h"

namespace Proj_Pvlo::UI {

namespace {

using Level::LevelControl;
using Player::PlayerControl;

constexpr float textAnimaTime = 0.6f;         // seconds of a long count
constexpr float scoreAnimaTime = 0.8333333f;  // from the first count to the marks

}  // namespace

SettleBase::SettleBase(const char* difficultIcon, const char* difficultText)
    : difficultIcon_(this, difficultIcon), difficultText_(this, difficultText) {}

void SettleBase::Awake() {
  PlaySound(AudioDefine::result);
  playerLevelData = Touch::TouchControl::I().LevelDataPlaying().Clone();
  levelAchieves = AchieveControl::I().MarksOf(playerLevelData);
  InitSettleInfo();
  EnableButtons(false);
  engine::StartRoutine(this, LoadEffect(this));
}

void SettleBase::EnableButtons(bool enable) {
  for (auto* button : {&btnRestart, &btnBackChapter, &btnHelp}) (*button)->SetInteractable(enable);
}

void SettleBase::InitSettleInfo() {
  const PlayedLevel played;
  textMusicName->SetText(played.Title());
  const SettleScoreConfig& grade =
      Touch::TouchControl::I().GetLevelScoreSettleConfig(playerLevelData.BestScore);
  GameFrame::UIExtension::SetSprite(imgGrade.Get(), grade.gradeIcon, "Victory");
  hasHighGrade_ = grade.id <= Level::LevelConst::Settle_s_Id();
  difficultText_->SetText(DifficultName(played.level));
  GameFrame::UIExtension::SetSprite(difficultIcon_.Get(),
                                    "js_nandu_" + std::to_string(played.level.difficultId), "PublicIcon");
  ShowJudgements();
  for (engine::Text* counter : {textScore.Get(), textHitCount.Get()}) counter->SetText("0");
  for (engine::Text* counter : {textGetExp.Get(), textGetGold.Get()})
    if (counter) counter->SetText("+0");
  objLevelInfoMenu->SetEnabled(false);  // until the grade has fallen
}

void SettleBase::ShowJudgements() {
  constexpr float kBar = 276, kLeast = 8;
  const Player::PlayerLevelData& run = playerLevelData;
  const int all = run.PerfectCount + run.GreatCount + run.GoodCount + run.MissCount;
  const auto show = [&](engine::Text* text, engine::SceneObject* bar, int count) {
    text->SetText(std::to_string(count));
    bar->SetActive(count > 0);
    if (count > 0) bar->Rect()->SetWidth(std::max(kLeast, kBar * static_cast<float>(count) / all));
  };
  show(textPerfectCount.Get(), imgPerfectBar.Get(), run.PerfectCount);
  show(texGreattCount.Get(), imgGreatBar.Get(), run.GreatCount);
  show(textGoodCount.Get(), imgGoodBar.Get(), run.GoodCount);
  show(textMissCount.Get(), imgMissBar.Get(), run.MissCount);
}

engine::Routine SettleBase::LoadEffect(SettleBase* self) {
  constexpr float kFallSeconds = 0.3f, kFallScale = 2;
  engine::SceneObject* const grade = self->imgGrade.Object();
  grade->SetActive(false);
  grade->SetLocalScale(kFallScale);
  self->objGradeLight->alpha = self->objGradeSparks->alpha = 0;
  co_await engine::Seconds(0.3);
  self->ShowEffect(UiEffect::GradeStamp, grade->Parent());
  PlaySound(AudioDefine::grade);
  co_await engine::Seconds(0.2);
  engine::AnimateValue<float>(self, kFallScale, 1, kFallSeconds, [grade](float scale) {
    grade->SetLocalScale(scale);
  }).OnDone([self] { engine::StartRoutine(self, ShowLevelInfo(self)); });
  grade->SetActive(true);
}

engine::Routine SettleBase::ShowLevelInfo(SettleBase* self) {
  if (self->hasHighGrade_) self->ShowGradeLight();
  self->objLevelInfoMenu->SetEnabled(true);
  co_await engine::Seconds(0.3);
  self->ShowBestScore();
  co_await engine::Seconds(scoreAnimaTime);
  co_await engine::Seconds(0.3);
  engine::StartRoutine(self, InitLevelAchieve(self));
}

void SettleBase::ShowGradeLight() {
  constexpr float kSeconds = 0.6f;
  engine::AnimateValue<float>(this, 0, 1, kSeconds,
                              [this](float alpha) { objGradeLight->alpha = objGradeSparks->alpha = alpha; });
}

void SettleBase::CountUp(engine::Text* text, std::string sign, int value, float seconds,
                         void (SettleBase::*next)()) {
  auto count = engine::Animate(this, seconds, [text, sign = std::move(sign), value](float share) {
    text->SetText(sign + std::to_string(static_cast<int>(std::nearbyint(double(value) * share))));
  });
  if (next) count.OnDone([this, next] { (this->*next)(); });
}

void SettleBase::ShowBestScore() {
  PlaySound(AudioDefine::counting);
  CountUp(textScore.Get(), "", playerLevelData.BestScore, textAnimaTime, &SettleBase::ShowMaxHitCount);
}

void SettleBase::ShowMaxHitCount() {
  PlaySound(AudioDefine::counting);
  const bool hasExp = static_cast<bool>(textGetExp);
  CountUp(textHitCount.Get(), "", playerLevelData.MaxHitCount, hasExp ? textAnimaTime / 2 : textAnimaTime,
          hasExp ? &SettleBase::ShowExp : &SettleBase::ShowGold);
}

void SettleBase::ShowExp() {
  CountUp(textGetExp.Get(), "+", PlayerControl::I().GetSttle_EXP(), textAnimaTime / 2, &SettleBase::ShowGold);
}

void SettleBase::ShowGold() {
  if (!textGetExp) PlaySound(AudioDefine::counting);
  CountUp(textGetGold.Get(), "+", PlayerControl::I().GetSettle_Gold(), textAnimaTime, nullptr);
}

engine::Routine SettleBase::InitLevelAchieve(SettleBase* self) {
  for (const auto& achieve : self->levelAchieves) {
    const bool isScore = achieve->Config.id == AchieveConst::Level_BreakScore;
    PlaySound(AudioDefine::badge);
    self->ShowMark(isScore ? self->objNewScore.Get() : self->objAllCombo.Get(), *achieve);
    co_await engine::Seconds(0.4);
  }
  self->BindButtons();
}

void SettleBase::ShowMark(engine::SceneObject* mark, const AchieveBase& achieve) {
  auto* const words = mark->GetBelow<engine::Text>(true);
  words->SetText(GameFrame::Lang{achieve.Config.detail}.Value());
  mark->SetActive(true);
  // On the words: beside them it would take part in their row.
  ShowEffect(UiEffect::MarkBurst, words->Object());
}

void SettleBase::BindButtons() {
  OnTap(btnRestart, [this] { StartLevel(PlayedLevel::RestartId()); });
  OnTap(btnBackChapter, [this] { Leave(); });
  OnTap(btnHelp, [] { Screens::Open<SettleHelpUI>(); });
  EnableButtons(true);
}

void SettleBase::Leave() {
  GoBack();
  CloseSelf();
}

void SettleBase::StartLevel(int playFunId) {
  LevelControl::I().GameStart(playFunId, [this] { CloseSelf(); });
}

void SettleBase::CloseBefore() {
  if (objLevelInfoMenu) objLevelInfoMenu->SetEnabled(false);
}

}  // namespace Proj_Pvlo::UI
