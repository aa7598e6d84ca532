/*
 * Keeps the output folder in step with what a run packs. The constructor loads the state of the
 * last run into before_; each added name then lands in files_, either carried over or stored anew.
 * Finish writes the lists from files_, removes stray files and saves files_ as the next state, so
 * it must come once, after all adding has ended. The lock covers the shared maps and the counter,
 * while bundles are made and written outside it so that threads don't wait for each other.
 */
#include "pack/output.h"

#include <sstream>

#include "framework/core/storage/md5_utils.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/bundle_names.h"
#include "resources/bundles/patch_manifest.h"

namespace pack {
namespace {

constexpr int kResourceVersion = 1;
constexpr const char* kState = ".pack-state";

}  // namespace

Output::Output(std::filesystem::path folder) : folder_(std::move(folder)) {
  std::filesystem::create_directories(folder_ / "System");
  ReadState();
}

std::filesystem::path Output::Stored(const std::string& name) const {
  return folder_ / "System" / bundles::BundleNames::StoredName(name);
}

// On true the old entry has already been carried into files_ and the caller is done; on false the
// caller must call Store. A file that was deleted is made again even if its key is the same.
bool Output::UpToDate(const std::string& name, const std::string& key) {
  std::lock_guard guard(lock_);
  if (files_.contains(name)) throw ContentError("two things are packed as \"" + name + "\"");
  auto known = before_.find(name);
  if (known == before_.end() || known->second.key != key || !std::filesystem::exists(Stored(name)))
    return false;
  // Takes over the old digest and size, so that Finish can list the file without reading it.
  files_[name] = known->second;
  return true;
}

void Output::Store(const std::string& name, const std::string& key, const std::string& bytes) {
  const bool wrote = WriteIfChanged(Stored(name), bytes);
  File file{key, GameFrame::MD5Utils::MD5(bytes), bytes.size()};
  std::lock_guard guard(lock_);
  // Adds 0 or 1: a bundle made again with the same bytes doesn't count as written.
  written_ += wrote;
  files_[name] = std::move(file);
}

void Output::AddBundle(const std::string& name, const std::string& key,
                       const std::function<bundles::BundleWriter()>& make, std::vector<std::string> needs) {
  // Noted before the check for changes, since the manifest must name the needs of unchanged
  // bundles too.
  if (!needs.empty()) {
    std::lock_guard guard(lock_);
    manifest_.needs[name] = std::move(needs);
  }
  if (!UpToDate(name, key)) Store(name, key, make().Bytes());
}

void Output::AddFile(const std::string& name, const std::string& bytes) {
  const std::string key = ContentHash(bytes);
  if (!UpToDate(name, key)) Store(name, key, bytes);
}

void Output::Finish(const std::string& gameName) {
  // The manifest is a bundle itself. It is added before files_ is walked below, so that the list
  // names it as well.
  const std::string needs = manifest_.ToText();
  AddBundle(gameName, ContentHash(needs), [&] {
    bundles::BundleWriter writer;
    writer.Add(std::string(bundles::BundleNames::kManifestAsset), bundles::AssetType::Manifest, needs);
    return writer;
  });
  GameFrame::PatchManifest list(kResourceVersion, std::to_string(kResourceVersion), true);
  std::set<std::filesystem::path> wanted;
  for (const auto& [name, file] : files_) {
    const std::string stored = bundles::BundleNames::StoredName(name);
    // Different names may lead to one stored name. This throws before the lists are written or any
    // file is removed.
    if (!wanted.insert(stored).second)
      throw ContentError("two bundles share the file " + stored + ", one is " + name);
    list.Add({name, stored, file.md5, file.size, kResourceVersion});
  }
  for (const char* const name : {"ABFiles.txt", "AssetFile_Local.db"})
    written_ += WriteIfChanged(folder_ / name, list.GetText());
  // Looks only into System, so the lists and the state beside it stay.
  for (const auto& entry : std::filesystem::directory_iterator(folder_ / "System"))
    if (!wanted.contains(entry.path().filename())) std::filesystem::remove(entry.path());
  WriteState();
}

// One line a file: name, key, digest, size, divided by tabs.
void Output::ReadState() {
  if (!std::filesystem::exists(folder_ / kState)) return;
  std::istringstream in(ReadFile(folder_ / kState));
  for (std::string line; std::getline(in, line);) {
    std::istringstream fields(line);
    std::string name, size;
    File file;
    std::getline(fields, name, '\t'), std::getline(fields, file.key, '\t'),
        std::getline(fields, file.md5, '\t');
    // A line without a readable size is skipped, and its file is then made again.
    if (fields >> file.size) before_[name] = file;
  }
}

void Output::WriteState() const {
  std::string text;
  for (const auto& [name, file] : files_)
    text += name + "\t" + file.key + "\t" + file.md5 + "\t" + std::to_string(file.size) + "\n";
  WriteIfChanged(folder_ / kState, text);
}

}  // namespace pack
