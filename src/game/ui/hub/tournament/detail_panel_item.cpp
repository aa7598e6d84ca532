/*
 * Fills the panel with one of two explanations and sorts its taps: the cross hides the panel, a
 * tap beside it is left to onClick.
 */
#include "game/ui/hub/tournament/detail_panel_item.h"

#include <string>

#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo::UI {

void DetailPanelItem::Awake() {
  OnTap(gameObject(), AudioDefine::none, [this] { self_Click(); });
  OnTap(btnClose, AudioDefine::close, [this] { CloseWindow(); });
}

void DetailPanelItem::SetData(DetailType detail) {
  // The name becomes the middle of both keys, as in TopTourWindow.RankingDetail.title.
  const std::string name = detail == DetailType::RankingDetail ? "RankingDetail" : "ChallengeDetail";
  Title->SetKey("TopTourWindow." + name + ".title");
  Content->SetKey("TopTourWindow." + name + ".content");
}

void DetailPanelItem::self_Click() {
  if (onClick) onClick(*this);
}

}  // namespace Proj_Pvlo::UI
