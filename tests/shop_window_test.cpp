// The shop: its pages, what they sell, and the way from a building's card to its place on the island.
#include "data/player/building.h"
#include "data/player/enable.h"
#include "data/player/role.h"
#include "data/player/side_game.h"
#include "data/rules/prices.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "kit/calls.h"
#include "shop/rewards/reward_box.h"
#include "shop/window/building_list.h"
#include "shop/window/building_view.h"
#include "shop/window/daily_exchange.h"
#include "shop/window/resources.h"
#include "shop/window/shop_ui.h"
#include "ui/boxes/message_box.h"
#include "ui/panels/full_window.h"
#include "village/editing/create.h"

namespace game {
namespace {

// The argument is the number already bought today, so 0 gives the price of the first purchase. The
// cases sit on both sides of most steps: mana costs 80 after 19 purchases and 200 after 20, gold
// 20 after 29 and 50 after 30.
TEST(ShopPrices, RiseThroughTheDay) {
  struct {
    int bought, mana, gold;
  } const cases[] = {{0, 20, 2},    {1, 40, 4},     {9, 40, 20},    {10, 80, 20},   {19, 80, 20},
                     {20, 200, 20}, {29, 200, 20},  {30, 200, 50},  {44, 200, 50},  {45, 400, 50},
                     {49, 400, 50}, {50, 400, 100}, {99, 400, 100}, {100, 400, 200}};
  for (auto [bought, mana, gold] : cases) {
    EXPECT_EQ(ShopPrices::Mana(bought), mana) << bought;
    EXPECT_EQ(ShopPrices::Gold(bought), gold) << bought;
  }
}

class ShopWindowTest : public kit::IslandTest {
 protected:
  // Runs the given call and waits for the panel, since the shop does not open at once.
  ShopUI* OpenShop(const std::function<void()>& show) {
    show();
    return AwaitPanel<ShopUI>();
  }
  // Joins the names of all active pages, so comparing with a single name also proves that the
  // other four are off.
  std::string Shown(const ShopUI& shop) {
    std::string pages;
    for (const Ptr<Node>& page :
         {shop.主界面, shop.建筑相关界面, shop.充值界面, shop.资源界面, shop.其他界面}) {
      if (page->IsActive()) pages += page->Name().str();
    }
    return pages;
  }
};

TEST_F(ShopWindowTest, SellsWhatThePlayerIsShortOf) {
  EnterIsland();
  struct {
    bool (*mayPay)(int);
    ShopUI::ShopType page;
  } const cases[] = {{&MessageBox::Show满足钻石, ShopUI::ShopType::购买钻石},
                     {&MessageBox::Show满足金币, ShopUI::ShopType::购买金币}};
  for (auto [mayPay, page] : cases) {
    // Far more than the 200 diamonds or 5000 gold the player has. The check returns false and
    // opens a box whose yes button leads to the matching shop page.
    EXPECT_FALSE(mayPay(1000000));
    Wait(0.4f);
    EXPECT_EQ(OpenShop([&] { Tap("MessageBox/window/b_y"); })->shopType(), page);
    WaitForServer();
    Tap("ShopUI/关");
    // The old window must be gone, or the next round could find it instead of the new one.
    WaitUntil([&] { return !TryFind("ShopUI"); });
  }
}

TEST_F(ShopWindowTest, OpensWhereItIsAsked) {
  EnterIsland();
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(ShopUI::ShopType::无); });
  EXPECT_EQ(Shown(*shop), "主界面区");
  SavePicture("shop_main");
  EXPECT_EQ(Reads("主界面区"), "巢穴(2/3)|1|建筑|2|装饰|充值|资源|建筑仓库");
  EXPECT_EQ(Concat(shop->text_金币->text, " ", shop->text_食物->text, " ", shop->text_钻石->text, " ",
                   shop->text_体力->text),
            "5000 500 200 100");
  // With an empty store the tap neither asks the server nor leaves the main page.
  ExpectNotAsked([&] { Tap(shop->主界面->FindDeep("建筑仓库")); });
  EXPECT_EQ(Shown(*shop), "主界面区") << "nothing is stored";
  Tap(shop->主界面->FindDeep("资源"));
  Wait(0.5f);
  EXPECT_EQ(Shown(*shop), "资源区");
  EXPECT_EQ(shop->标题名称->GetText(), "资源");
  SavePicture("shop_resources");
  EXPECT_EQ(Reads("资源区/listView"),
            "体力|+40|20|金币|+1020|2|食物|+510|2|怪兽球|+5|10|怪兽球|+20|36|怪兽球|+50|80");
  Tap(shop->资源界面->Find("UI_按钮_返回"));
  Wait(0.5f);
  EXPECT_EQ(Shown(*shop), "主界面区");
  Tap("ShopUI/关");
  WaitUntil([&] { return !TryFind("ShopUI"); });

  // Opened for one kind of goods, the shop skips the main page, so there is no way back to show.
  shop = OpenShop([] { ShopUI::ShowAsync(ShopUI::ShopType::购买小喇叭); });
  EXPECT_EQ(Shown(*shop), "资源区");
  EXPECT_FALSE(shop->资源界面->Find("UI_按钮_返回")->IsActive());
  // The horns are row 6, just past the six rows read above, so the list has to scroll to them by
  // itself.
  EXPECT_TRUE(Get<ListView>("资源区/listView")->GetItem(6)->content->IsActive()) << "the horns are in view";
  SavePicture("shop_horns");
}

TEST_F(ShopWindowTest, ResourcesAreBoughtSoManyTimesADay) {
  // One purchase is used, so the next costs 40 and one of two is left. After it the price for two
  // purchases is 40 as well, but the limit stops a third before any question.
  ChangePlayer([](server::BonDocument player) { player.Set("usedManaTTimes", 1); });
  EnterIsland();
  OpenShop([] { ShopUI::ShowAsync(ShopUI::ShopType::购买体力); });
  auto* list = Get<ListView>("资源区/listView");
  int mana = Me().mana;
  Tap(list->GetItem(0)->content.Get());
  Wait(0.4f);
  EXPECT_EQ(TextOf("msg"), "消费40钻石购买40体力，是否继续？\n今日剩余次数：1/2");
  Confirm();
  EXPECT_EQ(Me().mana, mana + 40);
  EXPECT_EQ(Me().FBMoney, 160);
  EXPECT_EQ(As<ShopResItem>(list->GetItem(0))->价格->GetText(), "40") << "the next one costs no less";
  Tap(list->GetItem(0)->content.Get());
  Wait(0.4f);
  EXPECT_FALSE(TryFind("b_y")) << "not twice more";
}

TEST_F(ShopWindowTest, EveryResourceArrives) {
  ChangePlayer([](server::BonDocument player) {
    player.Set("FBMoney", 5000), player.Set("vipLevel", 8);
    // Leaves exactly one purchase each of gold and food, so the loop can meet the daily limit on
    // its second tap.
    player.Set("usedGoldTTimes", 18), player.Set("usedGoodsTTimes", 18);  // of 19
  });
  EnterIsland();
  using Kind = ShopResListItem::ItemType;
  // Functions instead of numbers, because each amount is read before and after the purchase. The
  // chat record may be null, which counts as no horns.
  const std::pair<Kind, std::function<int64_t()>> cases[] = {
      {Kind::金币, [this] { return Me().money; }},
      {Kind::粮食, [this] { return Me().goodsNum; }},
      {Kind::精灵球, [this] { return Me().monBallNum; }},
      {Kind::精炼石, [this] { return Me().精炼石(); }},
      {Kind::小喇叭, [this] { return Me().mycschat ? Me().mycschat->hornCount : 0; }}};
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(ShopUI::ShopType::购买体力); });
  auto* list = Get<ListView>("资源区/listView");
  for (auto& [kind, held] : cases) {
    int row = 0;
    while (As<ShopResListItem>(list->dataSource[row])->itemType != kind) ++row;
    // Scrolls the row into view first, as it is tapped and its labels are read.
    list->ShowData(list->dataSource[row]);
    Wait(0.5f);
    int64_t before = held(), diamonds = Me().FBMoney;
    auto* pack = As<ShopResItem>(list->GetItem(row));
    // Read before buying, because the price on the row can rise with the purchase.
    String gain = pack->获得数量->text, price = pack->价格->text;
    Tap(pack->content.Get());
    Confirm();
    EXPECT_EQ(Concat("+", held() - before), gain) << row;
    EXPECT_EQ(Concat(diamonds - Me().FBMoney), price) << row;
    Frames(2);
    EXPECT_EQ(Concat(shop->text_食物->text, " ", shop->text_钻石->text),
              Concat(Me().goodsNum, " ", Me().FBMoney));
    // Just these two were brought close to their limit above, so the others are not tried a second
    // time.
    if (kind != Kind::金币 && kind != Kind::粮食) continue;
    Tap(pack->content.Get());
    Wait(0.4f);
    EXPECT_FALSE(TryFind("b_y")) << row << ": that was the last one today";
  }
  kit::ExpectSameBooks(server);
}

TEST_F(ShopWindowTest, ExchangesNeedNoQuestion) {
  SignIn();
  int64_t gold = Me().money;
  DailyTreasury::Show();
  Wait(0.4f);
  SavePicture("daily_treasury");
  EXPECT_EQ(Reads("DailyTreasury"), "每日宝藏|花 2 钻石，得到 1020 金币。 今天还可以兑换 3 次。|兑换");
  // No box comes in between: the tap goes straight to the server. 200 - 2 leaves 198, and the
  // second exchange already costs 4. The 20 for mana later leave 178.
  Tap("买");
  WaitForServer();
  EXPECT_EQ(Me().money, gold + 1020);
  EXPECT_EQ(Me().FBMoney, 198);
  EXPECT_EQ(Reads("DailyTreasury"), "每日宝藏|花 4 钻石，得到 1020 金币。 今天还可以兑换 2 次。|兑换");
  Press("DailyTreasury", "关");
  int mana = Me().mana;
  DailyMana::Show();
  Wait(0.4f);
  Tap("买");
  WaitForServer();
  EXPECT_EQ(Me().mana, mana + 40);
  EXPECT_EQ(Me().FBMoney, 178);
  EXPECT_EQ(Reads("DailyMana"), "补充体力|花 40 钻石，补充 40 体力。 今天还可以兑换 1 次。|兑换");
}

// --- buildings ---

TEST_F(ShopWindowTest, BuildingsAreOrderedByWhatThePlayerCanDo) {
  ChangePlayer([](server::BonDocument player) {
    player.Set("mybuildingsStore", server::BonArray{server::BonDocument{{"id", 1}, {"bId", 5014}}});
  });
  EnterIsland();
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(-1); });
  Tap(shop->主界面->FindDeep("建筑"));
  Wait(0.5f);
  SavePicture("shop_buildings");
  // Gives each row a rank and requires that it never falls from one row to the next. Fields come
  // first whatever else holds, and an owned building ranks last even if its level is too high.
  int stage = 0;  // fields, open ones, locked ones, owned ones
  for (const Ref<SD_Building>& row : shop->shopBuildingView->dataSource) {
    bool isOwned = false;
    for (auto [id, build] : Me().mybuildings) isOwned = isOwned || build->bId == row->bId;
    int now = row->bType == 4 ? 0 : isOwned ? 3 : row->level > Me().level ? 2 : 1;
    EXPECT_GE(now, stage) << row->bId;
    stage = now;
  }
  // Ending at 3 proves that owned buildings were in the list and stood last.
  EXPECT_EQ(stage, 3);
  EXPECT_EQ(shop->副标题->text.str(), "(3/24)");
  EXPECT_EQ(Reads("建筑相关区"),
            "小农田|(2/4)|100|农田|(2/4)|2级|大农田|(2/4)|10级|布阵台|2级|繁殖中心|3级|贸易站|5级");
  Tap(shop->建筑相关界面->Find("UI_按钮_返回"));
  Wait(0.5f);
  Tap(shop->主界面->FindDeep("巢穴"));
  Wait(0.5f);
  SavePicture("shop_habitats");
  EXPECT_EQ(Reads("建筑相关区"),
            "草原巢穴|500|海湾巢穴|800|火山巢穴|需要你达到 1级，并拥有一只火山怪兽|森林巢穴|需要你达到 "
            "3级，并拥有一只森林怪兽|岩石巢穴|需要你达到 5级，并拥有一只岩石怪兽|雷霆巢穴|需要你达到 "
            "8级，并拥有一只雷霆怪兽");
  Tap(shop->建筑相关界面->Find("UI_按钮_返回"));
  Wait(0.5f);
  Tap(shop->主界面->FindDeep("建筑仓库"));
  Wait(0.5f);
  const auto& stored = shop->shopBuildingView->dataSource;
  ASSERT_EQ(stored.Count(), 1);
  EXPECT_TRUE(stored[0]->isStore);
  EXPECT_EQ(Reads("建筑相关区"), "石像|巢穴产量 +5%|7级") << "what it still needs";
  // The stored entry is marked on a copy. If the shared table were changed, the statue would count
  // as stored wherever that table is read.
  EXPECT_FALSE(MainData::sd_allseeds()->buidings_map().Get(5014)->isStore) << "the table itself stays";
  Tap(shop->建筑相关界面->Find("UI_按钮_返回"));
  Wait(0.5f);
  Tap(shop->主界面->FindDeep("装饰"));
  Wait(0.5f);
  SavePicture("shop_ornaments");
  EXPECT_EQ(Reads("建筑相关区"),
            "浆果丛|巢穴产量 +1%|2级|玫瑰|巢穴产量 +2%|50|郁金香|巢穴产量 +2%|50|向日葵|巢穴产量 "
            "+2%|2级|蘑菇|巢穴产量 +1%|3级|木栅栏|巢穴产量 +1%|20");
}

TEST_F(ShopWindowTest, APickStartsBuilding) {
  EnterIsland();
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(-1); });
  Tap(shop->主界面->FindDeep("装饰"));
  Wait(0.5f);
  ListView& list = *shop->shopBuildingView->listViewBuilding;
  // The first ornament needs level 2, so the test picks the second, which can be bought. The shop
  // then closes by itself and placing begins.
  Tap(list.GetItem(1)->content.Get());
  WaitUntil([&] { return !TryFind("ShopUI"); });
  Wait(0.5f);
  EXPECT_TRUE(Effect_BuildingCreate::GetCreator());
  SavePicture("shop_picked");
}

TEST_F(ShopWindowTest, AHolidaysGiftIsPlacedFromTheStore) {
  constexpr int kRoses = 5006;
  // The clock is turned before the player is changed, because registerDate is reckoned from
  // server::Now() and has to lie one day before the new date.
  server::TurnClock valentines(25 * kDay);
  ChangePlayer([](server::BonDocument player) {
    player.Set("level", 4);
    player.Set("registerDate", server::Now() - kDay);
    server::Private(player).Set(server::kPresentDay, 0);
  });
  EnterIsland();
  RewardBox::Show();
  WaitForServer();
  Wait(0.5f);
  SavePicture("holiday_gift");
  Press("RewardBox", "领取");
  WaitForServer();
  Press("RewardBox", "关");
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(-1); });
  Tap(shop->主界面->FindDeep("建筑仓库"));
  Wait(0.5f);
  SavePicture("shop_store");
  // Noted after the gift and before placing, so that the equal amount below shows that a building
  // from the store costs nothing.
  int64_t gold = Me().money;
  Tap(shop->shopBuildingView->listViewBuilding->GetItem(0)->content.Get());
  WaitUntil([&] { return !TryFind("ShopUI"); });
  Wait(0.5f);
  TapMenu("qdxj确定新建");
  WaitForServer();
  EXPECT_TRUE(Building(kRoses));
  EXPECT_EQ(Me().money, gold);
  EXPECT_EQ(Me().mybuildingsStore.Count(), 0);
}

TEST_F(ShopWindowTest, ThePlayerIsLedToABuilding) {
  // Static because a local class and a lambda without captures cannot reach the test's ordinary
  // variables.
  static Ptr<Node> pointedAt;
  static int covers;
  struct Pointer : GuidePointer {
    // Counts living pointers: up when one is made, down when it goes. Zero at the end means that
    // none was left on the screen.
    Pointer() { ++covers; }
    ~Pointer() override { --covers; }
    void PointAt(Node* control) override { pointedAt = control; }
    void LetTouchesThrough() override {}
  };
  // Swaps in the recording pointer and keeps the usual maker, which is put back at the end.
  auto usual = std::exchange(GuidePointer::maker,
                             []() -> std::unique_ptr<GuidePointer> { return std::make_unique<Pointer>(); });
  EnterIsland();
  ShopUI* shop = OpenShop([] { ShopUI::ShowAsync(5002); });
  ASSERT_TRUE(pointedAt);
  // The way has two steps: first the button of the ornaments page, then, once that is tapped, the
  // card of building 5002.
  EXPECT_EQ(pointedAt->Name(), "装饰");
  Tap(pointedAt.Get());
  Wait(1.5f);
  auto* card = pointedAt ? pointedAt->Get<BuildingListItem>() : nullptr;
  ASSERT_TRUE(card);
  EXPECT_EQ(As<SD_Building>(card->Data())->bId, 5002);
  Rect seen = card->Owner().WorldRect();
  // World x runs from -640 to 640 across the screen, so the card must lie wholly inside and the
  // list has scrolled as far as needed.
  EXPECT_TRUE(seen.x > -640 && seen.Right() < 640) << "it is in view";
  Tap(shop->建筑相关界面->Find("UI_按钮_返回"));
  Wait(0.5f);
  EXPECT_EQ(covers, 0);
  GuidePointer::maker = usual;
}

TEST_F(ShopWindowTest, TheCatalogueAlsoStandsAlone) {
  EnterIsland();
  BuildingListView::Show(5001);  // the guide leads to it
  Wait(0.6f);
  SavePicture("building_list_guided");
  auto& guided = *Get<BuildingListView>("BuildingView");
  EXPECT_EQ(guided.dataSource[0]->bType, 5);
  guided.Close();
  // The next list is found by the same name, so the closed one gets two frames to go.
  Frames(2);
  BuildingListView::Show(-1);
  Wait(0.6f);
  auto& view = *Get<BuildingListView>("BuildingView");
  SavePicture("building_list");
  EXPECT_EQ(Reads("BuildingView"),
            "巢穴(2/3)|建筑|农田(2/4)|装饰|障碍|草原巢穴|500|火山巢穴|需要你达到 "
            "1级，并拥有一只火山怪兽|海湾巢穴|800|森林巢穴|需要你达到 "
            "3级，并拥有一只森林怪兽|岩石巢穴|需要你达到 5级，并拥有一只岩石怪兽");
  Tap(view.GetTableItemTrans(5001));
  Wait(0.3f);
  Node* rows = view.listViewBuilding->Owner().FindDeep("content");
  Vec2 middle = OnScreen(&view.listViewBuilding->Owner()).Centre();
  // Drags 250 to the left. The check asks for more than 100, because it matters that the rows
  // moved, not how far.
  DragAt(middle, middle - Vec2{250, 0});
  Wait(1);
  EXPECT_LT(rows->Position().x, -100);
  // Switching to another kind must set the scrolled list back to its start, or the first rows
  // would be out of view.
  Tap(view.GetTableItemTrans(3001));
  Wait(0.3f);
  EXPECT_GT(rows->Position().x, -1) << "other rows begin with the first one";
  for (const Ref<SD_Building>& row : view.dataSource) {
    EXPECT_EQ(row->bType, 3);
    // The new rows are all of type 3, but a building the player already has is left out.
    EXPECT_NE(row->bId, 3010) << "the player has it";
  }
}

}  // namespace
}  // namespace game
