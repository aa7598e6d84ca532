/*
 * Loads asset bundles by name and counts their users, all in one shared State. A request goes
 * through Begin, which takes the bundle together with its needs and queues an operation; the file
 * is read on a worker thread, and a later Update finds the bundle ready, lets the operation finish
 * and calls its callback. LoadManifest has to come first, since Begin takes no bundle without a
 * manifest. Releasing the last use only starts a countdown, after which UnloadUnused drops the
 * bundle unless its sprites are still shown.
 */
#include "resources/loading/asset_bundle_manager.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "engine/scene/scenes.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"
#include "resources/bundles/bundle_file.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/asset_bundle.h"
#include "resources/loading/resources_module.h"

namespace GameFrame {
namespace {

using BundleRef = std::shared_ptr<LoadedAssetBundle>;

struct State {
  // Null until the first LoadManifest has ended, which makes Begin refuse. From then on there is
  // always one, an empty one if the first could not be read, and Shutdown keeps it.
  std::shared_ptr<const bundles::BundleManifest> manifest;
  OrderedMap<std::string, BundleRef> loadedBundles;
  std::vector<std::shared_ptr<AssetBundleLoadOperation>> operations;
  // Grows with each Shutdown. LoadManifest remembers the value it started with and drops a
  // manifest that arrives under another one.
  int shutdowns = 0;
};
State& Now() {
  static State state;
  return state;
}

// JustErrors holds back Info alone; every other kind is written.
void WriteLog(engine::LogKind kind, const std::string& text) {
  if (kind == engine::LogKind::Info && AssetBundleManager::logMode == AssetBundleManager::LogMode::JustErrors)
    return;
  engine::Log::Write(kind, "[AssetBundleManager] " + text);
}

struct Place {
  std::string path;  // empty: not on the device
  uint64_t start = 0;
};

// Read calls this before it hands over to the worker, so the services are not asked from there. It
// runs again for each new attempt and so finds a file that was put elsewhere.
Place FindPlace(const std::string& bundleName) {
  const auto& services = GameFrameEntry::GetModule<ResourcesModule>()->bundleServices;
  const BundleAssetInfo info =
      services ? services->GetAssetBundleInfo(bundleName) : BundleAssetInfo{bundleName};
  const std::string path = info.PlainPath();
  const uint64_t start = info.IsEncrypAB ? bundles::kLeadingBytes : 0;
  using Utility::Text;
  if (path.empty())
    CLog::Warning(Text::Format("[{0}]本地资源未找到 offset={1}", bundleName, start));
  else
    CLog::CodeLog(Text::Format("[{0}]资源加载路径：{1}  offset={2}", bundleName, path, start));
  return {path, start};
}

// What comes off the worker thread.
struct Reading {
  std::shared_ptr<AssetBundle> bundle;
  std::string error;
};

using ReadShare = std::shared_ptr<std::atomic<float>>;

// Reads on a worker and then calls `then`, with the bundle or with the reason for its absence. If
// ReplaceDamaged answers true after a failure, the whole reading starts over and `then` waits; it
// is called once a bundle comes out or no replacement is to be had. `share` may be null, as it is
// for the manifest.
void Read(const std::string& bundleName, const ReadShare& share, std::function<void(Reading&)> then) {
  const Place place = FindPlace(bundleName);
  auto reading = std::make_shared<Reading>();
  // Both callbacks share one Reading: the first fills it, the second passes it on. Everything is
  // captured by value, because this function may return long before they run.
  engine::Workers::Run(
      [reading, bundleName, place, share] {
        if (place.path.empty())
          reading->error = "it is not on this device";
        else
          reading->bundle =
              AssetBundle::Read(bundleName, place.path, place.start, reading->error, share.get());
        if (!reading->bundle && !place.path.empty()) reading->error += ": " + place.path;
      },
      [reading, bundleName, share, then = std::move(then)] {
        const auto& services = GameFrameEntry::GetModule<ResourcesModule>()->bundleServices;
        // This is also asked when the path was empty, so a bundle that is not on the device gets
        // the same chance as a damaged one.
        if (!reading->bundle && services && services->ReplaceDamaged(bundleName))
          Read(bundleName, share, then);
        else
          then(*reading);
      });
}

// isReading is set before the reading starts, so that further TakeOne calls join it instead of
// starting a second one. Clearing `failed` makes HasEnded wait for the new attempt.
void StartReading(const BundleRef& loaded) {
  loaded->isReading = true;
  loaded->failed = false;
  loaded->readShare = std::make_shared<std::atomic<float>>(0.f);
  Read(loaded->bundleName, loaded->readShare, [loaded](Reading& reading) {
    const BundleRef* present = Now().loadedBundles.Find(loaded->bundleName);
    // The record itself is compared, not just its name: after a Shutdown the same name may have
    // been taken again, with a new record and a reading of its own that this late result must not
    // touch.
    if (!present || *present != loaded) return;  // everything was shut down in the meantime
    loaded->isReading = false;
    loaded->failed = !reading.bundle;
    loaded->m_AssetBundle = std::move(reading.bundle);
    if (loaded->failed)
      WriteLog(engine::LogKind::Error,
               "Cant load AB : " + loaded->bundleName + ", it is left out. 加载资源发生错误: " +
                   Utility::Text::Format("{0} is not a valid asset bundle.", loaded->bundleName) + " " +
                   reading.error);
    else
      loaded->m_AssetBundle->Open();
  });
}

// Needs a manifest to be there. A bundle that the manifest does not list needs nothing.
std::vector<std::string> NeedsOf(const std::string& bundleName) {
  const auto needs = Now().manifest->needs.find(bundleName);
  return needs == Now().manifest->needs.end() ? std::vector<std::string>() : needs->second;
}

// One more user of this one bundle; reads it when it is not there.
BundleRef TakeOne(const std::string& bundleName) {
  BundleRef& loaded = Now().loadedBundles[bundleName];
  if (!loaded) {
    loaded = std::make_shared<LoadedAssetBundle>();
    loaded->bundleName = bundleName;
    loaded->needs = NeedsOf(bundleName);
  }
  ++loaded->m_ReferencedCount;
  // A bundle in its countdown is simply used again without reading; one that failed is read anew.
  // The delay needs no reset, since counted bundles are skipped in UnloadUnused and ReleaseOne
  // sets it afresh.
  if (!loaded->m_AssetBundle && !loaded->isReading) StartReading(loaded);
  return loaded;
}

// Going from 2 users to 1 changes nothing else; going from 1 to 0 starts the 60 seconds that
// UnloadUnused counts down. An unknown or unused bundle is ignored, so the count never falls below
// zero.
void ReleaseOne(const std::string& bundleName) {
  const BundleRef* loaded = Now().loadedBundles.Find(bundleName);
  if (!loaded || (*loaded)->m_ReferencedCount == 0) return;
  if (--(*loaded)->m_ReferencedCount > 0) return;
  (*loaded)->unloadDelay = AssetBundleManager::kUnloadDelay;
  CLog::Log(bundleName + " has ready unloaded:" + TextValue(engine::Clock::SteadySeconds()).ToString());
}

// The manifest is a new one.
void RenewNeeds() {
  // Looped over as a copy, because TakeOne may add bundles to the table.
  const auto held = Now().loadedBundles;
  for (const auto& [name, loaded] : held) {
    const auto before = std::exchange(loaded->needs, NeedsOf(name));
    // Each take holds every need once, so the counts move once per take. With 2 takes and needs
    // changing from a, b to b, c, a loses 2 users, c gains 2 and b ends as it was. Taking before
    // releasing keeps b from touching zero in between.
    for (int i = 0; i < loaded->takes; ++i) {
      for (const std::string& needed : loaded->needs) TakeOne(needed);
      for (const std::string& needed : before) ReleaseOne(needed);
    }
  }
  // Ends the countdown at once, so that UnloadUnused need not wait for the rest of the minute.
  for (const auto& [name, loaded] : Now().loadedBundles)
    if (loaded->m_ReferencedCount == 0) loaded->unloadDelay = 0;
}

// With passes of 0.5 seconds a delay of 60 lasts 120 passes. A failed bundle goes without waiting,
// and one that is still being read stays. Shown sprites are looked at only when the delay is over,
// and then buy the bundle another full delay.
void UnloadUnused(float elapseSeconds) {
  std::vector<std::string> due;
  for (const auto& [name, loaded] : Now().loadedBundles) {
    if (loaded->m_ReferencedCount > 0 || loaded->isReading) continue;
    loaded->unloadDelay -= elapseSeconds;
    if (loaded->unloadDelay > 0 && !loaded->failed) continue;
    if (loaded->m_AssetBundle && loaded->m_AssetBundle->IsInUse())
      loaded->unloadDelay = AssetBundleManager::kUnloadDelay;
    else
      due.push_back(name);
  }
  // Removed only now, since taking entries out would disturb the loop above. Whoever still shares
  // the AssetBundle itself, such as an operation, keeps it alive beyond this.
  for (const std::string& name : due) {
    if (!Now().loadedBundles.At(name)->failed) CLog::Log(name + " has been unloaded successfully");
    Now().loadedBundles.Remove(name);
  }
}

bool IsReading(const std::string& bundleName) {
  const BundleRef* loaded = Now().loadedBundles.Find(bundleName);
  return loaded && (*loaded)->isReading;
}

}  // namespace

std::string Utility::GetPlatformName() {
  for (const char* const known : {"Android", "iOS", "WebGL", "Windows", "OSX"})
    if (AppSetting::PlatformName == known) return known;
  return "";
}

// The average over the bundle and its needs, where whatever is not being read counts as 1, a
// failed one included. For a bundle at 0.5 with three needs at 1, 0.25 and 0.25 that is 2 / 4 =
// 0.5.
float AssetBundleLoadOperation::Progress() const {
  if (isDone_ || bundle_) return 1;
  const BundleRef* loaded = Now().loadedBundles.Find(bundleName_);
  if (!loaded) return 0;
  const auto shareOf = [](const BundleRef& one) { return one->isReading ? one->readShare->load() : 1; };
  float sum = shareOf(*loaded);
  for (const std::string& name : (*loaded)->needs)
    if (const BundleRef* needed = Now().loadedBundles.Find(name)) sum += shareOf(*needed);
  return sum / static_cast<float>(1 + (*loaded)->needs.size());
}

bool AssetBundleLoadAssetOperation::GoOn() {
  if (state_ == State::Waiting) {
    // Set before the load starts, because an asset that is already there answers within the call,
    // and Loaded must not be overwritten.
    state_ = State::Loading;
    // A missing name is only logged. The load goes ahead all the same, so that its answer ends the
    // operation, with no asset.
    if (!GetAssetBundle()->Holds(assetName_))
      WriteLog(engine::LogKind::Error, "加载资源失败:" + bundleName_ + "  AssName:" + assetName_);
    // Keeps the operation alive until the asset comes, even if Shutdown has dropped it from the
    // list.
    const auto self = std::static_pointer_cast<AssetBundleLoadAssetOperation>(shared_from_this());
    GetAssetBundle()->LoadAssetAsync(assetName_, [self](const AssetObject& asset) {
      self->asset_ = asset;
      self->state_ = State::Loaded;
    });
  }
  return state_ == State::Loaded;
}

// Ends in a single pass, also without a scene, so the callback comes either way.
bool AssetBundleLoadLevelOperation::GoOn() {
  const auto scene = AssetAs<engine::Template>(GetAssetBundle()->LoadAsset(levelName_));
  if (!scene) {
    WriteLog(engine::LogKind::Error, "The bundle " + bundleName_ + " holds no scene " + levelName_);
    return true;
  }
  engine::Scenes::Load(
      levelName_, [&] { scene->Instantiate(nullptr); }, !isAdditive_);
  // Counted from the making of the operation, so the time for reading the bundles is in it.
  const auto seconds = static_cast<float>(engine::Clock::SteadySeconds() - start_);
  // Written straight to the engine's log, so these two lines appear even under JustErrors.
  engine::Log::Write(engine::LogKind::Info,
                     Utility::Text::Format("Finished loading scene {0} in {1} seconds", levelName_, seconds));
  engine::Log::Write(engine::LogKind::Info, "当前场景 " + engine::Scenes::ActiveName());
  return true;
}

// The manifest's bundle is neither counted nor put in the table; only the manifest taken out of it
// is kept.
void AssetBundleManager::LoadManifest(const std::string& manifestBundleName,
                                      std::function<void(bool loaded)> whenDone) {
  WriteLog(engine::LogKind::Info, "Loading Asset Bundle Manifest: " + manifestBundleName);
  Read(manifestBundleName, nullptr,
       [manifestBundleName, whenDone = std::move(whenDone), shutdowns = Now().shutdowns](Reading& reading) {
         // In this case whenDone is not called at all.
         if (shutdowns != Now().shutdowns) return;
         const auto manifest = reading.bundle ? AssetAs<bundles::BundleManifest>(reading.bundle->LoadAsset(
                                                    bundles::BundleNames::kManifestAsset))
                                              : nullptr;
         // The exchange gives the former manifest. Without one there is nothing to renew, as Begin
         // has taken no bundle yet. A failed reading leaves the former one in force.
         if (manifest && std::exchange(Now().manifest, manifest)) RenewNeeds();
         if (!Now().manifest) Now().manifest = std::make_shared<bundles::BundleManifest>();
         if (!manifest)
           WriteLog(engine::LogKind::Error, "No bundle manifest in " + manifestBundleName +
                                                "; bundles are loaded without those that they need. " +
                                                reading.error);
         if (whenDone) whenDone(manifest != nullptr);
       });
}

// Callbacks of open operations are not called. Marking them done matters when a callback calls
// this during Update, which goes through a copy of the list and would otherwise carry on with the
// rest.
void AssetBundleManager::Shutdown() {
  for (const auto& operation : Now().operations) operation->isDone_ = true;
  Now().operations.clear();
  Now().loadedBundles.Clear();
  ++Now().shutdowns;
}

// Even a refused request is queued: with isTaken_ false, the next pass ends it and calls whenDone
// with no bundle. A bundle with two needs, asked for twice, has 2 users and 2 takes, and each need
// has 2 users from it but no takes. Only the needs listed for this bundle itself are taken, not
// the needs of those.
void AssetBundleManager::Begin(std::shared_ptr<AssetBundleLoadOperation> operation,
                               const std::string& bundleName, WhenDone whenDone) {
  operation->bundleName_ = bundleName;
  operation->whenDone_ = std::move(whenDone);
  if (Now().manifest) {
    operation->isTaken_ = true;
    const BundleRef loaded = TakeOne(bundleName);
    ++loaded->takes;
    for (const std::string& other : loaded->needs) TakeOne(other);
  } else {
    WriteLog(engine::LogKind::Error,
             "Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
  }
  Now().operations.push_back(std::move(operation));
}

void AssetBundleManager::LoadAssetBundleAsync(const std::string& bundleName, WhenDone whenDone) {
  WriteLog(engine::LogKind::Info, "Loading " + bundleName + " bundle");
  Begin(std::make_shared<AssetBundleLoadOperation>(), bundleName, std::move(whenDone));
}

void AssetBundleManager::LoadAssetAsync(const std::string& bundleName, const std::string& assetName,
                                        std::function<void(const AssetObject& asset)> whenDone) {
  WriteLog(engine::LogKind::Info, "Loading " + assetName + " from " + bundleName + " bundle");
  Begin(std::make_shared<AssetBundleLoadAssetOperation>(assetName), bundleName,
        [whenDone = std::move(whenDone)](AssetBundleLoadOperation& operation) {
          const AssetObject& asset = static_cast<AssetBundleLoadAssetOperation&>(operation).GetAsset();
          // An atlas stays while its sprites are shown, so that one visit to a screen does not fill the
          // memory for good.
          const bool isKept = !IsNone(asset) && !AssetAs<SpriteAtlas>(asset);
          // Without bundle_ the use was never counted or HasEnded has given it back already, so
          // releasing again would take away somebody else's. For an asset that is kept, the use
          // stays until UnloadAssetBundle.
          if (!isKept && operation.bundle_) UnloadAssetBundle(operation.bundleName_);
          whenDone(asset);
        });
}

void AssetBundleManager::LoadLevelAsync(const std::string& bundleName, const std::string& levelName,
                                        bool isAdditive, WhenDone whenDone, OnProgress onProgress) {
  WriteLog(engine::LogKind::Info, "Loading " + levelName + " from " + bundleName + " bundle");
  auto operation = std::make_shared<AssetBundleLoadLevelOperation>(levelName, isAdditive);
  // Set before Begin, which takes the operation over.
  operation->onProgress_ = std::move(onProgress);
  Begin(std::move(operation), bundleName, std::move(whenDone));
}

void AssetBundleManager::UnloadAssetBundle(const std::string& bundleName) {
  const BundleRef* found = Now().loadedBundles.Find(bundleName);
  // A bundle held only as a need of others has no takes and can't be released by name; otherwise
  // its users would lose it.
  if (!found || (*found)->takes == 0) return;
  const BundleRef loaded = *found;
  --loaded->takes;
  ReleaseOne(bundleName);
  // The list matches what the takes hold, because RenewNeeds moves the counts whenever it changes
  // it.
  for (const std::string& other : loaded->needs) ReleaseOne(other);
}

const LoadedAssetBundle* AssetBundleManager::GetLoadedAssetBundle(const std::string& bundleName) {
  const BundleRef* loaded = Now().loadedBundles.Find(bundleName);
  if (!loaded || !(*loaded)->m_AssetBundle) return nullptr;
  const auto& needs = (*loaded)->needs;
  // Only a need still being read holds the bundle back. One that failed does not, so the bundle is
  // then used without it.
  return std::any_of(needs.begin(), needs.end(), IsReading) ? nullptr : loaded->get();
}

// Bundles in their countdown are among them.
std::vector<std::shared_ptr<const AssetBundle>> AssetBundleManager::GetAllLoadedAssetBundles() {
  std::vector<std::shared_ptr<const AssetBundle>> loaded;
  for (const auto& [name, record] : Now().loadedBundles)
    if (record->m_AssetBundle) loaded.push_back(record->m_AssetBundle);
  return loaded;
}

const LoadedAssetBundle* AssetBundleManager::GetAssetBundleWWW(const std::string& bundleName) {
  return IsReading(bundleName) ? Now().loadedBundles.At(bundleName).get() : nullptr;
}

// Called each pass until it gives true. The first time the bundle is ready it is stored in the
// operation, and from then on GoOn alone decides.
bool AssetBundleManager::HasEnded(AssetBundleLoadOperation& operation) {
  if (!operation.isTaken_) return true;
  if (!operation.bundle_) {
    if (const LoadedAssetBundle* loaded = GetLoadedAssetBundle(operation.bundleName_)) {
      operation.bundle_ = loaded->m_AssetBundle;
    } else {
      const BundleRef* missing = Now().loadedBundles.Find(operation.bundleName_);
      // A record that has not failed means that the bundle or one of its needs is still being
      // read.
      if (missing && !(*missing)->failed) return false;
      // Gives back the take from Begin, so that a failed bundle loses its users and can be
      // dropped.
      UnloadAssetBundle(operation.bundleName_);
      return true;
    }
  }
  return operation.GoOn();
}

void AssetBundleManager::Update(float elapseSeconds) {
  const bool isLarge = engine::Screen::PixelsPerUnit() > kLargeScreen;
  // The exchange stores the new value and gives the old one, so atlases are followed only in the
  // pass where it changes.
  if (AssetBundle::forLargeScreen.exchange(isLarge) != isLarge)
    for (const auto& [name, loaded] : Now().loadedBundles)
      if (loaded->m_AssetBundle) loaded->m_AssetBundle->FollowScreen();

  // Callbacks ask for further bundles; those are looked at in the next pass.
  const auto operations = Now().operations;
  for (const auto& operation : operations) {
    if (operation->isDone_) continue;
    // Stored before the callbacks, so that the last progress told is 1 and a callback that throws
    // is not called again.
    operation->isDone_ = HasEnded(*operation);
    try {
      if (operation->onProgress_) operation->onProgress_(operation->Progress());
      if (operation->isDone_ && operation->whenDone_) operation->whenDone_(*operation);
    } catch (...) {
      WriteLog(engine::LogKind::Error,
               "After loading " + operation->bundleName_ + ": " + DescribeCurrentException());
    }
  }
  std::erase_if(Now().operations, [](const auto& operation) { return operation->isDone_; });
  // Comes after the callbacks, so a bundle that one of them has just taken again is not dropped.
  UnloadUnused(elapseSeconds);
}

}  // namespace GameFrame
