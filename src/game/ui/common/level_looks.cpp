/*
 * Looks up what is shown of a level and writes it into the controls it is given. The rows come
 * from MusicTables by id, the player's result from PlayerManager and the words from LangModule. A
 * row that is not found leads to an empty or zero text, or to nothing being shown.
 */
#include "game/ui/common/level_looks.h"

#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

std::string DifficultName(const LevelConfig& level) {
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // Without a row the name is empty, but the number of the level still appears.
  const PlayDifficultConfig* difficult = MusicTables::Instance().dicPlayDifficult.Find(level.difficultId);
  return lang->GetFormat("MusicModeUI.Level", difficult ? lang->Get(difficult->name) : "",
                         level.difficultLevel);
}

void ShowToneStatistic(int levelId, engine::Text* toneCount, engine::Text* toneTime) {
  const LevelMusicStatisticConfig* statistic = MusicTables::Instance().dicLevelMusicStatistic.Find(levelId);
  // Zero and 00:00 replace whatever text stood there before.
  if (toneCount) toneCount->SetText(std::to_string(statistic ? statistic->toneCount : 0));
  if (toneTime) toneTime->SetText(statistic ? statistic->levelTime : "00:00");
}

const SettleScoreConfig* ShowBestGrade(int levelId, engine::Image* grade) {
  const auto* record = Data<Player::PlayerManager>().playerLevelDatas.Find(levelId);
  // A best score below 1 counts as never finished, even if there is a record.
  if (!record || record->BestScore < 1) return nullptr;
  const SettleScoreConfig* row = MusicTables::Instance().dicSettleScore.Find(record->SettleScoreId);
  if (row && grade) GameFrame::UIExtension::SetSprite(grade, row->gradeIcon, "Victory");
  return row;
}

// The difficulty before always opens a level, whatever its grade.
void TellHowToUnlock(int levelId) {
  const auto& config = MusicTables::Instance();
  const LevelConfig* const level = config.dicLevel.Find(levelId);
  // Relies on difficulties being numbered without gaps: for difficulty 3 the toast names number 2.
  // If no row lies before it, there is no toast.
  const PlayDifficultConfig* easier = level ? config.dicPlayDifficult.Find(level->difficultId - 1) : nullptr;
  if (!easier) return;
  const auto* lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  KRMSDK::SDKToolManager::Instance().ShowToast(
      lang->GetFormat("MusicInfoUI.Locked", lang->Get(easier->name)));
}

}  // namespace Proj_Pvlo::UI
