// Where the buttons lead that open another room's screen: each is tapped, and its panel comes.
#include "core/root/static_root.h"
#include "data/player/daily_target.h"
#include "data/player/enable.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "data/seeds/tasks.h"
#include "guide/demo.h"
#include "hud/shortcuts.h"
#include "kit/guild.h"
#include "kit/screens.h"
#include "server/marriage/marriage.h"
#include "tasks/daily/daily_form.h"
#include "tasks/model/task.h"
#include "tasks/screens/task_box.h"
#include "village/menu/pop_menu.h"

using namespace game;

namespace {

// The order of the rows counts: the first test walks the list of what is due against this table,
// moving forward through it. "says" is the text the row must show, "opens" the name that must be
// seen after the tap. Two rows may open the same screen, as 押镖 and 劫镖 do.
struct {
  AssistantType type;
  const char *says, *opens;
} const kShortcuts[] = {
    {AssistantType::vip权益, "VIP", "VipPrivilegeDescUI"},
    {AssistantType::月卡, "兽神勋章", "MoonCardBuyNewUI"},
    {AssistantType::竞技场, "竞技场", "Ladder"},
    {AssistantType::有人送花, "收到花", "FlowerLogForm"},
    {AssistantType::被求婚, "爱的来信", "BeProposeHistoryUI"},
    {AssistantType::婚礼列表, "喝喜酒", "WeddingListUI"},
    {AssistantType::伙伴, "婚礼", "CoupleHouseUI"},
    {AssistantType::喂养宝宝, "喂宝宝", "CouplePetFeedUI"},
    {AssistantType::签到, "签到", "CheckIn"},
    {AssistantType::登录奖励, "登录礼", "LoginReward"},
    {AssistantType::奖励, "奖励", "RewardBox"},
    {AssistantType::冲级, "冲级", "LevelRush"},
    {AssistantType::返利, "返利", "Rebate"},
    {AssistantType::宝石商人, "宝石商人", "GemMachine"},
    {AssistantType::每日翻牌, "翻牌", "FlopUI"},
    {AssistantType::拜神, "拜神", "Worship"},
    {AssistantType::体力奖励, "体力", "ChargeMana"},
    {AssistantType::小助手雷达, "雷达", "MapUI_New"},
    {AssistantType::冥想, "冥想", "Meditation"},
    {AssistantType::挖矿, "挖矿", "MineUI"},
    {AssistantType::魔力空间, "魔力空间", "MagicSpace"},
    {AssistantType::橙怪进化, "进化", "PetEvolutionUI"},
    {AssistantType::孵化, "孵化", "Breed"},
    {AssistantType::跑商, "跑商", "TradeUI"},
    {AssistantType::押镖到达, "商船到了", "EscortRewardBox"},
    {AssistantType::押镖, "护送商船", "Escort"},
    {AssistantType::劫镖, "拦截商船", "Escort"},
    {AssistantType::武道大会, "武道大会", "MasterFight_Finals"},
    {AssistantType::新人王, "新人王", "NewFight_Enroll"},
    {AssistantType::历练塔, "历练塔", "Furnace_SelectDoor"},
    {AssistantType::每日宝藏, "每日宝藏", "DailyTreasury"},
    {AssistantType::驯兽师技能, "技能", "SubScreen_RoleSkill"},
    {AssistantType::奇术, "奇术", "Tech"},
    {AssistantType::交易所, "交易所", "MonsterShop"},
    {AssistantType::成就, "成就", "AchievementBoxNew"},
    {AssistantType::公会, "公会", "GuildMainUI"},
    {AssistantType::公会寄养, "寄养所", "GuildActPetUI"},
    {AssistantType::师徒, "师徒", "MasterForm"},
};

// "from" means something else in each table: a path below MenuView in kButtons, the title of a
// target in kTargets, the condition of a mission in kTasks. "opens" goes to ExpectWay and may name
// a panel or, as "page前/天赋", a page inside one.
struct Way {
  const char *from, *opens;
};
// Of the main screen.
const Way kButtons[] = {
    {"名牌", "SubScreen_UserCardNew"},
    {"金币/买", "ShopUI"},
    {"钻石/买", "ShopUI"},
    {"食物/买", "ShopUI"},
    {"体力/买", "ShopUI"},
    {"村庄/任务", "TaskBox"},
    {"村庄/消息", "Message"},
    {"村庄/自定义按钮右/obj_每日目标", "DailyTarget"},
    {"村庄/自定义按钮右/obj_公会按钮", "GuildMainUI"},
    {"村庄/自定义按钮右/地球", "MapUI_New"},
    {"村庄/自定义按钮右/图鉴", "IllustratedHandbook"},
    {"村庄/自定义按钮右/设置", "Setting"},
    {"村庄/自定义按钮左/建筑", "ShopUI"},
    {"村庄/自定义按钮左/建筑/清单", "BuildingView"},
    {"村庄/自定义按钮左/材料", "BagUI"},
    {"村庄/自定义按钮左/宠物", "PetBag"},
    {"村庄/自定义按钮左/副本", "DunWorldMapUI"},
    {"村庄/自定义按钮左/商店", "ShopUI"},
    {"村庄/自定义按钮左/好友", "UserListBox"},
};
// Its buttons that open no screen of their own, and its lists, whose rows are tapped elsewhere.
constexpr std::string_view kOthers[] = {"名牌/经验条", "金币/点",        "钻石/点",        "食物/点",
                                        "体力/点",     "村庄/收",        "村庄/加成/",     "村庄/喜讯/",
                                        "村庄/聊天/",  "村庄/小助手框/", "村庄/活动列表/", "村庄/npc列表/"};

// A building whose menu has two buttons stands here twice, as 3001, 3002 and 3024 do, because the
// menu is opened anew for each button.
struct {
  int building;
  const char *button, *opens;
} const kDoors[] = {
    {3001, "fb副本", "DunWorldMapUI"},
    {3001, "sjdt世界地图", "MapUI_New"},
    {3002, "jjt进阶塔", "PetEvolutionUI"},
    {3002, "hczx合成中心", "PetUpStarUI"},
    {3003, "tjp铁匠铺", "Forge"},
    {3004, "qzg全职馆", "Tech"},
    {3006, "bz布阵", "Buzhen"},
    {3007, "ladder天梯", "Ladder"},
    {3008, "ps跑商", "TradeUI"},
    {3009, "bsqu宝石奇遇", "FindGem"},
    {3010, "lrw猎人屋", "Gacha"},
    {3011, "wk挖矿", "MineUI"},
    {3012, "ssd首饰殿", "GemCompose"},
    {3013, "fzzx繁殖中心", "Breed"},
    {3015, "mxd冥想殿", "Meditation"},
    {3016, "bj镖局", "Escort"},
    {3017, "mlkj魔力空间", "MagicSpace"},
    {3018, "llt历练塔", "Furnace_SelectDoor"},
    {3019, "mfxy魔法学院", "SubScreen_RoleSkill"},
    {3020, "cbt藏宝图", "SelectArea"},
    {3021, "ccd传承殿", "SuccessionUI"},
    {3022, "ssd兽神殿", "Worship"},
    {3023, "jys交易所", "MonsterShop"},
    {3024, "hb伙伴", "CoupleHouseUI"},
    {3024, "bb宝宝", "CouplePetFeedUI"},
    {3025, "xssxt驯兽师学堂", "MasterForm"},
};
// Matched by index with the items of the DailyTarget seeds, so a target added or moved there needs
// the same change here.
const Way kTargets[] = {
    {"收取巢穴的金币", "MenuView"},
    {"收获田里的食物", "MenuView"},
    {"喂养怪兽", "page前/信息"},
    {"升级天赋", "page前/天赋"},
    {"寻找宝石", "FindGem"},
    {"培养怪兽", "page前/培养"},
    {"通关普通副本", "DunWorldMapUI"},
    {"通关精英副本", "DunWorldMapUI"},
    {"通关传奇副本", "DunWorldMapUI"},
    {"在竞技场挑战", "Ladder"},
    {"捕捉怪兽", "MapUI_New"},
    {"派出商队", "TradeUI"},
    {"接待来访的商队", "MenuView"},
    {"领取免费体力", "ChargeMana"},
    {"研究奇术", "Tech"},
    {"参拜兽神", "Worship"},
    {"瞻仰公会成员的神像", "Worship"},
    {"在魔力空间修炼", "MagicSpace"},
    {"护送商船", "Escort"},
    {"拦截商船", "Escort"},
    {"挑战历练塔", "Furnace_SelectDoor"},
    {"挖矿", "MineUI"},
    {"兑换金币", "DailyTreasury"},
    {"兑换体力", "ShopUI"},
    {"领取兽神勋章的钻石", "MoonCardBuyNewUI"},
    {"孵化怪兽", "Breed"},
};
// The conditions are put as they stand into a mission made for the test. Some kinds have numbers
// behind a colon, others, such as "rename", are a bare word.
const Way kTasks[] = {
    {"building:4001|99", "ShopUI"},
    {"dungeon:30102", "DunWorldMapUI"},
    {"monster:30101|10101|5", "DunWorldMapUI"},
    {"giftstuff:801|999", "DunAreaNewUI"},
    {"formation:9", "Buzhen"},
    {"friend:99", "AddFriendBox"},
    {"gem:|99|9", "FindGem"},
    {"gemquality:|99|9", "FindGem"},
    {"pet:|999|99", "PetInfo"},
    {"petfamily:1|99", "MapUI_New"},
    {"radar:99", "MapUI_New"},
    {"petgift:99|2|99", "page前/天赋"},
    {"petgiftcolor:99|2|99", "page前/天赋"},
    {"rename", "ChangeNameSex"},
    {"lv:99", "DunWorldMapUI"},
    {"resex", "InputSex"},
    {"securitycode", "SetSecurityCodeForm"},
    {"guild", "GuildListUI"},
};

// Each test prepares the player first, with Marry where a row needs a partner or a baby and then
// with EnterWithAll, and afterwards sends its table through ExpectWay row by row.
class WaysTest : public kit::GuildTest {
 protected:
  // Signs in first, because Me().uId is needed for the wedding. It belongs before EnterWithAll, so
  // that the couple exists on the server by the time the island is entered.
  void Marry() {
    SignIn();
    server.WithWorld([&](server::World& world) {
      // Unite runs first, and what it returns tells NewCouplePet which couple the pet is for.
      server::NewCouplePet(world, server::Unite(world, Me().uId, kNeighbour, 2), 20801);
    });
  }
  // With all features open.
  void EnterWithAll() {
    FillLists();
    // Both are built before the doors are laid out below, so they get a place in the grid like the
    // others.
    Build(Building_历练塔);
    Build(Building_鹊桥);
    // So that a finger finds each of them.
    ChangePlayer([](BonDocument player) {
      // Collects the buildings that stay. It replaces the old list as a whole, so whatever is
      // skipped in the loop is gone from the island.
      BonDocument doors;
      for (const auto& building : player["mybuildings"].AsBonDocument()) {
        // Whole-number division keeps the ids from 3000 to 3999, the range of kDoors: 3024 / 1000
        // is 3, while 4001 / 1000 is 4 and is left out.
        if (building.value["bId"].AsInt() / 1000 != 3) continue;
        // The count before adding is the next free place in rows of seven, five apart and starting
        // at 2. Place 0 gives "2,2", place 8 gives "7,7".
        int place = doors.Count();
        building.value.AsBonDocument().Set("coordinate", Concat(place % 7 * 5 + 2, ",", place / 7 * 5 + 2));
        doors.Set(building.name, building.value);
      }
      player.Set("mybuildings", doors);
    });
    EnterIsland();
    // Done on Me() after the island is entered, and followed by a second of waiting before a test
    // looks for the buttons.
    for (const auto& [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
    Wait(1);
  }
  // One tap from the main screen and back again. The name must be seen within the time given to
  // WaitForAnswer; if it isn't, the failure lists the screens that are open instead. Since it ends
  // with GoHome, a panel or button found before the call must be looked up again for the next row.
  void ExpectWay(Node* button, const char* opens) {
    Tap(button);
    WaitForServer();
    Wait(0.8f);
    EXPECT_TRUE(WaitForAnswer([&] { return Sees(opens); }, 3))
        << "instead of " << opens << ": " << OpenScreens();
    // Both books have buttons that lead away, and they must close on the way. The one exception is
    // the row whose goal is the book itself: for "TaskBox" the task box may stay, but DailyTarget
    // may not.
    for (std::string_view book : {"DailyTarget", "TaskBox"})
      EXPECT_TRUE(book == opens || !TryFind(book)) << "the book still lies there";
    GoHome();
  }
  void GoHome() {
    WaitForServer();
    // CloseAll is itself the condition, so it is called until it answers true. The server is
    // waited for first, lest a late answer open something after the closing.
    WaitForAnswer(kit::CloseAll);
    Wait(0.5f);
  }
};

}  // namespace

TEST_F(WaysTest, EachShortcutOpensItsScreen) {
  Marry();
  EnterWithAll();
  auto* list = Get<ListView>("小助手列表");
  size_t place = 0;  // what is due now stands in this order
  // "place" moves forward only. Were 签到 (place 8) followed by VIP (place 0), the search would run
  // from 8 to the end, 38, and the check below would fail. A type that is not in the table ends
  // there too.
  for (int i = 0; i < list->dataSource.Count(); ++i) {
    auto type = As<MenuView_Helper>(list->dataSource[i])->type;
    while (place < std::size(kShortcuts) && kShortcuts[place].type != type) ++place;
  }
  EXPECT_LT(place, std::size(kShortcuts));
  for (auto [type, says, opens] : kShortcuts) {
    SCOPED_TRACE(says);
    // A list with this one row takes the place of the real one, so shortcuts that are not due now
    // can be tapped as well.
    auto row = New<MenuView_Helper>();
    row->type = type;
    list->SetDataSource(List<Ref<MenuView_Helper>>{row});
    Frames(2);
    Node* button = &list->GetItem(0)->Owner();
    EXPECT_EQ(button->GetBelow<Text>()->GetText().view(), says);
    ExpectWay(button, opens);
  }
}

TEST_F(WaysTest, EachButtonOfTheMainScreenOpensItsScreen) {
  EnterWithAll();
  for (const auto& [path, button] : ButtonsIn(Find("MenuView"))) {
    // Each button found below MenuView has to be listed in one of the two tables, so a new one
    // makes the test fail until somebody writes down where it leads.
    bool isKnown = std::ranges::count(kButtons, path, &Way::from) > 0 ||
                   std::ranges::any_of(kOthers, [&](std::string_view other) {
                     // An entry with a slash at its end covers everything below it: "村庄/聊天/" takes
                     // in all buttons of the chat. Without the slash the path must be equal.
                     return path == other || (other.ends_with('/') && path.starts_with(other));
                   });
    EXPECT_TRUE(isKnown) << "where does " << path << " lead? Write it into kButtons";
  }
  for (auto [button, opens] : kButtons) {
    SCOPED_TRACE(button);
    ExpectWay(Find(Concat("MenuView/", button)), opens);
  }
}

TEST_F(WaysTest, EachBuildingIsTheDoorToItsScreen) {
  Marry();
  EnterWithAll();
  for (auto [building, button, opens] : kDoors) {
    SCOPED_TRACE(button);
    TapBuilding(building);
    // A balloon may fly above it, or the baby play there, whose screen opens then.
    for (int times = 0; !PopMenu::instance && times < 9; ++times) {
      // Closes whatever the tap opened instead of the menu and taps again, up to nine times.
      GoHome();
      TapBuilding(building);
    }
    // Stops the test here if the menu still did not come, because the next lines reach through the
    // pointer.
    ASSERT_TRUE(PopMenu::instance);
    Wait(0.7f);
    ExpectWay(PopMenu::instance->trsButtonGroup->Find(button), opens);
  }
}

TEST_F(WaysTest, EachTargetOfTheDayLeadsWhereItIsDone) {
  EnterWithAll();
  auto& table = *MainData::sd_allseeds()->DailyTarget();
  table.CreateDailyTaget();
  WaitForAnswer([&] { return bool(Me().myDailyTarget); });
  // Must hold before the loop, which uses one index for both the seeds and kTargets.
  ASSERT_EQ(size_t(table.items.Count()), std::size(kTargets));
  for (int i = 0; i < table.items.Count(); ++i) {
    SCOPED_TRACE(kTargets[i].from);
    EXPECT_EQ(table.items[i]->title().view(), kTargets[i].from);
    // Opened anew in each round, since ExpectWay closed it. With a single target as its data, item
    // 0 is sure to be the one meant.
    auto* list = OpenPanel<DailyTarget>("DailyTarget")->grid.Get();
    list->SetDataSource(List<Ref<SD_DailyTargetItem>>{table.items[i]});
    Frames(2);
    ExpectWay(list->GetItem(0)->Owner().FindDeep("去"), kTargets[i].opens);
  }
}

TEST_F(WaysTest, EachKindOfTaskLeadsWhereItIsDone) {
  EnterWithAll();
  // The "guild" row expects GuildListUI, whereas the guild buttons in the tables above lead to
  // GuildMainUI.
  Me().myGuild = nullptr;
  // A reference, so clearing and adding change the player's own list. That has to happen before
  // TaskBox is opened, which then shows the one task as item 0.
  List<Ref<Task>>& accepted = Me().TaskManager()->tasks_已接;
  for (auto [condition, opens] : kTasks) {
    SCOPED_TRACE(condition);
    SD_MissionMission row;
    row.condition = condition;
    row.npcId = 502;
    accepted.Clear();
    accepted.Add(New<Task>(row));
    auto* list = OpenPanel<TaskBox>("TaskBox")->listView_已接任务.Get();
    ExpectWay(list->GetItem(0)->Owner().FindDeep("前往"), opens);
  }
}
