// The ladder: fights, stars, defences, seasons.
#include "competition/ladder/ladder.h"

#include "competition/ladder/defence_log.h"
#include "competition/ladder/ranking.h"
#include "competition/ladder/result.h"
#include "competition/ladder/seasons.h"
#include "competition/ladder/star_box.h"
#include "core/time_util.h"
#include "data/player/enable.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/competition.h"
#include "kit/calls.h"
#include "kit/contest.h"
#include "net/requests/manor.h"
#include "net/requests/village_g_to_m.h"

namespace game {
namespace {

using server::BonDocument;
using server::TurnClock;

// Plays the ladder against the local server and compares the client's record with the server's. A
// test signs in at some level, edits the server's world, and then either presses buttons in the
// panel or calls the server's ladder functions directly. Edits at the server reach the client with
// the next Reload, which ChangeLadder does by itself; edits through Mine() stay at the client.
// Weeks pass by turning the clock, and a season's end shows up when somebody next asks the server.
// Fights and rivals are partly luck, so many checks are bounds or compare two readings instead of
// naming a fixed number.
constexpr int kHour = 3600, kDay = 24 * kHour, kWeek = 7 * kDay;

// Adds to the contest fixture two views of the same ladder record: Mine() is what the client
// believes, PlaceAtServer() what the server would say now.
class LadderTest : public kit::ContestTest {
 protected:
  // Looks the record up anew at each call, so a test may call it before and after a Reload without
  // holding an old reference.
  TD_Ladder& Mine() { return *Me().myLadder; }
  // Takes the ranking of the tier that the player's server record names, finds the player in it
  // and counts from one: index 0 is place 1. A player who isn't listed gives no error but the
  // place after the last, so 11 in a ranking of ten.
  int PlaceAtServer() {
    int place = 0;
    WithPlayer([&](server::Call& call) {
      auto ranking = server::Ranking(call.world, call.me["myLadder"]["ladderId"].AsInt());
      auto own = std::ranges::find(ranking, call.uId(), [](auto& player) { return player.GetInt("uId"); });
      place = int(own - ranking.begin()) + 1;
    });
    return place;
  }
  // The change is made in the server's world, where the client can't see it; without the Reload
  // the panel would go on showing the old numbers.
  void ChangeLadder(const std::function<void(BonDocument)>& change) {
    ChangePlayer([&](BonDocument player) { change(player["myLadder"].AsBonDocument()); });
    Reload();
  }
};

TEST_F(LadderTest, AFightBringsCupsAndStarsForTheBox) {
  SignInAt(30, [](BonDocument player) {
    server::Private(player).EnsureBonDocument("raids").Set("time", server::Now());  // nobody comes first
  });
  // The second tier begins at 200 cups, so at 195 a win worth five or more lifts the player into
  // it. The five stars make sure that the fight adds to the box instead of replacing what it
  // holds.
  ChangeLadder([](BonDocument ladder) {
    ladder.Set("cup", 195);
    ladder["ladderStar"].AsBonDocument().Set("fStar", 5);
  });
  OpenPanel<Ladder>("Ladder");
  SavePicture("ladder");
  ASSERT_TRUE(Ladder::instance && Ladder::instance->isShow);
  // Copied before the fight, because Mine() gives the changed record afterwards.
  int cups = Mine().cup, times = Mine().times;
  Press("Ladder", "UI_按钮_竞技场_黄");
  FightUI& battle = WatchFight();
  SavePicture("ladder_result");
  ASSERT_TRUE(battle.cfg->IsWin()) << "against newcomers";
  // The report's crowns are the stars won. The box had 5, so a fight with 3 crowns must leave 8
  // there.
  int stars = battle.cfg->report->crown;
  EXPECT_GT(stars, 0);
  EXPECT_EQ(Mine().times, times - 1);
  EXPECT_GT(Mine().cup, cups);
  EXPECT_EQ(Mine().ladderId, 12) << "the next tier";
  EXPECT_EQ(Mine().myLeagueNo, PlaceAtServer()) << "and the place there";
  EXPECT_EQ(Mine().ladderStar->fStar, 5 + stars);
  kit::ExpectSameBooks(server);
  LeaveFight();
  // The stars set off only after the fight is left. Asserted, since the next lines use the flying
  // panel.
  ASSERT_TRUE(WaitUntil([&] { return TryFind("LadderScoreAnim"); }));
  SavePicture("ladder_stars_fly");
  auto* flight = Get<LadderScoreAnim>("LadderScoreAnim");
  // While the stars fly, the number shown must still lag behind the record: with 3 crowns it is
  // below 8, though the record has 8 already.
  EXPECT_LT(flight->luckVal, 5 + stars);
  WaitUntil([&] { return !TryFind("LadderScoreAnim"); });
  EXPECT_EQ(Ladder::instance->挑战与冷却->Owner().Child(1)->IsActiveSelf(), true) << "a pause follows";
  SavePicture("ladder_cooldown");
  EXPECT_EQ(TextOf("text奖杯"), Concat(Mine().cup));
  EXPECT_EQ(Reads("textPage剩余挑战次数"), Concat("今日可挑战 ", times - 1, " 次"));
  // Fetches the record again, so that the count below comes from the server and not from what the
  // client subtracted by itself.
  Reload();
  EXPECT_EQ(Mine().times, times - 1) << "the server remembers";
}

// Compares neighbouring tiers: the pay at a low place of one must not be less than the pay for the
// first place of the tier before. Bronze pays its first 100, and silver's second step pays 120, so
// rising costs nothing. This needs the tiers to come in rising order.
TEST_F(LadderTest, WhoRisesFromTheFirstPlaceLosesNoPay) {
  constexpr int kHighest = 17, kAmongTen = 10, kAmongMany = 20;
  SignIn();
  int before = 0;
  for (const auto& league : MainData::sd_allseeds()->ladderLeague()) {
    // The place compared is the 10th, but the 20th in the highest tier.
    int last = league->ladderId == kHighest ? kAmongMany : kAmongTen;
    EXPECT_GE(league->GetFBMoneyByRank(last), before) << league->ladderId;
    // Kept for the next round, where it is the pay that the player would leave behind. The first
    // tier is compared with 0.
    before = league->GetFBMoneyByRank(1);
  }
}

TEST_F(LadderTest, ALockedBoxTakesNoStars) {
  SignInAt(30);
  // A box is locked while its sTime lies ahead; an hour is far more than the fight takes.
  ChangeLadder(
      [](BonDocument ladder) { ladder["ladderStar"].AsBonDocument().Set("sTime", server::Now() + kHour); });
  OpenPanel<Ladder>("Ladder");
  Press("Ladder", "UI_按钮_竞技场_黄");
  FightUI& battle = WatchFight();
  SavePicture("ladder_result_locked");
  // The win has to be sure first: no crowns after a lost fight would say nothing about the lock.
  ASSERT_TRUE(battle.cfg->IsWin());
  EXPECT_EQ(battle.cfg->report->crown, 0);
}

// Follows one purse through the panel: 100 diamonds, less 5 for the rest of the pause, less 10 for
// one more fight, leaves 85. The steps build on each other, so their order matters.
TEST_F(LadderTest, WaitingCostsDiamondsAndSoDoesAnotherFight) {
  struct {
    int seconds, price;
  } const cases[] = {{1, 1}, {60, 1}, {61, 2}, {300, 5}};
  SignInAt(30, [](BonDocument player) { player.Set("FBMoney", 100); });
  // The price is one diamond for each minute begun: 60 seconds cost 1, 61 already 2.
  for (auto [seconds, price] : cases) EXPECT_EQ(Ladder::get清除冷却时间费钻(seconds), price) << seconds;
  ChangeLadder([](BonDocument ladder) {
    // 290 seconds are 4:50, which begins a fifth minute and so costs 5. The label may lose up to
    // 50 seconds before it stops beginning with 00:04, so a slow start does no harm.
    ladder.Set("cdDateline", server::Now() + 290);
    ladder.Set("shieldDateline", server::Now() + 600);
    ladder.Set("times", 1);
  });
  OpenPanel<Ladder>("Ladder");
  SavePicture("ladder_rest");
  EXPECT_TRUE(TextOf("textPage冷却时间").starts_with("00:04:"));
  // Both ends of each step of the bronze pay: place 1, 2 to 10, 11 to 50, 51 to 100, and all
  // below. The place is changed at the client alone, and the panel picks it up in the next frame.
  for (auto [place, diamonds] :
       {std::pair(1, 100), {2, 60}, {10, 60}, {11, 40}, {50, 40}, {51, 25}, {100, 25}, {101, 10}}) {
    Mine().myLeagueNo = place;
    Frames(1);
    EXPECT_EQ(TextOf("text排名奖励钻石"), Concat(diamonds)) << place;
  }
  Press("Ladder", "加速");
  Confirm();
  EXPECT_EQ(Me().FBMoney, 95);
  EXPECT_EQ(Ladder::instance->deltaTimeCD, 0);
  Press("Ladder", "button购买次数");
  Confirm();
  EXPECT_EQ(Me().FBMoney, 85);
  EXPECT_EQ(Mine().times, 2);
  // The pause is bought off, but the shield of 600 seconds still stands, so the button asks first.
  // The answer is no, and no fight may begin.
  Press("Ladder", "UI_按钮_竞技场_黄");
  EXPECT_TRUE(TryFind("MessageBox")) << "an attack gives the shield up";
  Press("MessageBox", "b_n");
  EXPECT_FALSE(TryFind("FightUI"));
  int most = MainData::sd_allseeds()->ladderOther()->buyTimesMax;
  // The refused case comes first on purpose: the box that the allowed case opens is not closed
  // here, and would be found again in a round after it.
  for (auto [bought, mayBuy] : {std::pair(most, false), {most - 1, true}}) {
    Mine().buyTimes = bought;
    Press("Ladder", "button购买次数");
    EXPECT_EQ(bool(TryFind("MessageBox")), mayBuy) << bought;
  }
  // With the pause gone, the fights left decide: none forbids, one allows, even under the shield.
  for (auto [left, mayFight] : {std::pair(0, false), {1, true}}) {
    Mine().times = left;
    EXPECT_EQ(Ladder::instance->MayFight(), mayFight) << left;
  }
}

// The same pause as in the test before, but the button asks nothing and takes nothing: there is no
// Confirm here, and the diamonds must stay as they were.
TEST_F(LadderTest, WithAMonthCardThereIsNoWaiting) {
  SignInAt(30, [](BonDocument player) {
    player.EnsureBonDocument("mymcard").Set("endTime", server::Now() + kWeek);
  });
  ChangeLadder([](BonDocument ladder) { ladder.Set("cdDateline", server::Now() + 290); });
  // The card needs two things: an end that lies ahead, set at the server, and the feature being
  // switched on at the client. The next line makes sure that both have arrived.
  Me().Enable()->月卡()->SetEnabled(true);
  ASSERT_TRUE(GD_Role::月卡时间内());
  int diamonds = Me().FBMoney;
  OpenPanel<Ladder>("Ladder");
  EXPECT_GT(Ladder::instance->deltaTimeCD, 0);
  Press("Ladder", "加速");
  WaitForServer();
  EXPECT_EQ(Ladder::instance->deltaTimeCD, 0);
  EXPECT_EQ(Me().FBMoney, diamonds);
}

// Whatever the shuffle does, the first element must end up last. Two elements leave one possible
// order; with four, 1 is at the end and the others add up to 2 + 3 + 4 = 9. Repeated, since a
// single shuffle could be right by luck.
TEST_F(LadderTest, TheFirstComesLast) {
  for (int i = 0; i < 20; ++i) {
    EXPECT_EQ(LadderStarReward::RandomSortList(List<int>{1, 2}).Data(), (std::vector<int>{2, 1}));
    List<int> many = LadderStarReward::RandomSortList(List<int>{1, 2, 3, 4});
    EXPECT_EQ(many[3], 1);
    EXPECT_EQ(many[0] + many[1] + many[2], 9);
  }
}

TEST_F(LadderTest, ALostDefenceCanBeAvengedOnce) {
  SignInAt(12, [](BonDocument player) {
    // Puts one defender into the fifth slot and leaves the others empty, so that the attack which
    // comes when the panel opens is surely lost.
    player.Set("myformation", ",,,,4");  // nobody holds out alone
    player["myLadder"].AsBonDocument().Set("cup", 300);
  });
  OpenPanel<Ladder>("Ladder");
  Press("Ladder", "记录");
  ASSERT_EQ(Me().myLadderAttack.Count(), 1);
  SavePicture("ladder_defences");
  // Refers to the client's own record. It is read again after the revenge, so nothing between may
  // reload the player.
  TD_LadderReport& raid = *(*Me().myLadderAttack.begin()).value;
  ASSERT_FALSE(raid.win);
  EXPECT_LT(raid.cup, 0);
  std::string log = Reads("防守界面");
  for (const std::string& part :
       {std::string(raid.fuName.view()), std::string("你被打败了"), Concat(raid.cup)})
    EXPECT_NE(log.find(part), std::string::npos) << part;
  EXPECT_EQ(Mine().myLeagueNo, PlaceAtServer());
  EXPECT_GT(Ladder::instance->deltaTimeShield, 0) << "nobody comes again at once";
  Press("Ladder", "重播");
  FightUI& replay = WatchFight();
  EXPECT_FALSE(replay.cfg->IsWin());
  EXPECT_EQ(replay.cfg->report->a->uId, Me().uId) << "the player stands at the left";
  SavePicture("ladder_replay");
  LeaveFight();
  Wait(0.6f);
  Press("Ladder", "obj_Btn挑战");
  Confirm();
  // The revenge may end either way, so the expected mark is chosen by the result; both are
  // allowed, but not an unmarked report.
  bool won = WatchFight().cfg->IsWin();
  LeaveFight();
  using State = TD_LadderReportRevengedEnum;
  EXPECT_EQ(raid.revenged, won ? State::复仇成功 : State::复仇失败);
  EXPECT_EQ(Mine().times, 9);
  // After a lost revenge no stars fly, and this returns at once. Either way the button must be
  // gone afterwards: a defence is avenged once, won or lost.
  WaitUntil([&] { return !TryFind("LadderScoreAnim"); });
  EXPECT_FALSE(Shows("Ladder", "obj_Btn挑战"));
}

// The list shows the newest attack first, with the cups that the player has now.
TEST_F(LadderTest, AttacksWhileThePlayerWasAwayHaveRisingTimes) {
  constexpr int kAway = 10 * kHour;
  SignInAt(40);
  // Both live through all three rounds: the latest time and the highest id met so far. Starting
  // from now, the first attack may not lie before the sign-in.
  int last = server::Now(), seen = 0;
  for (int day = 1; day <= 3; ++day) {
    // The absences are 10, 20 and 30 hours.
    TurnClock away(day * kAway);
    Reload();
    WithPlayer([&](server::Call& call) {
      server::LetRivalsAttack(call);
      int left = last;
      for (const server::BonElement& element : call.me["myLadderAttack"].AsBonDocument()) {
        BonDocument raid = element.value.AsBonDocument();
        // The log still holds the attacks of earlier rounds, whose times were checked then; ids
        // tell old from new.
        if (raid.GetInt("id") <= seen) continue;
        EXPECT_GE(raid.GetInt("dateline"), last);
        last = raid.GetInt("dateline"), seen = raid.GetInt("id");
        EXPECT_LE(last, server::Now());
      }
      // Without this a round in which nobody came would pass, as the loop would have nothing to
      // check.
      EXPECT_GT(last, left) << "somebody came";
    });
  }
}

// Notes a victory over one strong neighbour, lets six or eight days pass, and looks for him in the
// log. Six days lie within the week, eight don't.
TEST_F(LadderTest, RevengeIsTakenWithinAWeek) {
  constexpr int kMighty = 532;
  SignInAt(12);
  for (auto [days, comes] : {std::pair(6, true), {8, false}}) {
    // Attacks need an unshielded player, and the attacks of the round before may have left a
    // shield.
    ChangeLadder([](BonDocument ladder) { ladder.Set("shieldDateline", 0); });
    WithPlayer([](server::Call& call) {
      server::LetRivalsAttack(call);  // nobody is due any more
      server::NoteFight(call.me, call.world.Player(kMighty), true);
    });
    TurnClock away(days * kDay);
    WithPlayer([&](server::Call& call) {
      server::LetRivalsAttack(call);
      BonDocument raids = call.me["myLadderAttack"].AsBonDocument();
      bool hasCome = false;
      for (const server::BonElement& raid : raids) hasCome |= raid.value["fuId"].AsInt() == kMighty;
      // Others must have come in both cases; otherwise the neighbour's absence after eight days
      // would prove nothing.
      EXPECT_GT(raids.Count(), 0);
      EXPECT_EQ(hasCome, comes) << days;
      // Empties the log, or the visit after six days would be found again in the second round.
      call.me.Remove("myLadderAttack");
    });
  }
}

// Takes all cups from one neighbour in midweek, and then gives the player far more than anybody
// has. In the first case the new week must restore the neighbour, in the second the others must
// catch up without racing away.
TEST_F(LadderTest, NeighboursBeginEachWeekAsTheirLevelLetsExpect) {
  constexpr int kBest = 532, kMuch = 13000;
  SignInAt(60);
  auto cupsOf = [&](int uId) {
    int cups = 0;
    server.WithWorld([&](server::World& world) { cups = server::CupsOf(world, world.Player(uId)); });
    return cups;
  };
  auto victories = [&] {
    int count = 0;
    server.WithWorld([&](server::World& world) {
      // The result is dropped: the call is made so that the server has gone over this neighbour's
      // record before his victories are read from it.
      server::CupsOf(world, world.Player(kBest));
      count = world.Player(kBest)["myLadder"]["leagueATimes"].AsInt();
    });
    return count;
  };
  int before = cupsOf(kBest), midweek = victories();
  server.WithWorld([&](server::World& world) { server::ChangeCups(world, world.Player(kBest), -before); });
  Reload();
  EXPECT_EQ(cupsOf(kBest), 0) << "until the week is over";
  // Tests begin on a Wednesday at noon. The next midnight begins Thursday, four days more make
  // Monday, and the hour puts the clock safely behind the change of weeks. Now is subtracted
  // because the clock takes a distance, not a moment.
  TurnClock monday(int(TimeUtil::NextLocalMidnight(server::Now())) - server::Now() + 4 * kDay + kHour);
  Reload();
  // Chance may cost him a quarter: who had 1000 must be back at 750 at least. His victories are
  // counted from zero again, although there were some in midweek.
  EXPECT_GE(cupsOf(kBest), before * 3 / 4);
  EXPECT_EQ(victories(), 0);
  EXPECT_GT(midweek, 0);
  WithPlayer([](server::Call& call) { server::ChangeCups(call.world, call.me, kMuch); });
  int had = cupsOf(Me().uId);
  TurnClock next(kWeek);
  Reload();
  EXPECT_EQ(Mine().cup, had) << "he keeps them";
  EXPECT_GT(PlaceAtServer(), 1) << "and isn't first for ever";
  // The neighbours follow the player's 13000 cups, but the best must stay below 26000.
  EXPECT_LT(cupsOf(kBest), kMuch * 2);
}

// Even if another player looks first, or the world comes from an earlier version, whose neighbours always had
// the same cups.
TEST_F(LadderTest, ASeasonIsPaidForThePlaceAmongTheRivalsOfItsTime) {
  constexpr int kCups = 9000;
  SignInAt(60);
  int other = NewAccount(30);
  // Makes the other account the clear winner: 9000 cups in tier 17 and entered for the season,
  // while all the rest have 1000 in tier 14.
  auto play = [&] {
    server.WithWorld([&](server::World& world) {
      for (int uId : world.Players()) {
        BonDocument ladder = world.Player(uId).EnsureBonDocument("myLadder");
        ladder.Set("cup", uId == other ? kCups : 1000);
        ladder.Set("ladderId", uId == other ? 17 : 14);
        if (uId == other) ladder.Set("isEntry", 1);
      }
    });
  };
  auto state = [&] {
    std::pair<int, int> found;
    server.WithWorld([&](server::World& world) {
      const server::BonValue ladder = world.Player(other)["myLadder"];
      found = {ladder["status"].AsInt(), ladder["myLeagueNo"].AsInt()};
    });
    return found;
  };
  // What the other's record must show when the season is over: a reward that waits, for place 1.
  const std::pair first(int(server::kRewardWaits), 1);
  play();
  // Without the week the records look like those of an earlier version. The server must not take
  // that for a season that has ended.
  server.WithWorld([&](server::World& world) {
    for (int uId : world.Players()) world.Player(uId)["myLadder"].AsBonDocument().Remove("week");
  });
  Reload();
  EXPECT_NE(state(), first) << "the season of the update's day goes on";
  TurnClock monday(kWeek);
  // It is the signed-in player who looks first here, not the winner. The winner's place must be
  // settled all the same, before the rivals' new cups can push him down.
  Reload();
  EXPECT_EQ(state(), first);
  Let(other, New<UL_villagecp_ladder_getLeagueReward>());
  Reload();
  EXPECT_NE(state(), first) << "once";
}

TEST_F(LadderTest, ANewPlayersRivalsDontFollowTheCupsOfAnOldOne) {
  SignInAt(60);
  int other = NewAccount(10);
  auto cupsOf = [&](int uId) {
    int cups = 0;
    server.WithWorld([&](server::World& world) { cups = server::CupsOf(world, world.Player(uId)); });
    return cups;
  };
  int before = cupsOf(510);
  // An old player gets 20000 cups and a new one 50, in the same world. After the week the
  // neighbour 510 must stay low: from 40 cups he may reach 109 at most. The neighbour 532 must
  // follow the old player beyond 10000.
  server.WithWorld([&](server::World& world) {
    server::ChangeCups(world, world.Player(Me().uId), 20000);
    server::ChangeCups(world, world.Player(other), 50);
  });
  TurnClock monday(kWeek);
  Reload();
  EXPECT_LT(cupsOf(510), 2 * before + 30);
  EXPECT_GT(cupsOf(532), 10000);
}

// All who were young have had a master, and learned what he had to teach.
TEST_F(LadderTest, ABeginnerAmongGrownUpsMeetsOnlyWhoBegins) {
  constexpr int kGrown = 60, kYoung = 503, kDraws = 30;
  SignInAt(8);
  server.WithWorld([&](server::World& world) {
    for (int uId : world.Players()) {
      // Leaves the player and one neighbour young, so that there is exactly one fitting rival.
      if (uId == Me().uId || uId == kYoung) continue;
      server::GrowUp(world, world.Player(uId), kGrown);
      world.Player(uId).Remove("myLadder");  // made again from the level
    }
  });
  WithPlayer([&](server::Call& call) {
    // Rivals are drawn by luck, so one right draw would say little.
    for (int i = 0; i < kDraws; ++i) {
      EXPECT_EQ(server::PickRival(call).GetInt("uId"), kYoung);
      EXPECT_EQ(server::PickRaider(call).GetInt("uId"), kYoung);
    }
    // Now nobody fits any more. The draw must then take somebody unfit rather than fail.
    server::GrowUp(call.world, call.world.Player(kYoung), kGrown);
    EXPECT_NO_THROW(server::PickRival(call)) << "somebody always comes";
  });
}

TEST_F(LadderTest, WhoWinsMeetsStrongerRivalsUntilHeLoses) {
  constexpr int kFights = 25, kLost = 10;
  SignInAt(60);
  ChangeLadder([](BonDocument ladder) { ladder.Set("cup", 1500); });
  WithPlayer([](server::Call& call) {
    // The average over 25 draws, as single rivals differ too much to compare.
    auto strength = [&] {
      int cups = 0;
      for (int i = 0; i < kFights; ++i) cups += server::CupsOf(call.world, server::PickRival(call));
      return cups / kFights;
    };
    // Writes down results without fighting. The rival is drawn anew each time, so he already
    // answers to the results before. Counts down to 0, which makes exactly count rounds.
    auto fight = [&](int count, bool isWon) {
      while (--count >= 0) server::NoteFight(call.me, server::PickRival(call), isWon);
    };
    int atFirst = strength();
    EXPECT_LT(atFirst, 1200) << "easy ones";
    fight(kFights, true);
    int later = strength();
    EXPECT_GT(later, atFirst + 300);
    // Ten defeats must take back at least 300 of what 25 victories brought.
    fight(kLost, false);
    EXPECT_LT(strength(), later - 300);
  });
}

// Rivals are other players, too. Attacks that the server dropped would stay in the log until the next login.
TEST_F(LadderTest, TheLogShowsWhatCanBeSeenAgain) {
  constexpr int kKept = 8;
  SignInAt(30);
  OpenPanel<Ladder>("Ladder");
  Press("Ladder", "UI_按钮_关闭2");
  // Counted after the panel was opened once, so that attacks which came with the opening aren't
  // mistaken for those made below.
  int other = NewAccount(30), before = Me().myLadderAttack.Count();
  server.WithWorld([&](server::World& world) {
    for (int uId : world.Players())
      if (uId != Me().uId) world.Player(uId).Set("myformation", ",,,,,,,,");  // without defenders: no rivals
  });
  // Runs from 0 to 8, which is nine attacks: one more than the server keeps.
  for (int i = 0; i <= kKept; ++i) {
    server.WithWorld([&](server::World& world) {
      // Replaces the whole record, and with it any pause that the last attack left, so that the
      // other may attack again at once. The player's shield is taken away for the same reason.
      world.Player(other).Set("myLadder", BonDocument{{"cup", 100}, {"times", 1}});
      world.Player(Me().uId)["myLadder"].AsBonDocument().Set("shieldDateline", 0);
    });
    Let(other, New<UL_villagecp_ladder_attack>(",,,,1,,,,"));
  }
  OpenPanel<Ladder>("Ladder");
  ASSERT_EQ(Me().myLadderAttack.Count(), before + kKept + 1);
  int last = 0;
  for (auto [id, raid] : Me().myLadderAttack) {
    Let(Me().uId, New<UL_villagecp_ladder_viewReport>(id));
    last = id;
  }
  const TD_LadderReport& raid = *Me().myLadderAttack.Get(last);
  EXPECT_EQ(raid.fuId, other);
  EXPECT_FALSE(raid.fFMonsters.IsEmpty());
  // The sign of the cups must agree with the result, and the cups before the attack plus its
  // change must be what the player has now: 100 and -7 make 93.
  EXPECT_EQ(raid.win, raid.cup >= 0);
  EXPECT_EQ(Mine().cup, raid.myCup + raid.cup);
  int time = 0;
  // The attacks came within moments of each other. Rising times make the order certain, with the
  // last id as the newest.
  for (auto [id, report] : Me().myLadderAttack) report->dateline = ++time;
  Press("Ladder", "记录");
  Ladder::instance->ladderRevenge->刷新复仇数据源();
  EXPECT_EQ(Ladder::instance->ladderRevenge->ladderFighterDatas[0]->ladderReport->id, last) << "the latest";
  SavePicture("ladder_log");
  auto login = New<UL_manor_index>();
  // Marks the request as a login, which is when the server shortens the log: eight stay, the
  // newest among them.
  login->islogin = 1;
  Let(Me().uId, login);
  ChangePlayer([&](BonDocument player) {
    EXPECT_EQ(player["myLadderAttack"].AsBonDocument().Count(), kKept);
    EXPECT_FALSE(player["myLadderAttack"][Concat(last)].IsNone());
  });
}

// Signs in twice: first at level 12 with one defender, to be beaten, then at level 30 with strong
// pets, so that the revenge is won and stars fly.
TEST_F(LadderTest, ARevengeSendsItsStarsAcrossTheLog) {
  SignInAt(12, [](BonDocument player) {
    player.Set("myformation", ",,,,4");
    player["myLadder"].AsBonDocument().Set("cup", 300);
  });
  OpenPanel<Ladder>("Ladder");
  ASSERT_EQ(Me().myLadderAttack.Count(), 1);
  Press("Ladder", "UI_按钮_关闭2");
  SignInAt(30, [](BonDocument player) {
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 90);
  });
  OpenPanel<Ladder>("Ladder");
  Press("Ladder", "记录");
  Press("Ladder", "obj_Btn挑战");
  // Goes on whether or not the game asks before the fight.
  if (TryFind("MessageBox")) Confirm();
  ASSERT_TRUE(WatchFight().cfg->IsWin());
  LeaveFight();
  ASSERT_TRUE(WaitUntil([&] { return TryFind("LadderScoreAnim"); }));
  EXPECT_TRUE(Shows("Ladder", "防守界面")) << "the log is still open";
  SavePicture("ladder_revenge_stars");
  WaitUntil([&] { return !TryFind("LadderScoreAnim"); });
  EXPECT_FALSE(Shows("Ladder", "obj_Btn挑战"));
}

TEST_F(LadderTest, StarsFillABoxOfBoxes) {
  SignInAt(10);
  struct {
    const char *reward, *text;
  } const cases[] = {{"Gold:2", "金币 +220000"},         {"Food:1.5", "食物 +16500"},
                     {"Gold:10000", "金币 +1100000000"}, {"Food:0.00025", "食物 +2.75"},
                     {"Diamond:2.9", "钻石 +2"},         {"Cup:5", ""}};
  // At level 10 a unit of gold is 110000 and a unit of food 11000, so 2 gives 220000 and 0.00025
  // gives 2.75. Large sums are written out in full, diamonds lose their fraction, and an unknown
  // kind gives an empty text.
  for (auto [reward, text] : cases) EXPECT_EQ(StarReward::Read(reward).text.str(), text);
  ChangeLadder([](BonDocument ladder) {
    BonDocument box = ladder["ladderStar"].AsBonDocument();
    box.Set("fStar", 10);
    box.Set("status", 1);
  });
  OpenPanel<Ladder>("Ladder");
  SavePicture("ladder_box_full");
  Press("Ladder", "btn_箱子");
  WaitForServer();
  Wait(1);
  auto* boxes = Get<LadderStarRewardNew>("LadderStarRewardNew");
  ASSERT_EQ(boxes->lists.size(), 4u);
  // Each tap opens one box, and the panel must outlast all four. When nothing is left to open, one
  // more tap closes it.
  for (auto& box : boxes->lists) {
    EXPECT_TRUE(TryFind("LadderStarRewardNew"));
    Tap(&box->anime->Owner());
    Wait(0.5f);
    if (box == boxes->lists[1]) SavePicture("ladder_boxes");
  }
  Tap(&boxes->lists[0]->anime->Owner());
  Wait(0.4f);
  EXPECT_FALSE(TryFind("LadderStarRewardNew"));
  EXPECT_EQ(Ladder::StarBox()->fStar, 0);
  EXPECT_GT(Ladder::StarBox()->sTime, MainData::ServerTimeInt()) << "the next one takes its time";
  SavePicture("ladder_box_locked");
  kit::ExpectSameBooks(server);
}

// Two rewards take two taps, in the order of the reply, and a third closes the box. The icon is
// hidden meanwhile, and returns with the callback.
TEST_F(LadderTest, ASingleBoxGivesOneThingATap) {
  SignInAt(10);
  Node* icon = Node::Make("icon");
  icon->SetParent(ui);
  BonDocument reply{{"reward", server::BonArray{"Diamond:5", "monBall:3"}}};
  bool done = false;
  LadderStarReward::Show(reply, icon, [&] { done = true; });
  Wait(0.5f);
  EXPECT_FALSE(icon->IsActiveSelf());
  for (const char* text : {"钻石 +5", "怪兽球 +3"}) {
    Tap("LadderStarReward");
    Wait(0.4f);
    EXPECT_EQ(In("LadderStarReward", "rewardText")->Get<Text>()->GetText().str(), text);
  }
  SavePicture("ladder_box_single");
  Tap("LadderStarReward");
  Wait(0.5f);
  EXPECT_TRUE(done && icon->IsActiveSelf());
}

TEST_F(LadderTest, ASeasonEndsWithItsReward) {
  SignInAt(20);
  EXPECT_EQ(LadderInfomationRecordData::Parse("").Count(), 0);
  ChangeLadder([](BonDocument ladder) {
    // Marks the player as having taken part; without it there would be no reward to wait for.
    ladder.Set("isEntry", 1);
    ladder.Set("cup", 320);
    ladder.Set("ladderId", 12);
  });
  TurnClock later(kWeek);
  // The season is over and its reward not yet taken, so this loss must leave the 320 cups alone.
  WithPlayer(
      [](server::Call& call) { server::ChangeCups(call.world, call.me, -300); });  // by another account
  OpenPanel<Ladder>("Ladder");
  SavePicture("ladder_season_reward");
  ASSERT_EQ(Mine().status, 4);
  EXPECT_EQ(Mine().cup, 320) << "nobody attacks before the reward is taken";
  // Gives the client another place than the ranking would now. The reward shown for it must be
  // what the server pays, and taking it must bring the true place back.
  ChangeLadder([](BonDocument ladder) { ladder.Set("myLeagueNo", 10); });  // others have fallen since
  int diamonds = Me().FBMoney, reward = Ladder::SeasonReward();
  EXPECT_GT(reward, 0);
  Press("Ladder", "领");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, diamonds + reward);
  EXPECT_TRUE(Ladder::instance->isShow);
  EXPECT_EQ(Mine().myLeagueNo, PlaceAtServer());
  Press("Ladder", "历史");
  SavePicture("ladder_history");
  EXPECT_TRUE(Shows("LadderInfomationRecord", "段位"));
  Press("LadderInfomationRecord", "关");
  Press("Ladder", "段位表");
  SavePicture("ladder_tiers");
  // Each row has the name, the cups from which the tier begins, and the pay for place 1 and for
  // those from 2, 11, 51 and 101 on.
  EXPECT_EQ(Reads("LadderInfomationOwn2/窗口/listView"),
            "青铜竞技场|0+|100|60|40|25|10|白银竞技场|200+|200|120|80|50|20|黄金竞技场|500+|300|200|120|75|"
            "30|铂金竞技场|900+|400|300|160|100|40|钻石竞技场|1400+|500|400|200|125|50|大师竞技场|2000+|600|"
            "500|240|150|60");
  EXPECT_EQ(TextOf("LadderInfomationOwn2/窗口/我/金/金币奖励"), "30000");
  Press("LadderInfomationOwn2", "关");
  Press("Ladder", "排行榜");
  WaitForServer();
  SavePicture("ladder_ranking");
  auto* own = Get<LadderInfomationPage>("LadderInfomation");
  ASSERT_GT(own->ladderTops.Count(), 1);
  EXPECT_TRUE(std::ranges::is_sorted(own->ladderTops.Data(), std::greater(),
                                     [](const auto& row) { return row->ladderTop->cup; }));
  // Places count from one, rows from zero.
  EXPECT_EQ(own->ladderTops[Mine().myLeagueNo - 1]->ladderTop->uId, Me().uId);
}

TEST_F(LadderTest, WhoeverLooksOnWhileASeasonEndsGoesOn) {
  SignInAt(20);
  auto* ladder = OpenPanel<Ladder>("Ladder");
  // Holds the clocks until the test ends, since time must not fall back between the rounds.
  std::vector<std::unique_ptr<TurnClock>> passed;
  // Moves both sides to the same moment: the clock for the server, and fixTime for the client that
  // stays signed in. With one alone they would disagree about whether the season is over.
  auto passTo = [&](int moment) {
    int seconds = moment - server::Now();
    passed.push_back(std::make_unique<TurnClock>(seconds));
    MainData::fixTime += seconds;
  };
  // Somebody who only looks on, then a player who takes part, twice, so that a season follows one
  // whose reward was taken.
  for (bool tookPart : {false, true, true}) {
    ChangeLadder([&](BonDocument mine) { mine.Set("isEntry", int(tookPart)); });
    ASSERT_TRUE(ladder->天梯主界面->IsActive());
    // Copied now, because the record names the next season's end once the new one has begun.
    const int end = Mine().leagueTime->eTime;
    passTo(end + 300);
    const Node& next = tookPart ? *ladder->联赛奖励界面 : *ladder->联赛统计界面;
    // Nothing is reloaded or pressed here: the open panel has to notice the end by itself.
    WaitForAnswer([&] { return next.IsActive(); });
    Wait(0.5f);
    SavePicture(tookPart ? "ladder_season_ends" : "ladder_season_counting");
    EXPECT_FALSE(ladder->天梯主界面->IsActive());
    if (tookPart) Press("Ladder", "领");
    // 400 seconds after the last stop the counting is over too, and the main view must return by
    // itself.
    passTo(end + 700);
    WaitForAnswer([&] { return ladder->天梯主界面->IsActive() && ladder->挑战与冷却->Owner().IsActive(); });
    Wait(0.5f);
    EXPECT_FALSE(next.IsActive());
  }
  SavePicture("ladder_season_begins");
}

}  // namespace
}  // namespace game
