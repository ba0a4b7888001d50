// Neighbours and their guilds, as the server keeps them.
#include <deque>
#include <map>
#include <set>

#include "guild/hall/rows.h"
#include "kit/people.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/pets/pets.h"

using namespace game;
using server::BonDocument;

using PeopleInGuildsTest = kit::PeopleTest;

TEST_F(PeopleInGuildsTest, APlaceInTheFosterHouseIsFreeOnceItsPetIsGone) {
  Become(30);
  FoundGuild(3);
  std::vector<int> pets;
  WithPlayer([&](server::Call& call) {
    for (int pId : {10202, 10303}) pets.push_back(server::GainPet(call, pId).GetInt("mypId"));
  });
  // Every call asks for the same place with another pet, so the answer depends only on whether
  // that place is free.
  auto foster = [&](int pet) {
    return Answer(New<UL_villagecp_guild_actPetSetPet>(pet, 1, 4, 1)).GetInt("code");
  };
  EXPECT_EQ(foster(pets[0]), 0);
  EXPECT_EQ(foster(pets[1]), 1) << "taken";
  // The pet is decomposed while it is still in the foster house. No request takes it out first, so
  // the house must not go on counting a pet that no longer exists.
  EXPECT_EQ(Answer(New<UL_villagecp_petfragment_decompose>(pets[0])).GetInt("code"), 0);
  EXPECT_EQ(foster(pets[1]), 0);
}

TEST_F(PeopleInGuildsTest, TheRiftThanksOnceADayInWhicheverGuild) {
  Become(30);
  // One whole visit: join, look at the rift, help an hour later and leave. It tells whether his
  // reputation at the server grew by helping.
  auto helpIn = [&](int gId) {
    JoinGuild(gId);
    Answer(New<UL_villagecp_guild_act7getInfo>());
    // The hour ends with the visit, so the visits to guilds 1 and 2 start from the same time and
    // the second is refused for the day, not for the guild.
    server::TurnClock anHour(kHour);  // all the others come
    int before = AtServer("reputation");
    EXPECT_EQ(Answer(New<UL_villagecp_guild_act7Partake>()).GetInt("code"), 0);
    int gained = AtServer("reputation") - before;
    EXPECT_EQ(Answer(New<UL_villagecp_guild_quit>()).GetInt("code"), 0);
    return gained > 0;
  };
  EXPECT_TRUE(helpIn(1));
  EXPECT_FALSE(helpIn(2));
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_TRUE(helpIn(2));
}

// Each time he takes the first place and goes. What he finds the next day was yesterday's gift.
TEST_F(PeopleInGuildsTest, WhoLeavesTheRiftIsThankedWhenItCloses) {
  Become(30);
  JoinGuild(1);
  int honour = AtServer("reputation");
  // Gives what was gained since the last call and moves the mark: with a mark of 100 and 130 at
  // the server it returns 30, and 0 if asked again at once.
  auto thanks = [&] { return AtServer("reputation") - std::exchange(honour, AtServer("reputation")); };
  std::deque<server::TurnClock> later;
  auto help = [&](int seconds) {
    EXPECT_EQ(Answer(New<UL_villagecp_guild_act7Partake>()).GetInt("code"), 0);
    // Nothing may come at the moment of helping. This also sets the mark, so that a later gain can
    // only be the rift's thanks.
    EXPECT_EQ(thanks(), 0);
    // The clocks are kept and add up: a day, then an hour more, then another hour.
    later.emplace_back(seconds);
  };
  help(kDay);
  Reload();
  EXPECT_GT(thanks(), 0);
  help(kHour);
  // He stays signed in this time, so the thanks must reach him through the news and not by a fresh
  // start as above.
  HearNews();
  EXPECT_GT(thanks(), 0) << "on the same day";
  help(kHour);
  HearNews();
  EXPECT_EQ(thanks(), 0) << "once a day";
}

TEST_F(PeopleInGuildsTest, OneGuildADayFeedsTheHungry) {
  Become(30);
  auto eatIn = [&](int gId) {
    JoinGuild(gId);
    int before = AtServer("mana");
    Answer(New<UL_villagecp_guild_actDinnerEat>(0));
    int gained = AtServer("mana") - before;
    EXPECT_EQ(Answer(New<UL_villagecp_guild_quit>()).GetInt("code"), 0);
    return gained > 0;
  };
  EXPECT_TRUE(eatIn(1));
  EXPECT_FALSE(eatIn(2));
  JoinGuild(2);
  // With its eTime already reached, the old dinner does not stand in the way of the new one, and
  // the request below is answered with 0.
  ChangeGuild([](BonDocument guild) { guild.Set("dinner", BonDocument{{"eTime", server::Now()}}); });
  EXPECT_EQ(Answer(New<UL_villagecp_guild_actDinnerCreate>()).GetInt("code"), 0);
  // He has eaten in guild 1 today and was refused here a moment ago, but the dinner he gives
  // himself still feeds him.
  EXPECT_TRUE(eatIn(2)) << "the host himself";
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_TRUE(eatIn(1));
}

TEST_F(PeopleInGuildsTest, AMembersDayGoesOnInTheNextGuild) {
  Become(30);
  // Plenty of gold, so that a refused build can only mean that the day's number is used up.
  ChangePlayer([](BonDocument player) { player.Set("money", 9'000'000); });
  auto build = [&] { return Answer(New<UL_villagecp_guild_build>(false, "main")).GetInt("code"); };
  auto goods = [&] {
    return Answer(New<UL_villagecp_guild_actShopGetInfo>())["myGuildShop"]["items"].AsString();
  };
  JoinGuild(1);
  // Uses up all the builds for gold that a day allows. Leaving and joining again must not give
  // them back, and the shop must still show the same goods.
  for (int times = 0; times < server::kGoldBuilds; ++times) EXPECT_EQ(build(), 0);
  String items = goods();
  Answer(New<UL_villagecp_guild_quit>());
  JoinGuild(1);
  EXPECT_EQ(build(), 1) << "for gold";
  EXPECT_EQ(goods(), items);
  Answer(New<UL_villagecp_guild_quit>());
  server::TurnClock tomorrow(kDay);
  Reload();
  JoinGuild(1);
  EXPECT_EQ(build(), 0);
  EXPECT_NE(goods(), items);
}

TEST_F(PeopleInGuildsTest, WhoWasTurnedAwayAsksThisGuildNoMoreForAWeek) {
  constexpr int kOften = 40;
  Become(30);
  FoundGuild();
  auto applicants = [&] {  // all who want to come meanwhile
    std::set<int> found;
    WithPlayer([&](server::Call& call) {
      // OwnGuild is fetched anew each time, and with nextApply at 0 the next applicant need not be
      // waited for. Many rounds are made so that everyone who would come has come.
      for (int times = 0; times < kOften; ++times) server::OwnGuild(call).Set("nextApply", 0);
      for (const auto& each : server::OwnGuild(call)["applys"].AsBonDocument())
        found.insert(ParseInt(each.name.view()).value_or(0));
    });
    return found;
  };
  std::set<int> before = applicants();
  ASSERT_GT(before.size(), 3u);
  int refused = *before.begin(), member = 0;
  // Ends with the last member who is not the player himself: at his own number the one found
  // before is kept.
  for (auto [uId, each] : Me().myGuild->mems) member = uId == Me().uId ? member : uId;
  Answer(New<UL_villagecp_guild_refuseJoin>(refused));
  Answer(New<UL_villagecp_guild_rmMem>(member));
  std::set<int> others = before;
  others.erase(refused);
  // The set has to be the same but for the one refused. The member just removed must not turn up
  // among the applicants either.
  EXPECT_EQ(applicants(), others);
  {
    // This clock ends with the block, so the 7 days and an hour below count from the refusal and
    // not from the sixth day.
    server::TurnClock soon(6 * kDay);
    Reload();
    std::set<int> found = applicants();
    EXPECT_FALSE(found.contains(refused) || found.contains(member));
  }
  server::TurnClock later(7 * kDay + kHour);
  Reload();
  std::set<int> found = applicants();
  EXPECT_TRUE(found.contains(refused) && found.contains(member));
}

TEST_F(PeopleInGuildsTest, GuildsWithoutPlayersGrowWithTheDate) {
  constexpr int kSmall = 7, kGreat = 1, kHall = 2;
  Become(30);
  auto halls = [&] {
    Reload();
    std::map<int, int> levels;
    for (int gId : {kSmall, kGreat})
      levels[gId] = Answer(New<UL_villagecp_guild_getGuildOther>(gId))["otherGuild"]["gLv"].AsInt();
    return levels;
  };
  using Levels = std::map<int, int>;
  EXPECT_EQ(halls(), (Levels{{kSmall, kHall}, {kGreat, 7}}));
  {
    // Far ahead both halls reach the limit of 10. The clock then goes back, and the levels below
    // must be those of day 121, as if nobody had looked in between.
    server::TurnClock wrong(2000 * kDay);
    EXPECT_EQ(halls(), (Levels{{kSmall, 10}, {kGreat, 10}}));
  }
  server::TurnClock later(121 * kDay);
  // A level comes every 60 days, so 121 days bring 121 / 60 = 2: the small hall goes from 2 to 4
  // and the great one from 7 to 9.
  EXPECT_EQ(halls(), (Levels{{kSmall, kHall + 2}, {kGreat, 9}})) << "a wrong clock leaves nothing behind";
}

TEST_F(PeopleInGuildsTest, NoGuildGrowsMoreSlowlyWithAPlayer) {
  constexpr int kSmall = 7, kHall = 2, kLevel = 60;
  auto levels = [&] {
    std::map<std::string, int> found;
    server.WithWorld([&](server::World& world) {
      for (const char* type : server::kGuildBuildings)
        found[type] = server::LevelOf(server::GuildBy(world, kSmall), type);
    });
    return found;
  };
  Become(30);
  ChangePlayer([](BonDocument player) { player.Set("money", 10000000); });
  Answer(New<UL_villagecp_guild_getGuildOther>(kSmall));
  const int start = server::Now();
  int day = 0, raised = 0;
  std::deque<server::TurnClock> clock;
  // Lives on from the day where the last call stopped, in steps of so many days. On each visit he
  // builds as often as gold allows, or not at all if no building is named.
  auto liveUntil = [&](int end, int step, const char* builds) {
    for (; day < end; day += step) {
      // Earlier clocks still hold, so only the difference is added: from day 10 to day 20 it is
      // ten days, not twenty.
      clock.emplace_back(start + day * kDay - server::Now());
      Reload();
      auto before = levels();
      for (int times = 0; builds && times < server::kGoldBuilds; ++times)
        Answer(New<UL_villagecp_guild_build>(false, builds));
      // The null test must come first, as a missing name cannot be looked up in the map.
      raised += builds && levels()[builds] > before[builds];
      for (auto [type, level] : levels())
        EXPECT_GE(level, std::min(10, (type == "main" ? kHall : 1) + day / kLevel))
            << type << " on day " << day;
    }
  };
  liveUntil(59, 10, nullptr);
  JoinGuild(kSmall);
  liveUntil(200, 7, "pet");  // at weekends
  EXPECT_GT(raised, 1) << "his help counts";
  // Only "pet" had his help, so it must be ahead of a building that grew by the date alone.
  EXPECT_GT(levels()["pet"], levels()["shop"]);
  Answer(New<UL_villagecp_guild_quit>());
  liveUntil(230, 10, nullptr);
  JoinGuild(kSmall);
  liveUntil(420, 95, nullptr);  // hardly ever
}

// The buildings of a player's guild once rose by his help alone.
TEST_F(PeopleInGuildsTest, AGuildThatFellBehindMakesUpForIt) {
  constexpr int kLow = 2;
  Become(30);
  JoinGuild(1);
  server::TurnClock later(121 * kDay);
  Reload();  // he has been there today
  ChangeGuild([](BonDocument guild) {
    for (const char* type : server::kGuildBuildings)
      guild["builds"].AsBonDocument().Set(
          type, BonDocument{{"lv", std::string_view(type) == "7" ? 9 : kLow}, {"exp", 0}});
  });
  std::map<std::string, int> levels;
  for (const auto& [type, building] : Me().myGuild->builds) levels[type.str()] = building->lv;
  EXPECT_EQ(levels, (std::map<std::string, int>{
                        {"main", 9}, {"dinner", 8}, {"pet", 8}, {"shop", 8}, {"mem", 8}, {"7", 9}}));
}

TEST_F(PeopleInGuildsTest, NeighboursGiveOnDaysOfTheirOwn) {
  constexpr int kDays = 10, kEach = 3;
  Become(30);
  JoinGuild(1);
  Reload();
  std::map<int, int> first, last, daysGiven;
  for (auto [uId, member] : Me().myGuild->mems) first[uId] = last[uId] = member->exp;
  int hall = Me().myGuild->builds.Get("main")->exp;
  for (int day = 1; day <= kDays; ++day) {
    server::TurnClock next(day * kDay);
    Reload();
    for (auto [uId, member] : Me().myGuild->mems) {
      // The contribution shown for today must be just what was added since yesterday. This holds
      // only because the loop visits every day and moves the mark each time.
      int today = GuildMemListItemUI::ContributionToday(*member);
      EXPECT_EQ(member->exp - last[uId], today) << uId << " on day " << day;
      last[uId] = member->exp;
      daysGiven[uId] += today > 0;
    }
    // Nine a day whoever gives, so after ten days the hall stands 90 higher.
    EXPECT_EQ(Me().myGuild->builds.Get("main")->exp, hall + 3 * kEach * day)
        << "the hall gets the same each day";
  }
  std::set<int> given;
  for (auto [uId, exp] : last) {
    if (uId == Me().uId) continue;
    given.insert(exp - first[uId]);
    EXPECT_GE(daysGiven[uId], kDays / 3) << uId;
  }
  // The totals of the others must take exactly three values, so members differ in how much they
  // give. The player is left out, as he gives nothing here.
  EXPECT_EQ(given.size(), 3u) << "not all the same";
}

TEST_F(PeopleInGuildsTest, ANewGuildHearsNothingOfAnOldOne) {
  Become(30);
  std::set<int> numbers;
  for (int times = 0; times < 3; ++times) {
    FoundGuild();
    // insert reports false for a number seen before, so a new guild may not take over that of a
    // dismissed one.
    EXPECT_TRUE(numbers.insert(Me().myGuild->gId).second) << Me().myGuild->gId;
    Answer(New<UL_villagecp_guild_dismiss>());
    // The client's copy is cleared by hand, so that the next guild is founded from a state without
    // one.
    Me().myGuild = nullptr;
  }
}
