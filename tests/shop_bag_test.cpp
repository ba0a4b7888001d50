// The bag and the mailbox, played against the local server.
#include <ctime>

#include "core/time_util.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "engine/widgets/slider.h"
#include "kit/island.h"
#include "net/ask.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_n_to_y.h"
#include "server/rewards/rewards.h"
#include "shop/bag/bag.h"
#include "shop/bag/bag_space.h"
#include "shop/bag/old_bag.h"
#include "shop/bag/sell.h"
#include "shop/rewards/reward_box.h"
#include "ui/panels/ui_manager.h"
#include "ui/widgets/bars.h"

namespace game {
namespace {

// Checks how the client's bag, sell window and mailbox follow the player's record on the server.
// Most tests write that record through SignInWith, ChangePlayer or WithPlayer and reload, since
// the client sees the change only after a reload; then they tap through a panel and compare what
// it shows with Me(). Where a count could be right on one side alone, the test reloads once more
// and compares again. Clocks turned on the server last as long as their guard object, while
// MainData::fixTime moves the client's time and has to be put back by hand.
class BagTest : public kit::IslandTest {
 protected:
  // The document maps a kind to its count, and its order is the order of the cells. Anything else
  // a test changes in the record has to be written before this call if the same reload is to bring
  // it in.
  void SignInWith(server::BonDocument stuffs, int slots) {
    ChangePlayer([&](server::BonDocument player) {
      player.Set("myGiftStuff", stuffs);
      player.Set("stuffNumMax", slots);
    });
    Reload();
  }
  // Writes the whole grid as one string: s and a count for a thing, a dot for an empty cell, L for
  // the cell that sells another. The enum value is the index into the literal, so the item types
  // must keep the values 0, 1 and 2 in this order. Three kinds in six cells read "s5s1500s1...L".
  std::string Kinds(const BagUI& bag) {
    std::string kinds;
    for (const auto& item : bag.bagItems) {
      kinds += "s.L"[int(item->itemType)];
      if (item->itemType == BagItem::type::物品) kinds += Concat(item->count);
    }
    return kinds;
  }
  // The index counts through the whole grid and not within a page, so with 40 cells the one on
  // offer is number 40. The page that holds it has to be turned to first.
  void TapCell(BagUI& bag, int index) { Tap(bag.gridPageView_Main->GetItem(index)->content.Get()); }
};

// A kind keeps its place while its count changes, loses it when the count falls to nothing, and
// joins at the end when it is gained again. The herb goes through this whole course: first, gone,
// last.
TEST_F(BagTest, ThingsKeepTheirPlacesAtTheNextLogin) {
  constexpr int kStone = 900, kHerb = 801, kSweet = 905;
  ChangePlayer([](server::BonDocument player) {
    for (const char* what : {"FBMoney", "YueLi"}) player.Set(what, 1000);
    player["mypets"]["1"].AsBonDocument().Set("pLevel", 9);
  });
  SignInWith({{"801", 3}, {"900", 1}, {"905", 5}}, 6);
  // Compares the order twice. The first pass reads the map as the answers have left it. The second
  // empties it before the reload, so that the order can come from the server alone and not from
  // entries that kept their old places.
  auto expectOrder = [this](const std::vector<int>& kinds) {
    for (bool isNewLogin : {false, true}) {
      if (isNewLogin) {
        Me().myGiftStuff = Map<int, int>::NewEmpty();
        Reload();
      }
      std::vector<int> seen;
      for (auto [kind, count] : Me().myGiftStuff) seen.push_back(kind);
      EXPECT_EQ(seen, kinds) << isNewLogin;
    }
  };
  Ask(New<UL_villagecp_artifacts2_buyRefineStone>(20), [] {});
  WaitForServer();
  EXPECT_EQ(Me().GetStuffCount(kStone), 21);
  expectOrder({kHerb, kStone, kSweet});
  Ask(New<UL_villagecp_petgift_evolutionpetgift>(1, 0, "HP"), [] {});
  WaitForServer();
  expectOrder({kStone, kSweet});
  // This gain happens on the server alone, without a request from the client, so it needs the
  // reload before the client's order can be compared.
  WithPlayer([](server::Call& call) { server::GainStuff(call.me, kHerb, 2); });
  Reload();
  expectOrder({kStone, kSweet, kHerb});
}

TEST_F(BagTest, ThingsAreSoldAndCellsAreBought) {
  SignInWith({{"905", 5}, {"801", 1500}, {"802", 0}, {"981", 1}}, 6);
  int64_t gold = Me().money;
  BagUI::Show(true, true);
  Wait(0.4f);
  SavePicture("bag");
  auto& bag = *Get<BagUI>("BagUI");
  // The cells follow the order of the document and not the numbers of the kinds. 802 has a count
  // of 0 and takes no cell, which leaves three things and three empty cells out of six.
  EXPECT_EQ(Kinds(bag), "s5s1500s1...L");
  // Counts occupied cells, not single things: 1500 of one kind are still one.
  EXPECT_EQ(TextOf("text_Count"), "3/6");

  TapCell(bag, 1);
  Wait(0.4f);
  // One sale is limited to 1000 although 1500 are held.
  EXPECT_EQ(Get<SliderSell>("BagUISellItem")->maxValue, 1000);
  Tap("BagUISellItem/窗口/关");
  Wait(0.4f);

  TapCell(bag, 2);
  Wait(0.4f);
  SavePicture("bag_name_card");
  EXPECT_TRUE(Sees("BagUISellItem/窗口/switcher/不卖")) << "a name needs it";
  Tap("BagUISellItem/窗口/关");
  Wait(0.4f);

  TapCell(bag, 0);
  Wait(0.4f);
  // The choice starts at 1, so one tap makes it 2. At 50 gold apiece the price reads 100, and the
  // count falls from 5 to 3.
  Tap("加");
  SavePicture("bag_sell");
  EXPECT_EQ(TextOf("BagUISellItem/窗口/switcher/能卖/价格"), "100");
  Tap("卖");
  WaitForAnswer([&] { return Kinds(bag) == "s3s1500s1...L"; });
  EXPECT_EQ(Me().GetStuffCount(905), 3);
  EXPECT_EQ(Me().money, gold + 100);
  Wait(0.4f);

  TapCell(bag, 0);
  Wait(0.4f);
  // Sells all that are left. The kind then vanishes from the map and the things behind it move up,
  // so 801 is in cell 0 from here on.
  Get<SliderSell>("BagUISellItem")->ValueChanged(3);
  Tap("卖");
  WaitForAnswer([&] { return Kinds(bag) == "s1500s1....L"; });
  EXPECT_FALSE(Me().myGiftStuff.Has(905));
  EXPECT_EQ(TextOf("text_Count"), "2/6");
  Wait(0.4f);

  int diamonds = Me().FBMoney;
  // With six cells numbered 0 to 5, number 6 is the one on offer. Once it is bought there are two
  // things, five empty cells and a new offer behind them.
  TapCell(bag, 6);
  Confirm();
  WaitForAnswer([&] { return Kinds(bag) == "s1500s1.....L"; });
  EXPECT_EQ(Me().FBMoney, diamonds - 5);
  EXPECT_EQ(TextOf("text_Count"), "2/7");
  // Changes the client's number alone. The grid is not filled anew and still has its offer at
  // index 7, while the price in the question is worked out from 25.
  Me().stuffNumMax = 25;
  TapCell(bag, 7);
  Wait(0.4f);
  EXPECT_EQ(TextOf("msg"), "花 15 钻石增加一个格子？");
}

// At both ends one half of the knob lies beyond the slider.
TEST_F(BagTest, TheKnobIsTakenByItsOuterHalf) {
  SignInWith({{"905", 5}}, 6);
  BagUI::Show(true, true);
  Wait(0.4f);
  TapCell(*Get<BagUI>("BagUI"), 0);
  Wait(0.4f);
  auto& sell = *Get<SliderSell>("BagUISellItem");
  Rect bar = sell.slider->Owner().WorldRect();
  // The order of the passes matters: the first drags from 1 to 5 and leaves the knob at the right
  // end, where the second begins.
  for (bool isAtRight : {false, true}) {
    EXPECT_EQ(sell.选中值, isAtRight ? 5 : 1);
    Rect knob = sell.slider->handle->WorldRect();
    // A quarter of the knob's width in from its outer edge is the middle of its outer half. A knob
    // 40 wide at x = 100 is touched at 110 on the left end and at 130 on the right.
    Vec2 outer = {isAtRight ? knob.Right() - knob.w / 4 : knob.x + knob.w / 4, knob.Centre().y};
    Vec2 otherEnd = {isAtRight ? bar.x : bar.Right(), outer.y};
    Down(outer);
    for (int i = 1; i <= 5; ++i) Move(Lerp(outer, otherEnd, float(i) / 5));
    Up(otherEnd);
    EXPECT_EQ(sell.选中值, isAtRight ? 1 : 5);
  }
}

// A second finger goes on dragging the slider after the sale has been tapped. What is sold must be
// the number chosen at the tap, not the one the slider reaches before the answer.
TEST_F(BagTest, TheOtherThumbOnTheSliderSellsNoMore) {
  SignInWith({{"905", 300}}, 6);
  BagUI::Show(true, true);
  Wait(0.4f);
  auto& bag = *Get<BagUI>("BagUI");
  TapCell(bag, 0);
  Wait(0.4f);
  Node* slider = &Get<SliderSell>("BagUISellItem")->slider->Owner();
  Rect bar = slider->WorldRect();
  Vec2 part = {bar.x + bar.w * 0.3f, bar.Centre().y}, end = {bar.Right(), part.y};
  // The last argument tells the fingers apart: finger 1 stays down on the slider until the Up
  // below, while the tap on the button is made without it.
  Down(part, 1);
  // A copy, taken before the drag goes on; read later it would give the number at the end of the
  // slider.
  int chosen = Get<SliderSell>("BagUISellItem")->选中值;
  EXPECT_GT(chosen, 1);
  WhileSilent([&] {
    Tap("卖");
    for (int i = 1; i <= 5; ++i) Move(Lerp(part, end, float(i) / 5), 1);
  });
  WaitForServer();
  Up(end, 1);
  EXPECT_EQ(Me().GetStuffCount(905), 300 - chosen);
  EXPECT_EQ(Kinds(bag), Concat("s", 300 - chosen, ".....L"));
}

// With 40 cells the one on offer is the first of the second page. Buying it fills the grid anew,
// which must not turn it back to page 0.
TEST_F(BagTest, WhoBuysACellStaysOnItsPage) {
  ChangePlayer([](server::BonDocument player) { player.Set("FBMoney", 1000); });
  SignInWith({}, 40);
  BagUI::Show(true, true);
  Wait(0.4f);
  auto& bag = *Get<BagUI>("BagUI");
  bag.gridPageView_Main->NextPage();
  Wait(0.6f);
  TapCell(bag, 40);
  Confirm();
  WaitForAnswer([&] { return Me().stuffNumMax == 41; });
  Wait(0.6f);
  EXPECT_EQ(bag.gridPageView_Main->curPageIndex, 1);
}

// The instance stands for an offer that is open. It must be gone a frame after its box is cleared
// away, even though nobody answered it.
TEST_F(BagTest, AnOfferOfACellEndsWithItsBox) {
  SignInWith({}, 6);
  Action_ExpandBagSpace::Ask({}, {});
  Wait(0.4f);
  EXPECT_TRUE(Action_ExpandBagSpace::instance);
  UIManager::ClearAllUI();
  Frames(1);
  EXPECT_FALSE(Action_ExpandBagSpace::instance);
}

TEST_F(BagTest, DescriptionsNameWhatTheyMean) {
  SignIn();
  Me().uName = "小明";
  struct {
    // The player's name has a yellow of its own, whatever colour is passed in; the other names
    // take the "ff" from the call. A bar becomes a line break, an unknown pet index falls back to
    // the plain word for a monster, and a bracket that is never closed leaves the text as it was.
    const char *text, *shown;
  } const cases[] = {{"$[user]，你好|再见", "<color=#ffff00>小明</color>，你好\r\n再见"},
                     {"$[905]和$[905]", "<color=#ff>怪兽糖果</color>和<color=#ff>怪兽糖果</color>"},
                     {"喂$[petindex:99]", "喂<color=#ff>怪兽</color>"},
                     {"$[没写完", "$[没写完"}};
  for (auto& c : cases) EXPECT_EQ(BagUISellItem::ReplaceNameInText(c.text, true, "ff"), c.shown);
}

TEST_F(BagTest, TheOlderFormShowsPrices) {
  SignInWith({{"905", 4}, {"801", 2}}, 5);
  BagForm::Show();
  Wait(0.4f);
  std::string kinds;
  // A sid of 0 is an empty cell and -1 the last cell. Here the last one is among the five, so two
  // things leave only two empty cells.
  for (auto* cell : BagForm::instance->trsLayout->GetAllBelow<BagListItem>()) kinds += Concat(cell->sid, " ");
  EXPECT_EQ(kinds, "905 801 0 0 -1 ");
  Tap(BagForm::instance->trsLayout->Child(0));
  Wait(0.4f);
  Tap("trsSellForm/加");
  SavePicture("old_bag");
}

// --- the mailbox ---

TEST_F(BagTest, AHolidayBringsOneGiftToWhoWasThereBefore) {
  SignIn();
  ASSERT_EQ(Me().reward_entire.Count(), 0);
  std::tm newYear{};
  // tm_year counts from 1900, so a server in 2024 gives 2025 + 0 - 1900 = 125. The month stays 0,
  // which is January.
  newYear.tm_year = TimeUtil::Timestamp2DateTime(server::Now()).year + 1 - 1900;
  newYear.tm_mday = 1;
  // timegm reads this as UTC. Noon there is still 1 January in the zones from UTC-12 to UTC+11.
  newYear.tm_hour = 12;
  server::TurnClock later(int(timegm(&newYear) - server::Now()));
  // The second login must find the same single gift and not add another.
  for (int login = 0; login < 2; ++login) {
    Reload();
    ASSERT_EQ(Me().reward_entire.Count(), 1) << login;
  }
  EXPECT_GT(Me().reward_entire[0]->endDateline, server::Now());
  for (int left : {1, 0}) {  // unopened it comes again
    {
      // Thirty days further on the gift has run out. The guard ends with this block, so the reload
      // after it is back at New Year.
      server::TurnClock wrong(30 * 86400);
      Reload();
      EXPECT_EQ(Me().reward_entire.Count(), 0);
    }
    Reload();
    ASSERT_EQ(Me().reward_entire.Count(), left);
    // In the second round the list is empty, and reading its first entry below would go out of
    // range.
    if (left == 0) break;
    Ask(New<UL_villagecp_reward_receiveEntire>(Me().reward_entire[0]->rId), [] {});
    WaitForServer();
  }
}

TEST_F(BagTest, RewardsAreUnfoldedAndTaken) {
  ChangePlayer([](server::BonDocument player) {
    int now = server::Now();
    player.Set("reward_entire", server::BonArray{server::BonDocument{
                                    {"rId", 7},
                                    {"rewardDesc", "节日快乐"},
                                    {"rewardNormal", "pet:10101,2|build:5014|gem:1111|arti:121"},
                                    {"startDateline", now - 60},
                                    {"endDateline", now + 3725}}});
  });
  Reload();
  int diamonds = Me().FBMoney;
  int64_t gold = Me().money;
  RewardBox* box = RewardBox::Show();
  WaitForServer();
  // The row objects are kept beyond the changes below, because the list uses them again for other
  // entries.
  auto rows = box->奖励列表->Owner().GetAllBelow<RewardListItem>();
  ASSERT_EQ(rows.size(), 2u);
  RewardListItem *gift = rows[0], *holiday = rows[1];  // the latest first
  // The times are read as dots, since they change from run to run; the time left is checked by
  // itself below.
  EXPECT_EQ(Reads("奖励列表"),
            "欢迎来到小岛！ 这些礼物送给新的岛主。|时间：…|领取|节日快乐 团团兔 2只 建筑石像 力量碎石 "
            "炎龙剑|剩余时间：…|领取");
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. The seconds are left out, as some may have
  // passed by now.
  EXPECT_TRUE(holiday->时间->GetText().view().starts_with("剩余时间：01:02:"));
  Tap(gift->展开图标.Get());
  Wait(0.4f);
  EXPECT_TRUE(gift->展开());
  SavePicture("mailbox");
  Tap(holiday->展开图标.Get());
  Wait(0.4f);
  EXPECT_TRUE(holiday->展开());
  EXPECT_FALSE(gift->展开());
  SavePicture("mailbox_things");

  Tap(gift->Owner().FindDeep("领取"));
  // The first row object now shows the holiday. Being open belongs to the entry and not to the
  // row, so it must have moved along.
  WaitForAnswer([&] { return box->奖励列表->dataSource.Count() == 1; });
  Frames(2);
  EXPECT_TRUE(gift->展开()) << "the holiday's, which has moved up, is still open";
  EXPECT_EQ(Me().FBMoney, diamonds + 50);
  EXPECT_EQ(Me().money, gold + 2000);
  EXPECT_EQ(Me().GetStuffCount(905), 3);
  // One second more than the 3725 the gift had. Only the client's time moves, so the list has to
  // drop the entry by itself.
  MainData::fixTime += 3726;
  Frames(2);
  EXPECT_EQ(box->奖励列表->dataSource.Count(), 0) << "the holiday's time is over";
  MainData::fixTime -= 3726;
  Reload();
  EXPECT_EQ(Me().FBMoney, diamonds + 50) << "the server counts the same";
  EXPECT_EQ(Me().money, gold + 2000);
}

// Taking a gift adds to the client's own counts, and the reload replaces them with the server's.
// Equal sums both times show that neither side added the 7 twice.
TEST_F(BagTest, WhatAGiftBringsIsCountedOnce) {
  constexpr int kEach = 7;
  WithPlayer([](server::Call& call) {
    server::Send(call.me, "gold:7|yueli:7|mana:7|soul:7|monball:7|orange:7", "各种各样");
  });
  Reload();
  auto held = [&] {
    return std::vector<int64_t>{Me().money, Me().YueLi, Me().mana, Me().soul, Me().monBallNum, Me().Orange};
  };
  // Read before the gift is taken, so that adding 7 to each gives the sums expected afterwards.
  std::vector<int64_t> more = held();
  for (int64_t& each : more) each += kEach;
  RewardBox* box = RewardBox::Show();
  WaitForServer();
  for (auto* row : box->奖励列表->Owner().GetAllBelow<RewardListItem>()) {
    // The welcome gift is in the list as well and would bring diamonds and gold of its own, so
    // only the row with this text is taken.
    if (row->说明->GetText().view().find("各种各样") == std::string_view::npos) continue;
    Tap(row->Owner().FindDeep("领取"));
    break;
  }
  WaitForServer();
  EXPECT_EQ(held(), more);
  Reload();
  EXPECT_EQ(held(), more) << "the server counts the same";
}

TEST_F(BagTest, AGiftWaitsUntilTheBagHasRoom) {
  // Two kinds fill both cells, and the candies would be a third. The client has to refuse by
  // itself, before a request goes out.
  SignInWith({{"801", 1}, {"802", 1}}, 2);
  RewardBox* box = RewardBox::Show();
  WaitForServer();
  auto* gift = box->奖励列表->Owner().GetBelow<RewardListItem>();  // the welcome brings candies
  ExpectNotAsked([&] { Tap(gift->Owner().FindDeep("领取")); });
  EXPECT_EQ(TextOf("InfoBox"), "背包里需要 1 个空格子");
}

}  // namespace
}  // namespace game
