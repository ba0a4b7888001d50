// Days and events, as the server plans them and as the client hears of them.
#include <cstdlib>

#include "core/reflect/bon_util.h"
#include "data/player/activity.h"
#include "data/player/role.h"
#include "data/seeds/player_level.h"
#include "data/seeds/rewards.h"
#include "data/seeds/server_config.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "platform/device.h"
#include "village/village_ui.h"

namespace game {
namespace {

using server::BonDocument;

// Takes a signed-in player through turned clocks, changed zones and altered records, and compares
// what the server keeps with what the client knows. Shifts come from server::TurnClock objects:
// each lasts as long as its object lives and adds to those still alive, so scopes and the order of
// declarations matter. ChangePlayer writes straight to the server's record and AtServer reads from
// there, while Me() is the client's copy.
class ServerDaysTest : public kit::ServerCallTest {
 protected:
  // As a device in that zone does.
  BonDocument LogIn(int zone) {
    auto login = New<UL_manor_index>();
    login->islogin = 1;
    login->timezone = zone;
    return Answer(login);
  }
};

TEST_F(ServerDaysTest, CountsEndWithTheDayWhetherThePlayerStaysOrComesBack) {
  for (bool stays : {true, false}) {
    SignIn();
    ChangePlayer([](BonDocument player) { player.Set("usedCGTimes", 3); });
    // The first shift ends with its round, so the second counts from the unshifted clock again;
    // four days take it past the day that the first round reached.
    server::TurnClock later((stays ? 2 : 4) * kDay);
    Answer(New<UL_villagecp_user_manaFree>());
    EXPECT_EQ(AtServer("usedCGTimes"), 3) << "no other request begins a day";
    // The cast drops the answer, since both branches of the conditional must be void. Who stays
    // sends only the day's refresh, who comes back loads the game anew.
    stays ? void(Answer(New<UL_manor_index_refreshByDay>())) : Reload();
    EXPECT_EQ(AtServer("usedCGTimes"), 0) << stays;
    EXPECT_EQ(Me().usedCGTimes, 0) << stays;
  }
}

// Takes pictures of the client's data before midnight, after the refresh that an open game sends,
// and after a full reload on the same day. The last two must agree in each record that the reload
// brings.
TEST_F(ServerDaysTest, WhoIsOnlineAtMidnightHearsAllThatALoginTells) {
  struct Used {
    const char *record, *field;
    BonValue value;
  };
  // Each value has to differ from what a new day sets, or the check for a change further down
  // fails.
  const Used used[] = {{"myRoleSkillGM", "hold", "9501_1"},
                       {"myRoleSkillGM", "status", 5},
                       {"myDungeon", "Activity", BonDocument{{"startTime", 1}, {"endTime", 2}}},
                       {"myWorship", "wTimes", 1},
                       {"myWorship", "vuId", "501,502"},
                       {"myTrade", "tradeInviteTimes", 9},
                       {"myTreasure", "enterTimes", 3},
                       {"mygacha", "freeTimes1", 0},
                       {"myGate", "times", 0},
                       {"myLadder", "times", 0},
                       {"myEscort", "robTimes", 3},
                       {"myGemMachine", "drawTimes", 2},
                       {"myPayMFirst", "L1", 1},
                       {"myMine", "resetMapTimes", 3},
                       {"myMeditation", "meditationTimes", 3},
                       {"myFurnace", "doorId", 401},
                       {"mywreward", "days", 7}};
  constexpr int kPartner = 520;
  auto known = [&] {
    Me().MyFriends_Ex().Get(kPartner)->lastLogin = 0;  // comes with the next heartbeat
    return BonUtil::ToBon(Me());
  };
  SignIn();
  ChangePlayer([&](BonDocument player) {
    for (const Used& each : used) player.EnsureBonDocument(each.record).Set(each.field, each.value);
    player["myPayMFirst"].AsBonDocument().Set("rTime", server::Now() - 40 * kDay);
    player["myGemMachine"].AsBonDocument().Set("createDateline", server::Now());
    BonDocument mission = player["myMission"].AsBonDocument();
    mission.Set("finished", Concat(mission.GetString("finished"), ",50014"));  // the merchant comes then
    server::Social(player).EnsureBonDocument("card").Set("sent", 7);
  });
  WithPlayer([](server::Call& call) {  // the partner feeds it, too, before the day ends
    constexpr int kPet = 20801;
    BonDocument couple = server::Unite(call.world, call.uId(), kPartner, 1);
    server::FeedCouplePet(couple, server::NewCouplePet(call.world, couple, kPet), call.uId());
  });
  Reload();
  BonDocument before = known();
  server::TurnClock tomorrow(kDay);
  Answer(New<UL_manor_index_refreshByDay>());
  Answer(New<UL_villagecp_user_manaFree>());
  BonDocument midnight = known();
  Reload();
  BonDocument login = known();
  for (const Used& each : used) {
    const BonValue count = midnight[each.record][each.field];
    // Without this the comparison with the login would prove little: a count that neither way
    // resets would be equal in both pictures.
    EXPECT_NE(count.ToJsonString(), before[each.record][each.field].ToJsonString())
        << each.record << "." << each.field;
  }
  EXPECT_EQ(midnight["myflower"]["times"].AsInt(), 0);
  for (const auto& record : login) {
    EXPECT_EQ(midnight[record.name].ToJsonString(), record.value.ToJsonString()) << record.name.str();
  }
  server::TurnClock later(100);
  // A second login on the same day, 100 seconds later, must leave the records as they are.
  LogIn(0);
  Answer(New<UL_villagecp_user_manaFree>());
  BonDocument again = known();
  for (const auto& record : login) {
    if (record.name == "lastLogin") continue;
    EXPECT_EQ(again[record.name].ToJsonString(), record.value.ToJsonString())
        << "what goes on doesn't begin anew with a login: " << record.name.str();
  }
}

TEST_F(ServerDaysTest, ADayIsThatOfThePlayersClock) {
  SignIn();
  for (int zone : {-10, 0, 8, 13}) {
    // Forgets the day planned for the previous zone, so that the login has to plan one for this
    // zone.
    ChangePlayer([](BonDocument player) { server::Private(player).Set(server::kPresentDay, 0); });
    LogIn(zone);
    Calendar clock{zone * kHour};
    // At noon in UTC, zone 13 shows 1:00 and its day began at 11:00 UTC; zone -10 shows 2:00 and
    // its day began at 10:00 UTC.
    ChangePlayer([&](BonDocument player) {
      EXPECT_EQ(server::Private(player).GetInt("today"), clock.StartOf(server::Now())) << zone;
    });
    // Stamina at noon and in the evening, which the client looks for in days of UTC.
    auto times = MainData::sd_allseeds2->manaSetting->receiveTime;
    ASSERT_EQ(times.Count(), 2);
    EXPECT_LT(times[0], times[1]);
    for (int time : times)
      EXPECT_TRUE(clock.StartOf(time) == time - 12 * kHour || clock.StartOf(time) == time - 18 * kHour)
          << zone;
  }
}

// Noon in the first zone; some hours later the player logs in from the second one.
TEST_F(ServerDaysTest, AJourneyNeitherRepeatsADayNorSkipsOne) {
  // A new day has come when 12 + hours + to - from reaches 24: to the east 12 + 5 + 8 = 25, to the
  // west 12 + 13 - 8 = 17, at the end of summer time 12 + 12 - 1 = 23.
  constexpr struct {
    const char* way;
    int from, to, hours;
    bool isNewDay;
  } kJourneys[] = {{"to the east", 0, 8, 5, true},
                   {"to the west", 8, 0, 13, false},
                   {"summer time begins", 1, 2, 24, true},
                   {"summer time ends", 2, 1, 12, false}};
  SignIn();
  for (const auto& journey : kJourneys) {
    ChangePlayer([](BonDocument player) {
      for (const char* day : {server::kPresentDay, "checkedIn"}) server::Private(player).Set(day, 0);
    });
    server::TurnClock noon(-journey.from * kHour);
    LogIn(journey.from);
    EXPECT_EQ(Answer(New<UL_villagecp_wreward_getReward>()).GetInt("code"), 0) << journey.way;
    EXPECT_TRUE(Me().mywreward->is今日已签()) << journey.way;
    ChangePlayer([](BonDocument player) { player.Set("usedCGTimes", 3); });
    server::TurnClock later(journey.hours * kHour);
    LogIn(journey.to);
    EXPECT_EQ(AtServer("usedCGTimes"), journey.isNewDay ? 0 : 3) << journey.way;
    EXPECT_EQ(Me().mywreward->is今日已签(), !journey.isNewDay) << journey.way;
    EXPECT_EQ(Answer(New<UL_villagecp_wreward_getReward>()).GetInt("code"), !journey.isNewDay) << journey.way;
  }
}

TEST_F(ServerDaysTest, InHalfHoursTheClientCountsItsDaysAsTheServerDoes) {
  SignIn();
  // POSIX zones count westward, so these are 5:30 ahead of UTC and 3:30 behind it.
  for (const char* zone : {"IST-5:30", "NST3:30"}) {
    setenv("TZ", zone, 1);
    tzset();
    int midnight = int(TimeUtil::NextLocalMidnight(server::Now()));
    server::TurnClock tomorrow(midnight + 10 * kMinute - server::Now());
    ChangePlayer([&](BonDocument player) { player.Set("registerDate", midnight - kHour); });
    // The login is told whole hours only: 5:30 becomes 5 and -3:30 becomes -3, as integer division
    // cuts towards zero.
    LogIn(platform::UtcOffset(server::Now()) / kHour);
    ASSERT_TRUE(Me().GetCurLoginRewardItem());
    // Registered at 23:00 and asked at 0:10: seventy minutes, but one midnight, make it index 1.
    EXPECT_EQ(Me().GetCurLoginRewardItem()->index, 1) << zone;
  }
}

TEST_F(ServerDaysTest, WhatAWrongClockBeganGoesOnOnceItIsRight) {
  constexpr int kGrows = 3 * kHour;
  int holiday = server::Now() + 59 * kDay;
  SignIn();
  {
    // The wrong clock ends with this block, so the login after it sees time fall back by sixty
    // days.
    server::TurnClock wrong(60 * kDay);
    LogIn(0);
    ChangePlayer([&](BonDocument player) {
      player.Set("usedCGTimes", 3);
      player.Set("manaLastGetDate", server::Now());
      player["mybuildings"]["5"].AsBonDocument().Set("settlementDate", server::Now() + kGrows);
      // By the wrong clock the card ran out 40 days ago; by the right one it began yesterday and
      // has 20 days left, which is why its dates must not be moved back.
      player.Set("mymcard", BonDocument{{"startTime", server::Now() - 61 * kDay},
                                        {"endTime", server::Now() - 40 * kDay}});
      player.Set("reward_entire", server::BonArray{BonDocument{{"rId", 20270101},
                                                               {"rewardNormal", "gold:1"},
                                                               {"startDateline", holiday},
                                                               {"endDateline", holiday + 9 * kDay}}});
    });
  }
  LogIn(0);
  EXPECT_EQ(AtServer("usedCGTimes"), 0) << "a new day";
  ChangePlayer([&](BonDocument player) {
    EXPECT_LE(player.GetInt("manaLastGetDate"), server::Now());
    EXPECT_LE(player["mybuildings"]["5"]["settlementDate"].AsInt(), server::Now() + kGrows);
    EXPECT_GT(player["mymcard"]["endTime"].AsInt(), server::Now() + 19 * kDay) << "it was paid before";
    EXPECT_EQ(player["reward_entire"][0]["startDateline"].AsInt(), holiday) << "it belongs to a date";
  });
}

// No login follows the change: the answer to the card's request alone has to bring the client from
// zone 1 to 0.
TEST_F(ServerDaysTest, WhoseSummerTimeEndsWhileHeLooksAtHisCardIsTold) {
  SignIn();
  LogIn(1);
  Answer(New<UL_villagecp_mcard_getInfo>());
  EXPECT_EQ(MainData::sd_allseeds2->timeZone, 0);
}

// The time since the last gain would be minus five hours here; the stamina must stay at 5 and the
// date must no longer lie ahead.
TEST_F(ServerDaysTest, NobodyLosesStaminaByAClockThatIsSetBack) {
  SignIn();
  ChangePlayer([](BonDocument player) {
    player.Set("mana", 5);
    player.Set("manaLastGetDate", server::Now() + 5 * kHour);
  });
  Answer(New<UL_villagecp_user_manaFree>());
  EXPECT_EQ(AtServer("mana"), 5);
  EXPECT_LE(AtServer("manaLastGetDate"), server::Now());
}

TEST_F(ServerDaysTest, EventsComeAgainHoweverLongTheServerRuns) {
  SignIn();
  server::TurnClock later(11 * kDay);
  Reload();
  for (const char* event : {"catchCat", "actMine", "actRushLv", "shoppingReward"}) {
    bool isOn = false;
    server.WithWorld([&](server::World& world) {
      auto window = world.Config()["openingTime"][event].AsString().str();
      int start = 0, end = 0;
      // An end that can't be read stays 0, so the event counts as off; the end itself is outside
      // the window.
      std::sscanf(window.c_str(), "%d|%d", &start, &end);
      isOn = start <= server::Now() && server::Now() < end;
    });
    EXPECT_TRUE(isOn) << event;
  }
}

TEST(Midnight, ComesOnceOnTheDayOf25Hours) {
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  constexpr int64_t kSummerEnds = 1792879200;  // 2026-10-25, midnight
  // On 25 October the hour from 2:00 to 3:00 runs twice. Midnight plus 24 hours would be 23:00 of
  // the same day, and another midnight would come an hour later.
  struct {
    int64_t midnight;
    int hours;
  } cases[] = {{kSummerEnds - kDay, 24}, {kSummerEnds, 25}, {kSummerEnds + 25 * kHour, 24}};
  for (auto& day : cases)
    EXPECT_EQ(VillageUI::EndOfDay(day.midnight), day.midnight + day.hours * kHour) << day.midnight;
}

}  // namespace
}  // namespace game
