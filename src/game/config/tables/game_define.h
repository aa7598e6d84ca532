#pragma once

#include <string>

#include "engine/base/signal.h"
#include "game/config/tables/play_modes.h"

namespace Proj_Pvlo {

struct LevelConfig;
struct MusicConfig;

enum class GamePlayFun {
  SelectLevel = 1,
  BraekLevel = 2,
  DailyTask = 3,
  WeekSTask = 4,
  WorldTour = 5,
  DebutRoad = 6,
  WeeksSigninReward = 7,
  OfflineReward = 8,
  LimitPalace = 9,
  TopTournament = 10,
  Offline = 999,
};

enum class StoreType { GoldStore, StoneStore, PrivilegeStore, LevelItemStore, EnergyStore, VIPStore, Count };
enum class ItemGetType { Ad_Count, Gold_Count, Stone_Count, Purchasing };
// What an item is: the funType of its row. Those up to packages are sold.
namespace ItemKind {
enum : int { Currency, LevelItem, SystemItem, Subscription, Package, UserItem };
}
enum class LevelItemType {
  MissToGood,
  GoodToGreat,
  GreatToPerfect,
  HoldLineBlock_Polish,
  SlideLineBlock_Click_Polish,
  Count,
};
enum class SkinSceneUnlockType { Free, BreakLevel, Stone };
enum class RewardState { Lock, Show, WaitGet, Get };

// Which activity and mode the game is in, and rules about songs and levels that everyone shares.
class GameDefine {
 public:
  // Set it before a level is asked for.
  static inline GamePlayFun PlayFun = GamePlayFun::SelectLevel;
  static GamePlayMode PlayMode() { return playMode_; }
  static PlayModeTraits Mode() { return TraitsOf(playMode_); }
  static void SetPlayMode(GamePlayMode mode);
  // After each SetPlayMode, for what is worked out from the mode.
  static inline engine::Signal<> playModeSet;

  static int TopActivity();
  static int TopReward();
  static inline bool IsShowPopupReward = false;

  static bool IsFunctionMusic(const MusicConfig& musicConfig);
  static bool IsFunctionLevel(const LevelConfig& levelConfig);
  static std::string GetGamePlayModeName(GamePlayMode mode);
  static int GetGameMode_MissHP();
  static int GetGameMode_CorrectHP();

 private:
  static inline GamePlayMode playMode_ = GamePlayMode::LevelPlay;
};

}  // namespace Proj_Pvlo
