// Purchases with money, through a channel that says what the test wants.
#include "core/calendar.h"
#include "core/game_util.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "engine/widgets/button.h"
#include "kit/island.h"
#include "login/accounts/account.h"
#include "login/channel/sdk_interface.h"
#include "login/channel/test_store.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "platform/payment.h"
#include "shop/payment/alipay.h"
#include "shop/payment/diamonds.h"
#include "shop/payment/month_calendar.h"
#include "shop/payment/month_card.h"
#include "shop/payment/receipts.h"
#include "shop/payment/vip.h"

namespace game {
namespace {

using Outcome = TestStore::Outcome;

// Fixture for purchases. The purchase manager, the channel interface and the outcome of the test
// store are shared by the whole process, so the constructor and destructor put them back and no
// test starts with what the one before left behind.
class PaymentTest : public kit::IslandTest {
 protected:
  PaymentTest() {
    IAPManager::Instance().Reset();
    U8SDKInterface::SetInstance(nullptr);
  }
  ~PaymentTest() override {
    // A test that set another outcome may end early at a failed ASSERT; resetting it here covers
    // that case too.
    TestStore::outcome = Outcome::Paid;
    U8SDKInterface::SetInstance(nullptr);  // others log in by a channel that answers
  }

  void SignInAsBuyer() {
    SignIn();
    MainData::curAccount = New<AccountSaveData>();
    // The platform decides whether buying is allowed: GuestsCannotBuy changes just this field
    // after signing in and gets a message instead of the store's question.
    MainData::curAccount->platform = "Kestrin";
    Me().Enable()->月卡()->SetEnabled(true);
  }
  BuyDiamondUI* OpenDiamonds() {
    // Swaps the two pages by hand instead of tapping through the main page. The wait comes before
    // the return because callers read the rows at once.
    Open("UI/ShopUI/ShopUI.prefab")->Find("主界面区")->SetActive(false);
    Node* page = Find("充值区");
    page->SetActive(true);
    WaitForServer();
    return page->Get<BuyDiamondUI>();
  }
};

TEST_F(PaymentTest, DiamondsAreBookedOnce) {
  SignInAsBuyer();
  auto* page = OpenDiamonds();
  ASSERT_EQ(page->list->dataSource.Count(), 6);
  SavePicture("shop_diamonds");
  EXPECT_EQ(Reads("充值区"),
            "VIP|0|0/"
            "100|再购买|100|钻石升到VIP|1|VIP特权|勋章|兽神勋章|立即得到300颗钻石，三十天里每天再领50颗|30."
            "00元|一小把钻石|60钻石|本月首次多送 30 钻石|6.00元|一把钻石|320钻石|本月首次多送 150 "
            "钻石|30.00元|一捧钻石|1080钻石|本月首次多送 500 钻石|98.00元|一箱钻石|2280钻石|本月首次多送 "
            "1000 钻石|198.00元|一船钻石|3980钻石|本月首次多送 1600 钻石|328.00元");
  // Row 0 is the month card for 30 yuan, so row 1 is the smallest pack: 60 diamonds for 6 yuan.
  auto* row = page->list->GetItem(1);
  EXPECT_TRUE(row->Owner().FindDeep("每月首次购买提示")->IsActive());
  Tap(row->content.Get());
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  Wait(0.4f);
  SavePicture("test_store");
  EXPECT_EQ(TextOf("MessageBox/window/msg"),
            "一小把钻石（60钻石）\n价格：6.00元\n这里是测试商店，不会花真的钱。");
  Confirm();
  // 200 held, 60 bought and 30 extra for the month's first purchase make 290. The extra does not
  // count for VIP: 60 of 100 points leave the 40 checked below.
  EXPECT_EQ(Me().FBMoney, 200 + 60 + 30);
  EXPECT_EQ(Me().vipExp, 60);
  EXPECT_EQ(page->t差多少->GetText(), "40");
  // The first-purchase extra is kept per pack, so buying row 1 takes the hint from that row while
  // row 2 still shows it.
  EXPECT_FALSE(row->Owner().FindDeep("每月首次购买提示")->IsActive());
  EXPECT_TRUE(page->list->GetItem(2)->Owner().FindDeep("每月首次购买提示")->IsActive()) << "the others wait";
}

TEST_F(PaymentTest, WhatIsPaidAfterTheShopWasClosedIsBooked) {
  SignInAsBuyer();
  auto* page = OpenDiamonds();
  Tap(page->list->GetItem(1)->content.Get());
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  // The shop goes while the store's question is still open. The booking must therefore not depend
  // on the page that started the purchase.
  Find("ShopUI")->DestroyNow();
  Confirm();
  WaitForAnswer([&] { return Me().FBMoney == 200 + 60 + 30; });
}

TEST_F(PaymentTest, WhatWasNotPaidIsNotBooked) {
  SignInAsBuyer();
  auto* page = OpenDiamonds();
  // Pairs what the store would answer with the button pressed. In the first row the store would
  // say paid, but the player declines. A lost answer shows no message, yet the waiting cover must
  // be gone after three seconds in all four cases.
  struct {
    Outcome outcome;
    const char *button, *said;
  } cases[] = {{Outcome::Paid, "b_n", "没有完成支付"},
               {Outcome::Failed, "b_y", "没有完成支付"},
               {Outcome::Cancelled, "b_y", "没有完成支付"},
               {Outcome::Lost, "b_y", ""}};
  for (auto [outcome, button, said] : cases) {
    TestStore::outcome = outcome;
    Tap(page->list->GetItem(1)->content.Get());
    Confirm(button);
    EXPECT_EQ(TryFind("InfoBox") ? TextOf("InfoBox/文字") : "", said);
    Wait(3);
    EXPECT_FALSE(TryFind("WaittingUI"));
  }
  isServerSlow = false;
  EXPECT_EQ(Me().FBMoney, 200);
  EXPECT_EQ(Me().vipExp, 0);
  TestStore::outcome = Outcome::Paid;
  // The same row after four attempts without payment. 290 again includes the 30 extra, so those
  // attempts have not used up the month's first purchase.
  Tap(page->list->GetItem(1)->content.Get());
  Confirm();
  EXPECT_EQ(Me().FBMoney, 290) << "the row can be tapped again";
}

// Whoever plays with a saved account never met the channel.
TEST_F(PaymentTest, TheChannelKnowsWhoBuys) {
  // Counts the logins and answers within login() itself, but only when a text is set. A null text
  // plays a channel that stays silent.
  struct Channel : TestStore {
    using TestStore::TestStore;
    void login() override {
      ++logins;
      if (answers) answer_("OnLoginSuc", answers);
    }
    int logins = 0;
    const char* answers = nullptr;
  };
  SignInAsBuyer();
  // Answers go through the main thread's queue. The strings are copied because the call runs
  // later, and the interface is looked up only then.
  auto hear = [](const std::string& handler, const std::string& text) {
    GameUtil::RunInMainThread([=] { U8SDKInterface::Instance()->Answer(handler, text); });
  };
  // The interface takes ownership below. The raw pointer is kept to change the answers and read
  // the counter, and is valid as long as that interface is installed.
  auto* channel = new Channel(hear);
  U8SDKInterface::SetInstance(std::make_unique<U8SDKInterface>(std::unique_ptr<TestStore>(channel)));
  U8SDKInterface& sdk = *U8SDKInterface::Instance();
  int switches = 0;
  sdk.onLoginSuc = [&](const Ref<U8LoginResult>&) { ++switches; };
  auto* page = OpenDiamonds();
  auto buy = [&] { Tap(page->list->GetItem(1)->content.Get()); };
  auto orders = [&] { return Asked("gs villagecp/pay/getOrderInfo"); };

  // A refused login ends the purchase with the same message as an unpaid one.
  channel->answers = R"({"isSuc":false})";
  buy();
  WaitForAnswer([&] { return TryFind("InfoBox"); });
  EXPECT_EQ(TextOf("InfoBox/文字"), "没有完成支付");
  Wait(2);
  EXPECT_FALSE(TryFind("WaittingUI"));

  // A silent channel: the cover is still up after one second, and within thirty more the purchase
  // gives up by itself. Neither attempt got as far as asking for an order, though each tried to
  // log in.
  channel->answers = nullptr;
  buy();
  Wait(1);
  EXPECT_TRUE(TryFind("WaittingUI"));
  Wait(30);
  EXPECT_EQ(TextOf("InfoBox/文字"), "没有完成支付");
  Wait(2);
  EXPECT_FALSE(TryFind("WaittingUI"));
  EXPECT_EQ(orders(), 0);
  EXPECT_EQ(channel->logins, 2);

  // The first purchase logs in for the third time and the second reuses the known user, so there
  // are two orders but still three logins.
  channel->answers = R"({"isSuc":true,"userID":"77"})";
  buy();
  Confirm();
  EXPECT_EQ(Me().FBMoney, 290);
  buy();
  Confirm();
  EXPECT_EQ(orders(), 2);
  EXPECT_EQ(channel->logins, 3) << "it is asked once";
  EXPECT_EQ(sdk.user->userID, "77");
  EXPECT_EQ(MainData::payBP, "1");
  // The login made for a purchase must not reach onLoginSuc, which would throw the player out of
  // the game. Only an answer marked isSwitchAccount does.
  EXPECT_EQ(switches, 0);
  sdk.Answer("OnLoginSuc", R"({"isSuc":true,"isSwitchAccount":true,"userID":"78"})");
  EXPECT_EQ(switches, 1) << "another account leads to the login";
}

TEST_F(PaymentTest, SellsOnlyForAServerOnThisMachine) {
  SignInAsBuyer();
  std::string answer;
  TestStore store([&](const std::string&, const std::string& text) { answer = text; });
  // A host name that merely begins like a loopback address, so comparing the first digits is not
  // enough to accept it.
  setenv("ISLAND_SERVER", "127.example.com:8377", 1);
  store.pay("{}");
  // The variable belongs to the whole process, so the real test server is put back right after the
  // call.
  setenv("ISLAND_SERVER", server.Host().c_str(), 1);
  EXPECT_FALSE(answer.empty());
  EXPECT_NE(answer, "10");
}

// The server has booked the purchase, and nobody hears of it.
TEST_F(PaymentTest, AReceiptWhoseAnswerGotLostIsSentAgainAfterTheNextLogin) {
  SignInAsBuyer();
  auto* page = OpenDiamonds();
  Tap(page->list->GetItem(1)->content.Get());
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  Wait(0.4f);
  // Tapped directly instead of through Confirm, since the test has to stop between the server's
  // booking and the client's hearing of it.
  Tap(In("MessageBox", "b_y"));
  auto finished = [&] { return Asked("gs villagecp/pay/finishpay"); };
  server.Misbehave("villagecp/pay/finishpay", server::LocalServer::Fault::Late);
  isServerSlow = true;
  // Runs frames until the request has reached the server, and sleeps between them to give the
  // server time. The late answer leaves room for the next step.
  while (finished() == 0) {
    Frames();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  GSHttp::Clear();  // before a frame could take the answer
  EXPECT_EQ(Me().FBMoney, 200);
  // The first request is already counted, so only a higher number proves that the receipt was sent
  // again.
  int before = int(finished());
  Reload();
  DeliverKeptReceipts();
  WaitForAnswer([&] { return finished() > before; });
  WaitForServer();
  // 290 and not more: the same order arrived twice and was booked once.
  EXPECT_EQ(Me().FBMoney, 290);
  before = int(finished());
  // After a successful delivery the receipt is dropped, so another call sends nothing.
  DeliverKeptReceipts();
  Wait(0.5f);
  EXPECT_EQ(finished(), before) << "nothing is left to send";
}

TEST_F(PaymentTest, ARefusedReceiptIsKept) {
  SignInAsBuyer();
  OpenDiamonds();
  auto product = New<Product>();
  product->id = "diamond1";
  // A receipt made by hand, with no purchase before it in this test. The server refuses it, so the
  // callback must not run and the balance stays at 200.
  product->receipt = R"({"Store":"U8Pay","TransactionID":"1-1","Payload":"order:1-1"})";
  bool isBooked = false;
  DeliverReceipt(product, [&] { isBooked = true; });
  WaitForServer();
  EXPECT_FALSE(isBooked);
  EXPECT_EQ(Me().FBMoney, 200);
  // Counts requests of all kinds. Nothing else is started here, so a new one shows that the
  // refused receipt was kept and tried again.
  size_t before = server.Asked().size();
  DeliverKeptReceipts();
  WaitForAnswer([&] { return server.Asked().size() > before; });
}

TEST_F(PaymentTest, TopUpCanBeClosed) {
  SignInAsBuyer();
  // Has to be set before the page opens, which then shows a notice and no rows.
  MainData::sd_allseeds2->openingTime->pay->isClose = true;
  auto* page = OpenDiamonds();
  EXPECT_EQ(page->加载提示->GetText(), "充值功能还没有开放");
  EXPECT_EQ(page->list->dataSource.Count(), 0);
}

// A full window above switches the screen off and on.
TEST_F(PaymentTest, AScreenOpenedAgainHearsOfAPurchaseOnce) {
  SignInAsBuyer();
  MoonCardBuyNewUI::Show({});
  WaitForServer();
  Node* panel = Find("MoonCardBuyNewUI");
  // Switching off and on repeats whatever the panel does when it appears. If it registered a
  // second time, one purchase would be heard twice; 200 + 300 must give exactly 500.
  panel->SetActive(false);
  panel->SetActive(true);
  WaitForServer();
  Tap("btn购买");
  Confirm();
  EXPECT_FALSE(TryFind("InfoBox"));
  EXPECT_EQ(Me().FBMoney, 500);
  panel->Destroy();
  Frames();
  auto* page = OpenDiamonds();
  EXPECT_EQ(page->list->dataSource.Count(), 6);
}

TEST_F(PaymentTest, GuestsCannotBuy) {
  SignInAsBuyer();
  MainData::curAccount->platform = "Guest";
  auto* page = OpenDiamonds();
  Tap(page->list->GetItem(1)->content.Get());
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox/文字"), "游客请先绑定帐号");
}

TEST_F(PaymentTest, TheMonthCardGivesAGiftADay) {
  SignInAsBuyer();
  MoonCardBuyNewUI::Show({});
  WaitForServer();
  EXPECT_EQ(TextOf("text_月卡剩余天数"), "您还未购买兽神勋章");
  Tap("btn购买");
  Confirm();
  EXPECT_EQ(Me().FBMoney, 500);
  EXPECT_EQ(TextOf("text_月卡剩余天数"), "兽神勋章还剩 30 天");
  SavePicture("month_card");
  EXPECT_EQ(Reads("MoonCardBuyNewUI"), "兽神勋章|每天都能领取50钻石|兽神勋章还剩 30 天|领取今日钻石|购买");
  Tap("btn领取");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 550);
  EXPECT_TRUE(Sees("btn已领取"));
  Tap("关");
  Wait(0.4f);
  // While the server is silent the reopened screen cannot know whether today's gift was taken, so
  // it shows neither the taken mark nor a usable button.
  WhileSilent([&] {
    MoonCardBuyNewUI::Show({});
    Wait(0.5f);
    EXPECT_FALSE(Sees("btn已领取")) << "not before the answer";
    EXPECT_FALSE(Get<Button>("btn领取")->interactable);
  });
  WaitForServer();
  EXPECT_TRUE(Sees("btn已领取"));
  Tap("关");
  Wait(0.4f);

  MoonCardUI* calendar = MoonCardUI::Show(false);
  WaitForServer();
  SavePicture("month_calendar");
  ASSERT_EQ(calendar->listDatas.Count(), 30);
  // Today is the first of thirty days and its gift was taken above, so entry 0 is marked, entry 1
  // is not, and the button is off.
  EXPECT_TRUE(calendar->listDatas[0]->got);
  EXPECT_FALSE(calendar->listDatas[1]->got);
  EXPECT_FALSE(calendar->bt领取->interactable);
}

TEST_F(PaymentTest, TheCalendarKnowsTodayWhenSummerTimeHasBegun) {
  // Central European time, with summer time from the last Sunday in March to the last one in
  // October. tzset makes the C library take up the new value.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  // Noon on 5 April of next year; months count from 0, and tm_isdst = -1 lets mktime find out
  // whether summer time applies.
  tm april{.tm_hour = 12, .tm_mday = 5, .tm_mon = 3, .tm_year = MainData::Now().year - 1900 + 1};
  april.tm_isdst = -1;
  server::TurnClock clock(int(mktime(&april) - server::Now()));
  SignInAsBuyer();
  TD_MoonCard& card = *Me().mymcard_EX();
  // Twelve times 24 hours before midnight on 5 April is 23:00 on 23 March, before the clocks
  // change. Counting calendar dates would give 13 days, but today is entry 12, the one marked 1 in
  // the string below.
  card.startTime = MainData::StartOfTodayInt() - 12 * kDay;  // by today's clock: it was 23:00 then
  card.endTime = card.startTime + 30 * kDay - 1;
  card.days = "000000000000100000000000000000";
  MoonCardUI* calendar = MoonCardUI::Show(true);
  Wait(0.3f);
  EXPECT_FALSE(calendar->bt领取->interactable);
  EXPECT_FALSE(calendar->listDatas[12]->future);
}

TEST_F(PaymentTest, VipRewardsAreTakenOnce) {
  // Changes the player on the server; the client learns of it through Reload.
  ChangePlayer([](server::BonDocument player) { player.Set("vipLevel", 1); });
  Reload();
  int64_t gold = Me().money;
  int crystals = Me().YueLi;
  VipPrivilegeDescUI::Show(1);
  Wait(0.4f);
  SavePicture("vip");
  auto* list = Get<GridPageView>("VipPrivilegeDescUI");
  EXPECT_EQ(list->dataSource.Count(), 10);
  EXPECT_EQ(Reads("VipPrivilegeDescUI"),
            "VIP特权|VIP|1|每天买金币5次，买食物5次 买体力3次，去新矿区3次 开启跳过战斗 开启白金培养 "
            "开启购买精炼石|5000金币 300魔晶 一只怪兽|领取");
  Tap(list->GetItem(0)->Owner().FindDeep("领取"));
  WaitForServer();
  EXPECT_EQ(Me().money, gold + 5000);
  EXPECT_EQ(Me().YueLi, crystals + 300);
  EXPECT_TRUE(Me().VipRewardGot(1));
  EXPECT_FALSE(Sees("领取"));
  // Page 1 belongs to VIP 2 while the player has VIP 1, so the tap must not even reach the server.
  list->SetPage(1, false);
  Wait(0.4f);
  ExpectNotAsked([&] { Tap(list->GetItem(1)->Owner().FindDeep("领取")); });  // of a level above the player's
  Reload();
  EXPECT_EQ(Me().money, gold + 5000);
  EXPECT_TRUE(Me().VipRewardGot(1));
}

// --- Alipay ---

TEST(Alipay, ReadsItsAnswers) {
  // Outer fields have the form key={value}, those inside result key="value" joined by &. Both are
  // found by the same call, "success" also matches "Success", and a missing key gives none rather
  // than an empty text.
  const char* answer = "resultStatus={9000};memo={};result={a=\"b\"&Success=\"true\"&out_trade_no=\"77\"}";
  EXPECT_EQ(Alipay::GetValue(answer, "resultStatus"), "9000");
  EXPECT_EQ(Alipay::GetValue(answer, "success"), "true");
  EXPECT_EQ(Alipay::GetValue(answer, "out_trade_no"), "77");
  EXPECT_TRUE(Alipay::GetValue(answer, "price").IsNone());
}

TEST_F(PaymentTest, AlipayTellsHowAPaymentEnded) {
  struct Listener : PurchaseListener {
    std::string heard;
    String receipt;
    void OnInitializeFailed(PurchaseFailure) override { heard += "no store;"; }
    Result ProcessPurchase(const Ref<Product>& product) override {
      heard += "paid;";
      receipt = product->receipt;
      // Pending leaves the purchase open, as the receipt is delivered by hand at the end of the
      // test.
      return Pending;
    }
    void OnPurchaseFailed(const Ref<Product>&, PurchaseFailure reason) override {
      heard += Concat("failed ", int(reason), ";");
    }
    void OnInitialized(StoreController&) override { heard += "ready;"; }
  } listener;
  SignInAsBuyer();
  OpenDiamonds();
  auto product = New<Product>();
  product->id = "diamond1";
  product->storeId = "kestrin.1";
  Store& store = AlipayPurchasingModule::Instance().Configure();
  auto controller = New<StoreController>(store, listener, List<Ref<Product>>{product});
  store.Initialize(controller.Get());
  store.RetrieveProducts(controller->Products());
  auto usual = platform::payWithAlipay;
  // $0 is replaced by the order the store passes in, so the first answer carries a real order
  // back. The other two both end as failure 5.
  for (std::string answer : {"resultStatus={9000};result={success=\"true\"&$0}", "resultStatus={6001}", ""}) {
    platform::payWithAlipay = [answer](const std::string& order) {
      return Replace(answer, "$0", order).str();
    };
    // Each callback adds to the text, so its growth marks the end of a payment, whether it was
    // paid or failed.
    size_t before = listener.heard.size();
    controller->InitiatePurchase(product);
    WaitForAnswer([&] { return listener.heard.size() > before; });
  }
  platform::payWithAlipay = usual;
  EXPECT_EQ(listener.heard, "ready;paid;failed 5;failed 5;");
  Wait(0.4f);
  EXPECT_FALSE(TryFind("WaittingUI"));
  int diamonds = Me().FBMoney;
  Ask(New<UL_villagecp_pay_finishpay>(listener.receipt, 6.f, "RMB", "", ""), [] {});
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, diamonds + 60 + 30) << "the server knows the order again";
}

}  // namespace
}  // namespace game
