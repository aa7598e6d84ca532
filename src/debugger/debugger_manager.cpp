/*
 * Keeps the pages of the debugger in a tree of named groups and finds them by paths. Each group
 * cuts the first name off the path, looks it up among its own entries and hands the rest to the
 * group found there. Enter, leave and update calls go down the selected entries, so a page off
 * that line gets none of them, while Shutdown reaches the whole tree. The manager adds the root
 * and a switch that stops the updates.
 */
#include "debugger/debugger_manager.h"

#include <algorithm>

#include "framework/core/text/game_frame_exception.h"

namespace debugger {

using GameFrame::GameFrameException;

namespace {

// Both are views into the caller's path and hold no longer than that string.
struct Steps {
  std::string_view first, rest;  // no rest: the path ends here
};

// A final "/" belongs to the name.
Steps Split(std::string_view path) {
  const size_t slash = path.find('/');
  // "Information/Input/Touch" gives "Information" and "Input/Touch"; "GM" and "GM/" both come back
  // whole, with no rest.
  if (slash == std::string_view::npos || slash + 1 == path.size()) return {path, {}};
  return {path.substr(0, slash), path.substr(slash + 1)};
}

}  // namespace

int32_t DebuggerWindowGroup::IndexOf(std::string_view name) const {
  const auto found =
      std::find_if(windows_.begin(), windows_.end(), [&](const auto& entry) { return entry.first == name; });
  return found == windows_.end() ? -1 : static_cast<int32_t>(found - windows_.begin());
}

DebuggerWindowGroup* DebuggerWindowGroup::GroupAt(int32_t index) const {
  auto* const group = dynamic_cast<DebuggerWindowGroup*>(windows_[index].second.get());
  if (!group)
    throw GameFrameException("Debugger window has been registered, can not create debugger window group.");
  return group;
}

// The index starts at 0 even in an empty group and is not checked when it is set, so one out of
// range counts as nothing selected.
IDebuggerWindow* DebuggerWindowGroup::SelectedWindow() const {
  const bool exists = selected_ >= 0 && selected_ < DebuggerWindowCount();
  return exists ? windows_[selected_].second.get() : nullptr;
}

void DebuggerWindowGroup::RegisterDebuggerWindow(std::string_view path, DebuggerWindowRef window) {
  if (path.empty()) throw GameFrameException("Path is invalid.");
  const auto [name, rest] = Split(path);
  int32_t index = IndexOf(name);
  if (rest.empty()) {
    if (index >= 0) throw GameFrameException("Debugger window has been registered.");
    windows_.emplace_back(name, std::move(window));
    return;
  }
  if (index < 0) {
    index = DebuggerWindowCount();
    windows_.emplace_back(name, std::make_shared<DebuggerWindowGroup>());
  }
  GroupAt(index)->RegisterDebuggerWindow(rest, std::move(window));
}

bool DebuggerWindowGroup::UnregisterDebuggerWindow(std::string_view path) {
  const auto [name, rest] = Split(path);
  const int32_t index = IndexOf(name);
  if (index < 0) return false;
  if (!rest.empty()) return GroupAt(index)->UnregisterDebuggerWindow(rest);
  // Holds the page beyond the erase, which may drop the last other owner, so that Shutdown can
  // still be called on it.
  const DebuggerWindowRef window = windows_[index].second;
  windows_.erase(windows_.begin() + index);
  window->Shutdown();
  return true;
}

// A missing name gives null, but a path that goes on below a page raises in GroupAt.
IDebuggerWindow* DebuggerWindowGroup::GetDebuggerWindow(std::string_view path) {
  const auto [name, rest] = Split(path);
  const int32_t index = IndexOf(name);
  if (index < 0) return nullptr;
  return rest.empty() ? windows_[index].second.get() : GroupAt(index)->GetDebuggerWindow(rest);
}

bool DebuggerWindowGroup::SelectDebuggerWindow(std::string_view path) {
  const auto [name, rest] = Split(path);
  const int32_t index = IndexOf(name);
  if (index < 0) return false;
  selected_ = index;
  return rest.empty() || GroupAt(index)->SelectDebuggerWindow(rest);
}

void DebuggerWindowGroup::Shutdown() {
  // The list is emptied before the first page closes, so a page that looks into the group
  // meanwhile finds nothing, and a second call has nothing left to close.
  for (const auto& [name, window] : std::exchange(windows_, {})) window->Shutdown();
}
void DebuggerWindowGroup::OnEnter() {
  if (auto* window = SelectedWindow()) window->OnEnter();
}
void DebuggerWindowGroup::OnLeave() {
  if (auto* window = SelectedWindow()) window->OnLeave();
}
void DebuggerWindowGroup::OnUpdate(float seconds, float realSeconds) {
  if (auto* window = SelectedWindow()) window->OnUpdate(seconds, realSeconds);
}

void DebuggerManager::Update(float seconds, float realSeconds) {
  if (ActiveWindow) root_.OnUpdate(seconds, realSeconds);
}

void DebuggerManager::Shutdown() {
  ActiveWindow = false;
  root_.Shutdown();
}

void DebuggerManager::RegisterDebuggerWindow(std::string_view path, const DebuggerWindowRef& window) {
  if (!window) throw GameFrameException("Debugger window is invalid.");
  // The place comes first: if it is taken this raises, and Initialize is not called on a page
  // outside the tree.
  root_.RegisterDebuggerWindow(path, window);
  window->Initialize();
}

}  // namespace debugger
