/*
 * Shows the state of a running level and turns its messages into changes on screen. Awake
 * subscribes first and then fills the panels once; later messages refresh counts, health, helpers
 * and the count-in, while a callback on every frame moves the progress. Figures are read afresh
 * from TouchControl and LevelControl, so the members hold little more than what is on display.
 * Outside lessons, the button and a lost focus both end in Pause, which clears the count-in before
 * it opens PauseUI.
 */
#include "game/ui/mainmenu/level/main_ui.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/rect_transform.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/modules/update_manager.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/ui/mainmenu/level/level_use_item.h"
#include "game/ui/mainmenu/level/pause_ui.h"

namespace Proj_Pvlo::UI {

namespace {

using Level::LevelControl;
using Touch::TouchControl;

constexpr float kLowHealth = 0.3f;
constexpr float kRingSeconds = 0.2f;
constexpr float kVeil = 0.38f;  // over the field while it counts in
const engine::Color kMet = engine::Color::Hex("34FF8F"), kNotMet = engine::Color::Hex("FF3434");

void SetNumber(engine::Text* text, int value) {
  text->SetText(std::to_string(value));
}

}  // namespace

void MainUI::Awake() {
  FollowLevel();
  objReady->SetActive(false);
  objLevelInfo->alpha = 0;  // until the song begins
  OnTap(btnPause, [this] { Pause(); });
  InitLevelInfo();
  ShowCondition();
  if (Level::PlayFunBase* const playFun = LevelControl::I().MainPlayFun()) playFun->ShowMainUI();
}

void MainUI::FollowLevel() {
  Listen(Msg::MainUI_InitLevelInfo, [this] { InitLevelInfo(); });
  Listen(Msg::Touch_ShowTouchDetect, [this] { RefreshLevelInfo(); });
  Listen(Msg::MainUI_ShowStartReady, [this] { ShowStartReady(); });
  // The flag is stored instead of being applied at once, because the count-in needs the same mask
  // and must not be uncovered by this message.
  Listen(Msg::MainUI_ShowMask, [this](bool isShown) {
    isSongOver_ = isShown;
    ShowMask();
  });
  Listen(Msg::MainUI_InitLevelItem, [this] { InitLevelItem(); });
  Listen(Msg::MainUI_RefreshLevelItem, [this](LevelItemType type) { UseLevelItem(type); });
  Listen(Msg::MainUI_ShowLevelInfoDisposeAnima, [this] {
    if (GameDefine::Mode().isSong) engine::StartRoutine(this, SlideLevelInfoAway(this));
  });
  Listen(Msg::MainUI_ShowFinale, [this] { ShowFinale(); });
  // Held in a member of its own so that MainUI_ClosePause can end it; from then on a lost focus no
  // longer pauses.
  focus_ = GameFrame::Msg::GamePause.Listen([this](bool isLost) { OnFocus(isLost); });
  Listen(Msg::MainUI_ClosePause, [this] { focus_.End(); });
  Keep(GameFrame::UpdateManager::EveryFrame([this] { RefreshProgress(); }));
}

engine::SceneObject* MainUI::obj_breakLevel() const {
  return textCondition ? textCondition.Object()->Parent() : nullptr;
}

// Other runs count towards the ladder and the tasks as well, but have no condition of their own.
void MainUI::ShowCondition() {
  const bool isLadder = GameDefine::PlayFun == GamePlayFun::BraekLevel;
  obj_breakLevel()->SetActive(isLadder || GameDefine::PlayFun == GamePlayFun::DailyTask);
  if (!obj_breakLevel()->ActiveSelf()) return;
  // Both messages carry the same arguments, so one handler serves them. Runs of other kinds have
  // returned above and never subscribe.
  Listen(isLadder ? Msg::UI_RefreshBreakLevelCondition : Msg::UI_RefreshDailyTaskCondition,
         [this](const std::string& condition, bool isMet) { UI_RefreshLevelStatistic(condition, isMet); });
}

void MainUI::UI_RefreshLevelStatistic(const std::string& condition, bool isMet) {
  textCondition->SetText(condition);
  textCondition->SetColor(isMet ? kMet : kNotMet);
  // The exchange stores the new state and yields the old one, so the panel pops only when the
  // state flips. It starts as false: a first message with false sets the text without a pop, a
  // first one with true pops.
  if (std::exchange(isConditionMet_, isMet) == isMet) return;
  engine::AnimateValue<float>(this, 1.2f, 1, 0.35f,
                              [panel = obj_breakLevel()](float scale) { panel->SetLocalScale(scale); });
}

// Runs from Awake and again on MainUI_InitLevelInfo, so each step must bear repeating.
void MainUI::InitLevelInfo() {
  ShowModeParts();
  ShowLevelName();
  RefreshLevelInfo();
  sliderLevelPro->SetValue(0);
}

void MainUI::ShowModeParts() {
  const PlayModeTraits mode = GameDefine::Mode();
  btnPause.Object()->SetActive(!mode.isLesson);
  textScore.Object()->SetActive(mode.judges && !mode.isLesson);
  objPlayDetect->SetActive(mode.judges);
  textHP.Object()->Parent()->SetActive(mode.judges);
  // In the others the song's name stays, in the place of the progress.
  sliderLevelPro.Object()->SetActive(mode.isSong);
}

void MainUI::ShowLevelName() {
  const auto& tables = MusicTables::Instance();
  const LevelConfig* level = tables.dicLevel.Find(LevelControl::I().LevelId);
  // An unknown level or song gives null, and the name, difficulty and cover then stay as they
  // were.
  const MusicConfig* music = level ? tables.dicMusic.Find(level->levelMusicId) : nullptr;
  if (!music) return;
  textLevelName->SetKey(music->title);
  SetNumber(textLevelDiffi.Get(), level->difficultLevel);
  GameFrame::UIExtension::SetSprite(imgLevelDiffi.Get(), "js_nandu_" + std::to_string(level->difficultId),
                                    "PublicIcon");
  cover_.Show(music->id, imgLevelPost.Get());
}

void MainUI::RefreshLevelInfo() {
  auto& touch = TouchControl::I();
  const Player::PlayerLevelData& run = touch.LevelDataPlaying();
  SetNumber(textPerfectCount.Get(), run.PerfectCount);
  SetNumber(textGreatCount.Get(), run.GreatCount);
  SetNumber(textGoodCount.Get(), run.GoodCount);
  SetNumber(textMissCount.Get(), run.MissCount);
  SetNumber(textScore.Get(), run.BestScore);
  ShowHealth();
}

void MainUI::ShowHealth() {
  // Health that can't be lost is far above the usual one.
  const float health = static_cast<float>(TouchControl::I().LevelHP()) /
                       static_cast<float>(SystemTables::Instance().settingConfig.AllMusic_HP);
  // Strictly below the limit: with a full health of 1000, 299 counts as low and 300 does not.
  // Modes that don't judge never warn.
  const bool isLow = GameDefine::Mode().judges && health < kLowHealth;
  // Health may exceed the full value: 1500 of 1000 gives 1.5, which fills the bar to 1 and, below,
  // shows the shield. Exactly full health shows no shield.
  textHP->fill = imgLowHP->fill = std::clamp(health, 0.f, 1.f);
  imgLowHP.Object()->SetActive(isLow);
  imgShield->SetActive(health > 1);
  objLowHealth->SetActive(isLow);
  objHeart->SetEnabled(isLow);
  // With the animator off, nothing else here brings the heart back to its size.
  if (!isLow) objHeart.Object()->SetLocalScale(1);
}

void MainUI::RefreshProgress() {
  const auto& control = LevelControl::I();
  if (!control.ActiveUpdate() || !control.PlayModeInstance) return;
  // True only on the first frame in which the level runs; the exchange sets the flag in the same
  // step.
  if (!std::exchange(isPlateShown_, true)) ShowPlate();
  sliderLevelPro->SetValue(control.PlayModeInstance->ModeProgress());
}

void MainUI::ShowPlate() {
  constexpr float kSeconds = 0.3f, kFrom = 0.92f;
  engine::Animate(objLevelInfo.Get(), kSeconds, [plate = objLevelInfo.Get()](float share) {
    plate->alpha = share;
    plate->Object()->SetLocalScale(kFrom + (1 - kFrom) * share);
  });
}

void MainUI::ShowStartReady() {
  PlaySound(AudioDefine::countIn);
  objReady->SetActive(true);
  // Must follow the activation of objReady, whose state ShowMask reads.
  ShowMask();
  // The count never goes below 1, so 0 makes sure that the first number is drawn, even if it
  // equals the last one of an earlier count-in.
  shownNumber_ = 0;
  const float seconds = static_cast<float>(Audio::AudioConst::LevelStartTime / 1000);
  const auto count = [this](float left) {
    // Rounds up, so 2.4 seconds left show 3 and 0.3 show 1; the lower bound keeps a 0 from
    // flashing up at the very end.
    ShowReadyNumber(std::max(1, static_cast<int>(std::ceil(left))));
    imgReadyVeil->SetAlpha(kVeil * std::clamp(left - 1, 0.f, 1.f));  // the next notes are seen in time
  };
  // A new count-in may begin while one still runs; two tweens would write different numbers in
  // turn.
  ready_.Kill();
  // Runs linearly from the length down to 0 in just that time, so the animated value is the time
  // left in seconds.
  ready_ = engine::AnimateValue<float>(this, seconds, 0, seconds, count, engine::Ease::Linear);
  ready_.OnDone([this] { EndReady(); });
}

// Reached when the count has run out and also from Pause, in the middle of it. The tween is killed
// first so that it can't write the number or the veil again after they are cleared.
void MainUI::EndReady() {
  ready_.Kill();
  objReady->SetActive(false);
  imgReadyVeil->SetAlpha(0);
  ShowMask();
}

void MainUI::ShowMask() {
  objMask->SetActive(isSongOver_ || objReady->ActiveSelf());
}

void MainUI::ShowReadyNumber(int number) {
  // The tween calls this at every step; without the check the ring would start anew each time and
  // never shrink to its size.
  if (number == shownNumber_) return;
  shownNumber_ = number;
  SetNumber(textReady.Get(), number);
  ring_.Kill();
  ring_ = engine::AnimateValue<float>(this, 1.25f, 1, kRingSeconds,
                                      [this](float scale) { imgReadyRing->SetLocalScale(scale); });
}

void MainUI::InitLevelItem() {
  // The list is rebuilt from scratch, so the message may come more than once in a level.
  for (const auto& [type, item] : levelUseItems) item->Dispose();
  levelUseItems.Clear();
  for (const auto& [productId, item] : TouchControl::I().LevelItems) {
    // Several products can share a type, but a type gets one entry, that of the first product met.
    // UseLevelItem finds entries by type alone.
    if (levelUseItems.ContainsKey(item->LevelItemType())) continue;
    auto entry = MakeItem<LevelUseItem>(itemPattern_.Get(), objLevelItemList.Get());
    entry->SetData(productId);
    levelUseItems.Add(item->LevelItemType(), std::move(entry));
  }
}

void MainUI::UseLevelItem(LevelItemType type) {
  if (const auto* entry = levelUseItems.Find(type)) (*entry)->Use();
}

engine::Routine MainUI::SlideLevelInfoAway(MainUI* self) {
  constexpr float kWaitSeconds = 2, kSlideSeconds = 0.5f, kWay = 100;
  co_await engine::Seconds(kWaitSeconds);
  engine::RectTransform* const plate = self->objLevelInfo.Object()->Rect();
  // Read after the wait, so the slide starts from where the plate then stands: from y = -40 it
  // ends at 60.
  const engine::Vec2 from = plate->AnchoredPosition();
  engine::AnimateValue<engine::Vec2>(self, from, from + engine::Vec2(0, kWay), kSlideSeconds,
                                     [plate](engine::Vec2 place) { plate->SetAnchoredPosition(place); });
}

void MainUI::ShowFinale() {
  constexpr float kSeconds = 0.35f, kFrom = 0.6f;
  const auto marks = AchieveControl::I().MarksOf(TouchControl::I().LevelDataPlaying());
  // A run without marks gets neither text nor sound. Otherwise the last mark in the list is the
  // one named.
  if (marks.empty()) return;
  textFinale->SetKey(marks.back()->Config.detail);
  PlaySound(AudioDefine::badge);
  ShowEffect(UiEffect::GradeStamp, objFinale);
  engine::Animate(
      objFinale.Get(), kSeconds,
      [finale = objFinale.Get()](float share) {
        // OutBack overshoots 1, which suits the scale but not the alpha: a share of 1.1 gives a
        // scale of 1.04 and an alpha of 1.
        finale->alpha = std::min(share, 1.f);
        finale->Object()->SetLocalScale(kFrom + (1 - kFrom) * share);
      },
      engine::Ease::OutBack);
}

void MainUI::Pause() {
  // Comes first, so that neither number nor mask of a broken count-in stays under the pause
  // screen.
  EndReady();
  LevelControl::I().LevelPlayPause(false, false);
  Screens::Open<PauseUI>();
}

void MainUI::OnFocus(bool isLost) {
  if (GameDefine::Mode().isLesson) return RestLesson(isLost);
  // Also while it only counts to the first notes.
  if (!isLost || !LevelControl::I().ActiveUpdate()) return;
  if (GameDefine::Mode().waits) TouchControl::I().ActiveUpdate(false);
  Pause();
}

// It has no pause to come back from, so it goes on by itself.
void MainUI::RestLesson(bool rests) {
  // Rests only a lesson that is running, and wakes only one that was put to rest here. A lesson
  // halted for another reason thus isn't set going when the focus returns.
  if (rests ? !LevelControl::I().ActiveUpdate() : !isResting_) return;
  isResting_ = rests;
  LevelControl::I().LevelPlayPause(!rests, false);
}

}  // namespace Proj_Pvlo::UI
