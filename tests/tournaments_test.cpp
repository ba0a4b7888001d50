// The daily tournaments, from phase to phase.
#include "chat/messages/message_manager.h"
#include "competition/tournament/enroll.h"
#include "competition/tournament/finals.h"
#include "competition/tournament/mass.h"
#include "core/time_util.h"
#include "engine/draw/image.h"
#include "kit/contest.h"
#include "net/requests/village_g_to_m.h"
#include "server/neighbours/neighbours.h"
#include "server/talk/talk.h"
#include "ui/panels/full_window.h"

namespace game {
namespace {

using server::BonDocument;

constexpr int kHour = 3600, kMinute = 60;

// TurnTo sets the hour, then OpenCup or GoOnWithCup brings up the screen that belongs to it: the
// first with freshly loaded data, the second in the running game. The window's name contains the
// phase, so opening it also tests that the server and the game agree on the phase.
class TournamentsTest : public kit::ContestTest {
 protected:
  ~TournamentsTest() override { clock_.reset(); }
  // Tomorrow, this many seconds after midnight.
  void TurnTo(int seconds) {
    // The old turn must end before the time is read, or its shift would be counted twice. At a
    // real 20:00, TurnTo(9 * kHour) turns by 4 + 9 hours, that is 46800 seconds. Seconds beyond 24
    // hours reach the days after: (24 + 11) * kHour is eleven o'clock on the second day.
    clock_.reset();
    int now = server::Now();
    clock_ = std::make_unique<server::TurnClock>(int(TimeUtil::NextLocalMidnight(now)) + seconds - now);
  }
  void SignInMighty(int level) {
    SignInAt(level, [](BonDocument player) {
      player.Set("uName", "林间小岛");
      // Documents are handles on the stored data, so Set reaches the player's own pet. With pets
      // this strong he wins his way to the title, which several tests count on.
      for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 120);
    });
  }
  // Closes what is open, and goes in by the door of the list of things to do.
  template <class Screen>
  Screen* OpenCup(const char* cup, const char* phase) {
    Leave();
    Reload();
    return Enter<Screen>(cup, phase);
  }
  // The same in a game that was open all the while, and has only heard what time it is.
  template <class Screen>
  Screen* GoOnWithCup(const char* cup, const char* phase) {
    Leave();
    HearTheTime();
    return Enter<Screen>(cup, phase);
  }
  void Leave() {
    FullWindowManager::Instence()->CloseImmediately();
    Wait(0.3f);
  }
  template <class Screen>
  Screen* Enter(const char* cup, const char* phase) {
    OpenScreen(cup);
    // For example "MasterFight_Enroll". If the cup is in another phase, this window doesn't appear
    // and the wait runs out.
    std::string window = Concat(cup, "_", phase);
    WaitForAnswer([&] { return TryFind(window) && TryFind(window)->IsActive(); });
    Wait(1.8f);
    WaitForServer();
    return Get<Screen>(window);
  }
  int Lit(const Ptr<Node>& parts) {
    // Asks for each part's own switch, whether or not the nodes above it are active.
    return int(std::ranges::count_if(parts->Children(), [](Node* part) { return part->IsActiveSelf(); }));
  }

 private:
  std::unique_ptr<server::TurnClock> clock_;
};

// One day of the cup: enrolment at 9:00, selection at 10:25 and 11:55, finals from 12:05, and the
// champion at 18:15. Each stage builds on what the player did in the one before.
TEST_F(TournamentsTest, FromEnrolmentToTheChampion) {
  TurnTo(9 * kHour);
  SignInMighty(25);
  auto* enrol = OpenCup<MasterFight_Enroll>("MasterFight", "Enroll");
  EXPECT_TRUE(enrol->button报名->interactable);
  SavePicture("cup_enrol");
  // Changed in the game alone, not on the server, to see the text of another group. It is set back
  // below, before he enrols.
  Me().level = 45;
  enrol->RefreshInfo();
  EXPECT_NE(enrol->textPage副标->GetText().view().find("30-59级"), std::string_view::npos)
      << "the player's group";
  Me().level = 25;
  EXPECT_EQ(Reads("MasterFight_Enroll/内容/trs_列表框"),
            "季军|4 万金币|200 声望|冠军|10 万金币|500 声望|亚军|6 万金币|300 声望");
  int diamonds = Me().FBMoney;
  Press("MasterFight_Enroll", "button报名");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, diamonds + 10);
  Press("MessageBox", "b_ok");
  EXPECT_FALSE(enrol->button报名->interactable);
  // Only the game's copy of the start is moved into the past. The screen must notice by itself
  // that enrolment is over, without being opened again.
  Me().MasterFight->mfTime->MassStart = MainData::ServerTimeInt() - 1;
  WaitForAnswer([&] { return TryFind("MasterFight_Mass") && TryFind("MasterFight_Mass")->IsActive(); });
  EXPECT_FALSE(TryFind("MasterFight_Enroll")) << "it hands over by itself";

  TurnTo(10 * kHour + 25 * kMinute);
  // Read before the screen is opened, because opening it brings the rewards of the fights fought
  // so far.
  int64_t gold = Me().money;
  auto* selection = OpenCup<MasterFight_Mass>("MasterFight", "Mass");
  SavePicture("cup_selection");
  EXPECT_EQ(selection->dataSource.Count(), 3) << "two fights, and the next one";
  EXPECT_EQ(Me().money - gold, 1500);
  EXPECT_EQ(TextOf("UIFCID_新人王大赛_海选_累计奖励"), "累计奖励  1500 金币、15 声望");
  TurnTo(11 * kHour + 55 * kMinute);  // until the finals begin
  OpenCup<MasterFight_Mass>("MasterFight", "Mass");
  SavePicture("cup_selected");
  Node* last = &Panels()->GetAllBelow<MasterFightMassLogbuchListItem>().back()->Owner();
  EXPECT_GT(OnScreen(last->FindDeep("UIF_新人王大赛_ITEM_海选进级")).h, 0) << "without scrolling";
  EXPECT_TRUE(Me().MasterFight->Is海选进级());

  TurnTo(12 * kHour + 5 * kMinute);
  auto* finals = OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  SavePicture("cup_finals_begin");
  EXPECT_EQ(Lit(finals->UIF_新人王大赛_FRAME_战报), 0) << "nothing is published yet";
  TurnTo(14 * kHour + 15 * kMinute);
  finals = OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  SavePicture("cup_finals_four");
  // By now the rounds of sixteen and of eight are decided: 8 + 4 = 12 reports, and four players
  // are left.
  EXPECT_EQ(Lit(finals->UIF_新人王大赛_FRAME_16棍), 8);
  EXPECT_EQ(Lit(finals->UIF_新人王大赛_FRAME_8棍), 4);
  EXPECT_EQ(Lit(finals->UIF_新人王大赛_FRAME_战报), 12);

  TurnTo(18 * kHour + 15 * kMinute);
  // Read again, since the prize for the title arrives as the screen opens.
  diamonds = Me().FBMoney;
  finals = OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  SavePicture("cup_champion");
  EXPECT_EQ(finals->label冠军名字->GetText(), Me().uName);
  int mine = finals->Get选手编号(Me().uId);
  auto tone = [&](int player) {
    return finals->UIF_新人王大赛_FRAME_选手->Child(player)->Get<Image>()->colour.r;
  };
  // Neighbouring numbers meet in the first round, 0 with 1 and 6 with 7, so flipping the lowest
  // bit gives his first opponent. That one has lost and must be darker.
  EXPECT_GT(tone(mine), tone(mine ^ 1)) << "who has won shines";
  EXPECT_EQ(Me().FBMoney, diamonds + 100);
  server.WithWorld([&](server::World& world) {
    auto letters = server::Social(world.Player(Me().uId))["letters"].AsBonArray();
    // The newest letter is the last. It is dated 18:10, when the final ended, and not 18:15, when
    // the player looked: hence the five minutes.
    const auto letter = letters.At(letters.Count() - 1);
    EXPECT_NE(letter["message"].AsString().str().find("冠军"), std::string::npos);
    EXPECT_NEAR(server::Now() - letter["dateline"].AsInt(), 5 * kMinute, 30) << "when the final had ended";
  });
}

// He is too late for today's cup, so from 18:30 on he is offered the next one. Its number is one
// higher, and it must stay the same through the evening and past midnight.
TEST_F(TournamentsTest, WhoComesInTheEveningEnrolsForTomorrow) {
  TurnTo(17 * kHour);
  SignInMighty(25);
  OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  int today = Me().MasterFight->d_Last_periodNo();
  TurnTo(18 * kHour + 30 * kMinute);
  auto* enrol = GoOnWithCup<MasterFight_Enroll>("MasterFight", "Enroll");
  EXPECT_EQ(Me().MasterFight->d_Last_periodNo(), today + 1);
  SavePicture("cup_enrol_evening");
  Press("MasterFight_Enroll", "button报名");
  WaitForServer();
  Press("MessageBox", "b_ok");
  SavePicture("cup_enrolled_evening");
  // 25 is one o'clock in the night. The first hour is tested with reloaded data, the second in a
  // game left open over midnight, where the enrolment must not be lost or counted on to another
  // day.
  for (int hour : {23, 25}) {
    TurnTo(hour * kHour);
    enrol = hour == 23 ? OpenCup<MasterFight_Enroll>("MasterFight", "Enroll")
                       : GoOnWithCup<MasterFight_Enroll>("MasterFight", "Enroll");
    EXPECT_EQ(Me().MasterFight->d_Last_periodNo(), today + 1) << hour;
    EXPECT_TRUE(Me().MasterFight->Enrolled && Me().MasterFight->NeedShow小助手图标()) << hour;
    EXPECT_FALSE(enrol->button报名->interactable) << hour;
  }
  TurnTo((24 + 11) * kHour + 55 * kMinute);
  GoOnWithCup<MasterFight_Mass>("MasterFight", "Mass");
  EXPECT_TRUE(Me().MasterFight->Is海选进级());
  // Now he has taken part, so the finals stay on show until midnight. The evening before, when he
  // had no part in the cup, enrolment was already open at 18:30.
  for (int hour : {19, 23}) {
    TurnTo((24 + hour) * kHour);
    auto* finals = OpenCup<MasterFight_Finals>("MasterFight", "Finals");
    EXPECT_EQ(finals->label冠军名字->GetText(), Me().uName) << "until midnight, at " << hour;
  }
  // One minute past the second midnight, the finished cup gives way to a new enrolment.
  TurnTo(48 * kHour + kMinute);
  EXPECT_TRUE(GoOnWithCup<MasterFight_Enroll>("MasterFight", "Enroll")->button报名->interactable);
}

TEST_F(TournamentsTest, AFinalOnTheScreenStaysThereInTheEvening) {
  TurnTo(18 * kHour + 5 * kMinute);
  SignInAt(25);
  auto* finals = OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  // Three seconds before the final ends. The clock then runs across that moment while the screen
  // is open, and the champion's name must appear without a reopening.
  TurnTo(18 * kHour + 10 * kMinute - 3);
  HearTheTime();
  WaitForAnswer([&] { return !finals->label冠军名字->GetText().IsEmpty(); });
  // Looks for the first match of the round of sixteen with a `win` of 1; there has to be one, as
  // nothing else ends the search. The reports of this round come first among the children, so the
  // same index serves for both.
  int match = 0;
  while (Me().MasterFight->Finals.Get(16)->reports[match]->win != 1) ++match;
  Tap(finals->UIF_新人王大赛_FRAME_战报->Child(match));
  WatchFight();
  LeaveFight();
}

TEST_F(TournamentsTest, TheLineTellsWhoCanStillEnrol) {
  const struct {
    int hour;
    bool isIn;  // by then, whether of this cup or of the next
    bool isTold;
  } cases[] = {{9, false, true},       {9, true, false},      {17, false, false},
               {17, true, false},      {19, true, false},     {24 + 19, false, true},
               {24 + 19, true, false}, {48 + 9, true, false}, {72 + 9, false, true}};
  TurnTo(9 * kHour);
  SignInAt(25);
  // The cases build on one another, since it is one player throughout. `isIn` enrols him if he
  // isn't enrolled yet, but false doesn't undo an earlier enrolment: the one made at 9 is still
  // there in the case for 17.
  for (auto [hour, isIn, isTold] : cases) {
    SCOPED_TRACE(Concat(hour, isIn ? " in" : ""));
    TurnTo(hour * kHour);
    WithPlayer([&](server::Call& call) {
      server::LookForNext(call, server::kMasterCup);
      bool wasIn = server::Tournament(call, server::kMasterCup)["Enrolled"].AsBoolean();
      if (isIn && !wasIn) server::Enrol(call, server::kMasterCup);
      // One line about this cup is enough; the other scrolling lines may be about anything.
      bool isSaid = false;
      for (const server::BonValue& line : server::ScrollingLines(call))
        isSaid |= line["message"].AsString().view().starts_with("武道大会");
      EXPECT_EQ(isSaid, isTold);
    });
  }
}

// At level 9 he gets the finals even at 19 and 23 o'clock, when others can already enrol for the
// next day. Level 10 is enough to enter, and the game has to notice the rise without a reload.
TEST_F(TournamentsTest, WhoMayNotEnterWatchesUntilHeMay) {
  TurnTo(17 * kHour);
  SignInAt(9);
  for (int hour : {17, 19, 23}) {
    TurnTo(hour * kHour);
    OpenCup<MasterFight_Finals>("MasterFight", "Finals");
  }
  ChangePlayer([](BonDocument player) { player.Set("level", 10); });  // he rises
  EXPECT_TRUE(GoOnWithCup<MasterFight_Enroll>("MasterFight", "Enroll")->button报名->interactable);
}

TEST_F(TournamentsTest, WhoseCupIsOverCanEnterAnotherAlsoAfterALongFlightWest) {
  TurnTo(17 * kHour);
  SignInMighty(25);
  ChangePlayer([](BonDocument player) {
    // Builds the record by hand: a cup he was enrolled for, numbered one day ahead of the local
    // date, as happens when the local time falls back on a flight. The next enrolment is already
    // due at 17:00, so by 19:00 he must be able to enter, whatever the number says.
    BonDocument record = server::Private(player)["cups"]["MasterFight"].AsBonDocument();
    record.Set("Enrolled", true);
    record["times"].AsBonDocument().Set("nextEnroll", server::Now());
    record.Set("no", record.GetInt("no") + 1);
  });
  TurnTo(19 * kHour);
  EXPECT_TRUE(GoOnWithCup<MasterFight_Enroll>("MasterFight", "Enroll")->button报名->interactable);
}

TEST_F(TournamentsTest, ASelectionThatHasBegunGoesOnThoughAnUpdateMovesItsHours) {
  constexpr int kEarlier = 4 * kHour;
  TurnTo(18 * kHour + 15 * kMinute);
  SignInMighty(65);
  OpenCup<NewFight_Enroll>("NewFight", "Enroll");
  ChangePlayer([](BonDocument player) {
    BonDocument record = server::Private(player)["cups"]["NewFight"].AsBonDocument();
    record.Set("Enrolled", true);
    // One fight on record makes this a selection that has begun. Without it, it would be no more
    // than an enrolment whose hours have changed.
    record.Set("fights", server::BonArray{BonDocument{{"uId", 501}, {"win", true}}});
    BonDocument times = record["times"].AsBonDocument();
    for (const char* moment : {"EnrollEnd", "MassStart", "MassShow", "MassEnd"})
      times.Set(moment, times.GetInt(moment) - kEarlier);
  });
  TurnTo(19 * kHour + 5 * kMinute);
  OpenCup<NewFight_Mass>("NewFight", "Mass");
  // The fights are those of 18:10, 18:20, 18:30, 18:40, 18:50 and 19:00. Going by the shifted
  // hours, the selection would have started four hours earlier and the number would be another.
  EXPECT_EQ(Me().NewFight->Mass.Count(), 6) << "every ten minutes since 18:10";
}

TEST_F(TournamentsTest, AStrongerGroupIsEasierAtFirst) {
  // What a cup adds to the form when the player gets through the selection, and what it takes away
  // when he doesn't. The fights may go either way, so both results are accepted: an expected 75
  // becomes 80 or 69.
  constexpr int kThrough = 5, kOut = -6;
  // Coming into a higher group lowers the form to 75 at most: 110 becomes 75, while 60 stays. In
  // the same group as last time (level 45, group 30), or with no group on record (-1), it stays at
  // 110.
  const struct {
    int level, lastGroup, form, expected;
  } cases[] = {
      {30, 10, 110, 75}, {60, 30, 110, 75}, {30, 10, 60, 60}, {45, 30, 110, 110}, {30, -1, 110, 110}};
  SignInAt(25);
  for (const auto& [level, lastGroup, form, expected] : cases) {
    TurnTo(9 * kHour);
    SignInAt(level);
    WithPlayer([&](server::Call& call) {
      // Every case starts without any cups, so nothing is left from the one before. The form is
      // written after enrolling, into the record that enrolling has made anew.
      server::Private(call.me).Remove("cups");
      server::Enrol(call, server::kMasterCup);
      BonDocument kept = server::Private(call.me)["cups"].AsBonDocument().EnsureBonDocument("form");
      kept.Set("MasterFight", form);
      if (lastGroup >= 0) kept.Set("MasterFightGroup", lastGroup);
    });
    TurnTo((24 + 9) * kHour);
    WithPlayer([&](server::Call& call) {
      // Asking for the cup on the next morning settles the one of the day before, and that writes
      // the new form read below.
      server::Tournament(call, server::kMasterCup);
      int now = server::Private(call.me)["cups"]["form"]["MasterFight"].AsInt();
      EXPECT_TRUE(now == expected + kThrough || now == expected + kOut) << level << ": " << now;
    });
  }
}

TEST_F(TournamentsTest, EveryMatchCanBeWatchedAgain) {
  TurnTo(11 * kHour + 55 * kMinute);
  SignInAt(70);
  // While the server is silent, the window may show its title and nothing else: no names or
  // results left over from its layout.
  WhileSilent([&] {
    OpenScreen("NewFight");
    Wait(2);
    SavePicture("newcomers_silent");
    for (const std::string& text : Texts("NewFight_Finals"))
      EXPECT_EQ(text, "新人王大赛") << "is known already";
  });
  auto* finals = OpenCup<NewFight_Finals>("NewFight", "Finals");
  SavePicture("newcomers_finals");
  // All rounds are over: 8 + 4 + 2 + 1 = 15 reports. The last one, child 14, is the final, so its
  // replay must name the champion as the winner.
  ASSERT_EQ(Lit(finals->UIF_新人王大赛_FRAME_战报), 15);
  std::string winner = finals->label冠军名字->GetText().str();
  Wait(0.4f);
  Tap(finals->UIF_新人王大赛_FRAME_战报->Child(14));
  WatchFight();
  SavePicture("cup_match");
  EXPECT_TRUE(In("NewFightResultUI", "winDrops")->Get<Text>()->GetText().str().starts_with(winner));
  LeaveFight();
  Tap(finals->UIF_新人王大赛_FRAME_选手->Child(3));
  Wait(0.5f);
  EXPECT_TRUE(TryFind("PopButtonGroup")) << "what can be done about a player";
}

TEST_F(TournamentsTest, AReplayEndsAsTheMatchDid) {
  TurnTo(11 * kHour + 55 * kMinute);
  SignInAt(12);
  WithPlayer([](server::Call& call) {
    // Fetched before the levels change, so the results are settled by the old strengths.
    const server::BonValue finals = server::Tournament(call, server::kNewcomersCup)["Finals"];
    for (int uId : call.world.Players()) {  // since then the weak have become strong, and the strong weak
      BonDocument player = call.world.Player(uId);
      // Mirrors the level: a neighbour of 80 falls to 20, and one of 20 rises to 80. A replay that
      // used today's pets would often end the other way round.
      if (server::IsNeighbour(player)) server::GrowUp(call.world, player, 100 - player.GetInt("level"));
    }
    int watched = 0;
    for (const char* round : {"16", "8", "4", "1"}) {
      for (const server::BonValue& match : finals[round]["reports"].AsBonArray()) {
        BonDocument report = server::MatchReport(call, server::kNewcomersCup, match["frId"].AsInt());
        EXPECT_EQ(server::IsWon(report), match["win"].AsInt() == 1) << match["frId"].AsInt();
        ++watched;
      }
    }
    // Without this count, rounds with no reports would pass unnoticed, as the loops above would
    // check nothing.
    EXPECT_EQ(watched, 15);
  });
}

// An earlier version had other rules.
TEST_F(TournamentsTest, AMatchThatWouldEndOtherwiseNowIsntShown) {
  // The first two matches of the round of sixteen. The result of the first is turned round below,
  // the second is left alone to show that only the match that no longer fits is refused.
  constexpr int kFirst = 1600, kSecond = 1601;
  TurnTo(11 * kHour + 55 * kMinute);
  SignInAt(12);
  WithPlayer([](server::Call& call) {
    // Asked for first, because this puts the finals into the player's record, where the next lines
    // change them.
    server::Tournament(call, server::kNewcomersCup);
    const server::BonValue cup = server::Private(call.me)["cups"]["NewFight"];
    BonDocument match = cup["finals"]["16"][0].AsBonDocument();
    match.Set("win", !match["win"].AsBoolean());
    EXPECT_THROW(server::MatchReport(call, server::kNewcomersCup, kFirst), server::Refusal);
    EXPECT_NO_THROW(server::MatchReport(call, server::kNewcomersCup, kSecond));
  });
}

// Even for a player who raises his pets half as far as the others.
TEST_F(TournamentsTest, ThereIsSomethingToWinForEverybody) {
  // The first 20 days only let the form settle; the last 30 are counted.
  constexpr int kDays = 50, kLately = 30;
  TurnTo(9 * kHour);
  SignInAt(60, [](BonDocument player) {
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 35);
  });
  int through = 0;
  std::map<int, int> champions;
  for (int day = 0; day < kDays; ++day) {
    // Turns add up: this one moves on by whole days from nine o'clock, and the next one by ten
    // hours more, to 19:00. Both end with the round, the later one first, so each day is reckoned
    // from the same morning.
    server::TurnClock morning(day * 24 * kHour);
    WithPlayer([](server::Call& call) { server::Enrol(call, server::kMasterCup); });
    server::TurnClock evening(10 * kHour);
    WithPlayer([&](server::Call& call) {
      // Has to be asked for on the uncounted days too, since this is what plays the cup and moves
      // the form on.
      BonDocument cup = server::Tournament(call, server::kMasterCup);
      if (day < kDays - kLately) return;
      // A selection with all 8 entries counts as one he got through.
      through += cup["Mass"].AsBonArray().Count() == 8;
      const server::BonValue last = cup["Finals"]["1"]["reports"][0];
      // `win` tells whether side A has won; otherwise the champion is side B.
      ++champions[last[last["win"].AsInt() ? "A" : "B"]["uId"].AsInt()];
    });
  }
  // He must get through on 12 to 24 of the 30 days, so neither hardly ever nor nearly always.
  // Nobody, himself included, may be champion more than 10 times.
  EXPECT_GE(through, kLately * 2 / 5);
  EXPECT_LE(through, kLately * 4 / 5);
  for (auto [uId, times] : champions) EXPECT_LE(times, kLately / 3) << uId;
}

TEST_F(TournamentsTest, FinalistsAreOfTheLevelsThatTheCupIsFor) {
  TurnTo(11 * kHour + 55 * kMinute);
  SignInAt(12);
  struct {
    const server::Cup& cup;
    int lowest, highest;
  } const cases[] = {{server::kNewcomersCup, 21, 60}, {server::kMasterCup, 7, 32}};
  // The order matters: at 11:55 the newcomers' finals are there already, while those of the other
  // cup only begin at noon, so the clock moves on for the second case.
  for (const auto& [cup, lowest, highest] : cases) {
    if (&cup == &server::kMasterCup) TurnTo(12 * kHour + 5 * kMinute);
    WithPlayer([&](server::Call& call) {
      const server::BonValue first = server::Tournament(call, cup)["Finals"]["16"]["reports"];
      // Leaves only the lambda, so the other cup is still tested if this one fails.
      ASSERT_EQ(first.AsBonArray().Count(), 8) << cup.title;
      for (const server::BonValue& match : first.AsBonArray()) {
        for (const char* side : {"A", "B"}) {
          int level = call.world.Player(match[side]["uId"].AsInt()).GetInt("level");
          EXPECT_GE(level, lowest) << cup.title;
          EXPECT_LE(level, highest) << cup.title;
        }
      }
    });
  }
}

TEST_F(TournamentsTest, NobodyStaysANewcomerForEver) {
  TurnTo(11 * kHour + 55 * kMinute);
  SignInAt(75);
  // Comes on top of the turn above, so it is 11:55 again, a year later. The neighbours have had
  // that long to outgrow the cup.
  server::TurnClock nextYear(365 * 24 * kHour);
  Reload();
  WithPlayer([](server::Call& call) {
    int newcomers = 0;
    const server::BonValue first = server::Tournament(call, server::kNewcomersCup)["Finals"]["16"]["reports"];
    for (const server::BonValue& match : first.AsBonArray()) {
      for (const char* side : {"A", "B"}) {
        int level = call.world.Player(match[side]["uId"].AsInt()).GetInt("level");
        EXPECT_LE(level, server::kNewcomersCup.maxLevel);
        // Finalists below the lowest level are allowed as a stopgap, but at least 5 of the 16 must
        // really belong to the cup. Nobody may be above its highest level.
        newcomers += level >= server::kNewcomersCup.minLevel;
      }
    }
    EXPECT_GE(newcomers, 5);
  });
}

TEST_F(TournamentsTest, ResultsThatGetLostAreAskedForAgain) {
  TurnTo(10 * kHour + 25 * kMinute);
  SignInMighty(25);
  ChangePlayer([](BonDocument player) {
    server::Private(player)["cups"]["MasterFight"].AsBonDocument().Set("Enrolled", true);
  });
  auto* selection = OpenCup<MasterFight_Mass>("MasterFight", "Mass");
  constexpr int kTries = 3;
  ExpectErrors();  // in the log alone
  server.Misbehave("villagecp/mfight/getmfInfo", server::LocalServer::Fault::Dropped, kTries);
  // Counted after the screen has opened, so its own requests don't matter.
  int before = Asked("gs villagecp/mfight/getmfInfo");
  // Makes the next look at the results due in a second. Three requests are dropped and the fourth
  // is answered, hence kTries + 1 below.
  selection->time下次刷战报时间 = MainData::ServerTimeInt() + 1;
  WaitForAnswer([&] { return Asked("gs villagecp/mfight/getmfInfo") == before + kTries + 1; });
  EXPECT_FALSE(MainData::isError);
  WaitForAnswer([&] { return !selection->指令获取数据; });
}

TEST_F(TournamentsTest, NoneLocksItsPlayerOut) {
  constexpr int kBeforeTheFirst = 20390 * 86400 + 12 * kHour;
  // Puts one odd value into the record on the server and loads the game again. It passes if the
  // player still gets in and has a cup.
  auto change = [this](const char* field, const server::BonValue& value) {
    ChangePlayer([&](BonDocument player) {
      BonDocument record = server::Private(player)["cups"]["MasterFight"].AsBonDocument();
      record.Set("Enrolled", true);
      record.Set(field, value);
    });
    // Otherwise the old object would still be there after the reload, and the check below would
    // prove nothing.
    Me().MasterFight = nullptr;
    Reload();
    ASSERT_TRUE(Me().MasterFight) << field;
  };
  SignInAt(25);
  {
    // Holds for this block only: the game is loaded, and the record changed, at a time before the
    // first cup. The turn is reckoned from the present time, so it lands on that moment exactly.
    server::TurnClock wrong(kBeforeTheFirst - server::Now());
    Reload();
    change("paid", false);
  }
  TurnTo(12 * kHour);
  change("paid", false);
  // Must be announced before the change, since the reload inside it already writes the error.
  kit::ExpectError("begins anew");
  change("fights", "damaged");
  // `change` has set this to true. That it is false now shows that the whole damaged record was
  // replaced, not just the fights.
  EXPECT_FALSE(Me().MasterFight->Enrolled);
}

}  // namespace
}  // namespace game
