/*
 * Adds the way to the next stop to the result of a won tour level. InitSettleInfo works out the
 * recommended stop and shows its song, and a tap on that song's cover opens the hub and slides the
 * tour page to the stop.
 */
#include "game/ui/hub/tour/tour_results.h"

#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/playfun/play_fun_world_tour.h"
#include "game/progress/tour/world_tour_manager.h"
#include "game/ui/hub/activity_hub.h"
#include "game/ui/hub/tour/fun_world_tour_item.h"

namespace Proj_Pvlo::UI {

namespace {

// The page of the tour may have to be loaded first.
engine::Routine ShowStop(ActivityHubUI* hub, int worldTourId) {
  const auto isThere = [hub] { return hub->GetGamePlayFunItem(GamePlayFun::WorldTour) != nullptr; };
  co_await engine::Until(isThere);
  // The cast gives null for a page of another type, and then no slide happens.
  auto* const page = dynamic_cast<Fun_WorldTour_Item*>(hub->GetGamePlayFunItem(GamePlayFun::WorldTour));
  if (page) page->SlideToCurMusicItem(worldTourId);
}

}  // namespace

void Settle_WorldTour_UI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  next_.Hide();
  const auto* const run = dynamic_cast<PlayFun_WorldTour*>(Level::LevelControl::I().MainPlayFun());
  if (!run) return;
  const auto& tour = Data<PlayFun_WorldTourManager>();
  // After stop 4 the next is 5 if the table has it. When the table has no following id, the tour's
  // current stop is recommended instead, and the closing text appears if that one is over too.
  const bool isLast = !tour.WorldTourDatas.ContainsKey(run->WorldTourId + 1);
  recommendWorldTourId = isLast ? tour.GetWorldTourCurrentId() : run->WorldTourId + 1;
  if (isLast && tour.CheckWorldTourOver(recommendWorldTourId)) textNext->SetKey("WorldTourUI.Over");
  const MusicConfig* const song =
      MusicTables::Instance().dicMusic.Find(tour.GetWorldTourShowMusicId(recommendWorldTourId));
  if (song) next_.Show(*song);
}

void Settle_WorldTour_UI::BindButtons() {
  SettleBase::BindButtons();
  next_.FadeIn();
  OnTap(next_.Cover(), [this] {
    auto& hub = Screens::Open<GameFunUI>(GamePlayFun::WorldTour);
    // The routine belongs to the hub, since this screen closes on the next line while the page may
    // still be loading.
    engine::StartRoutine(&hub, ShowStop(&hub, recommendWorldTourId));
    CloseSelf();
  });
}

}  // namespace Proj_Pvlo::UI
