#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sdk/port/device_screens.h"
#include "sdk/port/sdk_port.h"
#include "sdk/standin/device_script.h"
#include "sdk/standin/device_state.h"
#include "sdk/standin/event_file.h"

namespace sdk {

// What the stand-in needs from the computer that it runs on. Everything may stay as it is.
struct DeviceHost {
  std::function<void()> quit;
  std::function<void(const std::string& url)> openUrl;  // gets http and https addresses only
  std::function<void(const std::string& text)> setClipboard;
  std::function<std::string()> clipboard;
  std::function<std::string(const std::string& key)> text;  // the device's texts in the game's language
  std::string packageName = "com.keylight.game";
  std::string version = "1.0.0";
  std::string gameName = "Proj_Pvlo";
};

// Plays the device that the game expects under it: language, network, online parameters, dialogs, adverts,
// store, login and the place where reports go. It keeps its memory and the reports in its own folder.
class StandInDevice final : public SdkPort {
 public:
  StandInDevice(std::string folder, DeviceHost host = {});
  ~StandInDevice() override;

  // Parts that the text leaves out keep their values. False, with one log line, when it is no JSON object.
  bool ReadScript(std::string_view json);
  bool ReadScriptFile(const std::string& path);
  DeviceScript script;
  // What shows its dialogs; none: the script answers. The caller keeps it alive until it sets another.
  void SetScreens(DeviceScreens* screens) { screens_ = screens; }

  SdkValue Call(std::string_view javaClass, std::string_view method,
                std::span<const SdkValue> arguments) override;
  void Update(float realSeconds) override;
  void FocusChanged(bool focused) override;
  void ScreenSizeChanged(int width, int height) override;

  const DeviceState& State() const { return state_; }

 private:
  struct Acts;  // what its methods do, by name
  struct Delayed {
    float seconds;
    std::function<void()> act;
  };

  std::optional<SdkValue> ScriptedAnswer(std::string_view method, size_t argumentCount) const;
  void StartState();
  void SaveState();

  std::string Text(const std::string& key) const;
  void SendJson(std::string method, const GameFrame::OrderedMap<std::string, std::string>& values);
  void After(float seconds, std::function<void()> act);
  std::string NextOf(const std::vector<std::string>& list, size_t& used);
  // Callbacks of screens may come when the device is gone.
  template <class Call>
  auto WhileAlive(Call call) {
    return [alive = std::weak_ptr(alive_), call = std::move(call)]<class... Args>(Args&&... args) {
      if (!alive.expired()) call(std::forward<Args>(args)...);
    };
  }

  void Toast(const std::string& text);
  void Ask(const std::string& id, std::function<void(bool yes)> then);
  void AskNotifications();
  void AskConsent();
  DeviceQuestion Question(const std::string& id) const;
  void ShowPage(const std::string& id);
  void ShowGames(std::string gameName);
  void ShowExitDialog();
  void ShowVideo(int32_t flag);
  void ShowInterstitial();
  void LogIn();
  void Feedback();
  void Share(const std::string& text);

  void NewOrder(const std::string& product);
  void PlayOrder(const std::string& product, const std::string& outcome);
  void ListOrders(const std::string& answerTo, bool repaired);
  void Restore();
  void Subscription(const std::string& product);
  double DaysOf(const std::string& product) const;  // 0: no subscription
  DeviceState::Order* FindOrder(const std::string& id);
  const DeviceState::Order* OpenOrder(const std::string& product) const;  // paid, and not confirmed yet

  std::string folder_;
  DeviceHost host_;
  DeviceState state_;
  EventFile events_;
  DeviceScreens* screens_ = nullptr;
  std::vector<Delayed> delayed_;
  std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
  double startSeconds_ = 0;
  bool newVersion_ = false;
  bool wasReady_ = true;
  bool exitOpen_ = false;
  int width_ = 0, height_ = 0;
  std::string clipboard_;
  size_t usedVideos_ = 0, usedOrders_ = 0, usedLogins_ = 0;
};

}  // namespace sdk
