/*
 * Holds the table of registered classes and answers questions about them by name, base and member.
 * REGISTER lines fill the table during static initialisation; a class's fields and actions are
 * gathered only when first asked for. The rest converts the argument of an action to the type it
 * wants and throws the faults.
 */
#include "engine/object/type.h"

#include <charconv>
#include <unordered_map>

#include "engine/log.h"
#include "engine/object/collections.h"

namespace engine {
namespace {

struct Registry {
  std::unordered_map<std::string_view, const Type*> byName;  // full names, and short ones where unique
  std::vector<const Type*> all;
};
// Made on first use, because REGISTER lines in other .cpp files may run before this one's.
Registry& Types() {
  static auto* registry = new Registry;
  return *registry;
}

}  // namespace

REGISTER(Object, "Object")
REGISTER(ListBase, "List")
REGISTER(MapBase, "Map")

void Type::Add(Type* type) {
  Registry& registry = Types();
  registry.all.push_back(type);
  // The keys are views into the type's own name, which must not change afterwards. A full name
  // replaces an entry already there; a short one does not, so the first class added keeps it.
  registry.byName[type->fullName_.view()] = type;
  registry.byName.emplace(type->name_, type);
}

const Type* Type::Find(std::string_view name) {
  auto found = Types().byName.find(name);
  return found == Types().byName.end() ? nullptr : found->second;
}

const std::vector<const Type*>& Type::All() {
  return Types().all;
}

bool Type::IsA(const Type& other) const {
  for (const Type* type = this; type; type = type->Base()) {
    if (type == &other) return true;
  }
  return false;
}

// Call only after static initialisation: a base not registered yet reads as no base, and the lists
// are not built again.
void Type::Build() const {
  built_ = true;
  MemberTable table{fields_, actions_};
  if (build_) build_(table);
  if (const Type* base = Base()) {
    // This call also builds the base, so its actions_ are complete when copied below. Own members
    // come first, so a search by name finds them before inherited ones.
    const auto& inherited = base->Fields();
    fields_.insert(fields_.end(), inherited.begin(), inherited.end());
    actions_.insert(actions_.end(), base->actions_.begin(), base->actions_.end());
  }
}

const std::vector<Field>& Type::Fields() const {
  if (!built_) Build();
  return fields_;
}

const Field* Type::FindField(std::string_view name) const {
  for (const Field& field : Fields()) {
    if (name == field.name) return &field;
  }
  return nullptr;
}

const Action* Type::FindAction(std::string_view name) const {
  if (!built_) Build();
  for (const Action& action : actions_) {
    if (name == action.name) return &action;
  }
  return nullptr;
}

Object* Type::Create() const {
  if (!create_) throw Fault(Concat("no object can be made of ", fullName_));
  return create_();
}

void ThrowUnregistered(const char* signature) {
  throw Fault(Concat("class without REGISTER: ", signature));
}

// A null object fits any class, and a null wanted turns the check off.
void CheckClass(Object* object, const Type* wanted) {
  if (object && wanted && !object->GetType().IsA(*wanted)) {
    throw Fault(Concat("argument is a ", object->GetType().FullName(), ", not a ", wanted->FullName()));
  }
}

int Argument::AsInt() const {
  if (auto* value = std::get_if<bool>(&value_)) return *value;
  if (auto* value = std::get_if<int>(&value_)) return *value;
  // Cuts toward zero: 2.9 gives 2 and -2.9 gives -2.
  if (auto* value = std::get_if<float>(&value_)) return int(*value);
  if (auto* value = std::get_if<String>(&value_)) {
    int number = 0;
    // Reads the leading digits and ignores the rest: "12px" gives 12. Where nothing can be read,
    // as in "px", number stays 0.
    std::from_chars(value->c_str(), value->c_str() + value->size(), number);
    return number;
  }
  return 0;
}

float Argument::AsFloat() const {
  if (auto* value = std::get_if<float>(&value_)) return *value;
  if (auto* value = std::get_if<String>(&value_)) {
    float number = 0;
    std::from_chars(value->c_str(), value->c_str() + value->size(), number);
    return number;
  }
  // Bools and ints go through AsInt; an object gives 0.
  return float(AsInt());
}

String Argument::AsString() const {
  if (auto* value = std::get_if<String>(&value_)) return *value;
  if (auto* value = std::get_if<bool>(&value_)) return *value ? "true" : "false";
  if (auto* value = std::get_if<int>(&value_)) return Concat(*value);
  if (auto* value = std::get_if<float>(&value_)) return Concat(*value);
  return nullptr;
}

Object* Argument::AsObject() const {
  auto* value = std::get_if<Ptr<Object>>(&value_);
  return value ? value->Raw() : nullptr;
}

void ThrowIndex(int index, int count) {
  throw Fault(Concat("index ", index, " of ", count));
}

}  // namespace engine
