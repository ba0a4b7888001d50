// Friends and guilds that begin and end while a window is open that speaks of them.
#include "chat/channel/chat_box.h"
#include "data/player/couple.h"
#include "data/player/name_card.h"
#include "guild/list/guild_list.h"
#include "guild/list/other_guild.h"
#include "guild/world/guild_world.h"
#include "kit/guild.h"
#include "social/card/message_board.h"
#include "social/friends/add_friend.h"
#include "social/friends/user_list.h"

namespace game {
namespace {

// The helpers change the server's world behind the client's back and then let the news arrive, so
// the open windows must follow without the player doing anything.
class TiesTest : public kit::GuildTest {
 protected:
  // What others decide is heard with the next news.
  void BeFriends(int uId, bool areFriends) {
    server.WithWorld([&](server::World& world) {
      // Both functions take the two players in the same way, so one of them can be chosen here and
      // called below.
      auto change = areFriends ? server::Befriend : server::EndFriendship;
      change(world.Player(Me().uId), world.Player(uId));
    });
    HearNews();
    Frames(2);
  }
  void BeMember(int gId, bool isMember) {
    WithPlayer([&](server::Call& call) {
      BonDocument guild = server::GuildBy(call.world, gId);
      isMember ? server::Welcome(call.me, guild) : server::RemoveMember(call.world, guild, call.uId());
    });
    HearNews();
    // First the client must know of the change, then the requests that the open windows make
    // because of it must be answered.
    WaitForAnswer([&] { return Me().HavaGuild() == isMember; });
    WaitForServer();
  }
  template <class Row>
  std::vector<int> Listed(std::string_view list) {
    std::vector<int> uIds;
    // Gives the ids in the order of the rows. Rows that show something other than a user are left
    // out.
    for (auto* row : Find(list)->GetAllBelow<Row>()) {
      if (auto* user = As<GD_Role>(row->Data())) uIds.push_back(user->uId);
    }
    return uIds;
  }
};

TEST_F(TiesTest, TheCardKnowsWhoIsAFriend) {
  SignIn();
  server.WithWorld([&](server::World& world) {
    // Twenty entries make the board long enough to be scrolled.
    for (int i = 0; i < 20; ++i)
      server::WriteOnBoard(world, world.Player(kNeighbour), world.Player(501), Concat("第", i));
  });
  OpenCard(kNeighbour);
  TypeInto("inputField", "你好");
  auto* board = Get<Page_UserCard_RightView>("留言板");
  board->trsContent->SetPosition({0, 200});
  Frames(2);
  // A Ptr becomes empty when its node is destroyed, so this shows whether the row has stayed or
  // was built anew with the same content.
  Ptr<Node> row = In("listRightBar", "Bar_Message");
  for (bool areFriends : {true, false}) {
    BeFriends(kNeighbour, areFriends);
    EXPECT_EQ(bool(TryFind("Bar_AddFriend")), !areFriends);
    EXPECT_EQ(board->inputField->GetText(), "你好");
    EXPECT_EQ(board->trsContent->Position().y, 200);
    EXPECT_TRUE(row) << "what is read stays";
  }
  Ptr<Node> bar = Find("Bar_AddFriend");
  // News without a change must leave the very same button in place, not an equal one.
  HearNews();
  EXPECT_TRUE(bar) << "nothing has changed";
  UserListBox::Show();  // a full window would hide the card, and show it again
  Wait(0.4f);
  // The card lies under another window now and must still follow.
  BeFriends(kNeighbour, true);
  EXPECT_FALSE(bar);
}

TEST_F(TiesTest, WhoFindsAPartnerProposesToNobody) {
  // The two must differ in sex for the proposal to be offered at all; without that its absence
  // below would prove nothing.
  ChangePlayer([](BonDocument player) { player.Set("sex", 2); });
  server.WithWorld([](server::World& world) { world.Player(kNeighbour).Set("sex", 1); });
  OpenCard(kNeighbour);
  ASSERT_TRUE(Shows("SubScreen_UserCardNew", "求婚"));
  // Set on the client alone, with no news from the server: the card has to notice by itself within
  // two frames, both ways.
  Me().myCouple = New<TD_Couple>();
  Me().myCouple->uId = 501;
  Frames(2);
  EXPECT_FALSE(Shows("SubScreen_UserCardNew", "求婚"));
  Me().myCouple = nullptr;
  Frames(2);
  EXPECT_TRUE(Shows("SubScreen_UserCardNew", "求婚"));
}

TEST_F(TiesTest, TheOwnCardNamesTheGuild) {
  SignIn();
  OpenCard(Me().uId);
  EXPECT_FALSE(TryFind("Bar_Guild"));
  // The card is already open, so the guild's bar has to appear and go again without reopening it.
  BeMember(2, true);
  EXPECT_EQ(TextOf("Bar_Guild"), Concat("公会：", Me().myGuild->gName));
  BeMember(2, false);
  EXPECT_FALSE(TryFind("Bar_Guild"));
}

TEST_F(TiesTest, WhoIsLookedForIsNoFriend) {
  SignIn();
  auto* box = AddFriendBox::Show(AddFriendBox::搜索, {});
  WaitForServer();
  TypeInto("输入", "萤");
  for (const char* page : {"搜索列表", "周围列表"}) {
    SCOPED_TRACE(page);
    if (page == std::string_view("周围列表")) Press("AddFriendBox", "标签_周围");
    WaitForServer();
    auto before = Listed<SearchUserListItem>(page);
    // The test uses the first two rows and needs others around them.
    ASSERT_GT(before.size(), 3u);
    for (bool areFriends : {true, false}) {
      // The second row goes when its user becomes a friend and comes back afterwards, while the
      // first stays where it is.
      BeFriends(before[1], areFriends);
      auto now = Listed<SearchUserListItem>(page);
      EXPECT_EQ(std::ranges::count(now, before[1]), areFriends ? 0 : 1);
      EXPECT_EQ(now[0], before[0]);
    }
    // The user returns to the old place and not to the end of the list.
    EXPECT_EQ(Listed<SearchUserListItem>(page), before);
  }
  EXPECT_EQ(box->搜索页->输入->GetText(), "萤");
}

TEST_F(TiesTest, AFriendIsListedAtOnce) {
  SignIn();
  // Ten friends, so that the list can be scrolled and a jump to its top would be noticed.
  Befriend({501, 502, 503, 504, 505, 506, 507, 508, 509, 510});
  HearNews();
  UserListBox::Show();
  Wait(0.4f);
  auto* list = UserListBox::instance->好友列表.Get();
  list->scrollRect->content->SetPosition({0, 150});
  Frames(2);
  BeFriends(kNeighbour, true);
  EXPECT_EQ(list->dataSource.Count(), 11);
  EXPECT_EQ(TextOf("好友数量"), "好友 11/50");
  BeFriends(kNeighbour, false);
  EXPECT_EQ(list->dataSource.Count(), 10);
  // Neither adding nor removing a friend may move the list from where the player has scrolled it.
  EXPECT_EQ(list->scrollRect->content->Position().y, 150);
}

TEST_F(TiesTest, WhoHasAGuildFoundsAndAsksForNone) {
  SignIn();
  auto* list = OpenPanel<GuildListUI>("GuildList");
  // Kept as a number, since the list's entries may change once the membership does.
  int gId = list->guilds[1]->gId;
  TypeInto("GuildListUI/窗口/inputField", "甜品");
  Press("GuildListUI", "go创建公会");
  TypeInto("GuildListUI/createUI/窗口/创建公会名称", "友谊");
  BeMember(gId, true);
  SavePicture("guild_list_accepted");
  // Being taken in closes the half-filled form and takes away every way to found or join a guild,
  // but the six guilds found stay listed.
  EXPECT_FALSE(Shows("GuildListUI", "createUI"));
  EXPECT_FALSE(Shows("GuildListUI", "go创建公会"));
  EXPECT_EQ(Reads("GuildListUI/窗口/grid").find("申请"), std::string::npos);
  EXPECT_EQ(list->guilds.Count(), 6);
  BeMember(gId, false);
  EXPECT_TRUE(Shows("GuildListUI", "go创建公会"));
  EXPECT_NE(Reads("GuildListUI/窗口/grid").find("申请"), std::string::npos);
  // Both typed texts outlive the change, so the player can go on where he was interrupted.
  EXPECT_EQ(list->inputField->GetText(), "甜品");
  EXPECT_EQ(list->创建公会名称->GetText(), "友谊");
  Press("GuildListUI", "看");
  WaitForServer();
  for (bool isMember : {true, false}) {
    BeMember(list->guilds[0]->gId, isMember);
    EXPECT_EQ(Shows("OtherGuildUI", "go申请"), !isMember);
    EXPECT_EQ(Shows("OtherGuildUI", "go参观"), !isMember) << "it is the player's own";
  }
  Press("OtherGuildUI", "go参观");
  WaitForServer();
  Wait(1);
  for (bool isMember : {true, false}) {
    // Membership in any guild, not just the one being visited, takes the button away.
    BeMember(gId, isMember);
    EXPECT_EQ(Shows("GuildWorldUI", "go按钮_申请加入"), !isMember);
  }
  auto* world = Get<GuildWorldUI>("GuildWorldUI");
  // Now it is the guild on the screen, and the visit turns into being at home without leaving the
  // scene.
  BeMember(world->gid, true);
  EXPECT_TRUE(world->isMine);
  SavePicture("guild_taken_in");
  Tap("GuildWorldUI/world/议事堂");
  Wait(0.4f);
  Tap(In("GuildWorldUI", "enter"));
  WaitForServer();
  EXPECT_TRUE(TryFind("GuildMainUI"));
  // The window inside belongs to members. It must close by itself and the player must be told why.
  BeMember(world->gid, false);
  EXPECT_EQ(TextOf("InfoBox"), "你已经不在这个公会了");
  Wait(0.4f);
  EXPECT_FALSE(TryFind("GuildMainUI"));
}

TEST_F(TiesTest, WhoIsPutOutCallsNoGuild) {
  OpenPanel<ChatChannelBox>("ChatChannelBox");
  EXPECT_FALSE(Shows("ChatChannelBox", "公会标签"));
  BeMember(2, true);
  Press("ChatChannelBox", "公会标签");
  Wait(0.2f);
  EXPECT_TRUE(Shows("ChatChannelBox", "公会频道列表"));
  BeMember(2, false);
  SavePicture("horns_put_out");
  EXPECT_FALSE(Shows("ChatChannelBox", "公会标签"));
  EXPECT_FALSE(Shows("ChatChannelBox", "公会频道列表"));
  // The guild's list was the open one. With its tab gone the box must turn to the world channel
  // and not stay empty.
  EXPECT_TRUE(Shows("ChatChannelBox", "世界频道列表"));
}

}  // namespace
}  // namespace game
