/*
 * Puts together the pages on scene, paths, time, quality and memory of the running program. Each
 * row pairs a caption with a function that returns text, so the values can be read when they are
 * wanted and not when the pages are built. The small builders each give one section, or a whole
 * page for quality, and RunPages files them under the paths by which the pages are known.
 */
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "debugger/information_window.h"
#include "debugger/process_memory.h"
#include "engine/app/frame.h"
#include "engine/base/clock.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/update_manager.h"
#include "framework/ui/ui_module.h"
#include "resources/loading/asset_bundle.h"

namespace debugger {

using engine::GameTime;
using engine::Scenes;

namespace {

// 1536 becomes "1.50 KB".
std::string Bytes(int64_t bytes) {
  return ScrollableDebuggerWindowBase::GetByteLengthString(bytes);
}

std::string TimeScale() {
  const double scale = GameTime().TimeScale();
  // Zero and below is tested first, so it counts as a pause and not as slower: 0.5 is Slower, 1 is
  // Normal and 2 is Faster.
  const char* const name = scale <= 0 ? "Pause" : scale < 1 ? "Slower" : scale > 1 ? "Faster" : "Normal";
  return GameFrame::Utility::Text::Format("{0} [{1}]", scale, name);
}

std::string OpenScreens() {
  std::string all;
  const auto* windows = GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  // The separator goes before each name but the first. With no open screen the text stays empty.
  for (const std::string& name : windows->OpenNames()) all += (all.empty() ? "" : ", ") + name;
  return all;
}

// OpenScreens is passed as a function without being called, like the lambdas beside it.
InformationSection SceneRows() {
  return {"Scene Information",
          {{"Scene Count", [] { return Show(Scenes::Count()); }},
           {"Active Scene Name", [] { return Scenes::ActiveName(); }},
           {"Root Count", [] { return Show(Scenes::Roots().size()); }},
           {"Open Screens", OpenScreens}}};
}

InformationSection PathRows() {
  return {"Path Information",
          {{"Data Path", [] { return engine::files::ContentFolder(); }},
           {"Persistent Data Path", [] { return engine::files::UserFolder(); }},
           {"Temporary Cache Path", [] { return std::filesystem::temp_directory_path().string(); }},
           {"Console Log Path", [] { return engine::files::UserFolder() + "/log.txt"; }}}};
}

// The deltas get five digits because three are too coarse for them: a frame of a sixtieth of a
// second is 0.01667, which would otherwise read 0.017.
InformationSection TimeRows() {
  return {"Time Information",
          {{"Time Scale", TimeScale},
           {"Date", [] { return engine::Clock::LocalNow().ToString(); }},
           {"Realtime Since Startup", [] { return Show(engine::Clock::SteadySeconds(), "{0:F3}"); }},
           {"Time", [] { return Show(GameTime().Time(), "{0:F3}"); }},
           {"Unscaled Time", [] { return Show(GameTime().UnscaledTime(), "{0:F3}"); }},
           {"Delta Time", [] { return Show(GameTime().Delta(), "{0:F5}"); }},
           {"Unscaled Delta Time", [] { return Show(GameTime().UnscaledDelta(), "{0:F5}"); }},
           {"Fixed Delta Time", [] { return Show(engine::FrameTime::kFixedDelta); }},
           {"Frame Count", [] { return Show(GameTime().FrameCount()); }}}};
}

// Unlike its neighbours this gives a list of two sections, so RunPages uses it without braces of
// its own. The last two rows have a caption and no function.
InformationPage QualityPage() {
  return {
      {"Quality Level",
       {{"Current Quality Level",
         [] { return std::string(GameFrame::AssetBundle::forLargeScreen ? "Large screen" : "Normal"); }}}},
      {"Rendering Information",
       {{"Draw Calls", [] { return Show(engine::Frame::LastCounts().drawCalls); }},
        {"Vertices", [] { return Show(engine::Frame::LastCounts().vertices); }},
        {"Anti Aliasing"},
        {"Shadows"}}}};
}

// Each memory row takes its own reading, so the numbers on the page may stem from slightly
// different moments.
InformationSection ProfilerRows() {
  return {
      "Profiler Information",
      {{"Memory In Use", [] { return Bytes(ProcessMemory::Now().resident); }},
       {"Max Used Memory", [] { return Bytes(ProcessMemory::Now().highest); }},
       {"Total Reserved Memory", [] { return Bytes(ProcessMemory::Now().address); }},
       {"Used Heap Size", [] { return Bytes(ProcessMemory::Now().heapUsed); }},
       {"Heap Size", [] { return Bytes(ProcessMemory::Now().heapSize); }},
       {"Modules", [] { return Show(GameFrame::GameFrameEntry::GetAllModule().size()); }},
       {"Update Handles", [] { return Show(GameFrame::UpdateManager::Instance().HandleList().size()); }}}};
}

}  // namespace

// A builder that returns a single section is wrapped in braces here to make a page of it. A new
// page needs a path and such a list.
InformationPages RunPages() {
  return {{"Information/Other/Scene", {SceneRows()}},
          {"Information/Other/Path", {PathRows()}},
          {"Information/Other/Time", {TimeRows()}},
          {"Information/Other/Quality", QualityPage()},
          {"Information/Other/Web Player", {{"Web Player Information", {{"Absolute URL"}}}}},
          {"Profiler/Summary", {ProfilerRows()}}};
}

}  // namespace debugger
