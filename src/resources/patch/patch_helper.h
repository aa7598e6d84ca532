#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/data/record.h"

namespace GameFrame {

// What a server tells a version of the game: how new its resources are and where they lie.
struct AppVersionInfo {
  std::string Platform, AppVersion;
  int32_t ResVersion = 0;
  std::string ResURL;
  bool IsForcedUpdate = false;
  int32_t PictureLibraryVersion = 0;
  std::string PictureLibraryURL, AppDownloadURL;
  GF_RECORD(Platform, AppVersion, ResVersion, ResURL, IsForcedUpdate, PictureLibraryVersion,
            PictureLibraryURL, AppDownloadURL)
};

// The files of an update. On a server:
//
//   Release/GAME/PLATFORM/PACKAGE/VERSION/AppVersionInfo.txt   the record above
//   ResURL 7/ABFiles.txt, ResURL 7/FILE…                       bundles of version 7, fetched by the update
//   PictureLibraryURL AssetFile_Server.db, PictureLibraryURL FILE…   media, fetched when they are wanted
//
// On the device the lists lie disguised in GamePath::PatchMainfestPath, all files in PatchAseetsPath.
struct PatchDefine {
  static constexpr const char* AppVersionInfo = "AppVersionInfo.txt";
  static constexpr const char* ServerManifest = "ABFiles.txt";
  static constexpr const char* ServerLibrary = "AssetFile_Server.db";
  static constexpr const char* ShippedManifest = "AssetFile_Local.db";
  static constexpr const char* PatchCache = "PatchCache.Cache";
  static constexpr const char* PreMainfestFile = "Mainfest.fest";
  static constexpr const char* PrePLibMainfestFile = "Plibr.fest";
  static constexpr const char* InUseFile = "InUse.fest";
};

// The addresses of updates.
struct PatchHelper {
  static inline std::string BaseUrl;           // of the server, with a final "/"; empty: there is none
  static inline std::string WebServerBaseUrl;  // below it, the folder of this version of the game
  static inline std::string ResWebUrl;         // of the newest bundles, once the server has told it

  static void InitPatchHelper(const std::string& packageName, const std::string& versionName);
  // "Release/GAME/PLATFORM/PACKAGE/VERSION/"
  static std::string VersionFolder(bool isRelease, const std::string& game, const std::string& packageName,
                                   const std::string& versionName);
  static std::string ResFolder(const AppVersionInfo& info);
  // What servers may name: nothing on this device.
  static bool IsWebAddress(std::string_view address);
};

}  // namespace GameFrame
