// What neighbours do by themselves, as the server keeps it.
#include <set>

#include "data/player/activity.h"
#include "data/player/gps_manager.h"
#include "data/player/mentorship.h"
#include "data/seeds/rewards.h"
#include "data/seeds/social.h"
#include "kit/people.h"
#include "net/account_records.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "places.h"
#include "platform/files.h"
#include "server/competition/competition.h"
#include "server/marriage/marriage.h"
#include "server/pets/pets.h"

using namespace game;
using server::BonDocument;

using ServerPeopleTest = kit::PeopleTest;

// --- masters and disciples ---

TEST_F(ServerPeopleTest, ADiscipleGrowsWithDaysAndLessonsAndGraduates) {
  constexpr int kDisciple = 505;
  Become(40);
  Answer(New<UL_villagecp_mentor_applyAsM>(kDisciple, 1));
  ASSERT_TRUE(Ship());
  // Both are noted before the first lesson, so the expectations below count from here and don't
  // depend on the level at which this neighbour happens to start.
  int id = Ship()->id, level = LevelOf(kDisciple);
  // Code 1 means here that a lesson was given, and 0 that today's has already been held. Other
  // requests in these tests answer 0 for success, so the two values must not be swapped by habit.
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chuangong>(id)).GetInt("code"), 1) << "the sign of a lesson";
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chuangong>(id)).GetInt("code"), 0) << "one a day";
  Answer(New<UL_villagecp_mentor_getMyMentorShip>());
  EXPECT_EQ(LevelOf(kDisciple), level + 1);
  // A TurnClock moves the server's time ahead for as long as the object lives, and several of them
  // add up. That is why it needs a name: a temporary would put the time back at once. The disciple
  // has one level from the lesson and gets the second from the day that passes.
  server::TurnClock tomorrow(kDay);
  Reload();
  EXPECT_EQ(LevelOf(kDisciple), level + 2);
  EXPECT_GT(Answer(New<UL_villagecp_mentor_getMM>(id))["user"]["deltaMM"].AsInt(), 0);
  EXPECT_EQ(Me().mentorMorality, AtServer("mentorMorality"));

  // Raises him to 58 and then collects the virtue due up to there, so that what the master gets
  // further down comes from the last two levels alone.
  server.WithWorld([](server::World& world) { server::GrowUp(world, world.Player(kDisciple), 58); });
  Answer(New<UL_villagecp_mentor_getMM>(id));
  server::TurnClock later(2 * kDay);
  // Read after the virtue was collected and before the reload, since it is the reload that ends
  // the mentorship and hands out the master's share.
  int gifts = Me().myReward.Count(), morality = AtServer("mentorMorality");
  Reload();
  EXPECT_EQ(Ship()->status, 2);
  // A level pays its own number when the disciple reaches it. Two days take him from 58 to 60,
  // which makes 59 + 60 = 119.
  EXPECT_EQ(AtServer("mentorMorality") - morality, 59 + 60) << "for the levels since the last time";
  EXPECT_EQ(Me().myReward.Count(), gifts + 1) << "the master's share";
  EXPECT_GT(Heartbeat().GetInt("newChat"), 0) << "and a letter";
  // The heartbeat gives no more than a count. Who has written is asked separately, and the system
  // appears there under the id 0.
  BonValue waiting = Answer(New<UL_villagecp_pm_usernewpm>())["usernewpm"];
  EXPECT_EQ(waiting[0]["uId"].AsString(), "0") << "the system's, which the client fetches then";
}

// The disciple's master was away for months, and he rose as far by himself.
TEST_F(ServerPeopleTest, AGraduateGoesOnHoweverHeCameSoFar) {
  constexpr int kDisciple = 516, kGraduates = 60;
  Become(70);
  Answer(New<UL_villagecp_mentor_applyAsM>(kDisciple, 1));
  ASSERT_TRUE(Ship());
  server::TurnClock back(200 * kDay);
  // At a level a day he would be far beyond 60 after 200 days, but the server holds him there
  // while the mentorship is open. The reload turns it to status 2, and from then on the next 200
  // days count again.
  EXPECT_EQ(LevelOf(kDisciple), kGraduates);
  Reload();
  EXPECT_EQ(Ship()->status, 2);
  server::TurnClock later(200 * kDay);
  EXPECT_GT(LevelOf(kDisciple), kGraduates);
}

TEST_F(ServerPeopleTest, WhoPartsFromADiscipleGetsTheVirtueThatWaits) {
  Become(40);
  Answer(New<UL_villagecp_mentor_applyAsM>(505, 1));
  int level = LevelOf(505);
  server::TurnClock tomorrow(kDay);
  Reload();
  BonDocument reply = Answer(New<UL_villagecp_mentor_disengage>(Ship()->id));
  // One day brings one level, and it pays its own number: a disciple who stood at 5 would leave 6.
  // The server's total is the same figure, so the reload before had not credited anything yet, and
  // parting credits it once.
  EXPECT_EQ(reply["user"]["deltaMM"].AsInt(), level + 1);
  EXPECT_EQ(AtServer("mentorMorality"), level + 1);
}

TEST_F(ServerPeopleTest, WhoHasLearnedStaysGrownAndSomebodyNewMovesIn) {
  constexpr int kGrown = 60, kFirst = 601, kFree = 507, kPartner = 505, kFellow = 506;
  const std::string file = platform::CacheFolder() + "/newcomers.json";
  Become(kGrown);
  // Leaves nobody below 60 except perhaps the player himself, so that a search for a disciple
  // finds no neighbour who still has something to learn.
  auto graduate = [&](server::World& world) {
    for (int uId : world.Players())
      if (uId != Me().uId && world.Player(uId).GetInt("level") < kGrown)
        server::GrowUp(world, world.Player(uId), kGrown);
  };
  // Searches until the client knows one more mentorship, at most 40 times, and returns the
  // disciple of the last one in the map. If no search succeeds, that is still an earlier disciple,
  // or 0 when there is none, and the comparison with the expected id fails.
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
  // The client must have received the newcomer's own record along with the mentorship, or there
  // would be no name to show.
  EXPECT_EQ(Me().mentorUsers.Get(kFirst)->uName, "小鹿");
  EXPECT_EQ(LevelOf(kFirst), 5);
  // As long as newcomers are waiting to move in, a grown neighbour isn't made young again.
  EXPECT_EQ(LevelOf(kFree), kGrown);
  server.WithWorld([&](server::World& world) { ASSERT_TRUE(world.SaveTo(file)); });
  {
    // A second world is read from the saved file, so what it knows about the newcomer can't come
    // from the memory of the first. The one after him is still missing there, which shows that
    // they move in one at a time.
    server::World again(SOURCE_DIR "/server", file);
    EXPECT_EQ(again.Player(kFirst).GetInt("level"), 5);
    EXPECT_TRUE(server::IsNeighbour(again.Player(kFirst)));
    EXPECT_TRUE(again.Player(kFirst + 1).IsNone()) << "not here yet";
  }

  // Once all are here, one of them starts over, but nobody on whom a player counts.
  FoundGuild();
  // MoveIn returns a positive number while somebody is left to come. With the supply used up, the
  // next search has to fall back on a neighbour who is already here.
  WithPlayer([&](server::Call& call) {
    while (call.world.MoveIn() > 0) continue;
    // Those who have just moved in are young, so everybody has to be raised once more before the
    // search.
    graduate(call.world);
    // Ties the others to the player in different ways: 505 as the partner, 506 as a member of the
    // guild, and those above 507 as friends. 507 is taken out of the guild, so that none of these
    // ties protects him.
    server::Unite(call.world, Me().uId, kPartner, 1);
    server::AddMember(server::GuildOf(call.world, Me().uId), kFellow, server::kMember);
    for (int uId : call.world.Players())
      if (uId > kFree && uId != Me().uId) server::Befriend(call.me, call.world.Player(uId));
    server::RemoveMember(call.world, server::GuildOf(call.world, Me().uId), kFree);
    // Gives him many cups first. Otherwise the small number expected after his new start would
    // prove nothing.
    server::ChangeCups(call.world, call.world.Player(kFree), 2000);
  });
  EXPECT_EQ(findDisciple(), kFree);
  EXPECT_EQ(LevelOf(kFree), 7) << "as young as once";
  server.WithWorld([](server::World& world) {
    EXPECT_LT(server::CupsOf(world, world.Player(kFree)), 100) << "on the ladder";
  });
  // One for each kind of tie: the partner, the fellow member and a friend. They were just as grown
  // as 507 and would have been chosen if the ties didn't count.
  for (int uId : {kPartner, kFellow, kFirst + 1}) EXPECT_EQ(LevelOf(uId), kGrown);
}

// Even in a world where all beginners have already learnt what a master can teach.
TEST_F(ServerPeopleTest, WhoFoundsAnAccountFindsOthersWhoBegin) {
  constexpr int kBeginners = 5, kBeginner = 10, kGrown = 60;
  Become(kGrown);
  server.WithWorld([&](server::World& world) {
    // Counts neighbours up to level 10. The accounts founded below are at a low level too, but
    // IsNeighbour leaves them out.
    auto count = [&] {
      return std::ranges::count_if(world.Players(), [&](int uId) {
        BonDocument player = world.Player(uId);
        return server::IsNeighbour(player) && player.GetInt("level") <= kBeginner;
      });
    };
    // The first round still has newcomers to draw on. In the second all have moved in, so the five
    // beginners can come only from neighbours who start over.
    for (bool areAllHere : {false, true}) {
      SCOPED_TRACE(areAllHere);
      while (areAllHere && world.MoveIn() > 0) continue;
      // This includes the beginners and the accounts left over from the round before, so both
      // rounds start with nobody to find.
      for (int uId : world.Players())
        if (uId != Me().uId) server::GrowUp(world, world.Player(uId), kGrown);
      EXPECT_EQ(count(), 0);
      world.NewPlayer(1);
      EXPECT_EQ(count(), kBeginners);
      // Taken after the first account has brought the beginners back to five. The second account
      // then adds just itself; any further growth would mean that the world fills up without need.
      size_t players = world.Players().size();
      world.NewPlayer(1);
      EXPECT_EQ(world.Players().size(), players + 1) << "nobody else is missing";
    }
  });
}

TEST_F(ServerPeopleTest, NewcomersAreWhoTheyShouldBe) {
  server.WithWorld([](server::World& world) {
    // One set serves both tables, so a newcomer can't share a name with an old neighbour either.
    std::set<std::string> names;
    BonValue levels = world.Tables()["Mentor"]["ALv"];
    for (const char* table : {"neighbours", "newcomers"}) {
      for (const BonValue& row : world.People()[table].AsBonArray()) {
        std::string name = row["uName"].AsString().str();
        EXPECT_TRUE(names.insert(name).second) << name;
        // The hundreds of the avatar's number go with the sex: 2 for sex 1, and 1 for the other.
        // An avatar 203, for instance, gives 203 / 100 = 2 and needs sex 1.
        EXPECT_EQ(row["uAvatar"].AsInt() / 100, row["sex"].AsInt() == 1 ? 2 : 1) << name << "'s head";
        // The level range and the limit on ids are asked of newcomers only. Comparing with a
        // string_view compares the letters, where two plain pointers would compare addresses.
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
  // While he is still a disciple himself he can't take one, although 501 is there to be asked.
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_applyAsM>(501, 1)).GetInt("code"), 1) << "has a master still";
  Become(60);
  // The reward reaches the two sides by different ways: the server adds it to its record, while
  // the client's number stays until the screen adds what the reply names. Both are therefore
  // compared with the number from before.
  int diamonds = Me().FBMoney;
  BonDocument reply = Answer(New<UL_villagecp_mentor_chushi>(Ship()->id));
  EXPECT_EQ(Me().FBMoney, diamonds) << "the screen adds them";
  EXPECT_EQ(AtServer("FBMoney"), diamonds + reply["reward"]["Diamond"].AsInt());
  // The second request for the same mentorship is refused, so the diamonds can't be collected
  // twice.
  EXPECT_EQ(Answer(New<UL_villagecp_mentor_chushi>(Ship()->id)).GetInt("code"), 1);
}

TEST_F(ServerPeopleTest, OnlyWhoKnowsMoreIsOfferedAsAMaster) {
  // The larger of 14 and the player's level is the bound. At 5 a master needs at least 15, at 46
  // at least 47, and at 59 at least 60, where the list must still not be empty.
  for (int level : {5, 46, 59}) {
    Become(level);
    BonArray masters = Answer(New<UL_villagecp_mentor_searchMaster>())["Master"].AsBonArray();
    EXPECT_GT(masters.Count(), 0) << level;
    for (const BonValue& master : masters)
      EXPECT_GT(master["level"].AsInt(), std::max(14, level)) << master["uName"].AsString().str();
  }
}

TEST_F(ServerPeopleTest, NeighboursApplyAsDisciplesAndAsMasters) {
  for (int level : {10, 20}) {
    Become(level);
    ChangePlayer([](BonDocument player) { server::Social(player).Set("mentorsCame", 1); });
    Heartbeat();
    BonDocument letter;
    // Other letters may be waiting as well, so the two kinds of application are picked out by
    // their showType; if there were several, the last would count.
    for (const auto& each : Answer(New<UL_villagecp_pm_newpm>(0, 0))["newpm"].AsBonArray()) {
      int kind = each["showType"].AsInt();
      if (kind == 2 || kind == 3) letter = each.AsBonDocument();
    }
    bool asMaster = level == 20;
    // A player of level 20 is asked to be a master, which is kind 2 with the applicant in uIdA.
    // One of level 10 is offered a master, which is kind 3 with the applicant in uIdM. The answer
    // has to be the matching request.
    ASSERT_EQ(letter.GetInt("showType"), asMaster ? 2 : 3);
    int uId = letter["param"][asMaster ? "uIdA" : "uIdM"].AsInt();
    Ref<Base_Upload> accept;
    if (asMaster)
      accept = New<UL_villagecp_mentor_agreeAsM>(uId, 1);
    else
      accept = New<UL_villagecp_mentor_agreeAsA>(uId, 1);
    EXPECT_EQ(Answer(accept).GetInt("code"), 0);
    // An acceptance needs an application from that very neighbour; without one, code 1 comes back
    // and nothing begins.
    EXPECT_EQ(Answer(New<UL_villagecp_mentor_agreeAsM>(502, 1)).GetInt("code"), 1) << "who never asked";
    // Ends the mentorship on the server and empties the client's map, so that Ship() in the next
    // round can't find the one from this round.
    Answer(New<UL_villagecp_mentor_disengage>(Ship()->id));
    Me().myMentorShip = {};
  }
}

// --- a couple's pets ---

// A player who comes once a day, and has a neighbour as a partner.
TEST_F(ServerPeopleTest, TwoMealsADayFillACouplesPet) {
  constexpr int kDog = 20801;
  Become(30);
  server.WithWorld([&](server::World& world) {
    server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
  });
  for (int day = 0; day < 5; ++day) {
    SCOPED_TRACE(day);
    // Counted from the real time on each pass, because the clocks of the pass before have ended
    // with it. Hence day * kDay, and not one more day each time.
    server::TurnClock next(day * kDay);
    Reload();
    EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
    // Ten minutes are enough for the partner to give the second meal, without any request from the
    // player in between.
    server::TurnClock later(10 * kMinute);
    EXPECT_EQ(Answer(New<UL_user_couple_getMyPets>())["myCouplePets"][0]["full"].AsInt(), 100);
    EXPECT_EQ(Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code"), 0);
  }
}

// Only a pet that is full can be cared for, and it has its wishes by day.
TEST_F(ServerPeopleTest, APetThatWasFedInTheMorningStaysFullAllDay) {
  constexpr int kDog = 20801;
  Become(30);
  int midnight = 0;
  server.WithWorld([&](server::World& world) {
    // The coming midnight is used, not the last one, so that the times worked out from it lie
    // ahead of the present and the clock is never turned back.
    midnight = world.StartOfToday() + kDay;
    server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog).Set("full", 100);
  });
  auto full = [&] { return Answer(New<UL_user_couple_getMyPets>())["myCouplePets"][0]["full"].AsInt(); };
  for (int day = 0; day < 5; ++day) {
    SCOPED_TRACE(day);
    // Days 0, 2 and 4 begin at nine, days 1 and 3 at midnight.
    int hour = day % 2 == 0 ? 9 : 0;  // or as soon as it may have the day's meal
    // A TurnClock takes a distance, so the moment wanted is worked out first and the present time
    // taken off. On day 2 that moment is two days, nine hours and one minute after the first
    // midnight.
    server::TurnClock morning(midnight + day * kDay + hour * kHour + 60 - server::Now());
    Reload();
    EXPECT_LT(full(), 100) << "it has slept";
    EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
    EXPECT_EQ(full(), 100);
    // Comes on top of the morning's clock and ends at 20:51 on both kinds of day: 9:01 plus 11:50,
    // or 0:01 plus 20:50.
    server::TurnClock evening((20 - hour) * kHour + 50 * kMinute);
    EXPECT_EQ(full(), 100);
  }
}

// The partner needs no look to feed it, nor does the pet to leave its present.
TEST_F(ServerPeopleTest, WhoFeedsACouplesPetOnceADayMissesNothing) {
  // The six points of intimacy are for a day on which the player feeds the pet: his own meal and
  // the partner's together.
  constexpr int kDog = 20801, kBothMeals = 6;
  const struct {
    const char* when;
    double hour;
    std::vector<int> days;  // on which he comes and feeds it; the last time he only looks
    int again;              // and looks in once more after this many minutes
    int presents;
  } kCases[] = {{"in the evening", 20, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"before nine", 8, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"just before midnight", 23.98, {0, 1, 2, 3, 4, 5, 6, 7}, 0, 7},
                {"the game stays open at midnight", 23.98, {0, 1, 2, 3, 4, 5, 6, 7}, 10, 7},
                {"twice each evening", 20, {0, 1, 2, 3, 4, 5, 6, 7}, 10, 7},
                {"a day is missed", 20, {0, 1, 3, 4}, 0, 3},
                {"a week is missed", 20, {0, 7, 14}, 0, 1},
                {"a week is missed after a second look", 20, {0, 7, 14}, 10, 1}};
  // On the last day of a case he doesn't feed it, so eight visits make seven meals, seven presents
  // and 7 * 6 = 42 points. With weeks between the visits there is one present for two meals, yet
  // the intimacy still has both: 2 * 6 = 12.
  Become(30);
  int midnight = 0;
  server.WithWorld([&](server::World& world) { midnight = world.StartOfToday() + kDay; });
  for (const auto& each : kCases) {
    SCOPED_TRACE(each.when);
    int presents = 0, intimacy = 0;
    // Adds one when a present was there to be taken, and nothing when the server refuses.
    auto look = [&] { presents += Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code") == 0; };
    for (int day : each.days) {
      // 23.98 hours is a little before 23:59, so a second look ten minutes later falls on the next
      // day, about nine minutes past midnight.
      server::TurnClock then(midnight + day * kDay + int(each.hour * kHour) - server::Now());
      Reload();
      // The pet is made after the clock has been turned to the first visit. Made earlier, it would
      // already have been hungry for some time when the case begins.
      if (day == 0) {
        server.WithWorld([&](server::World& world) {
          server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
        });
      }
      look();
      // The last visit is there to collect what the meal before has earned. A meal now would add
      // points that no later visit checks.
      if (day == each.days.back()) break;
      EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
      if (each.again == 0) continue;
      server::TurnClock soon(each.again * kMinute);
      // The client asks for the new day's data while it stays open. Doing so, and looking again,
      // must neither lose a present nor bring one too many.
      Answer(New<UL_manor_index_refreshByDay>());
      look();
    }
    server.WithWorld([&](server::World& world) {
      BonDocument couple = server::CoupleOf(world, Me().uId);
      // exp holds only what has been gathered since the last level, so the cost of the levels
      // passed is added back, ten times the level for each. 42 points show as level 3 with 12
      // left: 12 + 10 + 20 = 42.
      intimacy = couple.GetInt("exp");
      for (int level = 1; level < couple.GetInt("lv"); ++level) intimacy += 10 * level;
      // Ends the marriage, so that the next case can unite the same two again and start with a new
      // pet.
      server::Separate(world, couple);
    });
    EXPECT_EQ(intimacy, kBothMeals * int(each.days.size() - 1));
    EXPECT_EQ(presents, each.presents);
  }
}

TEST_F(ServerPeopleTest, APetThatWasFullBeforeNineLeavesItsPresentThen) {
  constexpr int kDog = 20801;
  Become(30);
  int nine = 0;
  server.WithWorld([&](server::World& world) { nine = world.StartOfToday() + kDay + 9 * kHour; });
  // Turns the time to eight o'clock of the next day, an hour before the moment the test is about.
  server::TurnClock early(nine - kHour - server::Now());
  Reload();
  server.WithWorld([&](server::World& world) {
    BonDocument pet = server::NewCouplePet(world, server::Unite(world, Me().uId, 520, 1), kDog);
    // Puts the pet's rTime at nine, so it becomes full while that moment is still to come.
    pet.Set("rTime", nine);
  });
  auto takePresent = [&] { return Answer(New<UL_user_couple_getReward>(kDog)).GetInt("code"); };
  EXPECT_EQ(Answer(New<UL_user_couple_feedPet>(kDog)).GetInt("code"), 0);
  server::TurnClock soon(10 * kMinute);  // the partner has fed it, too
  EXPECT_EQ(Answer(New<UL_user_couple_getMyPets>())["myCouplePets"][0]["full"].AsInt(), 100);
  EXPECT_EQ(takePresent(), 1) << "not yet";
  // It is now ten past eleven. The pet has been full all the while, and passing nine is what has
  // brought the present.
  server::TurnClock later(3 * kHour);
  EXPECT_EQ(takePresent(), 0);
  server::TurnClock tomorrow(kDay);
  Reload();
  // One present for one day's meal: it has been taken, and nobody has fed the pet since in the
  // player's name.
  EXPECT_EQ(takePresent(), 1);
}

// --- friends ---

TEST_F(ServerPeopleTest, WhoInvitesAgainWaitsNoLonger) {
  constexpr int kSent = 30;
  SignIn();
  auto invite = [&] { return Answer(New<UL_user_friend_inviteFriend>("520"), GWHttp::Instance()); };
  // Code 30 says that the invitation has been sent. The neighbour's answer comes later, and a
  // heartbeat lets it take effect.
  EXPECT_EQ(invite().GetInt("code"), kSent);
  server::TurnClock soon(10);
  EXPECT_EQ(invite().GetInt("code"), kSent);
  // Twenty seconds have passed since the first invitation but ten since the second. If asking
  // again started the wait anew, he would not be a friend yet.
  server::TurnClock later(10);
  Heartbeat();
  auto isFriend = [&](int uId) {
    bool is = false;
    // ChangePlayer is used here just to read the server's record, so the result doesn't depend on
    // what the client has been told.
    ChangePlayer([&](BonDocument player) { is = server::Has(player, "friends", uId); });
    return is;
  };
  EXPECT_TRUE(isFriend(520));
  {
    // The block ends the clock again. The first invitation is thus noted five hours ahead of the
    // time that follows, and the second one has to replace that wait, or the answer would be hours
    // away.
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
  // Stops the test here if nobody came, since the visitor's id is read from this text on the next
  // line and an empty one would give 0.
  ASSERT_FALSE(Me().myWorship->vuIdFrom.IsEmpty());
  int points = Me().myWorship->wLevelExp, guest = std::atoi(Me().myWorship->vuIdFrom.c_str());
  EXPECT_GE(points, 2);
  Heartbeat();
  EXPECT_EQ(Me().myWorship->wLevelExp, points) << "nobody comes twice a day";
  // Returns the visit to the one who came. The reply notes him in vuId, which stays set for the
  // day and makes the second attempt fail; it is empty again on the next.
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
  // The coordinates are sent as text, some of them with a fraction. The neighbours have to stand
  // strictly between the outer values, not on the edge.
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
  // The distances are worked out with the client's own function, so the server's order has to
  // agree with the figures a player would be shown.
  std::vector<float> metres;
  BonDocument reply = Answer(New<UL_user_friend_nearestNoMap>(Concat(kLat, ",", kLng)), GWHttp::Instance());
  for (const BonValue& player : reply["nearestUser"].AsBonArray())
    metres.push_back(GPSManager::GetDistance(player["lat"].AsInt(), player["lng"].AsInt(), kLat, kLng));
  EXPECT_GT(metres.size(), 5u);
  EXPECT_TRUE(std::ranges::is_sorted(metres));
}

TEST_F(ServerPeopleTest, WhoHasBecomeAFriendIsStillNear) {
  SignIn();
  auto near = [&] {
    std::set<int> uIds;
    BonDocument reply = Answer(New<UL_user_friend_nearestNoMap>("0,0"), GWHttp::Instance());
    for (const BonValue& player : reply["nearestUser"].AsBonArray()) uIds.insert(player["uId"].AsInt());
    return uIds;
  };
  // Sets of ids are compared, as the order in the list doesn't matter here. The first id is taken
  // from it without a check, so somebody has to be near at all.
  std::set<int> before = near();
  int first = *before.begin();
  Befriend({first});
  std::set<int> now = near();
  // The new friend stays in the list, and one further neighbour joins it to make up for him. When
  // the friendship ends, that one drops out and the list is as before.
  EXPECT_TRUE(std::ranges::includes(now, before));
  EXPECT_EQ(now.size(), before.size() + 1) << "there is always somebody to get to know";
  server.WithWorld(
      [&](server::World& world) { server::EndFriendship(world.Player(Me().uId), world.Player(first)); });
  EXPECT_EQ(near(), before);
}

// One record is kept of each player, and every reply about him changes it.
TEST_F(ServerPeopleTest, NobodyMovesByBeingLookedAt) {
  SignIn();
  int other = NewAccount(Me().level);
  // Another player's account is given a fixed place, so that the comparison covers a real player
  // and not neighbours alone. The check of isThere at the end makes sure he was really in the
  // list.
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
    // The second reply may leave the place out, which changes nothing at the client. If it does
    // name one, it has to be the same as on the map.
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
  // Name, sex and nation are passed as unset, and the server must not store these over what it
  // has. The longitude comes before the latitude in this request.
  auto place =
      New<UL_user_base_updateBaseInfo>(nullptr, SD_SexEnum::未设置, nullptr, "12150000", "3120000", 0);
  Answer(place, GWHttp::Instance());
  // The client forgets both on purpose, so the values checked after the reload can only have come
  // from the server.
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
               {"wrong1", "k5m2x8", "13800000001", false},  // a wrong code isn't a forgotten one
               {"", "k5m2x8", "13800000001", true},
               {"k5m2x8", "a1b7c9", "13800000003", true},  // a new phone, too
               {"k5m2x8", "a1b7c9", "13800000003", true},  // its answer was lost
               {"", "k5m2x8", "13800000001", false}};
  // The attempts are made in order on one account, and each one builds on those before. An empty
  // old code means that it was forgotten, and then the phone on record decides. The last attempt
  // fails because the phone has been changed in the meantime.
  auto change = [&](const char* old, const char* code, const char* phone) {
    auto asked = New<UL_user_base_setSCode>(old, code, phone, nullptr);
    return Answer(asked, GWHttp::Instance()).GetInt("code") == 0;
  };
  for (auto& each : tries)
    EXPECT_EQ(change(each.old, each.code, each.phone), each.isTaken) << each.old << " " << each.phone;
  ChangePlayer([](BonDocument player) {
    // Neither the present code nor the phone may be found as plain text anywhere in the player's
    // record.
    std::string kept = player.ToJsonString();
    for (const char* secret : {"a1b7c9", "13800000003"}) EXPECT_EQ(kept.find(secret), kept.npos) << secret;
    server::Private(player).Remove("phone");  // as in older worlds
  });
  // With no phone on record, the first one given is accepted and kept. From then on it is the one
  // that counts, so another phone is refused right after.
  EXPECT_TRUE(change("", "p3q9z5", "13800000004"));
  EXPECT_FALSE(change("", "k5m2x8", "13800000005")) << "only once";
  auto enter = New<UL_user_base_vaildateSCode>("p3q9z5", nullptr, 1, Me().uId, "");
  EXPECT_EQ(Answer(enter, GWHttp::Instance()).GetInt("code"), 0);
}

// --- when they did something ---

TEST_F(ServerPeopleTest, NeighboursRoseAtTimesOfTheirOwn) {
  SignIn();
  std::set<int> apart;  // by the time of day
  int last = 0;
  BonArray ranking = Answer(New<UL_villagecp_actRushLv_showRanking>())["myActRushLv"]["ranking"].AsBonArray();
  for (const BonValue& player : ranking) {
    int time = player["lvTime"].AsInt();
    // Gives the distance between two times of day as 0 up to one day less a second, even when the
    // later entry is the earlier time. A difference of -3600 becomes 86400 - 3600 = 82800. Equal
    // distances fall together in the set, so its size shows whether the times follow a pattern.
    apart.insert((kDay + (time - last) % kDay) % kDay);
    last = time;
  }
  EXPECT_EQ(int(apart.size()), ranking.Count());
}

TEST_F(ServerPeopleTest, BoardsWereWrittenOnByDayAndAtUnevenTimes) {
  constexpr int kZone = 9 * kHour;
  // In this notation the minus sign means east of Greenwich, so local time is nine hours ahead, as
  // in kZone. It is set before the world is asked for anything that depends on the hour.
  setenv("TZ", "JST-9", 1);
  SignIn();
  Answer(New<UL_villagecp_nameCard_getFlowerRank>());  // looks at all cards
  server.WithWorld([&](server::World& world) {
    std::set<int> apart;
    int count = 0;
    for (int uId : world.Players()) {
      int last = 0;
      for (const BonValue& message : server::Card(world, world.Player(uId))["msgs"].AsBonArray()) {
        int time = message["time"].AsInt();
        if (uId == Me().uId) continue;  // he is greeted when he comes
        // Nine hours are added before the day is cut off, which gives the local time of day. No
        // message may have been written before seven in the morning.
        EXPECT_GE((time + kZone) % kDay, 7 * kHour) << uId;
        EXPECT_GT(time, last) << uId;
        EXPECT_LE(time, server::Now());
        apart.insert(time - last);
        last = time;
        ++count;
      }
    }
    // Makes sure that there are enough messages for the next line to mean something. There, more
    // than nine tenths of the gaps have to differ, since a few may be equal by chance.
    EXPECT_GT(count, 100);
    EXPECT_GT(int(apart.size()), count * 9 / 10);
  });
}

// --- letters ---

// Neighbours answer after some seconds; the player finds it when he comes back.
TEST_F(ServerPeopleTest, LettersSayWhenItHappened) {
  Become(30);
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 1000); });
  Answer(New<UL_user_friend_inviteFriend>("520"), GWHttp::Instance());
  Answer(New<UL_villagecp_guild_join>(1));
  WithPlayer([](server::Call& call) {
    // Together with the friend's invitation and the guild's application this makes three requests
    // that are answered by letter. The message on the board is the fourth answer.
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
      // Nine hours have gone by when the answers are first looked at, yet they have to bear the
      // time at which the neighbours gave them, 10 to 20 seconds after the question.
      EXPECT_NEAR(time.AsInt(), asked + 15, 5) << letters.back();
    };
    for (const BonValue& letter : server::Social(player)["letters"].AsBonArray()) {
      bool tells = letter["showType"].AsInt() == 1;  // others ask something, now
      if (tells) check(letter["message"], letter["dateline"]);
    }
    BonArray board = server::Social(player)["card"]["msgs"].AsBonArray();
    // The newest message stands last on the board, and it is the answer expected from 521.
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
    // Read from the other account's own record, where the text has to arrive exactly as it was
    // sent, together with the sender's id.
    BonValue letter = server::Social(world.Player(other))["mail"][0];
    EXPECT_EQ(letter["fromuId"].AsInt(), Me().uId);
    EXPECT_EQ(letter["message"].AsString(), "5L2g5aW9");
  });
}
