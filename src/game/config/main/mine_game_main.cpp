/*
 * Takes the game through its life: start, focus changes, restart and quitting. Start sets the
 * lasting hooks, then StartRun launches the StartUp routine, which initialises the modules one by
 * one, opens the loading screen, reads the tables until they are good and starts the logic.
 * StartUp and the routines it starts hang on run_, so Restart destroys that first, then shuts the
 * framework down and calls StartRun again. Window focus and a cover over the game are merged into
 * one HasFocus, whose changes pause the game and save.
 */
#include "game/config/main/mine_game_main.h"

#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/base/posted_jobs.h"
#include "engine/files/files.h"
#include "engine/routine/patience.h"
#include "engine/scene/scenes.h"
#include "framework/audio/audio_manager.h"
#include "framework/core/data/config_read.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/modules/mine_game_logic_module.h"
#include "framework/core/modules/procedure_manager.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "framework/core/time/server_time_module.h"
#include "framework/core/time/time_module.h"
#include "framework/effects/effect_module.h"
#include "framework/lang/game_frame_lang.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/confirm_tips.h"
#include "framework/ui/transition_anima.h"
#include "framework/ui/ui_module.h"
#include "game/config/main/hand_over.h"
#include "game/config/main/keep_saving.h"
#include "game/config/main/procedures.h"
#include "game/config/main/rooms.h"
#include "game/config/main/updates.h"
#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/config_mgr.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/ui/common/evaluate_ui.h"
#include "game/ui/common/loading_ui.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/assetbundle_module.h"
#include "resources/loading/res_load_helper.h"
#include "resources/loading/resources_module.h"
#include "resources/loading/version_mondule.h"
#include "resources/patch/patch_manager.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

using namespace std::string_literals;
using GameFrame::CLog;
using GameFrame::GameFrameEntry;

namespace {

// The game of this build: data managers and folders go by this name.
constexpr const char* kGameName = "Proj_Pvlo";
constexpr int kGameId = 1;
// Read ahead in InitialiseModules and opened in OpenLoadingUI as "MainMenu", "LoadingUI". Both
// must go on naming the same screen, or the early read gains nothing.
constexpr const char* kFirstScreen = "UI/MainMenu/LoadingUI";

// Asked when there are no tables to take texts from; in the order of ELangType.
constexpr const char* kNoTables[] = {
    "游戏数据缺失或已损坏。要重试吗？",
    "遊戲資料遺失或已損毀。要重試嗎？",
    "The game's data is missing or damaged. Try again?",
    "ゲームデータが見つからないか、破損しています。もう一度試しますか？",
    "게임 데이터가 없거나 손상되었습니다. 다시 시도할까요?",
};

// Runs at the start of each run, so also after a restart. The host functions are set before
// InitSDK, so that the SDK can already use them while it starts.
void StartDeviceServices() {
  KRMSDK::SdkHost& host = KRMSDK::KRMSDKManager::Host();
  host.text = [](const std::string& key) { return GameFrame::GameFrameLang::Get(key); };
  host.isChinaPhone = GameFrame::LangModule::CheckIsChinaPhone;
  host.askForRating = UI::EvaluateUI::ShowEvaluateUI;
  KRMSDK::KRMSDKManager::InitSDK();
  KRMSDK::KRMSDKManager::Instance().IsIgnoreBackKey =
      true;  // the device has no words before the tables are open
  KRMSDK::ReportManager::useReportType = KRMSDK::UseReportType::ALL;
  KRMSDK::AdsManager::Instance().SetFirstInterstTimes(1.0f);
  KRMSDK::AppInfoManager::Instance().SetGameId(kGameId);
}

// The returned modules are not used, only asked for; InitialiseModules later takes them from
// GetAllModule().
void RegisterModules() {
  GameFrameEntry::GetModule<GameFrame::VersionMondule>();
  GameFrameEntry::GetModule<GameFrame::AssetbundleModule>();
  GameFrameEntry::GetModule<GameFrame::ResourcesModule>();
  GameFrameEntry::GetModule<GameFrame::UIModule>();
  GameFrameEntry::GetModule<GameFrame::EffectModule>();
  GameFrameEntry::GetModule<GameFrame::LangModule>();
  GameFrameEntry::GetModule<GameFrame::TimeModule>();
  GameFrameEntry::GetModule<GameFrame::ServerTimeModule>();
  GameFrameEntry::GetModule<GameFrame::FsmManager>();
  GameFrameEntry::GetModule<GameFrame::ProcedureManager>();
  GameFrameEntry::GetModule<GameFrame::MineGameLogicModule>();
}

// The way to ask the device for its language is set first, so that it is there when the module
// chooses among the five languages.
void ChooseLanguage() {
  using enum GameFrame::LocalELangLibrary;
  GameFrame::LangModule::systemLanguage = [] {
    return KRMSDK::AppInfoManager::Instance().GetSystemLanguage();
  };
  GameFrameEntry::GetModule<GameFrame::LangModule>()->SetLocalLangLibrary(ZH_CN | ZH_TW | EN | JA | KO,
                                                                          GameFrame::ELangType::EN);
}

// Each row names a table and the key of an online text that may replace it. An empty text leaves
// the shipped table as it is. LoadTables calls this after the tables are loaded and inside its
// try, so a replacement that throws counts as a failed load.
void TakeOnlineTables() {
  const auto replaceable = GameFrame::ConfigRead::readConfigList<OnlineConfig>("OnlineConfig");
  if (!replaceable) return;
  for (const OnlineConfig& row : *replaceable) {
    const std::string text = KRMSDK::AppInfoManager::Instance().GetOnlineConfigParams(row.netKey);
    if (!text.empty()) ConfigMgr::Instance().ReplaceTable(row.tableName, text);
  }
}

// Does nothing when there is no loading screen, as in a start with `instead`, which opens none.
void ShowLoadingUI(bool isShown) {
  const auto* const loading = Screens::Get<UI::LoadingUI>();
  if (loading && loading->gameObject()) loading->gameObject()->SetActive(isShown);
}

void ReportScreens() {
  GameFrame::UIModuleHost& host = GameFrame::UIModule::Host();
  host.reportOpen = [](const std::string& name, const std::string& mode, const std::string& lastName,
                       const std::string& lastMode) {
    KRMSDK::ReportManager::Instance().NewReportOpenUI(name, mode, lastName, lastMode);
  };
  host.reportClose = [](const std::string& name, int32_t durationMs, const std::string& mode) {
    KRMSDK::ReportManager::Instance().NewReportCloseUI(name, durationMs, mode);
  };
}

}  // namespace

MineGameMain& MineGameMain::Instance() {
  static MineGameMain instance;
  return instance;
}

// Restart repeats only StartRun, so the other steps here happen once and their hooks outlast a
// restart. instead_ is kept for the same reason: a later run does the same thing in place of the
// game.
void MineGameMain::Start(std::function<void()> instead) {
  GameFrame::AppSetting::SetMineGameName(kGameName);
  instead_ = std::move(instead);
  JoinRooms();
  ReportScreens();
  DriveFrames();
  OfferRestart();
  StartRun();
}

void MineGameMain::StartRun() {
  CLog::Log("Keylight starts");
  StartDeviceServices();
  // Owns StartUp and the routines started from it. It must exist before StartRoutine, which gets
  // the bare pointer, and must live until Restart ends them.
  run_ = std::make_unique<engine::Mortal>();
  engine::StartRoutine(run_.get(), StartUp(run_.get(), instead_));
}

void MineGameMain::OfferRestart() {
  // Not from within the animation that covers the screen: it ends what is running.
  GameFrameEntry::Host().loadScene = [](const std::string& scene) {
    engine::PostJob([scene] { Instance().Restart(scene); });
  };
  KRMSDK::KRMSDKManager::Instance().AdddStartGameAction([](const std::string& game) {
    // Only this game's own name is accepted; another one is logged and nothing is started.
    if (game != kGameName) return CLog::Error("There is no game '" + game + "' here.");
    GameFrameEntry::StartGame(game, "");
  });
}

// The order matters. The routines end first, so none of them wakes up among modules that are gone;
// the windows close while the UI module still exists; only then does the framework shut down.
// StartRun comes last and builds everything again with a new run_.
void MineGameMain::Restart(const std::string& sceneBetween) {
  run_.reset();
  isRestarted_ = true;
  // From here until the player enters again, the back key no longer saves and a loss of focus
  // saves only the preferences.
  EnterGame = false;
  GameFrameEntry::GetModule<GameFrame::UIModule>()->CloseAllNow();
  GameFrame::AudioManager::Instance().Destroy();
  GameFrameEntry::Shutdown();
  Updates::End();
  GameFrame::UpdateManager::Destroy();
  engine::Scenes::Load(
      sceneBetween, [] {}, true);
  if (GameFrameEntry::IsGoingToMenu()) KRMSDK::SDKToolManager::Instance().GoUnionGameHomeStatic();
  StartRun();
}

void MineGameMain::DriveFrames() {
  GameFrame::JoinFrames();
  engine::Loop::Hooks().messages = [] { KRMSDK::DeviceBridge::StartFrame(); };
  // The window's focus is only noted here. FollowFocus decides what the game is told, since
  // something may still cover it.
  engine::Window::onFocus = [](bool focused) {
    Instance().hasWindowFocus_ = focused;
    Instance().FollowFocus();
  };
  // The question whether to leave says that everything is saved.
  leaving_ = KRMSDK::Msg::AndroidBackKey.Listen([this] {
    if (EnterGame) Save();
  });
  // Without a device port nobody is told. The casts cut fractions off, so a width of 1079.6 is
  // passed on as 1079.
  engine::Window::onResize = [] {
    const engine::Vec2 size = engine::Window::Size();
    if (auto* device = KRMSDK::DeviceBridge::Port())
      device->ScreenSizeChanged(static_cast<int>(size.x), static_cast<int>(size.y));
  };
}

// The steps build on each other: modules are initialised before the framework starts, updates are
// awaited before the tables are read, and the logic starts only with good tables. Each wait goes
// through engine::Run with the run as owner, so that it ends together with it.
engine::Routine MineGameMain::StartUp(engine::Mortal* run, std::function<void()> instead) {
  engine::Loop::isLoading = true;
  // What the title waits for, while the first picture is being made.
  if (!instead) Audio::AudioControl::ReadAhead();
  RegisterModules();
  co_await engine::Run(run, InitialiseModules(run));
  GameFrameEntry::Start();
  ChooseLanguage();
  if (Instance().isRestarted_) GameFrame::TransitionAnima::I().Show();  // it was covered for that
  if (!instead) {
    KRMSDK::ReportManager::Instance().StartMineGame();
    co_await engine::Run(run, OpenLoadingUI());
    co_await engine::Run(run, Updates::Await());
    Msg::Loading_ShowLoadingState.Send(LoadingState::InitSetting);
  }
  // Goes round until the tables load. Say an update brought bad tables: LoadTables gives false,
  // GoBack gives true, and the second round reads again. If that fails too and GoBack now gives
  // false, the player is asked before the third round.
  while (true) {
    co_await engine::Run(run, OpenTables());
    if (LoadTables()) break;
    if (GameFrame::PatchManager::Instance().GoBack())
      co_await engine::Run(run, Updates::ReadAgain());
    else
      co_await engine::Run(run, AskToTryAgain());
  }
  // With `instead` the tables are loaded, but there is no game logic, no title and no KeepSaving.
  if (instead) {
    engine::Loop::isLoading = false;
    instead();
    co_return;
  }
  StartLogic();
  engine::StartRoutine(run, Updates::ReachTitle());
  engine::StartRoutine(run, KeepSaving());
}

// Initialises one module at a time and waits for its answer before going on to the next. The two
// pointers only mark the places in the loop where other work can begin.
engine::Routine MineGameMain::InitialiseModules(engine::Mortal* run) {
  const GameFrame::GameFrameModule* const shipped = GameFrameEntry::GetModule<GameFrame::VersionMondule>();
  const GameFrame::GameFrameModule* const bundles = GameFrameEntry::GetModule<GameFrame::AssetbundleModule>();
  for (GameFrame::GameFrameModule* module : GameFrameEntry::GetAllModule()) {
    // Shared with the callback, so that an answer that comes after the waiting has ended still
    // writes to a living flag. An answer given at once, within Initialize, works as well.
    const auto done = std::make_shared<bool>(false);
    GameFrameEntry::Initialize(module, [done] { *done = true; });
    const auto answered = [done] { return *done; };
    co_await engine::Run(run, engine::WaitPatiently(answered, GameFrame::ReadableTypeName(typeid(*module))));
    if (module == shipped) Updates::Begin();
    // The first picture is read while the windows get ready.
    if (module == bundles)
      GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->LoadPrefab(kFirstScreen, nullptr);
  }
}

engine::Routine MineGameMain::OpenLoadingUI() {
  CLog::Log("OpenLoadingUI");
  auto* windows = GameFrameEntry::GetModule<GameFrame::UIModule>();
  GameFrame::BaseUI* loading = windows->Open("MainMenu", "LoadingUI");
  KRMSDK::SDKToolManager::Instance().VntGameStart_Override();
  // If the screen could not be opened, there is nothing to wait for and the start goes on without
  // it.
  if (loading) co_await loading->Await();
  Msg::Loading_ShowLoadingState.Send(LoadingState::PatchSystem);
  co_await engine::FrameEnd();
}

// Makes the loaded asset the source from which ConfigRead takes its tables. If the asset doesn't
// arrive, the source stays as it was, and LoadTables finds out whether that is enough.
engine::Routine MineGameMain::OpenTables() {
  engine::Later<GameFrame::ResourcesInfoRef> arrived;
  GameFrame::ResLoadHelper::LoadAsset(
      "data/config", [arrived](const GameFrame::ResourcesInfoRef& record) { arrived.Set(record); });
  const GameFrame::ResourcesInfoRef record = co_await arrived;
  if (!record) co_return;
  // The function keeps its own hold on the record, which therefore lives as long as configRes
  // does. A table that is not in it gives nullopt, not an empty text.
  GameFrame::ConfigRead::configRes = [record](const std::string& table) -> std::optional<std::string> {
    const auto text = record->LoadAsset<GameFrame::TextAsset>(table);
    return text ? std::optional(text->text) : std::nullopt;
  };
}

// An exception from loading or from the online tables is logged and becomes false, which sends
// StartUp round again. The tables are handed over only after success, since those functions read
// them. The back key works from then on, as its question now has words.
bool MineGameMain::LoadTables() {
  try {
    ConfigMgr::Instance().Load();
    TakeOnlineTables();
  } catch (const std::exception& error) {
    CLog::Error(std::string("The game can't start: ") + error.what());
    return false;
  }
  HandOverEffects();
  HandOverVideoButtons();
  HandOverSounds();
  KRMSDK::KRMSDKManager::Instance().IsIgnoreBackKey = false;
  return true;
}

engine::Routine MineGameMain::AskToTryAgain() {
  // Lets go of the record that the last OpenTables left in there, so the next try starts without
  // it.
  GameFrame::ConfigRead::configRes = nullptr;
  const auto language = static_cast<size_t>(GameFrame::LangModule::LangTypeStatic);
  const auto english = static_cast<size_t>(GameFrame::ELangType::EN);
  // There are five questions, so indexes 0 to 4 are used as they are; a language with the value 5
  // or more gets the English one.
  const char* const question = kNoTables[language < std::size(kNoTables) ? language : english];
  const engine::Later<bool> again;
  ShowLoadingUI(false);  // it would lie over the question
  const auto* resources = GameFrameEntry::GetModule<GameFrame::ResourcesModule>();
  if (resources->CheckLocalAssetHave(bundles::BundleNames::Prefab("UI/ConfirmUI")))
    GameFrame::ConfirmTips::ShowConfirm(
        question, [again] { again.Set(true); }, [] { engine::Loop::Quit(); });
  else
    engine::Loop::Quit();  // not even the question can be shown
  // Only a yes sets this. After Quit the routine stays here, so the tables are not tried again on
  // the way out.
  co_await again;
  ShowLoadingUI(true);
}

// The player's data is registered before the controls are made, and the controls are initialised
// only when all of them are registered, so one can find another whatever their order. The first
// procedure starts after that.
void MineGameMain::StartLogic() {
  RegisterPlayerData();
  auto* logic = GameFrameEntry::GetModule<GameFrame::MineGameLogicModule>();
  for (auto& control : AllControls()) logic->RegisterLogicCtr(std::move(control));
  logic->InitCtrl();
  auto* procedures = GameFrameEntry::GetModule<GameFrame::ProcedureManager>();
  procedures->Register<ProcedureStarGame, ProcedureExitGame>();
  procedures->StartProcedure<ProcedureStarGame>();
  GameFrame::GlobalData::CheckNewDay();
}

// The preferences and the data models are saved first and Flush comes last, so that what they have
// just handed over is written too.
void MineGameMain::Save() {
  GameFrame::UserDataPrefs::OnSave();
  GameFrame::DataManagerPool::Instance().SaveData();
  engine::files::Flush();  // a phone may end the game now
}

void MineGameMain::SetCovered(bool covered) {
  isCovered_ = covered;
  FollowFocus();
}

// Reports only real changes. If the game is covered, HasFocus turns false and the game is told
// once; if the window then loses focus as well, nothing is sent. When the cover goes, the game
// stays without focus until the window has it again.
void MineGameMain::FollowFocus() {
  const bool hasFocus = hasWindowFocus_ && !isCovered_;
  if (std::exchange(HasFocus, hasFocus) != hasFocus) OnApplicationFocus(hasFocus);
}

// While a video is being watched, losing focus sends no pause; gaining focus always sends the end
// of one.
void MineGameMain::OnApplicationFocus(bool focused) {
  if (auto* device = KRMSDK::DeviceBridge::Port()) device->FocusChanged(focused);
  // Offline songs are played before the player has entered.
  if (focused || !GameFrame::GlobalData::IsLookVideo) GameFrame::Msg::GamePause.Send(!focused);
  // Before the player has entered, only the preferences are saved, and no new day is looked for.
  if (!EnterGame) {
    if (!focused) GameFrame::UserDataPrefs::OnSave();
    return;
  }
  if (!focused) return Save();
  // The day may have changed while the game was in the background.
  GameFrame::GlobalData::CheckNewDay();
}

// A second call does nothing. Saving comes first, while the modules still exist, and the last
// Flush writes what the exit procedure or the shutdown has added. When the game quits during its
// start there may be no procedure yet, so none is changed.
void MineGameMain::OnApplicationQuit() {
  if (std::exchange(quitted_, true)) return;
  Save();
  GameFrame::PatchManager::Instance().Confirm();
  auto* procedures = GameFrameEntry::GetModule<GameFrame::ProcedureManager>();
  if (procedures->CurrentProcedure()) procedures->ChangeProcedure<ProcedureExitGame>();
  GameFrame::AudioManager::Instance().Destroy();
  GameFrameEntry::Shutdown();
  engine::files::Flush();
}

}  // namespace Proj_Pvlo
