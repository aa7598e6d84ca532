/*
 * Decides which songs and levels are open and settles finished runs. SettleLevelInfo stores a
 * better result, pays exp and gold, notes newly opened difficulties and queues the songs that
 * depend on the finished one. LevelManager later hands queued songs to UnlockMusic, which opens
 * them for good. Results and unlocks live in the records of PlayerManager and LevelManager, so
 * OnInit can queue again from the stored results whatever is still locked.
 */
#include "game/progress/player/player_control.h"

#include <algorithm>
#include <numeric>

#include "game/config/shared/announcements.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/note_rows.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/vip_manager.h"
#include "sdk/ads/ads_manager.h"

namespace Proj_Pvlo::Player {

namespace {

PlayerManager& Store() {
  return Data<PlayerManager>();
}

// Grades are numbered from the best. A level without a result has none.
bool IsAtLeast(const PlayerLevelData& result, int grade) {
  // With a grade of 3, the stored grades 1 to 3 pass, while 4 and 0 fail. A required grade of 0
  // lets nothing pass.
  return result.BestScore > 0 && result.SettleScoreId > 0 && result.SettleScoreId <= grade;
}

// Songs that wait to be announced. False when there is nothing to unlock.
bool QueueUnlock(int musicId) {
  const PlayerMusicData* const music = Store().playerMusicDatas.Find(musicId);
  if (!music || music->isUnLock) return false;
  auto& waiting = Data<Level::LevelManager>().userData.unlockMusicIds;
  // OnInit queues the same songs at each start until they are announced, so an id that waits
  // already must not be added twice. The answer is true for it all the same.
  if (std::find(waiting.begin(), waiting.end(), musicId) == waiting.end()) waiting.push_back(musicId);
  return true;
}

}  // namespace

void PlayerControl::OnInit() {
  vipChanged_ = Msg::VIP_Refresh.Listen([] { RefreshAds(); });
  subscriptionChanged_ = Msg::Subscribe_AdvanceVerUI_RefreshSubInfo.Listen([] { RefreshAds(); });
  RefreshAds();
  Data<Level::LevelManager>().FreeMusic_InitFirst();
  // Songs that came with an update, or that a crash kept from being noted.
  for (const auto& [id, result] : Store().playerLevelDatas)
    if (result.BestScore > 0) UnlockSongsAfter(MusicTables::Instance().dicLevel.At(id).levelMusicId);
}

void PlayerControl::OnDispose() {
  vipChanged_.End();
  subscriptionChanged_.End();
  ControlBase<PlayerControl>::OnDispose();
}

void PlayerControl::RefreshAds() {
  auto& ads = KRMSDK::AdsManager::Instance();
  // Both are asked again whichever of the two has changed, so the end of a VIP's time doesn't
  // bring ads back while the subscription still runs.
  if (Data<VIPManager>().GetVIPUsed() || Data<IapManager>().GetSubscribe_AdvanceVer_Used())
    ads.SetRemoveAds_M();
  else if (ads.IsOpenRemoveAds())
    ads.SetRestoreAdsStatic();
}

bool PlayerControl::IsUnlockLevel(const LevelConfig& targetLevelConfig) const {
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  // By the difficulty of the target, then of the level that was finished.
  const int enough[][3] = {
      {setting.LevelUnlock_Normal_EasySettle, setting.LevelUnlock_Normal_NormalSettle,
       setting.LevelUnlock_Normal_HardSettle},
      {setting.LevelUnlock_Hard_EasySettle, setting.LevelUnlock_Hard_NormalSettle,
       setting.LevelUnlock_Hard_HardSettle},
  };
  const int difficulty = targetLevelConfig.difficultId;
  if (difficulty == 1) return true;
  // Difficulty 1 is open without any result, and a number outside 1 to 3 never opens. This check
  // and the one on the finished level keep both indexes into the grade table within bounds.
  if (difficulty != 2 && difficulty != 3) return false;
  for (const auto& [id, result] : Store().playerLevelDatas) {
    if (result.BestScore < 1) continue;
    const LevelConfig& level = MusicTables::Instance().dicLevel.At(id);
    const int finished = level.difficultId;
    if (finished < 1 || finished > 3) continue;
    // Lessons and the like are no measure of how well songs are played; they open their own next step only.
    const bool isMeasure = !GameDefine::IsFunctionLevel(level);
    // The first way: a good enough grade on any ordinary song opens the difficulty for all songs.
    // For target 3 and a finished level of 2 this reads enough[1][1], which is
    // LevelUnlock_Hard_NormalSettle.
    if (isMeasure && IsAtLeast(result, enough[difficulty - 2][finished - 1])) return true;
    // The second way: any score on the step just below, in the same song, opens the next step
    // whatever the grade. Finishing difficulty 1 of a song opens its difficulty 2.
    const bool isNext = finished == difficulty - 1 && level.levelMusicId == targetLevelConfig.levelMusicId;
    if (isNext && (isMeasure || level.playMode == targetLevelConfig.playMode)) return true;
  }
  return false;
}

// Holds for easy levels of ordinary songs only, and only until one of them has been finished with
// the grade in LevelLockHP_EasySettle. That one result ends it for all easy levels, not just for
// its own.
bool PlayerControl::IsLockLevelHP(int levelId) const {
  const auto isEasy = [](int id) {
    const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(id);
    return level && level->difficultId == 1 && !GameDefine::IsFunctionLevel(*level);
  };
  if (!isEasy(levelId)) return false;
  for (const auto& [id, result] : Store().playerLevelDatas)
    if (isEasy(id) && IsAtLeast(result, SystemTables::Instance().settingConfig.LevelLockHP_EasySettle))
      return false;
  return true;
}

std::vector<int> PlayerControl::OpenDifficulties() const {
  std::vector<int> open;
  for (const auto& [id, difficulty] : MusicTables::Instance().dicPlayDifficult) {
    // Only the difficulty is set on this probe; its song and play mode keep their defaults. So the
    // grade rule of IsUnlockLevel decides, unless a finished level has that default song.
    LevelConfig level;
    level.difficultId = id;
    if (IsUnlockLevel(level)) open.push_back(id);
  }
  return open;
}

void PlayerControl::SettleLevelInfo(const PlayerLevelData& run) {
  // Must be read before the result is stored, or the comparison below would find no difference.
  const std::vector<int> openBefore = OpenDifficulties();
  if (PlayerLevelData* const best = Store().playerLevelDatas.Find(run.LevelId)) {
    // The run replaces the whole stored result, hits and grade included, and an equal score is
    // enough. The stored hits therefore belong to the best run and need not be the most ever
    // reached.
    if (run.BestScore >= best->BestScore) {
      *best = run;
      best->ReliveCount = 0;
    }
    // Paid for each settled run, also when it stays below the best score.
    ChangeExp(GetSttle_EXP());
    Give({ItemLookup::ItemId_Gold(), GetSettle_Gold()}, {.level = run.LevelId});
  }
  // With {1} open before and {1, 2} open now, 2 is added.
  for (const int difficulty : OpenDifficulties())
    if (std::find(openBefore.begin(), openBefore.end(), difficulty) == openBefore.end())
      NewDifficulties.push_back(difficulty);
  if (const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(run.LevelId))
    UnlockSongsAfter(level->levelMusicId);
  Msg::ChapterUI_RefreshLevelMusics.Send({});
}

// The first lock parameter is the song that has to be finished; the size check keeps songs that
// have no lock out of it. QueueUnlock skips what is open already, so repeated calls do no harm.
void PlayerControl::UnlockSongsAfter(int musicId) {
  for (const auto& [id, music] : MusicTables::Instance().dicMusic)
    if (music.lockParams.size() > 1 && music.lockParams[0] == musicId) QueueUnlock(id);
}

int PlayerControl::GetSttle_EXP() const {
  return SystemTables::Instance().settingConfig.LevelOver_Exp * Data<VIPManager>().SettleMultiple();
}
int PlayerControl::GetSettle_Gold() const {
  return SystemTables::Instance().settingConfig.LevelOver_GoldBase * Data<VIPManager>().SettleMultiple();
}

bool PlayerControl::UnlockMusic(int musicId) {
  PlayerMusicData* const music = Store().playerMusicDatas.Find(musicId);
  if (!music || music->isUnLock) return false;
  // Set before the messages go out, so that listeners who ask already find the song open. The save
  // comes last and so takes in the flags set here.
  music->isUnLock = true;
  if (!Screens::IsOpen("MusicInfoUI")) music->isNew = true;
  Data<Level::LevelManager>().AddToDayUnlockMusic(musicId);
  Msg::MusicUnlocked.Send(musicId);
  Screens::Announce("UnlockMusicUI", {musicId});
  Msg::ChapterUI_RefreshLevelMusics.Send({});
  SavePlayer();
  return true;
}

void PlayerControl::UnlockMusicInCache(int musicId) {
  // Only queues and saves. The song stays locked until ShowUnlockMusicUI passes it to UnlockMusic.
  if (QueueUnlock(musicId)) SavePlayer();
}

// Playable is wider than unlocked. A subscription, a VIP's time or a free period opens a song
// without touching isUnLock, so the song closes again when they end. A song without an entry in
// the player's record can't be played at all.
bool PlayerConst::CheckMusicCanPlay(const MusicConfig& musicConfig) {
  const PlayerMusicData* const music = Store().playerMusicDatas.Find(musicConfig.id);
  if (!music) return false;
  return music->isUnLock || Data<IapManager>().IsSubscribeUnlockMusic(musicConfig.id) ||
         Data<Level::LevelManager>().CheckMusicIsNowFree(musicConfig.id) ||
         Data<VIPManager>().IsVIPUnlockMusic(musicConfig.id) || musicConfig.lockParams.size() < 2;
}

int PlayerConst::GetLevelAllCombo(const std::vector<MusicPlayConfig>& notes) {
  return std::accumulate(notes.begin(), notes.end(), 0,
                         [](int hits, const MusicPlayConfig& row) { return hits + HitCount(row); });
}

}  // namespace Proj_Pvlo::Player
