#pragma once

#include "framework/core/data/ordered_map.h"

namespace GameFrame {

// A map of maps. Reading by a first key adds an empty inner map when it is missing.
template <class K1, class K2, class V>
class MultiKeyDictionary {
 public:
  using Inner = OrderedMap<K2, V>;

  Inner& operator[](const K1& key) { return maps_[key]; }
  bool ContainsKey(const K1& key1, const K2& key2) const {
    const Inner* inner = maps_.Find(key1);
    return inner && inner->ContainsKey(key2);
  }
  void Clear() { maps_.Clear(); }
  size_t Count() const { return maps_.Count(); }
  auto begin() { return maps_.begin(); }
  auto end() { return maps_.end(); }

 private:
  OrderedMap<K1, Inner> maps_;
};

}  // namespace GameFrame
