/*
 * Tests the object layer: type tables built from macros, counted references, handles, boxed lists,
 * ordered maps and events. The small classes at the top declare fields and actions and are
 * registered by name, and the type tests then reach them through Type rather than through their
 * members. Ref keeps an object alive; Ptr and the handlers of an Event only notice when it is
 * gone.
 */
#include <gtest/gtest.h>

#include "engine/log.h"
#include "engine/object/collections.h"
#include "engine/object/handler.h"

using namespace engine;

namespace {

// Declared ahead because Tree and Leaf name each other. Tree owns leaves through Ref while a leaf
// points back through Ptr, so the two do not keep each other alive.
class Leaf;
enum class Colour { Red, Green };

class Trunk : public Object {
  TYPE(Trunk, Object)
  FIELD(id, int);
  FIELD_SET(height, 2.5f, float);
  ACTION(Press) { ++id; }
  ACTION(Choose, int index) { id = index; }
};

class Tree : public Trunk {
  TYPE(Tree, Trunk)
  FIELD(名字, String);
  FIELD(leaves, Map<int, Ref<Leaf>>);
  FIELD(colour, Colour);
  // Stands between two fields to show that a plain member stays out of the table.
  int notAField = 0;
  FIELD(sizes, List<int>);
};

class Bare : public Tree {
  TYPE(Bare, Tree)
};

class Leaf : public Object {
  TYPE(Leaf, Object)
  FIELD(on, Ptr<Tree>);
};

REGISTER(Trunk, "test.Trunk")
REGISTER(Tree, "test.Tree")
REGISTER(Bare, "test.Bare")
REGISTER(Leaf, "test.Leaf")

std::string FieldNames(const Type& type) {
  std::string names;
  for (const Field& field : type.Fields()) names += Concat(field.name, " ");
  return names;
}

}  // namespace

TEST(Type, FieldsComeInOrderOwnFirst) {
  // Inherited fields follow a type's own, and Bare, which adds none, lists the same as Tree.
  EXPECT_EQ(FieldNames(TypeOf<Tree>()), "名字 leaves colour sizes id height ");
  EXPECT_EQ(FieldNames(TypeOf<Bare>()), FieldNames(TypeOf<Tree>()));
  EXPECT_TRUE(TypeOf<Bare>().IsA(TypeOf<Trunk>()));
  EXPECT_EQ(Type::Find("test.Leaf"), &TypeOf<Leaf>());
}

TEST(Type, FieldsReadAndWriteThroughTheTable) {
  Ref<Object> made = TypeOf<Tree>().Create();
  auto* tree = As<Tree>(made.Get());
  ASSERT_TRUE(tree);
  *static_cast<int*>(TypeOf<Tree>().FindField("id")->At(*tree)) = 7;
  // At gives an untyped address, so the cast in the write above must match the declared type of
  // the field.
  EXPECT_EQ(tree->id, 7);
  EXPECT_EQ(tree->height, 2.5f);
  EXPECT_EQ(TypeOf<Tree>().FindField("colour")->type->kind, Kind::Enum);
  const Field& leaves = *TypeOf<Tree>().FindField("leaves");
  EXPECT_EQ(*leaves.type->element->target, &TypeOf<Leaf>());
  // Choose is declared in Trunk and still found through Bare; the text "12" is turned into the int
  // it takes.
  TypeOf<Bare>().FindAction("Choose")->call(*tree, Argument("12"));
  EXPECT_EQ(tree->id, 12);
}

TEST(Ptr, IsNoneOnceTheObjectIsGone) {
  Ptr<Tree> handle;
  {
    Ref<Tree> tree = New<Tree>();
    handle = tree.Get();
    EXPECT_TRUE(handle);
  }
  EXPECT_FALSE(handle);
  EXPECT_THROW(handle->id = 1, Fault);
  Ref<Tree> next = New<Tree>();  // takes the same slot of the table
  Ptr<Tree> other = next.Get();
  // Although the slot is in use again, the old handle must not come to life and point at the new
  // object.
  EXPECT_FALSE(handle);
  EXPECT_TRUE(other);
}

TEST(List, NumbersAreBoxedOnce) {
  List<int> list{3, 4};
  ListBase* base = list.Object();
  Object* box = base->ObjectAt(1);
  EXPECT_EQ(box, base->ObjectAt(1));
  list[1] = 5;
  // The box made for the old value must not go on showing 4.
  EXPECT_NE(dynamic_cast<Boxed<int>*>(base->ObjectAt(1))->value, 4);
  EXPECT_THROW(list[2], Fault);
  EXPECT_EQ(List<int>().Count(), 0);
}

TEST(Map, KeepsInsertionOrderBeyondTheSmallSize) {
  auto map = Map<int, int>::NewEmpty();
  for (int i = 0; i < 40; ++i) map.Set(100 - i, i);
  // Removing a key and setting it again moves it to the end, while writing to the existing 99
  // keeps its place. So 99 comes first and 100 follows 61.
  map.Remove(100);
  map.Set(100, 1);
  map[99] = 7;
  std::string order;
  for (auto [key, value] : map) order += Concat(key, " ");
  EXPECT_EQ(order.substr(0, 6), "99 98 ");
  EXPECT_EQ(order.substr(order.size() - 7), "61 100 ");
  EXPECT_EQ(map.Get(99), 7);
  EXPECT_EQ(map.Get(5, -1), -1);
}

TEST(Event, HandlersAreEqualByObjectAndMethodAndFallSilent) {
  Event<> event;
  Ref<Trunk> trunk = New<Trunk>();
  event.Add({trunk.Get(), &Trunk::Press});
  event();
  // A newly built handler removes the first one because object and method match, so the second
  // call adds nothing to id.
  event.Remove({trunk.Get(), &Trunk::Press});
  event();
  EXPECT_EQ(trunk->id, 1);
  event.Add({trunk.Get(), &Trunk::Press});
  // This was the last reference, since the event holds none. The next call skips the dead handler
  // and drops it.
  trunk = nullptr;
  event();
  EXPECT_TRUE(event.IsEmpty());
}
