#include "game/ui/mainmenu/level/main_ui.h"

#include <algorithm>
#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/ui/common/models.h"
#include "game/ui/common/tap.h"
#include "game/ui/mainmenu/level/level_use_item.h"
#include "game/ui/mainmenu/level/pause_ui.h"

namespace Proj_Pvlo::UI {

namespace {

using GameFrame::MsgArg;
using GameFrame::MsgArgs;
using GameFrame::MsgDispatcher;
using GameFrame::UpdateManager;
using Level::LevelControl;
using Touch::TouchControl;

constexpr float kLowHealth = 0.3f;
constexpr float kRingSeconds = 0.2f;
const engine::Color kMet = engine::Color::Hex("34FF8F"), kNotMet = engine::Color::Hex("FF3434");
const engine::Color kHealthy = engine::Color::Hex("FFFFFF"), kFading = engine::Color::Hex("FF7D95");

void SetNumber(engine::Text* text, int value) {
  text->SetText(std::to_string(value));
}

}  // namespace

MainUI::MainUI() {
  UINode = GameFrame::EUINode::UIWindow;
}
MainUI::~MainUI() = default;

void MainUI::Awake() {
  Listen();
  sliderLevelPro->SetValue(0);
  objReady->SetActive(false);
  btnPause->clicked.Add(this, [this] {
    PlaySound(GameFrame::AudioDefine::click);
    Pause();
  });
  InitLevelInfo();
  ShowCondition();
  if (Level::PlayFunBase* const playFun = LevelControl::I().MainPlayFun()) playFun->ShowMainUI();
}

void MainUI::Listen() {
  const auto on = [this](const char* message, GameFrame::MsgDispatcher::EventHandler handler) {
    messages_.push_back(MsgDispatcher::Subscribe(message, std::move(handler)));
  };
  on("MainUI_InitLevelInfo", [this](const MsgArgs&) { InitLevelInfo(); });
  on("Touch_ShowTouchDetect", [this](const MsgArgs&) { RefreshLevelInfo(); });
  on("MainUI_ShowStartReady", [this](const MsgArgs&) { ShowStartReady(); });
  on("MainUI_ShowMask", [this](const MsgArgs& args) { objMask->SetActive(MsgArg<bool>(args, 0)); });
  on("MainUI_InitLevelItem", [this](const MsgArgs&) { InitLevelItem(); });
  on("MainUI_RefreshLevelItem",
     [this](const MsgArgs& args) { UseLevelItem(MsgArg<LevelItemType>(args, 0)); });
  on("MainUI_ShowLevelInfoDisposeAnima",
     [this](const MsgArgs&) { engine::StartRoutine(this, SlideLevelInfoAway(this)); });
  on("MainUI_ClosePause", [this](const MsgArgs&) { focus_.End(); });
  focus_ =
      MsgDispatcher::Subscribe("GamePause", [this](const MsgArgs& args) { OnFocus(MsgArg<bool>(args, 0)); });
}

engine::SceneObject* MainUI::obj_breakLevel() const {
  return textCondition ? textCondition.Object()->Parent() : nullptr;
}

// Other runs count towards the ladder and the tasks as well, but have no condition of their own.
void MainUI::ShowCondition() {
  const char* message = GameDefine::PlayFun == GamePlayFun::BraekLevel  ? "UI_RefreshBreakLevelCondition"
                        : GameDefine::PlayFun == GamePlayFun::DailyTask ? "UI_RefreshDailyTaskCondition"
                                                                        : nullptr;
  obj_breakLevel()->SetActive(message != nullptr);
  if (message)
    condition_ =
        MsgDispatcher::Subscribe(message, [this](const MsgArgs& args) { UI_RefreshLevelStatistic(args); });
}

void MainUI::UI_RefreshLevelStatistic(const MsgArgs& args) {
  if (args.size() != 2) return;
  textCondition->SetText(MsgArg<std::string>(args, 0));
  textCondition->SetColor(MsgArg<bool>(args, 1) ? kMet : kNotMet);
}

void MainUI::InitLevelInfo() {
  ShowModeParts();
  ShowLevelName();
  RefreshLevelInfo();
  sliderLevelPro->SetValue(0);
  if (!progress_) progress_ = UpdateManager::EveryFrame([this] { RefreshProgress(); });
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
  const auto& tables = ConfigMgr::Instance();
  const LevelConfig* level = tables.dicLevel.Find(TouchControl::I().LevelDataPlaying().LevelId);
  const MusicConfig* music = level ? tables.dicMusic.Find(level->levelMusicId) : nullptr;
  if (!music) return;
  textLevelName->SetText(GameFrame::Lang{music->title}.Value());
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
  // Health that can't be lost is far above the usual one.
  const float health = static_cast<float>(touch.LevelHP()) / ConfigMgr::Instance().settingConfig.AllMusic_HP;
  textHP->fill = std::clamp(health, 0.f, 1.f);
  textHP->SetColor(health < kLowHealth ? kFading : kHealthy);
}

void MainUI::RefreshProgress() {
  const auto& control = LevelControl::I();
  if (control.ActiveUpdate() && control.PlayModeInstance)
    sliderLevelPro->SetValue(control.PlayModeInstance->ModeProgress());
}

void MainUI::ShowStartReady() {
  PlaySound(GameFrame::AudioDefine::countIn);
  readyTimer = static_cast<float>(Audio::AudioConst::LevelStartTime / 1000);
  shownNumber_ = 0;
  if (!ready_) ready_ = UpdateManager::EveryFrame([this] { UpdateReady(); });
  objReady->SetActive(true);
  objMask->SetActive(true);
}

void MainUI::UpdateReady() {
  readyTimer -= engine::GameTime().Delta();
  ShowReadyNumber(static_cast<int>(readyTimer) + 1);
  if (readyTimer > 0) return;
  objReady->SetActive(false);
  objMask->SetActive(false);
  ready_.End();
}

void MainUI::ShowReadyNumber(int number) {
  if (number == shownNumber_) return;
  shownNumber_ = number;
  SetNumber(textReady.Get(), number);
  ring_.Kill();
  ring_ = engine::AnimateValue<float>(this, 1.25f, 1, kRingSeconds,
                                      [this](float scale) { imgReadyRing->SetLocalScale(scale); });
}

void MainUI::InitLevelItem() {
  for (const auto& [type, item] : levelUseItems) item->Dispose();
  levelUseItems.Clear();
  for (const auto& [productId, item] : TouchControl::I().LevelItems) {
    if (levelUseItems.ContainsKey(item->LevelItemType())) continue;
    auto entry = GameFrame::MakeItem<LevelUseItem>(itemPattern_.Get(), objLevelItemList.Get());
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
  const engine::Vec2 from = self->objLevelInfo->Rect()->AnchoredPosition();
  engine::AnimateValue<engine::Vec2>(
      self, from, from + engine::Vec2(0, kWay), kSlideSeconds,
      [self](engine::Vec2 place) { self->objLevelInfo->Rect()->SetAnchoredPosition(place); });
}

void MainUI::Pause() {
  LevelControl::I().LevelPlayPause(false, false);
  Windows().Show<PauseUI>();
}

void MainUI::OnFocus(bool isLost) {
  auto& touch = TouchControl::I();
  if (!isLost || GameDefine::Mode().isLesson || !touch.ActiveUpdate()) return;
  if (GameDefine::Mode().waits) touch.ActiveUpdate(false);
  Pause();
}

void MainUI::Dispose() {
  messages_.clear();
  for (engine::Subscription* one : {&focus_, &condition_, &progress_, &ready_}) one->End();
  BaseUI::Dispose();
}

}  // namespace Proj_Pvlo::UI
