/*
 * Keeps an index of downloaded files by the digest of their content, in memory and encrypted on
 * the disk. Loading checks each entry against its file, and adding or removing entries saves the
 * index when their number has changed. Placed decides the name under which content is stored, and
 * the stored entry keeps that name, so paths of known files must be taken from the entry and not
 * from the caller's element.
 */
#include "resources/patch/patch_cache.h"

#include <algorithm>
#include <filesystem>
#include <set>
#include <system_error>

#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "resources/patch/patch_helper.h"

namespace GameFrame {
namespace {

std::string IndexPath() {
  return GamePath::Instance().PatchMainfestPath() + PatchDefine::PatchCache;
}

std::string PathBelow(const PatchElement& element) {
  return engine::files::Inside(GamePath::Instance().PatchAseetsPath(), element.ObfuscatorName).value_or("");
}

}  // namespace

PatchCache PatchCache::LoadCache() {
  PatchCache cache;
  // SaveCache leaves its writing to ReplaceLater, so what is still pending has to reach the disk
  // before the index is read.
  engine::files::Flush();
  const auto elements =
      Tools::Json::ToObject<std::vector<PatchElement>>(FileManager::ReadFilByEncrypt(IndexPath()));
  // An index that can't be read gives an empty cache, and the files count as not downloaded.
  if (!elements) return cache;
  for (const PatchElement& element : *elements) {
    // Compares sizes only; the content isn't read here.
    if (engine::files::Size(PathBelow(element)) != static_cast<int64_t>(element.Size)) continue;
    if (cache.ContainsByMD5(element)) CLog::Warning("缓存的资源清单中有重复的Key：" + element.EName);
    // For a repeated digest the later entry wins.
    cache.dicPatchInfo_[element.MD5] = element;
  }
  return cache;
}

void PatchCache::SaveCache() const {
  std::vector<PatchElement> elements;
  for (const auto& [digest, element] : dicPatchInfo_) elements.push_back(element);
  engine::files::ReplaceLater(IndexPath(), FileManager::EncryptString(Tools::Json::ToJson(elements)));
  CLog::Log("Save cache to disk.");
}

void PatchCache::CacheDownloadPatchFiles(const std::vector<PatchElement>& elements) {
  const size_t before = dicPatchInfo_.Count();
  // Placed runs anew for each element and so sees the names taken earlier in the same batch.
  for (const PatchElement& element : elements) dicPatchInfo_.Add(element.MD5, Placed(element));
  if (dicPatchInfo_.Count() > before) SaveCache();
}

void PatchCache::RemoveCashPatchFiles(const std::vector<PatchElement>& elements) {
  const size_t before = dicPatchInfo_.Count();
  std::vector<std::string> paths;
  for (const PatchElement& element : elements) {
    // The stored entry may have a longer name than the element passed in. Its path is taken before
    // Remove, which ends the entry.
    if (const PatchElement* const own = dicPatchInfo_.Find(element.MD5)) paths.push_back(PathBelow(*own));
    dicPatchInfo_.Remove(element.MD5);
  }
  if (dicPatchInfo_.Count() < before) SaveCache();
  // Deleted after the entries are gone: a file that can't be deleted now is named by none, and
  // RemoveLeftovers finds it later.
  for (const std::string& path : paths) FileManager::DelFile(path);
}

void PatchCache::RemoveLeftovers() const {
  namespace fs = std::filesystem;
  std::set<fs::path> own;
  for (const auto& [digest, element] : dicPatchInfo_) own.insert(PathBelow(element));
  // Gathered first and deleted afterwards, since it is unspecified whether a directory iterator
  // notices changes made while it runs.
  std::vector<fs::path> leftovers;
  std::error_code error;
  // With an error code, a missing folder ends the loop instead of throwing.
  for (fs::recursive_directory_iterator file(GamePath::Instance().PatchAseetsPath(), error), end;
       !error && file != end; file.increment(error))
    if (file->is_regular_file(error) && !own.contains(file->path())) leftovers.push_back(file->path());
  for (const fs::path& path : leftovers) fs::remove(path, error);
}

// Known content keeps its stored entry. New content whose name is taken gets its digest added: if
// "a.bundle" is there with other content, an element with the digest "x2" becomes "a.bundle-x2".
PatchElement PatchCache::Placed(PatchElement element) const {
  if (const PatchElement* const own = dicPatchInfo_.Find(element.MD5)) return *own;
  const auto hasItsName = [&](const auto& entry) {
    return entry.second.ObfuscatorName == element.ObfuscatorName;
  };
  if (std::any_of(dicPatchInfo_.begin(), dicPatchInfo_.end(), hasItsName))
    element.ObfuscatorName += "-" + element.MD5;
  return element;
}

std::string PatchCache::PathOf(const PatchElement& element) const {
  return PathBelow(Placed(element));
}

}  // namespace GameFrame
