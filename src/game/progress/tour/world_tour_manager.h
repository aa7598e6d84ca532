#pragma once

#include <vector>

#include "engine/base/subscription.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct WorldTourData {
  int worldTourId = 0;
  int musicId = 0;  // 0: the stop has no song yet
  GF_RECORD(worldTourId, musicId)
};

struct PlayFun_WorldTourUserData {
  std::vector<WorldTourData> worldTourDatas;
  int selectWorldTourId = 0;  // the stop whose song the player may choose
  GF_RECORD(worldTourDatas, selectWorldTourId)
};

// The world tour: a chain of stops with a song each. A won stop brings a song for the next one, which the
// player chooses among those of the stop that are still locked. It stays the player's for good.
class PlayFun_WorldTourManager : public RecordManager<PlayFun_WorldTourUserData> {
 public:
  static constexpr const char* ClassName = "PlayFun_WorldTourManager";
  void OnInit() override;
  // Once all of the player's data is there: songs that are open already fill their stops.
  void InitWorldTourUserData();
  // Works out anew which songs stops without one announce.
  void RefreshWorldTourShowDatas();

  // The first stop that has not been won; the last when all have.
  int GetWorldTourCurrentId() const;
  // The present stop with up to so many - 1 before it and so many after it.
  std::vector<WorldTourData> GetWorldTourShowConfigs(int maxStepCount) const;
  std::vector<WorldTourData> GetWorldTourShowConfigs() const;
  int GetWorldTourShowMusicId(int worldTourId) const;
  // Where this song is played; 0 when no stop has or announces it.
  int StopOf(int musicId) const;
  bool CheckWorldTourOver(int worldTourId) const;
  int GetWorldTourSettleCount() const;

  // A level was won at this stop: what is only lent there becomes the player's, and the next stop is due a
  // song.
  void WinStop(int worldTourId);
  void UnlockWorldTourMusic(int settleWorldTourId);
  // All stops before one without a song are won.
  bool IsSongDue() const;
  // The player has come to the tour and gets the song that is due, or is asked which it shall be.
  void ShowWorldTourSelectMusic();
  void SelectWorldTourMuisc(int worldTourId, int musicId);
  void UnlockWorldTourMuiscByAD(int worldTourId, int musicId);
  // A song has been unlocked somewhere else.
  void UnlockWorldTourMuisc(int musicId);

  GameFrame::OrderedMap<int, WorldTourData> WorldTourDatas;
  GameFrame::OrderedMap<int, int> WorldTourShowDatas;  // stop → its song, or one that it announces

 protected:
  void Install() override;
  void Collect() override;

 private:
  size_t PreferredOption() const;
  void KeepSong(WorldTourData& stop, int musicId);
  engine::Subscription unlocked_;
};

}  // namespace Proj_Pvlo
