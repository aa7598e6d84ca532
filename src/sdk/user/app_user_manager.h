#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "engine/base/subscription.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"
#include "sdk/user/anti_addiction.h"

namespace GameFrame::Login {
class ILoginProcedure;
}

namespace KRMSDK {

namespace Evaluate {
class IDriveEvaluateProcedure;
}

// What the device does for the player as a person: login, sharing, feedback, consent, ratings.
class AppUserManager : public SdkManager<AppUserManager> {
 public:
  SDK_USER_CALLS(SDK_DECLARE_CALL)

  // Gets the device's answers to a login. It registers itself and takes itself out before it ends.
  GameFrame::Login::ILoginProcedure* LoginProcedure = nullptr;
  bool ShowLogin_Override();
  bool IsShowShare_Override();
  void LoginComStatic_Override(int32_t inOrOut,
                               std::function<void(int32_t code, const std::string& user)> LoginCallBack);
  // The game server keeps this player's data.
  static bool IsUseServer();

  void ShowShare(const std::string& DefaultTitle, const std::string& Url);
  void ShowShareApp(int32_t ShareType, const std::string& Title, const std::string& DefaulContent,
                    const std::vector<std::string>& Args = {});
  void ShowShareApp(int32_t ShareType, const std::string& Title, const std::string& DefaulContent,
                    const std::string& ShareImg, const std::vector<std::string>& Args);
  bool IsShowGameCollection();

  std::shared_ptr<IAntiAddiction> antiAddiction;
  void ShowAntiAddiction(bool IsTop, float OffsetY, const std::string& ContentCorlor,
                         const std::string& txtContent);
  void CloseAntiAddiction();

  // Asks the player to rate the game when the time has come, at most once a day. False, with the reason in
  // the log, when it has not.
  bool ShowEvaluate_M(std::function<void()> CloseBackCall = nullptr);
  // Not before the game has run for so many seconds.
  void SetFirstEvaluateTimes(float tiems) { firstEvaluateTimes_ = tiems; }
  // A prompt with a reward, for players whom an advertisement has brought.
  void SetDriveEvaluateProcedure(Evaluate::IDriveEvaluateProcedure* DriveEvaluate);
  void DriveEvaluateUserChoise(int32_t StarNum);

  void Awake() override;

 private:
  void loginCallback(const std::string& data);
  void HttpServerErrorCode(int32_t code);
  std::string WhyNoRating(const std::string& mode);
  std::string WhyNoReward() const;
  std::function<void(int32_t, const std::string&)> loginCallBack_;
  engine::Subscription serverErrors_;
  float firstEvaluateTimes_ = 0;
  engine::Handle<Evaluate::IDriveEvaluateProcedure> driveEvaluate_;
};

}  // namespace KRMSDK
