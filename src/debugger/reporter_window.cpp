/*
 * Shows the log of a shared reporter and lets the user narrow it down. Each frame draws the tools
 * first, then the lines that pass the choice, then a lower part with either the graph or the
 * chosen line. A change in the tools goes to the reporter through Choose and into the preferences
 * through Save, from which Initialize reads it back. The chosen line is kept as its number in the
 * reporter, not as its row on the screen, so it stays the same line when the filter changes.
 */
#include "debugger/reporter_window.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <algorithm>
#include <exception>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/app/window.h"
#include "engine/base/math.h"
#include "engine/prefs/prefs.h"
#include "framework/core/text/text.h"

namespace debugger {

using engine::LogKind;
using GameFrame::Utility::Text;

namespace {

constexpr float kToolHeight = 36;

ImVec4 ColorOf(LogKind kind) {
  if (kind == LogKind::Info) return {0.86f, 0.88f, 0.92f, 1};
  if (kind == LogKind::Warning) return {1, 0.82f, 0.35f, 1};
  return {1, 0.45f, 0.42f, 1};
}

// A button that stays lit while it is on.
bool Toggle(const std::string& caption, bool& on) {
  // The colour is picked before the click is handled, so a switch changes its look one frame after
  // it was pressed.
  ImGui::PushStyleColor(ImGuiCol_Button,
                        on ? ImVec4{0.25f, 0.42f, 0.72f, 1} : ImVec4{0.16f, 0.18f, 0.24f, 1});
  const bool pressed = ImGui::Button(caption.c_str(), {0, kToolHeight});
  ImGui::PopStyleColor();
  if (pressed) on = !on;
  return pressed;
}

// The next tool stands beside the last one, or below where that would be cut off.
void NextTool(const std::string& caption) {
  // The width is that of the visible part: "Info 12###info" is measured as "Info 12", plus the
  // padding on both sides.
  const float width =
      ImGui::CalcTextSize(caption.c_str(), nullptr, true).x + 2 * ImGui::GetStyle().FramePadding.x;
  // SameLine has to come first, because only then does the available width mean what is left
  // beside the last tool.
  ImGui::SameLine();
  if (ImGui::GetContentRegionAvail().x < width) ImGui::NewLine();
}

// The first line of a text, in the colour that it asks for: "<color=#00FFFF>…</color>".
void DrawFirstLine(std::string text, ImVec4 color) {
  constexpr std::string_view kMark = "<color=", kEnd = "</color>";
  // Without a line break find gives npos, and the smaller value, the size, keeps the whole text.
  text.resize(std::min(text.find('\n'), text.size()));
  // In "<color=#00FFFF>Hi</color>" the mark takes 7 characters and '>' stands at 14, so the 7
  // characters between them are the colour and the first 15 are erased. The end mark may be
  // missing, for instance when it stood on a later line that was cut off.
  if (const size_t close = text.find('>'); text.starts_with(kMark) && close != std::string::npos) {
    const engine::Color wanted = engine::Color::Hex(text.substr(kMark.size(), close - kMark.size()));
    color = {wanted.r, wanted.g, wanted.b, 1};
    text.erase(0, close + 1);
    if (const size_t end = text.find(kEnd); end != std::string::npos) text.erase(end, kEnd.size());
  }
  ImGui::PushStyleColor(ImGuiCol_Text, color);
  ImGui::TextUnformatted(text.c_str());
  ImGui::PopStyleColor();
}

}  // namespace

// Only a stored 1 counts as on. With nothing stored, the three kinds of lines are shown, while
// collapsing and the extra columns are off. The reporter must be told at the end, or it would go
// on with its former choice.
void ReporterWindow::Initialize() {
  const engine::PrefStore& prefs = engine::Prefs();
  const auto isOn = [&](const char* key, int otherwise) {
    return prefs.GetInt(std::string("Reporter_") + key, otherwise) == 1;
  };
  choice_ = {isOn("collapse", 0), isOn("showLog", 1), isOn("showWarning", 1), isOn("showError", 1),
             prefs.GetText("Reporter_filterText")};
  showTime_ = isOn("showTime", 0);
  showScene_ = isOn("showScene", 0);
  showMemory_ = isOn("showMemory", 0);
  showFps_ = isOn("showFps", 0);
  showGraph_ = isOn("showGraph", 0);
  reporter_->Choose(choice_);
}

void ReporterWindow::Save() {
  // These keys must match the ones in Initialize, or a switch would be forgotten at the next
  // start.
  const std::tuple<const char*, bool> switches[] = {
      {"collapse", choice_.collapse}, {"showLog", choice_.info}, {"showWarning", choice_.warning},
      {"showError", choice_.error},   {"showTime", showTime_},   {"showScene", showScene_},
      {"showMemory", showMemory_},    {"showFps", showFps_},     {"showGraph", showGraph_}};
  for (const auto& [key, on] : switches) engine::Prefs().SetInt(std::string("Reporter_") + key, on);
  engine::Prefs().SetText("Reporter_filterText", choice_.filter);
}

void ReporterWindow::OnDraw() {
  DrawTools();
  // Measured after the tools, as they may take several rows. With 500 left and a detail to show,
  // the lines get 310 and the detail the remainder.
  const float rest = ImGui::GetContentRegionAvail().y;
  const bool hasDetail = selected_ >= 0 || showGraph_;
  DrawLines(hasDetail ? rest * 0.62f : rest);
  if (!hasDetail) return;
  if (ImGui::BeginChild("detail")) {
    showGraph_ ? DrawGraph() : DrawSelected();
    ScrollByFinger();
  }
  // EndChild is due even when BeginChild returned false.
  ImGui::EndChild();
}

void ReporterWindow::DrawTools() {
  if (ImGui::Button("Clear", {0, kToolHeight})) {
    reporter_->Clear();
    // The number would otherwise point at whatever line comes to stand there next.
    selected_ = -1;
  }
  LogReporter::Counts counts = choice_.collapse ? reporter_->CollapsedCounts() : reporter_->AllCounts();
  bool changed = false;
  const auto tool = [&](const std::string& caption, bool& on) {
    NextTool(caption);
    changed |= Toggle(caption, on);
  };
  tool("Collapse", choice_.collapse);
  // ImGui takes the identity of the button only from "###info" on. Were the count part of it, a
  // line logged between press and release would make it another button and lose the click.
  tool(Text::Format("Info {0}###info", counts.info), choice_.info);
  tool(Text::Format("Warnings {0}###warning", counts.warning), choice_.warning);
  tool(Text::Format("Errors {0}###error", counts.error), choice_.error);
  tool("Time", showTime_);
  tool("Scene", showScene_);
  tool("Memory", showMemory_);
  tool("fps", showFps_);
  tool("Graph", showGraph_);
  NextTool("Copy");
  if (ImGui::Button("Copy", {0, kToolHeight})) engine::Window::SetClipboard(Selected());
  NextTool("Save");
  if (ImGui::Button("Save", {0, kToolHeight})) {
    // An exception must not leave the middle of an ImGui frame, so a failure to save becomes a
    // line in the log.
    try {
      reporter_->SaveLogsToDevice();
    } catch (const std::exception& error) {
      engine::Log::Write(LogKind::Error, std::string("The log can't be saved: ") + error.what());
    }
  }
  ImGui::SetNextItemWidth(-1);
  // This is true on every edit, so the lines are filtered and the text is stored while the user is
  // typing.
  changed |= ImGui::InputTextWithHint("##filter", "Search", &choice_.filter);
  if (!changed) return;
  reporter_->Choose(choice_);
  Save();
}

void ReporterWindow::DrawLines(float height) {
  if (ImGui::BeginChild("lines", {0, height})) {
    const std::vector<uint32_t>& shown = reporter_->Shown();
    // The list follows its end until somebody scrolls up.
    const bool isAtEnd = ImGui::GetScrollY() >= ImGui::GetScrollMaxY();
    // Any change of the count is enough, also one made by the filter. While the count stays the
    // same the position is left alone.
    const bool hasGrown = shown.size() != linesBefore_;
    linesBefore_ = shown.size();
    // Only the visible rows are drawn, which works because all have the same height. DrawLine must
    // therefore keep to one line of text, and DrawFirstLine cuts the rest off.
    ImGuiListClipper rows;
    rows.Begin(static_cast<int>(shown.size()), ImGui::GetTextLineHeightWithSpacing());
    while (rows.Step())
      for (int row = rows.DisplayStart; row < rows.DisplayEnd; ++row) DrawLine(shown[row], row);
    if (isAtEnd && hasGrown) ImGui::SetScrollHereY(1);
    ScrollByFinger();
  }
  ImGui::EndChild();
}

void ReporterWindow::DrawLine(uint32_t number, int row) {
  const LogReporter::Line& line = reporter_->At(number);
  std::string columns;
  if (choice_.collapse) columns += Text::Format("{0}×  ", line.count);
  if (showTime_) columns += Text::Format("{0:F3} s  ", line.sample.time);
  if (showScene_) columns += reporter_->SceneOf(line) + "  ";
  if (showMemory_) columns += Text::Format("{0:F1} MB  ", line.sample.memory);
  if (showFps_) columns += Text::Format("{0:F1} fps  ", line.sample.fps);
  ImGui::PushID(row);
  // The selectable has no visible caption and spans the row; the text is then drawn over it. A
  // click on the chosen line gives up the choice.
  if (ImGui::Selectable("##line", selected_ == number)) selected_ = selected_ == number ? -1 : number;
  ImGui::PopID();
  ImGui::SameLine(4);
  if (!columns.empty()) {
    ImGui::TextDisabled("%s", columns.c_str());
    ImGui::SameLine(0, 0);
  }
  DrawFirstLine(reporter_->TextOf(line), ColorOf(line.kind));
}

std::string ReporterWindow::Selected() {
  // The range is checked before the cast, which would turn -1 into 4294967295.
  if (selected_ < 0 || selected_ >= static_cast<int64_t>(reporter_->LineCount())) return "No log selected";
  const LogReporter::Line& line = reporter_->At(static_cast<uint32_t>(selected_));
  return reporter_->TextOf(line) + "\n\n" + reporter_->PlaceOf(line);
}

void ReporterWindow::DrawSelected() {
  // A number beyond the end is given up here, so from the next frame on the lines get the full
  // height again, unless the graph is on.
  if (selected_ >= static_cast<int64_t>(reporter_->LineCount())) selected_ = -1;
  if (selected_ < 0) return;
  const LogReporter::Sample& sample = reporter_->At(static_cast<uint32_t>(selected_)).sample;
  ImGui::TextDisabled("%.3f s   %s   %.1f MB   %.1f fps", sample.time,
                      reporter_->SceneOf(reporter_->At(static_cast<uint32_t>(selected_))).c_str(),
                      sample.memory, sample.fps);
  ImGui::PushTextWrapPos(0);
  ImGui::TextUnformatted(Selected().c_str());
  ImGui::PopTextWrapPos();
}

void ReporterWindow::DrawGraph() {
  constexpr size_t kMostSamples = 600;
  // There is one sample for each logged line, not for each span of time. Of 1000 lines the graph
  // starts at 400 and shows the last 600.
  const size_t count = reporter_->LineCount(), first = count > kMostSamples ? count - kMostSamples : 0;
  std::vector<float> fps, memory;
  for (size_t i = first; i < count; ++i) {
    fps.push_back(reporter_->At(static_cast<uint32_t>(i)).sample.fps);
    memory.push_back(reporter_->At(static_cast<uint32_t>(i)).sample.memory);
  }
  // The plots below read the lowest and the highest value, which an empty list doesn't have.
  if (fps.empty()) return;
  const float height = (ImGui::GetContentRegionAvail().y - ImGui::GetStyle().ItemSpacing.y) / 2;
  const auto plot = [&](const char* id, const std::vector<float>& values, const char* form) {
    const auto [low, high] = std::minmax_element(values.begin(), values.end());
    const std::string range = Text::Format(form, *low, *high);
    // The scale starts at zero and leaves a tenth of room at the top: with a highest value of 60
    // it ends at 66.
    ImGui::PlotLines(id, values.data(), static_cast<int>(values.size()), 0, range.c_str(), 0, *high * 1.1f,
                     {ImGui::GetContentRegionAvail().x, height});
  };
  plot("##fps", fps, "{0:F1} to {1:F1} fps");
  plot("##memory", memory, "{0:F1} to {1:F1} MB");
}

}  // namespace debugger
