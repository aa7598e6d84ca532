#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "framework/core/events/event.h"
#include "resources/bundles/bundle_services.h"
#include "resources/bundles/patch_manifest.h"
#include "resources/patch/patch_cache.h"
#include "resources/patch/patch_downloads.h"
#include "resources/patch/patch_helper.h"
#include "resources/patch/resources_in_use.h"

namespace GameFrame {

class StreamingManifestReader;
template <class T>
class IFsm;

// The steps of an update, in their order.
enum class PatchDownStatus : int32_t {
  Start,
  RequestGameVersion,
  ReadLocalPatchManifest,
  GetWebPatchManifest,
  CheckDownPatchManifest,
  DownPatchManifest,
  VerifyPatchManifest,
  Complete,
};

// Fetches what is new on the resource server and tells where each bundle lies. An update counts as a whole:
// until all of its files are here, the game runs on those of the last one, and without any on what was
// shipped. Main thread.
class PatchManager : public IBundleServices, public engine::Mortal {
 public:
  static PatchManager& Instance();
  static void Forget();

  // Takes the place of the shipped list, which stands behind it from now on. Before the first bundle is
  // loaded.
  void TakeOver();

  // Once in a run. Every update ends with one of the last two events.
  void UpdateCorePatch(bool isOnline);
  bool IsUpdating() const { return isUpdating_; }
  // Whether the newest list is another one than the game runs on.
  bool HasNews() const;
  Event<> PatchUpdateStart;
  Event<PatchDownStatus, const DownPatchInfo&> PatchUpdateDoing;
  Event<> PatchUpdateSuccess;
  Event<const std::string&> PatchUpdateFailure;

  // The game runs: what is whole from now on is there at the next start.
  void KeepForNextStart() { isKept_ = true; }
  // The game can't run with the last update: goes back to what it had before, and will not take this one
  // again. False when it runs on what was shipped.
  bool GoBack();
  // The game runs with it.
  void Confirm();

  BundleAssetInfo GetAssetBundleInfo(const std::string& bundleName) override;
  bool CheckHaveLocalAsset(const std::string& bundleName) override;
  // Checks a file that was downloaded by GetAssetBundleInfo, and keeps it when it is intact.
  bool CheckContentIntegrity(const std::string& bundleName) override;

  // What has suffered here will be fetched again. When the bundle came like that, and the game is still on
  // its way to the title, the whole update is no good.
  bool ReplaceDamaged(const std::string& bundleName) override;

  // What an update works with.
  int32_t DownResult = 0;  // 1: all that is needed is here
  std::string ErrorMsg;
  AppVersionInfo RemoteVersion;
  GameFrame::PatchCache PatchCache;
  PatchManifest StreamingPatchManifest;   // shipped
  PatchManifest PersistentPatchManifest;  // the newest one, whole or not; empty: there is none
  PatchManifest PicturePatchManifest;     // media, which are fetched when they are wanted
  std::vector<PatchElement> NeedDownPatch;

  // For its steps.
  void SetRemoteVersion(AppVersionInfo version);
  bool IsHere(const PatchElement& element) const;  // or something newer was shipped
  // A new list of media. Returns those that are here in an older form.
  std::vector<PatchElement> TakeLibrary(PatchManifest library);
  void EndUpdate();
  // None for a text that is no list.
  static std::optional<PatchManifest> ReadList(const std::string& text);
  // As a server has given it out.
  static std::optional<PatchManifest> StoredList(const char* file);
  void StoreList(const char* file, const std::string& text);

 private:
  // None when the shipped file is the one to take.
  const PatchElement* FindFetched(const std::string& bundleName) const;
  bool IsWhole(const PatchManifest& manifest) const;
  void ClearPatchCashe();
  void Succeed();

  std::shared_ptr<StreamingManifestReader> shipped_;
  ResourcesInUse inUse_;
  IFsm<PatchManager>* machine_ = nullptr;
  bool isUpdating_ = false, isKept_ = false, hasNewLibrary_ = false, isTitleReached_ = false;
};

}  // namespace GameFrame
