/*
 * Handles how a run of a level ends: each mode opens its own screens for success, failure and
 * leaving. SettleWonLevel is the shared way to book a win; it records the run through
 * PlayerControl and reports what it added to stars and finished levels. PlayFun_Offline doesn't
 * call it, so its wins open just a screen.
 */
#include "game/progress/playfun/play_fun_level.h"

#include <utility>

#include "framework/core/text/random_helper.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/playfun/activity_report.h"

namespace Proj_Pvlo {

namespace {

int PlayedSong() {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(Level::LevelControl::I().LevelId);
  return level ? level->levelMusicId : 0;
}

// How far a won level has brought the player on one of the long roads.
void ReportProgress(const char* activity, int before, int now) {
  // Going from 30 to 30 reports nothing; from 30 to 33 it sends old 30 and new 33.
  if (now <= before) return;
  ReportActivity<KRMSDK::NewReport::JsonProperties::activity_success>({activity, "progress"}, before, now);
}

}  // namespace

void PlayFunLevel::InitPlayFun(int playFunId) {
  PlayFunId(playFunId);
  StartPlayMode(playFunId);
}

bool PlayFunLevel::SettleWonLevel(const char* settleScreen) {
  // The flag is set before any of the work, so a call that comes in during the work is turned away
  // too.
  if (std::exchange(isSettled_, true)) return false;
  PlayFunBase::PlayModeSuccess();
  Screens::Open(settleScreen);
  Touch::TouchControl& touch = Touch::TouchControl::I();
  // A copy: the grade is added to it for the record, and the data in TouchControl stays as it was.
  Player::PlayerLevelData run = touch.LevelDataPlaying();
  run.SettleScoreId = touch.GetLevelScoreSettleConfig(run.BestScore).id;
  const auto& player = Data<Player::PlayerManager>();
  // Read before SettleLevelInfo, since the reports below need the counts from before this win.
  const int stars = player.StarCount(), levels = player.FinishedLevelCount();
  Player::PlayerControl::I().SettleLevelInfo(run);
  ReportProgress("limitPalace", stars, player.StarCount());
  ReportProgress("debutroad", levels, player.FinishedLevelCount());
  return true;
}

void PlayFun_SelectLevel::PlayModeSuccess() {
  SettleWonLevel("SettleUI");
}
void PlayFun_SelectLevel::PlayModeOver() {
  Screens::Open("GameOverUI");
}
void PlayFun_SelectLevel::PlayModeExit() {
  Audio::AudioConst::OpenMusicInfoUIWithMusicId(PlayedSong());
}

void PlayFun_Offline::PlayModeSuccess() {
  Screens::Open("Settle_OfflineUI");
}
void PlayFun_Offline::PlayModeOver() {
  Screens::Open("GameOver_OfflineUI");
}
void PlayFun_Offline::PlayModeExit() {
  Screens::Open("OfflineUI", {PlayedSong()});
}

const MusicConfig* PlayFun_Offline::GetOfflineRecommendMusic() {
  std::vector<int> others;
  // Leaves out the song of the current level. A song with two rows is in the list twice.
  for (const auto& [id, row] : ActivityTables::Instance().dicOffline)
    if (row.musicId != PlayedSong()) others.push_back(row.musicId);
  return others.empty() ? nullptr
                        : MusicTables::Instance().dicMusic.Find(GameFrame::RandomHelper::Random(others));
}

}  // namespace Proj_Pvlo
