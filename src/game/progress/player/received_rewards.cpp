/*
 * Queues gifts for PublicRewardUI: Show adds to the queue and opens the screen unless it is open
 * already, and TakeNext hands out the oldest gift. Rewards with the same offer that come in one
 * frame share a gift. The queue lives in memory, and a reset of that step empties it together with
 * the pending offer.
 */
#include "game/progress/player/received_rewards.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/base/reset.h"
#include "engine/time/game_time.h"
#include "game/config/shared/screens.h"

namespace Proj_Pvlo {

namespace {

constexpr const char* kScreen = "PublicRewardUI";

struct Waiting {
  ReceivedRewards::Gift gift;
  int64_t frame;
};
std::deque<Waiting> waiting;

void Join(std::vector<GameRewardData>& together, const GameRewardData& reward) {
  const auto same = std::find_if(together.begin(), together.end(),
                                 [&reward](const auto& one) { return one.itemId == reward.itemId; });
  // Two of item 5 and then three more of it become one entry of five.
  if (same == together.end())
    together.push_back(reward);
  else
    same->itemCount += reward.itemCount;
}

const engine::OnReset reset(engine::ResetStep::Memory, [] {
  ReceivedRewards::Forget();
  ReceivedRewards::ActivityRewardReportData = {};
});

}  // namespace

void ReceivedRewards::Show(const std::vector<GameRewardData>& rewards) {
  const ActivityRewardReport video = std::exchange(ActivityRewardReportData, {});
  const int64_t frame = engine::GameTime().FrameCount();
  // Only the newest gift can grow: offers A, B, A within one frame make three gifts.
  if (waiting.empty() || waiting.back().frame != frame || waiting.back().gift.video != video)
    waiting.push_back({{{}, video}, frame});
  for (const GameRewardData& reward : rewards) Join(waiting.back().gift.rewards, reward);
  if (!Screens::IsOpen(kScreen)) Screens::Open(kScreen);
}

bool ReceivedRewards::AreWaiting() {
  return !waiting.empty();
}

ReceivedRewards::Gift ReceivedRewards::TakeNext() {
  if (waiting.empty()) return {};
  Gift next = std::move(waiting.front().gift);
  waiting.pop_front();
  return next;
}

void ReceivedRewards::Forget() {
  waiting.clear();
}

}  // namespace Proj_Pvlo
