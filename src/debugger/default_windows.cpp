// The tree of pages that the debugger begins with, in the order of its tabs.
#include "debugger/debug_costom_control.h"
#include "debugger/debugger_system.h"
#include "debugger/information_window.h"
#include "debugger/memory_windows.h"
#include "debugger/reference_pool_window.h"
#include "debugger/reporter_window.h"
#include "debugger/settings_window.h"

namespace debugger {

namespace {

// Each row holds the last step of the path, the kind handed to the page and the function that
// counts the objects. The rows become tabs in this order, behind the summary page that is
// registered before them.
constexpr std::tuple<const char*, const char*, RuntimeMemoryInformationWindow::TakeCensus> kMemoryPages[] = {
    {"All", "Object", Census::All},           {"贴图", "Texture", Census::Textures},
    {"Mesh", "Mesh", Census::Meshes},         {"材质", "Material", Census::Materials},
    {"动画", "Animator", Census::Animations}, {"音频", "AudioClip", Census::Sounds},
    {"Font", "Font", Census::Fonts},          {"Text", "TextAsset", Census::Texts},
    {"序列化", "DataManager", Census::Data}};

}  // namespace

// Relies on Start having switched the debugger on, as registering does nothing before that. Groups
// append what they get, so the order of these calls is the order of the tabs, and the first one is
// selected at the beginning because the index starts at 0. A path used twice would raise.
void DebuggerSystem::RegisterDefaultWindows() {
  RegisterDebuggerWindow("游戏日志", std::make_shared<ReporterWindow>(reporter_));
  for (const auto& pages : {DevicePages(), InputPages(), RunPages()})
    for (const auto& [path, page] : pages)
      RegisterDebuggerWindow(path, std::make_shared<InformationWindow>(page));
  RegisterDebuggerWindow("Profiler/Memory/总览", std::make_shared<RuntimeMemorySummaryWindow>());
  for (const auto& [name, kind, census] : kMemoryPages)
    RegisterDebuggerWindow(std::string("Profiler/Memory/") + name,
                           std::make_shared<RuntimeMemoryInformationWindow>(kind, census));
  RegisterDebuggerWindow("Profiler/Reference Pool", std::make_shared<ReferencePoolInformationWindow>());
  RegisterDebuggerWindow("Other/Settings", std::make_shared<SettingsWindow>());
  RegisterDebuggerWindow("GM", std::make_shared<DebugCostomControl>());
}

}  // namespace debugger
