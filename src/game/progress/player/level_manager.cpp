/*
 * Keeps the day-bound state of the song lists and the queue of unlocks to be announced, all in the
 * saved record. A new day counts towards the next change of free songs and empties the list of
 * songs unlocked today. PlayerControl fills the queue; it is drained here from the back, and each
 * id goes to PlayerControl::UnlockMusic.
 */
#include "game/progress/player/level_manager.h"

#include <algorithm>

#include "game/config/shared/level_const.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::Level {

namespace {

bool Contains(const std::vector<int>& ids, int id) {
  return std::find(ids.begin(), ids.end(), id) != ids.end();
}

}  // namespace

void LevelManager::OnInit() {
  RecordManager::OnInit();
  locked_ = Msg::Iap_LockAllMusic.Listen([this] { FreeMusic_RefreshMusic(); });
}

void LevelManager::Install() {
  CountTime([this](int) { NoteDay(); });
}

void LevelManager::NoteDay() {
  if (!PlayerTime::NoteToday(userData.lastExitDayOfYear, userData.lastExitDay)) return;
  FreeMusic_UpdateFreeDay();
  userData.todayUnlockMusicIds.clear();
}

void LevelManager::FreeMusic_InitFirst() {
  if (userData.nowFreeMusicIds.empty()) FreeMusic_RefreshMusic();
}

void LevelManager::FreeMusic_UpdateFreeDay() {
  // Counts first and compares then: with FreeMusic_NextDays at 3, the third new day after a
  // refresh refreshes again. A fresh record starts at 999, so its first new day passes any limit
  // up to 1000.
  if (++userData.lastFreeMusicDays >= SystemTables::Instance().settingConfig.FreeMusic_NextDays)
    FreeMusic_RefreshMusic();
}

void LevelManager::FreeMusic_RefreshMusic() {
  userData.lastFreeMusicDays = 0;
  userData.nowFreeMusicIds.clear();
}

bool LevelManager::CheckMusicIsNowFree(int musicId) const {
  return Contains(userData.nowFreeMusicIds, musicId);
}

bool LevelManager::IsTodayUnlockMusic(int musicId) const {
  return Contains(userData.todayUnlockMusicIds, musicId);
}

std::vector<int> LevelManager::GetMusicUserTags(int musicId) const {
  std::vector<int> tags;
  if (IsTodayUnlockMusic(musicId)) tags.push_back(static_cast<int>(MusicTag::ToDayNewUnlcok));
  const auto& tables = MusicTables::Instance();
  const MusicConfig* const music = tables.dicMusic.Find(musicId);
  for (const auto& [id, tag] : tables.dicMusicTag)
    if (music && !tag.isShowTag && Contains(music->musicTags, id)) tags.push_back(id);
  return tags;
}

void LevelManager::ShowUnlockMusicUI() {
  if (Screens::IsOpen("UnlockMusicUI")) return;
  auto& waiting = userData.unlockMusicIds;
  // Goes on past songs that UnlockMusic refuses because they are open already or unknown. With {7,
  // 9, 12} waiting and 12 open, 12 is dropped, 9 is announced, and 7 stays for the next call.
  for (bool isShown = false; !isShown && !waiting.empty();) {
    const int newest = waiting.back();
    waiting.pop_back();
    isShown = Player::PlayerControl::I().UnlockMusic(newest);
  }
}

std::vector<int> LevelManager::GetLockMusicIds() const {
  std::vector<int> locked;
  const auto& player = Data<Player::PlayerManager>();
  for (const auto& [id, music] : MusicTables::Instance().dicMusic) {
    const auto* const own = player.playerMusicDatas.Find(id);
    // Fewer than two lock parameters mean that the song was never locked, the same rule as in
    // CheckMusicCanPlay. A song without an entry of its own counts as locked.
    if (!GameDefine::IsFunctionMusic(music) && music.lockParams.size() > 1 && !(own && own->isUnLock))
      locked.push_back(id);
  }
  return locked;
}

}  // namespace Proj_Pvlo::Level
