#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Every call that the game can make to the device, one row each, grouped by the manager that offers it:
//
//   CALL(device class, flags, result, operation, (parameters), (their names))
//
// The device's method has the operation's name with a small first letter. Operations, log lines, masking, the
// table in call_table.h and the probe come from these rows. Flags are those of CallFlags.

// clang-format off
#define SDK_TOOL_CALLS(CALL)                                                                                        \
  CALL(Game, 0, void, VibrateStatic, (int64_t milliseconds, int32_t shakeLevel), (milliseconds, shakeLevel))        \
  CALL(Game, 0, void, ShowToast, (std::string_view msg), (msg))                                                     \
  CALL(Game, 0, void, ShowExitDialog, (), ())                                                                       \
  CALL(Game, 0, void, OpenUrl, (std::string_view url), (url))                                                       \
  CALL(Game, Secret, void, CopyMsgToClipboard, (std::string_view msg), (msg))                                       \
  CALL(Game, Secret, std::string, GetClipboardMsg, (), ())                                                          \
  CALL(Game, 0, void, Copy2SystemDCIM, (std::string_view copyFile), (copyFile))                                     \
  CALL(Game, 0, void, GotoAppStore, (std::string_view packageName), (packageName))                                  \
  CALL(Game, 0, std::string, GetNetworkTypeStatic, (), ())                                                          \
  CALL(Game, 0, bool, IsShowPolicy, (), ())                                                                         \
  CALL(Game, 0, void, GotoTermsServiceStatic, (), ())                                                               \
  CALL(Game, 0, void, GotoPrivacyPolicyStatic, (), ())                                                              \
  CALL(Game, 0, void, OpenApp, (int32_t id), (id))                                                                  \
  CALL(Game, 0, bool, IsAppInstalled, (int32_t id), (id))                                                           \
  CALL(Game, 0, bool, IsShowRealNameRegistration, (), ())                                                           \
  CALL(Game, 0, bool, IsShowContactInformation, (), ())                                                             \
  CALL(Game, 0, int32_t, GetDurationTimeStatic, (), ())                                                             \
  CALL(Game, 0, bool, OnlineResStatic, (), ())                                                                      \
  CALL(Game, 0, void, VntGameStart, (), ())                                                                         \
  CALL(Game, 0, void, PreloadEffect, (std::string_view path), (path))                                               \
  CALL(Game, ManagerLine, int32_t, PlayEffect, (std::string_view path, bool isLoop), (path, isLoop))                \
  CALL(Game, ManagerLine, int32_t, PlayEffect,                                                                      \
       (std::string_view path, bool isLoop, float pitch, float pan, float gain), (path, isLoop, pitch, pan, gain))  \
  CALL(Game, 0, void, PauseEffect, (int32_t soundId), (soundId))                                                    \
  CALL(Game, 0, void, ResumeEffect, (int32_t soundId), (soundId))                                                   \
  CALL(Game, 0, void, StopEffect, (int32_t soundId), (soundId))                                                     \
  CALL(Game, ManagerLine, float, GetEffectsVolume, (), ())                                                          \
  CALL(Game, 0, void, SetEffectsVolume, (float volume), (volume))                                                   \
  CALL(Game, 0, void, UnloadEffect, (std::string_view path), (path))                                                \
  CALL(Game, 0, void, PauseAllEffects, (), ())                                                                      \
  CALL(Game, 0, void, ResumeAllEffects, (), ())                                                                     \
  CALL(Game, 0, void, StopAllEffects, (), ())                                                                       \
  CALL(Game, 0, void, SetAudioFocus, (bool isAudioFocus), (isAudioFocus))                                           \
  CALL(Game, 0, void, End, (), ())                                                                                  \
  CALL(Game, 0, int32_t, GetDaysByFirstLaunch, (), ())                                                              \
  CALL(Game, 0, bool, IsDebugVersion, (), ())                                                                       \
  CALL(Game, 0, int32_t, GetGameBanHaoType, (), ())                                                                 \
  CALL(Game, 0, void, ShowGameBanHao, (), ())                                                                       \
  CALL(Game, 0, std::string, CreateQRcodeSyncStatic,                                                                \
       (std::string_view content, int32_t widthPix, int32_t heightPix, int32_t padding),                            \
       (content, widthPix, heightPix, padding))                                                                     \
  CALL(Game, 0, std::string, CreateQRcodeAsyncStatic,                                                               \
       (std::string_view content, int32_t widthPix, int32_t heightPix, int32_t padding),                            \
       (content, widthPix, heightPix, padding))                                                                     \
  CALL(Game, Secret, std::string, CheckSensitiveWord, (std::string_view content), (content))                        \
  CALL(Game, 0, void, ShowUnionGameStatic, (int32_t gameType, std::string_view gameName), (gameType, gameName))     \
  CALL(Game, 0, void, GoUnionGameHomeStatic, (), ())                                                                \
  CALL(Game, 0, int32_t, GetGameHomePageEngineStatic, (), ())                                                       \
  CALL(Game, 0, int32_t, IsAllowedUserNotificationStatic, (), ())                                                   \
  CALL(Game, 0, void, ShowAllowedUserNotificationStatic, (), ())                                                    \
  CALL(Game, 0, void, CancelUserNotificationInfoStatic, (), ())                                                     \
  CALL(Game, 0, void, CreateUserNotificationInfoStatic,                                                             \
       (std::string_view title, std::string_view content, std::string_view dateStr, int32_t type),                  \
       (title, content, dateStr, type))                                                                             \
  CALL(Game, 0, void, CreateBadgeNumberNotificationInfoStatic, (std::string_view dateStr), (dateStr))               \
  CALL(Game, 0, std::string, GetPreviousVersion, (), ())                                                            \
  CALL(Game, 0, int32_t, GetNetworkingStateStatic, (), ())                                                          \
  CALL(Game, 0, std::string, GetShiLingTiShiStatic, (), ())                                                         \
  CALL(Activity, 0, void, SetAppDebugStatic, (int32_t debug), (debug))                                              \
  CALL(Activity, 0, int32_t, GetAppDebugStatic, (), ())                                                             \
  CALL(Game, ManagerLine, bool, CanShowOppoGameCenterStatic, (), ())                                                \
  CALL(Game, 0, void, OpenOppoGameCenterStatic, (), ())                                                             \
  CALL(Game, 0, int32_t, GetKeyboardHeightStatic, (), ())                                                           \
  CALL(Game, 0, int32_t, GetPhotoCameraAuthorizationStateStatic, (int32_t ptype), (ptype))                          \
  CALL(Game, 0, void, ShowPhotoCameraAuthorizationStatic, (int32_t ptype), (ptype))

#define SDK_APP_INFO_CALLS(CALL)                                                                                    \
  CALL(Game, 0, std::string, GetPackageName, (), ())                                                                \
  CALL(Game, 0, std::string, GetVersionName, (), ())                                                                \
  CALL(Game, 0, std::string, GetInstallVersion, (), ())                                                             \
  CALL(Game, 0, bool, IsInstallVersion, (), ())                                                                     \
  CALL(Game, 0, std::string, GetAppChannel, (), ())                                                                 \
  CALL(Game, 0, int32_t, GetAppChannelId, (), ())                                                                   \
  CALL(Game, 0, void, SetAppChannelId, (int32_t channelId), (channelId))                                            \
  CALL(Game, 0, bool, IsFirstStartVer, (), ())                                                                      \
  CALL(Game, 0, int32_t, GetStartNum, (), ())                                                                       \
  CALL(Game, 0, int64_t, GetFirstInstallTime, (), ())                                                               \
  CALL(Game, 0, int32_t, GetScreenWidth, (), ())                                                                    \
  CALL(Game, 0, int32_t, GetScreenHeight, (), ())                                                                   \
  CALL(Game, 0, int32_t, GetSystemLanguage, (), ())                                                                 \
  CALL(Game, Secret, std::string, GetDeviceId, (), ())                                                              \
  CALL(Game, Secret, std::string, GetUUID, (), ())                                                                  \
  CALL(Game, 0, bool, IsWifi, (), ())                                                                               \
  CALL(Game, 0, bool, IsRootSystem, (), ())                                                                         \
  CALL(Game, 0, std::string, GetOsCountryCode, (), ())                                                              \
  CALL(Game, 0, int32_t, GetPublishCountryCode, (), ())                                                             \
  CALL(Game, Secret, std::string, GetPhoneInfo, (), ())                                                             \
  CALL(Game, Secret, std::string, GetLocalMacAddress, (), ())                                                       \
  CALL(Game, Secret | ManagerLine, std::string, GetAndroidId, (), ())                                               \
  CALL(Game, Secret | ManagerLine, std::string, GetIMEI, (), ())                                                    \
  CALL(Game, Secret | ManagerLine, std::string, GetIMSI, (), ())                                                    \
  CALL(Game, 0, int64_t, GetAppBuildTime, (), ())                                                                   \
  CALL(Game, ManagerLine, int32_t, GetATTrackStateStatic, (), ())                                                   \
  CALL(Game, ManagerLine, void, ShowAllowedUserATTrackStatic, (), ())                                               \
  CALL(Game, 0, void, ShowPreferences, (), ())                                                                      \
  CALL(Game, 0, int32_t, GetSDAvailableSizeStatic, (), ())                                                          \
  CALL(Game, 0, int32_t, GetDesignModeStatic, (), ())                                                               \
  CALL(Game, 0, bool, ShowMoreGameStatic, (), ())                                                                   \
  CALL(Activity, 0, std::string, GetOnlineConfigParams, (std::string_view param), (param))                          \
  CALL(Activity, 0, std::string, GetOnlineConfigParamsByAppVer, (std::string_view param), (param))                  \
  CALL(Game, 0, void, SetGameId, (int32_t gameId), (gameId))                                                        \
  CALL(Game, 0, int32_t, GetDeviceLocalStatic, (), ())                                                              \
  CALL(Game, 0, void, JumpToAppSetting, (), ())                                                                     \
  CALL(Game, 0, void, GetOnlineOsCountryCode, (), ())

#define SDK_USER_CALLS(CALL)                                                                                        \
  CALL(Game, 0, bool, IsShowShare, (), ())                                                                          \
  CALL(Game, 0, int32_t, GetShareMode, (), ())                                                                      \
  CALL(Game, Secret, void, ShareImage,                                                                              \
       (std::string_view title, std::string_view content, std::string_view url, std::string_view imgFile),          \
       (title, content, url, imgFile))                                                                              \
  CALL(Game, Secret, void, ShareText, (std::string_view title, std::string_view content, std::string_view url),     \
       (title, content, url))                                                                                       \
  CALL(Game, Secret, std::string, GetShareUrl, (), ())                                                              \
  CALL(Share, Secret, void, ShareApp,                                                                               \
       (int32_t Sharetype, std::string_view title, std::string_view content, std::string_view imgFile,              \
        const std::vector<std::string>& Args, int32_t count),                                                       \
       (Sharetype, title, content, imgFile, Args, count))                                                           \
  CALL(Game, 0, bool, ShowLogin, (), ())                                                                            \
  CALL(Game, 0, void, LoginComStatic, (int32_t inOrOut), (inOrOut))                                                 \
  CALL(Game, 0, bool, IsShowFeedback, (), ())                                                                       \
  CALL(Game, 0, void, ShowFeedback, (), ())                                                                         \
  CALL(Game, 0, void, ShowUpdateDalogStatic, (), ())                                                                \
  CALL(Game, 0, bool, IsRequestLocationInEeaOrUnknownStatic, (), ())                                                \
  CALL(Game, 0, void, ShowGDPRDialogStatic, (), ())                                                                 \
  CALL(Game, 0, bool, IsShowEvaluate, (), ())                                                                       \
  CALL(Game, 0, int32_t, GetEvaluateMode, (), ())                                                                   \
  CALL(Game, 0, void, ShowEvaluate, (), ())                                                                         \
  CALL(Game, 0, void, CheckNeedCertification, (), ())                                                               \
  CALL(Game, 0, void, ShowCertification, (), ())                                                                    \
  CALL(Game, 0, int32_t, LoginServerStateStatic, (), ())                                                            \
  CALL(Game, 0, void, LoginAppServerStatic, (), ())                                                                 \
  CALL(Game, Secret, void, LoginUploadUserDataStatic, (std::string_view keyInfo, std::string_view valueInfo),       \
       (keyInfo, valueInfo))                                                                                        \
  CALL(Game, 0, void, LoginGetUserDataStatic, (std::string_view keyInfo), (keyInfo))                                \
  CALL(Game, Secret, std::string, LoginGetCurrentUserInfo, (), ())                                                  \
  CALL(Game, 0, void, LoginDismissDialog, (), ())                                                                   \
  CALL(Game, 0, int32_t, GetUnderAgeLimitLevelStatic, (), ())                                                       \
  CALL(Game, 0, void, ShowEligibleAgeAlertStatic, (), ())                                                           \
  CALL(Game, ManagerLine, int32_t, GetOrganicInstallStatic, (), ())                                                 \
  CALL(Game, ManagerLine, void, GameServiceUnlockAchievements,                                                      \
       (int32_t atype, std::string_view achievementId, int32_t increment), (atype, achievementId, increment))       \
  CALL(Game, ManagerLine, void, GameServiceShowAchievements, (), ())                                                \
  CALL(Game, ManagerLine, bool, GameServiceIsShowAchievements, (), ())

#define SDK_ADS_CALLS(CALL)                                                                                         \
  CALL(Ads, 0, void, ShowBannerStatic, (int32_t pos), (pos))                                                        \
  CALL(Ads, 0, void, ShowBannerStatic, (int32_t pos, bool filterHighMemorySDK), (pos, filterHighMemorySDK))         \
  CALL(Ads, 0, void, HideBannerStatic, (), ())                                                                      \
  CALL(Ads, 0, void, ShowInterstitialStatic, (std::string_view game), (game))                                       \
  CALL(Ads, 0, bool, IsShowVideoStatic, (), ())                                                                     \
  CALL(Ads, 0, bool, IsVideoReadyStatic, (), ())                                                                    \
  CALL(Ads, 0, void, ShowVideoStatic, (int32_t flag), (flag))                                                       \
  CALL(Ads, 0, void, SetRemoveAdsStatic, (), ())                                                                    \
  CALL(Ads, 0, int32_t, GetRemoveAdsState, (), ())                                                                  \
  CALL(Ads, 0, bool, IsOpenRemoveAds, (), ())                                                                       \
  CALL(Ads, 0, void, SetRestoreAdsStatic, (), ())                                                                   \
  CALL(Ads, 0, int32_t, GetVideoStatus, (), ())                                                                     \
  CALL(Ads, 0, float, GetBannerSizeScale, (int32_t pos), (pos))                                                     \
  CALL(Feed, 0, int32_t, GetAdsStatusStatic, (int32_t scene, int32_t id), (scene, id))                              \
  CALL(Feed, 0, int32_t, ShowAdsStatic,                                                                             \
       (int32_t scene, int32_t id, const std::vector<int32_t>& rootRect, const std::vector<int32_t>& pictureRect,   \
        const std::vector<int32_t>& footerRect, const std::vector<int32_t>& titleColor,                             \
        const std::vector<int32_t>& actionBackgroundColor, const std::vector<int32_t>& actionColor),                \
       (scene, id, rootRect, pictureRect, footerRect, titleColor, actionBackgroundColor, actionColor))              \
  CALL(Feed, 0, void, RemoveAdsWidgetStatic, (int32_t index), (index))                                              \
  CALL(Feed, 0, void, SetAdsVisibleStatic, (int32_t index, bool visible), (index, visible))

#define SDK_REPORT_CALLS(CALL)                                                                                      \
  CALL(Activity, 0, void, OnEvent, (std::string_view event_id, std::string_view label), (event_id, label))          \
  CALL(Activity, 0, void, OnEvent, (std::string_view event_id, std::string_view label, int32_t n),                  \
       (event_id, label, n))                                                                                        \
  CALL(Activity, 0, void, OnEventDuration, (std::string_view event_id, int32_t ms), (event_id, ms))                 \
  CALL(Activity, 0, void, OnEventDuration, (std::string_view event_id, std::string_view label, int32_t ms),         \
       (event_id, label, ms))                                                                                       \
  CALL(Activity, 0, void, OnEventOnlyOnce, (std::string_view event_id, std::string_view label), (event_id, label))  \
  CALL(Activity, 0, void, OnEventOnlyOnce, (std::string_view event_id, std::string_view label, int32_t n),          \
       (event_id, label, n))                                                                                        \
  CALL(Activity, 0, void, OnNewEvent, (std::string_view eventId), (eventId))                                        \
  CALL(Activity, 0, void, OnNewEvent, (std::string_view eventId, std::string_view jsonProperties),                  \
       (eventId, jsonProperties))                                                                                   \
  CALL(Activity, 0, void, OnNewEventOnlyOnce, (std::string_view eventId), (eventId))                                \
  CALL(Activity, 0, void, OnNewEventOnlyOnce, (std::string_view eventId, std::string_view jsonProperties),          \
       (eventId, jsonProperties))                                                                                   \
  CALL(Ads, 0, void, TrackVideoStatic, (int32_t type), (type))                                                      \
  CALL(Game, 0, void, OnEventHomeApp, (), ())

#define SDK_IAP_CALLS(CALL)                                                                                         \
  CALL(Game, ManagerLine, bool, IsSupportPayStatic, (), ())                                                         \
  CALL(Game, ManagerLine, bool, HasUnFinishOrderStatic, (std::string_view productID), (productID))                  \
  CALL(Game, ManagerLine, void, NewOrderInfoByGameStatic, (std::string_view productID, std::string_view ext),       \
       (productID, ext))                                                                                            \
  CALL(Game, ManagerLine, void, BuySuccessCallBackFormUserStatic, (std::string_view orderId), (orderId))            \
  CALL(Game, Quiet, void, GetFailedOrdersByPlatStatic, (), ())                                                      \
  CALL(Game, Quiet, void, GetFixOrdersByPlatStatic, (), ())                                                         \
  CALL(Game, ManagerLine, void, FixOrderResultByPlatStatic,                                                         \
       (std::string_view orderId, std::string_view orderStats, std::string_view msg), (orderId, orderStats, msg))   \
  CALL(Game, ManagerLine, bool, IsNeedResotreStatic, (), ())                                                        \
  CALL(Game, ManagerLine, void, StartRestoreStatic, (), ())                                                         \
  CALL(Game, ManagerLine, int32_t, GetZhifuCheckIntervalStatic, (), ())                                             \
  CALL(Pay, ManagerLine, void, GetSubscriptionResultStatic,                                                         \
       (std::string_view pProductID, std::string_view pProductKey), (pProductID, pProductKey))

#define SDK_ALL_CALLS(CALL) \
  SDK_TOOL_CALLS(CALL)      \
  SDK_APP_INFO_CALLS(CALL)  \
  SDK_USER_CALLS(CALL)      \
  SDK_ADS_CALLS(CALL)       \
  SDK_REPORT_CALLS(CALL)    \
  SDK_IAP_CALLS(CALL)
