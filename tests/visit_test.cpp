// Visits: the island of another player, and the way home from wherever they began.
#include "chat/private/chat_box.h"
#include "core/text_util.h"
#include "data/player/activity.h"
#include "data/player/enable.h"
#include "data/player/pet.h"
#include "data/seeds/building_type.h"
#include "engine/tween/tween.h"
#include "hud/menu_view.h"
#include "kit/social.h"
#include "res/res2.h"
#include "server/village/island.h"
#include "social/card/user_card_ui.h"
#include "social/friends/add_friend.h"
#include "social/friends/user_list.h"
#include "social/mentors/former_relations.h"
#include "social/trade/balloon.h"
#include "social/trade/trade_station.h"
#include "social/visit/visit_menu.h"
#include "tasks/conditions/live.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "village/buildings/building_logic.h"
#include "village/editing/move.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"
#include "worldmap/map_screen.h"

namespace game {
namespace {

using server::BonDocument;

constexpr int kNest = 2001, kField = 4001, kHall = 3004;

class VisitTest : public kit::SocialTest {
 protected:
  VisitTest() { MainData::is高清 = true; }  // with all that moves
  // The host's name alone isn't enough, as it may be known before his island is built. The visit
  // has begun when the menu is there too, and the rest of the answers are awaited after that.
  void Arrive(int uId) {
    WaitForAnswer([&] { return FarmWorldView::curRole()->uId == uId && TryFind("MneuViewUserHome"); });
    WaitForServer();
    Wait(1);
  }
  void Visit(int uId) {
    FarmWorldView::ShowOthersFarm(1, uId);
    Arrive(uId);
  }
  // Expects the visit's menu to be on the screen, so it can't be used before Arrive.
  void GoHome() {
    Press("MneuViewUserHome", "回家");
    Wait(1.5f);
  }
  // Takes the first building of the kind in the order of the server's record. It gives 0 if there
  // is none.
  int TheirFirst(server::BuildingKind kind) {  // on the neighbour's island
    int id = 0;
    server.WithWorld([&](server::World& world) {
      for (const BonElement& each : world.Player(kNeighbour)["mybuildings"].AsBonDocument()) {
        if (id == 0 && each.value["bType"].AsInt() == kind) id = each.value["mybId"].AsInt();
      }
    });
    return id;
  }
};

TEST_F(VisitTest, AVisitorGoesFromFriendToFriendAndHome) {
  SignIn();
  // Two friends, so that the button for the next one has somewhere to lead.
  Befriend({520, 516});
  EnterIsland();
  Visit(516);
  EXPECT_EQ(TextOf("MneuViewUserHome/名牌/textName"), "桂花酿");
  EXPECT_FALSE(Shows("MneuViewUserHome", "trs添加好友"));
  SavePicture("visit_menu");
  EXPECT_EQ(Reads("MneuViewUserHome"), "桂花酿|等级|20|离开|私信|好友|下一家");
  UserCardUI::Show(1, 516);
  WaitForAnswer([&] { return Shows("SubScreen_UserCardNew", "Bar_Visit"); });
  Press("SubScreen_UserCardNew", "Bar_Visit/按钮");
  EXPECT_FALSE(TryFind("SubScreen_UserCardNew")) << "it covers the island";
  // The refusal hits the first attempt to go on. The player has to be left with a menu that works:
  // the button for home is still shown, and the second attempt reaches the other friend.
  server.Misbehave("manor/index/friend", server::LocalServer::Fault::Denied);
  Press("MneuViewUserHome", "好友切换");
  WaitForServer();
  Press("MessageBox", "b_ok");
  EXPECT_TRUE(Shows("MneuViewUserHome", "回家")) << "who is refused on one island must get off the other";
  Press("MneuViewUserHome", "好友切换");
  Arrive(520);
  EXPECT_EQ(TextOf("MneuViewUserHome/名牌/textName"), "萤火");
  GoHome();
  EXPECT_TRUE(FarmWorldView::IsMyHome());
  // The view holds the player's own buildings again, as many as his record.
  EXPECT_EQ(int(View().Buildings().size()), Me().mybuildings.Count());
  EXPECT_FALSE(TryFind("MneuViewUserHome"));
  SavePicture("home_again");
}

// The host may accept while the player looks around, or change his mind.
TEST_F(VisitTest, TheMenuKnowsWhetherTheHostIsAFriend) {
  EnterIsland();
  Befriend({516});
  HearNews();
  Visit(kNeighbour);
  // The visit goes on through all three rounds, so the buttons have to change without a new
  // arrival.
  for (bool areFriends : {false, true, false}) {
    if (areFriends) Befriend({kNeighbour});
    server.WithWorld([&](server::World& world) {
      if (!areFriends) server::EndFriendship(world.Player(Me().uId), world.Player(kNeighbour));
    });
    // The change was made on the server; the player learns of it here.
    HearNews();
    Wait(0.1f);
    SavePicture(Concat("visit_friend_", areFriends));
    EXPECT_EQ(Shows("MneuViewUserHome", "trs添加好友"), !areFriends);
    EXPECT_EQ(Shows("MneuViewUserHome", "trs私聊"), areFriends);
    EXPECT_EQ(Shows("MneuViewUserHome", "好友切换"), areFriends);
  }
}

TEST_F(VisitTest, WhatTheHostHasRemovedIsGoneAtTheNextVisit) {
  EnterIsland();
  Visit(516);
  int before = FarmWorldView::curRole()->mybuildings.Count();
  GoHome();
  server.WithWorld([](server::World& world) {
    BonDocument buildings = world.Player(516)["mybuildings"].AsBonDocument();
    // Removing the first moves the others up, so the same index serves three times.
    for (int times = 0; times < 3; ++times) buildings.Remove(buildings.At(0).name.view());
  });
  Visit(516);
  // The host's buildings have to be replaced at each visit. Merged into those of the last one, the
  // three would still be there.
  EXPECT_EQ(int(FarmWorldView::instance->Buildings().size()), before - 3);
}

// Lists on a friend's island name the player, too.
TEST_F(VisitTest, WhoVisitsHimselfIsAtHome) {
  SignIn();
  Res2::LoadLevel("Scenes/Village.scene");
  WaitForAnswer([&] { return TryFind("MenuView"); });
  Visit(516);
  // The call comes while he stands on another island, so for his own role it has to act as the way
  // home and not as one more visit.
  GD_Role::拜访(MainData::role);
  WaitForServer();
  Wait(1.5f);
  EXPECT_TRUE(FarmWorldView::IsMyHome());
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_FALSE(TryFind("MneuViewUserHome"));
  SavePicture("visit_oneself");
}

// A second tap or key can come before anything covers the buttons.
TEST_F(VisitTest, WhoSetsOutTwiceIsHomeAfterOneWayBack) {
  EnterIsland();
  // Nothing is waited for in between, so the second call comes while the first is still under way.
  for (int host : {516, 516}) FarmWorldView::ShowOthersFarm(1, host);
  Arrive(516);
  // One press has to be enough: a second visit lying below would keep the first island on the
  // screen.
  GoHome();
  EXPECT_TRUE(FarmWorldView::IsMyHome());
  EXPECT_TRUE(Sees("MenuView"));
}

// Two fingers want to go on and home; one of them gets his way.
TEST_F(VisitTest, WhoWantsBothIsOnOneIsland) {
  EnterIsland();
  Befriend({516, 520});
  Reload();
  for (bool isHomeFirst : {true, false}) {
    Visit(516);
    Ptr<MneuViewUserHome> menu = Get<MneuViewUserHome>("MneuViewUserHome");
    // Both orders are tried. The calls follow each other without a frame between them, as two taps
    // at once would.
    if (isHomeFirst) menu->Callback_Btn_Close();
    FarmWorldView::ShowOthersFarm(1, 520);
    if (!isHomeFirst) menu->Callback_Btn_Close();
    WaitForServer();
    Wait(2);
    SavePicture(Concat("visit_both_", isHomeFirst));
    // Either wish may win. What counts is that the role, the island shown and the menu agree on
    // where he is.
    bool isAway = bool(MainData::othersRole);
    EXPECT_EQ(FarmWorldView::IsHomeShown(), !isAway) << isHomeFirst;
    EXPECT_EQ(bool(TryFind("MneuViewUserHome")), isAway) << isHomeFirst;
    // Brings him home for the next round if the visit won.
    if (isAway) GoHome();
    EXPECT_TRUE(Sees("MenuView") && FarmWorldView::IsHomeShown()) << isHomeFirst;
  }
}

// The map, the ladder or a list may lie between the two islands.
TEST_F(VisitTest, TheOwnIslandIsTheOneInUseAgainWhereverTheVisitBegan) {
  EnterIsland();
  Befriend({516, 520});
  Reload();
  // Kept to recognise the same island later: a visit has a view of its own and takes its place as
  // the current one.
  Ptr<FarmWorldView> home = FarmWorldView::instance;
  EXPECT_EQ(TaskCondition_UserLevel::LevelAtHome(), Me().level);
  SubScreen_Map::ShowAsync();
  AwaitPanel<SubScreen_Map>();
  // The level counts as that of home only while the island is in sight, and here the map covers
  // it.
  EXPECT_EQ(TaskCondition_UserLevel::LevelAtHome(), 0);
  Visit(516);
  EXPECT_NE(FarmWorldView::instance.Get(), home.Get());
  EXPECT_EQ(TaskCondition_UserLevel::LevelAtHome(), 0) << "nobody is taught on another island";
  Press("MneuViewUserHome", "好友切换");
  Arrive(520);
  // The last child is drawn on top, so the menu has to be moved there again when the next island
  // opens.
  EXPECT_EQ(Panels()->Children().back(), TryFind("MneuViewUserHome")) << "it lies below the island";
  SavePicture("visit_next");
  GoHome();
  EXPECT_TRUE(Sees("MapUI_New"));
  // The current view is the player's own again although the map still covers it. The level stays 0
  // until the map is closed as well.
  EXPECT_EQ(FarmWorldView::instance.Get(), home.Get());
  EXPECT_EQ(TaskCondition_UserLevel::LevelAtHome(), 0);
  Press("MapUI_New", "UI_按钮_关闭2");
  Wait(1);
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_EQ(TaskCondition_UserLevel::LevelAtHome(), Me().level);
}

// A stage that ends a task closes all windows at once.
TEST_F(VisitTest, TheVisitEndsWithItsWindow) {
  EnterIsland();
  Visit(kNeighbour);
  SubScreen_Map::ShowAsync();
  AwaitPanel<SubScreen_Map>();
  // Closes the visit together with the map that was opened over it, and the visit has to clean up
  // as if he had gone home.
  FullWindowManager::Instence()->CloseImmediately();
  Wait(0.5f);
  SavePicture("visit_closed");
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_FALSE(TryFind("MneuViewUserHome"));
  SubScreen_Map::ShowAsync();
  AwaitPanel<SubScreen_Map>();
  // Going back takes away one window, so the map below the visit comes to light. The second round
  // shows that the first left nothing behind.
  for (int times = 0; times < 2; ++times) {  // another window's late answer goes back, too
    Visit(kNeighbour);
    FullWindowManager::Instence()->BackImmediately();
    Wait(0.5f);
    EXPECT_TRUE(Sees("MapUI_New"));
    EXPECT_FALSE(TryFind("MneuViewUserHome"));
  }
}

TEST_F(VisitTest, AVisitThatEndsBeforeTheIslandIsThereCoversNothing) {
  EnterWith({Building(1, kHall, "19,19")});
  auto* windows = FullWindowManager::Instence();
  int before = windows->Count();
  FarmWorldView::ShowOthersFarm(1, kNeighbour);
  // The count rises when the visit's window opens, which is before the island is there. That gap
  // is what the test needs.
  WaitForAnswer([&] { return windows->Count() > before; });
  windows->BackImmediately();  // as another window's late answer does
  // The host's island may still arrive now and has to be dropped.
  WaitForServer();
  EXPECT_TRUE(Sees("MenuView"));
  EXPECT_TRUE(FarmWorldView::IsMyHome());
  // The tap shows that nothing unseen lies over the island and takes the touches.
  TapBuilding(kHall);
  EXPECT_TRUE(PopMenu::instance);
}

// A menu left open at home hid the visit's buttons, and took the taps.
TEST_F(VisitTest, AMenuOfHomeStaysAtHome) {
  EnterWith({Building(1, kHall, "19,19")});
  // Noted before a menu opens, to be compared after the visit.
  Vec2 bar = Get<MenuView>("MenuView")->自定义按钮左->Position();
  TapBuilding(kHall);
  ASSERT_TRUE(PopMenu::instance);
  Wait(0.7f);
  Visit(kNeighbour);
  SavePicture("visit_from_a_menu");
  // Going on a visit has to close the menu, which belongs to a building at home.
  EXPECT_FALSE(PopMenu::instance);
  EXPECT_TRUE(Sees("MneuViewUserHome/按钮"));
  TapBuilding(Building_兽神殿);  // at the same place of the screen
  EXPECT_TRUE(WaitUntil([this] { return TryFind("WorshipInFriendsHomeForm"); }));
  Press("WorshipInFriendsHomeForm", "关");
  GoHome();
  EXPECT_EQ(Get<MenuView>("MenuView")->自定义按钮左->Position(), bar);
  EXPECT_FALSE(Effect_BuildingMove::GetMover()) << "the hall is in nobody's hand";
}

// A list that lies open at home can't be seen here.
TEST_F(VisitTest, FriendsAreListedOnTheIslandToo) {
  EnterIsland();
  // This box stays open at home, below the visit. The button on the island must bring up one that
  // can be seen, not be content that one exists.
  UserListBox::Show();
  Wait(0.4f);
  Visit(kNeighbour);
  Press("MneuViewUserHome", "按钮/好友");
  Wait(0.4f);
  SavePicture("visit_friends");
  EXPECT_TRUE(UserListBox::instance && UserListBox::instance->IsActive());
}

// Each time by the lists of the island on which he stands.
TEST_F(VisitTest, WhoGoesFromStrangerToStrangerFindsHomeAsHeLeftIt) {
  EnterIsland();
  UserListBox::Show();
  // Round 0 starts from the list at home; the others start from the list on the island he has
  // reached. All go through the search and a conversation to the next visit.
  for (int times = 0; times < 3; ++times) {
    if (times > 0) Press("MneuViewUserHome", "按钮/好友");
    Tap(AwaitPanel<UserListBox>()->Owner().FindDeep("搜"));
    auto* box = AwaitPanel<AddFriendBox>();
    // The text is typed at home alone, so finding it after three visits means that the boxes of
    // home were kept apart from those opened on the way.
    if (times == 0) box->搜索页->输入->SetText("萤");
    int next = box->搜索页->users[0]->uId;  // somebody else each time
    Tap(box->搜索页->搜索列表->Owner().FindDeep("信"));
    auto* chat = AwaitPanel<ChatBox>();
    if (times == 0) chat->输入->SetText("你好");
    Tap(chat->Owner().FindDeep("头像"));
    Choose("User.拜访");
    Arrive(next);
  }
  GoHome();
  SavePicture("visit_strangers");
  // The boxes of home are back with what was typed in them.
  EXPECT_EQ(Panels()->GetBelow<ChatBox>()->输入->GetText(), "你好");
  EXPECT_EQ(Panels()->GetBelow<AddFriendBox>()->搜索页->输入->GetText(), "萤");
  // From the top down, as they lie. Finding the name again after closing would mean that a copy
  // from one of the islands had been left.
  for (const char* panel : {"ChatBox", "AddFriendBox", "UserListBox"}) {
    Press(panel, "关");
    EXPECT_FALSE(TryFind(panel)) << "another one lay below it";
  }
}

TEST_F(VisitTest, WhoGoesFromCardToCardFindsNoneAtHome) {
  int master = NewAccount(40);
  // The application gives the host 516 a tie to this account, which is what his card and the form
  // behind it list.
  Let(master, New<UL_villagecp_mentor_applyAsM>(516, 1));
  EnterIsland();
  Visit(516);
  Press("MneuViewUserHome", "名牌/roleHeadUI");
  WaitForAnswer([&] { return Shows("SubScreen_UserCardNew", "师徒栏"); });
  Press("SubScreen_UserCardNew", "关系/钮");
  Tap(AwaitPanel<OldDiscipleForm>()->listview->Owner().FindDeep("icon"));
  Choose("User.拜访");
  Arrive(master);
  GoHome();
  SavePicture("visit_cards");
  for (const char* panel : {"SubScreen_UserCardNew", "OldDiscipleForm"})
    EXPECT_FALSE(TryFind(panel)) << panel;
}

// The window closes when the player goes on to another island.
TEST_F(VisitTest, AnUnsentLineWaitsInItsConversation) {
  EnterIsland();
  // Holds what the box should say when it is opened again: nothing at first, then one 你好 more for
  // each visit.
  std::string line;
  for (int host : {516, 501, kNeighbour}) {
    ChatBox::Show(kNeighbour);
    // Fetched anew in each round, because the box of the last round went away with the visit.
    InputField& input = *AwaitPanel<ChatBox>()->输入;
    EXPECT_EQ(input.GetText(), line.c_str());
    // The line and the field grow in one step, so they can't drift apart.
    input.SetText(line += "你好");
    Visit(host);
  }
  ChatBox::Show(kNeighbour);
  Node& chat = AwaitPanel<ChatBox>()->Owner();
  SavePicture("visit_unsent");
  Tap(chat.FindDeep("发送"));
  WaitForServer();
  Wait(0.5f);
  Tap(chat.FindDeep("关"));
  Wait(0.5f);
  GoHome();
  // Sending has to clear the line kept for this conversation as well, or the box at home would
  // bring it back.
  EXPECT_EQ(Panels()->GetBelow<ChatBox>()->输入->GetText(), "") << "he has sent it";
}

// The other thumb was faster.
TEST_F(VisitTest, WhatStaysOpenOnTheWayHomeIsThePlayersThere) {
  EnterIsland();
  Befriend({516});
  Reload();
  Visit(516);
  auto* menu = Get<MneuViewUserHome>("MneuViewUserHome");
  // Called directly and without a frame in between: the box opens while the way home has already
  // begun.
  menu->Callback_Btn_私聊();
  menu->Callback_Btn_Close();
  Wait(1.5f);
  AwaitPanel<ChatBox>()->输入->SetText("你好");
  // Having come home with him, the box belongs to home, so later visits have to set it aside and
  // bring it back with its text.
  for (int times = 0; times < 2; ++times) {
    Visit(520);
    GoHome();
    ASSERT_TRUE(TryFind("ChatBox")) << times;
    EXPECT_EQ(Panels()->GetBelow<ChatBox>()->输入->GetText(), "你好");
  }
}

// The neighbour's workshop doesn't work for the player.
TEST_F(VisitTest, WorkshopsHaveTheLevelThatThePlayerBuilt) {
  EnterIsland();
  Visit(kNeighbour);
  for (const char* workshop : {"GemCompose", "Forge"}) {
    OpenScreen(workshop);
    Wait(0.5f);
    SavePicture(Concat("visit_", workshop));
    std::string title = In(workshop, "text_Title")->Get<Text>()->text.str();
    // The player has built neither workshop, so the title must say level 0 even while he stands on
    // the island of somebody who has.
    EXPECT_NE(title.find(GameUtil::多语言替换X级("0").str()), std::string::npos) << title;
  }
}

TEST_F(VisitTest, CaravansWaitForThePlayerAtHome) {
  using Trade = DataManager_Trade;
  EnterWith({Building(1, Building_贸易站, "19,19")});
  Me().Enable()->跑商()->SetEnabled(true);
  // An invitation as the server sends it, from the given player.
  auto invite = [](int uId) { return game::BonArray{BonDocument{{"fuId", uId}, {"NPCId", 163}}}; };
  Trade::instance()->Take(invite(501));
  WaitUntil([] { return VisiteBalloon::All().size() == 1; });
  // The second comes when the first already has its balloon, and he leaves at once. After the
  // visit there must still be just one balloon.
  Trade::instance()->Take(invite(502));
  Visit(kNeighbour);
  GoHome();
  EXPECT_EQ(VisiteBalloon::All().size(), 1u);
  EXPECT_TRUE(Trade::instance()->curTradeInvite) << "it went down with the neighbour's island";
  EXPECT_TRUE(CustomTradeLogic::instance) << "so did the station";
}

// Buildings of two islands have the same numbers.
TEST_F(VisitTest, NothingOfAnotherIslandIsSeenAtHome) {
  // The player's two buildings are given the numbers of the neighbour's, so that anything looked
  // up by number alone would mix up the islands.
  int sameNest = TheirFirst(server::kHabitat), sameField = TheirFirst(server::kField);
  BonDocument field = Building(sameField, kField, "13,19");
  field.Set("inputcId", 8001);  // ripe
  ChangePlayer([](BonDocument player) {
    // No pet of his lives in a nest, so a monster seen at home can only be a stranger's.
    for (const auto& pet : player["mypets"].AsBonDocument()) pet.value.AsBonDocument().Set("mybId", 0);
  });
  EnterWith({Building(sameNest, kNest, "17,18"), field});
  Wait(1);
  // A nest without the node for monsters counts as empty.
  auto monsters = [&] {
    Node* monsters = View().getBuildingItembyMybid(sameNest)->Owner().FindDeep("monsters");
    return monsters ? monsters->ChildCount() : 0;
  };
  // A ripe crop is told by the movement running on it, not by its picture.
  auto sways = [&] {
    Node* crops = View().getBuildingItembyMybid(sameField)->trsSkin();
    return Tween::IsTargetMoving(crops->Child(0));
  };
  EXPECT_TRUE(sways());
  EXPECT_EQ(monsters(), 0);
  Visit(kNeighbour);
  EXPECT_TRUE(WaitForAnswer(sways)) << "it ripens within a second";
  EXPECT_GT(monsters(), 0);
  GoHome();
  // Back home the player's own crop has to move again: ending the movements of the neighbour's
  // field, which has the same number, must not have ended this one.
  EXPECT_TRUE(sways());
  EXPECT_EQ(monsters(), 0);
  SavePicture("visit_nests");
}

}  // namespace
}  // namespace game
