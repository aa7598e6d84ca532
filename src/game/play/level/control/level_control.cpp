/*
 * Leads a level from the request to its end and the program from its unpacked tables to the home
 * screen. GameStart checks the energy and makes the activities; StartPlayMode replaces the play
 * mode and loads the level; LevelStart sets it going once it is ready, and LevelOver ends it. The
 * activities in PlayFunInstances count what is played, and the one for GameDefine::PlayFun also
 * decides what follows. Loading at startup is a chain of callbacks that ends in LoadGameResource.
 * Pictures and note rows are passed on to LevelMedia.
 */
#include "game/play/level/control/level_control.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/level/media/level_media.h"
#include "game/play/level/media/shipped_files.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/account/saved_as_one.h"
#include "game/progress/player/player_control.h"
#include "game/progress/tour/world_tour_manager.h"
#include "resources/loading/assetbundle_module.h"
#include "resources/loading/res_load_helper.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::Level {

using Audio::AudioConst;
using Audio::AudioControl;
using GameFrame::CLog;
using GameFrame::Utility::Text;
using Touch::TouchControl;

namespace {

constexpr int kNoLevel = 0;  // free play

// Those that take part in a run of the activity, the main one first: what the player does in plain songs also
// counts for the tasks and the ladder.
std::vector<GamePlayFun> PlayFunsOf(GamePlayFun playFun) {
  if (playFun != GamePlayFun::SelectLevel) return {playFun};
  return {playFun, GamePlayFun::BraekLevel, GamePlayFun::DailyTask, GamePlayFun::WeekSTask};
}

// Activities play songs; of the others some ways to play are free.
bool CostsEnergy(int playFunId) {
  if (GameDefine::PlayFun == GamePlayFun::Offline) return false;
  const bool isLevel = GameDefine::PlayFun == GamePlayFun::SelectLevel;
  const LevelConfig* const level = isLevel ? MusicTables::Instance().dicLevel.Find(playFunId) : nullptr;
  // No level here means another activity or an id without a row; both cost energy.
  return !level || TraitsOf(static_cast<GamePlayMode>(level->playMode)).CostsEnergy();
}

// One that was asked for between the levels may take its time to appear.
engine::Routine StartAfterAdvert(PlayModeBase* mode) {
  const std::function<bool()> isGone = [] { return !KRMSDK::AdsManager::Instance().IsInterstOpen(); };
  // Without an open advert nothing is awaited, so the level doesn't lose time to a needless wait.
  if (!isGone()) co_await engine::Until(isGone);
  mode->LevelStart();
}

}  // namespace

LevelControl::LevelControl() {
  ActiveUpdate(false);
}
LevelControl::~LevelControl() = default;

void LevelControl::OnDispose() {
  // The mode ends its level while the media and activities are still there; only then are they
  // dropped.
  if (PlayModeInstance) PlayModeInstance->LevelOver();
  PlayModeInstance.reset();
  LevelMedia::Forget();
  PlayFunInstances.Clear();  // they listen to whatever is played
  ControlBase<LevelControl>::OnDispose();
}

// Null also in free play, which clears the activities, so callers have to check.
PlayFunBase* LevelControl::MainPlayFun() const {
  const auto* playFun = PlayFunInstances.Find(GameDefine::PlayFun);
  return playFun ? playFun->get() : nullptr;
}

// When the energy doesn't suffice, the store opens and nothing else changes: the callback isn't
// called and the earlier activities stay.
void LevelControl::GameStart(int playFunId, std::function<void()> startCallback) {
  if (CostsEnergy(playFunId) &&
      !Player::PlayerControl::I().CheckEnergy(SystemTables::Instance().settingConfig.Level_UseEnergy))
    return Screens::OpenGetCurrency(StoreType::EnergyStore);
  if (startCallback) startCallback();
  MakePlayFuns();
  if (PlayFunBase* main = MainPlayFun()) main->InitPlayFun(playFunId);
}

// Each activity clears its data itself before the map lets go of it, since other holders of the
// shared pointer could keep the object alive.
void LevelControl::ClearPlayFuns() {
  for (const auto& [kind, playFun] : PlayFunInstances) playFun->ClearModeData();
  PlayFunInstances.Clear();
}

// A kind that the registry can't make is left out. Only a missing main activity is logged, and
// GameStart then goes no further.
void LevelControl::MakePlayFuns() {
  ClearPlayFuns();
  for (const GamePlayFun kind : PlayFunsOf(GameDefine::PlayFun))
    if (auto playFun = PlayFunRegistry::Make(kind)) PlayFunInstances.Add(kind, std::move(playFun));
  if (!MainPlayFun()) CLog::Error(Text::Format("游戏玩法 {0} 错误", GameDefine::PlayFun));
}

void LevelControl::StartPlayMode(int levelId) {
  if (PlayModeInstance) PlayModeInstance->LevelOver();  // nobody has, when a running level is started anew
  // Set after the former level has ended, so that its end still finds its own id here.
  LevelId = levelId;
  Screens::Show("LoadingUI", true);
  Screens::ShowUIRootBG(false);
  Screens::Show("GameEnterUI", false);
  AudioControl::I().BG_PauseToneMusicCustom();
  AudioControl::I().StopToneMusicCustom();
  // The touch control lets go of the former level before a new mode is made.
  TouchControl::I().SetLevel(nullptr);
  ActiveUpdate(false);
  Msg::ChapterUI_PlayMusicByLevelId.Send(0);
  const GamePlayMode mode = GameDefine::PlayMode();
  KRMSDK::ReportManager::Instance().StartGameModel(GameDefine::GetGamePlayModeName(mode));

  PlayModeInstance = PlayModeRegistry::Make(mode);
  if (!PlayModeInstance) {
    CLog::Error(Text::Format("错误的游戏模式 {0}", mode));
    // There is no mode now, so no energy is given back and LevelOver finds nothing to end; the
    // player just returns with a tip.
    return LeaveUnloadedLevel("LoadMusic.Error");
  }
  PlayModeInstance->InitGameMode(levelId);
  for (const auto& [kind, playFun] : PlayFunInstances) playFun->StartStatistic();
}

// Without activities no statistics are started, and a failed load leads back to GameInfoUI, which
// LeaveUnloadedLevel chooses by the level id 0.
void LevelControl::StartFreePlay(GamePlayMode mode) {
  ClearPlayFuns();
  GameDefine::SetPlayMode(mode);
  StartPlayMode(kNoLevel);
}

void LevelControl::LevelStart() {
  // An unready mode is only logged here; leaving the loading screen takes a call of
  // LeaveUnloadedLevel.
  if (PlayModeInstance && PlayModeInstance->IsReady())
    engine::StartRoutine(PlayModeInstance.get(), StartAfterAdvert(PlayModeInstance.get()));
  else
    CLog::Error(Text::Format("游戏模式 {0} 加载失败", GameDefine::PlayMode()));
}

void LevelControl::LevelPlayPause(bool isPlay, bool isFirstStart) {
  if (PlayModeInstance)
    PlayModeInstance->LevelPlayPause(isPlay, isFirstStart);
  else
    CLog::Error(Text::Format("游戏模式 {0} 加载失败", GameDefine::PlayMode()));
}

// The report comes before the mode ends, as it reads the mode's progress. PlayModeInstance stays
// set afterwards, so the next StartPlayMode or OnDispose calls the mode's LevelOver again, which
// it has to bear.
void LevelControl::LevelOver(bool isReport, bool isLevelSuccess) {
  Screens::ShowUIRootBG(true);
  if (isReport && !GameDefine::Mode().isOffline) ReportOver(isLevelSuccess);
  if (PlayModeInstance) PlayModeInstance->LevelOver();
  KRMSDK::ReportManager::Instance().StartGameModel(GameFrame::MineGameModel::None);
}

void LevelControl::ReportOver(bool isLevelSuccess) {
  namespace Records = KRMSDK::NewReport::JsonProperties;
  auto& reports = KRMSDK::ReportManager::Instance();
  if (isLevelSuccess) {
    TouchControl& touch = TouchControl::I();
    auto record = reports.GetNewReportJsonData<Records::game_complete>();
    record->mode_level = LevelId;
    record->mode_level_score = touch.GetLevelScoreSettleConfig(touch.LevelDataPlaying().BestScore).id;
    return reports.NewReportGameComplete(record, LevelId);
  }
  auto record = reports.GetNewReportJsonData<Records::game_fail>();
  // Progress is reported in whole percent, cut and not rounded: 0.756 becomes 75.
  record->mode_level_progress =
      PlayModeInstance ? static_cast<int>(PlayModeInstance->ModeProgress() * 100) : 0;
  record->mode_level = LevelId;
  reports.NewReportGameFail(record, LevelId);
}

void LevelControl::PlayFunSettleStatistic() {
  // Works through its lifetime: declared first, it spans the main activity's success, all the
  // statistics and SavePlayer.
  const SavedAsOne win;
  if (PlayFunBase* main = MainPlayFun()) main->PlayModeSuccess();
  // The main activity is in this map too, so it is settled here after its PlayModeSuccess.
  for (const auto& [kind, playFun] : PlayFunInstances) playFun->SettleStatistic();
  SavePlayer();
}

void LevelControl::LeaveUnloadedLevel(const std::string& tip) {
  // Asked before LevelOver, while the mode has not yet been ended. An answer of 0 leaves the
  // player's energy alone.
  if (const int energy = PlayModeInstance ? PlayModeInstance->TakeBackEnergy() : 0)
    Player::PlayerControl::I().ChangeEnergy(energy);
  // With isReport false the second argument isn't read, so no win is reported.
  LevelOver(false, true);
  // An activity knows its own way back. Without one, free play returns to GameInfoUI and any other
  // level to MusicInfoUI.
  if (PlayFunBase* main = MainPlayFun())
    main->PlayModeExit();
  else
    Screens::Show(LevelId == kNoLevel ? "GameInfoUI" : "MusicInfoUI", true);
  Screens::Show("LoadingUI", false);
  Screens::ShowTip(tip);
}

void LevelControl::LoadMusicPlayConfig(int levelId, const std::function<void(const MusicRows&)>& loadOver) {
  const MusicRows rows = LevelMedia::Instance().GetMusicRows(levelId);
  if (loadOver) loadOver(rows);
}

void LevelControl::LoadMusicPost(int musicId, std::function<void(engine::SpriteRef)> loadOverCallBack) {
  LevelMedia::Instance().LoadMusicPost(musicId, std::move(loadOverCallBack));
}

void LevelControl::LoadSkinSceneGIF(int skinSceneId, std::function<void(int skinSceneId)> loadOverCallBack) {
  // Unlike covers, a scene that can't be had gets no answer: the callback is skipped, and a caller
  // must not wait for it.
  LevelMedia::Instance().LoadSkinSceneGIF(skinSceneId,
                                          [skinSceneId, loadOver = std::move(loadOverCallBack)](bool isHere) {
                                            if (isHere && loadOver) loadOver(skinSceneId);
                                          });
}

// The map belongs to LevelMedia, so whatever a caller adds or erases changes it for all.
GameFrame::OrderedMap<int, std::string>& LevelControl::allSkinSceneGIF() const {
  return LevelMedia::Instance().allSkinSceneGIF;
}

// Ends without waiting for the unpacking, which runs as a routine of its own; LevelsUnpacked
// carries on from its callback.
engine::Routine LevelControl::Init_Confuse_ZipConfig() {
  co_await engine::FrameEnd();
  Data<PlayFun_WorldTourManager>().InitWorldTourUserData();
  const std::function<void()> unpacked = [this] { LevelsUnpacked(); };
  engine::StartRoutine(this, ZipLevelConfig::InitZipConfig(unpacked));
}

// The note files are checked only now that the archive is unpacked. The last step hangs on
// InitAudio's callback, so the pictures wait for the instrument.
void LevelControl::LevelsUnpacked() {
  LevelMedia::CheckNoteFiles();
  Msg::Loading_ShowLoadingState.Send(LoadingState::InitAudioSource);
  AudioControl::I().BG_PlayMsuic();
  AudioControl::I().InitAudio(AudioConst::GetPlayMode_AudioSourceId(), [] { LoadGameResource(); });
}

void LevelControl::LoadGameResource() {
  Msg::Loading_ShowLoadingState.Send(LoadingState::InitConfuseReader);
  Touch::TouchConst::InitFallAndLines();
  using GameFrame::ResLoadHelper;
  // Nobody waits for these two atlases; only the one loaded last has a callback.
  ResLoadHelper::LoadAsset("UIAtlas/PublicBtn.spriteatlas", nullptr);
  ResLoadHelper::LoadAsset("UIAtlas/PublicIcon.spriteatlas", nullptr);
  // Only a few menus show the last one; it comes and goes with them.
  auto* atlases = GameFrame::GameFrameEntry::GetModule<GameFrame::AssetbundleModule>();
  // The home screen opens from this callback, so its background atlas has been answered by then.
  atlases->SynLoadSpriteAtlas("PublicBG", [](const auto&) {
    Msg::Loading_ShowLoadingState.Send(LoadingState::LoadOver);
    Screens::Show("HomeUI", true);
  });
}

}  // namespace Proj_Pvlo::Level
