/*
 * Checks how BON is merged into objects with declared fields and how such objects are written
 * back. Small classes are registered under names, and most tests merge JSON text into the
 * fixture's player, then look at both values and object identity. Records with the same key are
 * shared through MainData::cache, so one player mentioned in two places is one object. The fixture
 * empties that cache after each test.
 */
#include <gtest/gtest.h>

#include "core/main_data.h"
#include "core/reflect/bon_util.h"

using namespace game;

namespace {

class TestPet : public Base_TickData {
  TYPE(TestPet, Base_TickData)
  RECORD_KEY(uId, id)
  FIELD(uId, int);
  FIELD(id, int);
  FIELD(name, String);
};
class TestDragon : public TestPet {
  TYPE(TestDragon, TestPet)
  FIELD(fire, int);
};
// Writes itself as one number.
class TestPlace : public Base_Data, public IBon {
  TYPE(TestPlace, Base_Data)
  FIELD(x, int);
  FIELD(y, int);
  // One number holds both fields, so x has to stay within 0 to 9: the cell 42 is read as x = 2 and
  // y = 4.
  BonValue ToBon() const override { return BonDocument{{"cell", x + 10 * y}}; }
  void FromBon(const BonValue& jv) override { x = jv["cell"].AsInt() % 10, y = jv["cell"].AsInt() / 10; }
};
class TestTeam : public Base_Data {
  TYPE(TestTeam, Base_Data)
  FIELD(captain, Ref<TestPet>);
  FIELD(others, List<Ref<TestPet>>);
  FIELD(place, Ref<TestPlace>);
};
class TestPlayer : public Base_GameData {
  TYPE(TestPlayer, Base_GameData)
  RECORD_KEY(uId)
  FIELD(uId, int);
  FIELD(gold, int64_t);
  FIELD(rate, float);
  FIELD(open, bool);
  FIELD(note, String);
  FIELD(pets, Map<int, Ref<TestPet>>);
  FIELD(bag, Map<int, int>);
  FIELD(list, List<Ref<TestPet>>);
  FIELD(friends, Map<int, Ref<TestPlayer>>);
  FIELD(master, Ref<TestPlayer>);
};
// The registered names are the ones that "_t_" refers to. The JSON_FIELDS lines limit what
// TestTeam reads and writes of the pets it holds; a pet elsewhere keeps all its fields.
REGISTER(TestPet, "test.bon.TestPet")
REGISTER(TestDragon, "test.bon.TestDragon")
REGISTER(TestPlayer, "test.bon.TestPlayer")
REGISTER(TestPlace, "test.bon.TestPlace")
REGISTER(TestTeam, "test.bon.TestTeam")
JSON_FIELDS(TestTeam, captain, "id", "name")
JSON_FIELDS(TestTeam, others, "id")

struct Monitor : IBonMonitor {
  Objects made, changed;
  Objects& newData() override { return made; }
  Objects& changedData() override { return changed; }
};

struct BonUtilTest : testing::Test {
  // Without this the next test would find the players of the last one, since the same ids are used
  // again.
  ~BonUtilTest() override { MainData::cache.Clear(); }
  Ref<TestPlayer> player = New<TestPlayer>();
  void Merge(const char* json) { player->FromBon(BonDocument::FromJsonString(json)); }
};

}  // namespace

TEST_F(BonUtilTest, MergesInPlace) {
  Merge(R"({"uId":1,"note":"a","pets":{"1":{"id":1},"2":{"id":2}},"bag":{"5":1},"list":[{"id":7}]})");
  // Held from before the merge, to tell below whether an object was kept and filled or replaced by
  // a new one.
  Ref<TestPet> second = player->pets.Get(2), item = player->list[0];
  Object* list = player->list.Raw();
  Monitor monitor;
  // Null removes a pet from its map, but sets the plain number in bag to 0 and keeps its key. Pet
  // 2 is filled in place and pet 3 is made, which leaves two. The list stays the same object while
  // its elements are made anew, and the unknown field is passed over.
  BonUtil::Merge(
      BonDocument::FromJsonString(
          R"({"gold":"12","note":null,"pets":{"1":null,"2":{"name":"x"},"3":{}},"bag":{"5":null},"list":[{}],"nobody":1})"),
      *player, &monitor);
  EXPECT_EQ(player->uId, 1);
  EXPECT_EQ(player->gold, 12);
  EXPECT_TRUE(player->note.IsNone());
  EXPECT_EQ(player->pets.Count(), 2);
  EXPECT_EQ(player->pets.Get(2), second);
  EXPECT_EQ(second->name, "x");
  EXPECT_EQ(second->id, 2);
  EXPECT_EQ(player->bag.Get(5, -1), 0);
  EXPECT_EQ(player->list.Raw(), list);
  EXPECT_FALSE(player->list[0] == item);
  EXPECT_TRUE(monitor.changed.count(second));
  EXPECT_TRUE(monitor.made.count(player->pets.Get(3)));
  Merge(R"({"pets":5})");
  EXPECT_TRUE(player->pets.IsNone());
}

TEST_F(BonUtilTest, OnePlayerIsOneObject) {
  // Both places name uId 2, so gold from the one and rate from the other must end up in the same
  // object.
  Merge(R"({"uId":1,"friends":{"2":{"uId":2,"gold":5}},"master":{"uId":2,"rate":0.5}})");
  Ref<TestPlayer> other = player->friends.Get(2);
  EXPECT_EQ(player->master, other);
  EXPECT_EQ(other->gold, 5);
  EXPECT_EQ(other->rate, 0.5f);
  EXPECT_EQ(MainData::cache.Get("TestPlayer.1").Get(), player.Get());
  // Somebody else in the same place is another object; the first one keeps what it was.
  Merge(R"({"master":{"uId":3,"gold":9}})");
  EXPECT_FALSE(player->master == other);
  EXPECT_EQ(other->gold, 5);
  // Without an id it is nobody: two of them must not become one.
  Merge(R"({"friends":{"8":{"gold":1},"9":{"gold":2}}})");
  EXPECT_EQ(player->friends.Get(8)->gold, 1);
}

// The map grows, and moves, while one of its entries is being filled.
TEST_F(BonUtilTest, AFriendMayBringMoreFriends) {
  Merge(R"({"uId":1})");
  BonDocument more, friends;
  for (int id = 3; id < 53; ++id) more.Set(Concat(id), BonDocument{{"uId", id}});
  // Friend 2 has player 1 as a friend, who is the player being merged. So 50 entries, 3 to 52,
  // join the player's map while its entry 2 is still unfinished; together they make 51.
  friends.Set("2", BonDocument{{"uId", 2},
                               {"friends", BonDocument{{"1", BonDocument{{"uId", 1}, {"friends", more}}}}}});
  player->FromBon(BonDocument{{"friends", friends}});
  ASSERT_EQ(player->friends.Count(), 51);
  for (auto [id, other] : player->friends) EXPECT_EQ(other->uId, id);
  EXPECT_EQ(player->friends.Get(2)->friends.Get(1), player);
}

TEST_F(BonUtilTest, WhatCannotBeMergedLeavesNothingBehind) {
  Merge(R"({"pets":{"1":{"id":1}}})");
  // A registered class, but no TestPet, so reading it as a pet throws.
  constexpr const char* kWrong = R"({"_t_":"test.bon.TestPlayer"})";
  EXPECT_THROW(Merge(Concat(R"({"pets":{"1":)", kWrong, R"(,"5":)", kWrong, "}}").c_str()), BonException);
  // Key 5 is new here; the failed read must not leave an entry without a pet, as the count shows.
  EXPECT_THROW(Merge(Concat(R"({"pets":{"5":)", kWrong, "}}").c_str()), BonException);
  EXPECT_EQ(player->pets.Count(), 1);
  EXPECT_EQ(player->pets.Get(1)->id, 1);
  // A list keeps the elements read before the bad one, so the pet with id 7 stays.
  EXPECT_THROW(Merge(Concat(R"({"list":[{"id":7},)", kWrong, "]}").c_str()), BonException);
  ASSERT_EQ(player->list.Count(), 1);
  EXPECT_EQ(player->list[0]->id, 7);
}

TEST_F(BonUtilTest, FieldsMayBeLimited) {
  auto team = New<TestTeam>();
  team->FromBon(BonDocument::FromJsonString(
      R"({"captain":{"uId":1,"id":2,"name":"a"},"others":[{"id":3,"name":"b"}],"place":{"cell":42}})"));
  EXPECT_EQ(team->captain->uId, 0);
  EXPECT_EQ(team->captain->name, "a");
  EXPECT_TRUE(team->others[0]->name.IsNone());
  EXPECT_EQ(team->place->x, 2);
  EXPECT_EQ(team->ToBon().ToJsonString(),
            R"({"captain":{"id":2,"name":"a"},"others":[{"id":3}],"place":{"cell":42}})");
  // Applies to the team's own fields for a single call. In the merge below captain is not listed,
  // so its null is ignored, while place is cleared.
  JsonFields only{{"place"}};
  EXPECT_EQ(BonUtil::ToBon(*team, nullptr, false, &only).ToJsonString(), R"({"place":{"cell":42}})");
  BonUtil::Merge(BonDocument::FromJsonString(R"({"captain":null,"place":null})"), *team, nullptr, &only);
  EXPECT_TRUE(team->captain && !team->place);
}

TEST_F(BonUtilTest, TagsNameClassesThatFit) {
  auto pets = List<Ref<TestPet>>{New<TestPet>(), New<TestDragon>()};
  BonValue written = BonUtil::ToBon(pets);
  // The tag is written only where the object's class differs from the declared one.
  EXPECT_EQ(written[1]["_t_"].AsString(), "test.bon.TestDragon");
  EXPECT_TRUE(written[0]["_t_"].IsNone());
  auto back = BonUtil::ToObj<List<Ref<TestPet>>>(written);
  EXPECT_TRUE(As<TestDragon>(back[1].Get()));
  EXPECT_THROW(Merge(R"({"list":[{"_t_":"test.bon.TestPlayer"}]})"), BonException);
  // An unknown name gives a null element, unlike a known class that does not fit, which throws.
  Merge(R"({"list":[{"_t_":"test.nothing"}]})");
  EXPECT_TRUE(player->list[0] == nullptr);
  EXPECT_THROW(Merge(R"({"bag":{"x":1}})"), BonException);
}

TEST_F(BonUtilTest, WritesFieldsInTheirOrder) {
  auto dragon = New<TestDragon>();
  dragon->id = 3;
  // The fields of the derived class come before the inherited ones. The third argument of the next
  // call leaves out those that are 0 or null.
  EXPECT_EQ(dragon->ToBon().ToJsonString(), R"({"fire":0,"uId":0,"id":3,"name":null})");
  EXPECT_EQ(BonUtil::ToBon(*dragon, nullptr, true).ToJsonString(), R"({"id":3})");
  // The key starts with the class that is asked, TestPet, whereas Key() uses the class of the
  // object itself.
  EXPECT_EQ(TestPet::ReadKeyFromBon(dragon->ToBon()), "TestPet.0.3");
  EXPECT_EQ(dragon->Key(), "TestDragon.0.3");
}
