// Battles as the local server computes them.
#include <map>
#include <set>

#include "battle/report/fight_report.h"
#include "battle/trainer/role_skill_data.h"
#include "core/random.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "kit/island.h"
#include "places.h"
#include "server/battle/battle.h"

namespace game {
namespace {

using server::BonDocument;
using server::LineUp;

// Checks the rules by which the local server computes a battle, and that its numbers agree with
// the client's. Most tests load a World from the server's own tables, build a LineUp from a new
// player, change some traits or skills in it and read the report that Fight returns. As battles
// depend on chance, they either count over many fights with wide margins or compare sums from
// Advantage, which repeats the same luck. The fixture itself adds nothing and serves the test that
// needs a signed-in client.
class BattleServerTest : public kit::IslandTest {};

int Rounds(const BonDocument& report) {
  // Entries that open no round have no Round and read as 0, so the largest value is the number of
  // the last round.
  int rounds = 0;
  for (const BonValue& entry : report["Process"].AsBonArray())
    rounds = std::max(rounds, entry["Round"].AsInt());
  return rounds;
}

TEST_F(BattleServerTest, PetsAreAsStrongAsTheClientSays) {
  ChangePlayer([](BonDocument player) {
    BonDocument pets = player["mypets"].AsBonDocument();
    // Pets 1 to 3 differ from new ones by level only. Pet 4 also gets stars, a talent value, a
    // gift and a gem, so that the sources of strength are tested together.
    const int levels[] = {1, 9, 10, 57};
    for (int i = 0; i < 4; ++i) pets[Concat(i + 1)].AsBonDocument().Set("pLevel", levels[i]);
    BonDocument last = pets["4"].AsBonDocument();
    last.Set("starLevel", 3);
    last.Set("WuLi", 12);
    last.EnsureBonDocument("petGift").Set("PG", BonDocument{{"Color", 3}, {"Level", 4}, {"ResId", 1}});
    // The gem belongs to pet 4 through mypId.
    player.Set("myGems", BonDocument::FromJsonString(
                             R"({"1": {"myGemId": 1, "GemId": 1112, "gLevel": 3, "mypId": 4, "index": 0}})"));
    player.Set("myTech", BonDocument::FromJsonString(R"({"702": {"techId": 702, "techLevel": 2}})"));
  });
  // The client has to take in the changed player before its own values are compared below.
  Reload();
  for (int id = 1; id <= 4; ++id) {
    server::Traits traits;
    // The server's traits are copied out of the callback, and the client's pet is looked up only
    // after it has returned.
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
  // The position between the commas is the place on the field and the number is the pet: ",,,,1"
  // puts pet 1 at index 4 and leaves the places before it empty.
  for (const char* formation : {",,,,1", ",1,,,4", "1,2,3,4"}) {
    int won = 0, longest = 0, shortest = 99;
    constexpr int kFights = 200;
    for (int i = 0; i < kFights; ++i) {
      LineUp mine = server::PlayersLineUp(world, player, formation);
      // Both sides are the same line-up, so neither is stronger and about half of the fights
      // should be won.
      BonDocument report = server::Fight(mine, mine);
      won += server::IsWon(report);
      longest = std::max(longest, Rounds(report));
      shortest = std::min(shortest, Rounds(report));
    }
    // Of 200 fights, 50 to 150 may be won: wide enough for chance and for the advantage of the
    // first blow.
    EXPECT_NEAR(won, kFights / 2, kFights / 4) << formation;  // the attacker strikes first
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
        // A mark that a hit does not carry reads as 0 and adds nothing.
        for (const char* mark : {"ShanBi", "GeDang", "BaoJi"}) marks[mark] += hit[mark].AsInt();
      }
    }
  }
  for (const char* mark : {"ShanBi", "GeDang", "BaoJi"}) EXPECT_GT(marks[mark], 5) << mark;
}

// By its first blow, or by its trainer's first skill.
TEST(BattleRules, EachMoveFindsItsEnemies) {
  server::World world(SOURCE_DIR "/server", "");
  const LineUp usual = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4");  // 3 stands behind 0
  LineUp theirs = usual;
  // Makes one target stand out, so that a skill that seeks the strongest must reach index 3 and
  // cannot pass by a tie.
  theirs.slots[3]->traits[server::kAttack] += 1000;  // the strongest
  // The special move of the pet at index 0, the skill of the trainer, and the indexes that must be
  // hit, in the order in which the report names them.
  const std::tuple<int, int, const char*> moves[] = {
      {10004, 0, "0"}, {10015, 0, "012"}, {10013, 0, "03"}, {10016, 0, "0123"},  // one, a rank, a file, all
      {0, 9503, "3"},  {0, 9509, "3"},    {0, 9514, "3"},   {0, 9506, "012"}};   // the strongest; the first
  for (auto [move, skill, hit] : moves) {
    LineUp mine = usual;
    mine.slots[0]->skill = move;
    // Full momentum lets the pet use its special move with its first blow.
    mine.slots[0]->momentum = 100;
    if (skill > 0) mine.skills = {{skill, 1, 1, 9}};
    // Entry 0 opens the round, so entry 1 is the first action: the trainer's skill if there is
    // one, otherwise the blow of the first pet.
    const BonValue first = server::Fight(mine, theirs)["Process"][1];
    std::string reached;
    for (const BonValue& to : first["To"].AsBonArray()) reached += Concat(to["Index"].AsInt());
    EXPECT_EQ(reached, hit) << move << " " << skill;
  }
}

// How much more life side A keeps than side B, over many battles with the same luck each time.
int Advantage(const LineUp& a, const LineUp& b) {
  constexpr uint32_t kFights = 100;
  int advantage = 0;
  for (uint32_t i = 0; i < kFights; ++i) {
    // Seeds the luck with the number of the fight, so that two calls differ only by their
    // line-ups. It has a name because it must live until the fight has been computed.
    Random::Replay luck(i);
    const BonValue remains = server::Fight(a, b)["HpRemain"];
    // Remains of 12 and 7 for A against 1 and 4 for B add 19 - 5 = 14.
    for (const BonValue& fighter : remains["A"].AsBonArray()) advantage += fighter["HP"].AsInt();
    for (const BonValue& fighter : remains["B"].AsBonArray()) advantage -= fighter["HP"].AsInt();
  }
  return advantage;
}

TEST(BattleRules, EachTrainersSkillGrowsWithItsLevel) {
  server::World world(SOURCE_DIR "/server", "");
  // Takes both waiting times from the table, so that each skill is tried as often as it would be
  // in play and only the level is free.
  auto skill = [&](int id, int level) {
    BonDocument row = world.Row("roleSkill", "Id", id);
    return server::TrainerSkill{id, level, row.GetInt("cd0"), row.GetInt("cd1")};
  };
  LineUp mine = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), theirs = mine;
  // A skill that lifts states or hinders the other trainer can show its worth only if the enemy's
  // trainer acts as well, so this one has three skills.
  theirs.skills = {skill(9512, 1), skill(9507, 1), skill(9506, 1)};  // to cleanse, and to silence
  for (int id = 9501; id <= 9516; ++id) {
    mine.skills = {skill(id, 10)};
    int atTop = Advantage(mine, theirs);
    // Same enemies and same luck as at level 10, so the difference comes from the level alone.
    mine.skills = {skill(id, 1)};
    EXPECT_GT(atTop, Advantage(mine, theirs)) << id;
  }
  theirs.skills.clear();  // as in all stages
  mine.skills = {skill(9511, 1)};
  // Without enemy skills there is nothing to silence, yet 9511 must still do some good even then.
  // The other side of the comparison is the same team without any skill.
  EXPECT_GT(Advantage(mine, theirs), Advantage(theirs, theirs));
}

TEST(BattleRules, EachSkillOfAVeinMakesItsDragonStronger) {
  server::World world(SOURCE_DIR "/server", "");
  // Both are handles into the same data: what is set on dragon or vein later is seen by team()
  // through player.
  BonDocument player = world.NewPlayer(1), dragon = player["mypets"]["1"].AsBonDocument();
  dragon.Set("pId", 10211);
  BonDocument vein = player.EnsureBonDocument("myVenation").EnsureBonDocument("1");
  // A line-up keeps the values it was built from, so it has to be built again after each change to
  // the player.
  auto team = [&] { return server::PlayersLineUp(world, player, "1,2,3,4"); };
  // Built before the vein holds any skill, and thus the measure for what the skill adds.
  const LineUp theirs = team();
  vein.Set("JueZhaoId", 10042);
  EXPECT_GT(Advantage(team(), theirs), Advantage(theirs, theirs));
  for (int star : {1, 3, 5, 7}) {
    dragon.Set("starLevel", star);
    // Set back first, because the turn before left it at 3 and there would be nothing to gain.
    vein.Set("BeiDong1", 0);
    int before = team().slots[0]->passives[0].second;
    vein.Set("BeiDong1", 3);
    EXPECT_GT(team().slots[0]->passives[0].second, before) << star << " stars";
  }
}

TEST(BattleRules, ADefenceCountsOnlyWhereItIsAttacked) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp mine = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), theirs = mine;
  for (auto& slot : theirs.slots) {
    // No enemy attacks with magic any more, so the magic defence added below must not matter.
    if (slot) slot->traits[server::kMagicAttack] = 0;
  }
  int before = Advantage(mine, theirs);
  for (auto& slot : mine.slots) {
    if (slot) slot->traits[server::kMagicDefence] += 100;
  }
  // Exactly equal, not just close: with luck replayed, a single changed hit would show in the sum.
  EXPECT_EQ(Advantage(mine, theirs), before);
}

TEST(BattleRules, StrikingFirstHelps) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp slow = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), quick = slow;
  quick.firstStrike = 50;
  EXPECT_GT(Advantage(quick, slow), Advantage(slow, slow));
  // The same holds for the defending side: a quicker B lowers what A has over it.
  EXPECT_LT(Advantage(slow, quick), Advantage(slow, slow));
}

TEST(BattleRules, PointsBeyondAChancesLimitsStillCount) {
  server::World world(SOURCE_DIR "/server", "");
  const LineUp theirs = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4");
  for (server::Trait trait : {server::kAim, server::kPiercing, server::kToughness, server::kCritical}) {
    int advantage[2];
    for (int i : {0, 1}) {
      LineUp mine = theirs;
      for (auto& slot : mine.slots) {
        // Two raises that both go far. If points past the limit of a chance were lost, 80 could do
        // no better than 20.
        if (slot) slot->traits[trait] += i == 0 ? 20 : 80;
      }
      advantage[i] = Advantage(mine, theirs);
    }
    EXPECT_GT(advantage[1], advantage[0]) << trait;
  }
}

// What the client marks after a silence: see RSIconGroup::GetNextRSIconItem.
int SkillToMark(const RoleSkillData& side) {
  const RoleSkillDataItem* next = nullptr;
  for (const auto& skill : side.rSkills) {
    // The first skill with less than two rounds to wait is taken at once, even if a later one is
    // ready sooner. With waits of 3, 1 and 0 the second is marked; with 3, 2 and 2 again the
    // second, as a tie keeps the earlier one.
    if (skill->CD < 2) return skill->ResId;
    if (!next || skill->CD < next->CD) next = skill.Get();
  }
  return next ? next->ResId : 0;
}

TEST(BattleRules, ASilenceLiesOnTheSkillThatTheClientMarks) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp silent = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), loud = silent;
  silent.skills = {{9511, 1, 1, 2}};
  int silenced = 0;
  for (int i = 0; i < 60; ++i) {
    // Shifts starts and waiting times from fight to fight, so that the skills become ready in ever
    // different orders. Fight 0 starts them in rounds 2, 1 and 2; fight 7 in rounds 4, 2 and 3.
    loud.skills = {{9501, 1, 2 + i % 5, 3 + i % 4}, {9507, 1, 1 + i % 3, 4}, {9504, 1, 2 + i % 2, 2}};
    FightReport report(server::Fight(silent, loud));
    RoleSkillData skills;
    skills.Parse(*report.b);
    std::set<int> marked;
    for (const BonValue& entry : report.process) {
      // What was parsed already holds for round 1, so waits are counted down only from round 2 on.
      // Entries without a Round read as 0 and are passed over.
      if (entry["Round"].AsInt() > 1) skills.NextRound();
      if (entry["RSkill"].AsInt() != 1) continue;
      const BonValue from = entry["From"];
      int id = from["RSId"].AsInt();
      if (from["Side"].AsString() == "A") {
        // The only skill of A is the silence. The mark has to be worked out now, from the waits as
        // they stand before B acts again.
        marked.insert(SkillToMark(skills));
        continue;
      }
      bool isSilent = from.AsBonDocument().Contains("Silence");
      // erase both asks and uses up the mark, since a silence spoils one use of a skill. The
      // report must say Silence exactly when the client had marked this skill.
      ASSERT_EQ(isSilent, marked.erase(id) > 0) << "fight " << i << ", skill " << id;
      silenced += isSilent;
      // Starts the wait again from the value in the report, as the client would.
      skills.Update(id, from["CD"].AsInt());
    }
  }
  EXPECT_GT(silenced, 60);
}

// Icons go by what the report says: a pet has one state that holds it and one that burns it, and each ends.
TEST(BattleRules, StatesEndBeforeOthersTakeTheirPlace) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp a = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), b = a;
  // Several skills of A put states on B's pets, and from round 2 on B's 9513 lifts them.
  a.skills = {{9503, 1, 1, 2}, {9509, 1, 1, 3}, {9508, 1, 1, 2}, {9512, 1, 1, 3}};
  b.skills = {{9513, 1, 2, 2}};
  int replaced = 0, cleansed = 0;
  // At least 80 fights, and then on until one cleansing has ended two states, but no more than
  // 2000.
  for (int i = 0; i < 80 || (cleansed == 0 && i < 2000); ++i) {  // that two end at once is rare
    std::map<std::string, std::set<std::string>> icons;
    for (const BonValue& entry : server::Fight(a, b)["Process"].AsBonArray()) {
      bool isCleansing = entry["From"]["RSId"].AsInt() == 9513;
      for (const BonValue& to : entry["To"].AsBonArray()) {
        // The icons of one pet, kept under its side and index, such as "B3", through the whole
        // fight.
        auto& shown = icons[Concat(to["Side"].AsString(), to["Index"].AsInt())];
        if (to["HP"].AsInt() == 0) shown.clear();
        int ended = 0;
        for (const BonElement& state : to["State"].AsBonDocument()) {
          // 0 ends a state and 1 begins one; other values change no icon. Only an icon that was
          // really shown counts as ended.
          if (state.value.AsInt() == 0) ended += int(shown.erase(state.name.str()));
          if (state.value.AsInt() == 1) shown.insert(state.name.str());
        }
        // Counts the entries in which one state ended while an icon remains, so that the checks
        // below are known to have had something to check.
        replaced += ended > 0 && !shown.empty();
        cleansed += isCleansing && ended == 2;
        if (isCleansing) {
          EXPECT_TRUE(shown.empty());
        }
        // At most one of the three that hold a pet, counted once all changes of this entry are in.
        EXPECT_LT(shown.contains("MaBi") + shown.contains("Dong") + shown.contains("Yun"), 2);
        EXPECT_LT(shown.contains("ZhuoShang") + shown.contains("ZhongDu"), 2);
      }
    }
  }
  EXPECT_GT(replaced, 20);
  EXPECT_GT(cleansed, 0);
}

// The sign of what costs a pet its turn can be seen for as long as the others strike.
TEST(BattleRules, WhoLosesATurnShowsWhyUntilTheRoundEnds) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp a = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), b = a;
  a.skills = {{9503, 1, 1, 2}, {9509, 1, 2, 2}};
  constexpr int kHitsBack = 20008;
  for (auto& pet : b.slots) {
    // Lets the pets of B strike back often, to see that a held one does not.
    if (pet) pet->passives = {{kHitsBack, 100}};
  }
  int ended = 0, hitBack = 0;
  for (int i = 0; i < 40; ++i) {
    // Which state holds a pet now. The views point at string literals, which outlive the map.
    std::map<std::string, std::string_view> held;
    bool isRoundOver = false;
    for (const BonValue& entry : server::Fight(a, b)["Process"].AsBonArray()) {
      // A blow by a pet: entries of buffs have no From, and those of trainers have RSkill 1.
      bool isStrike = entry["From"].IsBonDocument() && entry["RSkill"].AsInt() != 1;
      if (entry["Round"].AsInt() > 0) isRoundOver = false;
      if (isStrike) {
        EXPECT_FALSE(isRoundOver);
        EXPECT_FALSE(held.contains(Concat(entry["From"]["Side"].AsString(), entry["From"]["Index"].AsInt())));
      }
      for (const BonValue& to : entry["To"].AsBonArray()) {
        std::string who = Concat(to["Side"].AsString(), to["Index"].AsInt());
        if (!to["FanJi"].IsNone()) {
          // Asked before the states of the same entry are taken in, so a pet may still strike back
          // at the very blow that holds it.
          EXPECT_FALSE(held.contains(who)) << "nor does it strike back";
          ++hitBack;
        }
        for (const char* state : {"MaBi", "Dong", "Yun"}) {
          BonDocument states = to["State"].AsBonDocument();
          if (!states.Contains(state)) continue;
          if (states.GetInt(state) == 1) {
            held[who] = state;
          } else if (held[who] == state) {
            held.erase(who);
            // A hold that runs out by itself ends in an entry without From, after which no pet may
            // strike until the next round opens. One that is lifted by somebody's action says
            // nothing about the round.
            isRoundOver = !entry["From"].IsBonDocument();
            ended += isRoundOver;
          }
        }
      }
    }
  }
  EXPECT_GT(ended, 40);
  EXPECT_GT(hitBack, 40);
}

TEST(BattleRules, TheRevivedBeginAnew) {
  server::World world(SOURCE_DIR "/server", "");
  LineUp a = server::PlayersLineUp(world, world.NewPlayer(1), "1,2,3,4"), b = a;
  a.skills = {{9505, 1, 1, 2}};
  int revived = 0;
  for (int i = 0; i < 30; ++i) {
    BonDocument report = server::Fight(a, b);
    for (const BonValue& entry : report["Process"].AsBonArray()) {
      if (entry["From"]["RSId"].AsInt() != 9505) continue;
      // The place of the revived pet leads to what it had when the battle began.
      const BonValue pet = entry["To"][0], start = report["Init"]["A"]["Monsters"][pet["Index"].AsInt()];
      EXPECT_EQ(pet["QiShi"].AsInt(), start["QiShi"].AsInt());
      // Counts only pets that began with some momentum, as two zeros would agree in any case.
      revived += start["QiShi"].AsInt() > 0;
    }
  }
  EXPECT_GT(revived, 0);
}

// With as many pets as may stand, fed to the player's level; no talents, no gems.
TEST(BattleRules, NewcomersCanWinTheFirstArea) {
  server::World world(SOURCE_DIR "/server", "");
  for (const BonValue& stage : world.Tables()["Dungeon"]["dungeon"].AsBonArray()) {
    if (stage["AreaId"].AsInt() != 301) continue;
    // The player is two levels above the stage. Its pets have the same level but at least 5: a
    // player of level 3 comes with pets of level 5.
    int level = stage["DunLevel"].AsInt() + 2, won = 0;
    BonDocument player = world.NewPlayer(1);
    player.Set("level", level);
    for (const auto& pet : player["mypets"].AsBonDocument())
      pet.value.AsBonDocument().Set("pLevel", std::max(5, level));
    constexpr int kFights = 20;
    for (int i = 0; i < kFights; ++i) {
      // One pet below level 7, in the middle at index 4; from then on a second one at index 7.
      LineUp mine = server::PlayersLineUp(world, player, level < 7 ? ",,,,1" : ",,,,1,,,2");
      LineUp theirs = server::EnemiesLineUp(world, "Dungeon.dunEnemy", stage["Enemys"].AsString());
      won += server::IsWon(server::Fight(mine, theirs));
    }
    // At least 6 of 20 fights, so that a stage may be hard but not hopeless.
    EXPECT_GT(won, kFights / 4) << stage["DunId"].AsInt();
  }
}

}  // namespace
}  // namespace game
