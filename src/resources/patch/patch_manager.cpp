/*
 * Tells the loader where each bundle lies, choosing between fetched and shipped files, and decides
 * which list of bundles the game runs on. TakeOver has to come first: it puts the manager in the
 * place of the shipped reader, which it keeps for everything that was not fetched. UpdateCorePatch
 * then starts the steps, which fill the public lists and call EndUpdate, where the result is taken
 * or refused. Lookups go through FindFetched, so the lists and the cache together decide the
 * answer.
 */
#include "resources/patch/patch_manager.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <utility>

#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"
#include "resources/bundles/bundle_names.h"
#include "resources/bundles/streaming_manifest_reader.h"
#include "resources/loading/asset_bundle_manager.h"
#include "resources/loading/resources_module.h"
#include "resources/net/web_request_manager.h"
#include "resources/patch/patch_states.h"

namespace GameFrame {
namespace {

constexpr uint64_t kLargestFile = uint64_t{1} << 30;  // bytes
constexpr size_t kDigestLength = 32;
constexpr float kTimeout = 30, kOfflineTimeout = 3;  // seconds

// Shared, because TakeOver hands the same pointer to the ResourcesModule; Forget drops only the
// reference held here.
std::shared_ptr<PatchManager>& Single() {
  static std::shared_ptr<PatchManager> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Modules, &PatchManager::Forget);

}  // namespace

PatchManager& PatchManager::Instance() {
  if (!Single()) Single() = std::make_shared<PatchManager>();
  return *Single();
}
void PatchManager::Forget() {
  Single().reset();
}

// The order matters: inUse_ needs the digest of the shipped list, and IsWhole asks both that list
// and the cache. The module is given the manager last, when its lists are ready.
void PatchManager::TakeOver() {
  auto& services = GameFrameEntry::GetModule<ResourcesModule>()->bundleServices;
  shipped_ = std::dynamic_pointer_cast<StreamingManifestReader>(services);
  if (!shipped_) return;
  StreamingPatchManifest = shipped_->Manifest();
  PatchCache = GameFrame::PatchCache::LoadCache();
  inUse_.Load(MD5Utils::MD5(StreamingPatchManifest.GetText()));
  // What is in use belongs to another shipped list, so the stored server lists go too and the next
  // update asks for them afresh.
  if (!inUse_.IsForShipped())
    for (const char* const list : {PatchDefine::PreMainfestFile, PatchDefine::PrePLibMainfestFile})
      FileManager::DelFile(GamePath::Instance().PatchMainfestPath() + list);
  if (!IsWhole(inUse_.Manifest())) inUse_.LeaveOut();
  PicturePatchManifest = StoredList(PatchDefine::PrePLibMainfestFile).value_or(PatchManifest());
  services = Single();
}

// isUpdating_ is set before the machine starts, so listeners to PatchUpdateStart already find
// IsUpdating() true.
void PatchManager::UpdateCorePatch(bool isOnline) {
  CLog::Log("UpdateCorePatch");
  WebRequestManager::Instance().Timeout = isOnline ? kTimeout : kOfflineTimeout;
  if (!isOnline) CLog::Log(Utility::Text::Format("当前没有网络, 将网络请求超时改为{0}S", kOfflineTimeout));
  isUpdating_ = true;
  machine_ = MakePatchStates(*this);
  StartPatchStates(*machine_);
}

bool PatchManager::HasNews() const {
  return !PersistentPatchManifest.DicPatchInfo().empty() &&
         PersistentPatchManifest.ResourceVersion != inUse_.Manifest().ResourceVersion;
}

// An address that isn't on the web counts as no offer. ResVersion becomes 0, which any stored list
// of version 0 or above satisfies, and ResWebUrl stays empty. The last library address in inUse_
// is replaced only by a usable one, so media can still be fetched when the server gave no answer.
void PatchManager::SetRemoteVersion(AppVersionInfo version) {
  if (!PatchHelper::IsWebAddress(version.ResURL)) version.ResVersion = 0;
  if (!PatchHelper::IsWebAddress(version.PictureLibraryURL)) version.PictureLibraryURL.clear();
  PatchHelper::ResWebUrl = version.ResVersion > 0 ? PatchHelper::ResFolder(version) : "";
  if (!version.PictureLibraryURL.empty()) inUse_.SetLibraryUrl(version.PictureLibraryURL);
  RemoteVersion = std::move(version);
}

// A file is missing only if neither the cache nor the shipped list has its digest and CheckVer
// answers 1.
bool PatchManager::IsHere(const PatchElement& element) const {
  return PatchCache.ContainsByMD5(element) || StreamingPatchManifest.ContainsByMD5(element) ||
         StreamingPatchManifest.CheckVer(element) != 1;
}
// An empty list is whole, as it asks for no file.
bool PatchManager::IsWhole(const PatchManifest& manifest) const {
  const auto& elements = manifest.DicPatchInfo();
  return std::all_of(elements.begin(), elements.end(),
                     [this](const auto& entry) { return IsHere(entry.second); });
}

// Picks media to renew now: those whose digest isn't here but whose name was fetched or shipped
// before. If the cache holds "a" with an old digest, the new "a" is returned; a "b" that was never
// here waits until it is wanted.
std::vector<PatchElement> PatchManager::TakeLibrary(PatchManifest library) {
  std::set<std::string> known;
  for (const auto& [digest, element] : PatchCache.DicPatchInfo()) known.insert(element.EName);
  std::vector<PatchElement> older;
  for (const auto& [name, element] : library.DicPatchInfo())
    if (!IsHere(element) && (known.contains(name) || StreamingPatchManifest.ContainsByBundleName(name)))
      older.push_back(element);
  // The running game keeps the list it started with; the new one is already stored, and the next
  // TakeOver reads it. The elements in `older` are copies, so moving the list doesn't touch them.
  if (!isKept_) PicturePatchManifest = std::move(library);
  hasNewLibrary_ = true;
  return older;
}

// Only a DownResult of 1 lets the new list be taken; anything else leaves inUse_ as it was and
// ends in PatchUpdateFailure.
void PatchManager::EndUpdate() {
  WebRequestManager::Instance().Timeout = kTimeout;
  if (DownResult != 1) {
    isUpdating_ = false;
    CLog::Warning("procedureOwner.Owner.ErrorMsg" + ErrorMsg);
    return PatchUpdateFailure(ErrorMsg);
  }
  const bool isNew =
      !PersistentPatchManifest.DicPatchInfo().empty() && inUse_.Take(PersistentPatchManifest, !isKept_);
  // Not while isKept_ is set: PicturePatchManifest is then still the old list, and the media just
  // fetched for the new one would be removed as unnamed.
  if (hasNewLibrary_ && !isKept_) ClearPatchCashe();
  if (!isNew) return Succeed();
  // Success is told only after LoadManifest has called back; the handle guards against a manager
  // that is gone by then.
  AssetBundleManager::LoadManifest(AppSetting::MineGameName(),
                                   [self = engine::Handle<PatchManager>(this)](bool) {
                                     if (self) self->Succeed();
                                   });
}

// The earlier list may have lost files since, so it is checked again and left out if one is
// missing. That still counts as going back.
bool PatchManager::GoBack() {
  if (!inUse_.GoBack()) return false;
  if (!IsWhole(inUse_.Manifest())) inUse_.LeaveOut();
  return true;
}

void PatchManager::Confirm() {
  isTitleReached_ = true;
  inUse_.Confirm();
}

// A damaged file is dropped from the cache, so that a shipped copy can serve or the file be
// fetched again. If the file is intact, the update itself is at fault: before the title the game
// goes back, afterwards nothing can be replaced. True means that the bundle can be loaded from
// this device now.
bool PatchManager::ReplaceDamaged(const std::string& bundleName) {
  const PatchElement* const found = FindFetched(bundleName);
  if (!found || !PatchCache.ContainsByMD5(*found)) return false;
  // A copy, since `found` points into a list that GoBack may replace.
  const PatchElement element = *found;
  if (!GetAssetBundleInfo(bundleName).IsIntact())
    PatchCache.RemoveCashPatchFiles({element});
  else if (isTitleReached_ || !GoBack())
    return false;
  else
    AssetBundleManager::LoadManifest(AppSetting::MineGameName(), nullptr);
  return CheckHaveLocalAsset(bundleName);
}

void PatchManager::Succeed() {
  isUpdating_ = false;
  PatchUpdateSuccess();
  GameFrameEntry::GetModule<FsmManager>()->DestroyFsm(std::exchange(machine_, nullptr));
}

// Files that no list names any more.
void PatchManager::ClearPatchCashe() {
  // A missing list would make its files look unnamed and have them deleted, so both new lists must
  // be there. Before() is among them because GoBack needs its files.
  const PatchManifest* const lists[] = {&PersistentPatchManifest, &PicturePatchManifest, &inUse_.Manifest(),
                                        &inUse_.Before()};
  if (lists[0]->DicPatchInfo().empty() || lists[1]->DicPatchInfo().empty())
    return CLog::Warning("清单文件不全，不进行资源优化");
  // Gathered first and removed after the loop, so that the map doesn't change while it is walked.
  std::vector<PatchElement> unnamed;
  for (const auto& [digest, element] : PatchCache.DicPatchInfo())
    if (std::none_of(std::begin(lists), std::end(lists), [&element = element](const PatchManifest* list) {
          return list->ContainsByMD5(element);
        }))
      unnamed.push_back(element);
  PatchCache.RemoveCashPatchFiles(unnamed);
  PatchCache.RemoveLeftovers();
}

// The list in use comes before the media. A bundle it names but the cache lacks gives null, so the
// shipped file serves. Media may be returned without being in the cache, but only if no shipped
// file can stand in; those are the ones to download.
const PatchElement* PatchManager::FindFetched(const std::string& bundleName) const {
  if (const PatchElement* const core = inUse_.Manifest().TryGetValue(bundleName))
    return PatchCache.ContainsByMD5(*core) ? core : nullptr;
  const PatchElement* const media = PicturePatchManifest.TryGetValue(bundleName);
  const bool isShipped = shipped_->CheckHaveLocalAsset(bundleName);
  return media && (!isShipped || PatchCache.ContainsByMD5(*media)) ? media : nullptr;
}

BundleAssetInfo PatchManager::GetAssetBundleInfo(const std::string& bundleName) {
  const PatchElement* const element = FindFetched(bundleName);
  if (!element) return shipped_->GetAssetBundleInfo(bundleName);
  BundleAssetInfo info{bundleName, PatchCache.PathOf(*element), "", element->Version};
  info.IsEncrypAB = !bundles::BundleNames::IsMedia(bundleName);
  info.Size = static_cast<int64_t>(element->Size);
  info.MD5 = element->MD5;
  // Only media get this far without a file in the cache. The address makes the loader fetch them
  // to PathOf.
  if (!PatchCache.ContainsByMD5(*element) && !PatchHelper::BaseUrl.empty())
    info.RemoteURL = inUse_.LibraryUrl() + element->ObfuscatorName;
  return info;
}

bool PatchManager::CheckHaveLocalAsset(const std::string& bundleName) {
  const PatchElement* const element = FindFetched(bundleName);
  return element ? PatchCache.ContainsByMD5(*element) : shipped_->CheckHaveLocalAsset(bundleName);
}

bool PatchManager::CheckContentIntegrity(const std::string& bundleName) {
  const PatchElement* const element = FindFetched(bundleName);
  if (!element) return shipped_->CheckContentIntegrity(bundleName);
  const bool isIntact = GetAssetBundleInfo(bundleName).IsIntact();
  // Once it is in the cache, GetAssetBundleInfo gives no RemoteURL for it any more; a file that
  // fails keeps its address and can be fetched again.
  if (isIntact)
    PatchCache.CacheDownloadPatchFile(*element);
  else
    CLog::Warning("[" + bundleName + "]文件校验失败");
  return isIntact;
}

// One bad element refuses the whole list. A size of exactly 1 << 30 bytes still passes, one byte
// more does not.
std::optional<PatchManifest> PatchManager::ReadList(const std::string& text) {
  if (text.empty()) return std::nullopt;
  try {
    PatchManifest list(text);
    for (const auto& [name, element] : list.DicPatchInfo())
      if (element.Size > kLargestFile || element.MD5.size() != kDigestLength)
        throw GameFrameException("Patch manifest: not allowed: " + element.GetFileString());
    return list;
  } catch (const GameFrameException& error) {
    CLog::Warning(error.what());
    return std::nullopt;
  }
}

std::optional<PatchManifest> PatchManager::StoredList(const char* file) {
  return ReadList(FileManager::ReadFilByEncrypt(GamePath::Instance().PatchMainfestPath() + file));
}

// The text is stored as it came, so StoredList can put it through the same checks; an unchanged
// list is not written again.
void PatchManager::StoreList(const char* file, const std::string& text) {
  const std::string path = GamePath::Instance().PatchMainfestPath() + file;
  if (text == FileManager::ReadFilByEncrypt(path)) return;
  inUse_.Keep();
  engine::files::ReplaceLater(path, FileManager::EncryptString(text));
}

}  // namespace GameFrame
