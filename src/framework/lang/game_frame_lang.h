#pragma once

#include <string>

#include "framework/core/data/ordered_map.h"
#include "framework/lang/lang_module.h"

namespace GameFrame {

// The framework's own texts, in the language in force: for dialogs that must speak before the game's tables
// are there.
class GameFrameLang {
 public:
  enum class GameFrameLangKey {
    VideoNoReady,
    AntiAddictionTips,
    BuyFailed,
    UnFinishOrderTips,
    True,
    Fasle,
    IapRestoreSuc,
    IapBuySuc,
    TimeOutTipes,
    Evaluate_Title,
    Evaluate_unLike,
    Evaluate_wait,
    Evaluate_GoEvaluate,
    Login_Reconnect,
    Iap_ContinueBuy,
    Login_GoLogin,
    Login_LoginTimeOut,
    Iap_UserTourist
  };

  // Rows of the table that code names.
  struct GFLangKey {
    static constexpr const char *Iap_AlreadyBuy = "Iap.AlreadyBuy",
                                *Iap_NothingToRestore = "Iap.NothingToRestore",
                                *Sdk_UserProtocol = "Sdk_UserProtocol", *Sdk_Policy = "Sdk_Policy",
                                *Sdk_And = "Sdk_And";
  };

  // Of the five built-in languages; English in all others.
  static std::string Get(GameFrameLangKey key);
  // From the table "GFLanguageConfig"; a key that it lacks is returned as it is.
  static std::string Get(const std::string& key);
  static std::string Get(const std::string& key, ELangType type);
};

}  // namespace GameFrame
