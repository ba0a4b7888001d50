// The guild's island: its buildings, and what members do in them.
#include <deque>

#include "guild/world/guild_world.h"

#include "data/player/pet.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "engine/tree/stage.h"
#include "engine/widgets/button.h"
#include "guild/activities/dinner.h"
#include "guild/activities/foster_forms.h"
#include "guild/activities/foster_house.h"
#include "guild/activities/guild_shop.h"
#include "guild/activities/void_rift.h"
#include "guild/hall/guild_hall.h"
#include "guild/list/guild_list.h"
#include "guild/list/other_guild.h"
#include "guild/world/buildings.h"
#include "kit/calls.h"
#include "kit/guild.h"
#include "social/card/user_card_ui.h"
#include "ui/panels/full_window.h"

namespace game {
namespace {

// Plays a member's visits to the guild's screens against the local server of the test kit and
// compares what the screens show with the records of the player and the guild. A test prepares
// those records through ChangePlayer, ChangeGuild or Rich, founds or joins a guild where it needs
// one, opens a screen by its Show call or by taps, and waits for the answer before it reads a
// label. Purses and counters are shared by all steps of a test, so they are read just before the
// tap they are compared with. Short waits let windows finish opening, while server::TurnClock
// moves the hours.
class GuildWorldTest : public kit::GuildTest {
 protected:
  // This runs before the destructor of the base fixture, so frames can still be played here. The
  // windows close at once, and two frames follow in which their nodes can go.
  ~GuildWorldTest() override {
    FullWindowManager::Instence()->CloseImmediately();
    Frames(2);
  }
  // Show only starts the opening, so the world is looked up by name once its ui is seen. The 0.6
  // seconds let the opening finish before the caller taps. The pointer is borrowed from the stage
  // and is worthless once this world closes.
  GuildWorldUI* Enter(int gId) {
    GuildWorldUI::Show(gId);
    WaitForAnswer([&] { return Sees("GuildWorldUI/ui"); });
    Wait(0.6f);
    return Get<GuildWorldUI>("GuildWorldUI");
  }
  // Fits only buildings that answer a tap with the popup menu. A building that is still closed
  // opens GuildBuildingUpUI directly, as BuildingsGrowByContributions shows, and the press on the
  // menu would find nothing.
  void Go(const std::string& building, const char* button) {
    Tap("GuildWorldUI/world/" + building);
    Wait(0.4f);
    Press("GuildBuildingPopMenuUI", button);
    WaitForServer();
    Wait(0.8f);
  }
  // Neighbours would come in their own time.
  void SendNeighboursAway() {
    // The player's own entry is read before "mems" is overwritten with a document that holds it
    // alone, keyed by the id as text. The player must therefore be a member already: call this
    // after FoundGuild or JoinGuild.
    ChangeGuild([&](BonDocument guild) {
      String me = Concat(Me().uId);
      guild.Set("mems", BonDocument{{me, guild["mems"][me]}});
    });
  }
  // The purses are round so that later checks can count from them: 1000 diamonds less 50 for a
  // banquet are 950. Whoever changes these amounts must change those checks too. Reload brings the
  // new values from the server to the client.
  void Rich() {
    // The document is passed by value, yet Set reaches the player's record: a copy refers to the
    // same data.
    ChangePlayer([](BonDocument player) {
      player.Set("level", 30);
      player.Set("money", 1000000);
      player.Set("FBMoney", 1000);
    });
    Reload();
  }
};

TEST_F(GuildWorldTest, AnotherGuildIsOnlyAView) {
  SignIn();
  GuildWorldUI* world = Enter(3);
  SavePicture("guild_world_other");
  EXPECT_EQ(world->t公会名->GetText(), "风林火山");
  // In a stranger's guild the button to apply takes the place of the ways into the rooms, and the
  // hall's button is inactive, so a tap on the building opens no menu.
  EXPECT_TRUE(Shows("GuildWorldUI", "go按钮_申请加入"));
  EXPECT_FALSE(Shows("GuildWorldUI", "go按钮_宴会厅"));
  EXPECT_FALSE(Find("GuildWorldUI/world/议事堂")->Get<Button>()->IsActive());
  // A newer world takes the place of this one.
  Enter(4);
  // One step back must be enough. Had the world of guild 3 stayed below that of guild 4, it would
  // be found here.
  FullWindowManager::Instence()->Back();
  Wait(1);
  EXPECT_FALSE(TryFind("GuildWorldUI"));
}

// Each time by the list of the island on which he stands.
TEST_F(GuildWorldTest, WhoGoesFromGuildToGuildFindsTheListAsHeLeftIt) {
  EnterIsland();
  // The first round opens the list from the player's own island without a guild, the second from
  // the island of the guild just founded. The two differ in what must remain once the list is
  // closed.
  for (bool fromOwnIsland : {false, true}) {
    SCOPED_TRACE(fromOwnIsland);
    if (fromOwnIsland) {
      FoundGuild();
      Enter(Me().myGuild->gId);
    }
    OpenPanel<GuildListUI>("GuildList");
    // The list is turned to its last page before the visits, because the first page would also
    // appear if the list had forgotten its place.
    Press("GuildListUI", "后");
    for (size_t times = 0; times < 3; ++times) {
      // The first visit starts from the list that is already open. Later ones reopen it through
      // the button of the island being visited, so the chain runs from guild to guild.
      if (times > 0) Tap(Panels()->GetBelow<GuildWorldUI>()->Owner().FindDeep("列表"));
      // Visit 0 takes row 0, visit 1 row 1 and visit 2 row 2, so no guild is visited twice in a
      // round. The last page must hold at least three rows.
      auto* row = AwaitPanel<GuildListUI>()->grid->Owner().GetAllBelow<GuildListItemUI>()[times];
      int gId = row->Guild()->gId;
      Tap(row->Owner().FindDeep("看"));
      Tap(AwaitPanel<OtherGuildUI>()->go参观.Get());
      // A world alone proves nothing here, since the one visited before may still be on the stage.
      // The wait ends when the guild's id fits and its ui is active.
      WaitForAnswer([&] {
        auto* world = Panels()->GetBelow<GuildWorldUI>();
        return world && world->gid == gId && world->ui->IsActive();
      });
      Wait(1);
    }
    // A single step back from the third island must lead to the list, not to the second island.
    Tap(Panels()->GetBelow<GuildWorldUI>()->Owner().FindDeep("回"));
    Wait(1);
    SavePicture(Concat("guild_list_after_visits_", fromOwnIsland));
    EXPECT_EQ(Panels()->GetBelow<GuildListUI>()->tx页数->GetText(), "2/2");
    Press("GuildListUI", "关");
    EXPECT_FALSE(TryFind("GuildListUI"));
    // Closing the list uncovers what lay under it at the start: the guild's island in the second
    // round, no guild world in the first.
    EXPECT_EQ(bool(TryFind("GuildWorldUI")), fromOwnIsland);
  }
}

TEST_F(GuildWorldTest, WhoFoundsAGuildOnAnothersIslandIsLedToHisOwn) {
  Rich();
  EnterIsland();
  OpenPanel<GuildListUI>("GuildList");
  // The world of a foreign guild is put on the stage first, so that the founding happens while the
  // wrong island is open.
  Enter(3);
  Press("GuildWorldUI", "列表");
  auto* list = AwaitPanel<GuildListUI>();
  Tap(list->go创建公会.Get());
  Wait(0.6f);
  list->创建公会名称->SetText("友谊之岛");
  Tap(list->createUI->FindDeep("好"));
  AwaitPanel<GuildMainUI>();
  SavePicture("guild_founded_elsewhere");
  // In the first round the main panel lies over the island of guild 3, so the button must bring a
  // new world. In the second it was opened from the player's own island, and that world must stay.
  for (bool isThere : {false, true}) {
    Ptr<GuildWorldUI> before = Panels()->GetBelow<GuildWorldUI>();
    if (isThere) {
      Go("议事堂", "enter");
      AwaitPanel<GuildMainUI>();
    }
    Press("GuildMainUI", "岛");
    WaitForServer();
    Wait(1);
    SavePicture(Concat("guild_own_island_", isThere));
    EXPECT_FALSE(TryFind("GuildMainUI"));
    EXPECT_EQ(TextOf("GuildWorldUI/ui/牌/t公会名"), "友谊之岛");
    // Comparing the addresses tells a kept world from one built anew for the same guild, which the
    // name on the sign could not.
    EXPECT_EQ(before.Get() == Panels()->GetBelow<GuildWorldUI>(), isThere);
  }
  // One step back leads to the main screen. The list from which the journey began must not come up
  // again.
  Press("GuildWorldUI", "回");
  Wait(1);
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_FALSE(TryFind("GuildListUI")) << "he has found his guild";
}

TEST_F(GuildWorldTest, BuildingsGrowByContributions) {
  Rich();
  FoundGuild();
  GuildWorldUI* world = Enter(Me().myGuild->gId);
  SavePicture("guild_world");
  EXPECT_TRUE(Shows("GuildWorldUI", "go按钮_宴会厅"));
  EXPECT_FALSE(Shows("GuildWorldUI", "go按钮_寄养所")) << "the hall is too low";
  // This building is still closed, so the tap leads past the popup menu to the building panel,
  // where the button to contribute is missing.
  Tap("GuildWorldUI/world/寄养所");
  Wait(0.4f);
  SavePicture("guild_building_closed");
  EXPECT_FALSE(Shows("GuildBuildingUpUI", "go建设"));
  Get<GuildBuildingUpUI>("GuildBuildingUpUI")->OnClose();
  Wait(0.4f);

  Tap("GuildWorldUI/world/议事堂");
  Wait(0.4f);
  SavePicture("guild_building_menu");
  Press("GuildBuildingPopMenuUI", "up");
  WaitForServer();
  SavePicture("guild_building");
  // Three contributions cost 3000 gold apiece, 9000 together, and bring 3 points each, hence the
  // 9/15 below.
  int64_t gold = Me().money;
  for (int i = 0; i < 3; ++i) {
    Tap("GuildBuildingUpUI/窗口/go建设");
    WaitForServer();
  }
  EXPECT_EQ(Me().money, gold - 9000);
  EXPECT_EQ(TextOf("GuildBuildingUpUI/窗口/t消耗"), "建设一次：10钻石") << "three a day cost gold";
  EXPECT_EQ(TextOf("t建设度"), "9/15");
  // The fourth and fifth contribution cost 10 and 20 diamonds and ask first. They add 6 points to
  // the 9, which makes 15 of 15: the hall rises to level 2, and that opens the foster house.
  for (int i = 0; i < 2; ++i) {
    Tap("GuildBuildingUpUI/窗口/go建设");
    Confirm();
  }
  EXPECT_EQ(Me().FBMoney, 1000 - 10 - 20);
  EXPECT_EQ(world->t议事堂LV->GetText(), "2级");
  EXPECT_TRUE(world->go按钮_寄养所->IsActive());
  kit::ExpectSameBooks(server);
}

TEST_F(GuildWorldTest, EachLevelTakesWhatItShows) {
  Rich();
  FoundGuild();
  Enter(Me().myGuild->gId);
  Tap("GuildWorldUI/world/议事堂");
  Wait(0.4f);
  Press("GuildBuildingPopMenuUI", "up");
  WaitForServer();
  // The panel stays open through all ten levels. Each round sets the hall's level in the guild's
  // record and compares the price shown with the gold that is really taken.
  for (int level = 1; level <= 10; ++level) {
    SCOPED_TRACE(level);
    ChangeGuild([&](BonDocument guild) {
      guild["builds"]["main"].AsBonDocument().Set("lv", level);
      guild["builds"]["main"].AsBonDocument().Set("exp", 0);
    });
    // Without this the gold contributions of the day would be used up after three rounds, and the
    // panel would ask for diamonds instead.
    ChangePlayer([](BonDocument player) { server::GuildDayOf(player).Set("builds", 0); });
    Reload();
    // The panel was opened before the record changed, so it has to be told to read level and price
    // again.
    Get<GuildBuildingUpUI>("GuildBuildingUpUI")->RefreshExp();
    std::string shown = TextOf("GuildBuildingUpUI/窗口/t消耗");
    int64_t gold = Me().money;
    Tap("GuildBuildingUpUI/窗口/go建设");
    WaitForServer();
    int64_t taken = gold - Me().money;
    // Above ten thousand the price is written in units of 万: 30000 gold gives 3万, while 3000 stays
    // as it is. Exactly 10000 is still expected in digits.
    EXPECT_EQ(shown,
              Concat("建设一次：", taken > 10000 ? Concat(taken / 10000, "万") : Concat(taken), "金币"));
    // The division above drops a remainder: 25000 would be shown as 2万 and still take 25000.
    // Prices from ten thousand upwards must therefore be whole multiples of it.
    EXPECT_TRUE(taken < 10000 || taken % 10000 == 0) << taken;
  }
}

TEST_F(GuildWorldTest, AFinishedGuildStillThanksItsMembers) {
  constexpr int kHighest = 10;
  Rich();
  FoundGuild(kHighest);
  ChangeGuild([](BonDocument guild) {
    // All buildings get the full points of the highest level, so a further contribution has
    // nothing left to raise.
    for (const auto& building : guild["builds"].AsBonDocument())
      building.value.AsBonDocument().Set("exp", server::PointsFor(kHighest));
  });
  Enter(Me().myGuild->gId);
  Go("议事堂", "up");
  SavePicture("guild_building_finished");
  Tap("GuildBuildingUpUI/窗口/go建设");
  WaitForServer();
  EXPECT_EQ(TextOf("InfoBox"), "获得3帮贡");
  // Here ChangeGuild serves only to read the server's record. The member's points have grown by
  // one contribution, counted from zero, and the level has not passed the highest.
  ChangeGuild([&](BonDocument guild) {
    EXPECT_EQ(server::MemberOf(guild, Me().uId).GetInt("points"), server::kContribution);
    EXPECT_EQ(server::LevelOf(guild, "main"), kHighest);
  });
}

TEST_F(GuildWorldTest, WhoIsNoMemberAnyMoreBuildsNothing) {
  Rich();
  FoundGuild();
  Enter(Me().myGuild->gId);
  Go("议事堂", "up");
  auto* panel = Get<GuildBuildingUpUI>("GuildBuildingUpUI");
  // With no gold contributions left, the tap asks for diamonds first. That question opens the gap
  // in which the membership ends.
  panel->guild->mems.Get(Me().uId)->leftExpTimes = 0;
  Tap("GuildBuildingUpUI/窗口/go建设");
  WaitForAnswer([&] { return TryFind("MessageBox"); });
  // The member vanishes from the client's guild between question and answer. Agreeing must then
  // send no request at all and close the panel.
  panel->guild->mems.Remove(Me().uId);
  Confirm();
  Wait(0.5f);
  EXPECT_EQ(Asked("gs villagecp/guild/build"), 0);
  EXPECT_FALSE(TryFind("GuildBuildingUpUI"));
}

TEST_F(GuildWorldTest, TheShopSellsForContributions) {
  Rich();
  FoundGuild();
  // The 100 points are chosen for the purchases below: 60 for the gold leaves 40, the sweets take
  // those 40, and the gem for 20 is then out of reach.
  ChangeGuild([&](BonDocument guild) { server::MemberOf(guild, Me().uId).Set("points", 100); });
  ChangePlayer([](BonDocument player) {
    // Goods are separated by bars; in each, the price follows the comma. "Gold:5,60" is five times
    // ten thousand gold for 60 points. What stands in "itemsHad" is already taken, so row 4 must
    // show it as got.
    server::GuildDayOf(player).Set(
        "shop", BonDocument{{"items", "Gold:5,60|905:3,40|gem:1122,20|pet:10303:1,20|YueLi:30,6|exStone:1,1"},
                            {"itemsHad", "YueLi:30"}});
  });
  GuildShopUI::Show();
  WaitForServer();
  auto* shop = Get<GuildShopUI>("GuildShopUI");
  SavePicture("guild_shop");
  // The row is given entry i of the data source by hand, so its labels and its good are known to
  // belong to that entry when the test reads them or buys.
  auto rowOf = [&](int i) {
    auto* row = As<GuildShopListItemUI>(shop->list1->GetItem(i));
    row->SetData(shop->list1->dataSource[i]);
    return row;
  };
  EXPECT_EQ(rowOf(0)->txName->GetText(), "金币+5万");
  EXPECT_EQ(rowOf(1)->txName->GetText(), "怪兽糖果+3");
  EXPECT_TRUE(rowOf(4)->Good()->got);
  int64_t gold = Me().money;
  int sweets = Me().GetStuffCount(905);
  shop->On兑换(rowOf(0));
  WaitForServer();
  EXPECT_EQ(Me().money, gold + 50000);
  EXPECT_EQ(shop->shop->exp1, 40);
  shop->On兑换(rowOf(1));
  // The sweets are counted before the server has answered; the gold above was checked only
  // afterwards.
  EXPECT_EQ(Me().GetStuffCount(905), sweets + 3) << "at once";
  WaitForServer();
  kit::ExpectSameBooks(server);
  shop->On兑换(rowOf(2));
  Wait(0.2f);
  EXPECT_EQ(TextOf("InfoBox"), "帮贡不够，多去建设公会吧");
  // After the refused purchase the player is read afresh from the server, which shows that the
  // sweets were booked there too and not merely on the client.
  Reload();
  EXPECT_EQ(Me().GetStuffCount(905), sweets + 3);
}

TEST_F(GuildWorldTest, EachLevelOfTheShopBringsOneMoreGood) {
  Rich();
  FoundGuild();
  // The number of goods is the level plus seven: 8, 9 and 17. The shop is closed between the
  // rounds but left open after the last, because 17 goods fill the three pages needed below.
  for (auto [level, goods] : {std::pair(1, 8), {2, 9}, {10, 17}}) {
    ChangeGuild([&](BonDocument guild) { guild["builds"]["shop"].AsBonDocument().Set("lv", level); });
    auto* shop = GuildShopUI::Show();
    WaitForServer();
    EXPECT_EQ(shop->list1->dataSource.Count(), goods);
    if (level < 10) {
      shop->Btn_关闭();
      Wait(0.4f);
    }
  }
  auto* shop = Get<GuildShopUI>("GuildShopUI");
  String before = shop->shop->items;
  for (int page = 1; page < 3; ++page) {
    Press("GuildShopUI", "下页");
    Wait(0.5f);
  }
  SavePicture("guild_shop_last_page");
  EXPECT_EQ(TextOf("GuildShopUI/窗口/翻页/页码"), "3/3");
  // New goods cost 10 diamonds, so 990 of 1000 remain. The list goes back to its first page, and
  // the number of goods still follows the level.
  Press("GuildShopUI", "换");
  Confirm();
  EXPECT_EQ(TextOf("GuildShopUI/窗口/翻页/页码"), "1/3");
  EXPECT_EQ(Me().FBMoney, 990);
  EXPECT_NE(shop->shop->items, before);
  EXPECT_EQ(shop->list1->dataSource.Count(), 17);
}

TEST_F(GuildWorldTest, ABanquetFeedsEveryGuestOnce) {
  Rich();
  FoundGuild();
  // Neighbours could hold a banquet themselves or sit down at this one, and then the guest count
  // of 1 below would not hold.
  SendNeighboursAway();
  GuildActDinnerUI::ShowAsync(Me().myGuild);
  WaitForAnswer([&] { return Sees("GuildActDinnerUI/内容/cs状态"); });
  Wait(0.6f);
  SavePicture("guild_no_dinner");
  auto* hall = Get<GuildActDinnerUI>("GuildActDinnerUI");
  Press("GuildActDinnerUI", "开");
  // Opening the banquet costs 50 diamonds. The host is not seated by that and still has to join,
  // which brings 15 stamina once: the button is gone afterwards.
  Confirm();
  ASSERT_TRUE(hall->act);
  EXPECT_EQ(Me().FBMoney, 950);
  int mana = Me().mana;
  Press("GuildActDinnerUI", "go加入");
  WaitForServer();
  SavePicture("guild_dinner");
  EXPECT_EQ(Me().mana, mana + 15);
  EXPECT_EQ(hall->mems.Count(), 1);
  EXPECT_FALSE(Shows("GuildActDinnerUI", "go加入"));
  // The end is moved into the past on the client alone, so the hall has to notice it by its own
  // clock within two frames.
  hall->act->eTime = MainData::ServerTimeInt() - 1;
  Frames(2);
  EXPECT_FALSE(hall->act) << "it ends by itself";
  kit::ExpectSameBooks(server);
}

TEST_F(GuildWorldTest, NeighboursInviteAndComeToBanquets) {
  JoinGuild(1);
  GuildActDinnerUI::ShowAsync(Me().myGuild);
  // The button to join appears only while a banquet is on, so seeing it proves that a neighbour
  // has invited.
  WaitForAnswer([&] { return Shows("GuildActDinnerUI", "go加入"); });
  auto* hall = Get<GuildActDinnerUI>("GuildActDinnerUI");
  EXPECT_EQ(hall->act->uId, 520);
  // The clock goes on by a minute, which brings the second neighbour. The player joins after that,
  // so the count goes from two to three.
  server::TurnClock later(60);
  Wait(15);
  WaitForAnswer([&] { return hall->mems.Count() == 2; });
  Press("GuildActDinnerUI", "go加入");
  WaitForServer();
  EXPECT_EQ(hall->mems.Count(), 3) << "two neighbours, and the player";
  SavePicture("guild_dinner_guests");
}

TEST_F(GuildWorldTest, NeighboursInviteInTurn) {
  constexpr int kBetween = 4 * 3600, kLeader = 523;
  Rich();
  JoinGuild(5);  // whose leader is away
  // The clocks are kept until the test ends, so the turns add up: four hours after the first
  // round, eight after the second. A deque can add clocks at its end without moving those it
  // holds.
  std::deque<server::TurnClock> later;
  std::vector<int> hosts;
  // In the first two rounds neighbours follow each other undisturbed. From the third on, the
  // player is written in as the last host.
  for (bool playerToo : {false, false, true, true, true}) {
    GuildActDinnerUI::ShowAsync(Me().myGuild);
    WaitForAnswer([&] { return Shows("GuildActDinnerUI", "go加入"); });
    auto* hall = Get<GuildActDinnerUI>("GuildActDinnerUI");
    hosts.push_back(hall->act->uId);
    // The label must carry the member's name, looked up by the host's id in the client's guild.
    EXPECT_EQ(TextOf("GuildActDinnerUI/内容/cs状态/宴席/席/主人/txName"),
              Me().myGuild->mems.Get(hosts.back())->uName.str());
    FullWindowManager::Instence()->Back();
    Wait(1);
    later.emplace_back(kBetween);
    if (!playerToo) continue;
    WithPlayer([](server::Call& call) {
      // Only the host in the record is replaced. The next in turn must still be found: after 515
      // and the player comes 524, not 515 again.
      BonDocument dinner = server::GuildOf(call.world, call.uId())["dinner"].AsBonDocument();
      dinner.Set("uId", call.uId());
    });
  }
  EXPECT_EQ(hosts, (std::vector<int>{515, 524, 515, 524, 515})) << "without " << kLeader;
}

TEST_F(GuildWorldTest, AHostWhoIsGoneIsCalledSo) {
  JoinGuild(1);
  ChangeGuild([](BonDocument guild) {
    int now = server::Now();
    // The banquet is running, from now for an hour, but its host 501 is no member of guild 1. The
    // label must say so instead of looking for a name.
    guild.Set("dinner", BonDocument{{"uId", 501}, {"uIds", ""}, {"sTime", now}, {"eTime", now + 3600}});
  });
  GuildActDinnerUI::ShowAsync(Me().myGuild);
  WaitForAnswer([&] { return Shows("GuildActDinnerUI", "go加入"); });
  SavePicture("guild_dinner_host_gone");
  EXPECT_EQ(TextOf("GuildActDinnerUI/内容/cs状态/宴席/席/主人/txName"), "已离开公会");
}

TEST_F(GuildWorldTest, WhoIsPutOutMeanwhileIsLeftInPeace) {
  Rich();
  for (bool isRift : {false, true}) {
    SCOPED_TRACE(isRift);
    // The guild is founded anew in each round, because the round before has disbanded its own.
    FoundGuild(3);
    Enter(Me().myGuild->gId);
    const char* way = isRift ? "go按钮_虚空裂痕" : "go按钮_宴会厅";
    Press("GuildWorldUI", way);
    WaitForAnswer([&] { return Sees(isRift ? "GuildAct7UI/内容/list" : "GuildActDinnerUI/内容/cs状态"); });
    const char* route = isRift ? "gs villagecp/guild/act7getInfo" : "gs villagecp/guild/actDinnerGetInfo";
    WithPlayer(
        [](server::Call& call) { server::Disband(call.world, server::GuildOf(call.world, call.uId())); });
    // The count is taken after the disbanding, so the next request on this route is one that the
    // server has to refuse.
    int before = Asked(route);
    // The refusal is announced beforehand, because it comes from the room's own polling and not
    // from a tap. It must not raise a message box.
    ExpectError("你还没有加入公会");
    Wait(Polling::UPDATE_TIME_SPAN);
    WaitForAnswer([&] { return Asked(route) > before; });
    WaitForServer();
    EXPECT_FALSE(TryFind("MessageBox"));
    FullWindowManager::Instence()->Back();
    Wait(1);
    // Back on the island, the client still shows the way into the room. Only this press tells the
    // player, and the island closes as well.
    Press("GuildWorldUI", way);
    WaitForServer();
    EXPECT_EQ(TextOf("InfoBox"), "你已经不在这个公会了");
    Wait(1);
    EXPECT_FALSE(TryFind("GuildWorldUI")) << "the rooms behind it are empty for a stranger";
  }
}

TEST_F(GuildWorldTest, TheFosterHouseIsOfferedAtOnceInTheNextGuild) {
  Rich();
  // The second round is the point: having been in a guild before must not hold back the news about
  // the foster house.
  for (int times = 0; times < 2; ++times) {
    FoundGuild(3);
    Reload();
    WaitForAnswer([] { return HasNews("GuildActPetUI"); });
    WithPlayer([](server::Call& call) {
      server::RemoveMember(call.world, server::GuildOf(call.world, call.uId()), call.uId());
    });
  }
}

TEST_F(GuildWorldTest, PetsGrowInTheFosterHouse) {
  Rich();
  FoundGuild(3);
  // Levels rise from 2 in the order of the record, the reverse of what the list should show, so
  // the list has to sort.
  ChangePlayer([](BonDocument player) {
    int level = 1;  // the weakest first, as they were caught
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("pLevel", ++level);
  });
  Reload();
  GuildActPetUI::Show(Me().myGuild->builds.Get("pet"));
  WaitForAnswer([&] { return Sees("GuildActPetUI/内容/ui"); });
  Wait(0.6f);
  auto* house = Get<GuildActPetUI>("GuildActPetUI");
  for (int i = 1; i < house->lsRight->dataSource.Count(); ++i) {
    // Pairs compare their first part first: the place in the formation outweighs the level, which
    // decides only between equals.
    auto rank = [&](int place) {
      auto* pet = As<TD_Pet>(house->lsRight->dataSource[place]);
      return std::pair(pet->pStatusFormation, pet->pLevel);
    };
    EXPECT_GE(rank(i - 1), rank(i)) << "who fights comes first, then who is stronger";
  }
  ASSERT_EQ(house->leftPets.Count(), 5);
  int before = house->lsRight->dataSource.Count();
  // A Ref keeps the pet at hand after it has left the list on the right, and the Reload further
  // down updates this same object.
  Ref<TD_Pet> pet = As<TD_Pet>(house->lsRight->dataSource[0]);
  Tap(&house->lsRight->GetItem(0)->Owner());
  Wait(0.5f);
  SavePicture("guild_foster_settings");
  EXPECT_FALSE(Shows("GuildActPetConfigUI", "寄养按钮2")) << "only for VIPs";
  Tap("GuildActPetConfigUI/窗口/倍数/四");
  EXPECT_EQ(Reads("GuildActPetConfigUI"),
            "寄养|绵绵羊|5级|经验|0/270|每小时获得经验|72|普通|两倍|四倍|要寄养多久？|4小时|25");
  // Four hours at the fourfold rate cost 25 diamonds, and the pet moves from the right list to a
  // place on the left.
  Tap("GuildActPetConfigUI/窗口/时间/一/钮");
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 975);
  EXPECT_EQ(house->lsRight->dataSource.Count(), before - 1);
  // Another one is dragged to a place that is taken: it gets the next one. Its row is empty meanwhile.
  SavePicture("guild_foster");
  Ref<Object> second = house->lsRight->dataSource[0];
  auto centre = [](GridPageView& list) { return list.GetItem(0)->content->WorldRect().Centre(); };
  DragAt(centre(*house->lsRight), centre(*house->lsLeft));
  Wait(0.5f);
  auto* settings = Get<GuildActPetConfigUI>("GuildActPetConfigUI");
  ASSERT_TRUE(settings);
  // The entry becomes null while the settings are open, but its row stays, so the others do not
  // move up. Closing the settings without a choice puts the same pet back.
  EXPECT_FALSE(house->lsRight->dataSource[0]);
  Node* icon = house->lsRight->GetItem(0)->content->FindDeep("petIcon");
  EXPECT_FALSE(icon->IsActive());
  SavePicture("guild_foster_dragged");
  settings->Btn_关闭();
  Wait(0.5f);
  EXPECT_EQ(house->lsRight->dataSource[0], second.Get());
  EXPECT_TRUE(icon->IsActive());
  house->On左边怪兽点击(As<GuildActPetLeftListItemUI>(house->lsLeft->GetItem(0)));
  Wait(0.2f);
  EXPECT_EQ(TextOf("Tooltip"), "它还在吃呢");

  server::TurnClock later(4 * kHour + 5);  // clocks that tell whole seconds may lag
  constexpr int kHeld = 400;
  // The pet went in at level 5 and is at 9 when it is fetched. The reward is reckoned by the level
  // at the end.
  ChangePlayer([&](BonDocument player) {  // it was fed, too
    BonDocument fed = player["mypets"][Concat(pet->mypId)].AsBonDocument();
    fed.Set("pLevel", 9);
    fed.Set("pLevelExp", kHeld);
  });
  Reload();
  // The factor 16 is four hours times the fourfold rate.
  int level = pet->pLevel, gained = Me().myGuild->公会寄养经验(level) * 16;
  ASSERT_EQ(level, 9);
  house->On左边怪兽点击(As<GuildActPetLeftListItemUI>(house->lsLeft->GetItem(0)));
  WaitForServer();
  SavePicture("guild_foster_result");
  EXPECT_EQ(TextOf("GuildActPetGetExpUI/窗口/获得经验"), Concat("+", gained));
  EXPECT_GT(pet->pLevel, level);
  // Counts the experience that arrived: what the pet holds now, less the 400 it held, plus the
  // cost of each level passed. A rise from 9 to 10 adds the cost of level 9.
  int came = pet->pLevelExp - kHeld;
  for (int each = level; each < pet->pLevel; ++each)
    came += MainData::sd_allseeds()->petLevel_map().Get(each)->upLevelExp;
  EXPECT_EQ(came, gained);
  Tap("GuildActPetGetExpUI/窗口/petExp/挡板");  // skips the animation of the bar
  EXPECT_EQ(TextOf("GuildActPetGetExpUI/窗口/petExp/等级"), Concat("等级 ", pet->pLevel));
  EXPECT_FALSE(house->leftPets[0]);
  kit::ExpectSameBooks(server);
}

TEST_F(GuildWorldTest, TheFosterHouseFeedsNobodyWhoCannotGrow) {
  Rich();
  FoundGuild(3);
  GuildActPetUI::Show(Me().myGuild->builds.Get("pet"));
  WaitForAnswer([&] { return Sees("GuildActPetUI/内容/ui"); });
  Wait(0.6f);
  auto* row = Get<GuildActPetUI>("GuildActPetUI")->lsRight->GetItem(0);
  const struct {
    int player, pet;
    // A pet may not pass its player, so 30 and 30 is refused. At 100 it is full grown, even if the
    // player stands at 120.
    const char* notice;
  } kCases[] = {{30, 30, "先让自己升级，再升怪兽"}, {120, 100, "已经达到最高等级了"}};
  for (const auto& each : kCases) {
    // Both levels are set on the client only, so the refusal has to come from there, before the
    // settings open.
    Me().level = each.player;
    As<TD_Pet>(row->Data())->pLevel = each.pet;
    Tap(&row->Owner());
    Frames(4);
    EXPECT_EQ(TextOf("InfoBox"), each.notice);
    EXPECT_FALSE(TryFind("GuildActPetConfigUI"));
    Wait(4);
  }
}

TEST_F(GuildWorldTest, SevenTogetherCloseTheRift) {
  Rich();
  FoundGuild(3);
  SendNeighboursAway();
  GuildAct7UI::ShowAsync(Me().myGuild);
  WaitForAnswer([&] { return Sees("GuildAct7UI/内容/list"); });
  Wait(0.6f);
  auto* rift = Get<GuildAct7UI>("GuildAct7UI");
  SavePicture("guild_rift_empty");
  auto tap = [&](int place) {
    Tap(&rift->list->GetItem(place)->Owner());
    Wait(0.4f);
  };
  // Two taps within 0.2 seconds: the first takes the place, and the second must not open the card
  // of the player who now sits there.
  DoubleTap("GuildAct7UI/内容/list/content/位", 0.2f);
  WaitForServer();
  EXPECT_FALSE(UserCardUI::instance) << "the second tap meant the place, too";
  using State = GuildAct7MemListItemData::State;
  EXPECT_EQ(rift->mems[0]->state, State::人);
  // The first place was free of charge. The five further ones are paid for after a question and
  // cost 50 diamonds together, which leaves 950.
  for (int i = 1; i < 6; ++i) {
    tap(i);
    Confirm();
    EXPECT_EQ(rift->mems[i]->state, State::钻);
  }
  SavePicture("guild_rift");
  EXPECT_EQ(Me().FBMoney, 950);
  int reputation = Me().reputation;
  // The seventh place closes the rift: the reward comes, the list is hidden and all places are
  // empty again.
  tap(6);
  Confirm();
  EXPECT_GT(Me().reputation, reputation);
  EXPECT_FALSE(rift->list->Owner().IsActive()) << "it closes";
  WaitUntil([&] { return TryFind("RewardBox") != nullptr; });
  for (const auto& place : rift->mems) EXPECT_EQ(place->state, State::空);
  kit::ExpectSameBooks(server);
}

// In a guild of three. One comes after the other, and they leave a place to the player.
TEST_F(GuildWorldTest, NeighboursFromElsewhereHelpAtTheRift) {
  Rich();
  JoinGuild(1);
  GuildAct7UI::ShowAsync(Me().myGuild);
  WaitForAnswer([&] { return Sees("GuildAct7UI/内容/list"); });
  auto* rift = Get<GuildAct7UI>("GuildAct7UI");
  // Counts the places that are not empty, whoever holds them: each comparison adds 0 or 1.
  auto taken = [&] {
    int count = 0;
    for (const auto& place : rift->mems) count += place->state != GuildAct7MemListItemData::State::空;
    return count;
  };
  EXPECT_EQ(taken(), 0);
  server::TurnClock anHour(kHour);
  WaitForAnswer([&] { return taken() > 0; });
  Wait(0.5f);
  SavePicture("guild_rift_helpers");
  // Six of the seven places are taken and the last is left, so the player can close the rift
  // without paying.
  EXPECT_EQ(taken(), 6);
  int reputation = Me().reputation;
  Tap(&rift->list->GetItem(6)->Owner());
  WaitForServer();
  EXPECT_GT(Me().reputation, reputation);
  EXPECT_EQ(taken(), 0) << "it closes";

  // If the player comes first, the others follow.
  WaitForAnswer([&] { return rift->list->Owner().IsActive(); });
  // The reward of the first rift may still lie over the list and would catch the tap.
  if (TryFind("RewardBox")) Press("RewardBox", "关");
  Tap(&rift->list->GetItem(0)->Owner());
  WaitForServer();
  EXPECT_EQ(taken(), 1);
  // This hour comes on top of the first, as both clocks are still in force. Empty places now mean
  // that the others filled the rift and closed it.
  server::TurnClock another(kHour);
  EXPECT_TRUE(WaitForAnswer([&] { return taken() == 0; }));
}

TEST_F(GuildWorldTest, WhoHesitatesPaysNothingForARiftThatHasClosed) {
  Rich();
  JoinGuild(1);
  GuildAct7UI::ShowAsync(Me().myGuild);
  WaitForAnswer([&] { return Sees("GuildAct7UI/内容/list"); });
  Wait(0.6f);
  auto* rift = Get<GuildAct7UI>("GuildAct7UI");
  // Place 0 is taken for nothing. The tap on place 1 raises the question about diamonds, which
  // stays open while time passes.
  for (int place : {0, 1}) {
    Tap(&rift->list->GetItem(place)->Owner());
    WaitForServer();
  }
  server::TurnClock anHour(kHour);
  HearNews();
  // The clock moves again after the client has heard the news, so the server is ahead of what the
  // client knows when the question is answered.
  server::TurnClock aMinute(kMinute);  // others come
  Press("MessageBox", "b_y");
  WaitForServer();
  EXPECT_FALSE(rift->list->Owner().IsActive()) << "it closes";
  // The late yes finds a closed rift, so all 1000 diamonds are still there. The reward for the
  // place taken earlier comes all the same.
  EXPECT_EQ(Me().FBMoney, 1000);
  WaitForAnswer([&] { return TryFind("RewardBox"); });
}

}  // namespace
}  // namespace game
