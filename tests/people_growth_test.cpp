// How neighbours rise, and what they own then.
#include <deque>
#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "kit/people.h"
#include "net/requests/village_n_to_y.h"
#include "places.h"
#include "platform/files.h"
#include "server/competition/competition.h"
#include "server/events.h"

using namespace game;
using server::BonDocument;

using PeopleGrowthTest = kit::PeopleTest;

TEST_F(PeopleGrowthTest, NeighboursRiseWithTheDate) {
  constexpr int kBeginner = 501, kDisciple = 505, kBest = 532;
  const std::string file = platform::CacheFolder() + "/neighbours.json";
  // The rounds share one saved file, each loading what the one before has saved. The last row
  // returns to day 0 after a save made at day 365, so the levels that came with the date must not
  // have been fixed in the file.
  const struct {
    int days, beginner, disciple, best;
  } kCases[] = {{0, 1, 13, 60}, {30, 3, 13, 73}, {90, 3, 15, 94}, {365, 3, 15, 120}, {0, 1, 13, 60}};
  for (auto& wanted : kCases) {
    SCOPED_TRACE(wanted.days);
    // The clock is turned for this round only, so the days in the table all count from the real
    // today and do not add up.
    server::TurnClock later(wanted.days * kDay);
    server::World world(SOURCE_DIR "/server", file);
    // The lessons are given once, while there is no file yet. Later rounds must find the 13 levels
    // in what was saved.
    if (!std::filesystem::exists(file)) server::GrowUp(world, world.Player(kDisciple), 13);
    EXPECT_EQ(world.Player(kBeginner).GetInt("level"), wanted.beginner);
    EXPECT_EQ(world.Player(kDisciple).GetInt("level"), wanted.disciple) << "what he has learned stays";
    BonDocument best = world.Player(kBest);
    EXPECT_EQ(best.GetInt("level"), wanted.best);
    // A pet keeps up with its owner as far as level 100: at day 365 he is 120 and the pet 100.
    EXPECT_EQ(best["mypets"]["1"]["pLevel"].AsInt(), std::min(wanted.best, 100));
    // For the levels in the table this gives 1 + 60 / 8 = 8 at first, and from level 73 on the
    // limit of 10.
    EXPECT_EQ(best.GetInt("wLv"), std::min(1 + wanted.best / 8, 10)) << "his statue";
    EXPECT_LE(server::LevelSince(world, best), server::Now());
    ASSERT_TRUE(world.Save());
  }
}

TEST_F(PeopleGrowthTest, WhoHasGraduatedGoesOnAtAPaceOfHisOwn) {
  constexpr int kGraduate = 505, kOther = 506;
  ChangeNeighbour(kGraduate, [](BonDocument player) {  // as an earlier version left him
    // He has the learned level but no count of days, while kOther gets to 60 through GrowUp. Both
    // ways of arriving there must lead on to further levels.
    server::Private(player).Set(server::kLearned, 60);
    player.Remove(server::kDaysHere);
  });
  server.WithWorld([](server::World& world) { server::GrowUp(world, world.Player(kOther), 60); });
  EXPECT_EQ(LevelOf(kGraduate), 60);
  server::TurnClock later(90 * kDay);
  EXPECT_GT(LevelOf(kGraduate), 60);
  EXPECT_GT(LevelOf(kOther), 60);
  EXPECT_NE(LevelOf(kGraduate), LevelOf(kOther));
  server.WithWorld([](server::World& world) {
    int since = server::LevelSince(world, world.Player(kOther));
    // After 90 days his present level has to date from the last 30, so the moment of the rise
    // follows the date and is not left at the day he was taught.
    EXPECT_GT(since, server::Now() - 30 * kDay);
    EXPECT_LE(since, server::Now());
  });
  // This comes on top of the 90 days, as the first clock is still in force.
  server::TurnClock muchLater(3000 * kDay);
  EXPECT_EQ(LevelOf(kGraduate), 120);
}

TEST_F(PeopleGrowthTest, WhoIsOfTheHighestLevelGoesOnWithHisResearch) {
  constexpr int kBest = 532;
  SignIn();
  // Measures his defenders' strength a number of days from now. The clock goes back when the
  // lambda returns, so each call counts from the same day.
  auto power = [&](int days) {
    server::TurnClock later(days * kDay);
    int sum = 0;
    server.WithWorld([&](server::World& world) {
      BonDocument best = world.Player(kBest);
      sum = server::DefendersOf(world, best).Power();
      EXPECT_LE(best["myTech"]["701"]["techLevel"].AsInt(), best.GetInt("level"));
      // He is at the top level in every measurement, so a gain between two of them cannot come
      // from his level.
      EXPECT_EQ(best.GetInt("level"), 120);
    });
    return sum;
  };
  int first = power(200), half = power(500), all = power(1000);
  EXPECT_GT(half, first);
  EXPECT_GT(all, half);
  // Another thousand days add nothing: research has an end, and the strength must stand still
  // there.
  EXPECT_EQ(power(2000), all) << "he has done all";
}

TEST_F(PeopleGrowthTest, NearlyEverybodyHasATeamOfHisOwn) {
  SignIn();
  server::TurnClock later(200 * kDay);
  std::set<std::string> teams;
  int count = 0;
  server.WithWorld([&](server::World& world) {
    for (int uId : world.Players()) {
      BonDocument player = world.Player(uId);
      if (!server::IsNeighbour(player) || player.GetInt("level") < 40) continue;
      std::set<int> species;
      for (const auto& fighter : server::DefendersOf(world, player).slots)
        if (fighter) species.insert(fighter->species);
      std::string team;
      for (int each : species) team += Concat(each, " ");
      teams.insert(team);
      ++count;
    }
  });
  // Without this the share below would also hold for a handful of neighbours, or for none.
  EXPECT_GT(count, 15);
  // Whole numbers round down: of 16 neighbours at least 64 / 5 = 12 teams must differ.
  EXPECT_GE(int(teams.size()), count * 4 / 5);
}

TEST_F(PeopleGrowthTest, WhatVisitsHaveBroughtAStatueStaysWhileItsOwnerRises) {
  constexpr int kOwner = 525;
  const std::string file = platform::CacheFolder() + "/statues.json";
  SignIn();
  // Tells how far the statue stands above the level that its owner's own level gives it. The level
  // is kept in two places, which must agree.
  auto levels = [&](server::World& world) {
    BonDocument owner = world.Player(kOwner);
    EXPECT_EQ(owner["myWorship"]["wLevel"].AsInt(), owner.GetInt("wLv"));
    return owner.GetInt("wLv") - (1 + owner.GetInt("level") / 8);
  };
  ChangeNeighbour(kOwner, [](BonDocument owner) {
    // The document is a handle on the stored one, so what is set here reaches the world without
    // being put back.
    BonDocument statue = owner["myWorship"].AsBonDocument();
    statue.Set("wLevelExp", 1800 - 1);  // the next visit raises it
  });
  Answer(New<UL_villagecp_worship2_friendWorship>(kOwner, 1));
  server.WithWorld([&](server::World& world) {
    // The visit has brought one level more than the owner's level gives. That surplus has to
    // survive both the saving and his rise over 30 days.
    EXPECT_EQ(levels(world), 1);
    ASSERT_TRUE(world.SaveTo(file));
  });
  for (int days : {0, 30}) {
    server::TurnClock later(days * kDay);
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(levels(again), 1) << days;
  }
}

// A version that knew nothing of lessons has saved the level that its own rules gave.
TEST_F(PeopleGrowthTest, WhoGoesBackToAnEarlierVersionForADayFindsHisDisciplesGrown) {
  constexpr int kDisciple = 505, kGrown = 60, kChild = 5, kRisen = 62;
  const std::string file = platform::CacheFolder() + "/earlier.json";
  {
    server::World world(SOURCE_DIR "/server", file);
    server::GrowUp(world, world.Player(kDisciple), kGrown);
    ASSERT_TRUE(world.Save());
  }
  // A written level below the learned one gives way to it, so 5 is read as 60. A higher one is
  // kept, so 62 stays 62.
  for (auto [written, level] : {std::pair(kChild, kGrown), {kRisen, kRisen}}) {
    std::stringstream saved;
    saved << std::ifstream(file).rdbuf();
    BonDocument world = BonDocument::FromJsonString(saved.str());
    // The level is changed in the saved text and not through the server, so what he has learned
    // remains beside it untouched.
    world["players"][Concat(kDisciple)].AsBonDocument().Set("level", written);
    std::ofstream(file) << world.ToJsonString();
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(again.Player(kDisciple).GetInt("level"), level);
  }
}

// In the events that last a week, while neighbours rise by themselves and by lessons.
TEST_F(PeopleGrowthTest, NobodyHasFewerStagesThanTheDayBefore) {
  constexpr int kDays = 40, kLessons = 2;
  Become(30);
  // Each clock adds a day to those before it and must stay alive for that. A deque can grow
  // without moving the clocks it holds.
  std::deque<server::TurnClock> days;
  std::map<std::string, int> stages;
  for (int week = 0; days.size() < kDays;) {
    days.emplace_back(kDay);
    Reload();
    WithPlayer([&](server::Call& call) {
      // The exchange stores the present week and hands back the one before. When they differ the
      // notes are cleared, since stages are compared only within one week.
      if (std::exchange(week, call.world.Week()) != call.world.Week()) stages.clear();
      for (int uId : {504, 505, 506, 507, 508, 509}) {
        BonDocument disciple = call.world.Player(uId);
        server::GrowUp(call.world, disciple, disciple.GetInt("level") + kLessons);
      }
      for (const char* event : {"catchCat", "actMine"}) {
        for (const BonValue& row : server::Ranking(call, event, {})) {
          // The event belongs in the key because the same neighbour can stand in both rankings.
          // Somebody seen for the first time starts from 0.
          int& stage = stages[Concat(event, " ", row["uId"].AsInt())];
          EXPECT_GE(row["maxStage"].AsInt(), stage) << event << " " << row["uId"].AsInt();
          stage = row["maxStage"].AsInt();
        }
      }
    });
  }
}

TEST_F(PeopleGrowthTest, WhatStandsOnAnIslandStaysWhereItIsWhileItsOwnerRises) {
  constexpr int kYoung = 504;
  std::map<std::string, int> before;  // houses and fields, by their places; nests come and go with the pets
  for (int days = 0; days <= 60; days += 10) {
    SCOPED_TRACE(days);
    server::TurnClock later(days * kDay);
    std::map<std::string, int> places;
    ChangeNeighbour(kYoung, [&](BonDocument player) {
      for (const auto& each : player["mybuildings"].AsBonDocument()) {
        int building = each.value["bId"].AsInt();
        // Only numbers from 3001 to 4999 are compared, each noted under its place.
        if (building > 3000 && building < 5000) places[each.value["coordinate"].AsString().str()] = building;
      }
      for (const auto& pet : player["mypets"].AsBonDocument())
        EXPECT_GT(pet.value["mybId"].AsInt(), 0) << "has a home";
    });
    // The count must be compared before the loop below: looking up a lost place there adds it with
    // a 0, which fails the comparison but also makes the map larger.
    EXPECT_GE(places.size(), before.size());
    for (auto& [place, building] : before) EXPECT_EQ(places[place], building) << place;
    before = places;
  }
}
