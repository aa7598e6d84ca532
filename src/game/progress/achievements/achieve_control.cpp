/*
 * Judges a run of the current level against the stored best score and the level's number of notes.
 * ReachAchievement lists each achievement with whether it was reached, and MarksOf thins that list
 * to what is worth showing.
 */
#include "game/progress/achievements/achieve_control.h"

#include <algorithm>

#include "framework/core/storage/data_manager.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo {

namespace {

int BestScore(int levelId) {
  const auto* player = GameFrame::DataManagerPool::Instance().GetModel<Player::PlayerManager>();
  const auto* record = player->playerLevelDatas.Find(levelId);
  return record ? record->BestScore : 0;
}

int AllCombo(int levelId) {
  int count = 0;
  // The count is captured by reference and returned right after, so this relies on the callback
  // running before the call returns.
  Level::LevelControl::I().LoadMusicPlayConfig(levelId, [&](const Level::LevelControl::MusicRows& notes) {
    if (notes) count = Player::PlayerConst::GetLevelAllCombo(*notes);
  });
  return count;
}

}  // namespace

std::vector<const AchieveConfig*> AchieveConst::GetAchieveModule(int module) {
  std::vector<const AchieveConfig*> rows;
  for (const auto& [id, row] : ActivityTables::Instance().dicAchieve)
    if (row.systemId == module) rows.push_back(&row);
  return rows;
}

std::vector<std::shared_ptr<AchieveBase>> AchieveControl::ReachAchievement(
    int module, const Player::PlayerLevelData& run) {
  std::vector<std::shared_ptr<AchieveBase>> achieves;
  // Only the level module is judged; others get an empty list.
  if (module != static_cast<int>(AchieveModule::Level)) return achieves;
  // The level comes from LevelControl, not from the run, so the run must belong to the level that
  // is current there.
  const int levelId = Level::LevelControl::I().LevelId;
  const int notes = AllCombo(levelId);
  const auto add = [&](int id, bool isComplete) {
    achieves.push_back(
        std::make_shared<AchieveBase>(AchieveBase{ActivityTables::Instance().dicAchieve[id], isComplete}));
  };
  // Equality counts, because the run may already be the stored best: 900 against a recorded 900
  // still holds. A score of 0 never does.
  add(AchieveConst::Level_BreakScore, run.BestScore > 0 && run.BestScore >= BestScore(levelId));
  add(AchieveConst::Level_CompleteHit, run.MaxHitCount >= notes);
  add(AchieveConst::Level_CompletePerfect, run.PerfectCount >= notes);
  return achieves;
}

std::vector<std::shared_ptr<AchieveBase>> AchieveControl::MarksOf(const Player::PlayerLevelData& run) {
  auto marks = ReachAchievement(static_cast<int>(AchieveModule::Level), run);
  // Must come before the check for "all perfect" below, or an unreached one would push out a
  // reached "all hit". With 200 notes, 200 hit and 180 perfect, "all hit" stays.
  std::erase_if(marks, [](const auto& mark) { return !mark->IsComplete; });
  const auto is = [](int id) { return [id](const auto& mark) { return mark->Config.id == id; }; };
  // Offline modes show no mark for a best score.
  if (GameDefine::Mode().isOffline) std::erase_if(marks, is(AchieveConst::Level_BreakScore));
  if (std::any_of(marks.begin(), marks.end(), is(AchieveConst::Level_CompletePerfect)))
    std::erase_if(marks, is(AchieveConst::Level_CompleteHit));
  return marks;
}

}  // namespace Proj_Pvlo
