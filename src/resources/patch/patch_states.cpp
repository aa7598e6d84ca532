/*
 * Runs an update as a chain of steps, from the server's version record through the lists and
 * downloads to PatchManager::EndUpdate. Each step tells the listeners where it is, does its work
 * or asks for one thing, and goes to the next when the answer has come. The steps hand results on
 * through the manager: RemoteVersion, PersistentPatchManifest, NeedDownPatch, DownResult and
 * ErrorMsg. A missing answer seldom ends the chain, as stored lists can take its place; whether
 * the update has succeeded is decided at the end, by DownResult.
 */
#include "resources/patch/patch_states.h"

#include <algorithm>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

#include "framework/core/data/json.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "resources/net/web_request_event_args.h"
#include "resources/net/web_request_manager.h"
#include "resources/patch/patch_downloads.h"
#include "resources/patch/patch_manager.h"

namespace GameFrame {
namespace {

using Machine = IFsm<PatchManager>;

// 200 << 20 is 209715200, or 200 MiB.
constexpr uint64_t kRoomLeft = 200 << 20;  // bytes that an update leaves free on the disk

// A step asks for one thing at a time and goes on when that has come.
class PatchState : public FsmState<PatchManager>, public engine::Mortal {
 public:
  // Kept because answers arrive after OnEnter has returned and still have to change the state.
  // Owner, Log and GoTo can't be used before this.
  void OnInit(Machine* machine) override { machine_ = machine; }
  void OnEnter(Machine* machine) override { Log("Enter"); }
  void OnLeave(Machine* machine, bool) override { Log("Leave"); }

 protected:
  PatchManager& Owner() const { return *machine_->Owner(); }
  void Tell(PatchDownStatus status, const DownPatchInfo& info = {}) {
    Owner().PatchUpdateDoing(status, info);
  }
  template <class Next>
  void GoTo() {
    ChangeState<Next>(machine_);
  }

  // Nothing when there was no good answer.
  using Answered = std::function<void(const std::optional<std::string>& text)>;
  void Ask(const std::string& address, Answered answered);

 private:
  void Log(const char* what) const {
    CLog::LogProcedure(Utility::Text::Format("{0} '{1}' procedure.", what, machine_->NameOf(this)));
  }
  Machine* machine_ = nullptr;
};

// True for an empty or blank text and for one that starts with "null" after white space: in "
// null", start is 2 and the four characters from there match. For a blank text the search gives
// npos, which min turns into the size.
bool IsNothing(const std::string& json) {
  const size_t start = std::min(json.find_first_not_of(" \t\r\n"), json.size());
  return start == json.size() || json.compare(start, 4, "null") == 0;
}

// If the free space can't be found out, the update is tried all the same. Otherwise 50 MiB of
// files need more than 250 MiB free.
bool HasRoomFor(uint64_t bytes) {
  std::error_code error;
  const auto room = std::filesystem::space(GamePath::Instance().PatchAseetsPath(), error);
  return error || bytes + kRoomLeft < room.available;
}

struct FsmRequestGameVersion : PatchState {
  static constexpr const char* ClassName = "FsmRequestGameVersion";
  void OnEnter(Machine* machine) override;
  void Read(const std::optional<std::string>& text);
};

struct FsmReadLocalPatchManifest : PatchState {
  static constexpr const char* ClassName = "FsmReadLocalPatchManifest";
  void OnEnter(Machine* machine) override;
};

struct FsmGetWebPatchManifest : PatchState {
  static constexpr const char* ClassName = "FsmGetWebPatchManifest";
  void OnEnter(Machine* machine) override;
};

struct FsmCheckDownPatchManifest : PatchState {
  static constexpr const char* ClassName = "FsmCheckDownPatchManifest";
  void OnEnter(Machine* machine) override;
};

// What downloads, and tells how far that has come.
struct DownState : PatchState {
  explicit DownState(PatchDownStatus status) : status_(status) {}
  // Quiet until Fetch has been called, which in the media step is only after the list has come.
  void OnUpdate(Machine*, float, float) override {
    if (downloads_) Tell(status_, downloads_->Info());
  }
  // Takes its work from NeedDownPatch, which has to be filled before. `ended` may be called before
  // Start returns and change the state, so callers do nothing after this.
  void Fetch(const std::string& baseUrl, std::function<void(bool isWhole)> ended) {
    downloads_ = std::make_unique<PatchDownloads>(Owner().PatchCache);
    downloads_->Start(baseUrl, Owner().NeedDownPatch, std::move(ended));
  }

 private:
  const PatchDownStatus status_;
  std::unique_ptr<PatchDownloads> downloads_;
};

struct FsmDownPatchManifest : DownState {
  static constexpr const char* ClassName = "FsmDownPatchManifest";
  FsmDownPatchManifest() : DownState(PatchDownStatus::DownPatchManifest) {}
  void OnEnter(Machine* machine) override;
};

struct FsmGetWebPicturePatchManifest : DownState {
  static constexpr const char* ClassName = "FsmGetWebPicturePatchManifest";
  FsmGetWebPicturePatchManifest() : DownState(PatchDownStatus::VerifyPatchManifest) {}
  void OnEnter(Machine* machine) override;
  void Take(const std::string& text);
};

struct FsmUpdatePatchComplete : PatchState {
  static constexpr const char* ClassName = "FsmUpdatePatchComplete";
  void OnEnter(Machine* machine) override {
    PatchState::OnEnter(machine);
    Tell(PatchDownStatus::Complete);
    // Last, because a successful end can destroy the machine that this step belongs to.
    Owner().EndUpdate();
  }
};

// Calls `answered` with the text, or with nothing on failure. An address that isn't on the web is
// answered before Ask returns, so callers make it their last act: without a server the chain runs
// on from inside OnEnter.
void PatchState::Ask(const std::string& address, Answered answered) {
  if (!PatchHelper::IsWebAddress(address)) return answered(std::nullopt);
  const auto result = [self = engine::Handle<PatchState>(this), answered = std::move(answered)](
                          int32_t code, GameFrameEventArgs& args) {
    // The step may be gone when the answer comes, and the lambdas given to Ask hold a bare `this`;
    // the handle keeps them from being called then. Started is only a notice, the answer is still
    // to come.
    if (!self || code == WebRequestManager::Started) return;
    if (code == WebRequestManager::Succeeded)
      return answered(static_cast<WebRequestSuccessEventArgs&>(args).GetWebResponseBytes());
    // With Started and Succeeded dealt with, what is left is treated as a failure, and the cast
    // relies on that.
    const auto& failure = static_cast<WebRequestFailureEventArgs&>(args);
    CLog::Log(failure.ErrorMessage + " " + failure.WebRequestUri);
    answered(std::nullopt);
  };
  WebRequestManager::Instance().AddWebRequest(address, result);
}

void FsmRequestGameVersion::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Owner().PatchUpdateStart();
  Tell(PatchDownStatus::RequestGameVersion);
  Ask(PatchHelper::WebServerBaseUrl + PatchDefine::AppVersionInfo,
      [this](const std::optional<std::string>& text) { Read(text); });
}

// A server that can't be reached doesn't end the update: the empty record has version 0, and the
// stored list is used. A text that can't be parsed is treated alike. Only a blank or "null" answer
// ends it here, and as DownResult is still 0, EndUpdate reports ErrorMsg.
void FsmRequestGameVersion::Read(const std::optional<std::string>& text) {
  if (text && IsNothing(*text)) {
    Owner().ErrorMsg = "AppVersionInfo解析异常";
    return GoTo<FsmUpdatePatchComplete>();
  }
  Owner().SetRemoteVersion(text ? Tools::Json::ToObject<AppVersionInfo>(*text).value_or(AppVersionInfo())
                                : AppVersionInfo());
  GoTo<FsmReadLocalPatchManifest>();
}

void FsmReadLocalPatchManifest::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Tell(PatchDownStatus::ReadLocalPatchManifest);
  const std::string path = GamePath::Instance().StreamingAssetsPath() + "/" + PatchDefine::ShippedManifest;
  // If the file can't be read as a list, the one that TakeOver has set stays.
  if (auto shipped = PatchManager::ReadList(FileManager::ReadFileText(path)))
    Owner().StreamingPatchManifest = std::move(*shipped);
  else
    CLog::Warning("APP本地ABFile文件未找到");
  GoTo<FsmGetWebPatchManifest>();
}

void FsmGetWebPatchManifest::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Tell(PatchDownStatus::GetWebPatchManifest);
  auto stored = PatchManager::StoredList(PatchDefine::PreMainfestFile);
  // With version 7 stored, a server at 7 needs no request and one at 8 does. Without an answer
  // from the server ResVersion is 0, so a stored 7 is used offline as well.
  if (stored && stored->ResourceVersion >= Owner().RemoteVersion.ResVersion) {
    CLog::Log("使用沙盒补丁清单");
    Owner().PersistentPatchManifest = std::move(*stored);
    return GoTo<FsmCheckDownPatchManifest>();
  }
  CLog::Log("准备拉取服务器补丁清单");
  Ask(PatchHelper::ResWebUrl + PatchDefine::ServerManifest, [this](const std::optional<std::string>& text) {
    // Stored only after it has been read as a list, so a broken answer never replaces a good file.
    // Without a list PersistentPatchManifest stays as it was, and the chain goes on with that.
    if (auto list = text ? PatchManager::ReadList(*text) : std::nullopt) {
      Owner().PersistentPatchManifest = std::move(*list);
      Owner().StoreList(PatchDefine::PreMainfestFile, *text);
    } else {
      CLog::Warning("拉取web资源清单出错");
    }
    GoTo<FsmCheckDownPatchManifest>();
  });
}

void FsmCheckDownPatchManifest::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Tell(PatchDownStatus::CheckDownPatchManifest);
  auto& needed = Owner().NeedDownPatch;
  // Emptied first, as the list is a member of the manager and is filled again for the media.
  needed.clear();
  uint64_t bytes = 0;
  for (const auto& [name, element] : Owner().PersistentPatchManifest.DicPatchInfo()) {
    if (Owner().IsHere(element)) continue;
    needed.push_back(element);
    bytes += element.Size;
  }
  // With nothing to fetch the room doesn't matter, so a full disk can't fail an update that is
  // already here. Without room the download is skipped, DownResult stays 0 and the end is a
  // failure.
  if (needed.empty() || HasRoomFor(bytes)) return GoTo<FsmDownPatchManifest>();
  Owner().ErrorMsg = "There is no room for an update of " + std::to_string(bytes) + " bytes.";
  GoTo<FsmUpdatePatchComplete>();
}

void FsmDownPatchManifest::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Tell(PatchDownStatus::DownPatchManifest);
  // Becomes 1 or 0. Even if files are missing the media step follows; the failure is told only in
  // EndUpdate.
  Fetch(PatchHelper::ResWebUrl, [this](bool isWhole) {
    Owner().DownResult = isWhole;
    GoTo<FsmGetWebPicturePatchManifest>();
  });
}

void FsmGetWebPicturePatchManifest::OnEnter(Machine* machine) {
  PatchState::OnEnter(machine);
  Tell(PatchDownStatus::VerifyPatchManifest);
  const AppVersionInfo& remote = Owner().RemoteVersion;
  const auto stored = PatchManager::StoredList(PatchDefine::PrePLibMainfestFile);
  // Other than for bundles, an equal version is asked for again: with 5 stored, a server at 5 is
  // asked and one at 4 is not.
  if (remote.PictureLibraryURL.empty() ||
      (stored && stored->ResourceVersion > remote.PictureLibraryVersion)) {
    CLog::Log("使用沙盒图库补丁清单");
    return GoTo<FsmUpdatePatchComplete>();
  }
  CLog::Log("准备拉取服务器图库补丁清单");
  Ask(remote.PictureLibraryURL + PatchDefine::ServerLibrary, [this](const std::optional<std::string>& text) {
    if (text)
      Take(*text);
    else
      GoTo<FsmUpdatePatchComplete>();
  });
}

// The list is stored before TakeLibrary, which may keep the old one for the running game; the file
// then serves the next start.
void FsmGetWebPicturePatchManifest::Take(const std::string& text) {
  auto list = PatchManager::ReadList(text);
  if (!list) return GoTo<FsmUpdatePatchComplete>();
  Owner().StoreList(PatchDefine::PrePLibMainfestFile, text);
  Owner().NeedDownPatch = Owner().TakeLibrary(std::move(*list));
  // The result is ignored: media that fail here can be fetched when they are wanted, and
  // DownResult keeps what the bundles gave. The files lie right at the library address, without a
  // version folder.
  Fetch(Owner().RemoteVersion.PictureLibraryURL, [this](bool) { GoTo<FsmUpdatePatchComplete>(); });
}

}  // namespace

// Only creates the machine. The manager has to store the pointer before the first step runs, since
// Succeed destroys the machine through it.
IFsm<PatchManager>* MakePatchStates(PatchManager& manager) {
  return GameFrameEntry::GetModule<FsmManager>()->CreateFsm(
      &manager, MakeStates<PatchManager, FsmRequestGameVersion, FsmReadLocalPatchManifest,
                           FsmGetWebPatchManifest, FsmCheckDownPatchManifest, FsmDownPatchManifest,
                           FsmGetWebPicturePatchManifest, FsmUpdatePatchComplete>());
}
// Lives here because the step types are hidden in this file and the manager can't name the first
// one.
void StartPatchStates(IFsm<PatchManager>& machine) {
  machine.Start<FsmRequestGameVersion>();
}

}  // namespace GameFrame
