/*
 * Keeps the number of the ladder step to play next and the flags of the rewards taken. Install
 * spreads the saved rewards into a map by their config id, and Collect turns the map back into the
 * saved list. Passing a step goes through SettleBreakLevelInfo, which unlocks content and moves
 * the number on by one. States and claims go through a RewardLadder that is built anew for each
 * call, so it works with the current step.
 */
#include "game/progress/playfun/break_level_manager.h"

#include <algorithm>
#include <utility>

#include "game/config/tables/activity_tables.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/player_control.h"
#include "game/progress/playfun/reward_ladder.h"
#include "game/progress/skins/skin_manager.h"

namespace Proj_Pvlo {

namespace {

const BreakLevelTables& Tables() {
  return BreakLevelTables::Instance();
}

Player::Reason WhyRewarded(int rewardConfigId) {
  Player::Reason reason{ActivityTables::Instance().dicGameFun.At(int(GamePlayFun::BraekLevel)).funReport,
                        "challenge"};
  // The reward leads to its step, and the step to the level that is reported. If either row is
  // missing, param isn't set.
  const auto* const reward = Tables().dicBreakLevelReward.Find(rewardConfigId);
  const auto* const step = reward ? Tables().dicBreakLevel.Find(reward->breakLevelId) : nullptr;
  if (step) reason.param = std::to_string(step->levelId);
  return reason;
}

void UnlockSongs(int passed) {
  for (const auto& [id, music] : MusicTables::Instance().dicMusic) {
    // The second lock parameter is the step that opens the song; 0 or a shorter list means that
    // the ladder doesn't open it.
    const int step = music.lockParams.size() > 1 ? music.lockParams[1] : 0;
    // Goes through every step up to the one passed, not just the newest, so a song whose step was
    // moved down in the tables is opened at the next pass.
    if (step != 0 && step <= passed) Player::PlayerControl::I().UnlockMusicInCache(id);
  }
  Msg::ChapterUI_RefreshLevelMusics.Send({});
}

void UnlockScenes(int passed) {
  constexpr int kByLadder = 1;  // unlockType
  for (const auto& [id, skin] : ItemTables::Instance().dicSkinScene)
    if (skin.unlockType == kByLadder && skin.unlockParam <= passed)
      Data<Skin::SkinManager>().UnlockSkinScene(id);
}

}  // namespace

void PlayFun_BreakLevelManager::Install() {
  const auto& steps = Tables().dicBreakLevel;
  // 0 stands for a player who hasn't begun, who starts at the first row of the table.
  if (userData.breakLevelId == 0 && !steps.empty()) userData.breakLevelId = steps.begin()->first;
  BreakLevelRewardDatas =
      MatchRows(userData.breakLevelRewardDatas, &PlayFun_BreakLevelRewardData::rewardConfigId,
                Tables().dicBreakLevelReward, [](const auto&) { return PlayFun_BreakLevelRewardData(); });
}

void PlayFun_BreakLevelManager::Collect() {
  // Rewards of which neither part is taken are left out of the saved list.
  userData.breakLevelRewardDatas = ListRows(
      BreakLevelRewardDatas,
      [](const PlayFun_BreakLevelRewardData& reward) { return reward.isGetFree || reward.isGetExtra; });
}

const BreakLevelConfig* PlayFun_BreakLevelManager::NextStep() const {
  return Tables().dicBreakLevel.Find(BreakLevelId());
}

void PlayFun_BreakLevelManager::StartNextStep(std::function<void()> startCallback) const {
  // Set before the start, because PlayFun_BreakLevel tells by it whether a run was begun from the
  // ladder.
  GameDefine::PlayFun = GamePlayFun::BraekLevel;
  Level::LevelControl::I().GameStart(BreakLevelId(), std::move(startCallback));
}

void PlayFun_BreakLevelManager::SettleBreakLevelInfo() {
  const int passed = BreakLevelId();
  UnlockSongs(passed);
  UnlockScenes(passed);
  // Steps are expected to be numbered without gaps. After the last one the number has no row, and
  // NextStep returns null.
  userData.breakLevelId = passed + 1;
  Msg::GameInfoUI_RefreshBreakLevelInfo.Send();
}

// With step 6 to play next, 5 is the last one passed and the height reached. The lambda returns a
// reference to the flag in the map, not a copy. As the return type is deduced, this definition has
// to stand above the methods that use it.
auto PlayFun_BreakLevelManager::FreeRewards() {
  return RewardLadder(RungsOf(Tables().dicBreakLevelReward), BreakLevelId() - 1,
                      [this](int id) -> bool& { return BreakLevelRewardDatas.At(id).isGetFree; });
}

auto PlayFun_BreakLevelManager::ExtraRewards() {
  std::vector<Rung> rungs;
  for (const auto& [id, row] : Tables().dicBreakLevelReward) rungs.push_back(ExtraRungOf(row));
  return RewardLadder(std::move(rungs), BreakLevelId() - 1,
                      [this](int id) -> bool& { return BreakLevelRewardDatas.At(id).isGetExtra; });
}

RewardState PlayFun_BreakLevelManager::FreeState(int rewardConfigId) {
  return FreeRewards().StateOf(rewardConfigId);
}
RewardState PlayFun_BreakLevelManager::ExtraState(int rewardConfigId) {
  return ExtraRewards().StateOf(rewardConfigId);
}
bool PlayFun_BreakLevelManager::CanGetReward() {
  return FreeRewards().CanGetReward();
}
void PlayFun_BreakLevelManager::GetBreakLevelReward_Free(int rewardConfigId) {
  FreeRewards().Take(rewardConfigId, WhyRewarded(rewardConfigId));
}
void PlayFun_BreakLevelManager::GetBreakLevelReward_Extra(int rewardConfigId) {
  ExtraRewards().Take(rewardConfigId, WhyRewarded(rewardConfigId));
}

}  // namespace Proj_Pvlo
