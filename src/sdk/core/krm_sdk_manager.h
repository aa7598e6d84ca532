#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "engine/routine/routine.h"
#include "framework/core/events/message.h"
#include "sdk/core/sdk_manager.h"
#include "sdk/core/sdk_open_function.h"

namespace engine {
class Button;
}

namespace KRMSDK {

namespace Msg {
inline constexpr GameFrame::Message<> AndroidBackKey{"AndroidBackKey"};
inline constexpr GameFrame::Message<> GF_ApplicationWillResignActive{"GF_ApplicationWillResignActive"};
}  // namespace Msg

// What the bridge asks of the rooms that come to life after it. What is empty is left out.
struct SdkHost {
  std::function<std::string(const std::string& key)> text;  // the framework's own texts
  std::function<bool()> isChinaPhone;                       // simplified Chinese, both region and language
  std::function<void(int32_t audioId)> playSound;
  std::function<bool()> takesBackKey;  // true when it was meant for something of the device over the game
  std::function<bool()> isInLevel;     // a song is being played
  // Shows the prompt in a mode such as "2.5".
  std::function<void(const std::string& mode, std::function<void()> closed)> askForRating;
};

// The root of everything that talks with the device. It lives on an object that survives all scenes, beside
// its six managers, and keeps what the device offers together with the buttons that depend on it.
class KRMSDKManager : public SdkManager<KRMSDKManager> {
 public:
  static constexpr const char* adsObjName = "KRMSDKManager";

  static KRMSDKManager& Instance();  // made on first use
  static bool IsIgnoreSDK();
  // Starts the bridge; a second start only resets what belongs to one game. Defined in
  // sdk/start, which knows all managers.
  static void InitSDK();
  static SdkHost& Host();

  bool GetSDKOpenFunctionState(SDKOpenFunction function, bool refresh);
  void SetSDKFunctionState(SDKOpenFunction function, bool state) { dicFunctionState_[function] = state; }
  // Asks the device without keeping the answer.
  bool GetState(SDKOpenFunction function) const;
  void BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons);
  void ReshsdkFunctionBtnState(SDKOpenFunction function);
  void ChangeVideoBtnState(bool isReady);
  void CheckVideoIsReady();

  // One game starts another with its name; one action at a time.
  void AdddStartGameAction(std::function<void(const std::string& gameName)> callBack) {
    startGame_ = std::move(callBack);
  }
  void Shutdown();

  bool IsInstance = false;  // the bridge has been started
  bool IsIgnoreBackKey = false;
  static inline bool CloseAdsTips = false;
  engine::Signal<const std::string&> BackPressed;

  void OnFrame(float seconds) override;
  unsigned Steps() const override { return kFrame; }
  void Awake() override;

 private:
  void InitKRMSDK();  // this and the next in sdk/start, too
  static engine::Routine InitSDKOpenFunction(engine::Handle<KRMSDKManager> self);
  void CheckNull(SDKOpenFunction function);
  void OnBackPressed(const std::string& data);
  void OnStartGame(const std::string& data);
  void CheckKeys();
  void CheckTestMode();
  void SwitchTestMode();

  using Buttons = std::vector<engine::Handle<engine::Button>>;
  std::map<SDKOpenFunction, bool (*)()> dicFunctionSource_;
  std::map<SDKOpenFunction, bool> dicFunctionState_;
  std::map<SDKOpenFunction, Buttons> dicFunctionBtns_;
  std::map<SDKOpenFunction, std::function<void()>> dicFunctionAction_;
  std::function<void(const std::string&)> startGame_;
  int32_t effectiveClick_ = 0;
  double clearTimer_ = 0;
};

}  // namespace KRMSDK
