/*
 * Shows the price of the default subscription offer, and either opens the subscription screen or
 * just closes.
 */
#include "game/ui/subscribe/subscribe_tip_ui.h"

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"

namespace Proj_Pvlo::UI {

void SubscribeTipUI::Awake() {
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnForgive, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnUse, [this] {
    Screens::Open("Subscribe_AdvanceVerUI");
    CloseSelf();
  });
  // The same product that Subscribe_AdvanceVerUI selects when no subscription runs, so the price
  // told here belongs to the offer preselected there.
  const GameProductConfig& offer =
      ItemTables::Instance().dicGameProduct.At(ItemConst::Subscribe_AdvanceVerFree_Id());
  textPrice->SetText(GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
      "Subscribe_AdvanceVer.WeekTip", IapControl::I().LocalPrice(offer.price)));
}

}  // namespace Proj_Pvlo::UI
