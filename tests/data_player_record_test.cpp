// Every record of the player's state is registered, can be made, and has the key that its class promises.
#include <gtest/gtest.h>

#include <set>

#include "core/reflect/base_data.h"

using namespace game;

namespace {

// Goes through the reflection registry, as loading by name does: the type is looked up, an object
// created, and the ids written into it. The write goes through an int pointer without asking for
// the field's type, so pass only int fields here.
Ref<Base_Data> Make(const char* name, std::initializer_list<std::pair<const char*, int>> ids) {
  const Type* type = Type::Find(name);
  EXPECT_TRUE(type) << name;
  Ref<Base_Data> record(static_cast<Base_Data*>(type->Create()));
  for (auto [field, value] : ids) {
    const Field* found = type->FindField(field);
    EXPECT_TRUE(found) << name << "." << field;
    *static_cast<int*>(found->At(*record)) = value;
  }
  return record;
}

// A key is the class name, a dot, and the ids joined by dots. A negative id keeps its sign, and a
// record without ids still ends in the dot.
TEST(PlayerRecords, KeysNameTheClassAndItsIds) {
  EXPECT_EQ(Make("GD_Role", {{"uId", 1042}})->Key(), "GD_Role.1042");
  EXPECT_EQ(Make("TD_Notice", {{"mId", -3}})->Key(), "TD_Notice.-3");
  EXPECT_EQ(Make("TD_Gem", {{"uId", 5}, {"myGemId", 12}})->Key(), "TD_Gem.5.12");
  EXPECT_EQ(Make("TD_GuildMem", {{"gId", 7}, {"uId", 42}})->Key(), "TD_GuildMem.7.42");
  EXPECT_EQ(Make("TD_CouplePet", {{"cId", 1}, {"pId", 2}})->Key(), "TD_CouplePet.1.2");
  EXPECT_EQ(Make("TD_Trade", {})->Key(), "TD_Trade.");
}

TEST(PlayerRecords, FieldNamesAreUnique) {
  for (const Type* type : Type::All()) {
    // The registry holds other types too; the check is for descendants of Base_TickData.
    if (!type->IsA(TypeOf<Base_TickData>())) continue;
    std::set<std::string_view> names;
    for (const Field& field : type->Fields())
      EXPECT_TRUE(names.insert(field.name).second) << type->FullName().c_str() << "." << field.name;
  }
}

}  // namespace
