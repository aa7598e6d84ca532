#pragma once

#include "game/progress/account/player_time.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct VIPUserData {
  int vipTime = 0;
  int saveTimestamp = -1;
  GF_RECORD(vipTime, saveTimestamp)
};

// The time for which the player is a VIP: every song, double pay, no adverts.
class VIPManager : public RecordManager<VIPUserData> {
 public:
  static constexpr const char* ClassName = "VIPManager";
  void OnRelease() override { time_.Stop(); }

  int VIPTime() const { return userData.vipTime; }  // seconds left
  bool GetVIPUsed() const;
  int SettleMultiple() const { return GetVIPUsed() ? 2 : 1; }
  bool IsVIPUnlockMusic(int musicId) const { return GetVIPUsed(); }
  void AddVIP(int seconds);

 protected:
  void Install() override;

 private:
  void RefreshAds() const;
  void PassSeconds(int seconds);
  PlayerTime time_;
};

}  // namespace Proj_Pvlo
