#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <utility>

namespace GameFrame {

// A map that enumerates in the order of insertion; rules of the game depend on the order of its tables.
// Values keep their address until they are removed. Texts are looked up without making a std::string.
template <class K, class V>
class OrderedMap {
 public:
  using value_type = std::pair<const K, V>;
  using Items = std::list<value_type>;
  using iterator = typename Items::iterator;
  using const_iterator = typename Items::const_iterator;
  using Key = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, const K&>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> items) {
    for (const auto& item : items) Add(item.first, item.second);
  }
  OrderedMap(const OrderedMap& other) : items_(other.items_) { Index(); }
  OrderedMap(OrderedMap&& other) noexcept : items_(std::move(other.items_)), index_(std::move(other.index_)) {
    other.Clear();
  }
  OrderedMap& operator=(OrderedMap other) noexcept {
    items_.swap(other.items_);
    index_.swap(other.index_);
    return *this;
  }

  // False, and nothing changed, when the key is there already.
  bool Add(const K& key, V value) {
    if (ContainsKey(key)) return false;
    Append(key, std::move(value));
    return true;
  }
  V& operator[](const K& key) {
    if (V* value = Find(key)) return *value;
    return Append(key, V());
  }
  // Raises std::out_of_range for a missing key.
  V& At(Key key) {
    if (V* value = Find(key)) return *value;
    throw std::out_of_range("The key is not in the map.");
  }
  const V& At(Key key) const { return const_cast<OrderedMap*>(this)->At(key); }
  V* Find(Key key) {
    const auto found = index_.find(key);
    return found == index_.end() ? nullptr : &found->second->second;
  }
  const V* Find(Key key) const { return const_cast<OrderedMap*>(this)->Find(key); }
  bool ContainsKey(Key key) const { return index_.find(key) != index_.end(); }

  bool Remove(Key key) {
    const auto found = index_.find(key);
    if (found == index_.end()) return false;
    const auto item = found->second;
    index_.erase(found);
    items_.erase(item);
    return true;
  }
  void Clear() {
    index_.clear();
    items_.clear();
  }

  size_t Count() const { return items_.size(); }
  size_t size() const { return items_.size(); }
  bool empty() const { return items_.empty(); }
  iterator begin() { return items_.begin(); }
  iterator end() { return items_.end(); }
  const_iterator begin() const { return items_.begin(); }
  const_iterator end() const { return items_.end(); }

  friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.items_ == b.items_; }

 private:
  // Keys of the index look into the items, which never move.
  using IndexKey = std::conditional_t<std::is_same_v<K, std::string>, std::string_view, K>;

  V& Append(const K& key, V value) {
    items_.emplace_back(key, std::move(value));
    index_.emplace(items_.back().first, std::prev(items_.end()));
    return items_.back().second;
  }
  void Index() {
    for (auto item = items_.begin(); item != items_.end(); ++item) index_.emplace(item->first, item);
  }

  Items items_;
  std::unordered_map<IndexKey, iterator> index_;
};

}  // namespace GameFrame
