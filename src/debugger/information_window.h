#pragma once

#include <string>
#include <utility>
#include <vector>

#include "debugger/scrollable_debugger_window.h"
#include "framework/core/text/text.h"

namespace debugger {

// A line of information. Without a value: nothing of the kind exists here.
struct InformationRow {
  const char* label;
  std::string (*value)() = nullptr;
  // Whoever answers notes each question in the log: asked once whenever the page is opened, not in every
  // frame.
  bool asksOnce = false;
  std::string answer = {};
};
struct InformationSection {
  const char* title;
  std::vector<InformationRow> rows;
};
using InformationPage = std::vector<InformationSection>;

class InformationWindow final : public ScrollableDebuggerWindowBase {
 public:
  explicit InformationWindow(InformationPage page) : page_(std::move(page)) {}
  void Initialize() override;
  void OnEnter() override;

 private:
  void OnDrawScrollableWindow() override;
  InformationPage page_;
};

// All pages by their paths, in the order of their tabs.
using InformationPages = std::vector<std::pair<const char*, InformationPage>>;
InformationPages DevicePages();
InformationPages InputPages();
InformationPages RunPages();

template <class Value>
std::string Show(const Value& value, const char* form = "{0}") {
  return GameFrame::Utility::Text::Format(form, value);
}

}  // namespace debugger
