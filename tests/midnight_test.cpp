// Windows that tell what was done today, or can still be done, and are open at midnight.
#include <regex>

#include "core/calendar.h"
#include "core/text/split.h"
#include "data/player/role.h"
#include "data/seeds/tasks.h"
#include "guild/hall/guild_hall.h"
#include "guild/hall/rows.h"
#include "kit/guild.h"
#include "kit/screens.h"
#include "server/social/mentors.h"
#include "social/mentors/master_form.h"
#include "social/mentors/study_form.h"
#include "village/village_ui.h"

namespace game {
namespace {

using server::BonDocument;

// The tests set up a day that is used up, open a window, let the clock pass midnight and read the
// window again. Changes made through WithPlayer go to the server's record, so the client sees them
// after Reload.
class MidnightTest : public kit::GuildTest {
 protected:
  // A day on which all was done.
  void UseUpTheDay() {
    WithPlayer([](server::Call& call) {
      BonDocument me = call.me;
      for (const char* count : {"usedGoldTTimes", "usedManaTTimes", "usedDayLTimes"}) me.Set(count, 2);
      int today = call.world.TodaySince(), now = server::Now();
      me.Set("registerDate", now);
      server::Private(me).Set("loginGifts", BonDocument{{"0", now}});
      // The card runs from the start of today to one unit before the 31st day. Its string holds 30
      // characters, one for each day, with just the first marked.
      me.Set("mymcard", BonDocument{{"uId", call.uId()},
                                    {"startTime", today},
                                    {"endTime", today + 30 * kDay - 1},
                                    {"days", "1" + std::string(29, '0')}});
      me.Set(
          "myGemMachine",
          BonDocument{{"uId", call.uId()}, {"createDateline", now}, {"createLevel", 60}, {"drawTimes", 2}});
    });
    Reload();
    SD_DailyTarget& targets = *MainData::sd_allseeds()->DailyTarget();
    if (!Me().myDailyTarget) targets.CreateDailyTaget();
    // The record that CreateDailyTaget asks for arrives with an answer, and the calls below need
    // it to be there.
    WaitForAnswer([&] { return bool(Me().myDailyTarget); });
    targets.Logic();
    for (const char* target : {"dungeon", "feedPet", "collGoods", "collMoney", "gem", "train"})
      Me().UpdateDailyTaget(target, 9);
    WaitForServer();
  }
  std::string See(const char* screen) {
    // Matches 4:07 as well as 23:59:58. Countdowns run on between two readings and would make them
    // differ for no reason, so all become 0:00.
    static const std::regex kClock("\\d+(:\\d\\d)+");
    Node* window = TryFind(screen);
    // A window that closed itself still yields a text, so the reading can be compared without
    // touching a null node.
    return window ? std::regex_replace(kit::Read(*window), kClock, "0:00") : "it has gone\n";
  }
  void Open(const char* screen) {
    OpenScreen(screen, true);
    WaitForAnswer([&] { return TryFind(screen); });
    WaitForServer();
    Wait(0.6f);
  }
  // With the island on the screen.
  void LetADayPass() {
    auto* village = Panels()->GetBelow<VillageUI>();
    // Kept in the fixture, not in a local, so that the turned clock outlasts this call. A second
    // call adds a clock and leaves the first in place.
    days.push_back(std::make_unique<server::TurnClock>(kDay));
    HearTheTime();
    // Waiting just for the end would succeed at once, because the change has not begun yet when
    // the clock is turned.
    WaitForAnswer([&] { return village->IsChangingDay(); });
    WaitForAnswer([&] { return !village->IsChangingDay(); });
    WaitForServer();
    Wait(0.6f);
  }

 private:
  std::vector<std::unique_ptr<server::TurnClock>> days;
};

TEST_F(MidnightTest, WhatIsOpenShowsTheNewDay) {
  constexpr kit::MayDiffer kMayDiffer[] = {{"GemMachine", "order"}};  // of the gems on the wheel
  FillLists();
  EnterIsland();
  for (const char* screen : {"DailyTarget", "DailyMana", "DailyTreasury", "FlopUI", "GemMachine",
                             "LoginReward", "MoonCardBuyNewUI", "MoonCardUI", "SkyShop"}) {
    SCOPED_TRACE(screen);
    // Needed again for each screen: the screen before it moved the clock on, so what was used up
    // then belongs to an earlier day.
    UseUpTheDay();
    Open(screen);
    std::string before = See(screen);
    LetADayPass();
    std::string seen = See(screen);
    SavePicture(Concat("midnight_", screen));
    // Shows that midnight matters to this window. Without it, a window that tells nothing of the
    // day would pass the comparison below.
    EXPECT_TRUE(seen != before);
    TryFind(screen)->DestroyNow();
    // The old window is destroyed first, so this one is built on the new day. What it shows is the
    // measure for the one that stayed open.
    Open(screen);
    std::string difference = kit::Difference(screen, seen, See(screen), kMayDiffer);
    EXPECT_TRUE(difference.empty()) << difference;
    TryFind(screen)->DestroyNow();
  }
}

TEST_F(MidnightTest, FlowersAreCheapAgain) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 9);
    player.Set("FBMoney", 500);
  });
  EnterIsland();
  OpenCard(kNeighbour);
  std::string asked;
  // The first round notes the form's text and sends flowers. The second finds another text, lets
  // midnight pass with the form open, and expects the text of the first round again.
  for (bool isNext : {false, true}) {
    Press("Bar_FlowerShow", "trsBtn");
    std::string first = Reads("SendFlowerBarForm");
    if (isNext) {
      EXPECT_NE(first, asked) << "the second one costs more";
      LetADayPass();
      EXPECT_EQ(Reads("SendFlowerBarForm"), asked);
    }
    asked = first;
    Press("SendFlowerBarForm", "定");
    WaitForServer();
  }
}

TEST_F(MidnightTest, NobodyHasGivenTheGuildAnythingYet) {
  FillLists();
  Let(Me().uId, New<UL_villagecp_guild_build>(false, "main"));
  EnterIsland();
  OpenPanel<GuildMainUI>("Guild");
  // The highest gift in any row. An empty list or a text that is no number also gives 0, which is
  // why a value above 0 is required before midnight.
  auto given = [&] {
    int most = 0;
    for (auto* row : Find("GuildMainUI")->GetAllBelow<GuildMemListItemUI>())
      most = std::max(most, ParseInt(row->tx今日贡献值->GetText().view()).value_or(0));
    return most;
  };
  EXPECT_GT(given(), 0);
  LetADayPass();
  EXPECT_EQ(given(), 0);
}

// Each of them finds today's lesson.
TEST_F(MidnightTest, MastersAndDisciplesGoOnTheNextDay) {
  constexpr int kDisciples[] = {505, 506}, kMaster = 531;
  EnterIsland();
  // Bind takes the master first and the disciple second. Here the player is the disciple; further
  // down the player is the master.
  WithPlayer([&](server::Call& call) { server::Bind(call, call.world.Player(kMaster), call.me); });
  OpenPanel<StudyForm>("MentorUI");
  Press("StudyForm", "trsBtn接受传道");
  WaitForServer();
  EXPECT_FALSE(Shows("StudyForm", "trsBtn接受传道"));
  LetADayPass();
  SavePicture("midnight_study");
  Press("StudyForm", "trsBtn接受传道");
  WaitForServer();
  EXPECT_EQ(Reads("textClose亲密值"), "7 / 10");
  Press("StudyForm", "关");

  WithPlayer([&](server::Call& call) {
    // The player changes sides: the bond with the master goes, and two disciples take its place.
    server::Social(call.me).Remove("ships");
    call.me.Set("level", 60);
    for (int uId : kDisciples) server::Bind(call, call.me, call.world.Player(uId));
    // Marks a lesson as begun today with both disciples, so the button must be disabled until
    // midnight.
    for (const auto& ship : server::Ships(call.me))
      ship.value.AsBonDocument().Set("cgStartDateline", server::Now());
  });
  // The client's own list still holds the bond from the first half, so it is emptied before the
  // new ones are loaded.
  DataManager_Mentorship::myMentorshipList().Clear();
  Reload();
  auto* form = OpenPanel<MasterForm>("MentorUI");
  // Picks the second disciple, not the first, so that the check after midnight can tell a kept
  // choice from one that fell back to the start of the list.
  form->Choose(DataManager_Mentorship::instance()->dataApprenticeSelector[1]);
  EXPECT_FALSE(form->button传道->interactable);
  LetADayPass();
  SavePicture("midnight_master");
  EXPECT_EQ(DataManager_Mentorship::instance()->disciple->uIdA, kDisciples[1]);
  Press("MasterForm", "button传道");
  WaitForAnswer([&] { return Me().usedCGTimes == 1; });
}

}  // namespace
}  // namespace game
