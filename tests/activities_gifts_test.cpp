// Gifts of the day, the cards, and levels that pay.
#include "activities/gifts/charge_mana.h"
#include "activities/gifts/check_in.h"
#include "activities/gifts/flop.h"
#include "activities/gifts/login_reward.h"
#include "activities/rush/level_rank.h"
#include "activities/rush/level_rush.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/seeds/player_level.h"
#include "engine/widgets/button.h"
#include "kit/island.h"
#include "server/purse.h"
#include "ui/screens.h"

namespace game {
namespace {

using server::BonDocument;

// Plays through the daily gifts, the cards and the level rewards as a player would. Each test puts
// a player into a chosen state, reloads so that the client starts from it, opens one panel and
// compares what it shows, or what a tap brings, with Me(), the client's own copy of the player.
// Preparation has to come before the reload, and a value that a tap will change has to be read
// before that tap.
class GiftsTest : public kit::IslandTest {
 protected:
  bool IsOpen(const char* name) { return TryFind(name) != nullptr; }
};

TEST_F(GiftsTest, CheckingInGivesTheGiftOfTheDayOnce) {
  ChangePlayer([](BonDocument player) {
    // Four full days have passed but only three gifts were taken, so the fourth entry, worth 4000,
    // is today's.
    player.Set("mywreward", BonDocument{{"days", 3}, {"startTime", server::Now() - 4 * 86400}});
  });
  Reload();
  auto* panel = OpenPanel<CheckIn>("CheckIn");
  ASSERT_TRUE(panel);
  SavePicture("check_in");
  EXPECT_EQ(Reads("trs_ListParent"), "第1天|1000|第2天|2000|第3天|30|今天|4000|第5天|5000|第6天|45|第7天|50");
  EXPECT_EQ(panel->checkInListViews.size(), 7u);
  int shown = 0;
  for (const auto& day : panel->checkInListViews) {
    // The count starts at 0: entries 0 to 2 are taken, 3 is today, and 4 to 6 carry neither mark.
    EXPECT_EQ(day->已领取->IsActiveSelf(), shown < 3) << shown;
    EXPECT_EQ(day->今天->IsActiveSelf(), shown == 3) << shown;
    ++shown;
  }
  int64_t gold = Me().money;
  Tap("CheckIn/窗口/领");
  WaitForServer();
  EXPECT_EQ(Me().money - gold, 4000) << panel->todayMsg.str();
  EXPECT_TRUE(Me().mywreward->is今日已签());
  EXPECT_FALSE(IsOpen("CheckIn"));
  Reload();
  OpenScreen("CheckIn");
  WaitForServer();
  EXPECT_FALSE(IsOpen("CheckIn")) << "one gift a day";
}

TEST_F(GiftsTest, NewcomersAreGivenSomethingOnTheFirstDays) {
  // Registered 86400 seconds ago means one day, so the second entry, index 1, is today's.
  ChangePlayer([](BonDocument player) { player.Set("registerDate", server::Now() - 86400); });
  Reload();
  auto* panel = OpenPanel<LoginReward>("LoginReward");
  ASSERT_TRUE(panel);
  SavePicture("login_reward");
  EXPECT_EQ(Reads("trs_ListParent"),
            "第1天|金币 5000 钻石 30 |今天|食物 1500 怪兽球 10 |第3天|钻石 100 声望 50 体力 50 ");
  EXPECT_FALSE(panel->已领);
  EXPECT_TRUE(panel->listItems[1]->IsToday());
  EXPECT_EQ(panel->listItems[1]->image_图标->picture, panel->listItems[1]->sprite_礼盒) << "two things";
  int balls = Me().monBallNum;
  Tap("LoginReward/窗口/领");
  WaitForServer();
  EXPECT_EQ(Me().monBallNum, balls + 10);
  EXPECT_TRUE(panel->已领);
  Reload();
  EXPECT_TRUE(Me().GetCurLoginRewardItem()->已领) << "the server remembers";
  // The same button that gave the reward now only closes the panel.
  Tap("LoginReward/窗口/领");
  Wait(0.4f);
  EXPECT_FALSE(IsOpen("LoginReward"));
}

TEST_F(GiftsTest, StaminaIsFreeAtSetTimesUpToTwoHundred) {
  SignIn();
  Me().Enable()->体力奖励()->SetEnabled(true);
  Reload();
  auto* panel = OpenPanel<ChargeMana>("ChargeMana");
  ASSERT_TRUE(panel);
  SavePicture("free_stamina");
  // This changes the client's number alone. At 200 the tap is refused with a message; 199 is the
  // highest that still passes.
  Me().mana = 200;
  Tap("ChargeMana/窗口/领取按钮");
  Wait(0.2f);
  EXPECT_EQ(TextOf("InfoBox"), "体力很足，用掉一些再来");
  Me().mana = 199;
  Tap("ChargeMana/窗口/领取按钮");
  WaitForServer();
  // The answer replaces the client's 199: the server had 100 and adds 30.
  EXPECT_EQ(Me().mana, 130) << "what the server knows, and 30";
  EXPECT_FALSE(panel->领取按钮->interactable) << "until the next time";
  SavePicture("free_stamina_later");
}

TEST_F(GiftsTest, CardsAreTurnedOneByOneOrAllTogether) {
  ChangePlayer([](BonDocument player) {
    player.Set("vipLevel", 2);
    // One used and four left make five chances a day at this VIP level. The tap below uses one,
    // the automatic run the other three.
    player.Set("usedDayLTimes", 1);
  });
  Reload();
  auto* panel = OpenPanel<FlopUI>("FlopUI");
  ASSERT_TRUE(panel);
  SavePicture("cards");
  ASSERT_EQ(panel->LeftTimes(), 4);
  Tap(&panel->items[4]->Owner());
  WaitForAnswer([&] { return panel->sm.curState == FlopUI::State::全部显示; });
  Wait(0.1f);
  SavePicture("cards_open");
  EXPECT_EQ(TextOf("leftTimesText"), "3");
  for (const auto& card : panel->items) EXPECT_TRUE(card->Data());
  // While all cards lie open, a tap on any one turns the whole set back: card 0 is tapped, and
  // card 4 loses its data too.
  Tap(&panel->items[0]->Owner());
  EXPECT_EQ(panel->sm.curState, FlopUI::State::等待摸奖);
  EXPECT_FALSE(panel->items[4]->Data());
  Tap("FlopUI/窗口/自");
  // Waiting for the start first is needed, or the next wait would be over before the run has
  // begun.
  WaitForAnswer([&] { return panel->isAuto; });
  WaitUntil([&] { return !panel->isAuto; });
  EXPECT_EQ(panel->LeftTimes(), 0);
  Tap(&panel->items[0]->Owner());
  Wait(0.2f);
  EXPECT_EQ(TextOf("InfoBox"), "今天的机会已经用完了");
  EXPECT_EQ(Me().usedDayLTimes, 5);
}

TEST_F(GiftsTest, ReachingALevelInTimeBringsAPet) {
  SignIn();
  WithPlayer([&](server::Call& call) {
    // Level 12 meets the first goal of 10 but not the second of 20.
    server::GainExperience(call, 8000);
    ASSERT_EQ(call.me.GetInt("level"), 12);
  });
  // The login comes after the three days of the first goal, yet its reward can still be claimed,
  // because the level was reached in time.
  server::TurnClock later(4 * 86400);  // only now comes the next login
  Reload();
  auto* panel = OpenPanel<LevelRush>("LevelRush");
  ASSERT_TRUE(panel);
  SavePicture("level_rush");
  EXPECT_EQ(Reads("LevelRush/窗口/info"),
            "在规定的天数里升到等级，就能把它们带回家： 1. 注册后 3 天内升到 10 级，得到 章鱼哥 和 50 钻石 "
            "2. 注册后 7 天内升到 20 级，得到 烈焰小龙 和 100 钻石 3. 注册后 15 天内升到 30 级，得到 独角兽 "
            "和 200 钻石");
  using State = LevelRushRewardListitem::State;
  EXPECT_EQ(panel->items[0]->state, State::可领取);
  EXPECT_EQ(panel->items[1]->state, State::进行中);
  int pets = Me().mypets.Count(), diamonds = Me().FBMoney;
  Tap("LevelRush/窗口/items/一/switcher/可领取");
  WaitForServer();
  EXPECT_EQ(panel->items[0]->state, State::已领取);
  EXPECT_EQ(Me().mypets.Count(), pets + 1);
  EXPECT_EQ(Me().FBMoney, diamonds + 50);
  EXPECT_TRUE(IsOpen("GachaPet"));
  // Too late for the second one.
  Me().registerDate = MainData::ServerTimeInt() - 8 * 86400;
  // The date was changed on the client only, so the panel must work out its states again: 8 days
  // are more than the 7 allowed.
  panel->Refresh();
  EXPECT_EQ(panel->items[1]->state, State::未达标);
}

TEST_F(GiftsTest, TheRankingShowsWhoIsAhead) {
  ChangePlayer([](BonDocument player) { player.Set("level", 99); });
  Reload();
  auto* panel = OpenPanel<LevelRankUI>("LevelRankUI");
  ASSERT_TRUE(panel);
  SavePicture("level_ranking");
  EXPECT_EQ(panel->text_我的排行->GetText(), "我的排行榜: 第1名");
  EXPECT_TRUE(std::ranges::is_sorted(Me().myActRushLv->ranking.Data(), std::greater(),
                                     [](const auto& player) { return player->lv; }));
  // An empty list would count as sorted too, so at least six rows are asked for.
  EXPECT_GT(panel->listView->dataSource.Count(), 5);
  Tap("LevelRankUI/窗口/问");
  Wait(0.3f);
  SavePicture("level_ranking_help");
}

}  // namespace
}  // namespace game
