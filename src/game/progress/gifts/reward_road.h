#pragma once

#include <optional>
#include <set>
#include <vector>

#include "game/config/tables/reward_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/playfun/reward_ladder.h"

namespace Proj_Pvlo {

struct MusicConfig;

// A long road of rewards that the player walks by playing, whatever the activity.
class RewardRoad {
 public:
  virtual ~RewardRoad() = default;
  virtual int Reached() const = 0;  // how far the player has come
  virtual std::vector<Rung> Rungs() const = 0;

  RewardState StateOf(int id) const;
  bool CanGetReward() const;
  bool GetReward(int id);  // false for one that isn't ready
  // How many steps of the road lie behind the player, and how much is missing to the next; none at its end.
  int PassedRungs() const;
  std::optional<int> ToNext() const;
  // Songs that the player has and that would lead on; any when there are none.
  std::vector<const MusicConfig*> SongsAhead(int count) const;

 protected:
  virtual bool LeadsOn(const Player::PlayerLevelData& level) const = 0;
  explicit RewardRoad(const char* activity) : activity_(activity) {}
  std::set<int> taken_;

 private:
  const char* const activity_;
};

// A road with its record, which lists what was taken.
template <class Record, class Entry, std::vector<Entry> Record::*list, int Entry::*id>
class RewardRoadManager : public RecordManager<Record>, public RewardRoad {
 protected:
  using RewardRoad::RewardRoad;
  void Install() override {
    taken_.clear();
    for (const Rung& rung : Rungs())
      for (const Entry& entry : this->userData.*list)
        if (entry.*id == rung.id && entry.isGetReward) taken_.insert(rung.id);
  }
  void Collect() override {
    auto& entries = this->userData.*list;
    entries.clear();
    for (const int taken : taken_) {
      Entry& entry = entries.emplace_back();
      entry.*id = taken;
      entry.isGetReward = true;
    }
  }
};

struct DebutRoadRewardData {
  int debutRoadId = 0;
  bool isGetReward = false;
  GF_RECORD(debutRoadId, isGetReward)
};
struct DebutRoadData {
  std::vector<DebutRoadRewardData> debutRoadRewardDatas;
  GF_RECORD(debutRoadRewardDatas)
};

// Lights a lantern for every few levels won.
class DebutRoadManager
    : public RewardRoadManager<DebutRoadData, DebutRoadRewardData, &DebutRoadData::debutRoadRewardDatas,
                               &DebutRoadRewardData::debutRoadId> {
 public:
  static constexpr const char* ClassName = "DebutRoadManager";
  DebutRoadManager() : RewardRoadManager("debutroad") {}
  int Reached() const override;
  std::vector<Rung> Rungs() const override { return RungsOf(RewardTables::Instance().dicDebutRoad); }

 protected:
  bool LeadsOn(const Player::PlayerLevelData& level) const override;
};

struct LimitPalaceRewardData {
  int limitPalaceId = 0;
  bool isGetReward = false;
  GF_RECORD(limitPalaceId, isGetReward)
};
struct LimitPalaceData {
  std::vector<LimitPalaceRewardData> limitPalaceRewardDatas;
  GF_RECORD(limitPalaceRewardDatas)
};

// Opens a gift for every few stars of all levels together.
class LimitPalaceManager : public RewardRoadManager<LimitPalaceData, LimitPalaceRewardData,
                                                    &LimitPalaceData::limitPalaceRewardDatas,
                                                    &LimitPalaceRewardData::limitPalaceId> {
 public:
  static constexpr const char* ClassName = "LimitPalaceManager";
  LimitPalaceManager() : RewardRoadManager("limitPalace") {}
  int Reached() const override;
  std::vector<Rung> Rungs() const override { return RungsOf(RewardTables::Instance().dicLimitPalace); }

 protected:
  bool LeadsOn(const Player::PlayerLevelData& level) const override;
};

}  // namespace Proj_Pvlo
