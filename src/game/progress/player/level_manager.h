#pragma once

#include <vector>

#include "engine/base/subscription.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::Level {

struct LevelUserData {
  int lastFreeMusicDays = 999;  // new days since the free songs changed
  std::vector<int> nowFreeMusicIds;
  std::vector<int> unlockMusicIds;  // won, but not announced yet; oldest first
  int lastExitDayOfYear = -1;
  std::vector<int> todayUnlockMusicIds;
  int lastExitDay = 0;
  GF_RECORD(lastFreeMusicDays, nowFreeMusicIds, unlockMusicIds, lastExitDayOfYear, todayUnlockMusicIds,
            lastExitDay)
};

// The state of the song lists: songs free for some days, songs unlocked today, unlocks to be announced.
class LevelManager : public RecordManager<LevelUserData> {
 public:
  static constexpr const char* ClassName = "LevelManager";
  void OnInit() override;

  void FreeMusic_InitFirst();
  void FreeMusic_UpdateFreeDay();
  void FreeMusic_RefreshMusic();
  const std::vector<int>& GetNowFreeMusicIds() const { return userData.nowFreeMusicIds; }
  bool CheckMusicIsNowFree(int musicId) const;

  void AddToDayUnlockMusic(int musicId) { userData.todayUnlockMusicIds.push_back(musicId); }
  bool IsTodayUnlockMusic(int musicId) const;
  // Labels of the song in lists.
  std::vector<int> GetMusicUserTags(int musicId) const;
  // Unlocks and announces the song that waits since the shortest time, unless one is being announced.
  void ShowUnlockMusicUI();
  std::vector<int> GetLockMusicIds() const;

 protected:
  void Install() override;

 private:
  void NoteDay();
  engine::Subscription locked_;
};

}  // namespace Proj_Pvlo::Level
