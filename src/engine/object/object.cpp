/*
 * Resolves weak handles through one table of slots. An object takes a slot when the first Ptr to
 * it is made, and the Ptr notes the slot's index and generation. Giving the slot up raises the
 * generation, so handles made before read as none.
 */
#include "engine/object/object.h"

#include <vector>

#include "engine/log.h"
#include "engine/object/type.h"

namespace engine {
namespace {

struct Slot {
  Object* object = nullptr;
  uint32_t generation = 1;
};

// Never destroyed: objects in static storage may outlive any static table.
std::vector<Slot>& Slots() {
  // Slot 0 is made at once and never handed out, as index 0 means no handle.
  static auto* slots = new std::vector<Slot>(1);
  return *slots;
}
std::vector<uint32_t>& FreeSlots() {
  static auto* free = new std::vector<uint32_t>;
  return *free;
}

}  // namespace

Object::~Object() {
  DropHandles();
}

const Type& Object::GetType() const {
  return TypeOf<Object>();
}

void Object::DropHandles() {
  if (!handle_) return;
  Slot& slot = Slots()[handle_];
  slot.object = nullptr;
  // A Ptr holding generation 1 no longer matches 2, even after the slot goes to another object.
  ++slot.generation;
  FreeSlots().push_back(handle_);
  handle_ = 0;
}

PtrBase::PtrBase(const Object* object) {
  if (!object) return;
  auto* target = const_cast<Object*>(object);
  if (!target->handle_) {
    if (FreeSlots().empty()) {
      FreeSlots().push_back(uint32_t(Slots().size()));
      Slots().emplace_back();
    }
    target->handle_ = FreeSlots().back();
    FreeSlots().pop_back();
    Slots()[target->handle_].object = target;
  }
  index_ = target->handle_;
  generation_ = Slots()[index_].generation;
}

Object* PtrBase::Raw() const {
  if (!index_) return nullptr;
  const Slot& slot = Slots()[index_];
  return slot.generation == generation_ ? slot.object : nullptr;
}

void ThrowNone(const char* what) {
  throw Fault(Concat("use of an empty ", what));
}

}  // namespace engine
