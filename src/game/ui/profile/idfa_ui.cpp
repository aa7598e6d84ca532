/*
 * Offers the reward through the state that IDFAHelper reports: the button to agree, the button to
 * collect, or the tip that it was collected. While the state is still NoOpenIDFA, a routine looks
 * again every second and collects by itself once the state turns to NoReceiveAward. A tap and the
 * routine thus both end in ReceiveAward, which checks the state again before it pays.
 */
#include "game/ui/profile/idfa_ui.h"

#include <string>
#include <utility>

#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/item_base.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo::UI {

using KRMSDK::IDFA::IDFAHelper;
using KRMSDK::IDFA::IDFAState;

namespace {

constexpr int kGold = 100;

}  // namespace

void IDFAUI::Awake() {
  IDFAHelper::ClickIDFAEnterBtn();
  textReward->SetText(std::to_string(kGold));
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnOpenIDFA, [] { IDFAHelper::ClickOpenIDFABtn(); });
  OnTap(btnReceiveAward, [this] { ReceiveAward(); });
  const IDFAState state = IDFAHelper::GetIDFAState();
  ShowState(state);
  if (state == IDFAState::NoOpenIDFA) engine::StartRoutine(this, FollowDecision(this));
}

void IDFAUI::ShowState(IDFAState state) {
  btnOpenIDFA.Object()->SetActive(state == IDFAState::NoOpenIDFA);
  btnReceiveAward.Object()->SetActive(state == IDFAState::NoReceiveAward);
  objReceiveTips->SetActive(state == IDFAState::ReceiveAward);
}

engine::Routine IDFAUI::FollowDecision(IDFAUI* self) {
  while (IDFAHelper::GetIDFAState() == IDFAState::NoOpenIDFA) co_await engine::Seconds(1);
  if (IDFAHelper::GetIDFAState() == IDFAState::NoReceiveAward) self->ReceiveAward();
}

void IDFAUI::ReceiveAward() {
  if (IDFAHelper::GetIDFAState() != IDFAState::NoReceiveAward) return;
  // The gold and the note of it are saved as one; the device's own note may get lost in a crash.
  auto& user = Data<UserInfo::UserInfoManager>().userInfoData;
  // std::exchange sets the flag and returns its former value, so the 100 gold are added only if it
  // was still false. With the flag already set, the gold is skipped but the helper is still told.
  if (!std::exchange(user.isIDFAPaid, true)) FactoryBase(ItemLookup::ItemId_Gold()).Produce()->AddItem(kGold);
  IDFAHelper::ReceiveIDFAAward();
  ShowState(IDFAState::ReceiveAward);
  Msg::UserInfo_RefreshUserInfo.Send();
}

}  // namespace Proj_Pvlo::UI
