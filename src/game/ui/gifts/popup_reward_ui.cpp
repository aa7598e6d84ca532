/*
 * Chooses at most one gift page in Awake, the sign-in before the offline gift, and builds it into
 * the place that the template holds for it. The page's `taken` callback closes the popup.
 */
#include "game/ui/gifts/popup_reward_ui.h"

#include <memory>

#include "engine/scene/scene_object.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/gifts/offline_reward_manager.h"
#include "game/progress/gifts/weeks_reward_manager.h"
#include "game/ui/gifts/offline_reward_page.h"
#include "game/ui/gifts/weeks_signin_page.h"

namespace Proj_Pvlo::UI {

void PopupRewardUI::Awake() {
  GameDefine::IsShowPopupReward = true;
  OnTap(blackBg, AudioDefine::close, [this] { CloseSelf(); });
  const auto& signIn = Data<Reward_WeeksRewardManager>();
  // On the first entry the sign-in is passed over even when its gift waits.
  if (!signIn.isFirstEnterGame && signIn.CanGetReward())
    return ShowPage<Reward_WeeksSigninReward_Item>(Reward_WeeksSigninReward);
  if (Data<OfflineRewardManager>().OfflineTimeUpHour())
    return ShowPage<Reward_OfflineReward_Item>(Reward_OfflineReward);
  gameObject()->SetActive(false);
  // With nothing to show, the popup is hidden and its closing animation dropped before it closes.
  CloseAnim = EUIAnim::None;
  CloseSelf();
}

template <class Page>
void PopupRewardUI::ShowPage(const ObjectPart& place) {
  place->SetActive(true);
  const auto page = std::make_shared<Page>();
  Keep(page);
  page->InstantiateNoNewItem(place.Object());
  page->taken = [this] { CloseSelf(); };
  page->Entered();
}

}  // namespace Proj_Pvlo::UI
