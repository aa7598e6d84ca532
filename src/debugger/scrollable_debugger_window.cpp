/*
 * Gives the debugger's pages their scrolling region and the pieces they are drawn with. OnDraw
 * opens the region, lets the derived page fill it and then applies the drag of a finger.
 */
#include "debugger/scrollable_debugger_window.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <cmath>

#include "framework/core/text/text.h"

namespace debugger {

void ScrollableDebuggerWindowBase::OnDraw() {
  // Every page names its region "page"; the address of the window tells them apart, so each has
  // its own scroll position.
  ImGui::PushID(this);
  if (ImGui::BeginChild("page")) {
    OnDrawScrollableWindow();
    ScrollByFinger();
  }
  ImGui::EndChild();
  ImGui::PopID();
}

std::string ScrollableDebuggerWindowBase::GetByteLengthString(int64_t byteLength) {
  static constexpr const char* kUnits[] = {"KB", "MB", "GB", "TB", "PB", "EB"};
  if (byteLength < 1024) return GameFrame::Utility::Text::Format("{0} Bytes", byteLength);
  // For 5242880 the shift by 20 leaves 5 and the shift by 30 leaves 0, so the result is "5.00 MB".
  // The bound of 5 keeps the shift at 60 at most, within the 64 bits.
  int unit = 0;
  while (unit < 5 && byteLength >> (10 * (unit + 2)) > 0) ++unit;
  const float value = std::ldexp(static_cast<float>(byteLength), -10 * (unit + 1));
  return GameFrame::Utility::Text::Format("{0:F2} {1}", value, kUnits[unit]);
}

void ScrollableDebuggerWindowBase::DrawTitle(const std::string& title) {
  ImGui::Spacing();
  ImGui::TextColored({1, 0.8f, 0.45f, 1}, "%s", title.c_str());
  ImGui::Separator();
}

void ScrollableDebuggerWindowBase::DrawItem(const std::string& title, const std::string& content) {
  ImGui::TextDisabled("%s", title.c_str());
  const float titleEnd = ImGui::GetItemRectSize().x + 16;
  // Values line up at 240, but a title 300 wide pushes its value to 316.
  ImGui::SameLine(std::max(TitleWidth, titleEnd));
  ImGui::PushTextWrapPos(0);
  ImGui::TextUnformatted(content.c_str());
  ImGui::PopTextWrapPos();
}

bool ScrollableDebuggerWindowBase::DrawButton(const std::string& caption, float height) {
  return ImGui::Button(caption.c_str(), {0, height});
}

// Call it after the items of the region, since it looks at which of them is held.
void ScrollableDebuggerWindowBase::ScrollByFinger() {
  const ImGuiWindow* const region = ImGui::GetCurrentWindow();
  const ImGuiContext& gui = *ImGui::GetCurrentContext();
  constexpr ImGuiHoveredFlags kEvenWhileHeld = ImGuiHoveredFlags_AllowWhenBlockedByActiveItem;
  if (region->ScrollMax.y <= 0 || !ImGui::IsWindowHovered(kEvenWhileHeld) || !ImGui::IsMouseDragging(0))
    return;
  const ImVec2 way = ImGui::GetMouseDragDelta(0);
  if (std::abs(way.x) > std::abs(way.y)) return;
  // Buttons and rows let go; bars, sliders and fields want the finger for themselves.
  const ImGuiID held = gui.ActiveId;
  const bool isBar = held == ImGui::GetWindowScrollbarID(const_cast<ImGuiWindow*>(region), ImGuiAxis_Y);
  if (held != 0 && (isBar || gui.ActiveIdUsingMouseWheel || ImGui::GetIO().WantTextInput)) return;
  // Otherwise the button under the finger would still be pressed on release.
  if (held != 0) ImGui::ClearActiveID();
  // Only the movement of this frame counts, as the whole drag would be added again each time.
  // Moving down lowers the scroll value, so the content follows the finger.
  ImGui::SetScrollY(region->Scroll.y - ImGui::GetIO().MouseDelta.y);
}

}  // namespace debugger
