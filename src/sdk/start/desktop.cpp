#include "sdk/start/desktop.h"

#include <SDL2/SDL_misc.h>

#include <memory>
#include <utility>

#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/files/files.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/standin/crash_note.h"
#include "sdk/standin/stand_in_device.h"

namespace sdk {
namespace {

DeviceHost DesktopHost() {
  DeviceHost host;
  host.quit = engine::Loop::Quit;
  host.openUrl = [](const std::string& url) { SDL_OpenURL(url.c_str()); };
  host.setClipboard = engine::Window::SetClipboard;
  host.clipboard = engine::Window::Clipboard;
  // The host's text function is looked up at each call, so one installed after the device was
  // built still counts. Without one the key itself is shown.
  host.text = [](const std::string& key) {
    const auto& text = KRMSDK::KRMSDKManager::Host().text;
    return text ? text(key) : key;
  };
  return host;
}

}  // namespace

StandInDevice& ConnectStandIn(const std::string& scriptPath) {
  const std::string folder = engine::files::UserFolder() + "/device";
  auto made = std::make_unique<StandInDevice>(folder, DesktopHost());
  // Taken before the move below, which leaves "made" empty; the bridge owns the device from then
  // on, and this reference is only borrowed.
  StandInDevice& device = *made;
  KeepCrashNote(folder + "/crashes.txt");
  const std::string own = folder + "/script.json";
  if (!scriptPath.empty()) {
    device.ReadScriptFile(scriptPath);
  } else if (engine::files::Exists(own)) {
    device.ReadScriptFile(own);
  }
  KRMSDK::DeviceBridge::Connect(std::move(made));
  const engine::Vec2 size = engine::Window::Size();
  device.ScreenSizeChanged(static_cast<int>(size.x), static_cast<int>(size.y));
  return device;
}

}  // namespace sdk
