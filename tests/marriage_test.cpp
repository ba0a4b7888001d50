// Couples: from a proposal to the wedding, and what is told about them.
#include <deque>
#include <map>

#include "chat/messages/message_centre.h"
#include "core/lng.h"
#include "core/save/save_data.h"
#include "core/time_util.h"
#include "data/player/couple.h"
#include "data/player/enable.h"
#include "data/player/mission.h"
#include "data/player/name_card.h"
#include "kit/calls.h"
#include "kit/screens.h"
#include "kit/social.h"
#include "marriage/house/couple_house.h"
#include "marriage/marry_manager.h"
#include "marriage/proposals/propose.h"
#include "marriage/proposals/received.h"
#include "marriage/proposals/sent.h"
#include "marriage/wedding/countdown.h"
#include "marriage/wedding/hall_choice.h"
#include "marriage/wedding/marquee.h"
#include "marriage/wedding/reservation.h"
#include "marriage/wedding/wedding_list.h"
#include "marriage/wedding/wedding_ui.h"
#include "server/marriage/marriage.h"
#include "server/purchases/diamond_log.h"
#include "ui/screens.h"

namespace game {
namespace {

using server::BonDocument;

// Follows couples from the proposal over the engagement to the wedding, and the news that is told
// about them. ComeOfAge and Unite change the player on the server and reload; TurnClock moves the
// time on, and HearNews then fetches what has happened since. MarryManger sorts the incoming
// messages into notices for the player, lines for everybody and a list of weddings, which is also
// kept on the device. Since that save outlives a test, the fixture deletes it at the end. Most
// tests press the real buttons and then look at the client's data, the server's, or both.
constexpr int kHour = 3600;

class MarriageTest : public kit::SocialTest {
 protected:
  // What the device remembers outlives a test.
  ~MarriageTest() override {
    // A test that never signed in has no player to whom the saves could belong.
    if (!MainData::role) return;
    for (const char* save : {"weddings", "MarryManger"}) SaveData::DeleteObj(Me().uId, save);
    // The instance is shared by all tests of the program. Loading after the deletion empties its
    // memory as well.
    WeddingSave::Instance()->Load(Me().uId);
  }
  // A man of age, with some money.
  void ComeOfAge(int diamonds = 3000) {
    ChangePlayer([&](BonDocument player) {
      player.Set("level", 20);
      player.Set("sex", 2);
      player.Set("uName", "小石头");
      player.Set("FBMoney", diamonds);
      player.Set("money", 50000);
    });
    Reload();
    Me().Enable()->结婚()->SetEnabled(true);
  }
  // `change` sees the couple before the client does, so it can book a wedding or note the cId
  // before the reload.
  void Unite(int uId = kNeighbour, const std::function<void(BonDocument couple)>& change = {}) {
    server.WithWorld([&](server::World& world) {
      BonDocument couple = server::Unite(world, Me().uId, uId, 2);
      if (change) change(couple);
    });
    Reload();
  }
  // Some time later the player hears what is new; and then what that means for the player.
  void HearNews() {
    for (int times = 0; times < 2; ++times) SocialTest::HearNews();
  }
  // A missing node reads as an empty text, so the comparison fails and the test run goes on.
  static std::string TextIn(Node* node) { return node ? node->Get<Text>()->GetText().str() : ""; }
  MarryManger& News() { return *Me().marryManger(); }
  // `more` is added behind the two names and ids. The cTime is the same for all, so no order can
  // come from it.
  static BonDocument Message(const char* type, int uId1, int uId2, const BonDocument& more = BonDocument()) {
    BonDocument args{{"uId1", uId1}, {"uName1", "甲"}, {"uId2", uId2}, {"uName2", "乙"}};
    for (const auto& element : more) args.Add(element);
    return {{"type", type}, {"cTime", 100}, {"args", args}};
  }
  // Between 7 and 8, so it is not the player's own, and one hour long.
  BonDocument Wedding(int cId, int start, int size = 1) {
    return Message("Wedding", 7, 8,
                   {{"cId", cId}, {"wsTime", start}, {"weTime", start + kHour}, {"wSize", size}});
  }
};

// --- news ---

TEST_F(MarriageTest, NewsAboutThePlayerWaitsForANotice) {
  SignIn();
  int me = Me().uId;
  // The second uId is the one addressed, and that side alone gets a notice; -1 stands for none. A
  // broken engagement or a divorce declared by the other one also takes the partner away, while a
  // divorce the player declared himself leaves myCouple alone at this point.
  struct {
    const char* type;
    int from, to;
    bool aboutMe;
    int notice;
    bool keepsPartner;
  } const cases[] = {{"Propose", 7, me, true, 0, true},           {"Propose", me, 7, true, -1, true},
                     {"AgreePropose", 7, me, true, 1, true},      {"RefusePropose", 7, me, true, 2, true},
                     {"RemoveEngagement", 7, me, true, 3, false}, {"Divorce", 7, me, true, 4, false},
                     {"Divorce", me, 7, true, -1, true},          {"Divorce", 7, 8, false, -1, true}};
  for (auto& each : cases) {
    SCOPED_TRACE(Concat(each.type, " ", each.from, " ", each.to));
    // A new manager and a new partner for each case, or the notice and the loss of one would show
    // in the next.
    auto manager = New<MarryManger>();
    Me().myCouple = New<TD_Couple>();
    bool aboutMe = false, listChanged = false, weddingChanged = false;
    manager->AddMsg(Message(each.type, each.from, each.to), aboutMe, listChanged, weddingChanged);
    EXPECT_EQ(aboutMe, each.aboutMe);
    EXPECT_TRUE(listChanged);
    EXPECT_EQ(manager->Need显示信息(), each.notice);
    EXPECT_EQ(bool(Me().myCouple), each.keepsPartner);
  }
  Me().myCouple = nullptr;
}

TEST_F(MarriageTest, WeddingsAreAnnouncedOnceAndForgottenAfterwards) {
  SignIn();
  int now = MainData::ServerTimeInt();
  MarryManger& manager = News();
  manager.msgShowList.Clear();
  manager.weddingDic.Clear();
  // Of seven messages four remain: one has an unknown type, one is empty, and wedding 31 comes
  // twice. The weddings are handed out before the proposal, although that came first.
  manager.LoadData({Message("Propose", 7, 8), BonDocument{{"type", "Storm"}}, BonDocument(), Wedding(31, now),
                    Wedding(32, now - 60), Wedding(31, now), Wedding(33, now - 30, 2)});
  std::vector<String> shown;
  while (Ref<TD_CsMsg> message = manager.GetMsg()) shown.push_back(message->type);
  EXPECT_EQ(shown, (std::vector<String>{"Wedding", "Wedding", "Wedding", "Propose"}));
  auto weddings = manager.GetWeddingList();
  ASSERT_EQ(weddings.Count(), 3);
  // Wedding 33 has size 2 and the others size 1. Between those, 31 starts now and 32 started a
  // minute ago.
  EXPECT_EQ(weddings[0]->args->cId, 33) << "the largest one first";
  EXPECT_EQ(weddings[1]->args->cId, 31) << "then the latest";
  EXPECT_EQ(New<MarryManger>()->weddingDic.Count(), 3) << "kept on the device";
  // Asking for the list also clears what has ended from the save, which is why a new manager finds
  // two.
  weddings[0]->args->weTime = now - 1;
  EXPECT_EQ(manager.GetWeddingList().Count(), 2);
  EXPECT_EQ(New<MarryManger>()->weddingDic.Count(), 2);
}

TEST_F(MarriageTest, GiftsAreRemembered) {
  SignIn();
  int now = MainData::ServerTimeInt(), uId = Me().uId;
  auto save = New<WeddingSave>();
  save->uId = uId;
  auto add = [&](int cId, int size, int start, bool gifted) {
    auto entry = New<WeddingListItemData>();
    entry->cId = cId, entry->wSize = size, entry->wsTime = start, entry->weTime = start + kHour;
    entry->gifted = gifted;
    save->Add(entry);
  };
  add(1, 0, now, true);
  add(2, 2, now, false);
  add(3, 2, now - 100, false);
  // It began an hour and five seconds ago and lasts an hour, so it has been over for five seconds.
  add(4, 1, now - kHour - 5, false);
  // The same cId again, this time without a present. It must neither make a second entry nor
  // forget the first present.
  add(1, 0, now + 9, false);
  EXPECT_TRUE(save->Find(1)->gifted) << "of the older entry";
  save->Save();
  auto again = New<WeddingSave>();
  again->Load(uId);
  std::vector<int> order;
  for (const auto& entry : again->infos) order.push_back(entry->cId);
  // Larger weddings come first, and among equals the earlier start: 3 began 100 seconds before 2.
  // The manager's list puts the later one first.
  EXPECT_EQ(order, (std::vector<int>{3, 2, 1})) << "without the one that is over";
  // The save is kept under the uId, so the next player must find nothing in it.
  again->Load(uId + 1);
  EXPECT_EQ(again->infos.Count(), 0) << "another player's";
}

// --- proposals ---

TEST_F(MarriageTest, AGoldRingWinsAStranger) {
  ComeOfAge();
  OpenCard(kNeighbour);
  SavePicture("card_propose");
  Press("SubScreen_UserCardNew", "求婚");
  ASSERT_TRUE(Shows("ProposeUI", "msg"));
  SavePicture("propose");
  TypeInto("msg", "嫁给我吧");
  Press("ProposeUI", "金");
  Confirm();
  Confirm("b_ok");  // it is on its way
  EXPECT_FALSE(TryFind("ProposeUI"));
  EXPECT_EQ(Me().FBMoney, 3000 - 299);
  // Paying sends the proposal and no more; the answer comes later by the server's clock, 20
  // seconds on.
  EXPECT_FALSE(Me().HasCouple());
  server::TurnClock later(20);
  HearNews();
  ASSERT_TRUE(Me().HasCouple());
  EXPECT_EQ(Me().myCouple->uId, kNeighbour);
  EXPECT_EQ(Me().myCouple->state, TD_CoupleStateEnum::订婚);
  EXPECT_TRUE(Me().IsFriend(kNeighbour)) << "partners are friends";
  EXPECT_EQ(News().Need显示信息(), 1);
  // The same answer also lies on the server as a letter. The notice on the screen is gone once the
  // game ends.
  ChangePlayer([](BonDocument me) {
    auto letters = server::Social(me)["letters"].AsBonArray();
    ASSERT_EQ(letters.Count(), 1) << "for who ends the game before he has looked";
    EXPECT_EQ(letters[0]["message"].AsString(), "萤火答应了你的求婚。");
  });
  // Opening the news uses the notice up, so afterwards it reads -1.
  OpenScreen("MarryNews");
  Wait(0.4f);
  SavePicture("propose_agreed");
  EXPECT_EQ(TextOf("MessageBox/window/msg"), "萤火答应了你的求婚");
  EXPECT_EQ(News().Need显示信息(), -1);
  Press("MessageBox", "b_ok");
  ProposeAllHistoryUI::Show();
  WaitForServer();
  SavePicture("propose_history");
  EXPECT_EQ(TextOf("info"), "你邀请了 萤火");
  EXPECT_EQ(TextOf("state"), "已有伙伴");
  Press("ProposeAllHistoryUI", "关");
  OpenCard(kNeighbour);
  WaitForServer();
  SavePicture("card_couple");
  EXPECT_FALSE(Shows("SubScreen_UserCardNew", "求婚")) << "the two belong together";
}

TEST_F(MarriageTest, ARefusedRingIsPaidBack) {
  // Enough for the silver ring at 99 and too little for the diamond one. The dearer ring must lead
  // to the shop and leave the purse untouched.
  ComeOfAge(100);
  OpenCard(kNeighbour);
  Press("SubScreen_UserCardNew", "求婚");
  Press("ProposeUI", "钻");
  EXPECT_TRUE(Shows("MessageBox", "b_y")) << "the way to the shop";
  Press("MessageBox", "b_n");
  Press("ProposeUI", "银");
  Confirm();
  Confirm("b_ok");  // it is on its way
  EXPECT_FALSE(TryFind("ProposeUI"));
  EXPECT_EQ(Me().FBMoney, 1);
  server::TurnClock later(20);
  HearNews();
  EXPECT_EQ(News().Need显示信息(), 2);
  // The refund happens on the server, so the client sees it after a reload: 1 + 99 = 100.
  Reload();
  EXPECT_EQ(Me().FBMoney, 100);
  EXPECT_FALSE(Me().HasCouple());
  kit::ExpectSameBooks(server);
  ChangePlayer([](BonDocument player) {
    // The log keeps the payment and the refund as two entries. Together they must come to 0, or a
    // refused ring would count as money spent.
    EXPECT_EQ(server::DiamondsSpent(player, 0, server::Now() + 1), 0) << "nothing for the red packets";
    BonValue log = server::Private(player)["diamondLog"];
    ASSERT_EQ(log.AsBonArray().Count(), 2);
    for (int i : {0, 1}) EXPECT_EQ(log[i]["shopDesc"].AsString(), "结婚");
  });
}

TEST_F(MarriageTest, WhoMayBeAsked) {
  ComeOfAge();
  // The card's owner is checked before the player: with both undecided, the first case names the
  // owner. Level 15 is one short and 16 is enough. The case that succeeds stands last, because its
  // window stays open.
  struct {
    int sex, level, ownSex;
    const char* answer;
  } const cases[] = {{0, 30, 0, "UserCard.空主未定性"},
                     {1, 30, 0, "UserCard.玩家未定性"},
                     {1, 15, 2, "UserCard.对方不到婚年龄"},
                     {1, 16, 2, nullptr}};
  OpenCard(kNeighbour);
  for (auto& each : cases) {
    // Written into the open card and the client's own data, so one card serves for all cases.
    Card().nameCard->sex = each.sex;
    Card().nameCard->uLv = Card().nameCard->level = each.level;
    Me().sex = SD_SexEnum(each.ownSex);
    Press("SubScreen_UserCardNew", "求婚");
    EXPECT_EQ(TryFind("ProposeUI") != nullptr, each.answer == nullptr) << each.level;
    if (each.answer) {
      EXPECT_EQ(TextOf("InfoBox"), Lng::GetText(each.answer).str());
    }
    // Lets the notice go before the next case reads its own.
    Wait(1.5f);
  }
}

TEST_F(MarriageTest, AnAnsweredProposalLeavesNoMessage) {
  ComeOfAge();
  auto propose = [&] {
    server.WithWorld([&](server::World& world) {
      // The call is made in the neighbour's name, so the proposal comes from him and is meant for
      // the player.
      server::Call call{world, BonDocument(), world.Player(kNeighbour), ""};
      server::Propose(call, call.me, world.Player(Me().uId), "你好", 1);
    });
  };
  SystemMessageManager& messages = *Me().MessageManager()->systemMessageManager;
  messages.Delete();
  // Fetches the system messages and returns how many there are. It has to wait for the answer,
  // since the callback writes to `done`, which lives no longer than this call.
  auto fetch = [&] {
    bool done = false;
    InstructionManager_Message::获取系统消息([&] { done = true; });
    WaitForAnswer([&] { return done; });
    return messages.items.Count();
  };
  auto refuse = [&] {
    BeProposeHistoryUI::Show();
    WaitForServer();
    Press("BeProposeHistoryUI", "btn查看");
    Press("BeProposeInfoUI", "拒");
    WaitForServer();
    Press("BeProposeHistoryUI", "关");
  };
  propose();
  ASSERT_EQ(fetch(), 1);
  // Here the message is already on the device, so the refusal has to remove it there. The second
  // time nothing was fetched before the refusal, and the server must no longer send it.
  refuse();
  EXPECT_EQ(messages.items.Count(), 0);
  propose();
  refuse();
  EXPECT_EQ(fetch(), 0) << "answered before it was read";
  // What has an answer can be put away.
  propose();
  ASSERT_EQ(fetch(), 1);
  // The proposals are settled behind the client's back, while the message in hand still offers its
  // buttons. Pressing one must put it away all the same.
  server.WithWorld([&](server::World& world) {
    for (const auto& each : server::Proposals(world))
      each.value.AsBonDocument().Set("state", int(server::kTaken));
  });
  OpenPanel<game::Message>("Message");
  Tap("标签_系统消息列表");
  Press("系统消息列表", "拒绝");
  WaitForServer();
  EXPECT_EQ(messages.items.Count(), 0);
}

// However the two came together, and even if other proposals were there before.
TEST_F(MarriageTest, WhoHasAPartnerIsAskedNoMore) {
  enum Way { kByLetter, kByOwnProposal, kLongAgo };
  constexpr int kHouse = 3024, kSilver = 1, kSuitors[] = {516, 518, 522};
  ComeOfAge();
  Build(kHouse);
  Reload();
  SystemMessageManager& messages = *Me().MessageManager()->systemMessageManager;
  auto questions = [&] {
    return std::ranges::count_if(messages.items.Data(), [](const Ref<SystemMessage>& message) {
      return message->type == SystemMessageType::爱心伙伴邀请通知;
    });
  };
  // Each way begins with the same three open proposals and has to end with none of them asking any
  // more.
  for (Way way : {kByLetter, kByOwnProposal, kLongAgo}) {
    SCOPED_TRACE(int(way));
    messages.Delete();
    for (int suitor : kSuitors) {
      server.WithWorld([&](server::World& world) {
        server::Call call{world, BonDocument(), world.Player(suitor), ""};
        server::Propose(call, call.me, world.Player(Me().uId), "你好", 1);
      });
    }
    SocialTest::HearNews();
    EXPECT_EQ(News().Need显示信息(), 0);
    OpenPanel<game::Message>("Message");
    Tap("标签_系统消息列表");
    EXPECT_EQ(questions(), 3);
    // One of three is accepted, and the other two must vanish along with it.
    if (way == kByLetter) {
      Press("系统消息列表", "同意");
      WaitForServer();
    } else if (way == kByOwnProposal) {
      BeProposeHistoryUI::Show();
      WaitForServer();
      EXPECT_TRUE(Shows("BeProposeHistoryUI", "btn查看"));
      // The list of proposals is open while the player's own one is answered, so it has to drop
      // its buttons without being opened again.
      WithPlayer([&](server::Call& call) {  // to one who has asked him, too
        server::Propose(call, call.me, call.world.Player(kSuitors[1]), "你好", kSilver);
      });
      server::TurnClock later(20);
      SocialTest::HearNews();
      WaitForAnswer([&] { return Me().HasCouple(); });
      Frames(2);
      EXPECT_FALSE(Shows("BeProposeHistoryUI", "btn查看"));
      Press("BeProposeHistoryUI", "关");
    } else {
      // The couple exists on the server with no answer given to any of the three, so the client
      // has to clear them by itself.
      Unite();
      SocialTest::HearNews();
    }
    EXPECT_TRUE(Me().HasCouple());
    WaitForAnswer([&] { return questions() == 0; });
    EXPECT_NE(News().Need显示信息(), 0) << "no sign calls";
    SavePicture(Concat("partner_asked_no_more_", int(way)));
    Press("Message", "关");
    News().myPOPMsgList.Clear();
    // Undone on the server and then in the client, because the next way must begin without a
    // partner and without old proposals.
    server.WithWorld([&](server::World& world) {
      server::Separate(world, server::CoupleOf(world, Me().uId));
      world.Marriages().Remove("proposals");
    });
    Reload();
    MarryManger::KillCouple();
  }
}

TEST_F(MarriageTest, SomebodyProposesToThePlayer) {
  ComeOfAge();
  // The first visit brings no proposal yet; 400 seconds later one has come.
  HearNews();
  server::TurnClock later(400);
  HearNews();
  EXPECT_EQ(News().Need显示信息(), 0);
  MainData::Clear();  // a new start knows nothing of it
  SignIn();
  EXPECT_EQ(News().Need显示信息(), -1);
  // The server still holds the unanswered proposal, so it is told again. Once the list has been
  // opened, the same news raises no further notice.
  HearNews();
  EXPECT_EQ(News().Need显示信息(), 0);
  OpenScreen("MarryNews");
  WaitForServer();
  SavePicture("proposals_received");
  ASSERT_EQ(Get<ListView>("BeProposeHistoryUI")->dataSource.Count(), 1);
  HearNews();
  EXPECT_EQ(News().Need显示信息(), -1) << "once";
  Press("BeProposeHistoryUI", "btn查看");
  SavePicture("proposal");
  // Closing the letter is not an answer, so the button for it stays.
  Press("BeProposeInfoUI", "关");
  EXPECT_TRUE(Shows("BeProposeHistoryUI", "btn查看"));
  Press("BeProposeHistoryUI", "btn查看");
  Press("BeProposeInfoUI", "拒");
  WaitForAnswer([&] { return !Shows("BeProposeHistoryUI", "btn查看"); });
  EXPECT_EQ(TextIn(In("BeProposeHistoryUI", "state")), "已拒绝");
  server::TurnClock tomorrow(86400);
  HearNews();
  Press("BeProposeHistoryUI", "关");
  BeProposeHistoryUI::Show();
  WaitForServer();
  // The refused proposal shows its state in place of a button, so this press can only reach the
  // new one.
  Press("BeProposeHistoryUI", "btn查看");
  Press("BeProposeInfoUI", "同");
  WaitForServer();
  EXPECT_TRUE(Shows("MessageBox", "b_ok"));
  EXPECT_FALSE(TryFind("BeProposeHistoryUI"));
  EXPECT_TRUE(Me().HasCouple());
  HearNews();
}

TEST_F(MarriageTest, WhoWaitsForAnAnswerAsksNobodyAgain) {
  ComeOfAge();
  std::map<int, int> letters;
  // A deque builds each clock in place and does not move the earlier ones, and it keeps them alive
  // until the test ends.
  std::deque<server::TurnClock> days;
  while (days.size() < 40) {
    days.emplace_back(86400);
    // Lets the others act on each of the 40 days while the player answers nobody.
    WithPlayer([](server::Call& call) { server::LetCouplesLive(call); });
  }
  server.WithWorld([&](server::World& world) {
    for (const auto& each : server::Proposals(world))
      if (each.value["uId2"].AsInt() == Me().uId) ++letters[each.value["uId1"].AsInt()];
  });
  // Several must have asked, or the check below would say little. Nobody may have asked twice, as
  // each still waits for an answer.
  EXPECT_GT(letters.size(), 1u);
  for (auto [uId, count] : letters) EXPECT_EQ(count, 1) << uId;
}

// --- the wedding ---

TEST_F(MarriageTest, TheHallIsBookedByDayAndHour) {
  kit::LiveInTheWest();
  // Exactly the price of a small wedding: the middle size is refused, and the small one leaves 0.
  ComeOfAge(199);
  Unite();
  ReservationUI::Show();
  Wait(0.4f);
  auto* screen = Get<ReservationUI>("ReservationUI");
  Press("ReservationUI", "定");
  EXPECT_EQ(TextOf("MessageBox/window/msg"), "请先选好婚礼的日期和时间");
  Press("MessageBox", "b_ok");
  // Without a day there are no hours to choose from, so this button opens the days first.
  Press("ReservationUI", "时");
  WaitForServer();
  auto* days = Get<ReservationDateUI>("ReservationDateUI");
  ASSERT_TRUE(days) << "the day comes first";
  SavePicture("wedding_day");
  Tap(&days->grid->GetItem(3)->Owner());
  Wait(0.4f);
  // A day alone stands for nine o'clock. The twelve hours of the list count from there, so item i
  // is 9 + i, up to 20.
  EXPECT_EQ(TimeUtil::ToLocal(screen->selectedTime).hour, 9);
  Press("ReservationUI", "时");
  WaitForServer();
  auto* hours = Get<ReservationTimeUI>("ReservationTimeUI");
  SavePicture("wedding_hour");
  int full = -1, free = -1;
  // Remembers the last full hour and the last free one; their numbers are also their places in the
  // grid.
  for (int i = 0; i < 12; ++i) (hours->wts->IsBusy(screen->selectedTime + i * kHour) ? full : free) = i;
  ASSERT_GE(full, 0) << "some hour is always full";
  // A full hour can be chosen and is marked as such. The booking itself is what refuses it.
  Tap(&hours->grid->GetItem(full)->Owner());
  Wait(0.4f);
  EXPECT_NE(screen->time->GetText().view().find("已满"), std::string_view::npos);
  Press("ReservationUI", "定");
  EXPECT_EQ(TextOf("MessageBox/window/msg"), "这个时间已经订满了，换一个吧");
  Press("MessageBox", "b_ok");
  Press("ReservationUI", "时");
  WaitForServer();
  Tap(&Get<ReservationTimeUI>("ReservationTimeUI")->grid->GetItem(free)->Owner());
  Wait(0.4f);
  Press("ReservationUI", "大");
  EXPECT_EQ(screen->wSize, 2);
  Press("ReservationUI", "中");
  EXPECT_EQ(screen->wSize, 1);
  Press("ReservationUI", "定");
  EXPECT_EQ(TextOf("MessageBox/window/msg"), "钻石不够");
  Press("MessageBox", "b_ok");
  Press("ReservationUI", "小");
  SavePicture("wedding_booking");
  // Both are noted before the booking, which closes the screen, and compared with the server's
  // couple and the countdown.
  int start = screen->selectedTime;
  String chosen = Concat(screen->date->GetText(), screen->time->GetText());
  Press("ReservationUI", "定");
  Confirm();
  EXPECT_FALSE(TryFind("ReservationUI"));
  Reload();
  EXPECT_EQ(Me().FBMoney, 0);
  EXPECT_EQ(Me().myCouple->wsTime, start);
  EXPECT_EQ(Me().myCouple->wState, TD_WeddingStateEnum::已预订);
  Press("MessageBox", "b_ok");

  WeddingCountdownUI* countdown = WeddingCountdownUI::Show();
  WaitForServer();
  EXPECT_EQ(countdown->time->GetText(), chosen);
  // The first press opens the vow for editing and the second sends it off.
  Press("WeddingCountdownUI", "改");
  TypeInto("editText1", "！");
  Press("WeddingCountdownUI", "改");
  WaitForRoute("gs user/couple/updateWedding");
  EXPECT_FALSE(Sees("editText1")) << "the same button ends the editing";
  SavePicture("wedding_countdown");
  // After the reload the text comes from the server, so this shows that the change was stored and
  // not just displayed.
  Reload();
  EXPECT_EQ(Me().myCouple->wDesc1.str(), TextOf("text1"));
  EXPECT_NE(Me().myCouple->wDesc1.view().find("！"), std::string_view::npos);
  kit::ExpectSameBooks(server);
}

TEST_F(MarriageTest, AnEngagementCanBeBrokenOff) {
  ComeOfAge();
  Unite();
  // This pet exists in the client alone. It is there to be seen vanishing when the two part,
  // before anything is loaded again.
  Me().myCouplePets.Ensure().Set(1, New<TD_CouplePet>());
  ReservationUI::Show();
  Press("ReservationUI", "分");
  Confirm();
  WaitForAnswer([&] { return !TryFind("ReservationUI"); });
  EXPECT_EQ(Me().myCouplePets.Count(), 0) << "they belonged to both";
  HearNews();
  EXPECT_FALSE(Me().HasCouple());
  EXPECT_TRUE(Me().IsFriend(kNeighbour)) << "they stay friends";
  // An hour after the parting nobody has proposed yet; by a day later somebody has.
  for (bool isNextDay : {false, true}) {
    server::TurnClock later(isNextDay ? kDay : kHour);
    HearNews();
    EXPECT_EQ(News().Need显示信息(), isNextDay ? 0 : -1) << "somebody proposes";
  }
  kit::ExpectSameBooks(server);
}

TEST_F(MarriageTest, TheCoupleMarriesAndIsRewarded) {
  ComeOfAge();
  // Booked and already running for a minute, so the next news turns the engagement into a
  // marriage.
  int start = server::Now() - 60;
  Unite(kNeighbour, [&](BonDocument couple) {
    couple.Set("wState", int(server::kBooked));
    couple.Set("wsTime", start);
  });
  HearNews();
  EXPECT_EQ(Me().myCouple->state, TD_CoupleStateEnum::结婚);
  WeddingUI::Show(Me().myCouple->cId);
  Wait(1);
  WaitForServer();
  SavePicture("wedding_own");
  EXPECT_EQ(TextOf("WeddingUI/标题栏/标题"), "小石头 与 萤火 的温馨婚礼");
  EXPECT_NE(Me().myCouple->wDesc1, Me().myCouple->wDesc2) << "the neighbour has a vow of his own";
  EXPECT_FALSE(Shows("WeddingUI", "btn随礼"));
  // Long after the hour of the wedding. The reward must carry the time at which it ended and not
  // the time at which the player heard of it.
  server::TurnClock later(5 * kHour);
  HearNews();
  Reload();
  EXPECT_EQ(Me().myCouple->wState, TD_WeddingStateEnum::已发奖);
  ASSERT_EQ(Me().myReward.Count(), 2) << "the guests' presents wait among the rewards";
  EXPECT_EQ(Me().myReward[1]->dateline, start + kHour) << "when the wedding ended";
}

TEST_F(MarriageTest, GuestsBringPresentsToTheNeighboursWeddings) {
  ComeOfAge();
  int couple = 1;
  server.WithWorld([&](server::World& world) {  // somebody else was there before
    BonDocument feast = server::CoupleBy(world, couple);
    feast.Set("wSize", 1);
    feast.Set("wsTime", server::Now());
    feast.Set("wState", int(server::kBooked));
  });
  HearNews();
  EXPECT_FALSE(HasNews("WeddingListUI")) << "there is enough to see on the first day";
  server::TurnClock tomorrow(kDay);
  Reload();
  HearNews();
  ASSERT_TRUE(HasNews("WeddingListUI"));
  auto* list = OpenPanel<WeddingListUI>("WeddingListUI");
  SavePicture("wedding_list");
  ASSERT_EQ(list->list->dataSource.Count(), 1);
  auto* cell = static_cast<WeddingListItemUI*>(list->list->GetItem(0));
  // From here on `couple` is the wedding that the list really shows.
  couple = cell->Wedding()->cId;
  int64_t gold = Me().money;
  int honour = Me().reputation;
  // Costs 10000 of the 50000 gold and brings reputation. The button then goes, here and in the
  // wedding itself.
  Press("WeddingListUI", "gift");
  WaitForServer();
  EXPECT_EQ(Me().money, gold - 10000);
  EXPECT_GT(Me().reputation, honour);
  EXPECT_FALSE(cell->gift->IsActiveSelf());
  // The server gives no answer in here. The wedding may open, but the heads have to wait until the
  // couple is known.
  WhileSilent([&] {
    Press("WeddingListUI", "参");
    Wait(1);
    SavePicture("wedding_silent");
    EXPECT_FALSE(Shows("WeddingUI", "head1")) << "nobody knows yet who marries";
  });
  WaitForServer();
  EXPECT_TRUE(Shows("WeddingUI", "head1"));
  SavePicture("wedding_guest");
  EXPECT_EQ(Get<WeddingUI>("WeddingUI")->cId, couple);
  EXPECT_FALSE(Shows("WeddingUI", "btn随礼")) << "one present is enough";
  // Each couple celebrates again after all others, once a week, and not before the player comes.
  int host = WeddingSave::Instance()->Find(couple)->uId1;
  std::deque<server::TurnClock> days;
  for (int turn = 1; turn <= 5; ++turn) {
    // After two days nothing is new. After seven the week is over, yet the last login is still the
    // old one; only when it is set to now does the next wedding appear.
    days.emplace_back(2 * kDay);
    Reload();
    HearNews();
    EXPECT_EQ(News().GetWeddingList().Count(), 0);
    days.emplace_back(5 * kDay);
    Reload();
    HearNews();
    EXPECT_EQ(News().GetWeddingList().Count(), 0) << "the game was left open";
    ChangePlayer([](BonDocument player) { player.Set("lastLogin", server::Now()); });
    HearNews();
    auto weddings = News().GetWeddingList();
    ASSERT_EQ(weddings.Count(), 1);
    auto next = WeddingSave::Instance()->Find(weddings[0]->args->cId);
    // The first couple must return on the fifth turn and no sooner, so five take turns. The new
    // wedding starts without a present, although the last one got one.
    EXPECT_EQ(next->uId1 == host, turn == 5);
    EXPECT_FALSE(next->gifted);
  }
  kit::ExpectSameBooks(server);
}

TEST_F(MarriageTest, TheMarqueeShowsOneLineAfterTheOther) {
  SignIn();
  int now = MainData::ServerTimeInt();
  News().LoadData({Message("Propose", 7, 8, {{"ring", 1}}), Message("Propose", 7, 8, {{"ring", 9}}),
                   Wedding(41, now - 2 * kHour), Wedding(42, now - 60), Message("Divorce", 7, 8)});
  auto* marquee = OpenText(R"(Line: MarryNoticeView size=600,40
  text_信息: Text anchor=fill
  imageGroupUI_ring: Image ImageGroupUI size=40,40 images=UI/Marry/ring_0.png|UI/Marry/ring_1.png
  obj_求婚_跑马灯按钮: size=60,60
)")
                      ->Get<MarryNoticeView>();
  // Each line with the number of frames it was up. Frames without text are not counted, and two
  // equal lines in a row would be taken for one.
  std::vector<std::pair<std::string, int>> lines;
  // The three lines need 152 + 62 + 62 = 276 frames, and the rest leaves room for the gaps between
  // them.
  for (int i = 0; i < 400; ++i) {
    Frames();
    if (marquee->showStr.IsEmpty()) continue;
    if (lines.empty() || lines.back().first != marquee->showStr.str())
      lines.emplace_back(marquee->showStr.str(), 0);
    ++lines.back().second;
  }
  ASSERT_EQ(lines.size(), 3u) << "what has ended or says nothing is passed over";
  // The wedding comes before the proposals, although it was loaded after them, and stays up
  // longer.
  EXPECT_EQ(lines[0], (std::pair<std::string, int>("甲 与 乙 的浪漫婚礼已经开始", 152)));
  EXPECT_EQ(lines[1], (std::pair<std::string, int>("甲 向 乙 献上了浪漫的求婚", 62)));
  EXPECT_EQ(lines[2].second, 62);
}

TEST_F(MarriageTest, TheMainScreenLeadsToWeddings) {
  ComeOfAge();
  EnterIsland();
  int couple = 0;
  // The lambda runs before Unite returns, so the cId is known when the wedding is announced below.
  Unite(kNeighbour, [&](BonDocument united) { couple = united.GetInt("cId"); });
  int now = MainData::ServerTimeInt();
  // Whatever came in with the island is dropped, so the first line can only be one of the messages
  // loaded next.
  News().msgShowList.Clear();
  News().LoadData({Message("Propose", 7, 8, {{"ring", 2}}), Message("AgreePropose", 7, Me().uId),
                   Wedding(couple, now - 60)});
  Wait(1);
  SavePicture("marriage_news");
  // The button acts on the line that is up, and the wedding is handed out before the proposal.
  Press("MenuView", "obj_求婚_跑马灯按钮");
  Wait(1);
  WaitForServer();
  EXPECT_TRUE(TryFind("WeddingUI"));
}

}  // namespace
}  // namespace game
