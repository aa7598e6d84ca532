/*
 * Turns an item id into an object that can grant itself. FactoryBase looks up the row once in its
 * constructor, and Produce asks ItemRegistry for the class by funType and itemType. AddItem then
 * passes what GetItemInfo lists to PlayerControl, so a class that overrides only GetItemInfo
 * changes the grant as well.
 */
#include "game/progress/items/item_base.h"

#include <iterator>
#include <string>

#include "framework/core/text/clog.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/received_rewards.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;

// By funType. The last two don't tell.
constexpr const char* kUnknownType[] = {"没有货币类型 类型id: ",
                                        "错误的关卡商品类型 类型id: ",
                                        "错误的系统道具类型 类型id: ",
                                        "错误的订阅道具类型 类型id: ",
                                        nullptr,
                                        nullptr};

}  // namespace

std::vector<GameRewardData> ItemBase::GetItemInfo(int count) {
  return {{ItemConfig.id, count}};
}

void ItemBase::AddItem(int count) {
  Player::PlayerControl::I().SettleRewards(GetItemInfo(count));
}

void ItemBase::AddReward(int count, const ActivityRewardReport& video) {
  // Set before AddItem and emptied after it, so that the report goes with this grant and not with
  // a later one.
  ReceivedRewards::ActivityRewardReportData = video;
  AddItem(count);
  ReceivedRewards::ActivityRewardReportData = {};  // some things are announced in their own way
}

FactoryBase::FactoryBase(int itemId) : config_(ItemTables::Instance().dicGameItem.Find(itemId)) {
  if (!config_) CLog::Error("无法创建当前道具的id :" + std::to_string(itemId));
}

std::shared_ptr<ItemBase> FactoryBase::Produce(int param) const {
  // The constructor has already logged the missing row.
  if (!config_) return nullptr;
  const int funType = config_->funType, itemType = config_->itemType;
  if (auto item = ItemRegistry::Make({funType, itemType}, *config_, param)) return item;
  // The range is tested before the array is read. A null entry, for funType 4 or 5, ends without a
  // line in the log.
  if (funType < 0 || funType >= static_cast<int>(std::size(kUnknownType)))
    CLog::Error("获取道具类型错误, 错误类型: " + std::to_string(funType));
  else if (kUnknownType[funType])
    CLog::Error(kUnknownType[funType] + std::to_string(itemType));
  return nullptr;
}

}  // namespace Proj_Pvlo
