/*
 * Runs the check for new resources beside the start of the game and limits how long the start
 * waits for it. Begin starts the patch and subscribes Follow, which notes in the shared progress
 * what has been heard; Await looks at these notes and at the clock. ReachTitle confirms the update
 * only after the title has opened, and End drops all state so that Begin can run again.
 */
#include "game/config/main/updates.h"

#include "engine/app/loop.h"
#include "engine/base/clock.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/game_path.h"
#include "framework/server/http_manager.h"
#include "game/config/shared/screens.h"
#include "game/ui/common/loading_ui.h"
#include "resources/loading/asset_bundle_manager.h"
#include "resources/loading/resources_module.h"
#include "resources/media/download_control.h"
#include "resources/net/download_manager.h"
#include "resources/net/web_request_manager.h"
#include "resources/patch/patch_manager.h"
#include "sdk/core/app_info_manager.h"

namespace Proj_Pvlo::Updates {

using GameFrame::DownPatchInfo;
using GameFrame::PatchDownStatus;
using GameFrame::PatchHelper;
using GameFrame::PatchManager;

namespace {

// Seconds since the game began to start. A server that says nothing for so long is not waited for.
constexpr double kLongestWait = 3, kLongestSilence = 1.5;

struct Progress {
  double begunAt = 0;
  bool hasAnswer = false, isAwaited = true;
  engine::Subscription listening;
};
Progress progress;

void Follow(PatchDownStatus status, const DownPatchInfo& info) {
  // This relies on the order of PatchDownStatus: each status after RequestGameVersion counts as an
  // answer from the server.
  progress.hasAnswer = status > PatchDownStatus::RequestGameVersion;
  // What is left then is the list of media, which may come later.
  if (status == PatchDownStatus::VerifyPatchManifest) progress.isAwaited = PatchManager::Instance().HasNews();
  if (auto* const loading = Screens::Get<UI::LoadingUI>(); loading && info.TotalBytes > 0)
    loading->ShowDownload(info.DownBytes, info.TotalBytes);
}

}  // namespace

void Begin() {
  GameFrame::GamePath::Instance().FindMineGamePath();
  PatchManager& patches = PatchManager::Instance();
  patches.TakeOver();
  // Without a server address nothing is subscribed or started, and Await ends as soon as the
  // manager says that it isn't updating.
  if (PatchHelper::BaseUrl.empty()) return;
  auto& game = KRMSDK::AppInfoManager::Instance();
  PatchHelper::InitPatchHelper(game.GetPackageName(), game.GetVersionName());
  // The notes are reset and the subscription made before UpdateCorePatch, so that a status sent
  // during that call isn't lost.
  progress = {engine::Clock::SteadySeconds(), false, true, patches.PatchUpdateDoing.Subscribe(Follow)};
  patches.UpdateCorePatch(GameFrame::DownloadControl::GetNetworkingState());
}

engine::Routine Await() {
  // Time counts from Begin, not from Await, so loading done in between uses up the wait. Two
  // seconds after Begin, for example, the wait goes on if the server has answered (limit 3) and is
  // over if it hasn't (limit 1.5).
  const auto isOver = [] {
    const double waited = engine::Clock::SteadySeconds() - progress.begunAt;
    return !PatchManager::Instance().IsUpdating() || !progress.isAwaited ||
           waited > (progress.hasAnswer ? kLongestWait : kLongestSilence);
  };
  if (!isOver()) co_await engine::Until(isOver);
  // Ends Follow, so a download that goes on no longer touches the notes or the loading screen.
  progress.listening = {};
  PatchManager::Instance().KeepForNextStart();
}

engine::Routine ReadAgain() {
  GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->UnloadUnusedBundle("data/config");
  // The callback keeps its own copy of this handle. The result isn't looked at: the routine goes
  // on whether the manifest came or not.
  const engine::Later<bool> arrived;
  GameFrame::AssetBundleManager::LoadManifest(GameFrame::AppSetting::MineGameName(),
                                              [arrived](bool isHere) { arrived.Set(isHere); });
  co_await arrived;
}

engine::Routine ReachTitle() {
  const auto isOpen = [] { return Screens::IsOpen("HomeUI"); };
  // A start that breaks off before the title has stood for a second never reaches Confirm, so its
  // update stays unconfirmed.
  co_await engine::Until(isOpen);
  engine::Loop::isLoading = false;
  co_await engine::Seconds(1);
  PatchManager::Instance().Confirm();
}

void End() {
  // Also drops the subscription, before the manager that calls Follow is forgotten.
  progress = {};
  PatchManager::Forget();
  GameFrame::HttpManager::Dispose();  // it would wait for answers that come no more
  GameFrame::DownloadManager::Shutdown();
  GameFrame::WebRequestManager::Shutdown();
}

}  // namespace Proj_Pvlo::Updates
