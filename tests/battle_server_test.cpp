// Battles as the local server computes them.
#include "data/player/pet.h"
#include "data/player/role.h"
#include "kit/island.h"
#include "server/battle.h"

namespace game {
namespace {

using server::BonDocument;
using server::LineUp;

class BattleServerTest : public kit::IslandTest {};

int Rounds(const BonDocument& report) {
  int rounds = 0;
  for (const BonValue& entry : report["Process"].AsBonArray())
    rounds = std::max(rounds, entry["Round"].AsInt());
  return rounds;
}

TEST_F(BattleServerTest, PetsAreAsStrongAsTheClientSays) {
  ChangePlayer([](BonDocument player) {
    BonDocument pets = player["mypets"].AsBonDocument();
    const int levels[] = {1, 9, 10, 57};
    for (int i = 0; i < 4; ++i) pets[Concat(i + 1)].AsBonDocument().Set("pLevel", levels[i]);
    BonDocument last = pets["4"].AsBonDocument();
    last.Set("starLevel", 3);
    last.Set("WuLi", 12);
    last.EnsureBonDocument("petGift").Set("PG", BonDocument{{"Color", 3}, {"Level", 4}, {"ResId", 1}});
    player.Set("myGems", BonDocument::FromJsonString(
                             R"({"1": {"myGemId": 1, "GemId": 1112, "gLevel": 3, "mypId": 4, "index": 0}})"));
    player.Set("myTech", BonDocument::FromJsonString(R"({"702": {"techId": 702, "techLevel": 2}})"));
  });
  Reload();
  for (int id = 1; id <= 4; ++id) {
    server::Traits traits;
    server.WithWorld([&](server::World& world) {
      BonDocument player = world.Player(Me().uId);
      traits = server::TraitsOf(world, player, player["mypets"][Concat(id)].AsBonDocument());
    });
    TD_Pet& pet = *Me().mypets.Get(id);
    const std::pair<server::Trait, Attribute> pairs[] = {{server::kLife, Attribute::生命},
                                                         {server::kAttack, Attribute::普通攻击},
                                                         {server::kDefence, Attribute::普通防御},
                                                         {server::kMagicAttack, Attribute::法术攻击},
                                                         {server::kSpecialDefence, Attribute::绝技防御},
                                                         {server::kAim, Attribute::命中等级}};
    for (auto& [trait, attribute] : pairs)
      EXPECT_EQ(traits[trait], pet.Value(attribute)) << id << " " << trait;
  }
}

TEST(BattleRules, NewcomersFightFairAndNotForLong) {
  server::World world(SOURCE_DIR "/server", "");
  BonDocument player = world.NewPlayer(1);
  for (const char* formation : {",,,,1", ",1,,,4", "1,2,3,4"}) {
    int won = 0, rounds = 0, longest = 0, shortest = 99;
    constexpr int kFights = 200;
    for (int i = 0; i < kFights; ++i) {
      LineUp mine = server::PlayersLineUp(world, player, formation);
      BonDocument report = server::Fight(mine, mine);
      won += server::IsWon(report);
      rounds += Rounds(report);
      longest = std::max(longest, Rounds(report));
      shortest = std::min(shortest, Rounds(report));
    }
    EXPECT_GE(shortest, 2);
    EXPECT_LE(longest, 12);
  }
}

TEST(BattleRules, HitsSayWhatTheyWere) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp pets = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4");
  std::map<std::string, int> marks;
  for (int i = 0; i < 50; ++i) {
    for (const BonValue& entry : server::Fight(pets, pets)["Process"].AsBonArray()) {
      for (const BonValue& hit : entry["To"].AsBonArray()) {
        for (const char* mark : {"ShanBi", "GeDang", "BaoJi"}) marks[mark] += hit[mark].AsInt();
      }
    }
  }
  for (const char* mark : {"ShanBi", "GeDang", "BaoJi"}) EXPECT_GT(marks[mark], 5) << mark;
}

// With as many pets as may stand, fed to the player's level; no talents, no gems.
TEST(BattleRules, NewcomersCanWinTheFirstArea) {
  server::World world(SOURCE_DIR "/server", "");
  for (const BonValue& stage : world.Tables()["Dungeon"]["dungeon"].AsBonArray()) {
    if (stage["AreaId"].AsInt() != 301) continue;
    int level = stage["DunLevel"].AsInt() + 2, won = 0;
    BonDocument player = world.NewPlayer(1);
    player.Set("level", level);
    for (const auto& pet : player["mypets"].AsBonDocument())
      pet.value.AsBonDocument().Set("pLevel", std::max(5, level));
    constexpr int kFights = 20;
    for (int i = 0; i < kFights; ++i) {
      LineUp mine = server::PlayersLineUp(world, player, level < 7 ? ",,,,1" : ",,,,1,,,2");
      LineUp theirs = server::EnemiesLineUp(world, "Dungeon.dunEnemy", stage["Enemys"].AsString());
      won += server::IsWon(server::Fight(mine, theirs));
    }
    EXPECT_GT(won, kFights / 4) << stage["DunId"].AsInt();
  }
}

}  // namespace
}  // namespace game
