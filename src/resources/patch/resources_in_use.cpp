/*
 * Keeps an encrypted record of the bundle list in use and the one before it, and decides at each
 * start which one the game runs on. Load comes first and counts the starts of an unconfirmed list;
 * Confirm ends the counting. Take stores a newer list, and GoBack returns to the earlier one and
 * refuses the version it leaves. manifest_ is what this run uses and may differ from the text
 * stored in record_.
 */
#include "resources/patch/resources_in_use.h"

#include <utility>

#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/patch/patch_helper.h"

namespace GameFrame {
namespace {

constexpr int32_t kMostStarts = 2, kConfirmed = -1;

std::string Path() {
  return GamePath::Instance().PatchMainfestPath() + PatchDefine::InUseFile;
}

PatchManifest Parse(const std::string& text) {
  try {
    return text.empty() ? PatchManifest() : PatchManifest(text);
  } catch (const GameFrameException& error) {
    CLog::Error(error.what());
    return {};
  }
}

}  // namespace

void ResourcesInUse::Load(const std::string& shippedDigest) {
  auto stored = Tools::Json::ToObject<Record>(FileManager::ReadFilByEncrypt(Path()));
  isForShipped_ = stored && stored->Shipped == shippedDigest;
  record_ = isForShipped_ ? std::move(*stored) : Record{shippedDigest};
  manifest_ = Parse(record_.Manifest);
  before_ = Parse(record_.Before);
  runsNewest_ = hasBegunWithIt_ = true;
  if (record_.Manifest.empty() || record_.Starts == kConfirmed) return;
  if (record_.Starts >= kMostStarts) {
    GoBack();
  } else {
    // A run that ends before Confirm has still been counted. A new list goes 0, 1, 2 over two
    // starts, and the third Load finds 2 and goes back.
    ++record_.Starts;
    Save();
  }
}

void ResourcesInUse::Save() const {
  engine::files::ReplaceLater(Path(), FileManager::EncryptString(Tools::Json::ToJson(record_)));
}

void ResourcesInUse::Keep() {
  if (!std::exchange(isForShipped_, true)) Save();
}

bool ResourcesInUse::Take(const PatchManifest& manifest, bool now) {
  if (manifest.ResourceVersion == record_.Refused) return false;
  std::string text = manifest.GetText();
  if (text != record_.Manifest) {
    runsNewest_ = hasBegunWithIt_ = false;
    record_.Starts = 0;
    const std::string last = std::exchange(record_.Manifest, text);
    // Only a list that has worked becomes the fallback. If A worked and C replaces B before B is
    // confirmed, Before stays A.
    if (std::exchange(record_.HasWorked, false)) {
      record_.Before = last;
      before_ = Parse(last);
    }
    isForShipped_ = true;
    Save();
  }
  if (!now) return false;
  runsNewest_ = true;
  // Compared with what is loaded, not with what is stored, so a list taken earlier for the next
  // start can still be switched to now.
  if (text == manifest_.GetText()) return false;
  manifest_ = manifest;
  return true;
}

bool ResourcesInUse::GoBack() {
  // A run that does not use the stored list says nothing against it.
  if (!runsNewest_ || record_.Manifest.empty()) return false;
  record_.Refused = Parse(record_.Manifest).ResourceVersion;
  record_.Manifest = std::exchange(record_.Before, "");
  record_.Starts = 0;
  record_.HasWorked = !record_.Manifest.empty();
  manifest_ = std::exchange(before_, {});
  CLog::Error("The game can't run with version " + std::to_string(record_.Refused) +
              " of its resources and goes back to what it had.");
  Save();
  return true;
}

void ResourcesInUse::LeaveOut() {
  manifest_ = {};
  runsNewest_ = hasBegunWithIt_ = false;
}

void ResourcesInUse::Confirm() {
  if (!runsNewest_ || record_.Manifest.empty() || record_.Starts == kConfirmed) return;
  // What was loaded before it came has yet to be tried.
  if (hasBegunWithIt_) record_.Starts = kConfirmed;
  record_.HasWorked = true;
  Save();
}

void ResourcesInUse::SetLibraryUrl(const std::string& url) {
  if (std::exchange(record_.LibraryUrl, url) != url && isForShipped_) Save();
}

}  // namespace GameFrame
