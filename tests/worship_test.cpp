// The beast god's statue.
#include "social/worship/worship.h"
#include "data/player/activity.h"
#include "data/player/guild.h"
#include "kit/calls.h"
#include "kit/social.h"
#include "social/worship/look_up.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;
using Data = DataManager_Worship;

class WorshipTest : public kit::SocialTest {
 protected:
  // The guild goes straight into the client's data, with no request to join. Names, avatars and
  // levels are copied once from the server's world, so later changes there do not reach the
  // members.
  void JoinGuild(std::initializer_list<int> members) {
    Me().myGuild = New<TD_Guild>();
    Me().myGuild->gId = 7;
    for (int uId : members) {
      auto member = New<TD_GuildMem>();
      server.WithWorld([&](server::World& world) {
        BonDocument player = world.Player(uId);
        member->uName = player.GetString("uName");
        member->uAvatar = player.GetString("uAvatar");
        member->uLv = player.GetInt("level");
        member->wLv = player.GetInt("wLv");
      });
      member->uId = uId, member->sId = 1;
      Me().myGuild->mems.Ensure().Set(uId, member);
    }
  }
};

TEST_F(WorshipTest, WhoseStatueMayBeLookedUp) {
  SignIn();
  JoinGuild({12, 13, 14});
  Me().myWorship = New<TD_Worship>();
  GD_Role other;
  other.uId = 12, other.wLv = 3;
  // A row holds the ids visited today, the owner, the level of the statue there and the expected
  // answer, where 0 allows the visit. The rows also fix which reason wins: "1,2,3,4,12" is full
  // and names 12 too, yet the limit is reported; 99 with level 0 is reported as no member, not as
  // lacking a statue.
  struct {
    const char* seen;
    int uId, wLv, check;
  } const cases[] = {{"", 12, 3, 0},
                     {"13", 12, 3, 0},
                     {"12", 12, 3, Data::今日已瞻仰},
                     {"1,2,3,4,12", 12, 3, Data::已达上限},
                     {"", 12, 0, Data::他没神像},
                     {"", 99, 3, Data::不是公会成员},
                     {"", 99, 0, Data::不是公会成员}};
  for (auto& each : cases) {
    Me().myWorship->vuId = each.seen;
    other.uId = each.uId, other.wLv = each.wLv;
    EXPECT_EQ(Data::instance()->is该好友家显示瞻仰(other), each.check) << each.seen << " " << each.uId;
  }
  // Own visits are counted without regard to the guild: 5 counts although it is no member.
  Me().myWorship->vuId = "5,12";
  EXPECT_EQ(Data::get已瞻仰次数(), 2);
  // Only 13 is a member. 112 ends in the digits of member 12 and must not match, so ids have to be
  // compared whole.
  Me().myWorship->vuIdFrom = "5,13,112";
  EXPECT_EQ(Data::instance()->vuIdFrom().Count(), 1) << "members alone";
}

TEST_F(WorshipTest, TheTempleBringsAStatueWhoseOfferingsGrowWithIt) {
  ChangePlayer([](BonDocument player) { player.Set("YueLi", 5000); });
  EnterWith({Building(1, 3001, "14,13"), Building(2, 3022, "18,14")});
  ASSERT_TRUE(Me().myWorship) << "its screen was never opened";
  // An offering of this kind adds 5 points, as the next test shows, so from 49 a single press
  // reaches level 2.
  server.WithWorld([&](server::World& world) {
    world.Player(Me().uId)["myWorship"].AsBonDocument().Set("wLevelExp", 49);  // of 50
  });
  Worship::ShowAsync();
  WaitForAnswer([&] { return Shows("Worship", "按钮名"); });
  Wait(1);
  auto price = [&] { return In("seedListView", "花费")->Get<Text>()->text; };
  EXPECT_EQ(price(), "50");
  Press("seedListView", "一");
  WaitForAnswer([&] { return Me().myWorship->wLevel == 2; });
  Wait(0.5f);
  EXPECT_EQ(price(), "100");
}

TEST_F(WorshipTest, OfferingsBringBlessings) {
  ChangePlayer([](BonDocument player) {
    player.Set("YueLi", 500);
    player.Set("vipLevel", 8);
  });
  Reload();
  JoinGuild({516, 520, 525});
  Worship::ShowAsync();
  WaitForAnswer([&] { return Shows("Worship", "按钮名"); });
  Wait(1);
  SavePicture("worship");
  Press("seedListView", "一");
  WaitForAnswer([&] { return Me().myWorship->dunExpTimes == 2; });
  EXPECT_EQ(Me().YueLi, 450);
  EXPECT_EQ(Me().myWorship->wLevelExp, 5);
  EXPECT_EQ(Reads("Worship"),
            "兽神木像|5/50|祝福： 副本经验+15%|祝福 2次|许愿|50|祝福 4次|祈祷|150|祝福 "
            "9次|膜拜|20|今日来访|今天还没有人来瞻仰|今日瞻仰 0/5|快速瞻仰|兽神殿");
  // 520 has already been visited in return, so that row shows no button; 516 still awaits its
  // visit. The fields are set by hand, hence the explicit refresh.
  Me().myWorship->vuId = "520", Me().myWorship->vuIdFrom = "516,520";
  Get<Worship>("Worship")->Refresh瞻仰();
  Frames(2);
  EXPECT_EQ(Reads("DonateLogListView"), "萤火|兽神铁像 神像经验+2|桂花酿|兽神铜像 神像经验+2|回拜")
      << "whose visit can be returned comes last";
  Me().myWorship->vuId = "";
  for (auto [times, isAsked] : {std::pair(3, false), {2, true}}) {  // of three a day
    Me().myWorship->wTimes = times;
    // An earlier offering has already raised this count, so only its growth tells whether the
    // press reached the server.
    int before = Asked("gs villagecp/worship2/worship");
    Press("seedListView", "一");
    WaitForServer();
    EXPECT_EQ(Asked("gs villagecp/worship2/worship") > before, isAsked) << times;
  }

  Press("Worship", "快");
  WaitForAnswer([&] { return Shows("WorshipFriends", "text_按钮文本"); });
  Wait(0.4f);
  SavePicture("worship_friends");
  // 525 has not called here and gets the plain button; 516 and 520 are in vuIdFrom, so theirs
  // offer a return visit. The first button is therefore 525's, and after the press that row is
  // gone and two remain.
  EXPECT_EQ(Reads("WorshipFriends"),
            "瞻仰神像|今日瞻仰 0/5|白露|兽神金像|瞻仰|萤火|兽神铁像|回拜|桂花酿|兽神铜像|回拜");
  Press("listview", "钮");
  WaitForAnswer([&] { return Data::get已瞻仰次数() == 1; });
  EXPECT_TRUE(Reads("WorshipFriends").starts_with("瞻仰神像|今日瞻仰 1/5|萤火"));
  EXPECT_EQ(Me().myWorship->wLevel, 1) << "the visited statue is another one";
  EXPECT_EQ(WorshipFriends::GetDataSource_公会成员().Count(), 2);
  kit::ExpectSameBooks(server);
}

// Another prayer lies below the question's buttons.
TEST_F(WorshipTest, WhoDeclinesTwicePraysForNothing) {
  ChangePlayer([](BonDocument player) {
    player.Set("YueLi", 500);
    player.Set("FBMoney", 500);
  });
  Reload();
  Worship::ShowAsync();
  WaitForAnswer([&] { return Shows("Worship", "按钮名"); });
  Wait(1);
  Node* rows = In("seedListView", "content");
  Tap(rows->Child(2)->FindDeep("三"));
  Wait(0.5f);
  DoubleTap("MessageBox/window/b_n", 0.3f);
  WaitForServer();
  EXPECT_EQ(Asked("gs villagecp/worship2/worship"), 0);
  // This row costs 150: 500 - 150 = 350 shows that the screen still takes taps and that the
  // declined prayer cost no YueLi.
  Tap(rows->Child(1)->FindDeep("二"));
  WaitForServer();
  EXPECT_EQ(Me().YueLi, 350);
}

TEST_F(WorshipTest, AVisitorLooksUpTheStatue) {
  EnterIsland();
  Reload();
  // An owner outside the guild would be refused, as the first test shows.
  JoinGuild({kNeighbour});
  Me().myWorship = New<TD_Worship>();
  FarmWorldView::ShowOthersFarm(1, kNeighbour);
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == kNeighbour; });
  Wait(1.5f);
  WorshipInFriendsHomeForm::Show();
  Wait(0.4f);
  SavePicture("worship_visit");
  // Noted before the press, because the visit adds its 2 points to this same statue.
  int points = MainData::othersRole->myWorship->wLevelExp;
  Press("WorshipInFriendsHomeForm", "瞻");
  WaitForAnswer([&] { return Data::get已瞻仰次数() == 1; });
  EXPECT_EQ(MainData::othersRole->myWorship->wLevelExp, points + 2);
}

}  // namespace
}  // namespace game
