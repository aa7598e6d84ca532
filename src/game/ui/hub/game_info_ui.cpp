/*
 * Fills and wires the screen that offers the ways to play. Awake binds the buttons, subscribes to
 * the messages that can change the shown numbers and then fills the screen once itself. The next
 * step of the ladder decides between the level panel and the text for a finished ladder, and it is
 * asked for anew on each refresh and tap instead of being stored. Taps either open another screen
 * or start play, and GiveWay then hides this one.
 */
#include "game/ui/hub/game_info_ui.h"

#include <algorithm>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/playfun/break_level_condition.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/common/sound_switch.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/song_search.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo::UI {

namespace {

using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;

// The module pointer is dereferenced without a check, so the language module must be registered
// before the first text is formatted.
const GameFrame::LangModule& Texts() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

const PlayFun_BreakLevelManager& Ladder() {
  return Data<PlayFun_BreakLevelManager>();
}

}  // namespace

void GameInfoUI::Awake() {
  BindPlatform();
  BindWays();
  Listen(Msg::GameInfoUI_RefreshBreakLevelInfo, [this] { RefreshBrakeLevelInfo(); });
  // This message carries an optional number, which is ignored: the whole panel is read again
  // whatever the number is.
  Listen(Msg::ChapterUI_RefreshLevelMusics, [this](std::optional<int>) { RefreshBrakeLevelInfo(); });
  Listen(Msg::DailyTaskUI_Refresh_Task, [this] { RefreshBrakeLevelInfo(); });
  RefreshBrakeLevelInfo();
  ShowEffect(UiEffect::HallLight, imgBG);
}

void GameInfoUI::BindPlatform() {
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowShare, btnShare.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::GDPRUser, BtnGDPR.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowFeedback, btnFeedBack.Get());
  OnTap(btnShare, AudioDefine::none, [] { KRMSDK::AppUserManager::Instance().ShowShare("", ""); });
  OnTap(btnAudio, AudioDefine::none, [this] {
    SwitchSound();
    Refresh();
  });
}

void GameInfoUI::BindWays() {
  OnTap(btnBack, AudioDefine::close, [this] { GoTo("GameEnterUI"); });
  OnTap(btnLevelMode, AudioDefine::none, [this] { btnStartBreakLevel_Click(); });
  OnTap(objMusicPlay, [this] { GoTo("MusicInfoUI"); });
  OnTap(btnMode_LevelPlay, [this] { GoTo("ChapterUI"); });
  OnTap(btnMode_FreePianoPlay, [this] { StartFreePlay(GamePlayMode::FreePianoPlay); });
  OnTap(btnMode_DrumSetPlay, [this] { StartFreePlay(GamePlayMode::DrumSetPlay); });
  // Builds a tap handler for one task. The inner lambda copies both the pointer and the task,
  // since it outlives BindWays, and the screen stays visible when ShowGameEnter returns false.
  const auto enter = [this](GamePlayFun task) {
    return [this, task] {
      if (UIControl::I().ShowGameEnter(task)) GiveWay();
    };
  };
  OnTap(btnFun_DailyTask, enter(GamePlayFun::DailyTask));
  OnTap(btnFun_WeekSTask, enter(GamePlayFun::WeekSTask));
}

void GameInfoUI::StartFreePlay(GamePlayMode mode) {
  Level::LevelControl::I().StartFreePlay(mode);
  GiveWay();
}

// Hides this screen after the other is found open, so that a failed Show does not leave the player
// without a screen.
void GameInfoUI::GoTo(const char* screen) {
  Screens::Show(screen, true);
  if (Screens::IsOpen(screen)) GiveWay();
}

// Rebuilds the ladder panel, the song count and the number of open tasks from the current data. A
// null step means that none is left: the level panel goes off, the closing text comes on and
// ShowStep is skipped. Tasks are counted while not over, so five tasks with two over show 3.
void GameInfoUI::RefreshBrakeLevelInfo() {
  const BreakLevelConfig* const step = Ladder().NextStep();
  objLevelInfo->SetActive(step != nullptr);
  textBreakOver->SetActive(step == nullptr);
  if (step) ShowStep(*step);
  const auto songs = SongsOfTag(static_cast<int>(Level::MusicTag::All)).size();
  textSongCount->SetText(Texts().GetFormat("GameInfoUI.Songs", songs));
  const auto& tasks = Data<PlayFun_DailyTaskManager>().userData.taskDatas;
  textDailyTask->SetText(Texts().GetFormat(
      "GameInfoUI.Tasks",
      std::count_if(tasks.begin(), tasks.end(), [](const auto& task) { return !task.isTaskOver; })));
}

// Follows the step to its level and the level to its song; both ids are expected in the tables.
// The mode is looked up with Find instead, and a missing one leaves the mode text and icon
// untouched. The difficulty picture is chosen by number: difficultId 3 gives "nandutaitou_xxxx_3".
void GameInfoUI::ShowStep(const BreakLevelConfig& step) {
  const auto& tables = MusicTables::Instance();
  const LevelConfig& level = tables.dicLevel.At(step.levelId);
  const MusicConfig& song = tables.dicMusic.At(level.levelMusicId);
  textInfo_Title->SetKey(song.title);
  textInfo_Author->SetKey(song.author);
  textInfo_DIfficult->SetText(DifficultName(level));
  GameFrame::UIExtension::SetSprite(imgDifficult.Get(),
                                    "nandutaitou_xxxx_" + std::to_string(level.difficultId), "PublicIcon");
  textLevel->SetText(Texts().GetFormat("BreakLevelUI.Level", step.breakLevelId));
  textPassLevel->SetText(Texts().Get("BreakLevelUI.Condition") +
                         PlayFun_BreakLevelConst::GetBreakLevelCondition(step)->ConditionShow());
  if (const GameModeConfig* const mode = tables.dicGameMode.Find(level.playMode)) {
    textInfo_Mode->SetKey(mode->name);
    GameFrame::UIExtension::SetSprite(imgLevelModeIcon.Get(), mode->iconLit, "PublicIcon");
  }
}

void GameInfoUI::btnStartBreakLevel_Click() {
  if (!Ladder().NextStep()) return;
  // The callback may come after the screen is gone, so it holds a handle and tests it instead of
  // capturing this.
  Ladder().StartNextStep([self = engine::Handle<GameInfoUI>(this)] {
    if (self) self->GiveWay();
  });
}

void GameInfoUI::Refresh() {
  ShowSoundSwitch(imgAudio.Get());
}

void GameInfoUI::VisibleImp(bool isShow) {
  DoorScreen::VisibleImp(isShow);
  // What follows is for appearing; when the screen is being hidden, the base class has done all
  // that is needed.
  if (!isShow) return;
  UIControl::I().ShowTopUserInfoUI(false);  // its own buttons are there
  IapControl::I().CheckAllSubscribeProduct();
}

}  // namespace Proj_Pvlo::UI
