/*
 * Turns the saved lists of songs, levels and items into maps by id that follow the tables, and
 * back again. Install builds the maps and gives new items their starting counts; Collect writes
 * back the entries worth keeping. In between, the methods here read and change the maps, not the
 * lists in the record. Hold times also run down here, while the song queries join the maps with
 * the music tables.
 */
#include "game/progress/player/player_manager.h"

#include <algorithm>

#include "framework/core/text/random_helper.h"
#include "framework/core/text/text.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo::Player {

namespace {

using Level::MusicTag;

// What a new player has of an item.
PlayerItemData FirstItem(const GameItemConfig& item) {
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  PlayerItemData data;
  // Collect leaves such items out of the record, so they begin at zero.
  if (!item.isSave) return data;
  if (item.id == ItemLookup::ItemId_Gold()) data.itemCount = setting.Player_Base_GoldCount;
  if (item.id == ItemLookup::ItemId_Stone()) data.itemCount = setting.Player_Base_StoneCount;
  // Energy starts full at the base limit, without the extra room that ItemId_EnergyUp adds.
  if (item.id == ItemLookup::ItemId_Energy()) data.itemCount = setting.Energy_Max;
  return data;
}

}  // namespace

void PlayerManager::Install() {
  playerMusicDatas =
      MatchRows(userData.playerMusicDatas, &PlayerMusicData::musicId, MusicTables::Instance().dicMusic,
                [](const MusicConfig&) { return PlayerMusicData(); });
  playerLevelDatas =
      MatchRows(userData.playerLevelDatas, &PlayerLevelData::LevelId, MusicTables::Instance().dicLevel,
                [](const LevelConfig&) { return PlayerLevelData(); });
  playerItemDatas = MatchRows(userData.playerItemDatas, &PlayerItemData::itemId,
                              ItemTables::Instance().dicGameItem, FirstItem);
  // Comes after the maps are built, because PassSeconds walks the items.
  CountTime([this](int seconds) { PassSeconds(seconds); });
}

void PlayerItemData::EndHold() {
  // The mark is set before the message, so listeners see the hold as over. As it lies below 1,
  // PassSeconds skips the item from then on and the message isn't repeated.
  holdTime = kHoldOver;
  Msg::Item_HoldOver.Send(itemId);
}

void PlayerManager::PassSeconds(int seconds) {
  for (auto& [id, item] : playerItemDatas) {
    // Passes over both 0, an item without a hold, and kHoldOver.
    if (item.holdTime < 1) continue;
    // Stopping at 0 matters because the next line tests for exactly 0: with 5 seconds left and 8
    // passed, the result is 0 and not -3.
    item.holdTime = std::max(item.holdTime - seconds, 0);
    // Listeners of the message run in the middle of this loop, so they must not rebuild the item
    // map.
    if (item.holdTime == 0) item.EndHold();
  }
}

void PlayerManager::Collect() {
  // A song with no flag set equals the default entry that Install makes, so nothing is lost by
  // leaving it out. The same goes for levels without a score.
  userData.playerMusicDatas = ListRows(playerMusicDatas, [](const PlayerMusicData& music) {
    return music.isUnLock || music.isCollection || music.isNew;
  });
  userData.playerLevelDatas =
      ListRows(playerLevelDatas, [](const PlayerLevelData& level) { return level.BestScore != 0; });
  // Chosen by the table and not by the count. Gold spent down to 0 must still be written, or the
  // next Install would take the item for a new one and give Player_Base_GoldCount again.
  userData.playerItemDatas = ListRows(playerItemDatas, [](const PlayerItemData& item) {
    const GameItemConfig* const row = ItemTables::Instance().dicGameItem.Find(item.itemId);
    return row && row->isSave;
  });
}

int PlayerManager::ItemCount(int itemId) const {
  const PlayerItemData* const item = playerItemDatas.Find(itemId);
  return item ? item->itemCount : 0;
}
int PlayerManager::PlayerGold() const {
  return ItemCount(ItemLookup::ItemId_Gold());
}
int PlayerManager::PlayerStone() const {
  return ItemCount(ItemLookup::ItemId_Stone());
}
int PlayerManager::PlayerEnergy() const {
  return ItemCount(ItemLookup::ItemId_Energy());
}
int PlayerManager::PlayerEnergyUp() const {
  return ItemCount(ItemLookup::ItemId_EnergyUp());
}
std::string PlayerManager::ShowPlayerEnergyText() const {
  // The limit shown includes the extra energy: 12 in hand, an Energy_Max of 30 and 5 extra give
  // "12/35".
  return GameFrame::Utility::Text::Format(
      "{0}/{1}", PlayerEnergy(), SystemTables::Instance().settingConfig.Energy_Max + PlayerEnergyUp());
}

void PlayerManager::CollectMusic(int musicId) {
  // Changes the map only; the caller has to see to saving.
  if (PlayerMusicData* const music = playerMusicDatas.Find(musicId))
    music->isCollection = !music->isCollection;
}

bool PlayerManager::GetMusicCollection(int musicId) const {
  const PlayerMusicData* const music = playerMusicDatas.Find(musicId);
  return music && music->isCollection;
}

bool PlayerManager::IsNewMuiscUnlocked() const {
  return std::any_of(playerMusicDatas.begin(), playerMusicDatas.end(),
                     [](const auto& entry) { return entry.second.isNew; });
}

bool PlayerManager::IsNewMuiscUnlocked(int musicId) const {
  const PlayerMusicData* const music = playerMusicDatas.Find(musicId);
  return music && music->isNew;
}

void PlayerManager::CheckedNewUnlockMusic() {
  for (auto& [id, music] : playerMusicDatas) music.isNew = false;
}

int PlayerManager::GetMusicUnlockCount() const {
  // Counts what can be played now, free songs and those of a VIP or subscription included, so the
  // number can fall again.
  return static_cast<int>(GetMusicConfigsByMusicTag(static_cast<int>(MusicTag::Mine)).size());
}

std::vector<PlayerLevelData> PlayerManager::GetMusicLevelUserDatas(int musicId) const {
  std::vector<PlayerLevelData> levels;
  // Unfinished levels are returned too, with a score of 0. The results are copies, so changing
  // them doesn't touch the account.
  for (const auto& [id, level] : playerLevelDatas) {
    const LevelConfig& row = MusicTables::Instance().dicLevel.At(id);
    if (row.levelMusicId == musicId && !GameDefine::IsFunctionLevel(row)) levels.push_back(level);
  }
  return levels;
}

int PlayerManager::FinishedLevelCount() const {
  return static_cast<int>(std::count_if(playerLevelDatas.begin(), playerLevelDatas.end(),
                                        [](const auto& entry) { return entry.second.BestScore > 0; }));
}

int PlayerManager::StarCount() const {
  int stars = 0;
  for (const auto& [id, level] : playerLevelDatas)
    if (level.BestScore > 0) stars += Level::LevelConst::GetSettleSCount(level.SettleScoreId);
  return stars;
}

std::vector<const MusicConfig*> PlayerManager::GetMusicConfigsByMusicTag(int tag) const {
  const auto belongs = [&](const MusicConfig& music) {
    switch (static_cast<MusicTag>(tag)) {
      case MusicTag::All:
        return true;
      case MusicTag::Mine:
        return PlayerConst::CheckMusicCanPlay(music);
      case MusicTag::Collection:
        return GetMusicCollection(music.id);
      case MusicTag::FreeTime:
        return Data<Level::LevelManager>().CheckMusicIsNowFree(music.id);
      default:
        // Tags of the tables begin at 10. A lower number without a case above matches no song,
        // even if a song lists it.
        return tag >= 10 &&
               std::find(music.musicTags.begin(), music.musicTags.end(), tag) != music.musicTags.end();
    }
  };
  std::vector<const MusicConfig*> songs;
  // Function songs are left out of each tag, All included. The pointers lead into the music table
  // and hold only as long as its rows do.
  for (const auto& [id, music] : MusicTables::Instance().dicMusic)
    if (!GameDefine::IsFunctionMusic(music) && belongs(music)) songs.push_back(&music);
  return songs;
}

std::vector<const MusicConfig*> PlayerManager::GetRecommendMusic(int count, int filterMusicId) const {
  auto pool = GetMusicConfigsByMusicTag(static_cast<int>(MusicTag::All));
  const MusicConfig* const filtered = MusicTables::Instance().dicMusic.Find(filterMusicId);
  // An unknown filter id gives a null pointer here, which matches nothing in the pool.
  std::erase(pool, filtered);
  std::vector<const MusicConfig*> songs;
  while (static_cast<int>(songs.size()) < count) {
    // Each pick leaves the pool before the next one, until a single song remains and repeats. From
    // {A, B, C} and a count of 5, one outcome is B, A, C, C, C.
    if (pool.size() > 1 && !songs.empty()) std::erase(pool, songs.back());
    // The filtered song itself is used only when there is no other. Without it too, the list comes
    // back shorter than asked, which here means empty.
    if (!pool.empty())
      songs.push_back(GameFrame::RandomHelper::Random(pool));
    else if (filtered)
      songs.push_back(filtered);
    else
      break;
  }
  return songs;
}

}  // namespace Proj_Pvlo::Player
