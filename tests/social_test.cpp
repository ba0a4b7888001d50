// Other players: their islands, cards and lists.
#include <filesystem>
#include <regex>
#include <set>

#include "chat/im/im.h"
#include "chat/messages/message_centre.h"
#include "chat/messages/message_manager.h"
#include "core/lng.h"
#include "data/player/couple.h"
#include "data/player/line_up.h"
#include "data/player/name_card.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/activities.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "engine/draw/window.h"
#include "kit/calls.h"
#include "kit/heads.h"
#include "kit/social.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "places.h"
#include "server/marriage/marriage.h"
#include "social/card/flowers.h"
#include "social/card/message_board.h"
#include "social/friends/add_friend.h"
#include "social/friends/invitations.h"
#include "social/friends/user_list.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;

// TEST_F builds names from the fixture's name and so can't take one with a namespace in it. This
// class makes the kit's fixture available under a plain name.
class SocialTest : public kit::SocialTest {};

// --- neighbours ---

TEST_F(SocialTest, NeighboursHaveIslandsOfTheirLevel) {
  EnterIsland();
  size_t before = 0;
  for (int uId : {501, 516, 532}) {
    FarmWorldView::ShowOthersFarm(1, uId);
    // The visit is complete only once the island belongs to the player asked for; until then the
    // view may still show the one before.
    WaitForAnswer([&] { return FarmWorldView::curRole()->uId == uId; });
    Wait(1.5f);
    // The three neighbours are visited in the order of their growth, so each island must have more
    // buildings than the last.
    EXPECT_GT(View().Buildings().size(), before) << uId;
    before = View().Buildings().size();
    View().SetZoom(0.4f, {0, 0});
    Frames(2);
    SavePicture(Concat("visit_", uId));
  }
}

// Needs no client: one world is saved to a file, and a second one reads it.
TEST(Neighbours, AreKeptWithoutTheirIslands) {
  std::filesystem::path file = std::filesystem::temp_directory_path() / "neighbours_world.json";
  std::filesystem::remove(file);
  std::string island;
  {
    server::World world(SOURCE_DIR "/server", file);
    server::Put(world.Player(520), "friends", 501);
    island = world.Player(520)["mybuildings"].ToJsonString();
    world.Save();
  }
  // The file stays small since islands are left out of it and made again on loading. What was
  // changed, here a friend, has to be in it.
  EXPECT_LT(std::filesystem::file_size(file), 10000u);
  server::World again(SOURCE_DIR "/server", file);
  EXPECT_TRUE(server::Has(again.Player(520), "friends", 501));
  // The settlement dates depend on when an island is made, so they are cut out of both texts
  // before they are compared.
  std::regex dates("\"settlementDate\":[0-9]+");
  auto timeless = [&](const std::string& text) { return std::regex_replace(text, dates, ""); };
  EXPECT_EQ(timeless(again.Player(520)["mybuildings"].ToJsonString()), timeless(island));
  std::filesystem::remove(file);
}

// --- cards ---

TEST_F(SocialTest, BlackListsAreReadWithCare) {
  // Each entry is a number, an id and a name between commas, and entries are separated by
  // semicolons. The second case lacks a name, an id and a number in turn, and each time the entry
  // is dropped. Spaces around the parts don't count, and whatever follows the name is ignored.
  struct {
    const char* text;
    std::vector<std::pair<int, std::string>> entries;
  } const cases[] = {{"3,1001,Ann;4,1002,Bob", {{1001, "Ann"}, {1002, "Bob"}}},
                     {"3,1001;3,,Ann;x,1,Ann", {}},
                     {" 3 , 1001 , Ann ", {{1001, "Ann"}}},
                     {"3,1001,Ann,Lee", {{1001, "Ann"}}}};
  for (auto& each : cases) {
    std::vector<std::pair<int, std::string>> read;
    for (const auto& entry : DataManager_UserCard::ReadBlackList(each.text))
      read.emplace_back(entry->uId, entry->uName.str());
    EXPECT_EQ(read, each.entries) << each.text;
  }
  EXPECT_TRUE(DataManager_UserCard::ReadBlackList("").IsNone());
}

TEST_F(SocialTest, TheOwnCardAndAnotherOne) {
  SignIn();
  OpenCard(Me().uId);
  EXPECT_TRUE(Card().ItsMe());
  EXPECT_TRUE(Shows("SubScreen_UserCardNew", "Bar_EditNickName"));
  EXPECT_FALSE(TryFind("Bar_Visit"));
  EXPECT_FALSE(Sees("trsBtn")) << "nobody sends flowers to themselves";
  // The bars are read in their order. A player's own card offers to change the name and to see the
  // black list, where another's offers friendship, sparring and a visit.
  EXPECT_EQ(Reads("listLeftBar"), Concat("等级 1|战力 ", Card().ZL(), "|成就|修改昵称|黑名单"));
  SavePicture("card_own");
  OpenCard(kNeighbour);
  EXPECT_FALSE(TryFind("Bar_EditNickName"));
  EXPECT_EQ(Reads("listLeftBar"),
            Concat("等级 27|公会：星河远航|战力 ", Card().ZL(), "|加为好友|禁言|怪兽展示|私信|切磋|拜访"));
  EXPECT_FALSE(Sees("trsBtn")) << "flowers are for VIPs";
  SavePicture("card_other");
  Press("Bar_PetShow", "按钮");
  // The pets are asked for only when the page opens, so it has nothing to show before the answer.
  WaitForAnswer([&] { return Sees("trsAllInfo"); });
  EXPECT_EQ(TextOf("text页码"), "1 / 3");
  // Going left from the first page leads round to the last.
  Press("trsAllInfo", "左");
  EXPECT_EQ(TextOf("text页码"), "3 / 3");
  SavePicture("pet_show");
}

// A reply may leave the line-up out. The pets that the card itself brought can't be shown.
TEST_F(SocialTest, ALineUpThatDoesNotComeLeavesThePageEmpty) {
  OpenCard(kNeighbour);
  // Makes sure that the card did bring pets, since otherwise an empty page would prove nothing.
  ASSERT_GT(Card().myPets().Count(), 0);
  server.Misbehave("villagecp/nameCard/getFightInfo", server::LocalServer::Fault::Empty);
  Press("Bar_PetShow", "按钮");
  WaitForServer();
  // Asked once and not again: the empty reply is taken as it is, without an error or a message to
  // the player.
  EXPECT_EQ(Asked("gs villagecp/nameCard/getFightInfo"), 1);
  EXPECT_FALSE(MainData::isError);
  EXPECT_FALSE(Sees("trsAllInfo"));
  EXPECT_FALSE(TryFind("MessageBox"));
  SavePicture("pet_show_empty");
  Press("UserPetShowForm", "关");
  Wait(0.4f);
  EXPECT_FALSE(TryFind("UserPetShowForm"));
  // The fault has struck one reply only, so opening the page again brings the line-up.
  Press("Bar_PetShow", "按钮");
  WaitForAnswer([&] { return Sees("trsAllInfo"); });
}

TEST_F(SocialTest, TheMightyWearGemsAndArtifacts) {
  for (int uId : {501, 531}) {
    OpenCard(uId);
    ASSERT_GT(Card().myPets().Count(), 0);
    bool isMighty = uId == 531;
    // What a pet wears is compared with the text for nothing: it must differ for the mighty 531
    // and be the same for 501.
    EXPECT_EQ(Card().myPets()[0]->GetGemsInfo() != Lng::GetText("User.没有宝石"), isMighty) << uId;
    EXPECT_EQ(Card().myPets()[0]->getShenQiInfo() != Lng::GetText("User.没有神器"), isMighty) << uId;
  }
}

TEST_F(SocialTest, ACardThatDoesNotComeShowsNobody) {
  OpenCard(kNeighbour);
  EXPECT_TRUE(Sees("btnSend"));
  // The neighbour's card is already open when the next one is refused. None of its parts may stay
  // visible, or the player would act on the wrong person.
  server.Misbehave("villagecp/nameCard/getInfo", server::LocalServer::Fault::Denied);
  UserCardUI::Show(1, 501);
  WaitForServer();
  for (const char* part : {"btnSend", "Bar_FlowerShow", "求婚", "师徒栏"}) EXPECT_FALSE(Sees(part)) << part;
  // A message about the refusal may lie on top and has to be closed before the card can be.
  if (TryFind("MessageBox")) Press("MessageBox", "b_ok");
  Press("SubScreen_UserCardNew", "UI_按钮_关闭1");
  EXPECT_FALSE(TryFind("SubScreen_UserCardNew"));
}

TEST_F(SocialTest, PlayersSparWithTheirFormations) {
  // The last level that is left alone. One player gets it and the other the level above, so the
  // test stands on both sides of the border.
  constexpr int kBeginner = 16;
  server.WithWorld([&](server::World& world) {
    world.Player(501).Set("level", kBeginner);
    world.Player(kNeighbour).Set("level", kBeginner + 1);
  });
  OpenCard(501);
  Press("Bar_Exercise", "按钮");
  Confirm();
  EXPECT_FALSE(TryFind("FightUI")) << "beginners are left alone";
  OpenCard(kNeighbour);
  Press("Bar_Exercise", "按钮");
  Confirm();
  Attack();
  WaitForAnswer([&] { return TryFind("FightUI"); });
  Wait(4);
  SavePicture("sparring");
}

TEST_F(SocialTest, MessagesAreWrittenAndDeleted) {
  OpenCard(kNeighbour);
  int before = Card().chatitems().Count();
  // There is nothing to send while the field is empty.
  EXPECT_FALSE(Get<Button>("btnSend")->interactable);
  TypeInto("inputField", "你好！");
  Press("留言板", "btnSend");
  WaitForAnswer([&] { return Card().chatitems().Count() > before; });
  Wait(0.3f);
  EXPECT_EQ(TextOf("inputField/label"), "");
  // The message must stand there exactly once, though the player has written it here and the
  // server also reports it.
  EXPECT_EQ(std::ranges::count(Texts("listRightBar"), "你好！"), 1);
  Node* first = In("listRightBar", "content")->Child(0);
  Node* erase = first->FindDeep("info我的发言")->Find("删除按钮");
  // The button to delete stays hidden until its message is tapped.
  EXPECT_FALSE(erase->IsActive());
  Tap(first);
  EXPECT_TRUE(erase->IsActive()) << "of the tapped message";
  SavePicture("card_message");
  Tap(erase);
  int sent = Card().chatitems().Count();
  WaitForAnswer([&] { return Card().chatitems().Count() < sent; });
  // Gives the neighbour time to answer; the answer arrives on the player's own card.
  LetTimePass();
  OpenCard(Me().uId);
  bool answered = false;
  for (auto [id, message] : Card().chatitems()) answered |= message->uId == kNeighbour;
  EXPECT_TRUE(answered) << "neighbours write back";
}

TEST_F(SocialTest, OlderMessagesComeWhenTheBoardIsPulledUp) {
  SignIn();
  server.WithWorld([&](server::World& world) {
    BonDocument author = world.Player(501);
    for (int i = 0; i < 60; ++i)
      server::WriteOnBoard(world, world.Player(kNeighbour), author, Concat("第", i));
  });
  OpenCard(kNeighbour);
  int first = Card().chatitems().Count();
  Vec2 middle = Find("listRightBar")->WorldRect().Centre();
  auto* board = Get<Page_UserCard_RightView>("留言板");
  auto pull = [&] {
    // Moves the list to its lower end: the content's height less that of the window it is seen
    // through. Only a pull from there asks for more.
    board->trsContent->SetPosition({0, board->trsContent->Size().y - board->listRightBar->Owner().Size().y});
    Down(middle - Vec2{0, 150});
    // Ten moves of 30 each, from 150 below the middle to 120 above it. The hint is checked before
    // the finger lifts, since letting go is what sends the request.
    for (int i = 0; i < 10; ++i) Move(middle + Vec2{0, -150.f + 30.f * float(i)});
    SavePicture("card_pull");
    EXPECT_TRUE(Sees("text上拉刷新"));
    Up(middle + Vec2{0, 120});
    WaitForServer();
  };
  pull();
  EXPECT_GT(Card().chatitems().Count(), first);
  // Pages count from 0, so this is the second one. The button for more must load a further page in
  // the same way as the pull.
  EXPECT_EQ(Card().curPageIndex, 1);
  int second = Card().chatitems().Count();
  Press("留言板", "刷新");
  WaitForServer();
  EXPECT_GT(Card().chatitems().Count(), second);
  // Loads page after page until a message says that there are no more; without that message the
  // loop would not end.
  while (!TryFind("InfoBox")) {
    Press("留言板", "刷新");
    WaitForServer();
  }
}

TEST_F(SocialTest, NoMessageIsMissedByWhoHasDeletedOthers) {
  SignIn();
  server.WithWorld([&](server::World& world) {
    // The messages are numbered 0 to 39, so that a gap can be found by counting.
    for (int i = 0; i < 40; ++i)
      server::WriteOnBoard(world, world.Player(Me().uId), world.Player(501), Concat("第", i));
  });
  OpenCard(Me().uId);
  // Removes the newest three, 39 to 37. Everything older moves up by three places, and counting
  // pages by place would skip as many.
  for (int times = 0; times < 3; ++times) {
    Node* newest = In("listRightBar", "content")->Child(0);
    Tap(newest);
    Tap(newest->FindDeep("info别人发言")->Find("删除按钮"));
    WaitForServer();
  }
  for (int page = 1; page < 3; ++page) {
    Press("留言板", "刷新");
    WaitForServer();
    std::set<int> shown;
    for (auto [id, message] : Card().chatitems())
      shown.insert(ParseInt(message->msg.view().substr(std::string_view("第").size())).value_or(-1));
    EXPECT_EQ(*shown.rbegin(), 36);
    // From 36 down to the lowest number without a gap there are 37 less the lowest. After the
    // first further page that is 20 messages, 36 to 17, and after the second 30, down to 7.
    EXPECT_EQ(int(shown.size()), 37 - *shown.begin()) << "none is left out";
    EXPECT_EQ(int(shown.size()), 10 * (page + 1));
  }
}

TEST_F(SocialTest, MessagesFitAWindowThatIsResized) {
  SignIn();
  server.WithWorld([&](server::World& world) {
    server::WriteOnBoard(world, world.Player(kNeighbour), world.Player(501),
                         "一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十一二三四五六七八九十一"
                         "二三四五六七八九十");
  });
  OpenCard(kNeighbour);
  // Narrower, wider, and then a width in between, with the card open all the time.
  for (Vec2 size : {Vec2{960, 720}, {1600, 720}, {1280, 720}}) {
    Window::Open({"tests", size, false, false});
    Wait(0.3f);
    SavePicture(Concat("card_resized_", int(size.x)));
    Rect list = Find("listRightBar")->WorldRect();
    for (auto* message : Find("listRightBar")->GetAllBelow<Message_InfoUI>()) {
      // The text may not need more height than its box has, apart from one unit for rounding; the
      // box has to be measured again for each width.
      EXPECT_LE(message->textBox->PreferredHeight(), message->textBox->Owner().Size().y + 1);
      EXPECT_LE(message->Owner().WorldRect().Right(), list.Right());
      EXPECT_GT(message->Owner().WorldRect().w, list.w * 0.9f);
    }
  }
}

TEST_F(SocialTest, AMessageIsDeletedWhereItStands) {
  SignIn();
  // Sends a request and returns only when it has been answered, so that the next step meets the
  // changed world.
  auto ask = [&](const Ref<Base_Upload>& request) {
    bool done = false;
    Ask(request, [&] { done = true; });
    WaitForAnswer([&] { return done; });
  };
  int newest = 0;
  // Counts the player's own messages on a board and, along the way, keeps the id of the last one
  // in newest. Whoever deletes by newest must have asked for that very board last.
  auto written = [&](int uId) {
    int count = 0;
    server.WithWorld([&](server::World& world) {
      for (const BonValue& message : server::Card(world, world.Player(uId))["msgs"].AsBonArray()) {
        if (message["uId"].AsInt() != Me().uId) continue;
        newest = message["Id"].AsInt();
        ++count;
      }
    });
    return count;
  };
  // The same words go to two boards, so only the id can tell the messages apart.
  for (int uId : {504, 516}) ask(New<UL_villagecp_nameCard_addMsg>(1, uId, "你好", 0));
  ASSERT_EQ(written(516), 1);
  // The request names the message but not the board. It must vanish from 516, and the one on 504
  // must stay.
  ask(New<UL_villagecp_nameCard_delMsg>(newest));
  EXPECT_EQ(written(516), 0);
  EXPECT_EQ(written(504), 1);
}

TEST_F(SocialTest, ACardNamesMasterAndTitle) {
  ChangePlayer([](BonDocument player) {
    // The cup remembers the neighbour as champion of its twelfth round, so the title belongs on
    // his card and not on the player's.
    server::Private(player)["cups"]["NewFight"].AsBonDocument().Set(
        "champion", BonDocument{{"no", 12}, {"uId", kNeighbour}});
    // In this tie the neighbour is the master and the player the apprentice, and it is the
    // player's card that names the other.
    server::Social(player).Set(
        "ships",
        BonDocument{
            {"1", BonDocument{{"id", 1}, {"uIdM", kNeighbour}, {"uIdA", player["uId"]}, {"status", 1}}}});
  });
  OpenCard(Me().uId);
  EXPECT_FALSE(Card().masterName().IsEmpty());
  EXPECT_TRUE(Card().newFight第几届().IsEmpty());
  OpenCard(kNeighbour);
  EXPECT_EQ(Card().newFight第几届(), "第12届新人王");
}

TEST_F(SocialTest, MutedPlayersAreNotSeen) {
  OpenCard(501);
  Press("Bar_AddBlack", "按钮");
  Confirm();
  WaitForAnswer([&] { return TryFind("Bar_OutBlack"); });
  EXPECT_TRUE(DataManager_UserCard::IsMuted(501));
  TypeInto("inputField", "你好！");
  Press("留言板", "btnSend");
  WaitForServer();
  LetTimePass();  // a muted player doesn't answer
  OpenCard(Me().uId);
  // The message was sent while its reader was muted, so neither an answer nor anything older by
  // her may show on the player's own board.
  for (auto& text : Texts("listRightBar")) EXPECT_EQ(text.find("小满"), text.npos);
  Press("Bar_BlackList", "按钮");
  EXPECT_EQ(TextOf("textName"), "小满");
  Press("BlackListForm", "放");
  WaitForAnswer([&] { return !DataManager_UserCard::IsMuted(501); });
  Press("BlackListForm", "关");
  Wait(0.4f);
  // Opening the card again fetches the black list anew, which shows that the change has reached
  // the server and not just the client.
  OpenCard(Me().uId);  // as the server has it
  EXPECT_FALSE(DataManager_UserCard::IsMuted(501));
  auto isHers = [](auto& text) { return text.find("小满") != text.npos; };
  EXPECT_EQ(std::ranges::count_if(Texts("listRightBar"), isHers), 1) << "what she had written before";
}

// A nameless player is listed as on his card, among the others, and by his name once he has one.
TEST_F(SocialTest, WhoHasNoNameYetIsMutedToo) {
  int inOlderWorld = NewAccount(5), nameless = NewAccount(5);
  SignIn();
  server.WithWorld([&](server::World& world) {
    for (int uId : {inOlderWorld, nameless}) world.Player(uId).Set("uName", "");
    // An entry with an empty name behind its last comma. Unlike one where the name is missing
    // altogether, it has to count.
    server::Card(world, world.Player(Me().uId)).Set("blacklist", Concat("1,", inOlderWorld, ","));
  });
  // The world was changed behind the client's back, so signing in again reads the list from it.
  SignIn();
  EXPECT_TRUE(DataManager_UserCard::IsMuted(inOlderWorld));
  for (int uId : {nameless, 501, 502}) {
    OpenCard(uId);
    Press("Bar_AddBlack", "按钮");
    Confirm();
    EXPECT_TRUE(WaitForAnswer([&] { return TryFind("Bar_OutBlack"); })) << uId;
  }
  // He was muted without a name; the list must show the one he has now and not what was written
  // down then.
  server.WithWorld([&](server::World& world) { world.Player(nameless).Set("uName", "阿远"); });
  OpenCard(Me().uId);
  Press("Bar_BlackList", "按钮");
  SavePicture("black_list_nameless");
  EXPECT_EQ(Reads("BlackListForm/窗口/listview"), "还没有名字|解除|阿远|解除|小满|解除|阿橘|解除");
  // The first entry is the one that still has no name. Freeing it must go by its id and leave the
  // other three muted.
  Press("BlackListForm", "放");
  WaitForAnswer([&] { return !DataManager_UserCard::IsMuted(inOlderWorld); });
  for (int uId : {nameless, 501, 502}) EXPECT_TRUE(DataManager_UserCard::IsMuted(uId)) << uId;
}

// --- what a player's menu offers ---

TEST_F(SocialTest, AMenuLeadsToEveryMeeting) {
  EnterIsland();
  bool done = false;
  // Puts the neighbour's record among the temporary users, from which the menu gets the person it
  // is about.
  InstructionManager_GUC::GetUserInfo(kNeighbour, [&] { done = true; });
  WaitForAnswer([&] { return done; });
  Ref<GD_Role> user = Me().TempUsers.Get(kNeighbour);
  auto choose = [&](const char* key) {
    GD_Role::Pop玩家菜单(user, Find("头像"));
    Choose(key);
    Wait(0.5f);
  };
  // The menu offers muting or its opposite, depending on the present state, so each choice waits
  // for the one before to take effect.
  choose("UserCard.禁言title");
  WaitForAnswer([&] { return DataManager_UserCard::IsMuted(kNeighbour); });
  choose("UserCard.解除禁言title");
  WaitForAnswer([&] { return !DataManager_UserCard::IsMuted(kNeighbour); });
  choose("User.个人空间");
  WaitForAnswer([&] { return Card().uId() == kNeighbour; });
  WaitForServer();
  Press("SubScreen_UserCardNew", "UI_按钮_关闭1");
  choose("User.私信");
  WaitForServer();
  ASSERT_TRUE(TryFind("ChatBox"));
  Press("ChatBox", "关");
  choose("User.切磋");
  WaitForServer();
  // Sparring doesn't start at once; the formation has to be closed again before the visit.
  EXPECT_TRUE(TryFind("Buzhen")) << "a formation is chosen first";
  Press("Buzhen", "UI_按钮_关闭2");
  WaitForServer();
  choose("User.拜访");
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == kNeighbour; });
}

// Cards, ties and rankings name the player, too.
TEST_F(SocialTest, NobodyMutesOrBefriendsHimself) {
  constexpr int kPartner = 501;
  WithPlayer([](server::Call& call) { server::Unite(call.world, call.uId(), kPartner, 2); });
  Reload();
  for (int owner : {kPartner, Me().uId}) {
    OpenCard(owner);
    SavePicture(Concat("card_partners_", owner == kPartner));
    Tap(&UserCardUI::instance->leftView->roleIconInCard->double_Her_RoleHeadUI->Owner());
    Wait(0.4f);
    // Both cards show the couple, and the tapped head is that of the owner's partner. On the
    // partner's card this is the player himself, so no menu opens; on his own it is the other one,
    // and it does.
    EXPECT_EQ(bool(TryFind("按钮列表")), owner != kPartner);
  }
}

TEST_F(SocialTest, FriendsHaveALimit) {
  SignIn();
  // Fills the list with empty friends under the keys 1 to MaxNum, on the client alone, since the
  // limit is checked there before anything is sent.
  for (int i = 0; i < MainData::sd_allseeds2->FriendsSeed->MaxNum; ++i)
    Me().myFriends.Ensure().Set(i + 1, New<GD_Role>());
  bool closed = false;
  auto user = New<GD_Role>();
  user->uId = kNeighbour;
  GD_Role::加为好友(user, [&] { closed = true; });
  // The callback runs even though the request is refused, and does so at once, so a caller that
  // waits for it is not left hanging.
  EXPECT_TRUE(closed);
  EXPECT_TRUE(TryFind("InfoBox"));
  EXPECT_FALSE(TryFind("MessageBox"));
  Me().myFriends.Remove(1);
  GD_Role::加为好友(user, {});
  EXPECT_TRUE(TryFind("MessageBox")) << "one more finds room";
}

TEST_F(SocialTest, WhoseSexIsRefusedCanLeaveTheQuestion) {
  SignIn();
  OpenCard(Me().uId);
  Press("名片", "single_RoleHeadUI");
  // The server refuses the choice. The question stays open, can be closed, and leaves the player's
  // sex unset, as nothing was accepted.
  server.Misbehave("user/base/updateBaseInfo", server::LocalServer::Fault::Denied);
  Press("InputSex", "定");
  Confirm("b_ok");
  ASSERT_TRUE(TryFind("InputSex"));  // it can be tried again
  SavePicture("choose_sex");
  Press("InputSex", "关");
  EXPECT_FALSE(TryFind("InputSex"));
  EXPECT_EQ(Me().sex, SD_SexEnum::未设置) << "nothing was told";
}

TEST_F(SocialTest, AnotherHeadIsChosen) {
  EnterIsland();
  // The head is drawn in two places at the same time, the name plate of the menu and the card, and
  // both must follow each change.
  auto expectHead = [&](const char* head) {
    for (const char* place : {"MenuView/名牌", "single_RoleHeadUI"})
      EXPECT_EQ(kit::Drawn(Get<RoleHeadUI>(place)), head) << place;
  };
  IM::LOGIN_URL = MainData::sd_allseeds2->urlIM;
  // The chat keeps a head of its own, so it has to be signed in before the change can be seen
  // there.
  IM::Instance()->Login(Me().uId, Me().uName, Me().uAvatar, MainData::auth);
  OpenCard(Me().uId);
  Press("名片", "single_RoleHeadUI");
  // Confirming the sex also gives a first head, 201, before the player chooses one.
  Press("InputSex", "定");  // women and men have heads of their own
  WaitForAnswer([&] { return TryFind("ChangeIconForm"); });
  SavePicture("change_head");
  EXPECT_EQ(IM::Instance()->me->head, "201") << "the chat shows it, too";
  expectHead("201");
  // Both are pressed one after the other; only the last choice counts when it is confirmed.
  for (const char* head : {"203", "204"}) Press("ChangeIconForm", head);
  Press("ChangeIconForm", "button_确定");
  WaitForServer();
  expectHead("204");
  EXPECT_FALSE(TryFind("ChangeIconForm"));
  Reload();
  EXPECT_EQ(Me().uAvatar, "204");
}

// --- flowers ---

TEST_F(SocialTest, TheReputationOfFlowersShowsOnTheOpenCard) {
  SignIn();
  server.WithWorld([&](server::World& world) {
    server::GiveFlowers(world, world.Player(Me().uId), world.Player(501), 3);
  });
  OpenCard(Me().uId);
  int before = Me().reputation;
  Press("Bar_FlowerShow", "记录");
  WaitForServer();
  Press("FlowerLogForm", "trsBtn");
  WaitForServer();
  // Three flowers bring 5 each when they are accepted. The open card must show the new sum as
  // well.
  EXPECT_EQ(Me().reputation, before + 15);
  EXPECT_EQ(TextOf("声望/text"), Concat(before + 15));
}

TEST_F(SocialTest, FlowersGrowDearer) {
  SignIn();
  auto rule = MainData::sd_allseeds()->flower();
  // The first flower costs 10, each further one 5 more, and none more than 30. Three cost 10 + 15
  // + 20 = 45.
  rule->FBmoney = 10, rule->FBstep = 5, rule->FBmax = 30;
  EXPECT_EQ(DataManager_UserCard::GetCurFlowerPrice(3), 45);
  // With exactly 45 only two can be bought, as some money has to be left over; with 46 it is
  // three.
  EXPECT_EQ(DataManager_UserCard::GetMaxFlowerCount(45), 2);
  EXPECT_EQ(DataManager_UserCard::GetMaxFlowerCount(46), 3);
  // After five flowers the next would cost 10 + 5 * 5 = 35, which the limit brings down to 30.
  Me().SetTimesSendFlower(5);
  EXPECT_EQ(DataManager_UserCard::GetCurFlowerPrice(1), 30) << "the dearest";
}

TEST_F(SocialTest, FlowersAreSentAndReturned) {
  ChangePlayer([](BonDocument player) { player.Set("vipLevel", 8); });
  Reload();
  OpenCard(kNeighbour);
  int flowers = Card().myFlowers(), diamonds = Me().FBMoney, mana = Me().mana;
  Press("Bar_FlowerShow", "trsBtn");
  // The number doesn't fall below 1.
  Press("SendFlowerBarForm", "少");
  EXPECT_EQ(TextOf("lableValue"), "1");
  Press("SendFlowerBarForm", "多");
  EXPECT_EQ(TextOf("lableValue"), "2");
  SavePicture("send_flowers");
  EXPECT_EQ(Reads("SendFlowerBarForm"), "送花|送给萤火2朵花，需要11钻石|你获得10体力，对方获得10声望|2|送出");
  Press("SendFlowerBarForm", "定");
  // The flowers on the card rise only after the server's answer, so the diamonds and the strength
  // are compared after this.
  WaitForAnswer([&] { return Card().myFlowers() == flowers + 2; });
  EXPECT_EQ(Me().FBMoney, diamonds - 11);
  EXPECT_EQ(Me().mana, mana + 10);
  EXPECT_EQ(Me().timesSendFlower(), 2);
  kit::ExpectSameBooks(server);

  int honour = Card().rep();
  LetTimePass();
  OpenCard(kNeighbour);
  // The neighbour has accepted the two flowers meanwhile, each of which adds to the reputation on
  // his card.
  EXPECT_EQ(Card().rep(), honour + 2 * DataManager_UserCard::goterRewardReputation());
  // He has also sent some in return, and they wait to be accepted.
  EXPECT_TRUE(DataManager_UserCard::Is需要显示收花小助手图标());
  FlowerLogForm::Show(true);
  WaitForAnswer([&] { return Shows("FlowerLogForm", "trsBtn"); });
  Wait(0.4f);
  SavePicture("flower_log");
  Press("FlowerLogForm", "trsBtn");
  WaitForAnswer([&] { return !Card().Has还有没有接收的花(); });
  Press("FlowerLogForm", "排");
  WaitForAnswer([&] { return Shows("FlowerRankForm", "textNum"); });
  SavePicture("flower_rank");
  EXPECT_TRUE(Reads("FlowerRankForm").starts_with("鲜花榜|雪山飞鸟|364|月下长歌|300|追风少年|294"));
  Press("FlowerRankForm", "关");
}

// --- friends ---

TEST_F(SocialTest, FriendsAreFoundInvitedAndLost) {
  EnterIsland();
  UserListBox::Show();
  Wait(0.5f);
  EXPECT_EQ(TextOf("好友数量"), "好友 0/50");
  Press("UserListBox", "搜");
  WaitForAnswer([&] { return Shows("AddFriendBox", "昵称"); });
  Press("AddFriendBox", "标签_搜索");  // it is open already
  SavePicture("add_friend");
  TypeInto("输入", "萤火");
  Press("AddFriendBox", "找");
  WaitForAnswer([&] { return Get<SearchUser>("AddFriendBox")->users.Count() == 1; });
  Press("搜索列表", "加");
  Confirm();
  WaitForAnswer([&] { return Shows("MessageBox", "b_ok"); });
  SavePicture("invited");
  Press("MessageBox", "b_ok");
  // Whoever has been invited leaves the results, so that he can't be invited twice.
  EXPECT_EQ(Get<SearchUser>("AddFriendBox")->users.Count(), 0);
  LetTimePass();
  EXPECT_TRUE(Me().IsFriend(kNeighbour)) << "the neighbour agreed";
  Press("AddFriendBox", "找");
  WaitForServer();
  EXPECT_EQ(Get<SearchUser>("AddFriendBox")->users.Count(), 0) << "who is a friend already";
  Press("AddFriendBox", "关");
  EXPECT_EQ(TextOf("好友数量"), "好友 1/50");
  EXPECT_TRUE(Reads("好友列表").starts_with("萤火|等级|27"));
  SavePicture("friends");
  WhileSilent([&] {
    Press("UserListBox", "标签_周围");
    // While the server is silent the list is empty for want of an answer, which is not the same as
    // nobody being near.
    EXPECT_FALSE(Sees("UserListBox/Content/没人/字")) << "nobody has looked yet";
  });
  WaitForAnswer([&] { return Shows("周围列表", "距离"); });
  Wait(0.3f);
  SavePicture("nearby");
  std::vector<double> ways;
  for (const std::string& text : Texts("周围列表")) {
    // A distance in km also ends in m, so the longer ending decides whether the number is
    // multiplied by 1000. Texts of other kinds are passed over.
    if (text.ends_with("m")) ways.push_back(std::stod(text) * (text.ends_with("km") ? 1000 : 1));
  }
  EXPECT_TRUE(ways.size() > 3 && std::ranges::is_sorted(ways)) << "the nearest first";
  for (int times = 0; times < 2; ++times) Press("UserListBox", "标签_好友");
  Press("好友列表", "昵称");
  SavePicture("friend_menu");
  EXPECT_EQ(Reads("按钮列表"), "删除好友|拜访|切磋|私信|个人空间|禁言");
  ASSERT_TRUE(In("按钮列表", "content"));
  // Deleting is the first entry of the menu, as the line above has read it.
  Tap(In("按钮列表", "content")->Child(0));
  Confirm();
  WaitForAnswer([&] { return !Me().IsFriend(kNeighbour); });
  EXPECT_EQ(TextOf("好友数量"), "好友 0/50");
}

TEST_F(SocialTest, WhatAnotherPlayerDecidesIsHeard) {
  SignIn();
  int other = NewAccount(20);
  server.WithWorld([&](server::World& world) { server::Put(world.Player(other), "invites", Me().uId); });
  // The other player acts on the server, of which this client knows nothing until it hears the
  // news.
  Let(other, New<UL_user_friend_acceptFriend>(Concat(Me().uId)));
  EXPECT_FALSE(Me().TaskManager()->hasNewAchievement);
  HearNews();
  EXPECT_TRUE(Me().IsFriend(other));
  EXPECT_TRUE(Me().TaskManager()->hasNewAchievement) << "the first friend";
  ChangePlayer([](BonDocument player) {
    BonValue letters = server::Social(player)["letters"];
    // The last letter is the newest; it names the one who has accepted.
    EXPECT_EQ(letters[letters.AsBonArray().Count() - 1]["message"].AsString(), "阿远接受了你的好友邀请。");
  });
  Let(other, New<UL_user_friend_removeFriend>(Concat(Me().uId)));
  HearNews();
  EXPECT_FALSE(Me().IsFriend(other));
  Befriend({other});
  HearNews();
  EXPECT_TRUE(Me().IsFriend(other)) << "again";
}

TEST_F(SocialTest, RequestsWaitInTheMessageCentre) {
  SignIn();
  Message::Show();
  Wait(0.3f);
  // Taps would not get through while the waiting sign covers the screen.
  WaitForAnswer([&] { return !Stage::Find("StaticRoot/GameUI/WaittingUI"); });
  Tap("标签_好友申请列表");
  WaitForAnswer([&] { return Shows("Message", "拒绝全部好友申请"); });
  Wait(0.4f);
  SavePicture("friend_requests");
  int first = Me().MessageManager()->inviteUsers[0]->uId;
  EXPECT_FALSE(Me().TaskManager()->hasNewAchievement);
  Press("好友申请列表", "同意");
  WaitForAnswer([&] { return Me().IsFriend(first); });
  EXPECT_TRUE(Me().TaskManager()->hasNewAchievement) << "the first friend";
  // Three requests were waiting at first. Accepting one leaves two, and refusing the rest leaves
  // none, on the server as well.
  EXPECT_EQ(Me().MessageManager()->addFriendNum, 2);
  Press("Message", "拒绝全部好友申请");
  Confirm();
  WaitForAnswer([&] { return Me().MessageManager()->addFriendNum == 0; });
  ChangePlayer([](BonDocument player) {
    EXPECT_EQ(server::Social(player)["invites"].AsBonDocument().Count(), 0) << "nor do they come back";
  });
}

TEST_F(SocialTest, WhoIsAskedBackByHisCardWaitsNoLonger) {
  SignIn();
  MessageManager& messages = *Me().MessageManager();
  ASSERT_EQ(messages.addFriendNum, 3);
  // These are the three whose requests wait. Asking one of them from his card counts as accepting,
  // so he becomes a friend at once and his request is settled.
  for (int uId : {502, 505, 508}) {
    auto user = New<GD_Role>();
    user->uId = uId;
    GD_Role::加为好友(user);
    Confirm();
    WaitForAnswer([&] { return Me().IsFriend(uId); });
    Press("MessageBox", "b_ok");
  }
  WaitForAnswer([&] { return messages.addFriendNum == 0; });
}

TEST_F(SocialTest, AnInvitationThatIsGoneMakesNoFriend) {
  SignIn();
  Message::Show();
  WaitForServer();
  Tap("标签_好友申请列表");
  WaitForAnswer([&] { return Shows("Message", "拒绝全部好友申请"); });
  Wait(0.4f);
  Press("好友申请列表", "拒绝");
  WaitForAnswer([&] { return Me().MessageManager()->addFriendNum == 2; });
  int first = Me().MessageManager()->inviteUsers[0]->uId;
  ChangePlayer([](BonDocument player) {
    EXPECT_EQ(server::Social(player)["invites"].AsBonDocument().Count(), 2) << "without the refused one";
    // Empties the list on the server behind the client's back, so that the client accepts an
    // invitation which no longer exists.
    server::Social(player).Set("invites", BonDocument());
  });
  ExpectError("the server refuses user/friend/acceptFriend");
  Press("好友申请列表", "同意");
  // The client drops the outdated requests after the refusal, instead of offering them again.
  WaitForAnswer([&] { return Me().MessageManager()->inviteUsers.Count() == 0; });
  EXPECT_FALSE(Me().IsFriend(first));
  EXPECT_FALSE(MainData::isError) << "the session goes on";
}

TEST_F(SocialTest, TheOrderOfFriends) {
  SignIn();
  int now = MainData::ServerTimeInt();
  struct {
    // The last number is how many seconds ago each was seen. The levels run differently on
    // purpose: by level, 4 and 2 would come first.
    int uId, level, away;
  } const friends[] = {{1, 10, 7200}, {2, 30, 259200}, {3, 10, 300}, {4, 50, 86401}, {5, 5, 999999}};
  for (auto& each : friends) {
    auto user = New<GD_Role>();
    user->uId = each.uId, user->level = each.level, user->lastLogin = now - each.away;
    Me().MyFriends_Ex().Set(each.uId, user);
  }
  Me().myCouple = New<TD_Couple>();
  Me().myCouple->uId = 5;
  std::vector<int> order;
  for (const auto& user : UserListBox::GetDataSource_好友()) order.push_back(user->uId);
  // The partner leads although he has been away longest. The others follow by the shortest
  // absence: 300, 7200, 86401 and 259200 seconds.
  EXPECT_EQ(order, (std::vector<int>{5, 3, 1, 4, 2}));
}

TEST_F(SocialTest, AStrangersRecordMakesNoFriend) {
  SignIn();
  bool done = false;
  InstructionManager_GUC::GetUserInfo(kNeighbour, [&] { done = true; });
  auto newFriend = New<GD_Role>();
  newFriend->uId = 501;
  // A friend is added while the question is still under way. The answer may neither remove him nor
  // add the stranger, who belongs among the temporary users.
  Me().MyFriends_Ex().Set(501, newFriend);
  WaitForAnswer([&] { return done; });
  EXPECT_FALSE(Me().IsFriend(kNeighbour));
  EXPECT_TRUE(Me().IsFriend(501)) << "since the question was sent";
  EXPECT_EQ(Me().TempUsers.Get(kNeighbour)->uName, "萤火");
}

}  // namespace
}  // namespace game
