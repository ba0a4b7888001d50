// Buttons whose second tap would do something new: for the next row, or at the next price. A double tap
// counts once there; a tap a moment later counts again.
#include "chat/messages/message_centre.h"
#include "data/player/enable.h"
#include "engine/widgets/button.h"
#include "kit/calls.h"
#include "kit/screens.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/marriage/marriage.h"
#include "village/editing/create.h"
#include "village/menu/pop_menu.h"

using namespace game;
using server::BonDocument;

namespace {

// Each case leads to one button. The steps before the last are tapped once to get there, the last
// is tapped twice, and route is the request whose number is compared. The names are endings of
// paths, as Button looks them up.
struct {
  const char* screen;
  std::vector<const char*> way;  // to the button, which comes last
  const char* route;
} const kCases[] = {
    {"DailyMana", {"买"}, "gs villagecp/user/manaTrade"},
    {"DailyTreasury", {"买"}, "gs villagecp/user/goldTrade"},
    {"SkyShop", {"换"}, "gs villagecp/dragon/refreshShop"},
    {"Evolution", {"进"}, "gs villagecp/dragon/evolution"},
    {"PetEvolutionUI", {"PetEvolutionListItem", "btn_进化"}, "gs manorcp/pet2/evolution"},
    {"PetUpStarUI", {"升星"}, "gs manorcp/pet2/upstar"},
    {"Meditation", {"宠", "升级按钮"}, "gs villagecp/contract/upLevel"},
    {"SubScreen_Map", {"But_UpGrade", "升级/UI_按钮_绿l"}, "gs villagecp/catch2/radaruplevel"},
    {"FindGem", {"自动溶解", "一键"}, "gs villagecp/gem/findGem"},
    {"Message", {"标签_好友申请列表", "同意"}, "gw user/friend/acceptFriend"},
    {"Message", {"标签_好友申请列表", "拒绝"}, "gw user/friend/rejectFriend"},
    {"Message", {"标签_系统消息列表", "同意"}, "gs villagecp/guild/agreeJoin"},
    {"Message", {"标签_系统消息列表", "拒绝"}, "gs villagecp/guild/refuseJoin"},
    {"Worship", {"快", "钮"}, "gs villagecp/worship2/friendWorship"},
    {"UserCardUI", {"Bar_BlackList/按钮", "放"}, "gs villagecp/nameCard/delBlacklist"},
};

// Where the first tap opens or closes a window, the second isn't meant for whatever lies there now.
const struct {
  // The names of the active panels in the order of the stage, joined by spaces. An empty text
  // means that the tap closed the window and that nothing opened behind it.
  const char *screen, *button, *open;  // what is open afterwards
} kOpenings[] = {
    {"UserCardUI", "标题栏/UI_按钮_关闭1", ""},
    {"ChatChannelBox_IM", "content/喇叭", "ChatChannelBox"},
    {"UserListBox", "UserListItem", "UserListBox PopButtonGroup"},
    {"ShopUI", "ShopItem/content", "ShopUI"},
    {"CoupleHouseUI", "两人/婚", "ReservationUI"},
    {"CoupleHouseUI", "领/养", "CoupleHouseUI"},
    {"CouplePetFeedUI", "先/喂", "CouplePetFeedUI"},
};

class DoubleTapTest : public kit::ServerCallTest {
 protected:
  // Goes through the active panels and compares the ends of the paths. The last match wins, so a
  // button in a later panel hides one of the same name in an earlier panel. If there is none it
  // records a failure and returns null, which callers have to check before they use it.
  Node* Button(const char* name) {  // or a row, by its type
    Node* found = nullptr;
    for (Node* panel : Panels()->Children()) {
      for (const auto& [path, button] : panel->IsActive() ? ButtonsIn(panel) : decltype(ButtonsIn(panel))()) {
        if (path.ends_with(name)) found = button;
      }
    }
    if (!found) ADD_FAILURE() << "there is no " << name;
    return found;
  }
  // The place is taken once, before the first tap. The second tap goes to the same point of the
  // screen even if the button has moved, now serves another row, or is gone. The point is returned
  // so that a test can tap there a third time.
  Vec2 TapTwice(Node* button, float apart = 0.1f) {
    Vec2 at = OnScreen(button).Centre();
    TapAt(at);
    Wait(apart);
    TapAt(at);
    Frames(2);
    return at;
  }
};

}  // namespace

TEST_F(DoubleTapTest, IsOneDeed) {
  FillLists();
  // Each case does its deed twice, so there must be something left for the second: several people
  // who want to join, several on the blacklist, and plenty of everything that is paid with. With a
  // single row the third tap would find nothing.
  for (int i = 0; i < 6; ++i) Let(NewAccount(20), New<UL_villagecp_guild_join>(Me().myGuild->gId));
  for (int uId : {501, 502, 503}) Let(Me().uId, New<UL_villagecp_nameCard_addBlacklist>(1, uId, ""));
  WithPlayer([&](server::Call& call) {
    for (const char* what : {"soul", "Orange"}) call.me.Set(what, 900000);
    for (const auto& row : call.world.Tables()["GiftStuff"].AsBonArray())
      Put(call.me, Concat("myGiftStuff/", row["giftStuffId"].AsInt()), 500);
    // Every pet gets the level and the number needed to be raised more than once, whichever of
    // them the screen puts first.
    for (const auto& each : call.me["mypets"].AsBonDocument()) {
      constexpr int kTwiceEvolving = 10210;
      BonDocument pet = each.value.AsBonDocument();
      pet.Set("pLevel", 60), pet.Set("petNum", 500);
      if (pet["pId"].AsInt() == kTwiceEvolving) pet.Set("starLevel", 9);
    }
  });
  EnterIsland();
  for (const auto& [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
  for (const auto& each : kCases) {
    SCOPED_TRACE(each.route);
    WaitForAnswer(kit::CloseAll);
    OpenScreen(each.screen);
    WaitForServer();
    Wait(1);
    for (const char* step : each.way) {
      // This compares pointers, not texts. It works because step is copied from the same vector
      // that back() reads.
      if (step == each.way.back()) break;
      Tap(Button(step));
      WaitForServer();
      Wait(0.5f);
    }
    Node* button = Button(each.way.back());
    // Button has reported the failure already; the other cases still get their turn.
    if (!button) continue;
    int before = Asked(each.route);
    Vec2 at = TapTwice(button);
    // The taps are 0.1 seconds apart, and the second must not send anything, although the button
    // may already stand for the next row or price.
    EXPECT_EQ(Asked(each.route), before + 1);
    // After this short pause a tap is meant again. Without the third tap a button that went dead
    // after its first use would pass as well.
    Wait(0.2f);
    TapAt(at);
    WaitForServer();
    EXPECT_EQ(Asked(each.route), before + 2);
  }
}

TEST_F(DoubleTapTest, MeansNothingBehindTheFirst) {
  constexpr int kPartner = 501, kCat = 20802;
  FillLists();
  WithPlayer([](server::Call& call) {
    // The couple's screens need a partner and a pet they own together, so both are made before the
    // island is entered.
    server::NewCouplePet(call.world, server::Unite(call.world, call.uId(), kPartner, 2), kCat);
  });
  EnterIsland();
  for (const auto& each : kOpenings) {
    SCOPED_TRACE(std::string(each.screen) + " " + each.button);
    WaitForAnswer(kit::CloseAll);
    OpenScreen(each.screen);
    WaitForServer();
    Wait(1);
    // Twice as long between the taps as in the test above, so that a window has time to open or
    // close under the finger.
    if (Node* button = Button(each.button)) TapTwice(button, 0.2f);
    WaitForServer();
    Wait(0.5f);
    std::string open;
    for (Node* panel : Panels()->Children()) {
      // VillageUILoader is no window of the player's and would otherwise turn up among the names.
      if (panel->IsActive() && panel->Name() != "VillageUILoader")
        open += (open.empty() ? "" : " ") + panel->Name().str();
    }
    EXPECT_EQ(open, each.open);
  }
}

TEST_F(DoubleTapTest, OpensNoBuildingBehindAWindow) {
  constexpr int kHunters = 3010;
  EnterIsland();
  // Shows first that the building answers to a tap. The menu is then hidden, so that any menu seen
  // later comes from a later tap.
  TapBuilding(kHunters);
  ASSERT_TRUE(PopMenu::instance);
  PopMenu::Hide(false);
  Wait(0.5f);
  Node* window = OpenText("window: Image Button size=300,300 touchable=on");
  // The window goes away with the first tap, so the second one falls on the island behind it.
  window->Get<engine::Button>()->onClick.Add([window = Ptr(window)] { window->Destroy(); });
  Vec2 at = TapTwice(window, 0.2f);
  Wait(0.3f);
  EXPECT_FALSE(PopMenu::instance);
  // The same point a moment later does open the menu. That proves the building lies there, and
  // that the second tap was held back rather than missing it.
  TapAt(at);
  Wait(0.3f);
  EXPECT_TRUE(PopMenu::instance);
}

TEST_F(DoubleTapTest, LeavesWhatIsPlaced) {
  WithPlayer([](server::Call& call) { call.me.Set("level", 60); });
  EnterIsland();
  std::vector<Vec2> signs;
  for (Node* sign : Find("村庄/活动列表/content")->Children()) signs.push_back(OnScreen(sign).Centre());
  Tap("清单");
  Wait(0.5f);
  Rect card = OnScreen(Find("BuildingView/窗口/listViewBuilding/content/卡"));
  // Looks for a sign whose centre lies under the card. Without such a sign the second tap would
  // hit nothing that could disturb the placing, and the test would prove nothing.
  auto behind = std::ranges::find_if(signs, [&](Vec2 sign) { return card.Contains(sign); });
  ASSERT_NE(behind, signs.end());
  // The first tap takes the building from the list and starts placing it. The second lands where
  // the sign is, and the creator must still be there afterwards.
  for (int tap : {1, 2}) {
    TapAt(*behind);
    Wait(0.15f);
    EXPECT_TRUE(Effect_BuildingCreate::GetCreator()) << tap;
  }
}

TEST_F(DoubleTapTest, WhoRefusesTwiceKeepsTheMessageBelow) {
  FoundGuild();  // somebody wants to join
  WithPlayer([](server::Call& call) {
    for (int i = 0; i < 3; ++i)
      server::SendSystemMessage(call.me, "你的小岛真漂亮。", 1, nullptr, server::Now() - kMinute);
  });
  OpenPanel<Message>("Message");
  Tap("标签_系统消息列表");
  Wait(0.4f);
  const auto& messages = Me().MessageManager()->systemMessageManager->items;
  // One request to join and the three messages sent above.
  ASSERT_EQ(messages.Count(), 4);
  // Refusing removes the request, and the next message moves up under the finger. One message
  // goes, 4 to 3, and not two.
  TapTwice(In("系统消息列表", "拒绝"));
  EXPECT_EQ(messages.Count(), 3);
  Wait(0.4f);
  // Deleting is the exception: here both taps count, and 3 becomes 1.
  TapTwice(In("系统消息列表", "删除"));
  EXPECT_EQ(messages.Count(), 1) << "who clears the list is quick";
}
