/*
 * Describes the rows of these tables and gathers them in ItemTables, which answers lookups by id,
 * by item and by reward type. The row types share one pattern: members with defaults, a GF_RECORD
 * that lists them, a UniqueID that gives the id and, where columns refer to texts, pictures,
 * scenes or effects, a kRefers that says which. ReadTables fills the members of ItemTables, so
 * lookups find rows only after it has run.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

// Items, products, skins and the player's profile.
namespace Proj_Pvlo {

// kRefers names its columns as strings, so the compiler does not notice when a member is renamed
// and its entry is not. Change the member, GF_RECORD and kRefers together, here and in the other
// rows that have one.
struct GameItemConfig : GameFrame::BaseConfig {
  int id = 0, funType = 0, itemType = 0;
  std::string name, detail, icon;
  int paramInt = 0;
  bool isSave = false;
  double effectHours = 0;
  GF_RECORD(id, funType, itemType, name, detail, icon, paramInt, isSave, effectHours)
  static constexpr Refers kRefers[] = {{"name", Text}, {"detail", Text}, {"icon", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

// GetProductConfigsByItemId compares itemId, which several products may share. A row that leaves
// it at 0 is found under item 0.
struct GameProductConfig : GameFrame::BaseConfig {
  int id = 0, storeType = 0, itemId = 0, itemCount = 0, getType = 0;
  std::string price, name, detail, icon;
  int videoBtnId = 0, buyLimit = 0, buyLimitParam = 0;
  GF_RECORD(id, storeType, itemId, itemCount, getType, price, name, detail, icon, videoBtnId, buyLimit,
            buyLimitParam)
  static constexpr Refers kRefers[] = {{"name", Text}, {"detail", Text}, {"icon", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

// The price is marked as Text in kRefers here, while the price of GameProductConfig carries no
// such mark, so the two are not the same kind of string.
struct ProductChannelConfig : GameFrame::BaseConfig {
  int id = 0, channelId = 0;
  std::string productGameKey;
  int productId = 0;
  std::string price;
  GF_RECORD(id, channelId, productGameKey, productId, price)
  static constexpr Refers kRefers[] = {{"price", Text}};
  int UniqueID() const { return id; }
};

// Rows with the same rewardType form one pool, and weight matters only when that pool is larger
// than the number of rewards wanted. A drawn row still carries both itemCountMin and itemCountMax,
// so settling the amount is left to the caller.
struct GameRewardConfig : GameFrame::BaseConfig {
  int id = 0, rewardType = 0, itemId = 0, itemCountMin = 0, itemCountMax = 0, weight = 0;
  GF_RECORD(id, rewardType, itemId, itemCountMin, itemCountMax, weight)
  int UniqueID() const { return id; }
};

// The icon entry in kRefers says VIP where item and product rows say PublicIcon, so it can't
// simply be copied from them.
struct VIPConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string title, des, icon;
  GF_RECORD(id, title, des, icon)
  static constexpr Refers kRefers[] = {{"title", Text}, {"des", Text}, {"icon", Sprite, "VIP"}};
  int UniqueID() const { return id; }
};

// 1 = on.
struct FunctionOpenConfig : GameFrame::BaseConfig {
  // Starts at 0, so the function counts as off until a table says otherwise.
  int id = 0, Funopen_VIP = 0;
  GF_RECORD(id, Funopen_VIP)
  int UniqueID() const { return id; }
};

// The single effect ids and the list sceneEids carry the same Effect mark in kRefers. A new effect
// column needs that mark as well as its place in GF_RECORD.
struct SkinSceneConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string name, detial, icon, showGIF;
  int skinQualityId = 0;
  std::string scene, sceneAnimaClass;
  int unlockType = 0, unlockParam = 0, toneKeyEid = 0, toneClickEid = 0, toneLineEid = 0, blockHitEid = 0,
      holdLineHitEid = 0;
  // Holds several effects or none, whereas each single Eid member holds one number that is 0 until
  // set.
  std::vector<int> sceneEids;
  double sceneFlowPosZ = 0, musicFlowBPMRate = 0, musicFlowDisposePosZ = 0;
  GF_RECORD(id, name, detial, icon, showGIF, skinQualityId, scene, sceneAnimaClass, unlockType, unlockParam,
            toneKeyEid, toneClickEid, toneLineEid, blockHitEid, holdLineHitEid, sceneEids, sceneFlowPosZ,
            musicFlowBPMRate, musicFlowDisposePosZ)
  static constexpr Refers kRefers[] = {{"name", Text},
                                       {"detial", Text},
                                       {"icon", Sprite, "PublicIcon"},
                                       {"showGIF", Film},
                                       {"scene", Scene},
                                       {"toneKeyEid", Effect},
                                       {"toneClickEid", Effect},
                                       {"toneLineEid", Effect},
                                       {"blockHitEid", Effect},
                                       {"holdLineHitEid", Effect},
                                       {"sceneEids", Effect}};
  int UniqueID() const { return id; }
};

struct SkinQualityConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string name, imgIcon, imgTitle;
  GF_RECORD(id, name, imgIcon, imgTitle)
  static constexpr Refers kRefers[] = {
      {"name", Text}, {"imgIcon", Sprite, "PublicIcon"}, {"imgTitle", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

struct UserLevelConfig : GameFrame::BaseConfig {
  int id = 0, upgradeExp = 0;
  GF_RECORD(id, upgradeExp)
  int UniqueID() const { return id; }
};

struct UserIconConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string UserIcon;
  // False by default, so an icon has to be marked as free expressly.
  bool isFree = false;
  GF_RECORD(id, UserIcon, isFree)
  static constexpr Refers kRefers[] = {{"UserIcon", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

struct UserIconFrameConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string UserIconFrame;
  bool isFree = false;
  GF_RECORD(id, UserIconFrame, isFree)
  static constexpr Refers kRefers[] = {{"UserIconFrame", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

struct UserRecordConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string userTypeName;
  bool isShowUserInfoUI = false;
  int showIndex = 0;
  bool isShowInIconUI = false;
  GF_RECORD(id, userTypeName, isShowUserInfoUI, showIndex, isShowInIconUI)
  static constexpr Refers kRefers[] = {{"userTypeName", Text}};
  int UniqueID() const { return id; }
};

// The tables of what a player can own.
struct ItemTables {
  // Keep the result as a reference: a plain auto would copy the tables, and pointers found through
  // the copy would end with it.
  static ItemTables& Instance();

  Table<GameItemConfig> dicGameItem;
  Table<GameProductConfig> dicGameProduct;
  Table<ProductChannelConfig> dicProductChannel;
  // Keyed by the id of the row and not by rewardType, so finding a pool means going through the
  // whole table.
  Table<GameRewardConfig> dicGameReward;
  Table<VIPConfig> dicVIP;
  // A single record instead of a table: it is read straight into this member and used without a
  // lookup by id.
  FunctionOpenConfig functionOpenConfig;
  Table<SkinSceneConfig> dicSkinScene;
  Table<SkinQualityConfig> dicSkinQuality;
  Table<UserLevelConfig> dicUserLevel;
  Table<UserIconConfig> dicUserIcon;
  Table<UserIconFrameConfig> dicUserIconFrame;
  Table<UserRecordConfig> dicUserRecord;

  const GameItemConfig* GetItemConfigById(int id) const;  // none is logged
  // The pointers lead into dicGameProduct, so don't keep them past a change of that table. No
  // match gives an empty list and, unlike a missing item, no log entry.
  std::vector<const GameProductConfig*> GetProductConfigsByItemId(int itemId) const;
  // Returns copies, which stay usable after the table changes.
  std::vector<GameRewardConfig> GetRewardConfigsByRewardTypeId(int rewardTypeId, int RandomCount) const;
};

}  // namespace Proj_Pvlo
