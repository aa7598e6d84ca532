#pragma once

#include <functional>
#include <vector>

#include "game/config/tables/level_item_base.h"
#include "game/progress/items/item_base.h"

// Items that are more than a number. Currencies are plain ItemBase.
namespace Proj_Pvlo {

// Makes them known to the factory.
void RegisterItemKinds();

// Helps during one level. Made for a product: its uses are what was bought.
class LevelItem : public ItemBase, public LevelItemBase {
 public:
  LevelItem(const GameItemConfig& config, int param) : ItemBase(config, param), useCount_(param) {}

  Proj_Pvlo::LevelItemType LevelItemType() const override {
    return static_cast<Proj_Pvlo::LevelItemType>(ItemConfig.itemType);
  }
  int ItemUseCount() const override { return useCount_; }
  bool TriggerLevelItem() override;
  void RebackLevelItem() override;

  // Whether the level that is being prepared can do with this product. Who judges levels fills it in; without
  // a level nothing can.
  static inline std::function<bool(int productId)> isWanted;

  // What was paid for it.
  ItemGetType currency = ItemGetType::Ad_Count;
  int price = 0;

 private:
  int useCount_;
};

class SystemItem_VIP : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
};

// Something paid for as long as it lasts; the store knows how long.
class SubscribeItemBase : public ItemBase {
 public:
  using ItemBase::ItemBase;
  // So many seconds are left, none when it has ended.
  virtual void SetSubscribeResult(int holdTime) = 0;
  // It has run out.
  virtual void Disabled() = 0;
};

// Opens all songs and keeps adverts away.
class SubscribeItem_AdvanceVer : public SubscribeItemBase {
 public:
  using SubscribeItemBase::SubscribeItemBase;
  void AddItem(int count) override;
  void SetSubscribeResult(int holdTime) override;
  void Disabled() override;
};

// Opens at once into other items.
class PackageItem_AutoOpen : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
  std::vector<GameRewardData> GetItemInfo(int count) override;
};

// Things of which nobody needs two: who has one already gets something else.
class UserItem_UserIcon : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
};
class UserItem_UserIconFrame : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
};
class UserItem_Music : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
};
class UserItem_SkinScene : public ItemBase {
 public:
  using ItemBase::ItemBase;
  void AddItem(int count) override;
};

}  // namespace Proj_Pvlo
