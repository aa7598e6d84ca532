/*
 * Keeps which skins the player owns or tries and which one is in use. Install matches the saved
 * rows with the config table into the map Skin_SceneDatas, the methods work on that map, and
 * Collect lists it back into the record. Unlocks and trials both pass through Announce, which
 * shows them and refreshes the skin screen. The timer uses up trials through PassSeconds, and
 * UpdateRunningSkin replaces a skin that may no longer be used.
 */
#include "game/progress/skins/skin_manager.h"

#include <algorithm>

#include "framework/core/text/game_frame_exception.h"
#include "game/config/shared/announcements.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/skins/skin_const.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::Skin {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;

constexpr const char* kSkinScreen = "Skin_SceneUI";

const Table<SkinSceneConfig>& Skins() {
  return ItemTables::Instance().dicSkinScene;
}

bool IsFree(const SkinSceneConfig& row) {
  return row.unlockType == static_cast<int>(SkinSceneUnlockType::Free);
}

void SendChanged() {
  Msg::SkinSceneUI_RefreshSkinSceneLockInfo.Send();
  Msg::SkinSceneUI_RefreshSkinSceneUseInfo.Send();
}

template <class Record>
std::shared_ptr<Record> SkinReport(int skinSceneId, bool isOwned) {
  auto report = KRMSDK::ReportManager::Instance().GetNewReportJsonData<Record>();
  report->develop_type = "levelscene";
  report->develop_type2 = std::to_string(skinSceneId);
  report->develop_lv = isOwned;
  return report;
}

}  // namespace

SkinUserData SkinManager::NewRecord() {
  SkinUserData record;
  // The first free skin in table order is the one to start with; without a free one the id stays
  // 0.
  const auto free =
      std::find_if(Skins().begin(), Skins().end(), [](const auto& entry) { return IsFree(entry.second); });
  if (free != Skins().end()) record.skinId_scene = free->first;
  return record;
}

void SkinManager::Install() {
  Skin_SceneDatas =
      MatchRows(userData.Skin_SceneDatas, &Skin_SceneData::skinId, Skins(), [](const SkinSceneConfig& row) {
        // A row made here is unlocked from the start only if its skin is free.
        return Skin_SceneData{row.id, IsFree(row)};
      });
  // Needs the map built above: a saved choice that is not in it gives way to the first free skin.
  if (!Skin_SceneDatas.ContainsKey(userData.skinId_scene)) userData.skinId_scene = NewRecord().skinId_scene;
  CountTime([this](int seconds) { PassSeconds(seconds); });
}

int SkinManager::SkinId_Scene() const {
  // The check for an empty table keeps begin() from being read when there is no row; the saved id
  // is returned then.
  return GameDefine::Mode().isOffline && !Skins().empty() ? Skins().begin()->first : userData.skinId_scene;
}

void SkinManager::SkinId_Scene(int skinSceneId) {
  userData.skinId_scene = skinSceneId;
}

bool SkinManager::IsSkinSceneCanUse(int skinSceneId) const {
  const Skin_SceneData* const skin = Skin_SceneDatas.Find(skinSceneId);
  return skin && skin->CanUse();
}

int SkinManager::GetSkinSceneUnlockCount() const {
  // Skins on trial do not count, only those unlocked for good.
  return static_cast<int>(std::count_if(Skin_SceneDatas.begin(), Skin_SceneDatas.end(),
                                        [](const auto& entry) { return entry.second.isUnlock; }));
}

bool SkinManager::IsGetNewSkinScene() const {
  return std::any_of(Skin_SceneDatas.begin(), Skin_SceneDatas.end(),
                     [](const auto& entry) { return entry.second.isGetNewScene; });
}

void SkinManager::CheckNewSkinScene() {
  for (auto& [id, skin] : Skin_SceneDatas) skin.isGetNewScene = false;
}

void SkinManager::UseSkinScene(int skinSceneId) {
  const Skin_SceneData* const skin = Skin_SceneDatas.Find(skinSceneId);
  if (!skin) return;
  userData.skinId_scene = skinSceneId;
  userData.isChangeSkinScene = true;
  KRMSDK::ReportManager::Instance().NewReport_develop_use(
      SkinReport<Records::develop_use>(skinSceneId, skin->isUnlock));
  // The choice was taken over without asking whether it can be used. A skin neither owned nor on
  // trial is replaced here by an owned one, if there is any.
  UpdateRunningSkin();
}

void SkinManager::Announce(int skinSceneId) {
  // The mark for a new skin is left out while the skin screen is open. Both callers have found the
  // row before, so At has one to return.
  if (!Screens::IsOpen(kSkinScreen)) Skin_SceneDatas.At(skinSceneId).isGetNewScene = true;
  Screens::Announce("UnlockSkinSceneUI", {skinSceneId});
  SendChanged();
}

void SkinManager::UnlockSkinScene(int skinSceneId) {
  Skin_SceneData* const skin = Skin_SceneDatas.Find(skinSceneId);
  // A repeated unlock ends here, with no second announcement, report or save.
  if (!skin || skin->isUnlock) return;
  skin->isUnlock = true;
  Announce(skinSceneId);
  KRMSDK::ReportManager::Instance().NewReport_develop_unlock(
      SkinReport<Records::develop_unlock>(skinSceneId, true));
  SavePlayer();
}

void SkinManager::UnlockSkinSceneLimit(int skinSceneId, int holdSecond) {
  Skin_SceneData* const skin = Skin_SceneDatas.Find(skinSceneId);
  if (!skin) return;
  // Trials add up: 300 seconds given with 600 left make 900.
  skin->holdTime += holdSecond;
  Announce(skinSceneId);
  KRMSDK::ReportManager::Instance().NewReport_develop_trail(
      SkinReport<Records::develop_trail>(skinSceneId, false));
  SavePlayer();
}

void SkinManager::PassSeconds(int seconds) {
  if (seconds < 1) return;
  bool hasEnded = false;
  for (auto& [id, skin] : Skin_SceneDatas) {
    // Skips trials that are over, so that hasEnded is set only in the pass in which one runs out.
    if (skin.holdTime <= 0) continue;
    // Stops at zero when more time has passed than was left: 5 seconds left and 8 passed give 0,
    // not -3.
    skin.holdTime = std::max(skin.holdTime - seconds, 0);
    hasEnded |= skin.holdTime == 0;
  }
  Msg::SkinSceneUI_RefreshLimitInfo.Send();
  if (hasEnded) SendChanged();
  // With the screen closed, a skin whose trial has ended stays in use until UpdateRunningSkin is
  // next called.
  if (Screens::IsOpen(kSkinScreen)) UpdateRunningSkin();
}

void SkinManager::UpdateRunningSkin() {
  if (IsSkinSceneCanUse(SkinId_Scene())) return;
  int owned = 0;
  // Runs to the end without a break, so the last owned skin in map order is taken. 0 means that
  // none was found, and the choice then stays as it is.
  for (const auto& [id, skin] : Skin_SceneDatas)
    if (skin.isUnlock) owned = id;
  if (!owned) return;
  userData.skinId_scene = owned;
  SendChanged();
}

const SkinSceneConfig& SkinConst::NowSkinSceneConfig() {
  const SkinSceneConfig* const row = Skins().Find(Data<SkinManager>().SkinId_Scene());
  // An id without a row falls back to the first one, so the table must not be empty.
  return row ? *row : Skins().begin()->second;
}

}  // namespace Proj_Pvlo::Skin
