// The schedule of the tournaments, and how the player stands in them.
#include "data/player/tournament.h"
#include "data/seeds/competition.h"
#include "data/seeds/rewards.h"
#include "tests/data_seeds_kit.h"

namespace game {
namespace {

// Sets up one tournament whose times are small round numbers, with a player of level 30 who
// belongs to its group of levels 20 to 40. Tests move the server time along this schedule and
// change master directly.
class TournamentTest : public SeedsTest {
 protected:
  TournamentTest() {
    auto table = New<SD_MasterFight>();
    table->isOpen = true;
    table->Mass = Row<SD_MasterFightMass>({{"step", 5}});
    table->NoN = Row<SD_Reward>({{"Gold", 100}, {"reputation", 10}});
    // The table knows two groups, but the running tournament is for the first one alone. A player
    // of level 50 therefore has a group and still can't take part in this one.
    table->Group = {Row<SD_MasterFightGroup>({{"MinLv", 20}, {"MaxLv", 40}}),
                    Row<SD_MasterFightGroup>({{"MinLv", 41}, {"MaxLv", 99}})};
    Tables().SetMasterFight(table);
    master = Player().MasterFight = New<TD_MasterFight>();
    master->mfTime = Row<TD_MasterFight_MFTime>({{"Enroll", 100},
                                                 {"EnrollEnd", 500},
                                                 {"MassShow", 1000},
                                                 {"_16", 5000},
                                                 {"_16End", 5600},
                                                 {"_8", 6000},
                                                 {"_8End", 6600},
                                                 {"end", 9000},
                                                 {"nextEnroll", 10000}});
    master->mfTime->group = Row<TD_MasterFight_Group>({{"MinLv", 20}, {"MaxLv", 40}});
    Player().level = 30;
  }
  // "WLW": the fights in order of their rounds, stored the other way round.
  void Fought(std::string_view results) {
    master->Mass = List<Ref<TD_MasterFight_Mass>>::NewEmpty();
    // Counting down adds the last round first: "WLW" is stored as rounds 3, 2, 1. Code that trusts
    // the order of the list instead of roundNo would fail the tests below.
    for (size_t i = results.size(); i-- > 0;) {
      auto fight = Row<TD_MasterFight_Mass>({{"roundNo", int(i) + 1}});
      fight->report = New<TD_MasterFight_MassReport>();
      fight->report->Result = New<TD_MasterFight_MassReport_Result>();
      fight->report->Result->Win = results[i] == 'W';
      master->Mass.Add(fight);
    }
  }
  Ref<TD_MasterFight> master;
};

TEST_F(TournamentTest, ReportsComeOnAGrid) {
  // The step of 5 is in minutes, so reports come every 300 seconds from MassShow at 1000. At 1000
  // the answer is 1000 itself, but at 1300 it is already 1600: the first point counts as still to
  // come, a later one as past.
  for (auto [now, next] : {std::pair{900, 1000}, {1000, 1000}, {1001, 1300}, {1300, 1600}}) {
    SetServerTime(now);
    EXPECT_EQ(master->Time海选下次刷战报时间(), next) << now;
  }
}

TEST_F(TournamentTest, SelectionPaysByPlaceAndEndsWithTheThirdLoss) {
  Fought("WLW");
  List<int> earned = master->Get累计奖励();
  // The won rounds 1 and 3 add up to 4. Four times the table's 100 Gold is 400, and four times its
  // 10 reputation is 40.
  EXPECT_EQ(earned[0], 400);
  EXPECT_EQ(earned[1], 40);
  // Two losses don't end the selection yet. "LWLL" below has the third, which decides even though
  // Last still says that the player got through.
  Fought("LWL");
  EXPECT_FALSE(master->Is海选被淘汰());
  master->Last = Row<TD_MasterFight_MF>({{"status", 2}, {"roundNo", 4}});
  EXPECT_TRUE(master->Is海选进级());
  Fought("LWLL");
  EXPECT_TRUE(master->Is海选被淘汰());
}

TEST_F(TournamentTest, FinalsCountDown) {
  struct {
    int now, answer;
    bool reload;
  } cases[] = {{4000, 5000, false}, {5100, 500, false}, {5600, 6000, true}, {6600, 0, true}};
  for (auto [now, answer, reload] : cases) {
    SetServerTime(now);
    EXPECT_EQ(master->Get决赛下一轮时间(), answer) << now;
    EXPECT_EQ(master->IsNeed决赛刷新(), reload) << now;
  }
}

TEST_F(TournamentTest, WatchersSeeTheIconFromTheFinalsOn) {
  struct {
    int now, level;
    bool enrolled, watches, icon;
  } cases[] = {{50, 30, false, false, false}, {200, 30, false, false, true}, {600, 30, false, true, false},
               {600, 30, true, false, true},  {600, 50, true, true, false},  {5000, 30, false, true, true},
               {9000, 30, true, false, false}};
  // Nobody watches before enrolling ends at 500, and the icon shows while it is open. At 600 just
  // the enrolled player of the right level has it; level 50 makes a watcher even of someone
  // enrolled. At 5000 the finals begin and watchers see it too, and from 9000 on it is gone for
  // everyone.
  for (auto [now, level, enrolled, watches, icon] : cases) {
    SetServerTime(now);
    Player().level = level;
    master->Enrolled = enrolled;
    EXPECT_EQ(master->Is围观者(), watches) << now << " level " << level;
    EXPECT_EQ(master->NeedShow小助手图标(), icon) << now << " level " << level;
  }
  Player().level = 50;
  EXPECT_EQ(master->Get我的组()->MaxLv, 99);
}

TEST_F(TournamentTest, NewcomersAreOfLevel60To90) {
  auto newcomers = New<TD_NewFight>();
  newcomers->nfTime = Row<TD_NewFight_NFTime>({{"EnrollEnd", 500}});
  newcomers->Last = Row<TD_NewFight_NF>({{"eligibilityTime", 10}, {"eligibilityTimeEnd", 20}});
  // Enrolling is still open until 500, yet whoever can't take part is a watcher already.
  SetServerTime(300);
  struct {
    int level, eligible;
    bool watches;
  } cases[] = {{59, 15, true}, {60, 15, false}, {90, 20, false},
               {91, 15, true}, {70, 21, true},  {70, 9, true}};
  // Both ranges include their ends: levels 60 to 90 and eligibility times 10 to 20. A player
  // outside either one watches.
  for (auto [level, eligible, watches] : cases) {
    Player().level = level;
    newcomers->EligibilityTime = eligible;
    EXPECT_EQ(newcomers->Is围观者(), watches) << level << " " << eligible;
  }
}

}  // namespace
}  // namespace game
