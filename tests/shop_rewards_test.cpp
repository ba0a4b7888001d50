// Rewards as the player sees and gets them, and the gates before everything that costs something.
#include "core/lng.h"
#include "data/player/reward_info.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "kit/island.h"
#include "shop/money_gate.h"
#include "shop/quick/buy_boxes.h"
#include "shop/rewards/reward_toast.h"
#include "ui/lists/list_view.h"

namespace game {
namespace {

class ShopTest : public kit::IslandTest {
 protected:
  void TapRow(const char* list, int index) { Tap(Get<ListView>(list)->GetItem(index)->content.Get()); }
};

TEST_F(ShopTest, GatesLetThroughWhatCanBePaid) {
  SignIn();
  // More than 32 bits can hold, so a gate that narrowed the player's gold would turn the
  // 2,000,000,000 case away.
  Me().money = 5'000'000'000;
  Me().FBMoney = 50;
  enum Sees { Runs, Nothing, Box };
  // The player holds 50 diamonds. A gold price that can be met runs at once, even beside 80
  // diamonds; without ask, 80 pass unchecked. With ask, 51 bring a box, 50 run at once unless both
  // title and text are given, and a negative price does nothing.
  struct {
    int diamonds, gold;
    bool ask;
    const char *title, *text;
    Sees sees;
  } const cases[] = {{0, 0, true, "a", "b", Runs},           {80, 2'000'000'000, true, "a", "b", Runs},
                     {80, 0, false, nullptr, nullptr, Runs}, {50, 0, true, nullptr, nullptr, Runs},
                     {50, 0, true, "a", nullptr, Runs},      {51, 0, true, "a", nullptr, Box},
                     {50, 0, true, "a", "b", Box},           {-1, 0, true, nullptr, nullptr, Nothing}};
  for (auto& c : cases) {
    int runs = 0;
    Action_GiveMeMoney::NaQuHua([&] { ++runs; }, {}, c.diamonds, c.gold, c.ask, c.title, c.text);
    Wait(0.3f);
    EXPECT_EQ(runs, c.sees == Runs) << c.diamonds << " " << c.gold;
    EXPECT_EQ(TryFind("b_y") != nullptr, c.sees == Box) << c.diamonds << " " << c.gold;
    if (c.sees == Box) Confirm("b_n");
  }
  // The answer counts, not the question.
  int runs = 0;
  Action_GiveMeMoney::NaQuHua([&] { ++runs; }, {}, 50, 0, true, "买", "买吗？");
  Wait(0.3f);
  // The balance falls below the price while the question is open, so agreeing must not run the
  // action. Afterwards 49 of 49 is enough.
  Me().FBMoney = 49;
  Confirm();
  EXPECT_EQ(runs, 0);
  Action_SpendFB::花钻石("买", "买吗？", 49, [&] { ++runs; });
  Confirm();
  EXPECT_EQ(runs, 1);
}

TEST_F(ShopTest, RewardsAreBookedAndTold) {
  SignIn();
  GD_Role& me = Me();
  // Starts with another pet so that appending shows. The pet is won twice and told twice but
  // listed once; a list that is null stays null.
  me.myPetsOnce = "10102";
  int64_t gold = me.money;
  auto line = [](const char* entry) { return RewardInfo::RewardItem(entry).得奖().str(); };
  EXPECT_EQ(line("gold:500"), "获得500金币");
  EXPECT_EQ(me.money, gold + 500);
  EXPECT_EQ(line("stuff:905,3"), "获得怪兽糖果3个");
  EXPECT_EQ(me.GetStuffCount(905), 3);
  for (int i = 0; i < 2; ++i) EXPECT_NE(line("pet:10101,2").find("2只"), std::string::npos);
  EXPECT_EQ(me.myPetsOnce, "10102,10101") << "once only";
  me.myPetsOnce = nullptr;
  line("pet:10101,2");
  EXPECT_TRUE(me.myPetsOnce.IsNone());
}

TEST_F(ShopTest, FlyingIconsEndTheirToast) {
  OpenText("x:\n");
  bool begun = false;
  // The callback has already run when Show returns. The Ptr turns empty once the toast is
  // destroyed, which is how the end is noticed below.
  Ptr<InfoBox_Reward> toast = InfoBox_Reward::Show(InfoBox::Icon::宝石结晶, [&] { begun = true; });
  EXPECT_TRUE(begun);
  EXPECT_GE(toast->飞行数量, 4);
  EXPECT_LE(toast->飞行数量, 7);
  Frames(9);
  SavePicture("reward_toast");
  ASSERT_TRUE(toast);
  WaitUntil([&] { return !toast; });
  toast = InfoBox_Reward::Show(InfoBox::Icon::宝石结晶, {});
  // Hides the toast in mid-flight and shows it again. It must still finish, or the wait below
  // would not end.
  for (bool isSeen : {false, true}) {  // another window comes at once, and goes
    toast->Owner().SetActive(isSeen);
    Frames(9);
  }
  WaitUntil([&] { return !toast; });
}

// --- packs ---

TEST_F(ShopTest, PacksAreBoughtInPlace) {
  // 100 diamonds pay for both purchases: 45 for ten horns leave 55, then 20 for five stones leave
  // 35.
  ChangePlayer([](server::BonDocument player) { player.Set("FBMoney", 100); });
  Reload();
  int closed = 0;
  BuyHornBox::Show([&] { ++closed; });
  Wait(0.3f);
  SavePicture("buy_horns");
  EXPECT_EQ(Reads("商品列表"), "1个|5|10个|45|50个|200");
  TapRow("商品列表", 1);
  EXPECT_EQ(TextOf("msg"), "花 45 钻石买 10 个小喇叭？");
  Confirm();
  WaitForAnswer([&] { return TextOf("提示") == "现有小喇叭 10 个"; });
  EXPECT_EQ(Me().FBMoney, 55);
  Tap("关");
  Wait(0.4f);
  // The callback belongs to closing the box; the purchase before it has not called it.
  EXPECT_EQ(closed, 1);

  BuyRefineStoneBox::Show({});
  Wait(0.3f);
  SavePicture("buy_stones");
  EXPECT_EQ(Reads("商品列表"), "5个精炼石|20|20个精炼石|72|50个精炼石|160");
  TapRow("商品列表", 0);
  Confirm();
  WaitForAnswer([&] { return TextOf("提示") == "现有精炼石 5 个"; });
  EXPECT_EQ(Me().FBMoney, 35);
  Tap("关");
  Wait(0.4f);

  int balls = Me().monBallNum;
  BuyMonballForm::Show({});
  Wait(0.3f);
  SavePicture("buy_balls");
  EXPECT_EQ(Reads("商品列表"), "X5|10|X20|36|X50|80");
  TapRow("商品列表", 0);
  Confirm();
  WaitForAnswer([&] { return Me().monBallNum == balls + 5; });
  // The label follows the player's data a little later, so it gets two frames.
  Frames(2);
  EXPECT_EQ(TextOf("num"), Concat(balls + 5, "个"));
}

}  // namespace
}  // namespace game
