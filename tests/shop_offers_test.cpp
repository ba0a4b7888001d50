// The sky shop, the festival's red packets, and the record of the player's diamonds.
#include "chat/messages/message_centre.h"
#include "core/bon/bon.h"
#include "core/calendar.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/seeds/server_config.h"
#include "kit/calls.h"
#include "shop/market/rebate.h"
#include "shop/market/sky_shop.h"
#include "shop/payment/diamond_log.h"
#include "shop/payment/first_charge.h"
#include "shop/window/shop_ui.h"

namespace game {
namespace {

// Checks what the player is offered for diamonds and oranges, and what is recorded of the
// spending. Offers and the diamond log are written into the server's record, then a panel is
// opened that reads them, buys from them or adds them up. The log is in the private part of the
// record, so the panels have to ask for it and the tests wait for the server before they read a
// view. Several tests depend on days, so they set the time zone, the client's time or the server's
// clock first.
class OffersTest : public kit::IslandTest {};

TEST_F(OffersTest, SkyOffersAreRead) {
  SignIn();
  // The number after the last comma is the price, and the part before the first comma is the item:
  // "801:5,100" is 5 of 801 for 100. A pet has its stars in between and keeps a num of 0. A gem
  // without a number counts as 1, an entry without a comma has price 0, and an empty one reads as
  // ":0".
  struct {
    const char *entry, *text, *item;
    int num, price;
  } const cases[] = {{"801:5,100", "青苔草+5", "801:5", 5, 100},
                     {"gold:5,20", "金币+5万", "gold:5", 5, 20},
                     {"pet:10101,3,500", "怪兽 3星团团兔", "pet:10101", 0, 500},
                     {"gem:1111,80", "宝石 力量碎石", "gem:1111", 1, 80},
                     {"mana:40", "体力+40", "mana:40", 40, 0},
                     {"", "", ":0", 0, 0}};
  for (auto& c : cases) {
    SkyShopInfoItemData offer(c.entry);
    EXPECT_EQ(offer.GetText(), c.text);
    EXPECT_EQ(offer.GetItem(), c.item);
    EXPECT_EQ(offer.num, c.num) << c.entry;
    EXPECT_EQ(offer.price, c.price) << c.entry;
  }
}

TEST_F(OffersTest, TheSkyShopSellsEachThingOnce) {
  ChangePlayer([](server::BonDocument player) {
    player.Set("Orange", 100);
    // The reset time lies ahead, so these three offers stand until the player asks for new ones.
    player.Set("myDragonShop", server::BonDocument{{"items", "801:5,60|905:3,50|815:1,900"},
                                                   {"resetDateline", server::Now() + 999}});
  });
  Reload();
  SkyShop::Show();
  WaitForServer();
  SavePicture("sky_shop");
  auto& shop = *Get<SkyShop>("SkyShop");
  // Finds the row by its entry each time, so it does not matter which row object shows it.
  auto row = [&](int i) { return shop.customAreaView->GetItemByData(shop.skyShopItems[i].Get()); };
  Tap(row(0)->Owner().FindDeep("btn_兑换"));
  WaitForServer();
  EXPECT_EQ(Me().Orange, 40);
  EXPECT_EQ(Me().GetStuffCount(801), 5);
  EXPECT_TRUE(shop.skyShopItems[0]->had);
  EXPECT_EQ(Reads("customAreaView"), "青苔草+5|60|已兑换|怪兽糖果+3|50|兑换|秘银+1|900|兑换");
  Tap(row(1)->Owner().FindDeep("btn_兑换"));
  WaitForServer();
  // 100 oranges less 60 leave 40, so the second offer is out of reach and nothing arrives.
  EXPECT_EQ(Me().GetStuffCount(905), 0) << "it costs 50";
  Tap("换");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 190);
  EXPECT_EQ(shop.skyShopItems.Count(), 8);
  // The cost of the next exchange, which has already gone up.
  EXPECT_EQ(TextOf("刷新花费"), "15");
  kit::ExpectSameBooks(server);
}

TEST_F(OffersTest, APartOfWhatWasSpentComesBack) {
  // The eighth of ten days: the packets can be opened.
  constexpr int kLong = 10, kSpending = 7;
  Calendar calendar;
  // The days until the cycle is at its day 7. If today is day 9 of the ten, this gives (7 - 9 +
  // 10) % 10 = 8; on day 7 itself it gives 0.
  int today = calendar.DayOf(server::Now()), later = (kSpending - today % kLong + kLong) % kLong;
  // Midnight of day 0 in the cycle that the turned clock will be in, so the log entries below can
  // count their days from it.
  int start = int(calendar.StartOfDay(today + later - kSpending));
  server::TurnClock clock(later * kDay);
  ChangePlayer([&](server::BonDocument player) {
    server::BonArray log;
    // A tenth of each day's spending comes back: 15, 25 and 109 give 1, 2 and 10. Rounding the sum
    // of 149 would give 14 instead of 13. The 500 is a gain and takes nothing away from day 1, and
    // the 999 on day 7 come too late to count.
    for (auto [day, change] : {std::pair(0, -15), {1, -25}, {1, 500}, {6, -109}, {7, -999}})
      log.Add(server::BonDocument{
          {"dateline", start + day * kDay + 60}, {"tradeFBAMT", change}, {"FBbalance", 200}});
    server::Private(player).Set("diamondLog", log);
  });
  Reload();
  Rebate::Show();
  WaitForServer();
  SavePicture("rebate");
  auto& rebate = *Get<Rebate>("Rebate");
  Ref<SD_ShoppingRewardSeed> rule = MainData::sd_allseeds2->ShoppingRewardSeed;
  // Puts the end of the counting nine seconds ahead and keeps the old value, which has to be put
  // back before the reward can be taken.
  int settled = std::exchange(rule->SettlementEndTime, MainData::ServerTimeInt() + 9);
  ExpectNotAsked([&] { Tap("领"); });  // until the days are counted
  rule->SettlementEndTime = settled;
  EXPECT_EQ(rebate.rebateInfos.Count(), 7);
  EXPECT_EQ(rebate.dataSource.Count(), 21);
  EXPECT_EQ(rebate.Get返利(), 1 + 2 + 10) << "each day's part is rounded down";
  int diamonds = Me().FBMoney;
  Tap("领");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, diamonds + 13);
  EXPECT_TRUE(MainData::sd_allseeds2->ShoppingRewardSeed->已领取());
  // Thrown away so that the reload has to bring it again; otherwise the mark could still be the
  // one set by the tap.
  MainData::sd_allseeds2->ShoppingRewardSeed = nullptr;
  Reload();
  EXPECT_TRUE(MainData::sd_allseeds2->ShoppingRewardSeed->已领取()) << "after the next login, too";
}

TEST_F(OffersTest, DiamondsAreAccountedForByDay) {
  SignIn();
  MainData::sd_allseeds2->timeZone = 8;
  // Makes the client's time 1,000,000,000, which is 09:46:40 in UTC+8. Midnight there was 35,200
  // seconds earlier, at 999,964,800.
  MainData::fixTime = 1'000'000'000 - TimeUtil::UnixTimestampNow() + 0.5;
  EXPECT_EQ(ChargeView::StartOfToday(), 999'964'800);
  MainData::fixTime = 0;
  ChangePlayer([](server::BonDocument player) {
    int today = server::Now();
    server::BonArray log;
    for (auto [time, change, balance] :
         {std::tuple(today, -120, 380), {today, -20, 360}, {today - 1, 300, 500}, {today - 86400, 50, 200}})
      log.Add(server::BonDocument{
          {"dateline", time}, {"tradeFBAMT", change}, {"FBbalance", balance}, {"shopDesc", "购买体力"}});
    server::Private(player).Set("diamondLog", log);
  });
  MainData::sd_allseeds2->timeZone = 24;  // no midnight is near
  OpenText("记录: DiamondLog\n");
  auto& view = *Get<ChargeView>("记录");
  // The day shown begins an hour ago, so the entries of now and of a second ago fall into it and
  // the one from 86,400 seconds ago does not.
  view.toDayDate = view.curDayDate = server::Now() - 3600;
  view.更新记录();
  WaitForServer();
  SavePicture("diamond_log");
  std::string balances;
  for (const Ref<ChargeInfo>& entry : view.chargeInfos) balances += Concat(entry->FBbalance, " ");
  // The latest comes first, and of two entries with the same time the one logged later.
  EXPECT_EQ(balances, "360 380 500 ");
  // There is no day after today, so this must change nothing.
  view.NextPage();
  EXPECT_EQ(view.curDayDate, view.toDayDate);
  server.Misbehave("villagecp/shopping/getMyShoppingLog", server::LocalServer::Fault::Denied);
  for (int i = 0; i < 32; ++i) {
    view.PrePage();
    WaitForServer();
    // The denied request leaves the view where it was, so after round i it is i days back and not
    // i + 1. It stops at 30, which the last round checks.
    EXPECT_EQ(view.toDayDate - view.curDayDate, std::min(i, 30) * 86400) << "the first answer was none";
  }
  EXPECT_TRUE(Sees("空提示"));
}

TEST_F(OffersTest, TheMessagesKeepTheRecordOfDiamonds) {
  // No reload follows: the log is not part of what the client holds, and the view asks for it when
  // its tab is opened.
  ChangePlayer([](server::BonDocument player) {
    server::Private(player).Set(
        "diamondLog",
        server::BonArray{server::BonDocument{
            {"dateline", server::Now()}, {"tradeFBAMT", -20}, {"FBbalance", 180}, {"shopDesc", "购买体力"}}});
  });
  MainData::sd_allseeds2->timeZone = 8;
  OpenPanel<Message>("Message");
  Tap("标签_消费记录列表");
  WaitForServer();
  SavePicture("messages_diamonds");
  EXPECT_EQ(Get<ChargeView>("消费记录列表")->chargeInfos.Count(), 1);
}

TEST_F(OffersTest, TheFirstChargeLeadsToTheShop) {
  SignIn();
  FirstCharge::Show();
  Wait(0.4f);
  auto& panel = *Get<FirstCharge>("FirstCharge");
  // The list is filled by hand from the panel's own template, and the copy is switched on in case
  // the template is hidden.
  Node* row = panel.firstChargeListItemSeed->Copy(panel.trs_宝石列表.Get());
  row->SetActive(true);
  row->Get<FirstChargeListItem>()->SetData(1111);
  Frames(2);
  SavePicture("first_charge");
  EXPECT_EQ(Texts("trs_宝石列表"), (std::vector<std::string>{"力量碎石", "1级"}));
  panel.Btn_充值();
  EXPECT_EQ(AwaitPanel<ShopUI>()->shopType(), ShopUI::ShopType::购买钻石);
}

}  // namespace
}  // namespace game
