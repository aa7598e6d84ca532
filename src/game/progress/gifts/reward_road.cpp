/*
 * Answers what a road of rewards has to give and which songs lead further along it. Each question
 * about rewards builds a fresh ladder from Rungs(), Reached() and taken_, so nothing has to be
 * refreshed when the player advances. Taking a reward changes taken_, which Collect copies into
 * the record when it is stored.
 */
#include "game/progress/gifts/reward_road.h"

#include <algorithm>

#include "framework/core/text/random_helper.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo {

namespace {

// Whether a reward was taken, as ladders read and set it.
template <class Ids>
struct Taken {
  // Ids is a const set when only the state is read; the assignment, which inserts, is compiled
  // only where it is used.
  Ids& ids;
  int id;
  operator bool() const { return ids.contains(id); }
  // The value is ignored: a reward can be marked as taken, never as untaken.
  void operator=(bool) const { ids.insert(id); }
};

template <class Ids>
auto LadderOf(const RewardRoad& road, Ids& taken) {
  return RewardLadder(road.Rungs(), road.Reached(), [&taken](int id) { return Taken<Ids>{taken, id}; });
}

}  // namespace

RewardState RewardRoad::StateOf(int id) const {
  return LadderOf(*this, taken_).StateOf(id);
}

bool RewardRoad::CanGetReward() const {
  return LadderOf(*this, taken_).CanGetReward();
}

bool RewardRoad::GetReward(int id) {
  return LadderOf(*this, taken_).Take(id, {activity_, "progress"});
}

int RewardRoad::PassedRungs() const {
  const auto rungs = Rungs();
  // Counts thresholds reached, whether or not the reward was taken. With 5, 10 and 20 and 10
  // reached, that is 2.
  return static_cast<int>(std::count_if(rungs.begin(), rungs.end(), [reached = Reached()](const Rung& rung) {
    return rung.threshold <= reached;
  }));
}

std::optional<int> RewardRoad::ToNext() const {
  // Returns at the first threshold beyond the player, so the rungs must ascend for it to be the
  // nearest. At 10 of 5, 10 and 20 it gives 10; at 20, none.
  const int reached = Reached();
  for (const Rung& rung : Rungs())
    if (rung.threshold > reached) return rung.threshold - reached;
  return {};
}

std::vector<const MusicConfig*> RewardRoad::SongsAhead(int count) const {
  const auto& player = Data<Player::PlayerManager>();
  auto songs = player.GetMusicConfigsByMusicTag(static_cast<int>(Level::MusicTag::Mine));
  std::erase_if(songs, [&](const MusicConfig* song) {
    const auto levels = player.GetMusicLevelUserDatas(song->id);
    // One level that leads on is enough to keep a song; a song without levels is dropped.
    return std::none_of(levels.begin(), levels.end(), [this](const auto& level) { return LeadsOn(level); });
  });
  return songs.empty() ? player.GetRecommendMusic(count, 0)
                       : GameFrame::RandomHelper::RandomGetNum(songs, count);
}

int DebutRoadManager::Reached() const {
  return Data<Player::PlayerManager>().FinishedLevelCount();
}

bool DebutRoadManager::LeadsOn(const Player::PlayerLevelData& level) const {
  // A best score of 0 stands for a level not yet won.
  return level.BestScore == 0;
}

int LimitPalaceManager::Reached() const {
  return Data<Player::PlayerManager>().StarCount();
}

bool LimitPalaceManager::LeadsOn(const Player::PlayerLevelData& level) const {
  constexpr int kBest = 1;
  // Grades count downwards to 1, so a level settled above 1 can still improve; one without a score
  // counts whatever its grade.
  return level.BestScore == 0 || level.SettleScoreId > kBest;
}

}  // namespace Proj_Pvlo
