/*
 * Builds its tabs from the product table and lays out two pages of its own, for privileges and for
 * VIP time, beside the common product list. ShowPage switches these two areas on and off at each
 * change of page. InitVIP fills the VIP page once; after that VIP_Refresh rewrites its state when
 * the VIP or the language message comes.
 */
#include "game/ui/store/store_ver1_3_ui.h"

#include <algorithm>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/vip_manager.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/time_left.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/store/vip_ui.h"

namespace Proj_Pvlo::UI {

namespace {

const char* NameOf(StoreType type) {
  // Indexed by the value of the enum, so the names must stand in its order; a value outside 0 to 5
  // would read beyond the array.
  constexpr const char* kNames[] = {"GoldStore",      "StoneStore",  "PrivilegeStore",
                                    "LevelItemStore", "EnergyStore", "VIPStore"};
  return kNames[static_cast<int>(type)];
}

void ShowOffer(const GameFrame::PartBase& button, const char* textKey, int productId) {
  const GameProductConfig& product = ItemTables::Instance().dicGameProduct.At(productId);
  button.Object()->GetBelow<engine::Text>(true)->SetText(
      GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
          textKey, IapControl::I().LocalPrice(product.price)));
}

}  // namespace

Store_Ver1_3_UI::Store_Ver1_3_UI()
    : StoreScreen({engine::Color::Hex("879FE3"), engine::Color::Hex("FFFFFF")}) {}

void Store_Ver1_3_UI::Awake() {
  Keep(UIControl::I().HoldTopUserInfoUI(true));
  // Before the base's Awake, which shows the first page: that may be the VIP one, and it is then
  // already filled.
  InitVIP();
  StoreScreen::Awake();
}

std::vector<StoreType> Store_Ver1_3_UI::Tabs() const {
  std::vector<StoreType> types;
  for (const auto& [id, product] : ItemTables::Instance().dicGameProduct) {
    const auto type = static_cast<StoreType>(product.storeType);
    // Each type gets one tab, in the order of its first product: gold, stone, gold, VIP gives
    // gold, stone, VIP.
    if (type != StoreType::LevelItemStore && std::find(types.begin(), types.end(), type) == types.end())
      types.push_back(type);
  }
  return types;
}

void Store_Ver1_3_UI::ShowPage(StoreType type) {
  const bool isVIP = type == StoreType::VIPStore, isPrivilege = type == StoreType::PrivilegeStore;
  ActivityPage::ReportStart(NameOf(type));
  objVIP->SetActive(isVIP);
  objPrivilegeList->SetActive(isPrivilege);
  // Privileges go into their own list with their own pattern. The VIP type takes the other way,
  // where it has no products, so the items of the page before are only cleared.
  if (isPrivilege)
    RefreshStoreProduct(type, privilegePattern_, objPrivilegeList.Get());
  else
    StoreScreen::ShowPage(type);
}

void Store_Ver1_3_UI::InitVIP() {
  for (const auto& [id, benefit] : ItemTables::Instance().dicVIP)
    MakeItem<VIPInfoItem>(benefitPattern_.Get(), objVIPInfoList.Get())->SetData(id);
  OnTap(btnVIP_1Day, [] { Screens::Open("VIPTipUI", {ItemLookup::ProductId_VIP_1Day}); });
  OnTap(btnVIP_30Day, [] { Screens::Open("VIPTipUI", {ItemLookup::ProductId_VIP_30Day}); });
  OnTap(imgVIPTip, [] { Screens::Open("VIPINfoUI"); });
  Listen(Msg::VIP_Refresh, [this] { VIP_Refresh(); });
  // Times and prices are put in as finished strings, so a new language needs them formatted again.
  Listen(GameFrame::Msg::LanguageSwitched, [this] { VIP_Refresh(); });
  VIP_Refresh();
}

void Store_Ver1_3_UI::VIP_Refresh() {
  const auto& vip = Data<VIPManager>();
  objVIPLight->SetActive(vip.GetVIPUsed());
  GameFrame::UIExtension::SetSprite(imgVIPIcon.Get(), vip.GetVIPUsed() ? "icon1" : "icon2", "VIP");
  if (vip.GetVIPUsed())
    textLastVIPTime->SetText(TimeLeft(vip.VIPTime()));
  else
    textLastVIPTime->SetKey("VIP.cancel");
  ShowOffer(btnVIP_1Day, "VIP.buy.day", ItemLookup::ProductId_VIP_1Day);
  ShowOffer(btnVIP_30Day, "VIP.buy.month", ItemLookup::ProductId_VIP_30Day);
}

}  // namespace Proj_Pvlo::UI
