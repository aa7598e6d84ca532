#include "game/progress/items/iap_control.h"

#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"

namespace Proj_Pvlo {

using GameFrame::CLog;

void IapControl::BuyProduct(const std::string& gameKey) {
  CLog::Log("购买产品 GameKey: " + gameKey);
  Screens::Tell("Tip.Later");
}

void IapControl::RequestRestore() {
  Screens::Tell("Tip.Later");
}

void IapControl::CheckAllSubscribeProduct() {}

const ProductChannelConfig* IapControl::GetProductChannel(const std::string& gameKey) const {
  const int platform = static_cast<int>(GameFrame::AppSetting::EPlatformType);
  for (const auto& [id, row] : ItemTables::Instance().dicProductChannel)
    if (row.productGameKey == gameKey && row.channelId == platform) return &row;
  CLog::Error(
      GameFrame::Utility::Text::Format("未能匹配到渠道[ {0} ] 的产品Gamekey: {1}", platform, gameKey));
  return nullptr;
}

std::string IapControl::LocalPrice(const std::string& gameKey) const {
  const ProductChannelConfig* const row = GetProductChannel(gameKey);
  return row ? GameFrame::Lang{row->price}.Value() : "";
}

const GameProductConfig* IapControl::GetProductConfigByBackProductId(const std::string& productId) const {
  CLog::Log("根据返回的商品id无法得到对应的商品参数 内购商品id: " + productId);
  return nullptr;
}

}  // namespace Proj_Pvlo
