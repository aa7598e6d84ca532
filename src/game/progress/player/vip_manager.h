#pragma once

#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct VIPUserData : TimedRecord {
  int vipTime = 0;
  GF_RECORD_OF(TimedRecord, vipTime)
};

// The time for which the player is a VIP: every song, double pay, no adverts.
class VIPManager : public RecordManager<VIPUserData> {
 public:
  static constexpr const char* ClassName = "VIPManager";

  int VIPTime() const { return userData.vipTime; }  // seconds left
  bool GetVIPUsed() const;
  int SettleMultiple() const { return GetVIPUsed() ? 2 : 1; }
  bool IsVIPUnlockMusic(int musicId) const { return GetVIPUsed(); }
  void AddVIP(int seconds);

 protected:
  void Install() override;

 private:
  void PassSeconds(int seconds);
};

}  // namespace Proj_Pvlo
