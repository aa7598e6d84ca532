/*
 * Holds the account as optional texts, so that a missing value can be told from an empty one.
 */
#pragma once

#include <optional>
#include <string>

#include "framework/core/data/record.h"

namespace GameFrame::Login {

// The account as the device knows it.
struct LoginUserData {
  using Text = std::optional<std::string>;
  Text userId, userName, password, nickName, icon, phone, age, gender, email, type, openId, unionId;
  Text qq_vipLevel, qq_yellowVipLevel, city, province, country, lon, lat, app_version, app_name, plat, ext,
      deviceId;
  // Util::ResolveUserInfo looks up these names in the device's text, so a field renamed here no
  // longer finds its value.
  GF_RECORD(userId, userName, password, nickName, icon, phone, age, gender, email, type, openId, unionId,
            qq_vipLevel, qq_yellowVipLevel, city, province, country, lon, lat, app_version, app_name, plat,
            ext, deviceId)
};

}  // namespace GameFrame::Login
