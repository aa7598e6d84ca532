/*
 * Lists the playable levels of one tour stop, easiest number first, and starts the one the player
 * picks. The screen takes the stop from its argument, asks the tour manager for the song and makes
 * one item for each matching level. Each item remembers the stop, so that Play can report it along
 * with the level's song and whether a score existed.
 */
#include "game/ui/hub/tour/fun_world_tour_select_ui.h"

#include <algorithm>
#include <string>
#include <vector>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/hub/activity_hub.h"
#include "game/ui/mainmenu/songs/select_level.h"

namespace Proj_Pvlo::UI {

namespace {

// A level without a record counts as 0, which SetData uses to hide the score and Play to report a
// first attempt.
int BestScore(int levelId) {
  const auto* const best = Data<Player::PlayerManager>().playerLevelDatas.Find(levelId);
  return best ? best->BestScore : 0;
}

}  // namespace

void WorldTour_Select_Item::SetData(int worldTourId, const LevelConfig& level) {
  worldTourId_ = worldTourId;
  InitMusicLevelInfo(level);
  const int best = BestScore(level.id);
  objBestScore->SetActive(best > 0);
  textBestScore->SetText(std::to_string(best));
}

void WorldTour_Select_Item::Play() {
  const int musicId = MusicTables::Instance().dicLevel.At(LevelId()).levelMusicId;
  // The report is sent before the level starts, so its score flag describes the state before this
  // attempt.
  ActivityPage::ReportStart("worldTour", std::to_string(worldTourId_), BestScore(LevelId()) > 0,
                            std::to_string(musicId));
  StartLevelFrom({GameFunUI::kName, Fun_WorldTour_Select_UI::kName}, GamePlayFun::WorldTour, LevelId());
}

void Fun_WorldTour_Select_UI::Awake() {
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
  InitMusicLevelInfo();
}

void Fun_WorldTour_Select_UI::InitMusicLevelInfo() {
  const int worldTourId = GetArg<int>();
  const int musicId = Data<PlayFun_WorldTourManager>().GetWorldTourShowMusicId(worldTourId);
  textMusicTitle->SetKey(MusicTables::Instance().dicMusic.At(musicId).title);
  textStop->SetText(GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
      "WorldTourUI.StageOfTour", worldTourId));
  cover_.Show(musicId, imgMusicPost.Get());

  // The pointers refer to entries of the level table and are used within this method. Function
  // levels are left out. Difficulties 3, 1, 2 are listed as 1, 2, 3; levels of equal difficulty
  // have no guaranteed order.
  std::vector<const LevelConfig*> levels;
  for (const auto& [id, level] : MusicTables::Instance().dicLevel)
    if (level.levelMusicId == musicId && !GameDefine::IsFunctionLevel(level)) levels.push_back(&level);
  std::sort(levels.begin(), levels.end(),
            [](const LevelConfig* a, const LevelConfig* b) { return a->difficultId < b->difficultId; });
  for (const LevelConfig* level : levels)
    MakeItem<WorldTour_Select_Item>(levelPattern_.Get(), objLevelList.Get())->SetData(worldTourId, *level);
}

}  // namespace Proj_Pvlo::UI
