/*
 * Runs the chain of tour stops and decides which song each one has or announces. WorldTourDatas
 * holds the songs that stops really have, with 0 for none; WorldTourShowDatas is derived from it
 * and has to be refreshed after each change. Whether a stop is won is not stored but read from the
 * scores of its song. Winning a stop makes the next one due a song through selectWorldTourId, and
 * the player's choice, or a song unlocked elsewhere, fills it.
 */
#include "game/progress/tour/world_tour_manager.h"

#include <algorithm>
#include <iterator>
#include <set>

#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/world_tour_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::Utility::Text;
using Player::PlayerConst;
using Player::PlayerControl;
using Player::PlayerManager;

constexpr GameFrame::LogColor kRed{1, 0, 0};
constexpr const char* kNoSongLeft = "巡演的第 {0} 条配置 无法分配显示曲目数据 将重复的曲目分配给该巡演场次";

const std::vector<int>& OptionsOf(int worldTourId) {
  return WorldTourTables::Instance().dicWorldTour.At(worldTourId).musicId;
}

bool CanPlay(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  return music && PlayerConst::CheckMusicCanPlay(*music);
}

// Not the opposite of CanPlay: for a song that is missing from the music table both are false, so
// it is neither offered nor played.
bool IsLocked(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  return music && !PlayerConst::CheckMusicCanPlay(*music);
}

// Not only lent for some time.
bool IsOwned(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  const auto* const own = Data<PlayerManager>().playerMusicDatas.Find(musicId);
  return music && own && (own->isUnLock || music->lockParams.size() < 2);
}

// A score above 0 at any one level of the song is enough, wherever it was reached.
bool IsWon(int musicId) {
  const auto levels = Data<PlayerManager>().GetMusicLevelUserDatas(musicId);
  return std::any_of(levels.begin(), levels.end(),
                     [](const Player::PlayerLevelData& level) { return level.BestScore > 0; });
}

// Keeps the order of the options and drops repeats, so the number of entries tells how many
// different songs there are to choose from.
std::vector<int> LockedOptions(int worldTourId) {
  std::vector<int> locked;
  for (const int song : OptionsOf(worldTourId))
    if (IsLocked(song) && std::find(locked.begin(), locked.end(), song) == locked.end())
      locked.push_back(song);
  return locked;
}

}  // namespace

void PlayFun_WorldTourManager::OnInit() {
  RecordManager::OnInit();
  unlocked_ = Msg::MusicUnlocked.Listen([this](int musicId) { UnlockWorldTourMuisc(musicId); });
}

void PlayFun_WorldTourManager::Install() {
  WorldTourDatas = MatchRows(userData.worldTourDatas, &WorldTourData::worldTourId,
                             WorldTourTables::Instance().dicWorldTour,
                             [](const WorldTourConfig&) { return WorldTourData(); });
}

// The methods here change only the map, so the list in the record is out of date until it is
// rebuilt from the map.
void PlayFun_WorldTourManager::Collect() {
  userData.worldTourDatas = ListRows(WorldTourDatas);
}

void PlayFun_WorldTourManager::InitWorldTourUserData() {
  // With 0 the stop counts as having no song and can be filled again, by the loop below or by a
  // choice.
  for (auto& [id, stop] : WorldTourDatas)
    if (!MusicTables::Instance().dicMusic.ContainsKey(stop.musicId)) stop.musicId = 0;  // left the game
  // Only the first option is looked at, as UnlockWorldTourMuisc fills a stop only with its first
  // option.
  for (const auto& [id, row] : WorldTourTables::Instance().dicWorldTour)
    if (!row.musicId.empty() && IsOwned(row.musicId.front())) UnlockWorldTourMuisc(row.musicId.front());
  // Needed even if no song was filled in above, since UnlockWorldTourMuisc may return before it
  // refreshes.
  RefreshWorldTourShowDatas();
}

// Which place among the options the player has chosen most often. The first stop was not chosen, and the
// first stops tell enough.
size_t PlayFun_WorldTourManager::PreferredOption() const {
  std::vector<int> chosen;
  int counted = 0;
  for (const auto& [id, stop] : WorldTourDatas) {
    const auto& options = OptionsOf(id);
    chosen.resize(std::max(chosen.size(), options.size()));
    if (stop.musicId == 0) continue;
    // With 30 stops of 3 options each the limit is 10, so the walk ends at the first stop with a
    // song after 11 have been counted.
    if (counted > static_cast<int>(WorldTourDatas.Count() / options.size())) break;
    const auto song = std::find(options.begin(), options.end(), stop.musicId);
    if (song == options.end()) continue;
    ++counted;
    // The first stop adds to counted but not to the choices.
    if (id != WorldTourDatas.begin()->first) ++chosen[song - options.begin()];
  }
  // On a tie the earlier place wins, and with no choices at all the result is 0.
  return std::max_element(chosen.begin(), chosen.end()) - chosen.begin();
}

// Goes through the stops in order and gives each its own song or, failing that, a locked option
// that no earlier stop shows. If there is none, a song is repeated, so that the stop still has
// something to announce.
void PlayFun_WorldTourManager::RefreshWorldTourShowDatas() {
  WorldTourShowDatas.Clear();
  const size_t preferred = PreferredOption();
  std::set<int> shown;
  for (const auto& [id, stop] : WorldTourDatas) {
    // A reference into the map, so what is assigned to song further down is stored as the song of
    // this stop.
    int& song = WorldTourShowDatas[id] = stop.musicId;
    if (song == 0) {
      std::vector<int> options = OptionsOf(id);
      // The preferred option is put in front and also stays in its old place. That does no harm,
      // as the search takes the first one that fits.
      if (preferred < options.size()) options.insert(options.begin(), options[preferred]);
      const auto locked = std::find_if(options.begin(), options.end(), [&](int option) {
        return !shown.contains(option) && IsLocked(option);
      });
      if (locked != options.end()) song = *locked;
    }
    if (song != 0) {
      shown.insert(song);
      continue;
    }
    CLog::LogByColor(kRed, Text::Format(kNoSongLeft, id));
    const auto& options = OptionsOf(id);
    // A repeated song that can be played is taken before one that cannot.
    const auto open = std::find_if(options.begin(), options.end(), CanPlay);
    song = open != options.end() ? *open : options.front();
  }
}

int PlayFun_WorldTourManager::GetWorldTourCurrentId() const {
  for (const auto& [id, stop] : WorldTourDatas)
    if (!CheckWorldTourOver(id)) return id;
  // With every stop won this is the last one; with no stops at all it is 0.
  return WorldTourDatas.empty() ? 0 : std::prev(WorldTourDatas.end())->first;
}

std::vector<WorldTourData> PlayFun_WorldTourManager::GetWorldTourShowConfigs(int maxStepCount) const {
  const int current = GetWorldTourCurrentId();
  std::vector<WorldTourData> stops;
  // With current 10 and maxStepCount 3 these are the ids 8 to 13.
  for (const auto& [id, stop] : WorldTourDatas)
    if (id > current - maxStepCount && id <= current + maxStepCount) stops.push_back(stop);
  return stops;
}

std::vector<WorldTourData> PlayFun_WorldTourManager::GetWorldTourShowConfigs() const {
  return GetWorldTourShowConfigs(SystemTables::Instance().settingConfig.WorldTour_MaxStepCount);
}

int PlayFun_WorldTourManager::GetWorldTourShowMusicId(int worldTourId) const {
  const int* const song = WorldTourShowDatas.Find(worldTourId);
  return song ? *song : 0;
}

// Stops that have the song come before those that only announce it, because a repeated song can be
// shown at several stops.
int PlayFun_WorldTourManager::StopOf(int musicId) const {
  for (const auto& [id, stop] : WorldTourDatas)
    if (stop.musicId == musicId) return id;
  for (const auto& [id, song] : WorldTourShowDatas)
    if (song == musicId) return id;
  return 0;
}

bool PlayFun_WorldTourManager::CheckWorldTourOver(int worldTourId) const {
  const WorldTourData* const stop = WorldTourDatas.Find(worldTourId);
  return stop && stop->musicId != 0 && IsWon(stop->musicId);
}

int PlayFun_WorldTourManager::GetWorldTourSettleCount() const {
  std::set<int> won;
  // The set counts a song once even if several won stops have it.
  for (const auto& [id, stop] : WorldTourDatas)
    if (CheckWorldTourOver(id) && CanPlay(stop.musicId)) won.insert(stop.musicId);
  return static_cast<int>(won.size());
}

// The song is entered at the stop before it is unlocked. If the unlocking sends MusicUnlocked,
// UnlockWorldTourMuisc then finds the song in place and does not give it to another stop.
void PlayFun_WorldTourManager::KeepSong(WorldTourData& stop, int musicId) {
  if (userData.selectWorldTourId == stop.worldTourId) userData.selectWorldTourId = 0;
  stop.musicId = musicId;
  RefreshWorldTourShowDatas();
  if (!IsOwned(musicId)) PlayerControl::I().UnlockMusicInCache(musicId);
}

void PlayFun_WorldTourManager::WinStop(int worldTourId) {
  WorldTourData* const stop = WorldTourDatas.Find(worldTourId);
  if (!stop) return;
  KeepSong(*stop, GetWorldTourShowMusicId(worldTourId));
  // After the last stop there is no such id, and the call returns without doing anything.
  UnlockWorldTourMusic(worldTourId + 1);
}

void PlayFun_WorldTourManager::UnlockWorldTourMusic(int settleWorldTourId) {
  WorldTourData* const stop = WorldTourDatas.Find(settleWorldTourId);
  if (!stop || stop->musicId != 0) return;
  userData.selectWorldTourId = settleWorldTourId;
  // Nothing is left to choose when no option is locked, so the stop takes its first one. KeepSong
  // then clears selectWorldTourId again.
  if (LockedOptions(settleWorldTourId).empty()) KeepSong(*stop, OptionsOf(settleWorldTourId).front());
}

bool PlayFun_WorldTourManager::IsSongDue() const {
  const WorldTourData* const stop = WorldTourDatas.Find(GetWorldTourCurrentId());
  return stop && stop->musicId == 0;
}

// Makes sure that the present stop is due a song and then acts on selectWorldTourId. A single
// locked option is given at once; with more of them the player is asked.
void PlayFun_WorldTourManager::ShowWorldTourSelectMusic() {
  // The stop before may have been won outside the tour.
  UnlockWorldTourMusic(GetWorldTourCurrentId());
  const int id = userData.selectWorldTourId;
  const WorldTourData* const stop = WorldTourDatas.Find(id);
  if (!stop || stop->musicId != 0) return;
  const std::vector<int> songs = LockedOptions(id);
  if (songs.size() == 1) return SelectWorldTourMuisc(id, songs.front());
  Screens::Open("SelectUnlockUI", {id, songs});
}

void PlayFun_WorldTourManager::SelectWorldTourMuisc(int worldTourId, int musicId) {
  if (!WorldTourDatas.ContainsKey(worldTourId)) return;
  userData.selectWorldTourId = 0;
  UnlockWorldTourMuiscByAD(worldTourId, musicId);
}

void PlayFun_WorldTourManager::UnlockWorldTourMuiscByAD(int worldTourId, int musicId) {
  WorldTourData* const stop = WorldTourDatas.Find(worldTourId);
  if (!stop) return;
  // Set before UnlockMusic for the same reason as in KeepSong: the listener for unlocked songs
  // must find the song at its stop.
  stop->musicId = musicId;
  RefreshWorldTourShowDatas();
  PlayerControl::I().UnlockMusic(musicId);
}

// Gives the song to the first stop that has none and lists it as its first option. A song that
// some stop already has changes nothing, so repeated messages do no harm.
void PlayFun_WorldTourManager::UnlockWorldTourMuisc(int musicId) {
  const auto has = [musicId](const auto& entry) { return entry.second.musicId == musicId; };
  if (std::any_of(WorldTourDatas.begin(), WorldTourDatas.end(), has)) return;
  const auto stop = std::find_if(WorldTourDatas.begin(), WorldTourDatas.end(), [musicId](const auto& entry) {
    return entry.second.musicId == 0 && OptionsOf(entry.first).front() == musicId;
  });
  if (stop != WorldTourDatas.end()) stop->second.musicId = musicId;
  RefreshWorldTourShowDatas();
}

}  // namespace Proj_Pvlo
