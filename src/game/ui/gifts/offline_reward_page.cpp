/*
 * Shows the time away and the coins that OfflineRewardManager holds, without keeping a copy, so
 * each repaint reads the manager afresh. Repaints come from Awake, from a tap on the button and
 * from the refresh message; the tap also tells whoever set `taken`.
 */
#include "game/ui/gifts/offline_reward_page.h"

#include <string>

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/gifts/offline_reward_manager.h"

namespace Proj_Pvlo::UI {

void Reward_OfflineReward_Item::Awake() {
  OnTap(BtnGetReward, [this] {
    Data<OfflineRewardManager>().GetOfflineReward();
    // Painted after the gift is taken, so the panels show the new state; `taken` comes last, when
    // nothing more is to be done here.
    RefreshOfflineUIInfo();
    if (taken) taken();
  });
  ShowEffect(UiEffect::AwayTitle, TextLogo);
  ShowEffect(UiEffect::AwayButtonBeam, BtnGetReward);
  Listen(Msg::OfflineReward_Refresh, [this] { RefreshOfflineUIInfo(); });
  RefreshOfflineUIInfo();
}

void Reward_OfflineReward_Item::Entered() {
  ReportStart("offLine", "progress", Data<OfflineRewardManager>().Minutes());
}

void Reward_OfflineReward_Item::RefreshOfflineUIInfo() {
  const auto& away = Data<OfflineRewardManager>();
  const auto* const lang = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // 135 minutes go in as 2 and 15.
  TextOfflineTime->SetText(
      lang->GetFormat("OfflineRewardUI.OfflineTimeTemp", away.Minutes() / 60, away.Minutes() % 60));
  TextCoinNum->SetText(std::to_string(away.OfflineRewardCount()));
  GetRewardPanel->SetActive(away.CanGetReward());
  NoRewardPanel->SetActive(!away.CanGetReward());
}

}  // namespace Proj_Pvlo::UI
