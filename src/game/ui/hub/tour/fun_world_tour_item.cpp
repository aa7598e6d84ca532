/*
 * Runs the world tour page: it builds the strip of stops, keeps one of them selected and leads the
 * player on when a song becomes due. The tour manager supplies the stops and the present one,
 * while the auto grid moves the strip and reports which item is nearest to the middle. Stop ids
 * become strip indices by subtracting firstMusicItemId, which relies on the listed ids following
 * one another without gaps.
 */
#include "game/ui/hub/tour/fun_world_tour_item.h"

#include <algorithm>

#include "engine/scene/rect_transform.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "game/ui/hub/activity_hub.h"

namespace Proj_Pvlo::UI {

void Fun_WorldTour_Item::Awake() {
  OnTap(btnDebutRoad, [] { Screens::Get<GameFunUI>()->GoRewardUI(GamePlayFun::DebutRoad); });
  OnTap(btnLimitPalace, [] { Screens::Get<GameFunUI>()->GoRewardUI(GamePlayFun::LimitPalace); });
  OnTap(btnSkinScene, [] { Screens::Open("Skin_SceneUI"); });
  ShowEffect(UiEffect::TourTitleFlare, logoInfo);
  ShowEffect(UiEffect::DebutRoadRing, btnDebutRoad);
  ShowEffect(UiEffect::PalaceRing, btnLimitPalace);
  ShowEffect(UiEffect::SkinButtonRing, btnSkinScene);
  Listen(Msg::ChapterUI_RefreshLevelMusics, [this](std::optional<int>) {
    Refresh();
    // The earlier routine is stopped first, so several messages in a row leave one GoOn waiting,
    // not several that would each ask for a song.
    goOn_.Stop();
    goOn_ = engine::StartRoutine(this, GoOn(this));
  });
  InitWorldTour();
}

// Refreshes the manager's list before reading it, then makes one item per stop; the first id
// becomes the origin for all indices. The grid comes last, because it needs the item count. With a
// first id of 4 and a present stop of 7, the strip begins at index 2 and slides to index 3.
void Fun_WorldTour_Item::InitWorldTour() {
  auto& tour = Data<PlayFun_WorldTourManager>();
  tour.RefreshWorldTourShowDatas();
  const int current = tour.GetWorldTourCurrentId();
  for (const WorldTourData& stop : tour.GetWorldTourShowConfigs()) {
    auto item = MakeItem<WorldTourItem>(stopPattern_.Get(), scvBreakLevelList->Content());
    item->tapped = [this](int worldTourId) { SlideToCurMusicItem(worldTourId); };
    item->SetData(stop.worldTourId);
    if (worldTourItems.empty()) firstMusicItemId = stop.worldTourId;
    worldTourItems.push_back(std::move(item));
  }
  ShowProgress(current);
  autoGrid = scvBreakLevelList.Object()->GetOrAdd<WorldTourAutoGrid>();
  // Connected before Init, because Init can already raise the signal for its starting item.
  autoGrid->passed.Add(this, [this](int index) { SetSelectedItemByIndex(index); });
  // From the stop before to the present one.
  autoGrid->Init(static_cast<int>(worldTourItems.size()), stopPattern_->Rect()->LocalBox().width,
                 current - firstMusicItemId - 1);
  SlideToCurMusicItem(current);
}

void Fun_WorldTour_Item::Entered() {
  ReportStart("worldTour");
  Data<PlayFun_WorldTourManager>().ShowWorldTourSelectMusic();
  if (!Screens::IsOpen("SelectUnlockUI")) Data<Level::LevelManager>().ShowUnlockMusicUI();
}

void Fun_WorldTour_Item::ShowProgress(int worldTourId) {
  textStop->SetText(GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
      "WorldTourUI.Progress", worldTourId, Data<PlayFun_WorldTourManager>().WorldTourDatas.Count()));
}

// The song that a stop has just got may have been won before, as a task: then the next stop is due one.
engine::Routine Fun_WorldTour_Item::GoOn(Fun_WorldTour_Item* self) {
  const auto isSeen = [] { return !Screens::IsOpen("UnlockMusicUI") && !Screens::IsOpen("SelectUnlockUI"); };
  // A frame passes first, so that windows opened in answer to the same message are counted by
  // isSeen.
  co_await engine::NextFrame();
  co_await engine::Until(isSeen);
  auto& tour = Data<PlayFun_WorldTourManager>();
  // Checked after the wait, as the page may have been hidden or the song settled in the meantime.
  if (!self->gameObject()->IsActive() || !tour.IsSongDue()) co_return;
  self->ShowProgress(tour.GetWorldTourCurrentId());
  self->SlideToCurMusicItem(tour.GetWorldTourCurrentId());
  tour.ShowWorldTourSelectMusic();
}

void Fun_WorldTour_Item::Refresh() {
  Data<PlayFun_WorldTourManager>().RefreshWorldTourShowDatas();
  for (const auto& item : worldTourItems) item->Refresh();
}

// An id outside the list is clamped by SlideTo: with a first id of 4, stop 2 gives -2 and ends at
// index 0. The grid must have been set up by InitWorldTour.
void Fun_WorldTour_Item::SlideToCurMusicItem(int worldTourId) {
  autoGrid->SlideTo(worldTourId - firstMusicItemId);
}

void Fun_WorldTour_Item::SetSelectedItemByIndex(int index) {
  for (int i = 0; i < static_cast<int>(worldTourItems.size()); ++i) worldTourItems[i]->SelectItem(i == index);
}

}  // namespace Proj_Pvlo::UI
