#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace debugger {

// A page of the debugger.
class IDebuggerWindow {
 public:
  virtual ~IDebuggerWindow() = default;
  virtual void Initialize() {}  // once, when it has got its place
  virtual void Shutdown() {}
  virtual void OnEnter() {}  // it is the selected one from now on
  virtual void OnLeave() {}
  // Every frame while it is selected, also while the debugger is folded.
  virtual void OnUpdate(float seconds, float realSeconds) {}
  virtual void OnDraw() {}
};
using DebuggerWindowRef = std::shared_ptr<IDebuggerWindow>;

// Pages and further groups behind one tab. Paths lead through groups: "Information/Input/Touch".
class DebuggerWindowGroup final : public IDebuggerWindow {
 public:
  int32_t DebuggerWindowCount() const { return static_cast<int32_t>(windows_.size()); }
  int32_t SelectedIndex() const { return selected_; }
  void SelectedIndex(int32_t index) { selected_ = index; }
  IDebuggerWindow* SelectedWindow() const;
  const std::string& NameOf(int32_t index) const { return windows_[index].first; }

  // Missing groups are made. Raises when the place is taken or lies below a page.
  void RegisterDebuggerWindow(std::string_view path, DebuggerWindowRef window);
  bool UnregisterDebuggerWindow(std::string_view path);
  IDebuggerWindow* GetDebuggerWindow(std::string_view path);
  // On every level of the path.
  bool SelectDebuggerWindow(std::string_view path);

  void Shutdown() override;
  void OnEnter() override;
  void OnLeave() override;
  void OnUpdate(float seconds, float realSeconds) override;

 private:
  int32_t IndexOf(std::string_view name) const;  // -1 when there is none
  DebuggerWindowGroup* GroupAt(int32_t index) const;

  std::vector<std::pair<std::string, DebuggerWindowRef>> windows_;
  int32_t selected_ = 0;
};

// The tree of all pages.
class DebuggerManager {
 public:
  bool ActiveWindow = false;
  DebuggerWindowGroup& DebuggerWindowRoot() { return root_; }

  void Update(float seconds, float realSeconds);
  void Shutdown();
  void RegisterDebuggerWindow(std::string_view path, const DebuggerWindowRef& window);

 private:
  DebuggerWindowGroup root_;
};

}  // namespace debugger
