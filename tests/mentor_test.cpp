// Masters and disciples.
#include <deque>

#include "core/time_util.h"
#include "kit/social.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/social/mentors.h"
#include "social/mentors/former_relations.h"
#include "social/mentors/master_form.h"
#include "social/mentors/select_master.h"
#include "social/mentors/study_form.h"

namespace game {
namespace {

using server::BonDocument;
using Mentors = DataManager_Mentorship;

class MentorTest : public kit::SocialTest {
 protected:
  void SignInAt(int level) {
    ChangePlayer([&](BonDocument player) { player.Set("level", level); });
    Reload();
  }
  Ref<TD_MentorShip> Ship(int id, int master, int disciple, int status) {
    auto ship = New<TD_MentorShip>();
    ship->id = id, ship->uIdM = master, ship->uIdA = disciple, ship->status = status;
    Mentors::myMentorshipList().Set(id, ship);
    return ship;
  }
};

TEST_F(MentorTest, WhoIsAMaster) {
  SignInAt(10);
  int me = Me().uId;
  EXPECT_FALSE(Mentors::Is师傅());
  Me().level = 60;
  EXPECT_TRUE(Mentors::Is师傅()) << "by level, while there is no relation";
  Ship(9, 1, 2, 1);
  EXPECT_TRUE(Mentors::Is师傅()) << "relations of others do not count";
  auto own = Ship(1, 501, me, 1);
  EXPECT_FALSE(Mentors::Is师傅()) << "has a master";
  own->status = 2;
  EXPECT_TRUE(Mentors::Is师傅()) << "has graduated";
  EXPECT_EQ(Mentors::Get以前的师傅(), own);

  GD_Role young;
  young.uId = 2, young.level = 10;
  for (auto [level, mayLearn] : {std::pair(4, false), {5, true}, {21, false}, {20, true}}) {
    young.level = level;
    EXPECT_EQ(Mentors::Is可收其为徒(young), mayLearn) << level;
  }
  for (auto [mine, other, mayAsk] : {std::tuple(14, 15, true), {14, 14, false}, {15, 15, false}}) {
    Me().level = mine, young.level = other;
    EXPECT_EQ(Mentors::Is可拜其为师(young), mayAsk) << mine << " " << other;
  }
  Me().level = 60, young.level = 10;
  for (int id : {11, 12, 13}) Ship(id, me, id, 1);
  EXPECT_FALSE(Mentors::Is可收其为徒(young)) << "no place is free";
  Mentors::myMentorshipList()[13]->status = 2;
  EXPECT_TRUE(Mentors::Is可收其为徒(young)) << "a graduate takes no place";
  EXPECT_EQ(Mentors::GetDisciple(0).Count(), 3);
  EXPECT_EQ(Mentors::GetDisciple(3).Count(), 0);
}

TEST_F(MentorTest, EffortFillsEqualShares) {
  SignInAt(30);
  auto disciple = New<GD_Role>();
  disciple->uId = 2;
  Me().mentorUsers.Ensure().Set(2, disciple);
  auto ship = Ship(1, Me().uId, 2, 1);
  ship->levelStart = 10;
  auto steps = List<Ref<RewardM>>::NewEmpty();
  for (int effort : {50, 100, 200}) {
    steps.Add(New<RewardM>());
    steps[steps.Count() - 1]->needNulizhi = effort;
  }
  struct {
    int level;
    float width;
  } const cases[] = {{10, 10}, {12, 40}, {15, 100}, {25, 250}, {30, 300}, {60, 300}};
  for (auto& each : cases) {
    disciple->level = each.level;
    EXPECT_EQ(MasterForm::EffortWidth(*ship, steps, 300), each.width) << each.level;
  }
  ship->levelStart = 60;
  EXPECT_EQ(MasterForm::EffortWidth(*ship, steps, 300), 0) << "nothing left to strive for";
  EXPECT_EQ(Mentors::instance()->Get出师时师父的钻石奖励(399), 0);
  EXPECT_EQ(Mentors::instance()->Get出师时师父的钻石奖励(450), 20);
}

TEST_F(MentorTest, ADisciplesDays) {
  SignInAt(10);
  Mentors::Show师徒();
  WaitForAnswer([&] { return Shows("SelectMasterForm", "btn"); });
  Wait(0.4f);
  SavePicture("select_master");
  Press("SelectMasterForm", "btn");
  WaitForAnswer([&] { return Shows("StudyForm", "text受道描述"); });
  ASSERT_TRUE(Mentors::Get当前的师傅());
  WaitUntil([&] { return !TryFind("SelectMasterForm"); });
  Press("StudyForm", "关");
  Mentors::Show师徒();  // the master has taught meanwhile
  WaitForAnswer([&] { return Shows("StudyForm", "trsBtn接受传道"); });
  Wait(0.4f);
  SavePicture("study");
  int experience = Me().levelExp;
  Press("StudyForm", "trsBtn接受传道");
  WaitForAnswer([&] { return Me().levelExp > experience; });
  EXPECT_FALSE(Shows("StudyForm", "trsBtn接受传道"));
  EXPECT_EQ(Me().usedCGTimes, 1);
  Press("StudyForm", "断");
  Confirm();
  WaitForAnswer([&] { return !Mentors::Get当前的师傅(); });

  WithPlayer([](server::Call& call) { server::Bind(call, call.world.Player(kNeighbour), call.me); });
  SignInAt(60);
  int diamonds = Me().FBMoney;
  Mentors::Show师徒();
  WaitForAnswer([&] { return Shows("StudyForm", "trsBtn接受传道"); });
  Wait(0.4f);
  EXPECT_EQ(Reads("trsBtn接受传道"), "出师");
  Press("StudyForm", "trsBtn接受传道");
  WaitForAnswer([&] { return Me().FBMoney == diamonds + 50; });
  EXPECT_FALSE(Mentors::Get当前的师傅());
}

TEST_F(MentorTest, AMastersDays) {
  SignInAt(60);
  Mentors::Show师徒();
  WaitForAnswer([&] { return TryFind("MasterForm"); });
  Wait(0.5f);
  EXPECT_TRUE(Shows("MasterForm", "trsFrame收徒"));
  SavePicture("master_alone");
  auto* form = Get<MasterForm>("MasterForm");
  server.Misbehave("villagecp/mentor/zhaotuFast", server::LocalServer::Fault::Denied);
  Press("MasterForm", "button搜索");
  Mentors::instance()->time搜索徒弟结束时间 = MainData::ServerTimeInt();
  Frames(2);
  EXPECT_EQ(form->State(), MasterForm::正常) << "nobody came in time";
  Press("MessageBox", "b_ok");
  Press("MasterForm", "button搜索");
  EXPECT_TRUE(form->State() == MasterForm::搜索倒计时 || Mentors::Get当前徒弟个数() > 0);
  for (int i = 0; i < 200 && Mentors::Get当前徒弟个数() == 0; ++i) {  // luck decides
    if (form->State() == MasterForm::正常) form->Callback_Btn_搜索();
    Wait(2);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  WaitForAnswer([&] { return Shows("MasterForm", "trsFrame传道"); });
  Wait(2);
  SavePicture("master");
  EXPECT_FALSE(Shows("MasterForm", "师德提示"));
  server.WithWorld([](server::World& world) {
    BonDocument disciple = world.Player(Mentors::instance()->disciple->uIdA);
    disciple.Set("level", disciple.GetInt("level") + 2);
  });
  Me().usedCGTimes = 3;
  ExpectNotAsked([&] { Press("MasterForm", "button传道"); });  // three a day
  Me().usedCGTimes = 2;
  Press("MasterForm", "button传道");
  WaitForAnswer([&] { return Me().usedCGTimes == 3 && form->State() == MasterForm::正常; });
  EXPECT_FALSE(Get<Button>("button传道")->interactable);
  SavePicture("master_taught");
  EXPECT_TRUE(Shows("MasterForm", "师德提示")) << "why it can't be taken yet";
  server.Misbehave("villagecp/mentor/getMyMentorShip", server::LocalServer::Fault::Denied);
  Press("MasterForm", "断");
  Confirm();
  if (TryFind("MessageBox")) Press("MessageBox", "b_ok");
  EXPECT_TRUE(Shows("MasterForm", "trsFrame收徒")) << "also when the relations couldn't be fetched";
  Press("MasterForm", "关");
  EXPECT_FALSE(TryFind("MasterForm"));
}

TEST_F(MentorTest, WhoHasLeftKeepsNoPlace) {
  SignInAt(60);
  std::vector<int> disciples;
  for (int i = 0; i < 3; ++i) {
    disciples.push_back(NewAccount(10));
    WithPlayer([&](server::Call& call) { server::Bind(call, call.me, call.world.Player(disciples.back())); });
  }
  auto part = [&](int uId) {
    for (auto [id, ship] : Mentors::myMentorshipList().Copy())
      if (ship->uIdA == uId) Let(uId, New<UL_villagecp_mentor_disengage>(id));
  };
  OpenPanel<MasterForm>("MentorUI");
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 3);
  part(disciples[0]);
  Press("MasterForm", "断");  // the first one is chosen, who was faster
  Confirm();
  EXPECT_FALSE(TryFind("MessageBox"));
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 2);
  Press("MasterForm", "关");
  part(disciples[1]);
  OpenPanel<MasterForm>("MentorUI");
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 1);
}

// Devices forget a question after a week. Then it may come again, or nobody would ask any more one day. Who
// takes no disciples is asked less often.
TEST_F(MentorTest, WhoWaitsForAnAnswerAsksNobodyAgain) {
  constexpr int kDay = 86400;
  for (auto [level, pause] : {std::pair(10, 7 * kDay), {60, 30 * kDay}}) {  // as a disciple, and as a master
    SignInAt(level);
    ChangePlayer([](BonDocument player) { server::Social(player).Set("mentorsCame", 1); });
    std::deque<server::TurnClock> days;
    while (days.size() < 60) {
      days.emplace_back(kDay);
      WithPlayer([](server::Call& call) { server::CatchUp(call); });
    }
    std::map<int, int> asked;
    int last = 0;
    WithPlayer([&](server::Call& call) {
      for (const server::BonValue& letter : server::Social(call.me)["letters"].AsBonArray()) {
        int uId = letter["param"][level == 10 ? "uIdM" : "uIdA"].AsInt();
        if (uId == 0) continue;
        last = letter["dateline"].AsInt();
        EXPECT_GE(last - std::exchange(asked[uId], last), pause) << uId;
      }
    });
    EXPECT_GT(last, server::Now() - pause);
  }
  int other = NewAccount(10);
  EXPECT_EQ(Let(other, New<UL_villagecp_mentor_baishi>(Me().uId, 1)).GetInt("code"), 0);
  EXPECT_THROW(Let(other, New<UL_villagecp_mentor_baishi>(Me().uId, 1)), server::Refusal);
  server::TurnClock later(8 * kDay);
  EXPECT_NO_THROW(Let(other, New<UL_villagecp_mentor_baishi>(Me().uId, 1))) << "the device has forgotten it";
}

TEST_F(MentorTest, WhoBecomesADiscipleAsksNoMore) {
  SignInAt(60);
  constexpr int kYoung = 503;
  server.WithWorld([&](server::World& world) {
    for (int uId : world.Players())
      if (uId != Me().uId) world.Player(uId).Set("level", uId == kYoung ? 10 : 50);
    server::Social(world.Player(Me().uId)).Set("mentorsCame", 1);
  });
  auto& messages = *Me().MessageManager()->systemMessageManager;
  auto asks = [&] {
    return std::ranges::count_if(messages.items.Data(), [](const Ref<SystemMessage>& message) {
      return message->type == SystemMessageType::拜师申请 && message->uid == kYoung;
    });
  };
  auto fetch = [&] {
    bool done = false;
    InstructionManager_Message::获取系统消息([&] { done = true; });
    WaitForAnswer([&] { return done; });
  };
  for (bool hasRead : {true, false}) {
    LetTimePass();
    if (hasRead) {
      fetch();
      EXPECT_EQ(asks(), 1);
    }
    auto* form = OpenPanel<MasterForm>("MentorUI");
    for (int i = 0; i < 200 && Mentors::Get当前徒弟个数() == 0; ++i) {  // luck decides
      if (form->State() == MasterForm::正常) form->Callback_Btn_搜索();
      Wait(2);
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    fetch();
    EXPECT_EQ(asks(), 0) << hasRead;
    Press("MasterForm", "断");
    Confirm();
    Press("MasterForm", "关");
    server.WithWorld(
        [&](server::World& world) { server::Social(world.Player(Me().uId)).Set("mentorsCame", 1); });
  }
}

}  // namespace
}  // namespace game
