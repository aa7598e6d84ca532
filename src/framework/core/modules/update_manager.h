#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/events/callback.h"

namespace GameFrame {

// What a registration is for, shown by the developer's window.
struct UpdateData {
  std::string actionName;
  std::string handle;
};

// Calls every frame, or at every fixed time step, for code that is no scene component. The engine drives it
// by Update and FixedUpdate. Additions count from the next pass; removals by id or handle take effect at the
// start of the next frame, so an object that may die earlier keeps a token instead, which ends at once.
class UpdateManager : public std::enable_shared_from_this<UpdateManager> {
 public:
  using UpdateHandle = Callback<void()>;

  static UpdateManager& Instance();
  static void Destroy();  // with all registrations; the next use makes a fresh one

  static int32_t AddHandle(UpdateHandle handle);
  static int32_t AddForceHandle(UpdateHandle handle);  // before the ordinary ones
  static int32_t AddFixedHandle(UpdateHandle handle);
  static void RemoveHandle(const UpdateHandle& handle);
  static void RemoveHandleById(int32_t id);
  static void AddUpdateData(int32_t id, const std::string& actionName, const std::string& handle);

  [[nodiscard]] static engine::Subscription EveryFrame(UpdateHandle handle);
  [[nodiscard]] static engine::Subscription EveryFixedStep(UpdateHandle handle);

  // A handle that throws ends the rest of its pass for this frame.
  void Update();
  void FixedUpdate();

  struct Entry {
    int32_t id = 0;
    UpdateHandle handle;  // empty once its token has ended
  };
  const std::vector<Entry>& HandleList() const { return handles_; }
  const std::vector<Entry>& ForceHandleList() const { return forced_; }
  const std::vector<Entry>& FixedUpdateHandle() const { return fixed_; }
  const OrderedMap<int32_t, UpdateData>& UpdateDatas() const { return updateData_; }

  bool isPause = false;
  int32_t TimePreFrame = 16;

 private:
  int32_t Add(std::vector<Entry>& list, UpdateHandle handle);
  int32_t NewId();
  bool HasId(int32_t id) const;
  void ApplyRemovals();
  void Erase(int32_t id);
  void Erase(const UpdateHandle& handle);
  static engine::Subscription Token(int32_t id);
  static void Run(const std::vector<Entry>& list);

  int32_t lastHandleId_ = 0;
  std::vector<Entry> handles_;
  std::vector<Entry> forced_;
  std::vector<Entry> fixed_;
  std::vector<int32_t> removeIds_;
  std::vector<UpdateHandle> removeHandles_;
  OrderedMap<int32_t, UpdateData> updateData_;
};

}  // namespace GameFrame
