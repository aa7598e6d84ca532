/*
 * Finds files that come with the app and keeps an unpacked copy of the level archive.
 * InitZipConfig compares the archive's MD5 with the one noted in the preferences and unpacks when
 * they differ or the folder is missing. ReadConfig then takes a level from that folder, mended
 * first if need be, and falls back on the archive itself. GetConfuseOrNetStr serves other content,
 * looking among the shipped files and leaving media to the download control.
 */
#include "game/play/level/media/shipped_files.h"

#include <zip.h>

#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>

#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/files/many_files.h"
#include "engine/prefs/prefs.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/text/clog.h"
#include "game/config/shared/game_state.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/resources_module.h"
#include "resources/media/download_control.h"

namespace Proj_Pvlo {

namespace files = engine::files;
using GameFrame::CLog;
using GameFrame::DownloadControl;

namespace {

constexpr const char* kVersionKey = "Proj_Pvlo.Level.ZipConfigVersion";
// 16 << 20 is 16777216 bytes, the most that ReadEntry is asked to hold in memory for one file.
constexpr zip_uint64_t kLargestFile = 16 << 20;

// As shipped, or as it came with the last update.
std::string ArchivePath() {
  const auto& services = GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->bundleServices;
  return services ? services->GetAssetBundleInfo("LevelConfig.zip").LocalPath : "";
}
std::string Folder() {
  return GameFrame::GamePath::Instance().MineGameDataBasePath() + "LevelConfig";
}

using Archive = std::unique_ptr<zip_t, void (*)(zip_t*)>;
// The archive is only read, so zip_discard closes it without writing. The pointer is null when
// zip_open fails, and callers must test it.
Archive OpenArchive(const std::string& path) {
  return {zip_open(path.c_str(), ZIP_RDONLY, nullptr), zip_discard};
}

std::string ReadEntry(zip_t& archive, zip_uint64_t index, zip_uint64_t size) {
  const std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> file(zip_fopen_index(&archive, index, 0),
                                                               zip_fclose);
  std::string bytes(size, '\0');
  // zip_fread returns the number of bytes read or -1, so a short read counts as damage just as an
  // error does. An empty file passes with 0 == 0.
  if (!file || zip_fread(file.get(), bytes.data(), size) != static_cast<zip_int64_t>(size))
    throw std::runtime_error("a file in it is damaged");
  return bytes;
}

// Beside the old files first, which are replaced when all is there.
void Unpack(const std::string& path, const std::string& folder) {
  const std::string fresh = folder + ".new";
  // Clears what an attempt that was cut off may have left.
  files::Delete(fresh);
  files::MakeFolder(fresh);
  const Archive archive = OpenArchive(path);
  if (!archive) throw std::runtime_error("it is no archive");
  const zip_int64_t count = zip_get_num_entries(archive.get(), 0);
  for (zip_int64_t i = 0; i < count; ++i) {
    zip_stat_t about;
    if (zip_stat_index(archive.get(), i, 0, &about) != 0) throw std::runtime_error("its list is damaged");
    const std::string name = about.name;
    if (name.ends_with('/')) continue;
    const auto place = files::Inside(fresh, name);
    // One refused name or oversized file ends the whole unpacking while the old folder is still
    // untouched.
    if (!place || about.size > kLargestFile) throw std::runtime_error("it must not hold " + name);
    files::Put(*place, ReadEntry(*archive, i, about.size));  // a power cut's harm is mended by GetUnzipConfig
  }
  // If the app ends between these two steps there is no folder, which InitZipConfig notices at the
  // next start and unpacks again.
  files::Delete(folder);
  std::filesystem::rename(fresh, folder);
}

// "" when there is none.
std::string ArchiveVersion() {
  // The hash covers the whole archive, so a change to its bytes makes a new version, and each call
  // reads all of it.
  const auto archive = files::Read(ArchivePath());
  return archive ? GameFrame::MD5Utils::MD5(*archive) : "";
}

std::optional<std::string> ReadShipped(const std::string& name) {
  const Archive archive = OpenArchive(ArchivePath());
  zip_stat_t about;
  // Nullopt means that the archive or the file can't be found or is too large; damage found by
  // ReadEntry throws instead, so callers need a try.
  if (!archive || zip_stat(archive.get(), name.c_str(), 0, &about) != 0 || about.size > kLargestFile)
    return std::nullopt;
  return ReadEntry(*archive, about.index, about.size);
}

void Mend(const std::string& name, const std::string& path) {
  if (ArchiveVersion() != engine::Prefs().GetText(kVersionKey)) return;  // the files come from another one
  try {
    const auto shipped = ReadShipped(name);
    // A missing file is written again too, as an empty optional never equals one that holds a
    // value.
    if (!shipped || files::Read(path) == shipped) return;
    CLog::Warning("Unpacked again, it was damaged: " + path);
    files::Replace(path, *shipped);
  } catch (const std::exception& error) {
    CLog::Error(path + " can't be mended: " + error.what());
  }
}

}  // namespace

std::string NOABFileConfuseReader::GetConfuseOrNetStr(const std::string& requestPath,
                                                      const LoadOver& loadOver) {
  const auto place =
      files::Inside(files::ContentFolder() + "/System", bundles::BundleNames::StoredName(requestPath));
  const bool isShipped = place && !requestPath.ends_with('/') && files::Exists(*place);
  if (!bundles::BundleNames::IsMedia(requestPath)) {
    // What isn't media is answered at once: the callback runs before this returns.
    if (loadOver) loadOver(requestPath, isShipped);
    return isShipped ? *place : "";
  }
  // What was shipped also stands in for a newer one that doesn't come.
  DownloadControl::RequestResult result;
  if (loadOver)
    result = [loadOver, isShipped](const std::string& path, bool isHere) {
      loadOver(path, isHere || isShipped);
    };
  const std::string path = DownloadControl::I().RequestLoadAseet(requestPath, std::move(result));
  // While a download is awaited the empty path is returned even if a shipped file exists, and the
  // callback tells when to ask again. A call without a callback gets the shipped file right away.
  const bool isAwaited = loadOver && DownloadControl::I().DownProgress(requestPath);
  return path.empty() && isShipped && !isAwaited ? *place : path;
}

engine::Routine ZipLevelConfig::InitZipConfig(std::function<void()> unzipOverCallBack) {
  const std::string path = ArchivePath();
  const std::string version = ArchiveVersion();
  const bool isCurrent =
      engine::Prefs().GetText(kVersionKey) == version && std::filesystem::is_directory(Folder());
  if (version.empty()) {
    CLog::Error("There are no levels: " + path + " can't be read.");
  } else if (!isCurrent) {
    Msg::Loading_ShowLoadingState.Send(LoadingState::UnZipAsset);
    // Lets the frame with the loading message finish before Unpack blocks this routine.
    co_await engine::FrameEnd();
    try {
      Unpack(path, Folder());
      // Noted only after Unpack has succeeded, so a failure leads to another attempt at the next
      // start.
      engine::Prefs().SetText(kVersionKey, version);
      engine::Prefs().Save();
    } catch (const std::exception& error) {
      files::Delete(Folder() + ".new");
      CLog::Error("The levels stay as they were, " + path + " can't be unpacked: " + error.what());
    }
  }
  // Called even after a failure, as ReadConfig can still read levels from the old folder or
  // straight from the archive.
  if (unzipOverCallBack) unzipOverCallBack();
}

bool ZipLevelConfig::IsHere(const std::string& fileName) {
  const auto path = files::Inside(Folder(), fileName);
  return path && files::Exists(*path);
}

std::string ZipLevelConfig::GetUnzipConfig(const std::string& fileName) {
  const auto path = files::Inside(Folder(), fileName);
  if (path) Mend(fileName, *path);
  // An empty answer means that the name was refused; a path is no promise that a file is there.
  return path.value_or("");
}

std::optional<std::string> ZipLevelConfig::ReadConfig(const std::string& fileName) {
  // Each call passes through Mend, which hashes the archive again, so results are worth keeping,
  // as GetMusicRows does.
  if (auto unpacked = files::Read(GetUnzipConfig(fileName))) return unpacked;
  try {
    return ReadShipped(fileName);
  } catch (const std::exception& error) {
    CLog::Error(fileName + " can't be unpacked: " + error.what());
    return std::nullopt;
  }
}

}  // namespace Proj_Pvlo
