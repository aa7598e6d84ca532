/*
 * Maps a method name to what the device does for it, through one table that is built on the first
 * lookup. An entry gets the device and the untyped arguments and returns an SdkValue, which is
 * empty when the method has nothing to answer. Some entries are fixed answers, some read the
 * script, the host or the remembered state, and others act and may answer later through a callback
 * to the game. StandInDevice::Call looks here only after scripted answers and event reports, so an
 * entry can be overruled without touching the table.
 */
#include "sdk/standin/stand_in_acts.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <string>
#include <unordered_map>

#include "engine/base/clock.h"

namespace sdk {
namespace {

// A missing argument and one of another type both give an empty string, so the acts need no check
// of their own. With one argument, TextOf(a, 1) is "".
std::string TextOf(std::span<const SdkValue> arguments, size_t index) {
  // The index is tested first because a span doesn't check its bounds, and get_if then gives null
  // when the argument holds another type.
  const auto* text = index < arguments.size() ? std::get_if<std::string>(&arguments[index]) : nullptr;
  return text ? *text : std::string();
}

// Takes int32_t only. A bool, float or int64_t isn't converted but counts as 0, just like a
// missing argument.
int32_t IntOf(std::span<const SdkValue> arguments, size_t index) {
  const auto* number = index < arguments.size() ? std::get_if<int32_t>(&arguments[index]) : nullptr;
  return number ? *number : 0;
}

// "zh_TW" out of "zh_TW.UTF-8".
std::string Locale() {
  // The order is the rule for locale variables: LC_ALL overrides LC_MESSAGES, and that one
  // overrides LANG.
  for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
    const char* value = std::getenv(name);
    // A variable that is set but empty counts as unset. Without a dot, find gives npos and substr
    // keeps the whole value, so "C" stays "C".
    if (value && *value) return std::string(value).substr(0, std::string(value).find('.'));
  }
  return "en_US";
}

std::string Country() {
  const std::string locale = Locale();
  // "zh_TW" has five characters and '_' at index 2, so it gives "TW". A plain "en" or "C" gives
  // "US"; the length is tested first because index 2 lies outside so short a text.
  return locale.size() >= 5 && locale[2] == '_' ? locale.substr(3, 2) : "US";
}

// Gives the number that stands for the locale's language. "pt_BR" is looked up as "pt" and gives
// 13; a language outside the table gives 0, the same as English.
int32_t SystemLanguage() {
  static const std::unordered_map<std::string, int32_t> codes = {
      {"en", 0},  {"fr", 3},  {"it", 4},  {"de", 5},  {"es", 6},  {"ru", 9}, {"ko", 10},
      {"ja", 11}, {"pt", 13}, {"ar", 14}, {"id", 22}, {"vi", 23}, {"ms", 25}};
  const std::string locale = Locale();
  // Chinese has no entry in the table because its number depends on the country: "zh_HK" gives 2
  // and "zh_CN" gives 1. A bare "zh" gets the country "US" and so also gives 1.
  if (locale.starts_with("zh")) return Country() == "TW" || Country() == "HK" ? 2 : 1;
  const auto code = codes.find(locale.substr(0, 2));
  return code == codes.end() ? 0 : code->second;
}

int32_t FreeMegabytes(const std::string& folder) {
  std::error_code error;
  // The overload with an error code reports a bad folder without throwing, and the answer is then
  // 0, the same as for a full disk.
  const auto space = std::filesystem::space(folder, error);
  if (error) return 0;
  // The shift by 20 divides by 1,048,576 and rounds down, so 5,000,000,000 bytes give 4768. The
  // limit is applied before the cast, since a larger count wouldn't fit in int32_t.
  return static_cast<int32_t>(
      std::min<uintmax_t>(space.available >> 20, std::numeric_limits<int32_t>::max()));
}

// Takes the last write time of the running program as its build time, so a copy that gets a new
// file time also gets a new build time. Where the path can't be read, the answer is 0.
int64_t BuildMilliseconds() {
  std::error_code error;
  const auto time = std::filesystem::last_write_time("/proc/self/exe", error);
  if (error) return 0;
  // The file clock may count from another epoch than 1970, so its time is converted before the
  // milliseconds are taken.
  const auto system = std::chrono::file_clock::to_sys(time);
  return std::chrono::duration_cast<std::chrono::milliseconds>(system.time_since_epoch()).count();
}

// Joins the listed words that occur in the text, in the order of the list and not of the text:
// {"bad", "worse"} with "worse than bad" gives "bad,worse". It looks for parts of words and minds
// upper and lower case, so "badge" also contains "bad". No match gives an empty string.
std::string WordsFound(const std::vector<std::string>& words, const std::string& text) {
  std::string found;
  for (const std::string& word : words) {
    // An empty word is skipped because find would report it at position 0 of every text.
    if (!word.empty() && text.find(word) != std::string::npos) found += (found.empty() ? "" : ",") + word;
  }
  return found;
}

}  // namespace

// Returns a pointer into a static table, so it stays valid after the call; an unknown name gives
// null. The acts hold no device and receive it with each call, which lets several devices share
// the table.
const StandInDevice::Acts::Act* StandInDevice::Acts::Find(std::string_view method) {
  using D = StandInDevice;
  using A = Arguments;
  // The value is copied into the act, which ignores the device and the arguments.
  const auto answer = [](SdkValue value) { return [value](D&, A) { return value; }; };
  // Wraps a lambda without a result so that it fits the Act signature; the game gets an empty
  // value.
  const auto act = [](auto does) {
    return [does](D& d, A a) {
      does(d, a);
      return SdkValue();
    };
  };
  const auto keep = [](auto does) {  // an act that changes what the device remembers
    return [does](D& d, A a) {
      does(d, a);
      // The save comes after the act, so that the file holds the change. SaveState catches a
      // failed write, and the change then lasts for this run only.
      d.SaveState();
      return SdkValue();
    };
  };
  static const Act nothing = answer({});
  // The type matters as much as the value: no and yes hold a bool, zero an int32_t and none a
  // string. These constants must stand before the table, which copies them while it is built.
  static const SdkValue no = false, yes = true, zero = int32_t{0}, none = std::string();

  // The keys are views, so they must point to text that outlives the table, as literals do. Of two
  // entries with the same name only one would be kept, without an error.
  static const std::unordered_map<std::string_view, Act> acts = {
      // Tools.
      {"vibrateStatic", nothing},
      {"showToast", act([](D& d, A a) { d.Toast(TextOf(a, 0)); })},
      {"showExitDialog", act([](D& d, A) { d.ShowExitDialog(); })},
      {"openUrl", act([](D& d, A a) {
         const std::string url = TextOf(a, 0);
         // Keeps the promise made to DeviceHost::openUrl. Any other scheme, and an empty text, is
         // dropped without a message.
         const bool isWeb = url.starts_with("https://") || url.starts_with("http://");
         if (isWeb && d.host_.openUrl) d.host_.openUrl(url);
       })},
      {"copyMsgToClipboard", act([](D& d, A a) {
         // The device keeps its own copy, from which getClipboardMsg answers when the host has no
         // clipboard function.
         d.clipboard_ = TextOf(a, 0);
         if (d.host_.setClipboard) d.host_.setClipboard(d.clipboard_);
       })},
      {"getClipboardMsg",
       [](D& d, A) { return SdkValue(d.host_.clipboard ? d.host_.clipboard() : d.clipboard_); }},
      {"copy2SystemDCIM", nothing},
      {"gotoAppStore", nothing},
      {"getNetworkTypeStatic", [](D& d, A) { return SdkValue(d.script.device.network); }},
      {"isShowPolicy", answer(yes)},
      {"gotoTermsServiceStatic", act([](D& d, A) { d.ShowPage("Terms"); })},
      {"gotoPrivacyPolicyStatic", act([](D& d, A) { d.ShowPage("Privacy"); })},
      {"openApp", nothing},
      {"isAppInstalled", answer(no)},
      {"isShowRealNameRegistration", answer(no)},
      {"isShowContactInformation", answer(no)},
      {"getDurationTimeStatic",
       [](D& d, A) {
         // Counts from the construction of the device and cuts the fraction off: 59.9 seconds give
         // 59.
         return SdkValue(static_cast<int32_t>(engine::Clock::SteadySeconds() - d.startSeconds_));
       }},
      {"onlineResStatic", answer(no)},
      {"vntGameStart", nothing},
      // The game plays its sounds itself as long as the device answers 0.
      {"preloadEffect", nothing},
      {"playEffect", answer(zero)},
      {"pauseEffect", nothing},
      {"resumeEffect", nothing},
      {"stopEffect", nothing},
      {"getEffectsVolume", [](D& d, A) { return SdkValue(d.state_.effectsVolume); }},
      {"setEffectsVolume", act([](D& d, A a) {
         // Only a float changes the volume; a missing argument or an int leaves it as it was. The
         // new volume isn't written at once, but goes to the file with the next SaveState, which
         // stores the whole state.
         if (const auto* volume = a.empty() ? nullptr : std::get_if<float>(&a[0]))
           d.state_.effectsVolume = *volume;
       })},
      {"unloadEffect", nothing},
      {"pauseAllEffects", nothing},
      {"resumeAllEffects", nothing},
      {"stopAllEffects", nothing},
      {"setAudioFocus", nothing},
      {"end", nothing},
      {"getDaysByFirstLaunch",
       [](D& d, A) {
         // A first day that can't be parsed is replaced by the present time, which gives a
         // difference of 0 days.
         const auto first = engine::DateTime::Parse(d.state_.firstDay).value_or(engine::Clock::LocalNow());
         // Compares dates, not spans of 24 hours: a first start at 23:50 and a question at 00:10
         // are one day apart.
         const auto days =
             std::chrono::floor<std::chrono::days>(engine::Clock::LocalNow().Date() - first.Date());
         // The limit at 0 covers a clock that was set back to before the first start. The script's
         // shift is added after it, so 3 days with a shift of 4 give 7, and a negative shift can
         // still lead below 0.
         return SdkValue(std::max(0, static_cast<int32_t>(days.count())) + d.script.device.dayShift);
       }},
      {"isDebugVersion", [](D& d, A) { return SdkValue(d.script.device.debug); }},
      {"getGameBanHaoType", answer(int32_t{1})},
      {"showGameBanHao", act([](D& d, A) { d.ShowPage("Publication"); })},
      {"createQRcodeSyncStatic", answer(none)},
      {"createQRcodeAsyncStatic", answer(none)},
      {"checkSensitiveWord", [](D& d, A a) { return SdkValue(WordsFound(d.script.badWords, TextOf(a, 0))); }},
      {"showUnionGameStatic", act([](D& d, A a) { d.ShowGames(TextOf(a, 1)); })},
      {"goUnionGameHomeStatic", act([](D& d, A) { d.ShowGames(d.host_.gameName); })},
      {"getGameHomePageEngineStatic", answer(zero)},
      {"isAllowedUserNotificationStatic", [](D& d, A) { return SdkValue(int32_t{d.state_.notifications}); }},
      {"showAllowedUserNotificationStatic", act([](D& d, A) { d.AskNotifications(); })},
      {"cancelUserNotificationInfoStatic", nothing},
      {"createUserNotificationInfoStatic", nothing},
      {"createBadgeNumberNotificationInfoStatic", nothing},
      {"getPreviousVersion", answer(none)},
      {"getNetworkingStateStatic", [](D& d, A) { return SdkValue(d.script.device.online); }},
      {"getShiLingTiShiStatic", answer(none)},
      {"setAppDebugStatic", keep([](D& d, A a) { d.state_.appDebug = IntOf(a, 0); })},
      {"getAppDebugStatic", [](D& d, A) { return SdkValue(d.state_.appDebug); }},
      {"canShowOppoGameCenterStatic", answer(no)},
      {"openOppoGameCenterStatic", nothing},
      {"getKeyboardHeightStatic", answer(zero)},
      {"getPhotoCameraAuthorizationStateStatic", answer(zero)},
      {"showPhotoCameraAuthorizationStatic", act([](D& d, A a) {
         const std::string type = std::to_string(IntOf(a, 0));
         // The answer comes as a callback that repeats the requested type as text, with the fixed
         // result "0".
         d.SendJson("showPhotoCameraAuthorizationCallback", {{"type", type}, {"result", "0"}});
       })},

      // Application information.
      {"getPackageName", [](D& d, A) { return SdkValue(d.host_.packageName); }},
      {"getVersionName", [](D& d, A) { return SdkValue(d.host_.version); }},
      {"getInstallVersion", [](D& d, A) { return SdkValue(d.state_.installVersion); }},
      {"isInstallVersion", [](D& d, A) { return SdkValue(d.state_.starts == 1); }},
      {"getAppChannel", answer(std::string("standin"))},
      {"getAppChannelId", [](D& d, A) { return SdkValue(d.state_.channelId); }},
      {"setAppChannelId", keep([](D& d, A a) { d.state_.channelId = IntOf(a, 0); })},
      {"isFirstStartVer", [](D& d, A) { return SdkValue(d.newVersion_); }},
      {"getStartNum", [](D& d, A) { return SdkValue(d.state_.starts); }},
      {"getFirstInstallTime", [](D& d, A) { return SdkValue(d.state_.firstStartMs); }},
      {"getScreenWidth", [](D& d, A) { return SdkValue(int32_t{d.width_}); }},
      {"getScreenHeight", [](D& d, A) { return SdkValue(int32_t{d.height_}); }},
      {"getSystemLanguage",
       [](D& d, A) {
         // Only a negative number in the script leaves the choice to the computer's locale. The
         // test can't be for zero, because 0 is the number for English.
         return SdkValue(d.script.device.language >= 0 ? d.script.device.language : SystemLanguage());
       }},
      {"getDeviceId", [](D& d, A) { return SdkValue(d.state_.deviceId); }},
      {"getUUID", [](D& d, A) { return SdkValue(d.state_.deviceId); }},
      {"isWifi", [](D& d, A) { return SdkValue(d.script.device.network == "wifi"); }},
      {"isRootSystem", answer(no)},
      {"getOsCountryCode", [](D&, A) { return SdkValue(Country()); }},
      {"getPublishCountryCode", answer(zero)},
      {"getPhoneInfo", answer(none)},
      {"getLocalMacAddress", answer(none)},
      {"getAndroidId", answer(none)},
      {"getIMEI", answer(none)},
      {"getIMSI", answer(none)},
      {"getAppBuildTime", [](D&, A) { return SdkValue(BuildMilliseconds()); }},
      {"getATTrackStateStatic",
       [](D& d, A) {
         const int32_t tracking = d.script.device.tracking;
         // With -1 in the script the answer follows the player: -1 until the consent question was
         // answered, then 1 for yes and 0 for no. Any other number in the script wins over that
         // answer.
         return SdkValue(tracking == -1 && d.state_.isConsentAsked ? int32_t{d.state_.consent} : tracking);
       }},
      {"showAllowedUserATTrackStatic", act([](D& d, A) { d.AskConsent(); })},
      {"showPreferences", act([](D& d, A) { d.AskConsent(); })},
      {"getSDAvailableSizeStatic", [](D& d, A) { return SdkValue(FreeMegabytes(d.folder_)); }},
      {"getDesignModeStatic", [](D& d, A) { return SdkValue(d.script.device.designMode); }},
      {"showMoreGameStatic", answer(no)},
      {"getOnlineConfigParams",
       [](D& d, A a) {
         const std::string* value = d.script.params.Find(TextOf(a, 0));
         // An unknown parameter gives an empty SdkValue, which differs from a parameter that is
         // set to an empty text.
         return value ? SdkValue(*value) : SdkValue();
       }},
      {"getOnlineConfigParamsByAppVer", nothing},
      {"setGameId", keep([](D& d, A a) { d.state_.gameId = IntOf(a, 0); })},
      {"getDeviceLocalStatic", answer(zero)},
      {"jumpToAppSetting", act([](D& d, A) { d.AskNotifications(); })},
      {"getOnlineOsCountryCode", act([](D& d, A) {
         d.SendJson("OnlineIsoCountryCodeCallback", {{"result", Country()}});
       })},

      // The player.
      {"isShowShare", answer(yes)},
      {"getShareMode", answer(zero)},
      {"shareImage", nothing},
      {"shareText", act([](D& d, A a) { d.Share(TextOf(a, 1)); })},
      {"getShareUrl", [](D& d, A) { return SdkValue(d.script.shareUrl); }},
      {"shareApp", nothing},
      {"showLogin", [](D& d, A) { return SdkValue(d.script.login.offered); }},
      {"loginComStatic", act([](D& d, A) { d.LogIn(); })},
      {"isShowFeedback", answer(yes)},
      {"showFeedback", act([](D& d, A) { d.Feedback(); })},
      {"showUpdateDalogStatic", nothing},
      {"isRequestLocationInEeaOrUnknownStatic", answer(no)},
      {"showGDPRDialogStatic", act([](D& d, A) { d.AskConsent(); })},
      {"isShowEvaluate", answer(yes)},
      {"getEvaluateMode", answer(zero)},
      {"showEvaluate", act([](D& d, A) { d.Toast(d.Text("StorePage")); })},
      {"checkNeedCertification", nothing},
      {"showCertification", nothing},
      {"loginServerStateStatic", answer(zero)},
      {"loginAppServerStatic", act([](D& d, A) { d.SendJson("loginAppServerCallback", {}); })},
      {"loginUploadUserDataStatic", keep([](D& d, A a) {
         // A key that is already there gets the new text. A missing second argument stores an
         // empty one.
         d.state_.userData[TextOf(a, 0)] = TextOf(a, 1);
         // This runs inside the act, so the game gets the callback before keep writes the file.
         d.SendJson("loginUploadUserDataCallback", {});
       })},
      {"loginGetUserDataStatic", act([](D& d, A a) {
         const std::string key = TextOf(a, 0);
         const std::string* value = d.state_.userData.Find(key);
         // The key itself becomes the name of the JSON field: "gold" with "12" stored gives
         // {"gold":"12"}. An unknown key is answered with an empty text, so that the game still
         // gets its callback.
         d.SendJson("loginGetUserDataCallback", {{key, value ? *value : ""}});
       })},
      {"loginGetCurrentUserInfo", answer(none)},
      {"loginDismissDialog", nothing},
      {"getUnderAgeLimitLevelStatic", [](D& d, A) { return SdkValue(d.script.device.ageLevel); }},
      {"showEligibleAgeAlertStatic", act([](D& d, A) { d.ShowPage("Age"); })},
      {"getOrganicInstallStatic", answer(zero)},
      {"gameServiceUnlockAchievements", nothing},
      {"gameServiceShowAchievements", nothing},
      {"gameServiceIsShowAchievements", answer(no)},

      // Adverts.
      {"showBannerStatic", act([](D& d, A) {
         // Without screens a banner request does nothing, and the same goes for a player whose
         // adverts are removed.
         if (d.screens_ && !d.state_.adsRemoved) d.screens_->ShowBanner(true);
       })},
      {"hideBannerStatic", act([](D& d, A) {
         // Hiding doesn't ask whether adverts are removed, so a banner that was shown before the
         // removal can still be taken down.
         if (d.screens_) d.screens_->ShowBanner(false);
       })},
      {"showInterstitialStatic", act([](D& d, A) { d.ShowInterstitial(); })},
      {"isShowVideoStatic", answer(yes)},
      {"isVideoReadyStatic", [](D& d, A) { return SdkValue(d.script.ads.ready); }},
      {"showVideoStatic", act([](D& d, A a) { d.ShowVideo(IntOf(a, 0)); })},
      {"setRemoveAdsStatic", keep([](D& d, A) { d.state_.adsRemoved = true; })},
      {"getRemoveAdsState", [](D& d, A) { return SdkValue(int32_t{d.state_.adsRemoved}); }},
      {"isOpenRemoveAds", [](D& d, A) { return SdkValue(d.state_.adsRemoved); }},
      {"setRestoreAdsStatic", keep([](D& d, A) { d.state_.adsRemoved = false; })},
      {"getVideoStatus", [](D& d, A) { return SdkValue(int32_t{d.script.ads.ready ? 2 : 1}); }},
      {"getBannerSizeScale", answer(1.0f)},
      {"getAdsStatusStatic", answer(zero)},
      {"showAdsStatic", answer(int32_t{-1})},  // there are no feed adverts
      {"removeAdsWidgetStatic", nothing},
      {"setAdsVisibleStatic", nothing},

      // The store.
      {"isSupportPayStatic", answer(yes)},
      {"hasUnFinishOrderStatic", [](D& d, A a) { return SdkValue(d.OpenOrder(TextOf(a, 0)) != nullptr); }},
      {"newOrderInfoByGameStatic", act([](D& d, A a) { d.NewOrder(TextOf(a, 0)); })},
      {"buySuccessCallBackFormUserStatic", keep([](D& d, A a) {
         // A delivered order is no longer open, so the next purchase of its product starts a new
         // order. An unknown id changes nothing.
         if (DeviceState::Order* order = d.FindOrder(TextOf(a, 0))) order->delivered = true;
       })},
      {"getFailedOrdersByPlatStatic",
       act([](D& d, A) { d.ListOrders("getFailedOrdersByPlatCallback", false); })},
      {"getFixOrdersByPlatStatic", act([](D& d, A) { d.ListOrders("getFixOrdersByPlatCallback", true); })},
      {"fixOrderResultByPlatStatic", keep([](D& d, A a) {
         // Sets the same mark as a normal delivery, which takes the order out of both lists that
         // ListOrders can send.
         if (DeviceState::Order* order = d.FindOrder(TextOf(a, 0))) order->delivered = true;
       })},
      {"isNeedResotreStatic", answer(yes)},
      {"startRestoreStatic", act([](D& d, A) { d.Restore(); })},
      {"getZhifuCheckIntervalStatic", answer(int32_t{5})},
      {"getSubscriptionResultStatic", act([](D& d, A a) { d.Subscription(TextOf(a, 0)); })},
  };
  const auto found = acts.find(method);
  return found == acts.end() ? nullptr : &found->second;
}

}  // namespace sdk
