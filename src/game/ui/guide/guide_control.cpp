/*
 * Starts the learning level and leads through it with a routine that sends the steps of the guide
 * table to GuideUI one by one. Lead waits for the level and the window, shows each step until its
 * time is up or the player presses, and starts the song at the step flagged for it. Meanwhile the
 * judged notes can take a step off the screen early through GuideLearningLevelBreak. Both the
 * natural end and Skip go through GuideModuleOver, which records the lesson, saves the player and
 * closes the window.
 */
#include "game/ui/guide/guide_control.h"

#include <algorithm>

#include "engine/base/numbers.h"
#include "engine/input/input.h"
#include "framework/audio/ui_audio_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/guide/guide_manager.h"
#include "game/ui/guide/guide_ui.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

namespace {

using Level::LevelControl;
using Level::PlayModeBase;
using Touch::TouchDetectType;

constexpr int kLearningModule = 1, kLearningLevel = 9990;
constexpr int kOverBySeconds = 2;  // other steps end when the player touches the field

// Touches that begin over the interface don't count, so a tap on a button ends no step. Of the
// keys, only those with a name of one character count.
bool IsPressed() {
  const auto& touches = engine::Input::Touches();
  const auto& keys = engine::Input::Keys();
  return std::any_of(touches.begin(), touches.end(),
                     [](const engine::Touch& touch) {
                       return touch.phase == engine::TouchPhase::Began && !touch.overUi;
                     }) ||
         std::any_of(keys.begin(), keys.end(),
                     [](const engine::KeyEvent& key) { return key.down && key.key.size() == 1; });
}

// The first key's clock stands for the whole level; a level without keys reads as 0.
double ClockMs(const PlayModeBase& level) {
  const auto& keys = level.LevelToneKeys();
  return keys.empty() ? 0 : keys.begin()->second->ClockMs();
}

std::string ModeName() {
  return GameDefine::GetGamePlayModeName(GamePlayMode::Func);
}

}  // namespace

void GuideControl::OnInit() {
  ActiveUpdate(false);
  // Answers false while `isGreeting` is off, without trying to start the lesson.
  UserNetControl::greet = [this] { return isGreeting && StartLearningLevelGuide(); };
}

void GuideControl::OnDispose() {
  // The hook holds `this`, so it must not outlast the control.
  UserNetControl::greet = nullptr;
  judged_.End();
  ControlBase::OnDispose();
}

bool GuideControl::StartLearningLevelGuide() {
  // A player who has finished any level is taken to know the game, even with no lesson on record.
  if (Data<GuideManager>().IsOver(kLearningModule) || Data<Player::PlayerManager>().FinishedLevelCount() > 0)
    return false;
  GameDefine::PlayFun = GamePlayFun::SelectLevel;
  GameDefine::SetPlayMode(GamePlayMode::Func);
  bool isStarted = false;
  LevelControl::I().GameStart(kLearningLevel, [&isStarted] { isStarted = true; });
  const auto level = LevelControl::I().PlayModeInstance;
  // The callback's answer is read right after the call, so only a start confirmed within GameStart
  // counts.
  if (!isStarted || !level) return false;
  KRMSDK::ReportManager::Instance().NewReportGuideStart(kLearningModule, ModeName(), kLearningLevel);
  missCount_ = 0;
  judged_ =
      Msg::Guide_LearningLevel_Break.Listen([this](TouchDetectType type) { GuideLearningLevelBreak(type); });
  leading_ = engine::StartRoutine(this, Lead(this, level));
  return true;
}

// `level` is taken by value, so the suspended routine keeps the level object alive while it waits.
engine::Routine GuideControl::Lead(GuideControl* self, std::shared_ptr<PlayModeBase> level) {
  const auto isLoaded = [&level] { return level->IsReady() || level->IsOver(); };
  co_await engine::Until(isLoaded);
  if (level->IsOver()) co_return;  // it can't be loaded; the next start tries again
  UI::GuideUI& window = Screens::Open<UI::GuideUI>();
  // GuideUI subscribes to the step messages in its Awake, so the first step is sent only after
  // this wait.
  co_await window.Await();
  double endMs = 0;
  for (const auto& [id, step] : SystemTables::Instance().dicGuide) {
    if (step.moduleId != kLearningModule || level->IsOver()) continue;
    // From a step without detail text on, hits and misses no longer take anything off the screen.
    if (step.detail.empty()) self->judged_.End();
    Msg::GuideUI_ShowGuideConfig.Send(&step);
    const bool isTimed = step.overType == kOverBySeconds;
    // Ends add up instead of counting from when the step appears: steps of 3 and 2 seconds after a
    // start at 0 end at 3000 and 5000 ms, so the steps keep pace with the song.
    if (isTimed) endMs += engine::ToNumber<double>(step.overParam).value_or(0) * 1000;
    const auto isOver = [&level, isTimed, endMs] {
      return level->IsOver() || (isTimed ? ClockMs(*level) >= endMs : IsPressed());
    };
    co_await engine::Until(isOver);
    if (step.overFlag != 1 || level->IsOver()) continue;
    GameFrame::PlaySound(GameFrame::AudioDefine::levelStart);
    LevelControl::I().LevelStart();
    // Later timed steps count from the clock at which the song started.
    endMs = ClockMs(*level);
  }
  const auto hasEnded = [&level] { return level->IsOver(); };
  co_await engine::Until(hasEnded);
  KRMSDK::ReportManager::Instance().NewReportGuideComplete(kLearningModule, ModeName(), kLearningLevel);
  self->GuideModuleOver();
}

// After the first hit the player goes on alone, and who has missed twice is trying.
void GuideControl::GuideLearningLevelBreak(TouchDetectType type) {
  constexpr int kMisses = 2;
  // A first miss raises the count to 1 and is let pass; the second gets through, as does any hit.
  // Count never does.
  if (type == TouchDetectType::Count || (type == TouchDetectType::Miss && ++missCount_ < kMisses)) return;
  // Ended before the message goes out, so the tip is sent once.
  judged_.End();
  Msg::GuideUI_StartShowTip.Send();
}

void GuideControl::Skip() {
  KRMSDK::ReportManager::Instance().NewReportGuideSkip(kLearningModule, ModeName(), kLearningLevel);
  // Stopped before the level ends, or the routine would see the level over and report the lesson
  // as completed too.
  leading_.Stop();
  GuideModuleOver();
  GameDefine::SetPlayMode(GamePlayMode::LevelPlay);
  LevelControl::I().LevelOver(false, true);
}

void GuideControl::GuideModuleOver() {
  judged_.End();
  // Recorded before saving, so that the save contains it.
  Data<GuideManager>().SetOver(kLearningModule);
  SavePlayer();
  Screens::Close(UI::GuideUI::kName);
}

}  // namespace Proj_Pvlo
