/*
 * Builds the information pages about the system, the program, the screen and the graphics.
 * DevicePages puts them together from one function per page, each of which returns a title and
 * rows of a label and, mostly, a function for the value. These functions are stored, not called,
 * while the pages are built, so a value such as the battery level is asked for when the row's
 * function runs. The helpers above the rows turn answers of SDL, the system and the engine into
 * text.
 */
#include <SDL2/SDL.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cmath>
#include <fstream>

#include "debugger/information_window.h"
#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/render/graphics_facts.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/lang/lang_module.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/resources_module.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace debugger {

using engine::GraphicsFacts;
using engine::Window;
using GameFrame::AppSetting;
using GameFrame::Utility::Text;

namespace {

const char* YesNo(bool yes) {
  return yes ? "True" : "False";
}

// From the system's description of its processor.
std::string Processor(const std::string& key) {
  std::ifstream file("/proc/cpuinfo");
  // The first line that starts with the key wins, so with several processors the first one is
  // described. The value begins behind the colon and the space: "cpu MHz : 2400.000" gives
  // "2400.000".
  for (std::string line; std::getline(file, line);)
    if (line.starts_with(key)) return line.substr(std::min(line.find(": ") + 2, line.size()));
  // Reached when the file can't be opened or has no line with this key.
  return "unknown";
}

utsname System() {
  // Zeroed first, so that the names are empty texts if the call fails.
  utsname system{};
  ::uname(&system);
  return system;
}

std::string Battery() {
  // The order is that of SDL_PowerState, whose number is the index: SDL_POWERSTATE_CHARGING is 3
  // and gives "Charging". Moving an entry would give wrong names.
  static constexpr const char* kStates[] = {"Unknown", "Discharging", "NoBattery", "Charging", "Full"};
  return kStates[SDL_GetPowerInfo(nullptr, nullptr)];
}

std::string BatteryLevel() {
  // SDL reports -1 when it can't tell the level, for example without a battery. A level of 0 is a
  // real one and shows as "0 %".
  int percent = -1;
  SDL_GetPowerInfo(nullptr, &percent);
  return percent < 0 ? "Unavailable" : Show(percent, "{0} %");
}

std::string Mode(const SDL_DisplayMode& mode) {
  return Text::Format("{0} x {1} @ {2}Hz", mode.w, mode.h, mode.refresh_rate);
}

// Start registers the pages only when there is a native window, so the rows have one to ask about.
SDL_Window* Native() {
  return static_cast<SDL_Window*>(Window::Native());
}

std::string Resolution() {
  // Zeroed, so that a failed call shows zeros and not whatever was in memory.
  SDL_DisplayMode mode{};
  SDL_GetWindowDisplayMode(Native(), &mode);
  return Mode(mode);
}

std::string Resolutions() {
  std::string all;
  SDL_DisplayMode mode{};
  // SDL answers with a negative number when it can't find the display; the first display is taken
  // then.
  const int display = std::max(SDL_GetWindowDisplayIndex(Native()), 0);
  // An error in counting the modes is negative, too, so the loop doesn't run and the text stays
  // empty. A mode that can't be read is left out, and its separator with it.
  for (int i = 0; i < SDL_GetNumDisplayModes(display); ++i)
    if (SDL_GetDisplayMode(display, i, &mode) == 0) all += (all.empty() ? "" : "; ") + Mode(mode);
  return all;
}

std::string Length(float pixels) {
  // 960 pixels at 96 dots per inch are 10.00 in and 25.40 cm.
  const float inches = pixels / Window::DotsPerInch();
  return Text::Format("{0:F0} px / {1:F2} in / {2:F2} cm", pixels, inches, inches * 2.54f);
}

std::string SafeArea() {
  const engine::Box area = Window::SafeArea();
  return Text::Format("x {0}, y {1}, width {2}, height {3}", area.x, area.y, area.width, area.height);
}

bool IsFullScreen() {
  // SDL_WINDOW_FULLSCREEN_DESKTOP contains this bit, so both kinds of full screen count.
  return SDL_GetWindowFlags(Native()) & SDL_WINDOW_FULLSCREEN;
}

// Tells the release platform from the settings, not the system the program runs on. A value
// without a case of its own falls out of the switch and is shown by Show, so a new platform needs
// a case here to get its name.
std::string Platform() {
  switch (AppSetting::EPlatformType) {
    case GameFrame::EReleasePlatform::RPAndroid:
      return "RPAndroid";
    case GameFrame::EReleasePlatform::RPGoogle:
      return "RPGoogle";
    case GameFrame::EReleasePlatform::RPIOS:
      return "RPIOS";
  }
  return Show(AppSetting::EPlatformType);
}

// Asks about a single bundle, the one with the configuration tables, and lets it speak for all of
// them. While there are no bundle services the answer is false, and the test for them must stay in
// front of the call that uses them.
bool AreBundlesDisguised() {
  const auto* resources = GameFrame::GameFrameEntry::GetModule<GameFrame::ResourcesModule>();
  const std::string tables = bundles::BundleNames::Asset("data/config");
  return resources->bundleServices && resources->bundleServices->GetAssetBundleInfo(tables).IsEncrypAB;
}

// A row with a label alone brings no function for a value. Processor, System and the battery
// helpers ask anew at each call and keep nothing between the rows.
InformationSection SystemRows() {
  return {"System Information",
          {{"Device Unique ID", [] { return KRMSDK::AppInfoManager::Instance().GetDeviceId(); }, true},
           {"Device Name", [] { return std::string(System().nodename); }},
           {"Device Type", [] { return std::string("Desktop"); }},
           {"Device Model", [] { return std::string(System().machine); }},
           {"Processor Type", [] { return Processor("model name"); }},
           {"Processor Count", [] { return Show(SDL_GetCPUCount()); }},
           {"Processor Frequency", [] { return Processor("cpu MHz") + " MHz"; }},
           {"System Memory Size", [] { return Show(SDL_GetSystemRAM(), "{0} MB"); }},
           {"Operating System Family", [] { return std::string(SDL_GetPlatform()); }},
           {"Operating System", [] { return std::string(System().sysname) + " " + System().release; }},
           {"Battery Status", Battery},
           {"Battery Level", BatteryLevel},
           {"Supports Audio", [] { return std::string(YesNo(SDL_GetNumAudioDrivers() > 0)); }},
           {"Sound Rate", [] { return Show(engine::AudioDevice::Main().SampleRate(), "{0} Hz"); }},
           {"Sound Buffer", [] { return Show(engine::AudioDevice::Main().BufferFrames(), "{0} frames"); }},
           {"Supports Location Service"},
           {"Supports Accelerometer"},
           {"Supports Gyroscope"},
           {"Supports Vibration"},
           {"Genuine"},
           {"Genuine Check Available"}}};
}

InformationSection EnvironmentRows() {
  using KRMSDK::AppInfoManager;
  // Some values are fixed texts that don't depend on the device, such as "Run In Background". The
  // compiler's version is joined to "g++ " when the program is built, so it names the compiler of
  // this file. "Is Batch Mode" is the opposite of WantsFrames.
  return {"Environment Information",
          {{"Product Name", [] { return std::string(SDL_GetWindowTitle(Native())); }},
           {"Company Name"},
           {"Game Identifier", [] { return AppInfoManager::Instance().GetPackageName(); }, true},
           {"正式包：", [] { return std::string(YesNo(GameFrame::GlobalData::IsReleaseVersion())); }},
           {"资源是否加密：", [] { return std::string(AreBundlesDisguised() ? "是" : "否"); }, true},
           {"发布渠道：", Platform},
           {"Application Version", [] { return AppInfoManager::Instance().GetVersionName(); }, true},
           {"Compiler", [] { return std::string("g++ " __VERSION__); }},
           {"Platform", [] { return AppSetting::PlatformName; }},
           {"System Language", [] { return Show(AppInfoManager::Instance().GetSystemLanguage()); }, true},
           {"Game Language", [] { return Show(GameFrame::LangModule::LangTypeStatic); }},
           {"Cloud Project Id"},
           {"Build Guid"},
           {"Internet Reachability", [] { return KRMSDK::SDKToolManager::Instance().GetNetworkTypeStatic(); },
            true},
           {"Background Loading Priority"},
           {"Is Focused",
            [] { return std::string(YesNo(SDL_GetWindowFlags(Native()) & SDL_WINDOW_INPUT_FOCUS)); }},
           {"Run In Background", [] { return std::string("True"); }},
           {"Install Name"},
           {"Install Mode"},
           {"Sandbox Type"},
           {"Is Mobile Platform", [] { return std::string("False"); }},
           {"Is Console Platform", [] { return std::string("False"); }},
           {"Is Batch Mode", [] { return std::string(YesNo(!Window::WantsFrames())); }}}};
}

// Only a width below the height is "Portrait": 1080 x 1920 is, while a square window counts as
// "Landscape". "Sleep Timeout" follows SDL's switch for the screen saver.
InformationSection ScreenRows() {
  // SDL_QUERY asks for the state of the cursor without changing it; another argument would show or
  // hide it.
  return {"Screen Information",
          {{"Current Resolution", Resolution},
           {"Screen Width", [] { return Length(Window::Size().x); }},
           {"Screen Height", [] { return Length(Window::Size().y); }},
           {"Screen DPI", [] { return Show(Window::DotsPerInch(), "{0:F2}"); }},
           {"Screen Orientation",
            [] { return std::string(Window::Size().x < Window::Size().y ? "Portrait" : "Landscape"); }},
           {"Is Full Screen", [] { return std::string(YesNo(IsFullScreen())); }},
           {"Full Screen Mode", [] { return std::string(IsFullScreen() ? "FullScreenWindow" : "Windowed"); }},
           {"Sleep Timeout",
            [] { return std::string(SDL_IsScreenSaverEnabled() ? "System Setting" : "Never Sleep"); }},
           {"Cursor Visible", [] { return std::string(YesNo(SDL_ShowCursor(SDL_QUERY) == SDL_ENABLE)); }},
           {"Cursor Lock State", [] { return std::string(SDL_GetRelativeMouseMode() ? "Locked" : "None"); }},
           {"Auto Landscape Left"},
           {"Auto Landscape Right"},
           {"Auto Portrait"},
           {"Auto Portrait Upside Down"},
           {"Safe Area", SafeArea},
           {"Support Resolutions", Resolutions}}};
}

// GraphicsFacts is the one of the engine namespace here. The fixed answers about textures,
// instancing and 32 bit indices hold because OpenGL ES 3 requires these features. Draw calls and
// vertices come from the engine's last counts and change while the game runs, unlike the facts
// about the driver.
InformationSection GraphicsRows() {
  return {"Graphics Information",
          {{"Device Name", [] { return GraphicsFacts::Get().renderer; }},
           {"Device Vendor", [] { return GraphicsFacts::Get().vendor; }},
           {"Device Type", [] { return std::string("OpenGL ES 3"); }},
           {"Device Version", [] { return GraphicsFacts::Get().version; }},
           {"Shader Level", [] { return GraphicsFacts::Get().shaders; }},
           {"Max Texture Size", [] { return Show(GraphicsFacts::Get().mostPixels); }},
           {"Max Cubemap Size", [] { return Show(GraphicsFacts::Get().mostCubePixels); }},
           {"Supported Render Target Count", [] { return Show(GraphicsFacts::Get().targets); }},
           {"Supports Multisampled Textures", [] { return Show(GraphicsFacts::Get().samples); }},
           {"NPOT Support", [] { return std::string("Full"); }},
           {"Supports 3D Textures", [] { return std::string("True"); }},
           {"Supports 2D Array Textures", [] { return std::string("True"); }},
           {"Supports Instancing", [] { return std::string("True"); }},
           {"Supports 32bits Index Buffer", [] { return std::string("True"); }},
           {"Draw Calls", [] { return Show(engine::Frame::LastCounts().drawCalls); }},
           {"Vertices", [] { return Show(engine::Frame::LastCounts().vertices); }},
           {"Memory Size"}}};
}

}  // namespace

// The shared first step "Information" puts the pages behind one tab, in this order. The inner
// braces make a list of sections, of which each page has one.
InformationPages DevicePages() {
  return {{"Information/System", {SystemRows()}},
          {"Information/Environment", {EnvironmentRows()}},
          {"Information/Screen", {ScreenRows()}},
          {"Information/Graphics", {GraphicsRows()}}};
}

}  // namespace debugger
