// Shared lists and maps: none at first, and objects themselves, so that a list widget can show any of them
// and read it live. Copying the handle shares the content; Copy() makes a new list.
//
// Counting or walking a none list or map is like walking an empty one; reading an item of it, or storing
// into it, throws. Ensure() makes an empty one where there is none.
#pragma once

#include <algorithm>
#include <initializer_list>
#include <memory>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/object/type.h"

namespace engine {

[[noreturn]] void ThrowIndex(int index, int count);

// A number or text of a list, where only an object will do. It stays the same from read to read.
template <class T>
class Boxed : public Object {
 public:
  explicit Boxed(T held) : value(std::move(held)) {}
  T value;
};

class ListBase : public Object {
 public:
  using Base = Object;
  const Type& GetType() const override { return TypeOf<ListBase>(); }
  virtual int Count() const = 0;
  virtual const ValueType& ElementType() const = 0;
  virtual void* ItemAt(int index) = 0;  // the element's storage, unless the elements are booleans
  virtual void* AppendNew() = 0;        // a new element at the end, 0 or none
  virtual void Clear() = 0;
  // Item `index` as an object: the record itself, or a Boxed<T>. None for a null record.
  virtual Object* ObjectAt(int index) = 0;
  const void* ItemAt(int index) const { return const_cast<ListBase*>(this)->ItemAt(index); }
};

// std::vector<bool> has no addressable elements.
template <class T>
using Stored = std::conditional_t<std::is_same_v<T, bool>, uint8_t, T>;

template <class T>
class ListObject final : public ListBase {
 public:
  std::vector<Stored<T>> items;

  int Count() const override { return int(items.size()); }
  const ValueType& ElementType() const override { return ValueTypeOf<T>(); }
  void* ItemAt(int index) override { return &Need(index); }
  void* AppendNew() override {
    items.emplace_back();
    return &items.back();
  }
  void Clear() override { items.clear(); }
  Object* ObjectAt(int index) override {
    if constexpr (detail::IsRef<T>::value || detail::IsPtr<T>::value || detail::ListPart<T>::is ||
                  detail::MapPart<T>::is) {
      return Need(index).Raw();
    } else {
      const auto& value = Need(index);
      if (boxes_.size() <= size_t(index)) boxes_.resize(items.size());
      Ref<Boxed<Stored<T>>>& box = boxes_[index];
      if constexpr (std::equality_comparable<Stored<T>>) {
        if (box && !(box->value == value)) box = nullptr;
      }
      if (!box) box = New<Boxed<Stored<T>>>(value);
      return box.Get();
    }
  }
  Stored<T>& Need(int index) {
    if (index < 0 || size_t(index) >= items.size()) ThrowIndex(index, int(items.size()));
    return items[size_t(index)];
  }

 private:
  std::vector<Ref<Boxed<Stored<T>>>> boxes_;
};

// Walks by position, so that a change during the walk is safe: it ends at the end that is there then.
template <class Holder, class Item>
class PositionIterator {
 public:
  PositionIterator(Holder* holder, int index) : holder_(holder), index_(index) {}
  Item operator*() const { return holder_->Step(index_); }
  PositionIterator& operator++() {
    ++index_;
    return *this;
  }
  bool operator!=(std::nullptr_t) const { return holder_ && index_ < holder_->Count(); }
  friend bool operator==(const PositionIterator& i, std::nullptr_t) { return !(i != nullptr); }

 private:
  Holder* holder_;
  int index_;
};

template <class T>
class List : private Ref<ListObject<T>> {
  using Handle = Ref<ListObject<T>>;

 public:
  using Element = T;
  List() = default;  // none
  List(std::nullptr_t) {}
  List(std::initializer_list<T> items) : Handle(new ListObject<T>) {
    Data().assign(items.begin(), items.end());
  }
  static List NewEmpty() { return FromObject(NewObject()); }
  static ListObject<T>* NewObject() { return new ListObject<T>; }
  static List FromObject(Object* object) {  // throws when it is no list of T
    auto* list = dynamic_cast<ListObject<T>*>(object);
    if (object && !list) ThrowNone("List (another list's object)");
    List made;
    static_cast<Handle&>(made) = Handle(list);
    return made;
  }

  using Handle::IsNone;
  using Handle::Raw;
  using Handle::operator bool;
  ListBase* Object() const { return Handle::Get(); }
  List& Ensure() {
    if (IsNone()) *this = NewEmpty();
    return *this;
  }
  List Copy() const {
    if (IsNone()) return {};
    List made = NewEmpty();
    made.Data() = Data();
    return made;
  }

  int Count() const { return IsNone() ? 0 : Handle::Get()->Count(); }
  Stored<T>& operator[](int index) const { return Handle::operator->()->Need(index); }
  std::vector<Stored<T>>& Data() const { return Handle::operator->()->items; }
  void Add(T item) const { Data().push_back(std::move(item)); }
  void Insert(int index, T item) const {
    if (index < 0 || index > Count()) ThrowIndex(index, Count());
    Data().insert(Data().begin() + index, std::move(item));
  }
  void RemoveAt(int index) const {
    Handle::operator->()->Need(index);
    Data().erase(Data().begin() + index);
  }
  int IndexOf(const T& item) const {
    for (int i = 0; i < Count(); ++i) {
      if (Data()[size_t(i)] == item) return i;
    }
    return -1;
  }
  bool Contains(const T& item) const { return IndexOf(item) >= 0; }
  bool Remove(const T& item) const {  // the first one
    int index = IndexOf(item);
    if (index >= 0) RemoveAt(index);
    return index >= 0;
  }
  void Clear() const {
    if (!IsNone()) Data().clear();
  }
  // Equal items keep their order.
  template <class Less>
  void Sort(Less less) const {
    if (!IsNone()) std::stable_sort(Data().begin(), Data().end(), less);
  }

  Stored<T>& Step(int index) const { return Data()[size_t(index)]; }
  PositionIterator<const List, Stored<T>&> begin() const { return {this, 0}; }
  std::nullptr_t end() const { return nullptr; }
  friend bool operator==(const List& a, const List& b) { return a.Raw() == b.Raw(); }
  friend bool operator==(const List& a, std::nullptr_t) { return a.IsNone(); }
};

class MapBase : public Object {
 public:
  using Base = Object;
  const Type& GetType() const override { return TypeOf<MapBase>(); }
  virtual int Count() const = 0;
  virtual const ValueType& KeyType() const = 0;
  virtual const ValueType& ElementType() const = 0;
  virtual const void* KeyAt(int index) const = 0;
  virtual void* ValueAt(int index) = 0;
  virtual void* FindValue(const void* key) = 0;    // null when absent
  virtual void* EnsureValue(const void* key) = 0;  // a new one, 0 or none, when absent
  virtual bool RemoveKey(const void* key) = 0;
  virtual void Clear() = 0;
};

// Entries in the order in which their keys first came; a removal keeps the order of the rest.
template <class K, class V>
class MapObject final : public MapBase {
 public:
  struct Entry {
    K key;
    Stored<V> value;
  };
  std::vector<Entry> entries;

  int Count() const override { return int(entries.size()); }
  const ValueType& KeyType() const override { return ValueTypeOf<K>(); }
  const ValueType& ElementType() const override { return ValueTypeOf<V>(); }
  const void* KeyAt(int index) const override { return &entries.at(size_t(index)).key; }
  void* ValueAt(int index) override { return &entries.at(size_t(index)).value; }
  void* FindValue(const void* key) override { return Find(*static_cast<const K*>(key)); }
  void* EnsureValue(const void* key) override { return &Ensure(*static_cast<const K*>(key)); }
  bool RemoveKey(const void* key) override { return Remove(*static_cast<const K*>(key)); }
  void Clear() override {
    entries.clear();
    index_.clear();
  }

  Stored<V>* Find(const K& key) {
    int at = IndexOf(key);
    return at < 0 ? nullptr : &entries[size_t(at)].value;
  }
  Stored<V>& Ensure(const K& key) {
    int at = IndexOf(key);
    if (at >= 0) return entries[size_t(at)].value;
    entries.push_back(Entry{key, {}});
    if (!index_.empty()) index_.emplace(key, uint32_t(entries.size() - 1));
    return entries.back().value;
  }
  bool Remove(const K& key) {
    int at = IndexOf(key);
    if (at < 0) return false;
    entries.erase(entries.begin() + at);
    index_.clear();  // made again by the next look-up
    return true;
  }

 private:
  int IndexOf(const K& key) {
    constexpr size_t kFew = 8;  // a walk is faster
    if (entries.size() <= kFew) {
      for (size_t i = 0; i < entries.size(); ++i) {
        if (entries[i].key == key) return int(i);
      }
      return -1;
    }
    if (index_.empty()) {
      for (size_t i = 0; i < entries.size(); ++i) index_.emplace(entries[i].key, uint32_t(i));
    }
    auto found = index_.find(key);
    return found == index_.end() ? -1 : int(found->second);
  }
  std::unordered_map<K, uint32_t> index_;
};

template <class K, class V>
class Map : private Ref<MapObject<K, V>> {
  using Handle = Ref<MapObject<K, V>>;

 public:
  Map() = default;  // none
  Map(std::nullptr_t) {}
  Map(std::initializer_list<std::pair<K, V>> entries) : Handle(new MapObject<K, V>) {
    for (const auto& [key, value] : entries) Set(key, value);
  }
  static Map NewEmpty() { return FromObject(NewObject()); }
  static MapObject<K, V>* NewObject() { return new MapObject<K, V>; }
  static Map FromObject(Object* object) {
    auto* map = dynamic_cast<MapObject<K, V>*>(object);
    if (object && !map) ThrowNone("Map (another map's object)");
    Map made;
    static_cast<Handle&>(made) = Handle(map);
    return made;
  }

  using Handle::IsNone;
  using Handle::Raw;
  using Handle::operator bool;
  MapBase* Object() const { return Handle::Get(); }
  Map& Ensure() {
    if (IsNone()) *this = NewEmpty();
    return *this;
  }
  Map Copy() const {
    if (IsNone()) return {};
    Map made = NewEmpty();
    made.Handle::Get()->entries = Handle::Get()->entries;
    return made;
  }

  int Count() const { return IsNone() ? 0 : Handle::Get()->Count(); }
  Stored<V>* Find(const K& key) const { return IsNone() ? nullptr : Handle::Get()->Find(key); }
  bool Has(const K& key) const { return Find(key) != nullptr; }
  V Get(const K& key, V absent = {}) const {
    auto* found = Find(key);
    return found ? V(*found) : absent;
  }
  Stored<V>& operator[](const K& key) const { return Handle::operator->()->Ensure(key); }
  void Set(const K& key, V value) const { (*this)[key] = std::move(value); }
  bool Remove(const K& key) const { return !IsNone() && Handle::Get()->Remove(key); }
  void Clear() const {
    if (!IsNone()) Handle::Get()->Clear();
  }

  struct Pair {  // for (auto [key, value] : map); value is a reference into the map
    const K& key;
    Stored<V>& value;
  };
  Pair Step(int index) const {
    auto& entry = Handle::Get()->entries[size_t(index)];
    return {entry.key, entry.value};
  }
  PositionIterator<const Map, Pair> begin() const { return {this, 0}; }
  std::nullptr_t end() const { return nullptr; }
  friend bool operator==(const Map& a, const Map& b) { return a.Raw() == b.Raw(); }
  friend bool operator==(const Map& a, std::nullptr_t) { return a.IsNone(); }
};

}  // namespace engine
