/*
 * Keeps released objects by type and hands them out again, with counts for each type. Acquire asks
 * TakeUnused and makes an object itself when it gets none; Release clears the object and puts it
 * back. One lock guards the pools and the strict flag, and it is not held while Clear runs.
 */
#include "framework/core/modules/reference_pool.h"

#include <algorithm>
#include <mutex>

#include "framework/core/data/ordered_map.h"
#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

struct Pool {
  ReferencePoolInfo info;
  std::vector<std::unique_ptr<IReference>> unused;
};

struct State {
  // Not recursive: a function that holds it must not call another that takes it, such as
  // EnableStrictCheck.
  std::mutex lock;
  OrderedMap<std::type_index, Pool> pools;
  bool strict = false;
};
State& Shared() {
  static State state;
  return state;
}

// The caller must hold the lock. The pool is made on first use, and its names are filled in while
// they are still empty.
Pool& PoolOf(State& state, std::type_index type, const std::string& name) {
  Pool& pool = state.pools[type];
  if (pool.info.Type.fullName.empty()) {
    // Splits at the last dot: "GameFrame.Data.Item" gives module "GameFrame.Data" and short name
    // "Item". Without a dot the module stays empty.
    const size_t dot = name.rfind('.');
    pool.info.Type = {dot == name.npos ? std::string() : name.substr(0, dot),
                      dot == name.npos ? name : name.substr(dot + 1), name};
  }
  return pool;
}

}  // namespace

IReference* ReferencePool::TakeUnused(std::type_index type, const std::string& name) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  Pool& pool = PoolOf(state, type, name);
  ++pool.info.AcquireReferenceCount;
  ++pool.info.UsingReferenceCount;
  if (pool.unused.empty()) {
    // Counted here on behalf of Acquire, which makes the object when it gets none.
    ++pool.info.AddReferenceCount;
    return nullptr;
  }
  // Ownership passes to the caller; the pop then removes only an empty pointer. The object
  // released last is taken first.
  IReference* const reference = pool.unused.back().release();
  pool.unused.pop_back();
  return reference;
}

void ReferencePool::Release(IReference* reference) {
  if (!reference) throw GameFrameException("Reference is invalid.");
  State& state = Shared();
  // Holds the lock just for the search, so that EnableStrictCheck and Clear can run afterwards
  // without it.
  const auto liesInPool = [&state, reference] {
    const std::lock_guard hold(state.lock);
    // Uses the dynamic type, so an object passed as its base still goes to the pool of its real
    // class.
    const Pool& pool = PoolOf(state, typeid(*reference), ReadableTypeName(typeid(*reference)));
    return std::any_of(pool.unused.begin(), pool.unused.end(),
                       [reference](const auto& unused) { return unused.get() == reference; });
  };
  if (liesInPool()) {
    if (EnableStrictCheck()) throw GameFrameException("The reference has been released.");
    return;
  }
  // Called without the lock, because Clear may release further references, and that would lock the
  // same mutex again.
  reference->Clear();
  const std::lock_guard hold(state.lock);
  Pool& pool = PoolOf(state, typeid(*reference), {});
  ++pool.info.ReleaseReferenceCount;
  --pool.info.UsingReferenceCount;
  pool.unused.emplace_back(reference);
}

void ReferencePool::AddUnused(std::type_index type, const std::string& name,
                              std::unique_ptr<IReference> reference) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  Pool& pool = PoolOf(state, type, name);
  ++pool.info.AddReferenceCount;
  pool.unused.push_back(std::move(reference));
}

void ReferencePool::RemoveUnused(std::type_index type, int32_t count) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  Pool* const pool = state.pools.Find(type);
  if (!pool) return;
  // Negative counts become 0 and large ones are cut to what is there: 5 asked of 3 unused drops 3.
  // RemoveAll relies on this.
  const size_t dropped = std::min(pool->unused.size(), static_cast<size_t>(std::max(count, 0)));
  pool->info.RemoveReferenceCount += static_cast<int32_t>(dropped);
  // Shrinking destroys the objects at the back, those released last.
  pool->unused.resize(pool->unused.size() - dropped);
}

void ReferencePool::ClearAll() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  // The counts go along with the unused objects; references in use stay with their holders.
  state.pools.Clear();
}

int32_t ReferencePool::Count() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  return static_cast<int32_t>(state.pools.Count());
}

std::vector<ReferencePoolInfo> ReferencePool::GetAllReferencePoolInfos() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  std::vector<ReferencePoolInfo> infos;
  for (const auto& [type, pool] : state.pools) {
    infos.push_back(pool.info);
    // Worked out from the list at this moment; the stored info does not keep this count up to
    // date.
    infos.back().UnusedReferenceCount = static_cast<int32_t>(pool.unused.size());
  }
  return infos;
}

bool ReferencePool::EnableStrictCheck() {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  return state.strict;
}
void ReferencePool::EnableStrictCheck(bool enable) {
  State& state = Shared();
  const std::lock_guard hold(state.lock);
  state.strict = enable;
}

}  // namespace GameFrame
