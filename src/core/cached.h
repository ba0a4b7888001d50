// Containers that may change while they are walked: a walk goes over a snapshot, made on first demand and
// dropped on every change, so that walking an unchanged one allocates nothing.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "core/game.h"
#include "engine/log.h"
#include "engine/object/collections.h"

namespace game {

template <class T>
class CachedList {
 public:
  using Snapshot = std::shared_ptr<const std::vector<T>>;

  int Count() const { return int(list_.size()); }
  const T& operator[](int index) const { return list_.at(size_t(index)); }
  void Set(int index, T item) { Changed().at(size_t(index)) = std::move(item); }
  void Add(T item) { Changed().push_back(std::move(item)); }
  void RemoveAt(int index) {
    if (index < 0 || index >= Count()) ThrowIndex(index, Count());
    Changed().erase(list_.begin() + index);
  }
  bool Remove(const T& item) {
    auto found = std::find(list_.begin(), list_.end(), item);
    if (found == list_.end()) return false;
    Changed().erase(found);
    return true;
  }
  void Clear() { Changed().clear(); }
  // Hands the items out for sorting in place.
  template <class Sorter>
  void Sort(Sorter sorter) {
    sorter(Changed());
  }
  Snapshot ToArray() {
    if (!cache_) cache_ = std::make_shared<const std::vector<T>>(list_);
    return cache_;
  }

 private:
  std::vector<T>& Changed() {
    cache_ = nullptr;
    return list_;
  }
  std::vector<T> list_;
  Snapshot cache_;
};

template <class K, class V>
class CachedDictionary {
 public:
  using Entry = std::pair<K, V>;
  int Count() const { return dic_.Count(); }
  bool ContainsKey(const K& key) const { return dic_.Has(key); }
  bool ContainsValue(const V& value) const {
    for (auto [key, held] : dic_) {
      if (held == value) return true;
    }
    return false;
  }
  // The value, or none's default with false.
  bool TryGetValue(const K& key, V& value) const {
    auto* found = dic_.Find(key);
    if (found) value = *found;
    return found != nullptr;
  }
  V Get(const K& key) const { return dic_.Get(key); }
  void Set(const K& key, V value) {
    Changed();
    dic_.Set(key, std::move(value));
  }
  void Add(const K& key, V value) {  // for new keys: throws when it is there
    if (dic_.Has(key)) throw Fault("the key is there already");
    Set(key, std::move(value));
  }
  bool Remove(const K& key) {
    if (!dic_.Has(key)) return false;
    Changed();
    return dic_.Remove(key);
  }
  void Clear() {
    Changed();
    dic_.Clear();
  }
  std::shared_ptr<const std::vector<Entry>> ToArray() {
    if (!cache_) {
      auto made = std::make_shared<std::vector<Entry>>();
      for (auto [key, value] : dic_) made->emplace_back(key, value);
      cache_ = std::move(made);
    }
    return cache_;
  }
  std::shared_ptr<const std::vector<V>> Values() {
    if (!valueCache_) {
      auto made = std::make_shared<std::vector<V>>();
      for (auto [key, value] : dic_) made->push_back(value);
      valueCache_ = std::move(made);
    }
    return valueCache_;
  }

 private:
  void Changed() { cache_ = nullptr, valueCache_ = nullptr; }
  Map<K, V> dic_ = Map<K, V>::NewEmpty();
  std::shared_ptr<const std::vector<Entry>> cache_;
  std::shared_ptr<const std::vector<V>> valueCache_;
};

}  // namespace game
