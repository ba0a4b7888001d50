// The root of everything that data binding, saves, templates or lists touch.
//
//   Object   has a run-time type (see type.h)
//   Ref<T>   shared ownership, for records and other data
//   Ptr<T>   a handle that is none once its object is gone, for nodes, components and late answers
//
// Both handles work with classes that are only declared; they cast when they are used. Using an empty one
// throws a Fault. Objects belong to the main thread; a worker may build some and hand them over whole.
#pragma once

#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

class Type;

class Object {
 public:
  Object() = default;
  Object(const Object&) {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();
  virtual const Type& GetType() const;

 protected:
  // All Ptr to this object are none from now on, though its memory stays.
  void DropHandles();

 private:
  friend class RefBase;
  friend class PtrBase;
  uint32_t uses_ = 0;
  uint32_t handle_ = 0;
};

[[noreturn]] void ThrowNone(const char* what);

class RefBase {
 public:
  bool IsNone() const { return object_ == nullptr; }
  explicit operator bool() const { return object_ != nullptr; }
  Object* Raw() const { return object_; }

 protected:
  RefBase() = default;
  explicit RefBase(Object* object) : object_(object) { Acquire(); }
  RefBase(const RefBase& other) : object_(other.object_) { Acquire(); }
  RefBase(RefBase&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
  ~RefBase() { Release(); }
  RefBase& operator=(const RefBase& other) {
    RefBase copy(other);
    std::swap(object_, copy.object_);
    return *this;
  }
  RefBase& operator=(RefBase&& other) noexcept {
    std::swap(object_, other.object_);
    return *this;
  }
  Object* Need() const {
    if (!object_) ThrowNone("Ref");
    return object_;  // NOLINT(clang-analyzer-cplusplus.NewDelete)
  }

 private:
  void Acquire() const {
    if (object_) ++object_->uses_;
  }
  void Release() {
    if (object_ && --object_->uses_ == 0) delete object_;  // NOLINT(clang-analyzer-cplusplus.NewDelete)
  }
  Object* object_ = nullptr;
};

template <class T>
class Ref : public RefBase {
 public:
  using Target = T;
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* object) : RefBase(object) {}
  template <class Derived>
    requires std::is_convertible_v<Derived*, T*>
  Ref(const Ref<Derived>& other) : RefBase(other.Get()) {}
  T* Get() const { return static_cast<T*>(Raw()); }
  T* operator->() const { return static_cast<T*>(Need()); }
  T& operator*() const { return *static_cast<T*>(Need()); }
  friend bool operator==(const Ref& a, const Ref& b) { return a.Raw() == b.Raw(); }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.IsNone(); }
  friend bool operator==(const Ref& a, const Object* b) { return a.Raw() == b; }
};

template <class T, class... Args>
Ref<T> New(Args&&... args) {
  return Ref<T>(new T(std::forward<Args>(args)...));
}

class PtrBase {
 public:
  bool IsNone() const { return Raw() == nullptr; }
  explicit operator bool() const { return Raw() != nullptr; }
  Object* Raw() const;

 protected:
  PtrBase() = default;
  explicit PtrBase(const Object* object);
  Object* Need() const {
    Object* object = Raw();
    if (!object) ThrowNone("Ptr");
    return object;
  }

 private:
  uint32_t index_ = 0;
  uint32_t generation_ = 0;
};

template <class T>
class Ptr : public PtrBase {
 public:
  using Target = T;
  Ptr() = default;
  Ptr(std::nullptr_t) {}
  Ptr(T* object) : PtrBase(object) {}
  template <class Derived>
    requires std::is_convertible_v<Derived*, T*>
  Ptr(const Ptr<Derived>& other) : PtrBase(other.Get()) {}
  T* Get() const { return static_cast<T*>(Raw()); }
  T* operator->() const { return static_cast<T*>(Need()); }
  T& operator*() const { return *static_cast<T*>(Need()); }
  friend bool operator==(const Ptr& a, const Ptr& b) { return a.Raw() == b.Raw(); }
  friend bool operator==(const Ptr& a, std::nullptr_t) { return a.IsNone(); }
  friend bool operator==(const Ptr& a, const Object* b) { return a.Raw() == b; }
};

}  // namespace engine
