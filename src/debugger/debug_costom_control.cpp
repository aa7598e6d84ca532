/*
 * Keeps the test functions of the whole program in one shared list and draws them as a page: a
 * text field, then a button for each function. AddFunction puts an entry into the list, and its
 * token takes it out again. A press leads to Call, which posts the function with its text as a
 * job, so it runs outside the drawing.
 */
#include "debugger/debug_costom_control.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

#include <algorithm>
#include <exception>
#include <memory>

#include "debugger/gui.h"
#include "engine/base/posted_jobs.h"
#include "framework/core/text/clog.h"

namespace debugger {

namespace {

using Function = std::shared_ptr<const DebugCostomControlData>;

constexpr const char *kFieldLabel = "输入对应的数值 多数据用空格分开", *kListLabel = "选择测试功能",
                     *kNoneLabel = "没有注册任何测试功能";

std::vector<Function>& Functions() {
  static std::vector<Function> functions;
  return functions;
}

// The job holds its own share of the function, so it can still run when the token is gone by then.
// A std::exception ends in the log under the function's name.
void Call(const Function& function, const std::string& text) {
  engine::PostJob([function, text] {
    try {
      function->functionCallBack(text);
    } catch (const std::exception& error) {
      GameFrame::CLog::Error(function->functionName + ": " + error.what());
    }
  });
}

}  // namespace

engine::Subscription DebugCostomControl::AddFunction(DebugCostomControlData function) {
  Gui::NeedLetters(function.functionName + kFieldLabel + kListLabel + kNoneLabel);
  const auto added = std::make_shared<const DebugCostomControlData>(std::move(function));
  Functions().push_back(added);
  // Compares pointers, not names, so of two functions with the same name the right one goes.
  return engine::Subscription([added] { std::erase(Functions(), added); });
}

void DebugCostomControl::DrawChoices(const Function& function) {
  ImGui::SameLine();
  if (ImGui::Button("...", {50, 40})) ImGui::OpenPopup("choices");
  ImGui::SetNextWindowSizeConstraints({160, 0}, ImGui::GetIO().DisplaySize);  // wide enough for a finger
  if (!ImGui::BeginPopup("choices")) return;
  for (const std::string& choice : function->choices()) {
    Gui::NeedLetters(choice);
    if (ImGui::Selectable(choice.c_str(), false, 0, {0, 30})) Call(function, choice);
  }
  ScrollByFinger();
  ImGui::EndPopup();
}

void DebugCostomControl::OnDrawScrollableWindow() {
  if (Functions().empty()) return ImGui::TextUnformatted(kNoneLabel);
  ImGui::TextUnformatted(kFieldLabel);
  ImGui::SetNextItemWidth(-1);
  ImGui::InputText("##text", &text_);
  ImGui::TextUnformatted(kListLabel);
  // Walks a copy, so that choices() may add or remove functions while the page is drawn.
  for (const Function& function : std::vector(Functions())) {
    ImGui::PushID(function.get());
    // The 60 units leave room for the 50 wide button of DrawChoices and the gap before it.
    const float width = ImGui::GetContentRegionAvail().x - (function->choices ? 60 : 0);
    if (ImGui::Button(function->functionName.c_str(), {width, 40})) Call(function, text_);
    if (function->choices) DrawChoices(function);
    ImGui::PopID();
  }
}

}  // namespace debugger
