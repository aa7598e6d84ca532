/*
 * Runs the debugger as a component of the engine. Start decides whether it works or sleeps; asleep
 * it has neither pages nor a Gui. In each frame OnFrame measures the frame rate and updates the
 * log reporter and the selected page, then OnLateFrame draws either the small box or the full
 * window between Begin and End of the Gui. The public rectangles go both ways: what is set from
 * outside is imposed on ImGui, and what a finger has dragged is read back after drawing.
 */
#include "debugger/debugger_system.h"

#include <imgui/imgui.h>

#include <algorithm>

#include "debugger/gui.h"
#include "debugger/log_reporter.h"
#include "debugger/settings_window.h"
#include "engine/app/window.h"
#include "engine/prefs/prefs.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/text.h"

namespace debugger {

using engine::Box;
using engine::Vec2;
using engine::Window;

namespace {

constexpr float kTabHeight = 42;
constexpr const char *kIconTitle = "帧率", *kWindowTitle = "游戏日志系统", *kClose = "关闭";

// Moves the next window only when something else than a finger has moved it.
void Place(const Box& place, const Box& drawn) {
  // Equal rectangles leave the window to ImGui and the finger. If IconRect is set back to 10, 10
  // while the box was drawn at 200, 50, they differ and the new place is forced.
  const ImGuiCond when = place == drawn ? ImGuiCond_Appearing : ImGuiCond_Always;
  ImGui::SetNextWindowPos({place.x, place.y}, when);
  ImGui::SetNextWindowSize({place.width, place.height}, when);
}

// Speaks of the current ImGui window, so it belongs between Begin and End.
Box PlaceNow() {
  const ImVec2 at = ImGui::GetWindowPos(), size = ImGui::GetWindowSize();
  return {at.x, at.y, size.x, size.y};
}

bool Tab(const std::string& name, bool isSelected) {
  const float width = ImGui::CalcTextSize(name.c_str()).x + 2 * ImGui::GetStyle().FramePadding.x + 6;
  // The tab before has left the row open with SameLine, so a tab that doesn't fit must begin a new
  // row itself. The caller closes the last row.
  if (ImGui::GetContentRegionAvail().x < width) ImGui::NewLine();
  if (isSelected) ImGui::PushStyleColor(ImGuiCol_Button, {0.25f, 0.42f, 0.72f, 1});
  const bool pressed = ImGui::Button(name.c_str(), {width, kTabHeight});
  if (isSelected) ImGui::PopStyleColor();
  ImGui::SameLine(0, 5);
  return pressed;
}

}  // namespace

engine::Handle<DebuggerSystem> DebuggerSystem::instance_;

DebuggerSystem& DebuggerSystem::Create() {
  if (auto* existing = I()) return *existing;
  engine::SceneObject* object = engine::SceneObject::Create("Debugger");
  object->KeepAcrossScenes();
  instance_ = object->Add<DebuggerSystem>();
  return *instance_.Get();
}

DebuggerSystem* DebuggerSystem::I() {
  return instance_.Get();
}

DebuggerSystem::DebuggerSystem()
    : WindowRect(DefaultWindowRect), IconRect(DefaultIconRect), reporter_(std::make_shared<LogReporter>()) {}
// Stands here because Gui is only declared in the header, and unique_ptr needs the whole type to
// delete it.
DebuggerSystem::~DebuggerSystem() = default;

void DebuggerSystem::Start() {
  if (GameFrame::GlobalData::IsReleaseVersion() || !Window::Native()) {
    reporter_.reset();
    SetEnabled(false);
    return;
  }
  // Must come before the pages are registered, since RegisterDebuggerWindow ignores them while
  // this is false.
  manager_.ActiveWindow = true;
  gui_ = std::make_unique<Gui>();
  Gui::NeedLetters(std::string(kIconTitle) + kWindowTitle + kClose);
  // Makes the shorter side 720 units long: a window of 1080 x 1920 pixels gets 1.5, and ScreenSize
  // is 720 x 1280.
  WindowScale = std::min(Window::Size().x, Window::Size().y) / 720;
  RegisterDefaultWindows();
}

void DebuggerSystem::OnDestroy() {
  // Pages close while the Gui still exists, and the save comes last to include what they store on
  // closing.
  manager_.Shutdown();
  gui_.reset();
  engine::Prefs().Save();
}

Vec2 DebuggerSystem::ScreenSize() const {
  return Window::Size() / WindowScale;
}

void DebuggerSystem::ResetLayout() {
  IconRect = DefaultIconRect;
  WindowRect = DefaultWindowRect;
  WindowScale = 1;
}

void DebuggerSystem::RegisterDebuggerWindow(std::string_view path, const DebuggerWindowRef& window) {
  if (!ActiveWindow()) return;
  Gui::NeedLetters(path);
  manager_.RegisterDebuggerWindow(path, window);
}
bool DebuggerSystem::SelectDebuggerWindow(std::string_view path) {
  return ActiveWindow() && manager_.DebuggerWindowRoot().SelectDebuggerWindow(path);
}
IDebuggerWindow* DebuggerSystem::GetDebuggerWindow(std::string_view path) {
  return ActiveWindow() ? manager_.DebuggerWindowRoot().GetDebuggerWindow(path) : nullptr;
}

void DebuggerSystem::OnFrame(float seconds) {
  const float realSeconds = engine::GameTime().UnscaledDelta();
  // Counted first, so that the reporter gets the rate that includes this frame.
  fpsCounter_.Update(realSeconds);
  reporter_->Update(fpsCounter_.CurrentFps());
  manager_.Update(seconds, realSeconds);
}

void DebuggerSystem::OnLateFrame() {
  gui_->Begin(WindowScale, engine::GameTime().UnscaledDelta(), ShowFullWindow);
  ShowFullWindow ? DrawWindow() : DrawIcon();
  gui_->End();
  if (ImGui::IsAnyMouseDown()) return;  // while something is dragged it changes all the time
  SettingsWindow::Save();
  engine::Prefs().Save();
}

void DebuggerSystem::DrawIcon() {
  Place(IconRect, drawnRect_);
  ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {10, 6});
  ImGui::Begin(kIconTitle, nullptr,
               ImGuiWindowFlags_NoResize | ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoScrollbar);
  ImGui::PopStyleVar();
  const std::string fps = GameFrame::Utility::Text::Format("{0:F1}", fpsCounter_.CurrentFps());
  // What follows "###" alone makes the button's identity. Without it the button would be another
  // one whenever the number changes, and a press that spans the change would be lost.
  if (ImGui::Button((fps + "###fps").c_str(), ImGui::GetContentRegionAvail())) ShowFullWindow = true;
  // Both rectangles now agree, so the next Place leaves the box alone. The full window shares
  // drawnRect_, so after a switch between the two the rectangles usually differ and the place is
  // set again.
  IconRect = drawnRect_ = PlaceNow();
  ImGui::End();
}

void DebuggerSystem::DrawWindow() {
  Place(WindowRect, drawnRect_);
  ImGui::Begin(kWindowTitle, nullptr, ImGuiWindowFlags_NoCollapse | ImGuiWindowFlags_NoScrollbar);
  DrawGroup(manager_.DebuggerWindowRoot(), true);
  WindowRect = drawnRect_ = PlaceNow();
  ImGui::End();
}

void DebuggerSystem::DrawGroup(DebuggerWindowGroup& group, bool isRoot) {
  ImGui::PushID(&group);
  // With four pages a stored 7 becomes 3. The clamp needs a group with at least one page.
  int32_t chosen = std::clamp(group.SelectedIndex(), 0, group.DebuggerWindowCount() - 1);
  for (int32_t i = 0; i < group.DebuggerWindowCount(); ++i)
    if (Tab(group.NameOf(i), i == chosen)) chosen = i;
  if (isRoot && Tab(kClose, false)) ShowFullWindow = false;
  ImGui::NewLine();
  ImGui::PopID();
  // OnLeave must run before the index changes, because SelectedWindow looks it up. The page to
  // draw is fetched after that, so a new choice shows in the same frame.
  if (chosen != group.SelectedIndex()) {
    if (auto* left = group.SelectedWindow()) left->OnLeave();
    group.SelectedIndex(chosen);
    if (auto* entered = group.SelectedWindow()) entered->OnEnter();
  }
  IDebuggerWindow* const window = group.SelectedWindow();
  if (auto* inner = dynamic_cast<DebuggerWindowGroup*>(window))
    DrawGroup(*inner, false);
  else if (window)
    window->OnDraw();
}

}  // namespace debugger
