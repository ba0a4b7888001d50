// Caravans.
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/guild.h"
#include "data/seeds/all_seeds.h"
#include "engine/draw/walk.h"
#include "hud/menu_view.h"
#include "kit/social.h"
#include "net/requests/village_n_to_y.h"
#include "social/trade/balloon.h"
#include "social/trade/trade_ui.h"
#include "tasks/daily/daily_form.h"
#include "ui/screens.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;
using Trade = DataManager_Trade;

// Checks caravans from the rules up to the screen: the state worked out from the stored trade, the
// handing out of a friend's visit, the crossing of two stretches, and then whole trips and a
// balloon tapped on the island. The first tests set the client's data or feed the trade manager
// directly; the later ones go through panels and the local server and compare gold, diamonds and
// the number of requests. Several shorten a wait by changing only the client's copy of a time, so
// that copy alone drives what they see.
class TradeTest : public kit::SocialTest {};

TEST_F(TradeTest, WhereTheCaravanIs) {
  SignIn();
  int now = MainData::ServerTimeInt();
  // The state follows from two fields. A time ahead means away; a time gone by means waiting to be
  // collected, until isAward is set. An endDate of 0 counts as ready even without the award.
  struct {
    int endDate;
    bool isAward;
    Trade::TradeState state;
  } const cases[] = {{0, false, Trade::准备跑商},
                     {now - 100, true, Trade::准备跑商},
                     {now - 100, false, Trade::等待收获},
                     {now + 100, false, Trade::正在跑商}};
  for (auto& each : cases) {
    Me().myTrade->endDate = each.endDate;
    Me().myTrade->isAward = each.isAward;
    EXPECT_EQ(Trade::GetTradeState(), each.state) << each.endDate - now;
  }
  Me().myTrade = nullptr;
  EXPECT_EQ(Trade::GetTradeState(), Trade::准备跑商);
  EXPECT_FALSE(Trade::instance()->Logic());
}

TEST_F(TradeTest, AVisitIsHandedOutOnce) {
  SignIn();
  Trade& trade = *Trade::instance();
  auto invite = [](int uId) { return game::BonArray{BonDocument{{"fuId", uId}, {"NPCId", 163}}}; };
  trade.Take(invite(502));
  EXPECT_FALSE(trade.GetMyTradeInvite({501})) << "another one is still here";
  // An empty answer doesn't drop the visit taken before, nor did the refused call above, so 502's
  // visit is still handed out next, and only once.
  trade.Take(game::BonArray());
  EXPECT_EQ(trade.GetMyTradeInvite({})->NPCId, 163);
  EXPECT_FALSE(trade.GetMyTradeInvite({}));
  trade.Take(invite(Me().uId));
  EXPECT_FALSE(trade.GetMyTradeInvite({})) << "the player's own";
  trade.Take(invite(502));
  // A null answer stands for a failed request. Unlike the empty array, it leaves nothing to hand
  // out.
  trade.Take(game::BonValue());
  EXPECT_FALSE(trade.GetMyTradeInvite({})) << "a failed question";
}

TEST_F(TradeTest, StretchesCross) {
  EXPECT_EQ(VisiteBalloon::CheckPoint({0, 0}, {10, 10}, {0, 10}, {10, 0}), (Vec2{5, 5}));
  EXPECT_FALSE(VisiteBalloon::CheckPoint({0, 0}, {10, 10}, {0, 0}, {10, 0})) << "they touch";
  // The first stretch ends at (1, 1), well before the point (5, 5) where its line would meet the
  // other.
  EXPECT_FALSE(VisiteBalloon::CheckPoint({0, 0}, {1, 1}, {0, 10}, {10, 0})) << "too short";
}

TEST_F(TradeTest, ACaravanGoesAndReturns) {
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 500), player.Set("vipLevel", 8); });
  Befriend({520, 516});
  EnterWith({Building(1, 3001, "14,13"), Building(2, 3008, "18,14")});
  Wait(0.5f);
  EXPECT_TRUE(In("VillageUI", "ship")->ChildCount() > 0) << "at home";
  SavePicture("trade_station");
  bool closed = false;
  OpenScreenThen("TradeUI", [&] { closed = true; });
  AwaitPanel<TradeUI>();
  SavePicture("trade_ready");
  EXPECT_EQ(TextOf("info"), "小商队，基本收入800金币");
  Press("TradeUI", "btn派出巨舰");
  Confirm();
  // The greater caravan raises the basic income from 800 to 2560, and its button goes once it is
  // chosen.
  EXPECT_EQ(TextOf("info"), "传奇商队，基本收入2560金币");
  EXPECT_FALSE(Shows("TradeUI", "btn派出巨舰")) << "there is no greater one";
  Press("TradeUI", "派出商队");
  WaitForAnswer([&] { return Shows("TradeUI", "召"); });
  Wait(2);
  EXPECT_EQ(TextOf("friendNum"), "2");
  SavePicture("trade_away");
  int diamonds = Me().FBMoney;
  Press("TradeUI", "召");
  Confirm();
  WaitForAnswer([&] { return Shows("TradeUI", "领"); });
  EXPECT_LT(Me().FBMoney, diamonds);
  // Read before the button is pressed, because the payment is compared with exactly what the panel
  // promised.
  int64_t gold = Me().money, income = std::stoll(TextOf("moneyNum"));
  Press("TradeUI", "领");
  WaitForAnswer([&] { return Shows("TradeUI", "派出商队"); });
  EXPECT_EQ(Me().money, gold + income);
  Press("TradeUI", "派出商队");
  WaitForAnswer([&] { return Shows("TradeUI", "召"); });
  // Only the client's time is moved, to one second ahead, so the change to collecting has to come
  // without a tap.
  Me().myTrade->endDate = MainData::ServerTimeInt() + 1;
  EXPECT_TRUE(WaitForAnswer([&] { return Shows("TradeUI", "领"); })) << "it comes back by itself";
  Press("TradeUI", "UI_按钮_关闭2");
  EXPECT_TRUE(closed);
}

TEST_F(TradeTest, AStationSaysWhenTheCaravanReturnsUnlessItIsUpgraded) {
  // The money is exactly the price of the upgrade, 3500.
  ChangePlayer([](BonDocument player) { player.Set("level", 8), player.Set("money", 3500); });
  EnterWith({Building(2, 3008, "18,14")});
  Me().myTrade->endDate = MainData::ServerTimeInt() + 600;
  Me().myTrade->bLv = 1;
  TapBuilding(3008);
  Frames();
  EXPECT_EQ(Reads("PopMenu"), "贸易站|1级 …|贸易|信息|升级");
  TapMenu("sj升级");
  Wait(0.5f);
  Tap("BuildingInfoUI/窗口/switcher/升级/升");
  Wait(0.8f);
  EXPECT_EQ(Reads("PopMenu"), "贸易站|升级需要 3500 金币|取消|确定");
  TapMenu("qdsj确定升级");
  WaitForServer();
  TapBuilding(3008);
  Wait(0.7f);
  SavePicture("trade_station_upgraded");
  EXPECT_EQ(Reads("PopMenu"), "贸易站|…|贸易|加速|1|信息");
}

TEST_F(TradeTest, ABalloonPaysOnce) {
  EnterIsland();
  Befriend({kNeighbour});
  Me().Enable()->跑商()->SetEnabled(true);
  WaitForAnswer([] { return bool(Trade::instance()->curTradeInvite); });  // a friend's comes by itself
  // Taking the visit out of the manager lets the balloon be shown by hand, at places of the test's
  // choosing.
  Ref<TradeInvite> invite = Trade::instance()->GetMyTradeInvite({});
  VisiteBalloon::Show(invite, Vec2{0, 100});
  Wait(0.2f);
  View().CameraSetCenter(20, 18);
  Wait(1);
  SavePicture("balloon");
  EXPECT_FALSE(Shows("MenuView", "tipIcon")) << "it is in sight";
  // Stays false also when no target of the day has this op, so the check below covers both the
  // entry and the way there.
  bool isLedThere = false;
  for (const auto& target : MainData::sd_allseeds()->DailyTarget()->items) {
    if (target->op() == "acceptTrade") GoTo(*target, [&] { isLedThere = true; });
  }
  EXPECT_TRUE(isLedThere) << "from the day's targets";
  int64_t gold = Me().money;
  VisiteBalloon* balloon = VisiteBalloon::All()[0];
  // Places far out on different sides, so that the pointer is pushed to different edges of the
  // screen, where the menu's buttons are.
  for (Vec2 place : {Vec2{1900, 500}, {0, 1900}, {300, -1900}, {-1900, -300}, {-1900, 200}, {-1900, 500}}) {
    balloon->KillMe();
    VisiteBalloon::Show(invite, place);
    Wait(0.2f);
    // The balloon shown before was killed, so the pointer to it must be fetched anew before it is
    // used.
    balloon = VisiteBalloon::All()[0];
    SavePicture("balloon_far");
    EXPECT_TRUE(balloon->Tip->IsActive());
    Rect pointer = balloon->tipIcon->WorldRect();
    for (Vec2 point : {pointer.Centre(), Vec2{pointer.x, pointer.y}, {pointer.Right(), pointer.Top()}}) {
      Graphic* button = GraphicAt(point);
      // The button may be null where nothing is drawn. Its name is read only when the check fails,
      // and then it is not null.
      EXPECT_FALSE(button && button->Owner().GetAbove<MenuView>())
          << button->Owner().Name().view() << " hides the pointer to " << place.x << ", " << place.y;
    }
  }
  int invitations = Asked("gs villagecp/trade/getmytradeInvite");
  MainData::fixTime += 2 * 3600;  // the machine has slept
  Wait(0.5f);
  EXPECT_EQ(Asked("gs villagecp/trade/getmytradeInvite"), invitations) << "the next one would end this one";
  // Two calls in a row stand for a double tap: one request may go out, and one payment come back.
  balloon->Try收钱();
  balloon->Try收钱();
  WaitForAnswer([&] { return VisiteBalloon::All().empty(); });
  EXPECT_GT(Me().money, gold);
  EXPECT_EQ(Asked("gs villagecp/trade/accepttrade"), 1);
}

}  // namespace
}  // namespace game
