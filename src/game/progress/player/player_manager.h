#pragma once

#include <string>
#include <vector>

#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_level_data.h"

namespace Proj_Pvlo {
struct MusicConfig;
}

namespace Proj_Pvlo::Player {

struct PlayerMusicData {
  int musicId = 0;
  bool isUnLock = false;
  bool isCollection = false;
  bool isNew = false;  // unlocked while the song list was closed, and not seen yet
  GF_RECORD(musicId, isUnLock, isCollection, isNew)
};

struct PlayerItemData {
  int itemId = 0;
  int itemCount = 0;
  int holdTime = 0;  // subscriptions: seconds left, kHoldOver once they have run out
  GF_RECORD(itemId, itemCount, holdTime)

  static constexpr int kHoldOver = -999;
  void EndHold();
};

struct PlayerData : TimedRecord {
  std::vector<PlayerMusicData> playerMusicDatas;
  std::vector<PlayerLevelData> playerLevelDatas;
  std::vector<PlayerItemData> playerItemDatas;
  GF_RECORD_OF(TimedRecord, playerMusicDatas, playerLevelDatas, playerItemDatas)
};

// What the player has reached: songs, best results, and the count of every item. PlayerControl changes it.
class PlayerManager : public RecordManager<PlayerData> {
 public:
  static constexpr const char* ClassName = "PlayerManager";

  // One entry for each row of the tables. Entries go stale when the record is loaded again.
  GameFrame::OrderedMap<int, PlayerMusicData> playerMusicDatas;
  GameFrame::OrderedMap<int, PlayerLevelData> playerLevelDatas;
  GameFrame::OrderedMap<int, PlayerItemData> playerItemDatas;

  int ItemCount(int itemId) const;
  int PlayerGold() const;
  int PlayerStone() const;
  int PlayerEnergy() const;
  int PlayerEnergyUp() const;
  std::string ShowPlayerEnergyText() const;  // "12/30"

  void CollectMusic(int musicId);  // on and off
  bool GetMusicCollection(int musicId) const;
  bool IsNewMuiscUnlocked() const;
  bool IsNewMuiscUnlocked(int musicId) const;
  void CheckedNewUnlockMusic();
  int GetMusicUnlockCount() const;
  // Of the levels that the song list shows.
  std::vector<PlayerLevelData> GetMusicLevelUserDatas(int musicId) const;
  int FinishedLevelCount() const;
  int StarCount() const;  // of all levels: one for each S, two for SS, three for SSS
  // The songs of a tag of the song list (MusicTag), in the order of the table.
  std::vector<const MusicConfig*> GetMusicConfigsByMusicTag(int tag) const;
  // Songs repeat when there are few.
  std::vector<const MusicConfig*> GetRecommendMusic(int count, int filterMusicId) const;

 protected:
  void Install() override;
  void Collect() override;

 private:
  void PassSeconds(int seconds);
};

}  // namespace Proj_Pvlo::Player
