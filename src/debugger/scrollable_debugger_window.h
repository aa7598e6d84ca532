#pragma once

#include <cstdint>
#include <string>

#include "debugger/debugger_manager.h"

namespace debugger {

// A page that scrolls by wheel, bar or finger and keeps its place.
class ScrollableDebuggerWindowBase : public IDebuggerWindow {
 public:
  void OnDraw() override;

  // "1.50 KB"
  static std::string GetByteLengthString(int64_t byteLength);

 protected:
  virtual void OnDrawScrollableWindow() = 0;

  static constexpr float TitleWidth = 240;
  static void DrawTitle(const std::string& title);
  // A line of a page: what it is, and its value.
  static void DrawItem(const std::string& title, const std::string& content);
  static bool DrawButton(const std::string& caption, float height = 30);
  // Within a region that scrolls: it follows a finger that is drawn over it.
  static void ScrollByFinger();
};

}  // namespace debugger
