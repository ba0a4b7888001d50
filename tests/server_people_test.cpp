// What neighbours do by themselves, as the server keeps it.
#include <deque>
#include <fstream>
#include <set>
#include <sstream>

#include "core/random.h"
#include "data/player/activity.h"
#include "data/player/gps_manager.h"
#include "data/player/mentorship.h"
#include "data/seeds/rewards.h"
#include "data/seeds/social.h"
#include "guild/hall/rows.h"
#include "kit/calls.h"
#include "net/account_records.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "places.h"
#include "platform/files.h"
#include "server/competition/competition.h"
#include "server/events.h"
#include "server/marriage/marriage.h"
#include "server/pets/pets.h"

using namespace game;
using server::BonDocument;

class ServerPeopleTest : public kit::ServerCallTest {
 protected:
  void Become(int level) {
    ChangePlayer([&](BonDocument player) { player.Set("level", level); });
    Reload();
  }
  BonDocument Heartbeat() { return Answer(New<UL_villagecp_pm_newpm>(-1, 0)); }
  void ChangeNeighbour(int uId, const std::function<void(BonDocument)>& change) {
    server.WithWorld([&](server::World& world) { change(world.Player(uId)); });
  }
  int LevelOf(int uId) {
    int level = 0;
    ChangeNeighbour(uId, [&](BonDocument player) { level = player.GetInt("level"); });
    return level;
  }
  Ref<TD_MentorShip> Ship() {
    for (auto [id, ship] : Me().myMentorShip) return ship;
    return nullptr;
  }
};

// --- masters and disciples ---

TEST_F(ServerPeopleTest, ADiscipleGrowsWithDaysAndLessonsAndGraduates) {
  constexpr int kDisciple = 505;
  Become(40);
  Answer(New<UL_villagecp_mentor_applyAsM>(kDisciple, 1));
  ASSERT_TRUE(Ship());
  int id = Ship()->id, level = LevelOf(kDisciple);
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chuangong>(id)).GetInt("code"), 1) << "the sign of a lesson";
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chuangong>(id)).GetInt("code"), 0) << "one a day";
  Answer(New<UL_villagecp_mentor_getMyMentorShip>());
  EXPECT_EQ(LevelOf(kDisciple), level + 1);
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_EQ(LevelOf(kDisciple), level + 2);
  EXPECT_GT(Answer(New<UL_villagecp_mentor_getMM>(id))["user"]["deltaMM"].AsInt(), 0);
  EXPECT_EQ(Me().mentorMorality, AtServer("mentorMorality"));

  server.WithWorld([](server::World& world) { server::GrowUp(world, world.Player(kDisciple), 58); });
  Answer(New<UL_villagecp_mentor_getMM>(id));
  server::TurnClock later(2 * kDay);
  int gifts = Me().myReward.Count(), morality = AtServer("mentorMorality");
  Reload();
  EXPECT_EQ(Ship()->status, 2);
  EXPECT_EQ(AtServer("mentorMorality") - morality, 59 + 60) << "for the levels since the last time";
  EXPECT_EQ(Me().myReward.Count(), gifts + 1) << "the master's share";
  EXPECT_GT(Heartbeat().GetInt("newChat"), 0) << "and a letter";
  BonValue waiting = Answer(New<UL_villagecp_pm_usernewpm>())["usernewpm"];
  EXPECT_EQ(waiting[0]["uId"].AsString(), "0") << "the system's, which the client fetches then";
}

TEST_F(ServerPeopleTest, WhoPartsFromADiscipleGetsTheVirtueThatWaits) {
  Become(40);
  Answer(New<UL_villagecp_mentor_applyAsM>(505, 1));
  int level = LevelOf(505);
  server::TurnClock tomorrow(kDay);
  Reload();
  BonDocument reply = Answer(New<UL_villagecp_mentor_disengage>(Ship()->id));
  EXPECT_EQ(reply["user"]["deltaMM"].AsInt(), level + 1);
  EXPECT_EQ(AtServer("mentorMorality"), level + 1);
}

TEST_F(ServerPeopleTest, WhoHasLearnedStaysGrownAndSomebodyNewMovesIn) {
  constexpr int kGrown = 60, kFirst = 601, kFree = 507, kPartner = 505, kFellow = 506;
  const std::string file = platform::CacheFolder() + "/newcomers.json";
  Become(kGrown);
  auto graduate = [&](server::World& world) {
    for (int uId : world.Players())
      if (uId != Me().uId && world.Player(uId).GetInt("level") < kGrown)
        server::GrowUp(world, world.Player(uId), kGrown);
  };
  auto findDisciple = [&] {
    int known = Me().myMentorShip.Count();
    for (int i = 0; i < 40 && Me().myMentorShip.Count() == known; ++i)
      Answer(New<UL_villagecp_mentor_zhaotuFast>());
    int latest = 0;
    for (auto [id, ship] : Me().myMentorShip) latest = ship->uIdA;
    return latest;
  };
  server.WithWorld(graduate);
  EXPECT_EQ(findDisciple(), kFirst);
  EXPECT_EQ(Me().mentorUsers.Get(kFirst)->uName, "小鹿");
  EXPECT_EQ(LevelOf(kFirst), 5);
  EXPECT_EQ(LevelOf(kFree), kGrown);
  server.WithWorld([&](server::World& world) { ASSERT_TRUE(world.SaveTo(file)); });
  {
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(again.Player(kFirst).GetInt("level"), 5);
    EXPECT_TRUE(server::IsNeighbour(again.Player(kFirst)));
    EXPECT_TRUE(again.Player(kFirst + 1).IsNone()) << "not here yet";
  }

  // Once all are here, one of them begins anew, but nobody on whom a player counts.
  FoundGuild();
  WithPlayer([&](server::Call& call) {
    while (call.world.MoveIn() > 0) continue;
    graduate(call.world);
    server::Unite(call.world, Me().uId, kPartner, 1);
    server::AddMember(server::GuildOf(call.world, Me().uId), kFellow, server::kMember);
    for (int uId : call.world.Players())
      if (uId > kFree && uId != Me().uId) server::Befriend(call.me, call.world.Player(uId));
    server::RemoveMember(call.world, server::GuildOf(call.world, Me().uId), kFree);
    server::ChangeCups(call.world, call.world.Player(kFree), 2000);
  });
  EXPECT_EQ(findDisciple(), kFree);
  EXPECT_EQ(LevelOf(kFree), 7) << "as young as once";
  server.WithWorld([](server::World& world) {
    EXPECT_LT(server::CupsOf(world, world.Player(kFree)), 100) << "on the ladder";
  });
  for (int uId : {kPartner, kFellow, kFirst + 1}) EXPECT_EQ(LevelOf(uId), kGrown);
}

// Also where all who were young have learned what a master had to teach.
TEST_F(ServerPeopleTest, WhoFoundsAnAccountFindsOthersWhoBegin) {
  constexpr int kBeginners = 5, kBeginner = 10, kGrown = 60;
  Become(kGrown);
  server.WithWorld([&](server::World& world) {
    auto count = [&] {
      return std::ranges::count_if(world.Players(), [&](int uId) {
        BonDocument player = world.Player(uId);
        return server::IsNeighbour(player) && player.GetInt("level") <= kBeginner;
      });
    };
    for (bool areAllHere : {false, true}) {
      SCOPED_TRACE(areAllHere);
      while (areAllHere && world.MoveIn() > 0) continue;
      for (int uId : world.Players())
        if (uId != Me().uId) server::GrowUp(world, world.Player(uId), kGrown);
      EXPECT_EQ(count(), 0);
      world.NewPlayer(1);
      EXPECT_EQ(count(), kBeginners);
      size_t players = world.Players().size();
      world.NewPlayer(1);
      EXPECT_EQ(world.Players().size(), players + 1) << "nobody else is missing";
    }
  });
}

TEST_F(ServerPeopleTest, NewcomersAreWhoTheyShouldBe) {
  server.WithWorld([](server::World& world) {
    std::set<std::string> names;
    BonValue levels = world.Tables()["Mentor"]["ALv"];
    for (const char* table : {"neighbours", "newcomers"}) {
      for (const BonValue& row : world.People()[table].AsBonArray()) {
        std::string name = row["uName"].AsString().str();
        EXPECT_TRUE(names.insert(name).second) << name;
        EXPECT_EQ(row["uAvatar"].AsInt() / 100, row["sex"].AsInt() == 1 ? 2 : 1) << name << "'s head";
        if (table == std::string_view("neighbours")) continue;
        EXPECT_TRUE(row["level"].AsInt() >= levels[0].AsInt() && row["level"].AsInt() <= levels[1].AsInt());
        EXPECT_LT(row["uId"].AsInt(), 1001) << "from there on they are players";
      }
    }
  });
}

TEST_F(ServerPeopleTest, AGraduateGetsTheDiamondsOnce) {
  Become(10);
  Answer(New<UL_villagecp_mentor_baishi>(531, 1));
  ASSERT_TRUE(Ship());
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_applyAsM>(501, 1)).GetInt("code"), 1) << "has a master still";
  Become(60);
  int diamonds = Me().FBMoney;
  BonDocument reply = Answer(New<UL_villagecp_mentor_chushi>(Ship()->id));
  EXPECT_EQ(Me().FBMoney, diamonds) << "the screen adds them";
  EXPECT_EQ(AtServer("FBMoney"), diamonds + reply["reward"]["Diamond"].AsInt());
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chushi>(Ship()->id)).GetInt("code"), 1);
}

TEST_F(ServerPeopleTest, NeighboursApplyAsDisciplesAndAsMasters) {
  for (int level : {10, 20}) {
    Become(level);
    ChangePlayer([](BonDocument player) { server::Social(player).Set("mentorsCame", 1); });
    Heartbeat();
    BonDocument letter;
    for (const auto& each : Answer(New<UL_villagecp_pm_newpm>(0, 0))["newpm"].AsBonArray()) {
      int kind = each["showType"].AsInt();
      if (kind == 2 || kind == 3) letter = each.AsBonDocument();
    }
    bool asMaster = level == 20;
    ASSERT_EQ(letter.GetInt("showType"), asMaster ? 2 : 3);
    int uId = letter["param"][asMaster ? "uIdA" : "uIdM"].AsInt();
    Ref<Base_Upload> accept;
    if (asMaster)
      accept = New<UL_villagecp_mentor_agreeAsM>(uId, 1);
    else
      accept = New<UL_villagecp_mentor_agreeAsA>(uId, 1);
    EXPECT_EQ(Answer(accept).GetInt("code"), 0);
    EXPECT_EQ(Answer(New<UL_villagecp_mentor_agreeAsM>(502, 1)).GetInt("code"), 1) << "who never asked";
    Answer(New<UL_villagecp_mentor_disengage>(Ship()->id));
    Me().myMentorShip = {};
  }
}

// --- a couple's pets ---

// Who comes once a day, and has a neighbour for a partner.
TEST_F(ServerPeopleTest, TwoMealsADayFillACouplesPet) {
  constexpr int kDog = 20801;
  Become(30);
  server.WithWorld([&](server::World& world) {
    server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
  });
  for (int day = 0; day < 5; ++day) {
    SCOPED_TRACE(day);
    server::TurnClock next(day * kDay);
    Reload();
    EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
    server::TurnClock later(10 * kMinute);
    EXPECT_EQ(Answer(New<UL_user_couple_getMyPets>())["myCouplePets"][0]["full"].AsInt(), 100);
    EXPECT_EQ(Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code"), 0);
  }
}

// The partner needs no look to feed it, nor does the pet to leave its present.
TEST_F(ServerPeopleTest, WhoFeedsACouplesPetOnceADayMissesNothing) {
  constexpr int kDog = 20801, kBothMeals = 6;
  const struct {
    const char* when;
    double hour;
    std::vector<int> days;  // on which he comes and feeds it; the last time he only looks
    int again;              // and looks in once more after so many minutes
    int presents;
  } kCases[] = {{"in the evening", 20, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"before nine", 8, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"just before midnight", 23.98, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"the game stays open at midnight", 23.98, {0, 1, 2, 3, 4, 5, 6, 7}, 10, 7},
                {"twice each evening", 20, {0, 1, 2, 3, 4, 5, 6, 7}, 10, 7},
                {"a day is missed", 20, {0, 1, 3, 4}, 0, 2},
                {"a week is missed", 20, {0, 7, 14}, 0, 1},
                {"a week is missed after a second look", 20, {0, 7, 14}, 10, 1}};
  Become(30);
  int midnight = 0;
  server.WithWorld([&](server::World& world) { midnight = world.StartOfToday() + kDay; });
  for (const auto& each : kCases) {
    SCOPED_TRACE(each.when);
    int presents = 0, intimacy = 0;
    auto look = [&] { presents += Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code") == 0; };
    for (int day : each.days) {
      server::TurnClock then(midnight + day * kDay + int(each.hour * kHour) - server::Now());
      Reload();
      if (day == 0) {
        server.WithWorld([&](server::World& world) {
          server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
        });
      }
      look();
      if (day == each.days.back()) break;
      EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
      if (each.again == 0) continue;
      server::TurnClock soon(each.again * kMinute);
      Answer(New<UL_manor_index_refreshByDay>());
      look();
    }
    server.WithWorld([&](server::World& world) {
      BonDocument couple = server::CoupleOf(world, Me().uId);
      intimacy = couple.GetInt("exp");
      for (int level = 1; level < couple.GetInt("lv"); ++level) intimacy += 10 * level;
      server::Separate(world, couple);
    });
    EXPECT_EQ(intimacy, kBothMeals * int(each.days.size() - 1));
    EXPECT_EQ(presents, each.presents);
  }
}

// By then it has had a bite again.
TEST_F(ServerPeopleTest, APetThatWasFullBeforeNineLeavesItsPresentThen) {
  constexpr int kDog = 20801;
  Become(30);
  int nine = 0;
  server.WithWorld([&](server::World& world) { nine = world.StartOfToday() + kDay + 9 * kHour; });
  server::TurnClock early(nine - kHour - server::Now());
  Reload();
  server.WithWorld([&](server::World& world) {
    BonDocument pet = server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
    pet.Set("rTime", nine);
  });
  auto takePresent = [&] { return Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code"); };
  EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
  server::TurnClock soon(10 * kMinute);  // the partner has fed it, too
  EXPECT_EQ(Answer(New<UL_user_couple_getMyPets>())["myCouplePets"][0]["full"].AsInt(), 100);
  EXPECT_EQ(takePresent(), 1) << "not yet";
  server::TurnClock later(3 * kHour);
  EXPECT_EQ(takePresent(), 0);
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_EQ(takePresent(), 1);
}

// --- guilds ---

TEST_F(ServerPeopleTest, APlaceInTheFosterHouseIsFreeOnceItsPetIsGone) {
  Become(30);
  FoundGuild(3);
  std::vector<int> pets;
  WithPlayer([&](server::Call& call) {
    for (int pId : {10202, 10303}) pets.push_back(server::GainPet(call, pId).GetInt("mypId"));
  });
  auto foster = [&](int pet) {
    return Answer(New<UL_villagecp_guild_actPetSetPet>(pet, 1, 4, 1)).GetInt("code");
  };
  EXPECT_EQ(foster(pets[0]), 0);
  EXPECT_EQ(foster(pets[1]), 1) << "taken";
  EXPECT_EQ(Answer(New<UL_villagecp_petfragment_decompose>(pets[0])).GetInt("code"), 0);
  EXPECT_EQ(foster(pets[1]), 0);
}

TEST_F(ServerPeopleTest, TheRiftThanksOnceADayInWhicheverGuild) {
  Become(30);
  auto helpIn = [&](int gId) {
    JoinGuild(gId);
    Answer(New<UL_villagecp_guild_act7getInfo>());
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

TEST_F(ServerPeopleTest, OneGuildADayFeedsTheHungry) {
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
  ChangeGuild([](BonDocument guild) { guild.Set("dinner", BonDocument{{"eTime", server::Now()}}); });
  EXPECT_EQ(Answer(New<UL_villagecp_guild_actDinnerCreate>()).GetInt("code"), 0);
  EXPECT_TRUE(eatIn(2)) << "the host himself";
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_TRUE(eatIn(1));
}

TEST_F(ServerPeopleTest, AMembersDayGoesOnInTheNextGuild) {
  Become(30);
  ChangePlayer([](BonDocument player) { player.Set("money", 9'000'000); });
  auto build = [&] { return Answer(New<UL_villagecp_guild_build>(false, "main")).GetInt("code"); };
  auto goods = [&] {
    return Answer(New<UL_villagecp_guild_actShopGetInfo>())["myGuildShop"]["items"].AsString();
  };
  JoinGuild(1);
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

TEST_F(ServerPeopleTest, WhoWasTurnedAwayAsksThisGuildNoMoreForAWeek) {
  constexpr int kOften = 40;
  Become(30);
  FoundGuild();
  auto applicants = [&] {  // all who want to come meanwhile
    std::set<int> found;
    WithPlayer([&](server::Call& call) {
      for (int times = 0; times < kOften; ++times) server::OwnGuild(call).Set("nextApply", 0);
      for (const auto& each : server::OwnGuild(call)["applys"].AsBonDocument())
        found.insert(ParseInt(each.name.view()).value_or(0));
    });
    return found;
  };
  std::set<int> before = applicants();
  ASSERT_GT(before.size(), 3u);
  int refused = *before.begin(), member = 0;
  for (auto [uId, each] : Me().myGuild->mems) member = uId == Me().uId ? member : uId;
  Answer(New<UL_villagecp_guild_refuseJoin>(refused));
  Answer(New<UL_villagecp_guild_rmMem>(member));
  std::set<int> others = before;
  others.erase(refused);
  EXPECT_EQ(applicants(), others);
  {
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

TEST_F(ServerPeopleTest, GuildsWithoutPlayersGrowWithTheDate) {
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
    server::TurnClock wrong(2000 * kDay);
    EXPECT_EQ(halls(), (Levels{{kSmall, 10}, {kGreat, 10}}));
  }
  server::TurnClock later(121 * kDay);
  EXPECT_EQ(halls(), (Levels{{kSmall, kHall + 2}, {kGreat, 9}})) << "a wrong clock leaves nothing behind";
}

TEST_F(ServerPeopleTest, NoGuildGrowsMoreSlowlyWithAPlayer) {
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
  auto liveUntil = [&](int end, int step, const char* builds) {
    for (; day < end; day += step) {
      clock.emplace_back(start + day * kDay - server::Now());
      Reload();
      auto before = levels();
      for (int times = 0; builds && times < server::kGoldBuilds; ++times)
        Answer(New<UL_villagecp_guild_build>(false, builds));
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
  EXPECT_GT(levels()["pet"], levels()["shop"]);
  Answer(New<UL_villagecp_guild_quit>());
  liveUntil(230, 10, nullptr);
  JoinGuild(kSmall);
  liveUntil(420, 95, nullptr);  // hardly ever
}

// The buildings of a player's guild once rose by his help alone.
TEST_F(ServerPeopleTest, AGuildThatFellBehindMakesUpForIt) {
  constexpr int kLow = 2;
  Become(30);
  JoinGuild(1);
  server::TurnClock later(121 * kDay);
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

TEST_F(ServerPeopleTest, NeighboursGiveOnDaysOfTheirOwn) {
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
      int today = GuildMemListItemUI::ContributionToday(*member);
      EXPECT_EQ(member->exp - last[uId], today) << uId << " on day " << day;
      last[uId] = member->exp;
      daysGiven[uId] += today > 0;
    }
    EXPECT_EQ(Me().myGuild->builds.Get("main")->exp, hall + 3 * kEach * day)
        << "the hall gets the same each day";
  }
  std::set<int> given;
  for (auto [uId, exp] : last) {
    if (uId == Me().uId) continue;
    given.insert(exp - first[uId]);
    EXPECT_GE(daysGiven[uId], kDays / 3) << uId;
  }
  EXPECT_EQ(given.size(), 3u) << "not all the same";
}

TEST_F(ServerPeopleTest, ANewGuildHearsNothingOfAnOldOne) {
  Become(30);
  std::set<int> numbers;
  for (int times = 0; times < 3; ++times) {
    FoundGuild();
    EXPECT_TRUE(numbers.insert(Me().myGuild->gId).second) << Me().myGuild->gId;
    Answer(New<UL_villagecp_guild_dismiss>());
    Me().myGuild = nullptr;
  }
}

// --- friends ---

TEST_F(ServerPeopleTest, WhoInvitesAgainWaitsNoLonger) {
  constexpr int kSent = 30;
  SignIn();
  auto invite = [&] { return Answer(New<UL_user_friend_inviteFriend>("520"), GWHttp::Instance()); };
  EXPECT_EQ(invite().GetInt("code"), kSent);
  server::TurnClock soon(10);
  EXPECT_EQ(invite().GetInt("code"), kSent);
  server::TurnClock later(10);
  Heartbeat();
  auto isFriend = [&](int uId) {
    bool is = false;
    ChangePlayer([&](BonDocument player) { is = server::Has(player, "friends", uId); });
    return is;
  };
  EXPECT_TRUE(isFriend(520));
  {
    server::TurnClock wrong(5 * kHour);
    Answer(New<UL_user_friend_inviteFriend>("516"), GWHttp::Instance());
  }
  Answer(New<UL_user_friend_inviteFriend>("516"), GWHttp::Instance());
  server::TurnClock soonAfter(20);
  Heartbeat();
  EXPECT_TRUE(isFriend(516)) << "a clock stood ahead";
}

// --- the statue ---

TEST_F(ServerPeopleTest, MembersLookUpTheStatueAndAreVisitedInReturn) {
  JoinGuild(1);
  Answer(New<UL_villagecp_worship2_getmyworship>());
  Heartbeat();
  ASSERT_FALSE(Me().myWorship->vuIdFrom.IsEmpty());
  int points = Me().myWorship->wLevelExp, guest = std::atoi(Me().myWorship->vuIdFrom.c_str());
  EXPECT_GE(points, 2);
  Heartbeat();
  EXPECT_EQ(Me().myWorship->wLevelExp, points) << "nobody comes twice a day";
  BonDocument reply = Answer(New<UL_villagecp_worship2_friendWorship>(guest, 1));
  EXPECT_EQ(reply["myWorship"]["vuId"].AsInt(), guest);
  EXPECT_EQ(Answer(New<UL_villagecp_worship2_friendWorship>(guest, 1)).GetInt("code"), 1);
  BonDocument refused = Answer(New<UL_villagecp_worship2_worship>(9));
  EXPECT_LT(refused.GetInt("code"), 0) << "0 and up would be success";
  EXPECT_TRUE(refused.GetString("message", "").IsEmpty()) << "a text would end the session";
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_TRUE(Me().myWorship->vuId.IsEmpty());
}

// --- the map ---

TEST_F(ServerPeopleTest, NeighboursStandInsideTheVisibleMap) {
  SignIn();
  auto area = New<RE_MapArean>();
  area->a = "3124000.5,12146000", area->b = "3124000.5,12149000";
  area->c = "3122000,12146000", area->d = "3122000,12149000";
  BonArray near = Answer(New<UL_user_friend_nearest>(area), GWHttp::Instance())["nearestUser"].AsBonArray();
  ASSERT_GT(near.Count(), 5);
  for (const auto& player : near) {
    EXPECT_TRUE(player["lat"].AsInt() > 3122000 && player["lat"].AsInt() < 3124000) << player["lat"].AsInt();
    EXPECT_TRUE(player["lng"].AsInt() > 12146000 && player["lng"].AsInt() < 12149000)
        << player["lng"].AsInt();
  }
}

TEST_F(ServerPeopleTest, TheNearestComeFirst) {
  constexpr int kLat = 3123000, kLng = 12147500;
  SignIn();
  std::vector<float> metres;
  BonDocument reply = Answer(New<UL_user_friend_nearestNoMap>(Concat(kLat, ",", kLng)), GWHttp::Instance());
  for (const BonValue& player : reply["nearestUser"].AsBonArray())
    metres.push_back(GPSManager::GetDistance(player["lat"].AsInt(), player["lng"].AsInt(), kLat, kLng));
  EXPECT_GT(metres.size(), 5u);
  EXPECT_TRUE(std::ranges::is_sorted(metres));
}

// One record is kept of each player, and every reply about him changes it.
TEST_F(ServerPeopleTest, NobodyMovesByBeingLookedAt) {
  SignIn();
  int other = NewAccount(Me().level);
  ChangeNeighbour(other, [](BonDocument player) {
    player.Set("lat", 3123000);
    player.Set("lng", 12147500);
  });
  BonArray near =
      Answer(New<UL_user_friend_nearestNoMap>("0,0"), GWHttp::Instance())["nearestUser"].AsBonArray();
  bool isThere = false;
  for (const BonValue& shown : near) {
    int uId = shown["uId"].AsInt();
    isThere = isThere || uId == other;
    BonValue again = Answer(New<UL_user_friend_baseInfo>(Concat(uId)), GWHttp::Instance())["friends"][0];
    for (const char* part : {"lat", "lng"})
      EXPECT_TRUE(again[part].IsNone() || again[part].AsInt() == shown[part].AsInt()) << uId;
  }
  EXPECT_TRUE(isThere);
}

// The map tells where the player is, and nothing else.
TEST_F(ServerPeopleTest, APlaceChangesNeitherNameNorSex) {
  ChangePlayer([](BonDocument player) {
    for (auto [field, value] : {std::pair("uName", "小明"), {"nation", "CN"}}) player.Set(field, value);
    player.Set("sex", 2);
  });
  auto place =
      New<UL_user_base_updateBaseInfo>(nullptr, SD_SexEnum::未设置, nullptr, "12150000", "3120000", 0);
  Answer(place, GWHttp::Instance());
  Me().uName = nullptr, Me().sex = SD_SexEnum::未设置;
  Reload();
  EXPECT_EQ(Me().uName, "小明");
  EXPECT_EQ(Me().sex, SD_SexEnum::男);
  EXPECT_EQ(Me().nation, "CN");
  EXPECT_EQ(Me().lat, 3120000);
}

TEST_F(ServerPeopleTest, WhoForgotTheSecurityCodeHasHisPhoneNumber) {
  SignIn();
  const struct {
    const char *old, *code, *phone;
    bool isTaken;
  } tries[] = {{"", "a1b7c9", "13800000001", true},         // the first one
               {"", "k5m2x8", "13800000002", false},        // somebody else's phone
               {"", "k5m2x8", "", false},                   // nobody's
               {"wrong1", "k5m2x8", "13800000001", false},  // who guesses hasn't forgotten
               {"", "k5m2x8", "13800000001", true},
               {"k5m2x8", "a1b7c9", "13800000003", true},  // a new phone, too
               {"k5m2x8", "a1b7c9", "13800000003", true},  // its answer was lost
               {"", "k5m2x8", "13800000001", false}};
  auto change = [&](const char* old, const char* code, const char* phone) {
    auto asked = New<UL_user_base_setSCode>(old, code, phone, nullptr);
    return Answer(asked, GWHttp::Instance()).GetInt("code") == 0;
  };
  for (auto& each : tries)
    EXPECT_EQ(change(each.old, each.code, each.phone), each.isTaken) << each.old << " " << each.phone;
  ChangePlayer([](BonDocument player) {
    std::string kept = player.ToJsonString();
    for (const char* secret : {"a1b7c9", "13800000003"}) EXPECT_EQ(kept.find(secret), kept.npos) << secret;
    server::Private(player).Remove("phone");  // as in older worlds
  });
  EXPECT_TRUE(change("", "p3q9z5", "13800000004"));
  EXPECT_FALSE(change("", "k5m2x8", "13800000005")) << "only once";
  auto enter = New<UL_user_base_vaildateSCode>("p3q9z5", nullptr, 1, Me().uId, "");
  EXPECT_EQ(Answer(enter, GWHttp::Instance()).GetInt("code"), 0);
}

TEST_F(ServerPeopleTest, NeighboursRoseAtTimesOfTheirOwn) {
  SignIn();
  std::set<int> times;
  BonArray ranking = Answer(New<UL_villagecp_actRushLv_showRanking>())["myActRushLv"]["ranking"].AsBonArray();
  for (const BonValue& player : ranking) times.insert(player["lvTime"].AsInt() % kDay);
  EXPECT_EQ(int(times.size()), ranking.Count());
}

// --- growing ---

TEST_F(ServerPeopleTest, NeighboursRiseWithTheDate) {
  constexpr int kBeginner = 501, kDisciple = 505, kBest = 532;
  const std::string file = platform::CacheFolder() + "/neighbours.json";
  const struct {
    int days, beginner, disciple, best;
  } kCases[] = {{0, 1, 13, 60}, {30, 3, 13, 73}, {90, 3, 15, 94}, {365, 3, 15, 120}, {0, 1, 13, 60}};
  for (auto& wanted : kCases) {
    SCOPED_TRACE(wanted.days);
    server::TurnClock later(wanted.days * kDay);
    server::World world(SOURCE_DIR "/server", file);
    if (!std::filesystem::exists(file)) server::GrowUp(world, world.Player(kDisciple), 13);
    EXPECT_EQ(world.Player(kBeginner).GetInt("level"), wanted.beginner);
    EXPECT_EQ(world.Player(kDisciple).GetInt("level"), wanted.disciple) << "what he has learned stays";
    BonDocument best = world.Player(kBest);
    EXPECT_EQ(best.GetInt("level"), wanted.best);
    EXPECT_EQ(best["mypets"]["1"]["pLevel"].AsInt(), std::min(wanted.best, 100));
    EXPECT_EQ(best.GetInt("wLv"), std::min(1 + wanted.best / 8, 10)) << "his statue";
    EXPECT_LE(server::LevelSince(world, best), server::Now());
    ASSERT_TRUE(world.Save());
  }
}

TEST_F(ServerPeopleTest, WhoHasGraduatedGoesOnAtAPaceOfHisOwn) {
  constexpr int kGraduate = 505, kOther = 506;
  ChangeNeighbour(kGraduate, [](BonDocument player) {  // as an earlier version left him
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
    EXPECT_GT(since, server::Now() - 30 * kDay);
    EXPECT_LE(since, server::Now());
  });
  server::TurnClock muchLater(3000 * kDay);
  EXPECT_EQ(LevelOf(kGraduate), 120);
}

TEST_F(ServerPeopleTest, WhoIsOfTheHighestLevelGoesOnWithHisResearch) {
  constexpr int kBest = 532;
  SignIn();
  auto power = [&](int days) {
    server::TurnClock later(days * kDay);
    int sum = 0;
    server.WithWorld([&](server::World& world) {
      BonDocument best = world.Player(kBest);
      sum = server::DefendersOf(world, best).Power();
      EXPECT_LE(best["myTech"]["701"]["techLevel"].AsInt(), best.GetInt("level"));
      EXPECT_EQ(best.GetInt("level"), 120);
    });
    return sum;
  };
  int first = power(200), half = power(500), all = power(1000);
  EXPECT_GT(half, first);
  EXPECT_GT(all, half);
  EXPECT_EQ(power(2000), all) << "he has done all";
}

TEST_F(ServerPeopleTest, NearlyEverybodyHasATeamOfHisOwn) {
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
  EXPECT_GT(count, 15);
  EXPECT_GE(int(teams.size()), count * 4 / 5);
}

TEST_F(ServerPeopleTest, WhatVisitsHaveBroughtAStatueStaysWhileItsOwnerRises) {
  constexpr int kOwner = 525;
  const std::string file = platform::CacheFolder() + "/statues.json";
  SignIn();
  auto levels = [&](server::World& world) {
    BonDocument owner = world.Player(kOwner);
    EXPECT_EQ(owner["myWorship"]["wLevel"].AsInt(), owner.GetInt("wLv"));
    return owner.GetInt("wLv") - (1 + owner.GetInt("level") / 8);
  };
  ChangeNeighbour(kOwner, [](BonDocument owner) {
    BonDocument statue = owner["myWorship"].AsBonDocument();
    statue.Set("wLevelExp", 1800 - 1);  // the next visit raises it
  });
  Answer(New<UL_villagecp_worship2_friendWorship>(kOwner, 1));
  server.WithWorld([&](server::World& world) {
    EXPECT_EQ(levels(world), 1);
    ASSERT_TRUE(world.SaveTo(file));
  });
  for (int days : {0, 30}) {
    server::TurnClock later(days * kDay);
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(levels(again), 1) << days;
  }
}

// A version that knew nothing of lessons has written down what its own reckoning gave.
TEST_F(ServerPeopleTest, WhoGoesBackToAnEarlierVersionForADayFindsHisDisciplesGrown) {
  constexpr int kDisciple = 505, kGrown = 60, kChild = 5, kRisen = 62;
  const std::string file = platform::CacheFolder() + "/earlier.json";
  {
    server::World world(SOURCE_DIR "/server", file);
    server::GrowUp(world, world.Player(kDisciple), kGrown);
    ASSERT_TRUE(world.Save());
  }
  for (auto [written, level] : {std::pair(kChild, kGrown), {kRisen, kRisen}}) {
    std::stringstream saved;
    saved << std::ifstream(file).rdbuf();
    BonDocument world = BonDocument::FromJsonString(saved.str());
    world["players"][Concat(kDisciple)].AsBonDocument().Set("level", written);
    std::ofstream(file) << world.ToJsonString();
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(again.Player(kDisciple).GetInt("level"), level);
  }
}

// In the events that last a week, while neighbours rise by themselves and by lessons.
TEST_F(ServerPeopleTest, NobodyHasFewerStagesThanTheDayBefore) {
  constexpr int kDays = 40, kLessons = 2;
  Become(30);
  std::deque<server::TurnClock> days;
  std::map<std::string, int> stages;
  for (int week = 0; days.size() < kDays;) {
    days.emplace_back(kDay);
    Reload();
    WithPlayer([&](server::Call& call) {
      if (std::exchange(week, call.world.Week()) != call.world.Week()) stages.clear();
      for (int uId : {504, 505, 506, 507, 508, 509}) {
        BonDocument disciple = call.world.Player(uId);
        server::GrowUp(call.world, disciple, disciple.GetInt("level") + kLessons);
      }
      for (const char* event : {"catchCat", "actMine"}) {
        for (const BonValue& row : server::Ranking(call, event, {})) {
          int& stage = stages[Concat(event, " ", row["uId"].AsInt())];
          EXPECT_GE(row["maxStage"].AsInt(), stage) << event << " " << row["uId"].AsInt();
          stage = row["maxStage"].AsInt();
        }
      }
    });
  }
}

TEST_F(ServerPeopleTest, WhatStandsOnAnIslandStaysWhereItIsWhileItsOwnerRises) {
  constexpr int kYoung = 504;
  std::map<std::string, int> before;  // houses and fields, by their places; nests come and go with the pets
  for (int days = 0; days <= 60; days += 10) {
    SCOPED_TRACE(days);
    server::TurnClock later(days * kDay);
    std::map<std::string, int> places;
    ChangeNeighbour(kYoung, [&](BonDocument player) {
      for (const auto& each : player["mybuildings"].AsBonDocument()) {
        int building = each.value["bId"].AsInt();
        if (building > 3000 && building < 5000) places[each.value["coordinate"].AsString().str()] = building;
      }
      for (const auto& pet : player["mypets"].AsBonDocument())
        EXPECT_GT(pet.value["mybId"].AsInt(), 0) << "has a home";
    });
    EXPECT_GE(places.size(), before.size());
    for (auto& [place, building] : before) EXPECT_EQ(places[place], building) << place;
    before = places;
  }
}

// --- letters ---

// Neighbours answer after some seconds; the player finds it when he comes back.
TEST_F(ServerPeopleTest, LettersSayWhenItHappened) {
  Become(30);
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 1000); });
  Answer(New<UL_user_friend_inviteFriend>("520"), GWHttp::Instance());
  Answer(New<UL_villagecp_guild_join>(1));
  WithPlayer([](server::Call& call) {
    server::Propose(call, call.me, server::PlayerBy(call.world, 521), "", 1);  // no friend, and no gold
    server::Expect(call.me, "message", 521);
  });
  int asked = server::Now();
  server::TurnClock later(9 * kHour);
  Reload();
  std::vector<std::string> letters;
  ChangePlayer([&](BonDocument player) {
    auto check = [&](const BonValue& text, const BonValue& time) {
      letters.push_back(text.AsString().str());
      EXPECT_NEAR(time.AsInt(), asked + 15, 5) << letters.back();
    };
    for (const BonValue& letter : server::Social(player)["letters"].AsBonArray()) {
      bool tells = letter["showType"].AsInt() == 1;  // others ask something, now
      if (tells) check(letter["message"], letter["dateline"]);
    }
    BonArray board = server::Social(player)["card"]["msgs"].AsBonArray();
    check(board.At(board.Count() - 1)["msg"], board.At(board.Count() - 1)["time"]);
  });
  EXPECT_EQ(letters.size(), 4u) << ::testing::PrintToString(letters);
}

TEST_F(ServerPeopleTest, WhatAPlayerWritesReachesTheOtherOne) {
  SignIn();
  int other = 0;
  server.WithWorld([&](server::World& world) { other = world.NewPlayer(1).GetInt("uId"); });
  EXPECT_EQ(Answer(New<UL_villagecp_pm_send>(1, other, "5L2g5aW9")).GetInt("code"), 0);
  server.WithWorld([&](server::World& world) {
    BonValue letter = server::Social(world.Player(other))["mail"][0];
    EXPECT_EQ(letter["fromuId"].AsInt(), Me().uId);
    EXPECT_EQ(letter["message"].AsString(), "5L2g5aW9");
  });
}
