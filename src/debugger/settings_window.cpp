/*
 * Lets the user set size and scale of the debugger window, and keeps the layout in the
 * preferences. The values live in DebuggerSystem and are changed there directly. Initialize and
 * Save walk the same list of keys, one reading into the values and the other writing them out.
 */
#include "debugger/settings_window.h"

#include <imgui/imgui.h>

#include <algorithm>
#include <string>
#include <utility>

#include "debugger/debugger_system.h"
#include "engine/prefs/prefs.h"
#include "framework/core/text/text.h"

namespace debugger {

using GameFrame::Utility::Text;

namespace {

constexpr float kRowHeight = 40;

// All that is kept, by name.
template <class Visit>
void ForEachSetting(DebuggerSystem& system, const Visit& visit) {
  // Each value is passed by reference, so a visitor may also write to it. A further entry here is
  // both loaded and saved.
  visit("Debugger.Icon.X", system.IconRect.x);
  visit("Debugger.Icon.Y", system.IconRect.y);
  visit("Debugger.Window.X", system.WindowRect.x);
  visit("Debugger.Window.Y", system.WindowRect.y);
  visit("Debugger.Window.Width", system.WindowRect.width);
  visit("Debugger.Window.Height", system.WindowRect.height);
  visit("Debugger.Window.Scale", system.WindowScale);
}

// A slider between two buttons that work as long as they are held.
float Slide(const char* name, float value, float least, float most, float step, const char* form) {
  ImGui::PushID(name);
  ImGui::PushButtonRepeat(true);
  ImGui::AlignTextToFramePadding();
  ImGui::TextUnformatted(name);
  ImGui::SameLine(80);
  if (ImGui::Button("-", {kRowHeight, kRowHeight})) value -= step;
  ImGui::SameLine();
  // The padding brings the slider to the height of the buttons: a font of 16 gets 12 above and
  // below, which makes 40.
  ImGui::PushStyleVar(ImGuiStyleVar_FramePadding, {8, (kRowHeight - ImGui::GetFontSize()) / 2});
  ImGui::SetNextItemWidth(ImGui::GetContentRegionAvail().x - kRowHeight - 10);
  ImGui::SliderFloat("##value", &value, least, most, form);
  ImGui::PopStyleVar();
  ImGui::SameLine();
  if (ImGui::Button("+", {kRowHeight, kRowHeight})) value += step;
  ImGui::PopButtonRepeat();
  ImGui::PopID();
  // The buttons may step past the limits, so the result is clamped. On a screen 310 wide the most
  // would be 290, below the least of 300; the upper limit is then raised to 300, as std::clamp
  // needs ordered limits.
  return std::clamp(value, least, std::max(least, most));
}

}  // namespace

void SettingsWindow::Initialize() {
  // The present value is the fallback, so a key that isn't stored leaves the layout as it is.
  ForEachSetting(*DebuggerSystem::I(),
                 [](const char* key, float& value) { value = engine::Prefs().GetFloat(key, value); });
}

void SettingsWindow::Save() {
  // Writes only what is new or different, so calling it without a change stores nothing.
  ForEachSetting(*DebuggerSystem::I(), [](const char* key, float& value) {
    if (!engine::Prefs().Has(key) || engine::Prefs().GetFloat(key) != value)
      engine::Prefs().SetFloat(key, value);
  });
}

void SettingsWindow::OnDrawScrollableWindow() {
  DebuggerSystem& system = *DebuggerSystem::I();
  const engine::Vec2 screen = system.ScreenSize();
  DrawTitle("Window Settings");
  ImGui::TextWrapped("Drag window caption to move position, its lower right corner to change its size.");
  engine::Box& window = system.WindowRect;
  window.width = Slide("Width:", window.width, 300, screen.x - 20, 1, "%.0f");
  window.height = Slide("Height:", window.height, 200, screen.y - 20, 1, "%.0f");
  system.WindowScale = Slide("Scale:", system.WindowScale, 0.5f, 4, 0.01f, "%.2f");
  // Eight buttons from 0.5x to 4.0x, the same range as the slider above.
  for (int half = 1; half <= 8; ++half) {
    if (DrawButton(Text::Format("{0:F1}x", half * 0.5f), 60)) system.WindowScale = half * 0.5f;
    ImGui::SameLine();
  }
  ImGui::NewLine();
  if (DrawButton("Reset Layout")) system.ResetLayout();
}

}  // namespace debugger
