/*
 * Fills the result screen from the finished run and plays it as a timed sequence. Awake copies the
 * run's data, fills in what is fixed and starts the Tell routine, which drops the grade, starts a
 * chain of counters in which one count starts the next, and shows the marks. A tap on imgSkip
 * leads to TellTheRest instead, which stops the routine and the tweens and writes the final state
 * directly. Both ways end in EndTelling, where the buttons are bound and enabled. The handles
 * telling_, motion_ and count_ are what lets the skip stop whatever is running.
 */
#include "game/ui/mainmenu/result/settle_base.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/effects/base_effect.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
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
// The routine waits for this time and not for the counters themselves. With experience and gold
// the counts take about 0.6 + 0.3 + 0.3 + 0.6 = 1.8 s, while the marks begin about 0.83 + 0.3 =
// 1.13 s after the first count, so the last numbers may still run beside them.
constexpr float scoreAnimaTime = 0.8333333f;  // from the first count to the marks

}  // namespace

SettleBase::SettleBase(const char* difficultIcon, const char* difficultText)
    : difficultIcon_(this, difficultIcon), difficultText_(this, difficultText) {}

// The order matters: levelAchieves is worked out from playerLevelData, and InitSettleInfo, which a
// derived screen extends, reads that data too. The buttons are switched off before the routine
// starts and stay so until BindButtons.
void SettleBase::Awake() {
  PlaySound(AudioDefine::result);
  playerLevelData = Touch::TouchControl::I().LevelDataPlaying().Clone();
  levelAchieves = AchieveControl::I().MarksOf(playerLevelData);
  InitSettleInfo();
  EnableButtons(false);
  PlaceMarks();
  OnTap(imgSkip, AudioDefine::none, [this] { TellTheRest(); });
  telling_ = engine::StartRoutine(this, Tell(this));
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
  // Lower ids are better grades, so this holds for the grade with Settle_s_Id and those before it.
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

// Each bar is as wide as its share of all judged notes. With 100 of 400 it gets 276 * 100 / 400 =
// 69; with 2 of 400 it would get 1.38 and is raised to 8 to stay visible. A count of 0 hides the
// bar and skips the division, so a run without any judgement doesn't divide by zero.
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

// The grade, the numbers, the marks; then the ways on.
engine::Routine SettleBase::Tell(SettleBase* self) {
  constexpr float kFallSeconds = 0.3f, kFallScale = 1.6f;
  engine::SceneObject* const grade = self->imgGrade.Object();
  grade->SetActive(false);
  grade->SetLocalScale(kFallScale);
  self->objGradeLight->alpha = self->objGradeSparks->alpha = 0;
  co_await engine::Seconds(0.3);
  self->ShowEffect(UiEffect::GradeStamp, grade->Parent());
  PlaySound(AudioDefine::grade);
  co_await engine::Seconds(0.2);
  // The same handle later carries the fade of ShowGradeLight, which starts only after the fall has
  // had its time. One Kill in TellTheRest therefore covers both.
  self->motion_ = engine::AnimateValue<float>(self, kFallScale, 1, kFallSeconds,
                                              [grade](float scale) { grade->SetLocalScale(scale); });
  grade->SetActive(true);
  co_await engine::Seconds(kFallSeconds);
  if (self->hasHighGrade_) self->ShowGradeLight();
  self->objLevelInfoMenu->SetEnabled(true);
  co_await engine::Seconds(0.3);
  self->ShowBestScore();
  co_await engine::Seconds(scoreAnimaTime);
  co_await engine::Seconds(0.3);
  for (const auto& achieve : self->levelAchieves) {
    PlaySound(AudioDefine::badge);
    self->ShowMark(*achieve, true);
    co_await engine::Seconds(0.4);
  }
  self->EndTelling();
}

// Stopping comes first: a routine or tween still running would write its half-way values over the
// final ones set below. The experience and gold texts are optional, hence the null check in show.
void SettleBase::TellTheRest() {
  telling_.Stop();
  motion_.Kill();
  count_.Kill();
  imgGrade.Object()->SetActive(true);
  imgGrade.Object()->SetLocalScale(1);
  if (hasHighGrade_) objGradeLight->alpha = objGradeSparks->alpha = 1;
  objLevelInfoMenu->SetEnabled(true);
  const auto show = [](engine::Text* text, const char* sign, int value) {
    if (text) text->SetText(sign + std::to_string(value));
  };
  show(textScore.Get(), "", playerLevelData.BestScore);
  show(textHitCount.Get(), "", playerLevelData.MaxHitCount);
  show(textGetExp.Get(), "+", PlayerControl::I().GetSttle_EXP());
  show(textGetGold.Get(), "+", PlayerControl::I().GetSettle_Gold());
  for (const auto& achieve : levelAchieves) ShowMark(*achieve, false);
  EndTelling();
}

// Reached once per screen: the skip stops the routine before it calls this, and hiding imgSkip
// rules out a tap after the routine has ended by itself. BindButtons is virtual, so controls of a
// derived screen come alive here as well.
void SettleBase::EndTelling() {
  imgSkip->SetActive(false);
  BindButtons();
  Audio::AudioControl::I().BG_PlayMsuic();  // nobody reads in silence
}

void SettleBase::ShowGradeLight() {
  constexpr float kSeconds = 0.6f;
  motion_ = engine::AnimateValue<float>(
      this, 0, 1, kSeconds, [this](float alpha) { objGradeLight->alpha = objGradeSparks->alpha = alpha; });
}

// Runs a text from 0 to value and then calls next, if there is one; the score, hit count,
// experience and gold are chained this way. There is one count_ handle, so a new count ends the
// one before.
void SettleBase::CountUp(engine::Text* text, std::string sign, int value, float seconds,
                         void (SettleBase::*next)()) {
  count_.Kill();
  count_ = engine::Animate(this, seconds, [text, sign = std::move(sign), value](float share) {
    // The product is formed in double because a float holds whole numbers exactly only up to
    // 16,777,216. A value of 5000 at a share of 0.25 shows 1250.
    text->SetText(sign + std::to_string(static_cast<int>(std::nearbyint(double(value) * share))));
  });
  if (next) count_.OnDone([this, next] { (this->*next)(); });
}

void SettleBase::ShowBestScore() {
  PlaySound(AudioDefine::counting);
  CountUp(textScore.Get(), "", playerLevelData.BestScore, textAnimaTime, &SettleBase::ShowMaxHitCount);
}

// With an experience text, hit count and experience share the 0.6 s as 0.3 s each. Without one,
// the hit count takes the full 0.6 s and hands over to ShowGold directly.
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
  if (!textGetGold) return;
  // ShowExp starts no sound of its own, so where experience is counted the sound from
  // ShowMaxHitCount is the last one. Without it, gold starts its own.
  if (!textGetExp) PlaySound(AudioDefine::counting);
  CountUp(textGetGold.Get(), "+", PlayerControl::I().GetSettle_Gold(), textAnimaTime, nullptr);
}

// Moves a single mark to the middle between the two places; with none or two the template's layout
// stays. Places at x = -150 and x = 150 give 0. It is the mark's parent that moves, and its layout
// group is centred so that the mark sits on that point whatever its width.
void SettleBase::PlaceMarks() {
  if (levelAchieves.size() != 1) return;
  const auto placeOf = [](const ObjectPart& mark) { return mark->Parent()->Rect()->AnchoredPosition(); };
  const engine::Vec2 middle = (placeOf(objNewScore) + placeOf(objAllCombo)) * 0.5f;
  engine::SceneObject* const row = MarkOf(*levelAchieves.front())->Parent();
  row->Rect()->SetAnchoredPosition(middle);
  row->Get<engine::LayoutGroup>()->align.x = 0.5f;
}

// Every achievement other than Level_BreakScore is shown by objAllCombo.
engine::SceneObject* SettleBase::MarkOf(const AchieveBase& achieve) const {
  return achieve.Config.id == AchieveConst::Level_BreakScore ? objNewScore.Get() : objAllCombo.Get();
}

void SettleBase::ShowMark(const AchieveBase& achieve, bool withLight) {
  engine::SceneObject* const mark = MarkOf(achieve);
  mark->GetBelow<engine::Text>(true)->SetKey(achieve.Config.detail);
  if (withLight)
    LightUp(mark);
  else
    mark->SetActive(true);
}

void SettleBase::LightUp(engine::SceneObject* mark) {
  mark->SetActive(true);
  engine::Layout::Rebuild(mark);  // it is as wide as its words
  engine::SceneObject* const light = mark->Child("light");
  // The ring is placed relative to the light, so the light's own offset is taken off: a mark
  // centred at x = 60 with its light at x = 20 gives 40. The box is right only after the rebuild
  // above, as the text may just have changed.
  const float middle = mark->Rect()->LocalBox().Center().x - light->LocalPosition().x;
  if (GameFrame::BaseEffect* const ring = ShowEffect(UiEffect::MarkBurst, light))
    ring->SetPosition({middle, 0, 0});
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
