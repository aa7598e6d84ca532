/*
 * Fits the shared result screens to the offline mode: going back reopens the song list at the song
 * just played, and a finished level also offers a recommended one. InitSettleInfo has to run
 * before BindButtons, which relies on the Recommend it sets.
 */
#include "game/ui/offline/offline_results.h"

#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/playfun/play_fun_level.h"
#include "game/ui/mainmenu/result/played_level.h"

namespace Proj_Pvlo::UI {

void Settle_OfflineUI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  Recommend = PlayFun_Offline::GetOfflineRecommendMusic();
  if (Recommend)
    next_.Show(*Recommend);
  else
    next_.Hide();
}

void Settle_OfflineUI::BindButtons() {
  SettleBase::BindButtons();
  // Without a recommendation next_ has been hidden, so it must not fade in or take taps.
  if (!Recommend) return;
  next_.FadeIn();
  OnTap(next_.Cover(), [this] {
    Screens::Open("OfflineUI", {Recommend->id});
    CloseSelf();
  });
}

void Settle_OfflineUI::GoBack() {
  Screens::Open("OfflineUI", {PlayedLevel().music.id});
}

void GameOver_OfflineUI::GoBack() {
  Screens::Open("OfflineUI", {PlayedLevel().music.id});
}

}  // namespace Proj_Pvlo::UI
