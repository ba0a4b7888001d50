// Convoys: sending, waiting, robbing.
#include "competition/escort/escort.h"

#include "competition/escort/info_box.h"
#include "data/player/activity.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "engine/draw/image.h"
#include "engine/draw/window.h"
#include "engine/resource/resource.h"
#include "kit/calls.h"
#include "kit/contest.h"
#include "kit/screens.h"

namespace game {
namespace {

using server::BonDocument;

// Plays convoys through the game's own screens against the test server: a test signs in, opens the
// panel, presses buttons, waits for the answer and compares the player's data with what is shown.
// Data are prepared in two ways. ChangePlayer alters the server's copy, which the client sees
// after Reload; writing to Me() or Mine() alters the client alone, so a refusal that follows has
// to come from the client. Later steps build on what earlier ones left behind, so their order
// within a test matters.
class EscortTest : public kit::ContestTest {
 protected:
  TD_Escort& Mine() { return *Me().myEscort; }
  Escort& OpenConvoys() { return *OpenPanel<Escort>("Escort"); }
  // Skips the player's own convoy and those robbed twice already. Of equal levels the first is
  // kept, since the comparison is strict. The Ref stays empty if nobody qualifies, so the caller
  // has to check it.
  Ref<EscortInfo> TheWeakest(Escort& screen) {
    Ref<EscortInfo> found;
    for (const auto& convoy : screen.escortInfos) {
      bool mayBeRobbed = convoy->uId != Me().uId && convoy->robedTimes < 2;
      if (mayBeRobbed && (!found || convoy->level < found->level)) found = convoy;
    }
    return found;
  }
};

// With these rules 24 against 15 is nine levels apart, short of a span of 10, and still yields the
// full half of 1000. 40 against 15 yields 300, 200 against 1 stops at 0 instead of going below,
// and half of a load of 1 is expected as 0. A stronger owner brings no more than the half.
TEST_F(EscortTest, TheGainShrinksWithEachSpanOfLevels) {
  SignIn();
  SD_EscortRob& rule = *MainData::sd_allseeds()->escort()->rob;
  rule.baseProfitRate = 50;
  rule.levelSpan = 10;
  rule.decreaseProfitRate = 20;
  struct {
    int mine, owner, load, gain;
  } const cases[] = {
      {40, 15, 1000, 300}, {10, 50, 1000, 500}, {24, 15, 1000, 500}, {200, 1, 1000, 0}, {10, 10, 1, 0}};
  for (auto& each : cases) {
    Me().level = each.mine;
    EscortInfo convoy;
    convoy.level = each.owner;
    convoy.money = each.load;
    EXPECT_EQ(convoy.得到打劫成功获得金钱(), each.gain) << each.mine << " " << each.owner;
  }
}

TEST_F(EscortTest, TheSeaFillsAWindowThatIsResized) {
  for (int level : {30, 140}) {  // the coasts to the left, and to the right
    SignInAt(level);
    Escort& screen = OpenConvoys();
    for (Vec2 size : {Vec2{1700, 720}, {960, 720}, {1280, 720}}) {
      Window::Open({"tests", size, false, false});
      Frames(2);
      Rect sea = screen.mapRoot->WorldRect();
      // The stage has its origin in the middle, so its left edge is at minus half the width. One
      // unit is allowed for rounding.
      EXPECT_LE(sea.x, -Stage::ScreenSize().x / 2 + 1) << level << " " << size.x;
      EXPECT_GE(sea.Right(), Stage::ScreenSize().x / 2 - 1) << level << " " << size.x;
    }
    screen.Btn_关闭();
    Wait(1);
  }
}

TEST_F(EscortTest, AConvoySailsAndBringsItsLoad) {
  SignInAt(30, [](BonDocument player) { player.Set("FBMoney", 500); });
  Escort& screen = OpenConvoys();
  EXPECT_GT(screen.escortInfos.Count(), 3);
  kit::ExpectNearerInFront<EscortListItem>(screen.Owner());
  SavePicture("escort");
  Rect door = OnScreen(In("Escort", "UI_按钮_绿l"));
  // Near the corner: 0.4 of the button's size from its centre, where 0.5 would be the edge. The
  // comma keeps the single frame inside the loop, so that the second tap comes while the ships are
  // just opening.
  for (int taps = 0; taps < 2; ++taps) TapAt(door.Centre() + Vec2{door.w, door.h} * 0.4f), Frames(1);
  Wait(0.5f);
  EXPECT_EQ(Mine().escortTimes, 0) << "nobody has seen the ships";
  SavePicture("escort_ships");
  EXPECT_EQ(TextOf("EscortSelectBox/窗口/行程/押镖时间"), "00:10:00");
  EXPECT_EQ(Reads("EscortSelectBox"),
            "选择商船|小木船|商船|高级商船|豪华商船|传奇商船|…|到港可得 2400 金币、600 "
            "食物|召来传奇商船|50|开始护送");
  Press("EscortSelectBox", "开始护送");
  WaitForServer();
  EXPECT_EQ(Mine().escortTimes, 1);
  EXPECT_FALSE(screen.护送->IsActiveSelf());
  EXPECT_TRUE(screen.护送加速->IsActiveSelf());
  SavePicture("escort_under_way");
  // The result of the search is used unchecked, so the player's own convoy has to be in the list
  // by now.
  EscortInfoBox::Show(*std::ranges::find(screen.escortInfos.Data(), Me().uId, &EscortInfo::uId));
  Wait(0.5f);
  EXPECT_EQ(kit::Plain({TextOf("拦截信息")}), "30级 · 小木船 被拦截 0/2 次 货物：2400 金币、600 食物");
  Press("EscortInfoBox", "关");
  // Fifty seconds of the way are left and a raid is due in forty. Buying the rest of the way has
  // to forestall that raid, which the robedTimes of 0 further down confirms.
  ChangePlayer([](BonDocument player) {
    player["myEscort"].AsBonDocument().Set("escortDateline", server::Now() + 50);
    server::Private(player)["raids"].AsBonDocument().Set("ship", server::Now() + 40);
  });
  Reload();
  int64_t gold = Me().money, load = Mine().moneyRemnant;
  int diamonds = Me().FBMoney;
  EXPECT_GT(load, 0);
  Tap(screen.护送加速->FindDeep("快"));
  Confirm();
  EXPECT_EQ(Me().FBMoney, diamonds - 1) << "the last minute has its price, too";
  // A minute takes the server past the raid and past the former arrival as well.
  server::TurnClock later(60);
  ASSERT_TRUE(WaitForAnswer([&] { return TryFind("EscortRewardBox"); }));
  Wait(0.7f);
  WaitForServer();
  SavePicture("escort_reward");
  Ref<Sprite> ship = Load<Sprite>(Concat("UI/Trade/boat_", 161 + Mine().NPCId, ".png"));
  EXPECT_EQ(In("EscortRewardBox", "船")->GetBelow<Image>()->picture, ship) << "the one that set out";
  Press("EscortRewardBox", "领");
  WaitForServer();
  EXPECT_EQ(Me().money, gold + load);
  EXPECT_EQ(Mine().robedTimes, 0) << "nobody robs a ship in harbour";
  EXPECT_FALSE(TryFind("EscortRewardBox"));
  // From here on the figures come from the server, not from what the client added up by itself.
  Reload();
  EXPECT_EQ(Mine().escortTimes, 1) << "the server counts, too";
  EXPECT_EQ(Mine().money, 0);
  // Set in the client alone. After two convoys one is left and the button stays; after three the
  // text says 0 and the button is gone.
  for (int sent : {2, 3}) {
    Mine().escortTimes = sent;
    Frames(2);
    EXPECT_EQ(TextOf("押镖剩余次数"), Concat("今日还可护送 ", 3 - sent, " 次"));
    EXPECT_EQ(screen.护送->IsActiveSelf(), sent < 3);
  }
}

TEST_F(EscortTest, ALetterTellsWhenTheRobberCame) {
  // The raid fell due while the player was away, so the letter has to bear that time and not the
  // time of the login.
  int met = server::Now() - 5 * kHour;
  SignInAt(30, [met](BonDocument player) {
    server::Private(player).EnsureBonDocument("raids").Set("ship", met);
    player.Set("myEscort", BonDocument{{"uId", player["uId"]}, {"money", 900}, {"moneyRemnant", 900}});
  });
  OpenConvoys();
  server.WithWorld([&](server::World& world) {
    auto letters = server::Social(world.Player(Me().uId))["letters"].AsBonArray();
    // Within a lambda ASSERT leaves just the lambda, which is enough here to keep the next line
    // from reading an empty list.
    ASSERT_GT(letters.Count(), 0);
    EXPECT_EQ(letters.At(letters.Count() - 1)["dateline"].AsInt(), met);
  });
}

TEST_F(EscortTest, WhoLeftHisRewardIsOfferedItBeforeTheNextConvoy) {
  SignInAt(30, [](BonDocument player) { player.Set("FBMoney", 500); });
  Escort& screen = OpenConvoys();
  Press("Escort", "UI_按钮_绿l");
  Press("EscortSelectBox", "开始护送");
  WaitForServer();
  Tap(screen.护送加速->FindDeep("快"));
  Confirm();
  WaitForAnswer([&] { return TryFind("EscortRewardBox"); });
  WaitForServer();
  // Closed without taking the load. The convoy is therefore still unpaid when the button is
  // pressed again.
  Press("EscortRewardBox", "关");
  Press("Escort", "UI_按钮_绿l");
  WaitForServer();
  EXPECT_FALSE(TryFind("EscortSelectBox")) << "the server sends none before he is paid";
  SavePicture("escort_reward_again");
  Press("EscortRewardBox", "领");
  WaitForServer();
  Press("Escort", "UI_按钮_绿l");
  Press("EscortSelectBox", "开始护送");
  WaitForServer();
  EXPECT_EQ(Mine().escortTimes, 2);
}

TEST_F(EscortTest, ARewardThatIsNotThereCanBeLeft) {
  SignInAt(30);
  OpenPanel<EscortRewardBox>("EscortRewardBox");
  ExpectError("商船还没有到港");
  Press("EscortRewardBox", "领");
  WaitForServer();
  // The refusal may come with a message box, which would lie above the button that is pressed
  // next.
  if (TryFind("MessageBox")) Press("MessageBox", "b_ok");
  Press("EscortRewardBox", "关");
  EXPECT_FALSE(TryFind("EscortRewardBox"));
}

TEST_F(EscortTest, TheGreatestShipIsCalledForDiamonds) {
  SignInAt(30, [](BonDocument player) {
    player.Set("vipLevel", 0);
    player.Set("FBMoney", 0);
  });
  int price = MainData::sd_allseeds()->escort()->MaxNPCFBPrice;
  OpenConvoys();
  Press("Escort", "UI_按钮_绿l");
  Press("EscortSelectBox", "召唤巨舰");
  EXPECT_TRUE(TryFind("InfoBox")) << "which VIP level it takes";
  // The client now believes in the VIP level but still has no diamonds, so this time it is the
  // price that stops him, before the server is asked.
  Me().vipLevel = 8;
  int waiting = Mine().NPCId;
  ExpectNotAsked([&] { Press("EscortSelectBox", "召唤巨舰"); });
  EXPECT_EQ(Mine().NPCId, waiting) << "without diamonds no other comes";
  ChangePlayer([&](BonDocument player) {
    player.Set("vipLevel", 8);
    // One more than the price, so that exactly 1 is left if the price is taken once.
    player.Set("FBMoney", price + 1);
  });
  Reload();
  if (TryFind("MessageBox")) Press("MessageBox", "b_n");
  Press("EscortSelectBox", "召唤巨舰");
  Confirm();
  EXPECT_EQ(Mine().NPCId, 4);
  EXPECT_EQ(Me().FBMoney, 1);
}

TEST_F(EscortTest, AnotherConvoyIsRobbedOnceInAWhile) {
  SignInAt(60, [](BonDocument player) {  // with any luck the player wins
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", 120);
  });
  Escort& screen = OpenConvoys();
  Ref<EscortInfo> convoy = TheWeakest(screen);
  ASSERT_TRUE(convoy);
  // Noted before the fight, because winning changes the convoy and with it the share that the next
  // robber would get.
  int robbed = convoy->robedTimes, load = convoy->money, share = convoy->得到打劫成功获得金钱();
  EscortInfoBox::Show(convoy);
  Wait(0.5f);
  SavePicture("escort_other");
  EXPECT_TRUE(Reads("EscortInfoBox").starts_with(Concat("商船|", convoy->name, "|", convoy->level, "级")));
  Press("EscortInfoBox", "劫");
  FightUI& battle = WatchFight();
  SavePicture("escort_robbed");
  ASSERT_TRUE(battle.cfg->IsWin());
  EXPECT_GT(share, 0);
  EXPECT_EQ(convoy->money, load - share) << "the next one gets less";
  EXPECT_EQ(convoy->robedTimes, robbed + 1);
  EXPECT_EQ(Mine().robTimes, 1);
  kit::ExpectSameBooks(server);
  LeaveFight();
  Wait(0.5f);
  EXPECT_TRUE(screen.劫镖加速->IsActiveSelf()) << "a rest follows";
  EscortInfoBox::Show(convoy);
  Wait(0.5f);
  Press("EscortInfoBox", "劫");
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox"), "休整一下再去拦截吧");

  Press("EscortInfoBox", "关");
  ChangePlayer([](BonDocument player) {
    constexpr int kRest = 600;
    // The rest began 550 seconds ago, so 50 of the 600 seconds remain and cost one diamond: 5
    // become 4.
    player["myEscort"].AsBonDocument().Set("robDateline", server::Now() - kRest + 50);
    player.Set("FBMoney", 5);
  });
  Reload();
  Tap(screen.劫镖加速->FindDeep("快"));
  Confirm();
  EXPECT_EQ(Me().FBMoney, 4);
  EXPECT_FALSE(screen.劫镖加速->IsActiveSelf());
  EXPECT_EQ(TextOf("劫镖剩余次数"), "今日还可拦截 4 次");
  struct {
    int robs, robbed;
    const char* refusal;
  } const limits[] = {{5, 0, "今天的拦截次数用完了"}, {4, 2, "这艘船被拦够了，换一艘吧"}};
  // The first row exhausts the player's own five raids, the second the two of the ship while he
  // has one left. Both are known to the client, so no request may go out.
  for (auto& each : limits) {
    Mine().robTimes = each.robs, convoy->robedTimes = each.robbed;
    EscortInfoBox::Show(convoy);
    Wait(0.5f);
    ExpectNotAsked([&] { Press("EscortInfoBox", "劫"); });
    EXPECT_EQ(TextOf("InfoBox"), each.refusal);
    Press("EscortInfoBox", "关");
  }
  // The last row left robTimes at 4. With 1 on the ship, both are one below their limits and the
  // raid goes on to Buzhen.
  convoy->robedTimes = 1;
  EscortInfoBox::Show(convoy);
  Wait(0.5f);
  Press("EscortInfoBox", "劫");
  EXPECT_TRUE(TryFind("Buzhen")) << "once more of both";
}

}  // namespace
}  // namespace game
