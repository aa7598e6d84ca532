#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "game/config/tables/game_define.h"
#include "game/progress/items/item_base.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo {

struct BreakLevelRewardConfig;
struct DailyTaskWeekRewardConfig;
struct DebutRoadConfig;
struct LimitPalaceConfig;
struct WeekSRewardConfig;
struct WeeksSigninConfig;

// What an activity gives to who has come far enough.
struct Rung {
  int id = 0;         // of its row
  int threshold = 0;  // in whatever the activity counts
  GameRewardData reward;
  ActivityRewardReport video;  // what its pop-up offers beside it
  int reported = threshold;    // the step that reports tell

  std::shared_ptr<ItemBase> Item() const;
  // Gives it with its pop-up, saves, and reports it.
  void Give(ItemBase& item, const Player::Reason& reason) const;
};

Rung RungOf(const DailyTaskWeekRewardConfig& row);
Rung RungOf(const WeekSRewardConfig& row);
Rung RungOf(const DebutRoadConfig& row);
Rung RungOf(const LimitPalaceConfig& row);
Rung RungOf(const BreakLevelRewardConfig& row);  // the free part
Rung ExtraRungOf(const BreakLevelRewardConfig& row);
Rung RungOf(const WeeksSigninConfig& row);  // its threshold is the day of the week

template <class Table>
std::vector<Rung> RungsOf(const Table& table) {
  std::vector<Rung> rungs;
  for (const auto& [id, row] : table) rungs.push_back(RungOf(row));
  return rungs;
}

// The rewards along the way of an activity: locked, then ready, and taken once. The activity counts how far
// its player has come and stores what was taken in its own record; it makes the ladder anew for each
// question:
//
//   RewardLadder ladder(RungsOf(table), count, [this](int id) -> bool& { return datas.At(id).isGetReward; });
//   if (ladder.CanGetReward()) …
//   ladder.Take(id, {"debutroad", "progress"});
template <class Taken>
class RewardLadder {
 public:
  // `taken` leads from a rung's id to its flag in the record, to be read and set.
  RewardLadder(std::vector<Rung> rungs, int reached, Taken taken)
      : rungs_(std::move(rungs)), reached_(reached), taken_(std::move(taken)) {}

  RewardState StateOf(int id) const {
    const Rung* const rung = Find(id);
    return rung ? StateOf(*rung) : RewardState::Lock;
  }
  // Whether any is ready.
  bool CanGetReward() const {
    return std::any_of(rungs_.begin(), rungs_.end(),
                       [this](const Rung& rung) { return StateOf(rung) == RewardState::WaitGet; });
  }
  // Gives one that is ready; false for others.
  bool Take(int id, const Player::Reason& reason) const {
    const Rung* const rung = Find(id);
    if (!rung || StateOf(*rung) != RewardState::WaitGet) return false;
    const auto item = rung->Item();
    if (!item) return false;
    taken_(id) = true;  // first, so that both are saved as one
    rung->Give(*item, reason);
    return true;
  }

 private:
  const Rung* Find(int id) const {
    const auto rung =
        std::find_if(rungs_.begin(), rungs_.end(), [id](const Rung& one) { return one.id == id; });
    return rung == rungs_.end() ? nullptr : &*rung;
  }
  RewardState StateOf(const Rung& rung) const {
    if (reached_ < rung.threshold) return RewardState::Lock;
    return taken_(rung.id) ? RewardState::Get : RewardState::WaitGet;
  }

  const std::vector<Rung> rungs_;
  const int reached_;
  const Taken taken_;
};

}  // namespace Proj_Pvlo
