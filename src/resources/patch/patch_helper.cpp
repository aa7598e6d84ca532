/*
 * Puts together the addresses below which the files of an update are asked for, and tells web
 * addresses from others.
 */
#include "resources/patch/patch_helper.h"

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"

namespace GameFrame {

void PatchHelper::InitPatchHelper(const std::string& packageName, const std::string& versionName) {
  WebServerBaseUrl = BaseUrl + VersionFolder(GlobalData::IsReleaseVersion(), AppSetting::MineGameName(),
                                             packageName, versionName);
  // Empty until SetRemoteVersion fills it; a bare file name behind it is no web address, so the
  // steps get no answer for it.
  ResWebUrl.clear();
}

std::string PatchHelper::VersionFolder(bool isRelease, const std::string& game,
                                       const std::string& packageName, const std::string& versionName) {
  return std::string(isRelease ? "Release" : "Test") + "/" + game + "/" + AppSetting::PlatformName + "/" +
         packageName + "/" + versionName + "/";
}

// Adds no slash before the number: a ResURL ending in "res/" and version 7 give "res/7/".
std::string PatchHelper::ResFolder(const AppVersionInfo& info) {
  return info.ResURL + std::to_string(info.ResVersion) + "/";
}

bool PatchHelper::IsWebAddress(std::string_view address) {
  return address.starts_with("http://") || address.starts_with("https://");
}

}  // namespace GameFrame
