// The exchange of pets, from both sides.
#include "core/lng.h"
#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "data/player/role.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pet_hunt.h"
#include "data/seeds/pets.h"
#include "engine/widgets/button.h"
#include "kit/calls.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "shop/market/consign.h"
#include "shop/market/monster_shop.h"
#include "ui/pets/pet_info.h"
#include "ui/widgets/num_up_down.h"

namespace game {
namespace {

// Trades pets with the server's other players: buying their offers, consigning spare pets, and
// collecting the diamonds or the unsold pets. Each test writes offers into the player's record,
// opens the market on them through OpenMarket, taps in its cells and compares diamonds, spare pets
// and texts. In an offer, status 1 means on sale and 2 sold, and the price is for one pet. Sales
// and renewals depend on time, so those tests move the server's clock and the client's separately.
class MarketTest : public kit::IslandTest {
 protected:
  // The change has to be in the record before the reload, and the reload done before the market
  // opens, or the panel would show the old offers. ShowAsync returns before the panel is there,
  // hence the wait for it.
  MonsterShop* OpenMarket(const std::function<void(server::BonDocument player)>& change) {
    ChangePlayer(change);
    Reload();
    Open("Village/VillageUI.prefab");
    MonsterShop::ShowAsync();
    return AwaitPanel<MonsterShop>();
  }
  // The last argument is the offer's age in seconds, from which sTime is worked out. It is static
  // so that the lambdas that capture nothing can call it.
  static server::BonDocument Offer(int id, int pId, int num, int price, int status, int since) {
    return {{"sellId", id},   {"uId", 5},         {"pId", pId},      {"num", num},
            {"price", price}, {"status", status}, {"uName", "小红"}, {"sTime", server::Now() - since}};
  }
};

TEST_F(MarketTest, PetsAreBought) {
  MonsterShop* market = OpenMarket([](server::BonDocument player) {
    player.Set("FBMoney", 100);
    // An rTime of now means the list is not yet due for renewal, so these three offers stay as
    // they are written.
    player.Set("myPetExchange",
               server::BonDocument{{"rTime", server::Now()},
                                   {"reSells", server::BonDocument{{"7", Offer(7, 10302, 3, 10, 1, 0)},
                                                                   {"8", Offer(8, 10103, 1, 500, 1, 0)},
                                                                   {"9", Offer(9, 10101, 1, 5, 2, 0)}}}});
  });
  GridPageView& offers = *market->gridPageView2_推荐的拍卖品;
  ASSERT_EQ(offers.dataSource.Count(), 3);
  SavePicture("market");
  // The row shows the price of the whole offer: 3 pets at 10 diamonds are 30. Offer 9 has status 2
  // and shows no price at all.
  EXPECT_EQ(Reads("gridPageView2_推荐的拍卖品"),
            "章鱼哥|数量：3只|小红|30|绵绵羊|数量：1只|小红|500|团团兔|数量：1只|小红|已售出");
  EXPECT_FALSE(offers.GetItem(2)->Owner().FindDeep("买")->IsActive()) << "sold already";
  Tap(offers.GetItem(1)->Owner().FindDeep("买"));
  Confirm("b_n");  // 500 diamonds are more than there are
  EXPECT_EQ(Me().FBMoney, 100);
  Tap(offers.GetItem(0)->Owner().FindDeep("买"));
  Confirm();
  // 100 less 3 times 10.
  EXPECT_EQ(Me().FBMoney, 70);
  EXPECT_EQ(Me().getMyPetCountByPID(10302), 2) << "one moves in, two are spare";
  EXPECT_FALSE(offers.GetItem(0)->Owner().FindDeep("买")->IsActive());
  kit::ExpectSameBooks(server);
}

// The player owns the king, while the offer is for the older dragon. The question must name the
// king, and the pets bought must be counted as kings.
TEST_F(MarketTest, AnOfferIsNamedAfterWhomItServes) {
  constexpr int kOldDragon = 10210, kDragonKing = 10215;
  MonsterShop* market = OpenMarket([](server::BonDocument player) {
    player.Set("FBMoney", 600);
    player["mypets"]["1"].AsBonDocument().Set("pId", kDragonKing);
    // Two at 300 cost 600, exactly what the player has, so having just enough must do.
    server::BonDocument offers{{"7", Offer(7, kOldDragon, 2, 300, 1, 0)}};
    player.Set("myPetExchange", server::BonDocument{{"rTime", server::Now()}, {"reSells", offers}});
  });
  Node& offer = market->gridPageView2_推荐的拍卖品->GetItem(0)->Owner();
  Tap(offer.FindDeep("买"));
  Wait(0.5f);
  EXPECT_NE(TextOf("MessageBox/window/msg").find(MainData::GetIdentifyName(kDragonKing).str()),
            std::string::npos);
  Confirm();
  EXPECT_EQ(Me().getMyPetCountByPID(kDragonKing), 2);
  EXPECT_EQ(offer.GetBelow<MonsterShopListItem>()->text_售出提示->GetText(), Lng::GetText("UI.已购买"));
}

TEST_F(MarketTest, SparePetsAreSold) {
  MonsterShop* market = OpenMarket([](server::BonDocument player) {
    for (const char* pet : {"1", "4"}) player["mypets"][pet].AsBonDocument().Set("petNum", 150);
    server::BonDocument mine{{"20", Offer(20, 10102, 2, 50, 2, 900)}};
    // Each place in mySellIds is one shelf, and 0 is an empty one. The first shelf can therefore
    // take pets, and the second holds offer 20, already sold.
    player.Set("myPetExchange", server::BonDocument{{"mySellIds", "0,20"}, {"mySells", mine}});
  });
  Tap("toggle_我的寄售");
  Wait(0.3f);
  GridPageView& cells = *market->gridPageView1_我的拍卖品;
  // Two shelves of the player's own, one that can be bought and three that are not open yet.
  ASSERT_EQ(cells.dataSource.Count(), 6);
  SavePicture("market_own");
  EXPECT_EQ(Reads("gridPageView1_我的拍卖品"),
            "寄售怪兽|小黄鸡|数量：2只|总价：100钻石|领取钻石|购买货柜|尚未开启|尚未开启|尚未开启");
  int diamonds = Me().FBMoney;
  Tap(cells.GetItem(1)->Owner().FindDeep("收钱"));
  WaitForServer();
  // Two pets at 50 make 100, of which a tenth is kept.
  EXPECT_EQ(Me().FBMoney, diamonds + 90) << "less the commission";
  EXPECT_TRUE(cells.GetItem(1)->Owner().FindDeep("空")->IsActive());

  Tap(cells.GetItem(0)->Owner().FindDeep("加"));
  Wait(0.4f);
  auto& dialog = *Get<MonsterShopSellUI>("寄售窗口");
  SavePicture("market_consign");
  // 150 are spare, yet one offer takes 99 at most.
  EXPECT_EQ(dialog.input数量->理论上限(), 99);
  EXPECT_EQ(dialog.出售单价(), 5);
  // Ten nines are more than a 32-bit int can hold, whose limit is 2147483647. The price must stay
  // high and not wrap or fall back to the least one.
  TypeInto("input单价/inputField", "9999999999");
  dialog.input单价->InpitFieldEnd();
  EXPECT_GT(dialog.出售单价(), 1000000) << "it doesn't become the lowest price";
  // Held before the tap and used after the sale, when the list may have been filled anew and index
  // 1 may be another pet.
  Ref<TD_Pet> sold = As<TD_Pet>(dialog.gridpageview->dataSource[1]);
  Tap(&dialog.gridpageview->GetItem(1)->Owner());
  EXPECT_EQ(kit::Plain({dialog.petInfoUI->mName->GetText().str()}), "团团兔");
  // Choosing another pet sets the price to that pet's own least one; the huge number typed for the
  // pet before it must not stay.
  EXPECT_EQ(dialog.出售单价(), 2);
  // What becomes of the letter is left open. The test asks only that the total fits the number and
  // the price the dialog ends up with.
  TypeInto("input数量/inputField", "1a2");
  dialog.input数量->InpitFieldEnd();
  EXPECT_EQ(dialog.出售总价(), dialog.出售数量() * dialog.出售单价());
  // Read before the offer is made, while the dialog still shows this choice.
  int count = dialog.出售数量();
  Tap("button_上架");
  Confirm();
  EXPECT_EQ(Me().getMyPetCountByPID(sold->pId), 150 - count) << "the one that was shown";
  EXPECT_TRUE(cells.GetItem(0)->Owner().FindDeep("货")->IsActive());
  SavePicture("market_offered");

  Tap(cells.GetItem(2)->Owner().FindDeep("能"));
  Confirm();
  // Counted from before the money was collected: 90 came in and the new shelf took 30. Offering
  // the pets in between cost no diamonds.
  EXPECT_EQ(Me().FBMoney, diamonds + 90 - 30);
  EXPECT_TRUE(cells.GetItem(2)->Owner().FindDeep("空")->IsActive());
  kit::ExpectSameBooks(server);
}

// The neighbours can pay for only a part of the offer. With 50 diamonds at 4 apiece they take 12
// of the 20 pets for 48, and the other 8 come home when the money is collected.
TEST_F(MarketTest, ASaleIsSeenWhileThePlayerLooks) {
  MonsterShop* market = OpenMarket([&](server::BonDocument player) {
    server::Private(player).Set("monsterPurse", server::Now() - kDay);  // the neighbours have 50 diamonds
    player.Set("myPetExchange",
               server::BonDocument{{"mySellIds", "20,0"},
                                   {"mySells", server::BonDocument{{"20", Offer(20, 10101, 20, 4, 1, 0)}}}});
  });
  Tap("toggle_我的寄售");
  Wait(0.3f);
  // A reference to the cell itself, kept across the sale, because the same cell has to change
  // while the panel stays open.
  Node& cell = market->gridPageView1_我的拍卖品->GetItem(0)->Owner();
  EXPECT_FALSE(cell.FindDeep("收钱")->IsActive());
  // The sale comes about as the server's time passes, but the client hears of it only with its
  // next request.
  server::TurnClock later(11 * kMinute);
  Ask(New<UL_villagecp_pm_newpm>(-1, 0), [] {});  // the heartbeat
  WaitForAnswer([&] { return cell.FindDeep("收钱")->IsActive(); });
  SavePicture("market_sold_in_part");
  EXPECT_EQ(Reads("gridPageView1_我的拍卖品"),
            "团团兔|数量：12只|总价：48钻石|另外 "
            "8只会一起回家|领取钻石|寄售怪兽|购买货柜|尚未开启|尚未开启|尚未开启");
  int pets = Me().getMyPetCountByPID(10101);
  Tap(cell.FindDeep("收钱"));
  WaitForServer();
  // The 8 left over return in the same step as the diamonds.
  EXPECT_EQ(Me().getMyPetCountByPID(10101), pets + 8);
  kit::ExpectSameBooks(server);
}

TEST_F(MarketTest, UnsoldPetsComeBackAndOffersAreRenewed) {
  MonsterShop* market = OpenMarket([&](server::BonDocument player) {
    player["mypets"]["1"].AsBonDocument().Set("petNum", 1);
    // The two ages lie on either side of two hours, which are 7200 seconds. Only the offer that is
    // 7201 seconds old can be taken back; the other has 100 seconds to go, more than the test
    // needs.
    server::BonDocument mine{{"20", Offer(20, 10101, 2, 999, 1, 7201)},  // nobody wants them at that price
                             {"21", Offer(21, 10101, 2, 999, 1, 7100)}};
    player.Set("myPetExchange", server::BonDocument{{"mySellIds", "20,21"}, {"mySells", mine}});
  });
  int renewed = Me().myPetExchange->rTime;
  Tap("toggle_我的寄售");
  Wait(0.3f);
  EXPECT_FALSE(market->gridPageView1_我的拍卖品->GetItem(1)->Owner().FindDeep("取回")->IsActive());
  Tap(market->gridPageView1_我的拍卖品->GetItem(0)->Owner().FindDeep("取回"));
  WaitForServer();
  // The one spare pet from the record and the two that were on offer.
  EXPECT_EQ(Me().getMyPetCountByPID(10101), 3);
  kit::ExpectSameBooks(server);
  int cycle = MainData::sd_allseeds()->petExchange()->rCycle;
  // The server's clock goes ahead first. The client notices that the list is due only when fixTime
  // moves as well, and by then the faults must be in place.
  server::TurnClock later(cycle + 1);
  constexpr int kTries = 3;
  ExpectErrors();  // in the log alone
  server.Misbehave("villagecp/petExchange/getInfo", server::LocalServer::Fault::Dropped, kTries);
  int offers = Me().myPetExchange->reSells.Count(), before = Asked("gs villagecp/petExchange/getInfo");
  MainData::fixTime += cycle + 1;
  // The client tries again by itself; the count shows that all three lost requests were sent.
  WaitForAnswer([&] { return Asked("gs villagecp/petExchange/getInfo") == before + kTries; });
  // Leaves time for an error to show, if the last loss were to cause one.
  Wait(1);
  EXPECT_FALSE(MainData::isError) << "a renewal that gets lost throws nobody out";
  EXPECT_EQ(Me().myPetExchange->reSells.Count(), offers);
  // A little later the client asks once more. The faults are used up, so this time a new list
  // arrives with a later rTime.
  MainData::fixTime += 10;
  WaitForAnswer([&] { return Me().myPetExchange->rTime > renewed; });
  EXPECT_GT(Me().myPetExchange->reSells.Count(), 0);
}

// The dialog opens all the same, but it says that there is nothing to consign and its button stays
// off.
TEST_F(MarketTest, NothingIsConsignedWithoutASparePet) {
  MonsterShop* market = OpenMarket([](server::BonDocument player) {
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("petNum", 0);
  });
  Tap("toggle_我的寄售");
  Wait(0.3f);
  Tap(market->gridPageView1_我的拍卖品->GetItem(0)->Owner().FindDeep("加"));
  Wait(0.4f);
  SavePicture("market_nothing_to_spare");
  EXPECT_EQ(TextOf("InfoBox"), "没有多余的怪兽可以寄售");
  EXPECT_FALSE(Get<MonsterShopSellUI>("寄售窗口")->button_上架->interactable);
}

TEST_F(MarketTest, PetsStayInSightWhenTheLastSpareOneIsGone) {
  MonsterShop* market =
      OpenMarket([](server::BonDocument player) { player["mypets"]["1"].AsBonDocument().Set("petNum", 2); });
  Tap("toggle_我的寄售");
  Wait(0.3f);
  Tap(market->gridPageView1_我的拍卖品->GetItem(0)->Owner().FindDeep("加"));
  Wait(0.4f);
  auto& dialog = *Get<MonsterShopSellUI>("寄售窗口");
  int shown = dialog.gridpageview->dataSource.Count();
  ASSERT_GT(shown, 0);
  // Takes the spare pets away on the client alone, while the dialog is open.
  for (const auto& [id, pet] : Me().mypets) pet->petNum = 0;
  // Run by hand, as if the dialog were being shown again. It must keep the pets in its list and
  // only switch the button off.
  dialog.Enabled();
  EXPECT_EQ(dialog.gridpageview->dataSource.Count(), shown);
  EXPECT_FALSE(dialog.button_上架->interactable);
}

}  // namespace
}  // namespace game
