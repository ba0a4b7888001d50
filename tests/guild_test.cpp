// Guilds: finding and founding one, the hall, ranks.
#include "kit/guild.h"
#include "chat/channel/chat_box.h"
#include "chat/messages/message_centre.h"
#include "kit/calls.h"
#include "kit/fits.h"

#include "chat/channel/im_box.h"
#include "chat/channel/ticker.h"
#include "core/game_util.h"
#include "data/seeds/server_config.h"
#include "guild/hall/guild_hall.h"
#include "guild/hall/rows.h"
#include "guild/list/guild_list.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "server/competition/competition.h"
#include "server/talk/talk.h"
#include "ui/lists/list_not_fixed.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using Rank = GuildMemPosEnum;

// Extends the guild fixture of the kit with two helpers that reach a member by his data instead of
// his place in the list, because sorting, promotions and removals move the rows between steps.
class GuildTest : public kit::GuildTest {
 protected:
  // Among the rows that the list has now.
  template <class Row, class Matches>
  Row* RowOf(std::string_view panel, Matches matches) {
    // A row without data is skipped before the matcher runs, so matchers may use the row's data
    // without a check of their own.
    for (Row* row : Find(panel)->GetAllBelow<Row>()) {
      if (row->Data() && matches(*row)) return row;
    }
    // A function with a result can't use the ASSERT macros, which return nothing. The failure is
    // recorded here and the test goes on with null.
    ADD_FAILURE() << panel << " has no such row";
    return nullptr;
  }
  // Needs the hall to be open with the member in its list. The pause after the tap gives the menu
  // time to appear before a test looks for its buttons.
  void OpenMenuOf(int uId) {
    auto* row =
        RowOf<GuildMemListItemUI>("GuildMainUI", [&](auto& each) { return each.Member()->uId == uId; });
    Tap(&row->Owner());
    Wait(0.4f);
  }
};

// A Chinese character counts as two and a Latin letter as one: ten characters make 20 and pass, an
// A more makes 21 and fails, two characters make 4 and pass, abc makes 3 and fails. The last cases
// are about content: a space is fine inside but not in front, and an underscore is refused
// although the width of 5 would do.
TEST_F(GuildTest, NamesAreFourToTwentyWide) {
  SignIn();
  const struct {
    const char* name;
    bool isGood;
  } kCases[] = {{"一二三四五六七八九十", true},
                {"一二三四五六七八九十A", false},
                {"友谊", true},
                {"abc", false},
                {"ab cd", true},
                {" abcd", false},
                {"ab_cd", false},
                {"", false}};
  for (const auto& each : kCases) EXPECT_EQ(GuildListUI::IsValidity(each.name), each.isGood) << each.name;
}

TEST_F(GuildTest, TheListTurnsPagesAndSearches) {
  SignIn();
  auto* list = OpenPanel<GuildListUI>("GuildList");
  SavePicture("guild_list");
  EXPECT_EQ(list->tx页数->GetText(), "1/2");
  ASSERT_EQ(list->guilds.Count(), 6);
  // Six rows with seven texts each, the last two being the buttons. The sixth row is the guild
  // that is searched for below, so the search has to find it from the second page as well.
  EXPECT_EQ(
      Reads("GuildListUI/窗口/grid"),
      "1|星河远航|7|月下长歌|3|查看|申请|2|雪山之巅|6|雪山飞鸟|3|查看|申请|3|风林火山|6|万里归舟|3|查看|申请|"
      "4|百花小院|5|追风少年|3|查看|申请|5|夜航灯塔|4|夜航船|3|查看|申请|6|甜品小屋|3|栗子蛋糕|3|查看|申请");
  Tap("GuildListUI/窗口/后");
  WaitForServer();
  EXPECT_EQ(list->tx页数->GetText(), "2/2");
  // The blanks around the name are part of the case: the search name read back below must have
  // lost them.
  TypeInto("GuildListUI/窗口/inputField", " 甜品小屋 ");
  Tap("GuildListUI/窗口/找");
  WaitForServer();
  ASSERT_EQ(list->guilds.Count(), 1);
  EXPECT_EQ(list->搜索名称(), "甜品小屋");
  Press("GuildListUI", "看");
  WaitForServer();
  SavePicture("guild_other");
  EXPECT_EQ(TextOf("OtherGuildUI/窗口/txName"), "甜品小屋");
  EXPECT_EQ(Reads("OtherGuildUI"),
            "甜品小屋|甜品小屋|3级公会　成员3/12 "
            "会长：栗子蛋糕|今天的蛋糕烤好了！|参观|申请加入|栗子蛋糕|等级|32|会长|792|半糖奶茶|等级|23|"
            "副会长|461|星星糖|等级|13|会员|132");
  EXPECT_TRUE(Shows("OtherGuildUI", "go参观"));
  EXPECT_TRUE(Shows("OtherGuildUI", "go申请"));
  Press("OtherGuildUI", "关");
  // After the search the list holds one guild, so index 0 is the one just looked at. Joining it
  // changes what its panel offers: the button to apply was there before and must be gone now.
  JoinGuild(list->guilds[0]->gId);
  WhileSilent([&] {
    Press("GuildListUI", "看");
    EXPECT_FALSE(Shows("OtherGuildUI", "go申请")) << "the player is a member elsewhere";
  });
}

TEST_F(GuildTest, TenThousandCupsHaveRoomInAnothersHall) {
  // Done before signing in, so that the client meets the large numbers in the first data it gets.
  server.WithWorld([](server::World& world) {
    for (int uId : world.Players()) server::ChangeCups(world, world.Player(uId), 10000);
  });
  SignIn();
  OpenPanel<GuildListUI>("GuildList");
  Press("GuildListUI", "看");
  WaitForServer();
  SavePicture("guild_other_cups");
  // Text that is no number becomes 0 and fails too, so this also catches a cup count that is
  // missing or doesn't start with digits.
  EXPECT_GT(ParseInt(TextOf("OtherGuildUI/窗口/ls会员/content/行/content/txPVP")).value_or(0), 9999);
  kit::Fits().Look(*Panels());
}

TEST_F(GuildTest, FoundingOneCostsGoldAndOpensTheHall) {
  // These values are written on the server; the client holds its old copy until the reload below,
  // which therefore has to come before the panel is opened.
  ChangePlayer([](BonDocument player) {
    player.Set("level", 20);
    player.Set("money", 50000);
  });
  Reload();
  OpenPanel<GuildListUI>("GuildList");
  Press("GuildListUI", "go创建公会");
  TypeInto("GuildListUI/createUI/窗口/创建公会名称", "友谊之岛");
  SavePicture("guild_create");
  Tap("GuildListUI/createUI/窗口/好");
  WaitForServer();
  // Founding takes 20000: 50000 before, 30000 after. The same sum is checked again after the
  // reload, when it comes from the server and not from what the client worked out itself.
  EXPECT_EQ(Me().money, 30000);
  ASSERT_TRUE(Me().HavaGuild());
  EXPECT_EQ(Me().myGuild->mems.Get(Me().uId)->pos, Rank::会长);
  EXPECT_EQ(Me().myGuild->memCount, 3) << "two neighbours came along";
  EXPECT_FALSE(TryFind("GuildListUI"));
  EXPECT_EQ(TextOf("GuildMainUI/窗口/txName"), "友谊之岛");
  Reload();
  EXPECT_EQ(Me().money, 30000);
  kit::ExpectSameBooks(server);
}

TEST_F(GuildTest, AnApplicationIsAnsweredAfterAWhile) {
  SignIn();
  // The id is kept now because the list isn't at hand any more when the answer comes.
  int gId = OpenPanel<GuildListUI>("GuildList")->guilds[0]->gId;
  Press("GuildListUI", "go申请");
  WaitForServer();
  // Applying alone makes nobody a member. The answer needs time to pass first, which is why the
  // clock is moved before the wait.
  EXPECT_FALSE(Me().HavaGuild());
  LetTimePass();
  WaitForAnswer([&] { return Me().HavaGuild(); });
  EXPECT_EQ(Me().myGuild->gId, gId);
  OpenCard(Me().uId);
  EXPECT_EQ(TextOf("Bar_Guild"), "公会：星河远航");
}

// What arrives in the meantime moves the rows.
TEST_F(GuildTest, AnAnswerEndsTheMessageItWasFor) {
  FoundGuild();
  SystemMessageManager& messages = *Me().MessageManager()->systemMessageManager;
  // Clears what signing in and founding may have left, so that the count of one below stands for
  // the application alone.
  messages.Delete();
  OpenPanel<Message>("Message");  // somebody wants to join
  Tap("标签_系统消息列表");
  Wait(0.4f);
  ASSERT_EQ(messages.items.Count(), 1);
  Tap(In("系统消息列表", "拒绝"));
  // This arrives while the refusal is still on its way. It is dated a minute ahead, so it is newer
  // than the application, and the answer must remove the message it belongs to and not whatever
  // now stands in that row.
  messages.Receive({{"dateline", MainData::ServerTimeInt() + 60}, {"message", "公告"}});
  WaitForServer();
  ASSERT_EQ(messages.items.Count(), 1);
  EXPECT_EQ(messages.items[0]->text, "公告");
  EXPECT_EQ(messages.newCount, 0) << "it is being read";
  Tap("标签_私信列表");
  Wait(0.2f);
  // The list is no longer on show, so this one counts as new. The total is 1 and not 2, since the
  // notice from before was seen while the list was open.
  messages.Receive({{"dateline", MainData::ServerTimeInt() + 120}, {"message", "又一条"}});
  messages.RefreshNewChatCount();
  EXPECT_EQ(messages.newCount, 1) << "the others were read";
}

// The next row moves up under the other thumb.
TEST_F(GuildTest, WhoRefusesOneApplicantAcceptsNobodyByIt) {
  FoundGuild();
  auto& messages = *Me().MessageManager()->systemMessageManager;
  messages.Delete();
  // Three more applicants make sure that a further row can slide into the second place once the
  // first row is gone.
  for (int times = 0; times < 3; ++times)
    Let(NewAccount(20), New<UL_villagecp_guild_join>(Me().myGuild->gId));
  OpenPanel<Message>("Message");
  Tap("标签_系统消息列表");
  Wait(0.4f);
  int waiting = messages.items.Count();
  ASSERT_GE(waiting, 3);
  Node* rows = Get<ListViewNotFixed>("系统消息列表")->scrollRect->content.Get();
  // Kept as a point on the screen, not as a node: the finger stays where it is while the rows move
  // beneath it.
  Vec2 accept = rows->Child(1)->FindDeep("同意")->WorldRect().Centre();
  // Finger 1 goes down on the second row's button and is lifted after the first row has gone. By
  // then another applicant's button may lie under it, and a press that began on one row must not
  // count for another. The count falls by one and no acceptance is sent.
  Down(accept, 1);
  Tap(rows->Child(0)->FindDeep("拒绝"));
  WaitForServer();
  Up(accept, 1);
  WaitForServer();
  EXPECT_EQ(messages.items.Count(), waiting - 1);
  EXPECT_EQ(Asked("gs villagecp/guild/agreeJoin"), 0);
}

// The former leader no longer decides about applicants; the new one still can.
TEST_F(GuildTest, WhoHandedHisGuildOverGetsRidOfItsLetters) {
  FoundGuild();
  auto& messages = *Me().MessageManager()->systemMessageManager;
  messages.Delete();
  OpenPanel<Message>("Message");  // somebody wants to join
  Tap("标签_系统消息列表");
  Wait(0.4f);
  ASSERT_EQ(messages.items.Count(), 1);
  // The message will be gone by the end, so the applicant's id is taken from it beforehand.
  int applicant = messages.items[0]->uIds;
  // Takes the rank from all members on the server while the client still believes it leads the
  // guild. That way the tap on accept really goes out and it is the server that says no.
  ChangeGuild([&](BonDocument guild) {
    for (const auto& member : guild["mems"].AsBonDocument())
      member.value.AsBonDocument().Set("pos", int(server::kMember));
  });
  // Announced before the tap, since the error is the expected outcome of the request that the tap
  // sends.
  ExpectError("你的职位还不能这样做");
  Tap(In("系统消息列表", "同意"));
  WaitForServer();
  Press("MessageBox", "b_ok");
  // An acceptance that the server turned down settles nothing, so the message stays. Refusing
  // afterwards clears it without another error.
  EXPECT_EQ(messages.items.Count(), 1);
  Tap(In("系统消息列表", "拒绝"));
  WaitForServer();
  EXPECT_FALSE(TryFind("MessageBox"));
  EXPECT_EQ(messages.items.Count(), 0);
  // Getting rid of the letter leaves the application itself in the guild, so whoever leads it now
  // can still decide.
  ChangeGuild([&](BonDocument guild) { EXPECT_FALSE(guild["applys"][Concat(applicant)].IsNone()); });
}

TEST_F(GuildTest, WhoHasNoGuildAnyMoreHearsWhyNobodyJoinsIt) {
  FoundGuild();
  auto& messages = *Me().MessageManager()->systemMessageManager;
  messages.Delete();
  OpenPanel<GuildMainUI>("GuildMain");
  // The guild is ended before the message panel is opened, so the application is answered by
  // somebody who has no guild left.
  Press("GuildMainUI", "go解散");
  Confirm();
  OpenPanel<Message>("Message");  // somebody wanted to join
  Tap("标签_系统消息列表");
  Wait(0.4f);
  ASSERT_EQ(messages.items.Count(), 1);
  Tap(In("系统消息列表", "同意"));
  // A few frames instead of a wait for the server: the explanation has to be there at once.
  Frames(2);
  EXPECT_EQ(TextOf("InfoBox"), "你已经不在这个公会了");
  EXPECT_EQ(messages.items.Count(), 0);
}

TEST_F(GuildTest, AnApplicationAnsweredInTheHallLeavesNoMessage) {
  FoundGuild();
  SystemMessageManager& messages = *Me().MessageManager()->systemMessageManager;
  messages.Delete();
  bool done = false;
  // Fetches the messages without opening their panel, so the message exists on the client before
  // the application is answered elsewhere.
  InstructionManager_Message::获取系统消息([&] { done = true; });
  WaitForAnswer([&] { return done; });
  ASSERT_EQ(messages.items.Count(), 1);
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go审核");
  WaitForServer();
  // The toggle picks the applicant and the button then refuses the one picked, so the order
  // matters.
  Press("GuildMainUI", "toggle");
  Press("GuildMainUI", "go拒绝");
  WaitForServer();
  EXPECT_EQ(messages.items.Count(), 0);
}

TEST_F(GuildTest, TheMarkOfMessagesGoesWithTheLastApplicant) {
  FoundGuild();
  // Together with the applicant who comes with the founding this makes two, the number that the
  // loop below counts down from.
  Let(NewAccount(20), New<UL_villagecp_guild_join>(Me().myGuild->gId));
  auto& messages = *Me().MessageManager();
  messages.systemMessageManager->Delete();
  HearNews();  // and reads nothing
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go审核");
  WaitForServer();
  for (int left = 2; left > 0; --left) {
    // Friend requests are part of the total, so they are taken off to leave the messages. With two
    // waiting the mark stands, with one it still stands, and after the second refusal it is zero.
    EXPECT_GT(messages.GetNewCount() - messages.addFriendNum, 0) << left << " still wait";
    Press("GuildMainUI", "toggle");
    Press("GuildMainUI", "go拒绝");
    WaitForServer();
  }
  EXPECT_EQ(messages.GetNewCount() - messages.addFriendNum, 0);
}

TEST_F(GuildTest, ALeaderAcceptsPromotesAndRemoves) {
  FoundGuild();
  ChangeGuild([&](BonDocument guild) {
    int given = 0;
    // The leader gets 0 and the others 1 and 2 in stored order. The expected list then proves both
    // rules of sorting: the leader comes first in spite of his 0, and the rest follow from the
    // highest contribution down.
    for (const auto& member : guild["mems"].AsBonDocument())
      member.value.AsBonDocument().Set("exp", member.name.view() == Concat(Me().uId) ? 0 : ++given);
  });
  auto* hall = OpenPanel<GuildMainUI>("GuildMain");
  std::vector<std::string> members;
  for (auto* row : In("GuildMainUI", "ls成员")->GetAllBelow<GuildMemListItemUI>())
    members.push_back(Concat(row->txName->GetText(), row->txPos->GetText(), row->tx总贡献值->GetText()));
  EXPECT_EQ(members, (std::vector<std::string>{"还没有名字会长0", "柠檬不酸会员2", "小雨点会员1"}));
  SavePicture("guild_hall");
  EXPECT_TRUE(Shows("GuildMainUI", "go解散") && Shows("GuildMainUI", "go审核"));
  EXPECT_FALSE(Shows("GuildMainUI", "go退出") || Shows("GuildMainUI", "go弹劾"));
  Press("GuildMainUI", "go审核");
  WaitForServer();
  ASSERT_EQ(hall->applys.Count(), 1);
  int uId = hall->applys[0]->uId;
  EXPECT_TRUE(Shows("GuildMainUI", "展")) << "the row says that there is more";
  Press("GuildMainUI", "toggle");
  EXPECT_FALSE(Shows("GuildMainUI", "展"));
  SavePicture("guild_applications");
  // Changes the client's copy of the limit. With three members and room for three the client must
  // decline by itself, show a box and send no request; with a limit of four the same button works.
  hall->data->memMax = 3;
  ExpectNotAsked([&] { Press("GuildMainUI", "go通过"); });
  Press("MessageBox", "b_ok");
  hall->data->memMax = 4;  // room for one
  Press("GuildMainUI", "go通过");
  WaitForServer();
  EXPECT_EQ(hall->applys.Count(), 0);
  ASSERT_TRUE(Me().myGuild->mems.Has(uId));
  EXPECT_EQ(Me().myGuild->memCount, 4);
  Tap("GuildMainUI/审核界面/窗口/关");
  Wait(0.4f);

  OpenMenuOf(uId);
  SavePicture("guild_member_menu");
  EXPECT_TRUE(Shows("GuildMainUI", "go提升") && Shows("GuildMainUI", "go踢"));
  EXPECT_FALSE(Shows("GuildMainUI", "go降职"));
  Press("GuildMainUI", "go提升");
  Confirm();
  EXPECT_EQ(Me().myGuild->mems.Get(uId)->pos, Rank::管理员);
  // The menu is opened anew because its buttons follow the rank: a plain member can be promoted
  // but not demoted, and after the promotion the demotion is on offer.
  OpenMenuOf(uId);
  EXPECT_TRUE(Shows("GuildMainUI", "go降职"));
  Press("GuildMainUI", "go踢");
  Confirm();
  EXPECT_FALSE(Me().myGuild->mems.Has(uId));
  EXPECT_NE(TextOf("GuildMainUI/窗口/tx属性").find("成员3/"), std::string::npos);
  Reload();
  EXPECT_EQ(Me().myGuild->memCount, 3);
}

TEST_F(GuildTest, AnApplicantIsRefused) {
  FoundGuild();
  // Puts the second application a minute after the one from the founding, so that the order by
  // time is certain.
  server::TurnClock later(60);
  int latest = NewAccount(20);
  Let(latest, New<UL_villagecp_guild_join>(Me().myGuild->gId));
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go审核");
  WaitForServer();
  auto* hall = Get<GuildMainUI>("GuildMainUI");
  ASSERT_EQ(hall->applys.Count(), 2);
  EXPECT_EQ(hall->applys[0]->uId, latest) << "the latest first";
  int uId = hall->applys[0]->uId, members = Me().myGuild->memCount;
  Press("GuildMainUI", "toggle");
  Press("GuildMainUI", "go拒绝");
  WaitForServer();
  EXPECT_EQ(hall->applys.Count(), 1);
  EXPECT_FALSE(Me().myGuild->mems.Has(uId));
  EXPECT_EQ(Me().myGuild->memCount, members);
}

TEST_F(GuildTest, AMembersCardAndIslandAreVisited) {
  FoundGuild();
  EnterIsland();
  OpenPanel<GuildMainUI>("GuildMain");
  int uId = 0;
  for (auto [id, member] : Me().myGuild->mems) {
    // Any member but the player will do; the last one found is kept.
    if (id != Me().uId) uId = id;
  }
  OpenMenuOf(uId);
  Press("GuildMainUI", "空间");
  WaitForAnswer([&] { return Card().uId() == uId; });
  WaitForServer();
  // The card is closed first, so that the hall's member row can be tapped again.
  Press("SubScreen_UserCardNew", "UI_按钮_关闭1");
  OpenMenuOf(uId);
  Press("GuildMainUI", "拜访");
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == uId; });
}

TEST_F(GuildTest, ALeaderHandsItOverOrEndsIt) {
  FoundGuild();
  OpenPanel<GuildMainUI>("GuildMain");
  int heir = 0;
  for (auto [id, member] : Me().myGuild->mems) {
    if (id != Me().uId) heir = id;
  }
  OpenMenuOf(heir);
  Press("GuildMainUI", "go公会转让");
  Confirm();
  EXPECT_EQ(Me().myGuild->mems.Get(heir)->pos, Rank::会长);
  EXPECT_FALSE(Shows("GuildMainUI", "go解散"));
  Reload();
  EXPECT_NE(Me().myGuild->mems.Get(Me().uId)->pos, Rank::会长);
  // Gives the guild back on the server, 2 being the leader's rank and 0 a plain member's, so that
  // the second half can end the guild from the hall.
  ChangeGuild([&](BonDocument guild) {
    guild["mems"][Concat(heir)].AsBonDocument().Set("pos", 0);
    guild["mems"][Concat(Me().uId)].AsBonDocument().Set("pos", 2);
  });
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go解散");
  Confirm();
  EXPECT_FALSE(Me().HavaGuild());
  EXPECT_FALSE(TryFind("GuildMainUI"));
  Reload();
  EXPECT_FALSE(Me().HavaGuild());
}

TEST_F(GuildTest, TheMainScreenLeadsToTheHallAndTheIsland) {
  ChangePlayer([](BonDocument player) { player.Set("level", 20); });
  FoundGuild();
  EnterIsland();
  // Two hours ago by the server's clock. The player's own row must nevertheless say that he was
  // here just now.
  ChangePlayer([](BonDocument player) { player.Set("lastLogin", server::Now() - 7200); });
  Press("MenuView", "obj_公会按钮");
  WaitForServer();
  for (auto* row : Find("GuildMainUI")->GetAllBelow<GuildMemListItemUI>()) {
    std::string seen = row->tx最后上线时间->GetText().str();
    if (row->Member()->uId == Me().uId)
      EXPECT_EQ(seen, "刚刚");
    else
      EXPECT_EQ(seen.find("天前"), std::string::npos) << seen;
  }
  Press("GuildMainUI", "岛");
  WaitForAnswer([&] { return Sees("GuildWorldUI/ui"); });
  EXPECT_EQ(TextOf("GuildWorldUI/ui/牌/t公会名"), "友谊之岛");
  Wait(0.8f);
  Press("GuildWorldUI", "回");
  WaitUntil([&] { return !TryFind("GuildWorldUI"); });
  EXPECT_TRUE(Sees("MenuView"));
}

TEST_F(GuildTest, RanksDecideWhatTheHallOffers) {
  JoinGuild(1);
  // Rank 1 brings the notice, the applications and the removal of plain members. Taking over
  // depends on how long the leader has been away: 6 isn't enough, 8 is.
  const struct {
    int rank, away;
    bool quits, edits, usurps;
    const char* menu;  // of a plain member
  } kCases[] = {{0, 0, true, false, false, "个人空间|拜访小岛"},
                {1, 0, true, true, false, "个人空间|拜访小岛|踢出公会"},
                {0, 6, true, false, false, "个人空间|拜访小岛"},
                {0, 8, true, false, true, "个人空间|拜访小岛"}};
  for (const auto& each : kCases) {
    ChangeGuild([&](BonDocument guild) {
      guild.Set("away", each.away);
      guild["mems"][Concat(Me().uId)].AsBonDocument().Set("pos", each.rank);
    });
    OpenPanel<GuildMainUI>("GuildMain");
    EXPECT_EQ(Shows("GuildMainUI", "go退出"), each.quits);
    EXPECT_EQ(Shows("GuildMainUI", "go审核"), each.edits);
    EXPECT_EQ(Shows("GuildMainUI", "go修改公告"), each.edits);
    EXPECT_EQ(Shows("GuildMainUI", "go弹劾"), each.usurps);
    for (auto [uId, member] : Me().myGuild->mems) {
      // The menus differ by the rank of the member tapped, so the first plain member other than
      // the player is used and the loop ends there.
      if (uId == Me().uId || member->pos != Rank::成员) continue;
      OpenMenuOf(uId);
      EXPECT_EQ(Reads("GuildMainUI/obj按钮弹窗"), each.menu);
      Get<GuildMainUI>("GuildMainUI")->obj按钮弹窗->Hide();
      Wait(0.4f);
      break;
    }
    // The last case leaves the hall open, because taking over continues from it below.
    if (each.usurps) break;
    Get<GuildMainUI>("GuildMainUI")->Btn_关闭();
    Wait(0.4f);
  }
  // Set on both sides since there is no reload in between: the client and the server must agree on
  // 500 before 200 are spent.
  Me().FBMoney = 500;
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 500); });
  Press("GuildMainUI", "go弹劾");
  Confirm();
  WaitForServer();
  EXPECT_EQ(Me().FBMoney, 300);
  EXPECT_EQ(Me().myGuild->mems.Get(Me().uId)->pos, Rank::会长);
  EXPECT_TRUE(Shows("GuildMainUI", "go解散"));
}

TEST_F(GuildTest, TheNoticeIsOnlySentWhenItChanged) {
  FoundGuild();
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go修改公告");
  SavePicture("guild_notice");
  // Confirming the old text sends no request and keeps the dialog open, while a changed text
  // closes it and survives a reload.
  ExpectNotAsked([&] { Tap("GuildMainUI/公告界面/窗口/好"); });
  EXPECT_TRUE(Shows("GuildMainUI", "公告界面")) << "nothing changed";
  Get<GuildMainUI>("GuildMainUI")->if公告->SetText("周末一起关裂痕");
  Tap("GuildMainUI/公告界面/窗口/好");
  WaitForServer();
  EXPECT_FALSE(Shows("GuildMainUI", "公告界面"));
  Reload();
  EXPECT_EQ(Me().myGuild->notice, "周末一起关裂痕");
}

TEST_F(GuildTest, WhoLeavesHasNoGuild) {
  JoinGuild(2);
  GameUtil::EnterGuildIM();
  // The name is read while the player still has the guild, because it follows the guild he is in.
  String channel = IM::GuildChannel();
  OpenPanel<GuildMainUI>("GuildMain");
  Press("GuildMainUI", "go退出");
  Confirm();
  EXPECT_FALSE(IM::Instance()->GetChannel(channel)) << "nor does he hear it";
  EXPECT_FALSE(Me().HavaGuild());
  EXPECT_FALSE(TryFind("GuildMainUI"));
  Reload();
  EXPECT_FALSE(Me().HavaGuild());
}

TEST_F(GuildTest, WhoIsPutOutHearsTheOthersNoMore) {
  SignIn();
  int leader = NewAccount(30), gId = 0;
  // The guild is founded directly in the server's world, with a call built by hand for the leader,
  // so the client has no part in it.
  server.WithWorld([&](server::World& world) {
    server::Call call{world, BonDocument(), world.Player(leader), ""};
    server::Found(call, "远方来客");
    gId = server::GuildIdOf(world, leader);
  });
  IM::LOGIN_URL = MainData::sd_allseeds2->urlIM;
  IM::Instance()->Login(Me().uId, "我", "", MainData::auth);
  WaitForAnswer([&] { return IM::Instance()->IsOnline(); });
  auto isIn = [](const String& channel) { return bool(IM::Instance()->GetChannel(channel)); };
  JoinGuild(gId);
  HearNews();
  String channel = IM::GuildChannel();
  EXPECT_TRUE(WaitForAnswer([&] { return isIn(channel); }));
  OpenPanel<ChatChannelBox_IM>("ChatChannelBox_IM");
  Press("ChatChannelBox_IM", "公会标签");
  // The client hasn't heard of this yet and still listens to the channel. The line said next must
  // be kept from it by the server.
  Let(leader, New<UL_villagecp_guild_rmMem>(Me().uId));
  server.WithWorld([&](server::World& world) {
    server::Say(server::Channel(world, channel), world.Player(leader), {{"text", "终于走了"}});
  });
  int heartbeats = Asked("im UL_Chat_getNewChannelMsgs");
  // Waits for at least two more polls. One may already have been under way when the line was said,
  // so a single one would prove nothing.
  WaitForAnswer([&] { return Asked("im UL_Chat_getNewChannelMsgs") > heartbeats + 1; });
  EXPECT_EQ(NewestMessages(1, [](const IMMsg& msg) { return msg.text == "终于走了"; }).Count(), 0);
  HearNews();
  EXPECT_TRUE(WaitForAnswer([&] { return !isIn(channel); }));
  EXPECT_FALSE(Me().HavaGuild());
  SavePicture("guild_chat_put_out");
  EXPECT_FALSE(Shows("ChatChannelBox_IM", "公会标签"));
  EXPECT_TRUE(Shows("ChatChannelBox_IM", "世界频道列表")) << "what he says now is for everybody";
  Press("ChatChannelBox_IM", "关");

  JoinGuild(gId);
  HearNews();
  EXPECT_TRUE(WaitForAnswer([&] { return isIn(channel); })) << "taken in again";
  Let(leader, New<UL_villagecp_guild_dismiss>());
  // The old guild ends and a new one takes the player in before the client hears any news. It sees
  // one guild turn into another, and must change channels and drop the old members instead of
  // mixing them with the new.
  WithPlayer([](server::Call& call) { server::Welcome(call.me, server::GuildBy(call.world, 2)); });
  HearNews();
  EXPECT_TRUE(WaitForAnswer([&] { return !isIn(channel); }));
  EXPECT_EQ(Me().myGuild->gId, 2);
  EXPECT_TRUE(isIn(IM::GuildChannel()));
  EXPECT_FALSE(Me().myGuild->mems.Has(leader)) << "of the old guild";
}

TEST_F(GuildTest, AnotherPlayersApplicationIsAMessage) {
  FoundGuild();
  auto& messages = *Me().MessageManager()->systemMessageManager;
  OpenPanel<Message>("Message");
  // Opening and closing the panel fetches the message from the founding, so that deleting it
  // leaves a list to which just the new applicant can add.
  Press("Message", "关");
  messages.Delete();
  int applicant = NewAccount(20), gId = Me().myGuild->gId;
  // The same account applies twice and must still show up as one message.
  for (int times = 0; times < 2; ++times) Let(applicant, New<UL_villagecp_guild_join>(gId));
  OpenPanel<Message>("Message");
  Tap("标签_系统消息列表");
  Wait(0.4f);
  ASSERT_EQ(messages.items.Count(), 1);
  EXPECT_EQ(messages.items[0]->text, "阿远想加入你的公会。");
  Press("系统消息列表", "同意");
  WaitForServer();
  EXPECT_TRUE(Me().myGuild->mems.Has(applicant));
}

TEST_F(GuildTest, TodaysContributionFollowsTheCounters) {
  SignIn();
  int now = MainData::ServerTimeInt();
  const struct {
    int time, left, shown;
  } kCases[] = {{now - 2 * 86400, -2, 0}, {now, -2, 6}, {now, 1, 30}};
  for (const auto& each : kCases) {
    TD_GuildMem member;
    member.exp = 30;
    member.expDataline = each.time;
    member.leftExpTimes = each.left;
    EXPECT_EQ(GuildMemListItemUI::ContributionToday(member), each.shown);
  }
}

TEST_F(GuildTest, TheHallTellsWhatEachMemberGaveToday) {
  constexpr int kDay = 86400, kEarlier = 9;
  ChangePlayer([](BonDocument player) {
    player.Set("money", 100000);
    player.Set("FBMoney", 100);
  });
  Reload();
  FoundGuild();
  // Contribution from before the clock is moved on by a day. It must not show up in today's
  // figure: after the first build that is 3 and not 12.
  ChangeGuild([&](BonDocument guild) { server::MemberOf(guild, Me().uId).Set("exp", kEarlier); });
  server::TurnClock tomorrow(kDay);
  Reload();
  auto given = [](const Ref<TD_GuildMem>& member) { return GuildMemListItemUI::ContributionToday(*member); };
  for (int times = 1; times <= 4; ++times) {
    bool done = false;
    // The fourth build differs from the first three in its flag and must add 3 like them, for 3,
    // 6, 9 and 12 in turn.
    Ask(New<UL_villagecp_guild_build>(times > 3, "main"), [&] { done = true; });
    WaitForAnswer([&] { return done; });
    EXPECT_EQ(given(Me().myGuild->mems.Get(Me().uId)), 3 * times);
  }
  for (auto [uId, member] : Me().myGuild->mems) {
    if (uId == Me().uId) continue;
    EXPECT_EQ(given(member), member->exp) << uId << " had given nothing before";
  }
}

TEST_F(GuildTest, MembersTalkAmongThemselves) {
  FoundGuild();
  OpenPanel<ChatChannelBox>("ChatChannelBox");
  Press("ChatChannelBox", "公会标签");
  TypeInto("ChatChannelBox/content/输入区/输入", "大家好");
  Press("ChatChannelBox", "发送");
  WaitForServer();
  SavePicture("guild_chat");
  // Reads the channel afresh at each call, so the wait below sees lines that arrive later.
  auto lines = [&] { return Texts("ChatChannelBox/content/公会频道列表"); };
  ASSERT_EQ(lines().size(), 1u);
  EXPECT_NE(lines()[0].find("大家好"), std::string::npos);
  // With the clock ten seconds on, a second line has to turn up without the player saying anything
  // more.
  server::TurnClock later(10);
  WaitForAnswer([&] { return lines().size() == 2; });
}

}  // namespace
}  // namespace game
