#include "framework/core/modules/update_manager.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <utility>

#include "engine/base/reset.h"
#include "framework/core/events/event.h"
#include "framework/core/text/clog.h"

namespace GameFrame {
namespace {

std::shared_ptr<UpdateManager>& Single() {
  static std::shared_ptr<UpdateManager> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Memory, &UpdateManager::Destroy);

template <class Entries>
auto FindId(Entries& entries, int32_t id) {
  return std::find_if(entries.begin(), entries.end(), [id](const auto& entry) { return entry.id == id; });
}

}  // namespace

UpdateManager& UpdateManager::Instance() {
  if (!Single()) Single() = std::make_shared<UpdateManager>();
  return *Single();
}

void UpdateManager::Destroy() {
  if (const auto ended = std::exchange(Single(), nullptr)) {
    // A pass that is running ends with its present handle.
    ended->handles_.clear();
    ended->forced_.clear();
    ended->fixed_.clear();
  }
}

bool UpdateManager::HasId(int32_t id) const {
  return FindId(handles_, id) != handles_.end() || FindId(forced_, id) != forced_.end() ||
         FindId(fixed_, id) != fixed_.end();
}

int32_t UpdateManager::NewId() {
  int32_t id = lastHandleId_ + 1;
  while (HasId(id)) ++id;
  lastHandleId_ = id >= std::numeric_limits<int32_t>::max() - 1 ? 0 : id;
  return id;
}

int32_t UpdateManager::Add(std::vector<Entry>& list, UpdateHandle handle) {
  const int32_t id = NewId();
  list.push_back({id, std::move(handle)});
  return id;
}

int32_t UpdateManager::AddHandle(UpdateHandle handle) {
  return Instance().Add(Instance().handles_, std::move(handle));
}
int32_t UpdateManager::AddForceHandle(UpdateHandle handle) {
  return Instance().Add(Instance().forced_, std::move(handle));
}
int32_t UpdateManager::AddFixedHandle(UpdateHandle handle) {
  return Instance().Add(Instance().fixed_, std::move(handle));
}

void UpdateManager::RemoveHandle(const UpdateHandle& handle) {
  auto& queue = Instance().removeHandles_;
  if (std::find(queue.begin(), queue.end(), handle) == queue.end()) queue.push_back(handle);
}
void UpdateManager::RemoveHandleById(int32_t id) {
  auto& queue = Instance().removeIds_;
  if (std::find(queue.begin(), queue.end(), id) == queue.end()) queue.push_back(id);
}

void UpdateManager::AddUpdateData(int32_t id, const std::string& actionName, const std::string& handle) {
  if (!Instance().updateData_.Add(id, {actionName, handle})) CLog::Error("重复添加：" + std::to_string(id));
}

engine::Subscription UpdateManager::Token(int32_t id) {
  return engine::Subscription([id, owner = std::weak_ptr(Single())] {
    const auto manager = owner.lock();
    if (!manager) return;
    for (auto* list : {&manager->handles_, &manager->fixed_}) {
      const auto entry = FindId(*list, id);
      if (entry != list->end()) entry->handle = nullptr;  // silent now, out of the list with the next frame
    }
    manager->removeIds_.push_back(id);
  });
}
engine::Subscription UpdateManager::EveryFrame(UpdateHandle handle) {
  return Token(AddHandle(std::move(handle)));
}
engine::Subscription UpdateManager::EveryFixedStep(UpdateHandle handle) {
  return Token(AddFixedHandle(std::move(handle)));
}

void UpdateManager::Erase(int32_t id) {
  for (auto* list : {&handles_, &forced_, &fixed_})
    std::erase_if(*list, [id](const Entry& entry) { return entry.id == id; });
  updateData_.Remove(id);
}

void UpdateManager::Erase(const UpdateHandle& handle) {
  const auto eraseFirst = [&handle](std::vector<Entry>& list) {
    const auto found = std::find_if(list.begin(), list.end(),
                                    [&handle](const Entry& entry) { return entry.handle == handle; });
    if (found == list.end()) return false;
    list.erase(found);
    return true;
  };
  if (!eraseFirst(handles_)) eraseFirst(forced_);
  eraseFirst(fixed_);
}

void UpdateManager::ApplyRemovals() {
  for (const int32_t id : std::exchange(removeIds_, {})) Erase(id);
  for (const UpdateHandle& handle : std::exchange(removeHandles_, {})) Erase(handle);
}

void UpdateManager::Run(const std::vector<Entry>& list) {
  const size_t count = list.size();
  for (size_t i = 0; i < count && i < list.size(); ++i) {
    if (list[i].handle) list[i].handle();
  }
}

void UpdateManager::Update() {
  if (isPause) return;
  const auto keep = shared_from_this();
  ApplyRemovals();
  try {
    Run(forced_);
    Run(handles_);
  } catch (...) {
    LogCallbackException();
  }
}

void UpdateManager::FixedUpdate() {
  if (isPause) return;
  const auto keep = shared_from_this();
  try {
    Run(fixed_);
  } catch (...) {
    LogCallbackException();
  }
}

}  // namespace GameFrame
