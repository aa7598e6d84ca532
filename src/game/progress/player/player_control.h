#pragma once

#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/control.h"
#include "game/config/tables/game_define.h"
#include "game/progress/player/player_level_data.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo {
struct LevelConfig;
struct MusicConfig;
struct MusicPlayConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::Player {

// Why something is paid or given, in the words of the reports.
struct Reason {
  std::string activity, mode, param;  // "shop", what kind, which one
  int level = 0;
};

// The one door to the player's account: money and items, which levels are open, what a won level pays.
class PlayerControl : public GameFrame::ControlBase<PlayerControl> {
 public:
  void OnInit() override;
  void OnDispose() override;

  bool CheckItemCount(int itemId, int usedCount) const;
  bool CheckGold(int value) const;
  bool CheckStone(int value) const;
  bool CheckEnergy(int value) const;
  // Negative counts take away; callers check first.
  void AddItemCount(int itemId, int count);
  void ChangeGold(int value);
  void ChangeStone(int value);
  void ChangeEnergy(int value);
  void ChangeExp(int value);

  // The purse. A video or money always pays; without an account, as when a level is only judged, all is free.
  bool CanPay(ItemGetType currency, int amount) const;
  // Leads who is short to the store.
  bool CanPayOrPrompt(ItemGetType currency, int amount) const;
  // Takes the price and reports it, or prompts and returns false. What was paid for is still to be noted;
  // then the caller saves both as one.
  bool Pay(ItemGetType currency, int amount, const Reason& reason);
  // Adds to the account and reports it, without a pop-up.
  void Give(const GameRewardData& reward, const Reason& reason);
  // The store, on one of its pages.
  void ShowStoreType(StoreType type) const;
  // Of something that has reached the player in its own way.
  void ReportGet(const GameRewardData& reward, const Reason& reason) const;
  // Gold or stones, without a report; nothing for other ways to pay.
  void ChangeCurrency(ItemGetType currency, int value);

  bool IsUnlockLevel(const LevelConfig& targetLevelConfig) const;
  // Difficulties that a won level has opened, until the list of songs has shown them.
  std::vector<int> NewDifficulties;
  // A level that can't be lost, for beginners.
  bool IsLockLevelHP(int levelId) const;
  // Once for each level won. The run carries its level and, in SettleScoreId, the grade of its score. It is
  // saved together with what the run has brought in the activities.
  void SettleLevelInfo(const PlayerLevelData& run);
  int GetSttle_EXP() const;
  int GetSettle_Gold() const;

  // At once, with its pop-up. False for a song that is open already.
  bool UnlockMusic(int musicId);
  void UnlockMusicInCache(int musicId);  // when the song list is next shown
  // Adds them to the account, shows them, and saves.
  void SettleRewards(const std::vector<GameRewardData>& rewardDatas);
  void SettleRepeatReward();  // for a thing that the player has already
  // Whether all products (id → count) of this currency can be paid together.
  bool CheckProductsCost(const GameFrame::OrderedMap<int, int>& purchaseItemIds, ItemGetType costType,
                         bool showGetCurrencyUI);

 private:
  std::vector<int> OpenDifficulties() const;
  void UnlockSongsAfter(int musicId);
  // None while a VIP's time or a subscription runs.
  static void RefreshAds();
  engine::Subscription vipChanged_, subscriptionChanged_;
};

class PlayerConst {
 public:
  static bool CheckMusicCanPlay(const MusicConfig& musicConfig);
  // Judgements that a full run of these notes makes.
  static int GetLevelAllCombo(const std::vector<MusicPlayConfig>& notes);
};

}  // namespace Proj_Pvlo::Player
