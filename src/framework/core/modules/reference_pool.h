#pragma once

#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <typeindex>
#include <vector>

#include "framework/core/text/class_name.h"

namespace GameFrame {

// Something that can be used again after Clear.
class IReference {
 public:
  virtual ~IReference() = default;
  virtual void Clear() = 0;
};

struct ReferencePoolInfo {
  struct {
    std::string module;  // the part of the program that the type belongs to
    std::string shortName;
    std::string fullName;
  } Type;
  int32_t UnusedReferenceCount = 0;
  int32_t UsingReferenceCount = 0;
  int32_t AcquireReferenceCount = 0;
  int32_t ReleaseReferenceCount = 0;
  int32_t AddReferenceCount = 0;     // made
  int32_t RemoveReferenceCount = 0;  // dropped
};

// Objects that are made once and used often, a pool for each type. Any thread.
class ReferencePool {
 public:
  // The caller owns it until Release.
  template <std::derived_from<IReference> T>
  static T* Acquire() {
    IReference* unused = TakeUnused(typeid(T), ClassNameOf<T>());
    return unused ? static_cast<T*>(unused) : new T();
  }
  // Clears it and takes it back. Raises for none. One that lies in the pool already is left alone, or raises
  // while EnableStrictCheck is on.
  static void Release(IReference* reference);

  template <std::derived_from<IReference> T>
  static void Add(int32_t count) {
    for (int32_t i = 0; i < count; ++i) AddUnused(typeid(T), ClassNameOf<T>(), std::make_unique<T>());
  }
  template <std::derived_from<IReference> T>
  static void Remove(int32_t count) {
    RemoveUnused(typeid(T), count);
  }
  template <std::derived_from<IReference> T>
  static void RemoveAll() {
    RemoveUnused(typeid(T), INT32_MAX);
  }
  static void ClearAll();
  static int32_t Count();  // pooled types
  static std::vector<ReferencePoolInfo> GetAllReferencePoolInfos();

  static bool EnableStrictCheck();
  static void EnableStrictCheck(bool enable);

 private:
  static IReference* TakeUnused(std::type_index type, const std::string& name);
  static void AddUnused(std::type_index type, const std::string& name, std::unique_ptr<IReference> reference);
  static void RemoveUnused(std::type_index type, int32_t count);
};

}  // namespace GameFrame
