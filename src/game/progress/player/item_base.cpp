/*
 * Makes item objects from table rows and supplies their default behaviour. FactoryBase finds the
 * row by id, and Produce picks a maker by funType and then itemType, giving null when either
 * fails. By default AddItem settles whatever the virtual GetItemInfo lists, so a class can change
 * the contents without replacing AddItem.
 */
#include "game/progress/player/item_base.h"

#include "framework/core/text/clog.h"
#include "game/config/tables/config_mgr.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;

// Lets plain function pointers stand for classes; each Item needs a constructor taking the row and
// param.
template <class Item>
std::shared_ptr<ItemBase> Make(const GameItemConfig& config, int param) {
  return std::make_shared<Item>(config, param);
}
using Maker = std::shared_ptr<ItemBase> (*)(const GameItemConfig& config, int param);

// The items of one funType, by itemType.
struct Kind {
  // Begins the error line for an itemType without a maker; an empty text keeps Produce silent.
  const char* unknownType;
  std::vector<Maker> makers;
};

// Positions are the keys: funType indexes `kinds`, itemType indexes `makers`. FunType 5 with
// itemType 2 makes a UserItem_Music, so inserting or reordering entries would change what existing
// rows produce.
const Kind* FindKind(int funType) {
  static const std::vector<Kind> kinds = {
      {"没有货币类型 类型id: ",
       {Make<ItemBase>, Make<ItemBase>, Make<ItemBase>, Make<ItemBase>, Make<ItemBase>}},
      {"错误的关卡商品类型 类型id: ",
       {Make<LevelItem>, Make<LevelItem>, Make<LevelItem>, Make<LevelItem>, Make<LevelItem>}},
      {"错误的系统道具类型 类型id: ", {Make<SystemItem_VIP>}},
      {"错误的订阅道具类型 类型id: ", {}},
      {"", {Make<PackageItem_AutoOpen>}},
      {"",
       {Make<UserItem_UserIcon>, Make<UserItem_UserIconFrame>, Make<UserItem_Music>,
        Make<UserItem_SkinScene>}},
  };
  return funType >= 0 && funType < static_cast<int>(kinds.size()) ? &kinds[funType] : nullptr;
}

}  // namespace

std::vector<GameRewardData> ItemBase::GetItemInfo(int count) {
  return {{ItemConfig.id, count}};
}

void ItemBase::AddItem(int count) {
  Player::PlayerControl::I().SettleRewards(GetItemInfo(count));
}

FactoryBase::FactoryBase(int itemId) : config_(ConfigMgr::Instance().dicGameItem.Find(itemId)) {
  // The factory stays usable after this; its Produce just returns null.
  if (!config_) CLog::Error("无法创建当前道具的id :" + std::to_string(itemId));
}

std::shared_ptr<ItemBase> FactoryBase::Produce(int param) const {
  if (!config_) return nullptr;
  const Kind* const kind = FindKind(config_->funType);
  if (!kind) {
    CLog::Error("获取道具类型错误, 错误类型: " + std::to_string(config_->funType));
    return nullptr;
  }
  const int type = config_->itemType;
  // The meaning of param is up to the class; LevelItem takes it as its number of uses.
  if (type >= 0 && type < static_cast<int>(kind->makers.size())) return kind->makers[type](*config_, param);
  if (*kind->unknownType) CLog::Error(kind->unknownType + std::to_string(type));
  return nullptr;
}

}  // namespace Proj_Pvlo
