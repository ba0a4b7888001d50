// Purchases with money, through a channel that says what the test wants.
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "engine/widgets/button.h"
#include "kit/island.h"
#include "login/accounts/account.h"
#include "login/channel/sdk_interface.h"
#include "platform/payment.h"
#include "shop/payment/alipay.h"
#include "shop/payment/diamonds.h"
#include "shop/payment/month_calendar.h"
#include "shop/payment/month_card.h"
#include "shop/payment/vip.h"

namespace game {
namespace {

class TestChannel : public platform::ChannelSdk {
 public:
  int getChannelID() override { return 7; }
  void login() override {}
  void loginCustom(const std::string&) override {}
  void switchLogin() override {}
  void logout() override {}
  void showAccountCenter() override {}
  void exit() override {}
  void submitExtraData(const std::string&) override {}
  void pay(const std::string&) override { U8SDKInterface::Instance()->Answer("OnPayResult", answer); }
  bool isSupportExit() override { return false; }
  bool isSupportAccountCenter() override { return false; }
  bool isSupportLogout() override { return false; }
  static inline const char* answer = "10";
};

class PaymentTest : public kit::IslandTest {
 protected:
  PaymentTest() {
    IAPManager::Instance().Reset();
    TestChannel::answer = "10";
    U8SDKInterface::SetInstance(std::make_unique<U8SDKInterface>(std::make_unique<TestChannel>()));
  }
  ~PaymentTest() override { U8SDKInterface::SetInstance(nullptr); }

  void SignInAsBuyer() {
    SignIn();
    MainData::curAccount = New<AccountSaveData>();
    MainData::curAccount->platform = "Kestrin";
    Me().Enable()->月卡()->SetEnabled(true);
  }
  BuyDiamondUI* OpenDiamonds() {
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
  auto* row = page->list->GetItem(1);
  EXPECT_TRUE(row->Owner().FindDeep("每月首次购买提示")->IsActive());
  Tap(row->content.Get());
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 200 + 60 + 30);
  EXPECT_EQ(Me().vipExp, 60);
  EXPECT_EQ(page->t差多少->GetText(), "40");
  EXPECT_FALSE(row->Owner().FindDeep("每月首次购买提示")->IsActive());

  TestChannel::answer = "11";
  Tap(row->content.Get());
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 290) << "not paid, not booked";
}

TEST_F(PaymentTest, GuestsCannotBuy) {
  SignInAsBuyer();
  MainData::curAccount->platform = "Guest";
  auto* page = OpenDiamonds();
  Tap(page->list->GetItem(1)->content.Get());
  Wait(0.3f);
  EXPECT_EQ(TextOf("InfoBox/文字"), "游客不能充值，请先绑定帐号");
}

TEST_F(PaymentTest, TheMonthCardGivesAGiftADay) {
  SignInAsBuyer();
  MoonCardBuyNewUI::Show({});
  WaitForServer();
  EXPECT_EQ(TextOf("text_月卡剩余天数"), "您还未购买兽神勋章");
  Tap("btn购买");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 500);
  EXPECT_EQ(TextOf("text_月卡剩余天数"), "兽神勋章还剩 30 天");
  SavePicture("month_card");
  Tap("btn领取");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 550);
  EXPECT_TRUE(Sees("btn已领取"));
  Tap("关");
  Wait(0.4f);

  MoonCardUI* calendar = MoonCardUI::Show(false);
  WaitForServer();
  SavePicture("month_calendar");
  ASSERT_EQ(calendar->listDatas.Count(), 30);
  EXPECT_TRUE(calendar->listDatas[0]->got);
  EXPECT_FALSE(calendar->listDatas[1]->got);
  EXPECT_FALSE(calendar->bt领取->interactable);
}

TEST_F(PaymentTest, VipRewardsAreTakenOnce) {
  ChangePlayer([](server::BonDocument player) { player.Set("vipLevel", 1); });
  Reload();
  int64_t gold = Me().money;
  int crystals = Me().YueLi;
  VipPrivilegeDescUI::Show(1);
  Wait(0.4f);
  SavePicture("vip");
  auto* list = Get<GridPageView>("VipPrivilegeDescUI");
  EXPECT_EQ(list->dataSource.Count(), 8);
  Tap(list->GetItem(0)->Owner().FindDeep("领取"));
  WaitForServer();
  EXPECT_EQ(Me().money, gold + 5000);
  EXPECT_EQ(Me().YueLi, crystals + 300);
  EXPECT_TRUE(Me().VipRewardGot(1));
  EXPECT_FALSE(Sees("领取"));
  Reload();
  EXPECT_EQ(Me().money, gold + 5000);
  EXPECT_TRUE(Me().VipRewardGot(1));
}

// --- Alipay ---

TEST(Alipay, ReadsItsAnswers) {
  const char* answer = "resultStatus={9000};memo={};result={a=\"b\"&Success=\"true\"&out_trade_no=\"77\"}";
  EXPECT_EQ(Alipay::GetValue(answer, "resultStatus"), "9000");
  EXPECT_EQ(Alipay::GetValue(answer, "success"), "true");
  EXPECT_EQ(Alipay::GetValue(answer, "out_trade_no"), "77");
  EXPECT_TRUE(Alipay::GetValue(answer, "price").IsNone());
}

TEST_F(PaymentTest, AlipayTellsHowAPaymentEnded) {
  struct Listener : PurchaseListener {
    std::string heard;
    void OnInitializeFailed(PurchaseFailure) override { heard += "no store;"; }
    Result ProcessPurchase(const Ref<Product>& product) override {
      heard += Concat("paid ", product->transactionId, ";");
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
  Store& store = AlipayPurchasingModule::Instance().Configure();
  auto controller = New<StoreController>(store, listener, List<Ref<Product>>{product});
  store.Initialize(controller.Get());
  store.RetrieveProducts(controller->Products());
  auto usual = platform::payWithAlipay;
  std::string paid = "resultStatus={9000};result={success=\"true\"&out_trade_no=\"77\"}";
  for (const std::string& answer : {paid, std::string("resultStatus={6001}"), std::string()}) {
    platform::payWithAlipay = [answer](const std::string&) { return answer; };
    size_t before = listener.heard.size();
    controller->InitiatePurchase(product);
    WaitForAnswer([&] { return listener.heard.size() > before; });
  }
  platform::payWithAlipay = usual;
  EXPECT_EQ(listener.heard, "ready;paid 77;failed 5;failed 5;");
  Wait(0.4f);
  EXPECT_FALSE(TryFind("WaittingUI"));
}

}  // namespace
}  // namespace game
