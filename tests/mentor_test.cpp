// Masters and disciples.
#include <deque>

#include "chat/messages/message_centre.h"
#include "core/lng.h"
#include "core/time_util.h"
#include "kit/social.h"
#include "net/ask.h"
#include "net/requests/manor.h"
#include "net/requests/village_g_to_m.h"
#include "server/day.h"
#include "server/social/mentors.h"
#include "social/mentors/former_relations.h"
#include "social/mentors/master_form.h"
#include "social/mentors/select_master.h"
#include "social/mentors/study_form.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;
using Mentors = DataManager_Mentorship;

// Fixture for the relations between masters and disciples. They exist twice: on the server, where
// WithPlayer, Let and server.WithWorld change them, and in the client's
// Mentors::myMentorshipList(). A change on one side is not seen on the other until the client asks
// again, and several tests use just that gap. A test that wants a fresh start therefore has to
// clear both.
class MentorTest : public kit::SocialTest {
 protected:
  static constexpr int kSchool = 3025;
  // The level is written on the server, and the reload brings it to the client.
  void SignInAt(int level) {
    ChangePlayer([&](BonDocument player) { player.Set("level", level); });
    Reload();
  }
  // Somebody looks for a master, or wants to be the player's.
  void LetNeighbourApply() {
    // Setting mentorsCame back to 1 makes the next visit due, and CatchUp then lets it happen at
    // once.
    ChangePlayer([](BonDocument player) { server::Social(player).Set("mentorsCame", 1); });
    WithPlayer([](server::Call& call) { server::CatchUp(call); });
  }
  SystemMessageManager& Messages() { return *Me().MessageManager()->systemMessageManager; }
  // Gives the first message of this type, or null when there is none; the tests rely on both
  // answers.
  Ref<SystemMessage> Question(SystemMessageType type) {
    for (const Ref<SystemMessage>& message : Messages().items)
      if (message->type == type) return message;
    return nullptr;
  }
  // At level 15 both may lie among the messages: one from before, when the player was too young to teach.
  void ReadBothQuestions() {
    // The order matters: at 14 somebody offers to be the player's master, and at 15 somebody asks
    // to be his disciple. The messages deleted before that can't be mistaken for either. A failed
    // ASSERT leaves only this helper, so callers wrap it in ASSERT_NO_FATAL_FAILURE.
    SignInAt(14);
    Build(kSchool);
    Messages().Delete();
    LetNeighbourApply();
    SignInAt(15);
    LetNeighbourApply();
    OpenPanel<Message>("Message");
    Tap("标签_系统消息列表");
    ASSERT_TRUE(Question(SystemMessageType::拜师申请) && Question(SystemMessageType::收徒申请));
  }
  void SayYesTo(SystemMessageType type) {
    // Rows whose data is no SystemMessage give null and are passed over. The method returns right
    // after the tap, since the answer may change the list it is walking through.
    for (auto* row : Get<ListViewNotFixed>("系统消息列表")->Owner().GetAllBelow<SystemMessageListItem>()) {
      auto* message = As<SystemMessage>(row->Data());
      if (message && message->type == type) return Tap(row->同意.Get());
    }
    ADD_FAILURE() << "nobody asks";
  }
  // Puts a relation into the client's list only; the server never hears of it. The returned object
  // is the one in the list, so a test can change its status later and Mentors sees it. Status 1 is
  // a current relation, 2 one that ended with graduation. An id used twice replaces the earlier
  // entry.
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
  // Neither end of this relation is the player.
  Ship(9, 1, 2, 1);
  EXPECT_TRUE(Mentors::Is师傅()) << "relations of others do not count";
  auto own = Ship(1, 501, me, 1);
  EXPECT_FALSE(Mentors::Is师傅()) << "has a master";
  own->status = 2;
  EXPECT_TRUE(Mentors::Is师傅()) << "has graduated";
  EXPECT_EQ(Mentors::Get以前的师傅(), own);

  GD_Role young;
  young.uId = 2, young.level = 10;
  // The levels lie on both sides of each limit: 5 and 20 may still be taught, 4 and 21 may not.
  for (auto [level, mayLearn] : {std::pair(4, false), {5, true}, {21, false}, {20, true}}) {
    young.level = level;
    EXPECT_EQ(Mentors::Is可收其为徒(young), mayLearn) << level;
  }
  // The second and third pair each move one level by a single step away from the allowed pair, 14
  // and 15.
  for (auto [mine, other, mayAsk] : {std::tuple(14, 15, true), {14, 14, false}, {15, 15, false}}) {
    Me().level = mine, young.level = other;
    EXPECT_EQ(Mentors::Is可拜其为师(young), mayAsk) << mine << " " << other;
  }
  Me().level = 60, young.level = 10;
  // Three current disciples fill all places. The same number serves as the id of the relation and
  // of the disciple.
  for (int id : {11, 12, 13}) Ship(id, me, id, 1);
  EXPECT_FALSE(Mentors::Is可收其为徒(young)) << "no place is free";
  Mentors::myMentorshipList()[13]->status = 2;
  EXPECT_TRUE(Mentors::Is可收其为徒(young)) << "a graduate takes no place";
  // The graduate is still counted here: 11 and 12 are current, and 13 has given up his place but
  // not his entry.
  EXPECT_EQ(Mentors::GetDisciple(0).Count(), 3);
  EXPECT_EQ(Mentors::GetDisciple(3).Count(), 0);
}

TEST_F(MentorTest, EffortFillsEqualShares) {
  SignInAt(30);
  auto disciple = New<GD_Role>();
  disciple->uId = 2;
  // EffortWidth is given no level. It has to find the disciple's role through the relation's uIdA,
  // so the role must be among mentorUsers.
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
  // Three steps share a width of 300, so each gets 100 however much effort it needs. In these
  // cases a level gained counts as 10 effort. Level 12 has 20 of the first 50, which gives 40.
  // Level 25 has 150: two full shares and half of the way from 100 to 200, which gives 250. Level
  // 60 is held at 300, and level 10 still shows a stub of 10.
  for (auto& each : cases) {
    disciple->level = each.level;
    EXPECT_EQ(MasterForm::EffortWidth(*ship, steps, 300), each.width) << each.level;
  }
  // No level is gained here either, as with level 10 above, but this time not even the stub of 10
  // remains.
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

  // The relation is made while the player is still level 10 and he grows up afterwards. The same
  // button that accepted a lesson before now offers graduation, which pays 50 diamonds and ends
  // the relation.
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
  // With the quick search refused nobody can turn up, and moving the end time to now lets the
  // countdown run out within two frames.
  server.Misbehave("villagecp/mentor/zhaotuFast", server::LocalServer::Fault::Denied);
  Press("MasterForm", "button搜索");
  Mentors::instance()->time搜索徒弟结束时间 = MainData::ServerTimeInt();
  Frames(2);
  EXPECT_EQ(form->State(), MasterForm::正常) << "nobody came in time";
  Press("MessageBox", "b_ok");
  Press("MasterForm", "button搜索");
  // The second search may succeed at once, so both outcomes are accepted.
  EXPECT_TRUE(form->State() == MasterForm::搜索倒计时 || Mentors::Get当前徒弟个数() > 0);
  // A search that ends with nobody puts the form back to 正常, from where it is started again. The
  // limit of 200 rounds keeps bad luck from hanging the test.
  for (int i = 0; i < 200 && Mentors::Get当前徒弟个数() == 0; ++i) {  // luck decides
    if (form->State() == MasterForm::正常) form->Callback_Btn_搜索();
    Wait(2);
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  WaitForAnswer([&] { return Shows("MasterForm", "trsFrame传道"); });
  Wait(2);
  SavePicture("master");
  EXPECT_FALSE(Shows("MasterForm", "师德提示"));
  // The disciple grows two levels on the server only. The hint that was absent a moment ago is
  // expected after the lesson.
  server.WithWorld([](server::World& world) {
    BonDocument disciple = world.Player(Mentors::instance()->disciple->uIdA);
    disciple.Set("level", disciple.GetInt("level") + 2);
  });
  // The count is set on the client: with 3 the press must send no request, and with 2 the third
  // lesson still goes through and then locks the button.
  Me().usedCGTimes = 3;
  ExpectNotAsked([&] { Press("MasterForm", "button传道"); });  // three a day
  Me().usedCGTimes = 2;
  Press("MasterForm", "button传道");
  WaitForAnswer([&] { return Me().usedCGTimes == 3 && form->State() == MasterForm::正常; });
  EXPECT_FALSE(Get<Button>("button传道")->interactable);
  SavePicture("master_taught");
  EXPECT_TRUE(Shows("MasterForm", "师德提示")) << "why it can't be taken yet";
  // The parting itself succeeds and only the fetching of the list afterwards is refused. The form
  // must return to recruiting all the same.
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
  // Parts as the disciple, not as the player: the relation's id is looked up in the client's list,
  // which the request leaves as it was. The loop runs over a copy of that list.
  auto part = [&](int uId) {
    for (auto [id, ship] : Mentors::myMentorshipList().Copy())
      if (ship->uIdA == uId) Let(uId, New<UL_villagecp_mentor_disengage>(id));
  };
  OpenPanel<MasterForm>("MentorUI");
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 3);
  // The master's form is open and still shows this disciple, so the parting confirmed below
  // concerns a relation that is already gone. It must pass without an error box and leave two.
  part(disciples[0]);
  Press("MasterForm", "断");  // the first one is chosen, who was faster
  Confirm();
  EXPECT_FALSE(TryFind("MessageBox"));
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 2);
  Press("MasterForm", "关");
  // This one leaves while the form is closed, so opening it has to fetch the list anew.
  part(disciples[1]);
  OpenPanel<MasterForm>("MentorUI");
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 1);
}

// Devices forget a question after a week. Then it may come again, or some day nobody would ask any more. A
// player who takes no disciples is asked less often.
TEST_F(MentorTest, WhoWaitsForAnAnswerAsksNobodyAgain) {
  constexpr int kDay = 86400;
  for (auto [level, pause] : {std::pair(10, 7 * kDay), {60, 30 * kDay}}) {  // as a disciple, and as a master
    SignInAt(level);
    ChangePlayer([](BonDocument player) { server::Social(player).Set("mentorsCame", 1); });
    // Each clock adds one day, and the deque keeps all of them alive so that the days add up to
    // 60. A deque also never moves its elements when it grows at the end.
    std::deque<server::TurnClock> days;
    while (days.size() < 60) {
      days.emplace_back(kDay);
      WithPlayer([](server::Call& call) { server::CatchUp(call); });
    }
    std::map<int, int> asked;
    int last = 0;
    WithPlayer([&](server::Call& call) {
      for (const server::BonValue& letter : server::Social(call.me)["letters"].AsBonArray()) {
        // The asker is the would-be master when the player is level 10, and the would-be disciple
        // when he is level 60. Letters without that number give 0 and are skipped.
        int uId = letter["param"][level == 10 ? "uIdM" : "uIdA"].AsInt();
        if (uId == 0) continue;
        last = letter["dateline"].AsInt();
        // exchange stores the new date and hands back the one before. Letters from the same person
        // on day 3 and day 12 are 9 days apart, enough for a pause of 7. A first letter is
        // compared with 0 and passes.
        EXPECT_GE(last - std::exchange(asked[uId], last), pause) << uId;
      }
    });
    // The newest question must lie within the last pause, which shows that the asking hasn't dried
    // up.
    EXPECT_GT(last, server::Now() - pause);
  }
  // The same rule for requests sent by another account: a second one is refused while the first
  // waits, and is accepted once 8 days have passed.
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
    // Everybody but kYoung is put at level 50, too old to be taught, so he is the only one who can
    // apply or be found by the search.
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
  // Fetches the system messages and returns only when the callback has come, so that asks() counts
  // an up-to-date list.
  auto fetch = [&] {
    bool done = false;
    InstructionManager_Message::获取系统消息([&] { done = true; });
    WaitForAnswer([&] { return done; });
  };
  // The application is once already in the client's list when he becomes a disciple, and once
  // still waiting on the server. It must vanish in both cases.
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
    // The parting above freed him, and this makes visitors due again, so he can apply in the
    // second round.
    server.WithWorld(
        [&](server::World& world) { server::Social(world.Player(Me().uId)).Set("mentorsCame", 1); });
  }
}

TEST_F(MentorTest, WhoHasADiscipleBecomesNobodysDisciple) {
  using Type = SystemMessageType;
  ASSERT_NO_FATAL_FAILURE(ReadBothQuestions());
  // Kept now, because the message is expected to be gone after the answer to the other one.
  int teacher = Question(Type::收徒申请)->uid;
  SavePicture("mentor_letters");
  SayYesTo(Type::拜师申请);
  WaitForServer();
  EXPECT_FALSE(Question(Type::拜师申请));
  EXPECT_FALSE(Question(Type::收徒申请)) << "nobody can say yes to that any more";
  SavePicture("mentor_letters_answered");
  // Three ways to a master are tried: accepting the earlier offer, asking somebody, and being
  // offered it by a new account of level 40. The server must refuse each, whatever the client
  // shows.
  EXPECT_THROW(Let(Me().uId, New<UL_villagecp_mentor_agreeAsA>(teacher, 1)), server::Refusal);
  EXPECT_THROW(Let(Me().uId, New<UL_villagecp_mentor_baishi>(531, 1)), server::Refusal);
  int other = NewAccount(40);
  EXPECT_THROW(Let(other, New<UL_villagecp_mentor_applyAsM>(Me().uId, 1)), server::Refusal);
  Press("Message", "关");
  OpenPanel<MasterForm>("MentorUI");
  EXPECT_EQ(Mentors::Get当前徒弟个数(), 1);
  EXPECT_FALSE(Mentors::Get当前的师傅());
  // After parting from the only disciple the player may look for a master.
  Press("MasterForm", "断");
  Confirm();
  EXPECT_NO_THROW(Let(Me().uId, New<UL_villagecp_mentor_baishi>(531, 1)));
}

// And a player who doesn't know yet that his master has let him go may teach.
TEST_F(MentorTest, WhoHasAMasterHearsWhyHeTeachesNobody) {
  using Type = SystemMessageType;
  for (bool hasLeft : {false, true}) {
    SCOPED_TRACE(hasLeft);
    ASSERT_NO_FATAL_FAILURE(ReadBothQuestions());
    SayYesTo(Type::收徒申请);
    WaitForServer();
    Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
    ASSERT_TRUE(ship);
    // The master parts on the server, while the client's list still names him. The yes below must
    // therefore be decided by the server: it succeeds here, and is turned down in the round where
    // the master has stayed.
    if (hasLeft) Let(ship->uIdM, New<UL_villagecp_mentor_disengage>(ship->id));
    Wait(2);
    SayYesTo(Type::拜师申请);
    WaitForServer();
    SavePicture(Concat("mentor_disciple_asked_", hasLeft));
    EXPECT_EQ(TextOf("InfoBox"), hasLeft ? "收徒成功" : "你还有师父，不能收徒");
    EXPECT_FALSE(Question(Type::拜师申请));
    EXPECT_EQ(Mentors::Get当前徒弟个数(), int(hasLeft));
    Press("Message", "关");
    // Both sides are cleared, or the second round would begin with the relations of the first.
    WithPlayer([](server::Call& call) { server::Social(call.me).Remove("ships"); });
    Mentors::myMentorshipList().Clear();
  }
}

TEST_F(MentorTest, WhoWasBothInAnOlderWorldGoesOnTeaching) {
  constexpr int kMaster = 531, kDisciple = 505;
  SignInAt(30);
  int other = NewAccount(40);
  // Runs once with a master from the neighbourhood and once with another account of the device.
  for (int master : {kMaster, other}) {
    WithPlayer([&](server::Call& call) {
      // Takes away the disciple left from the first round, so that the player is free to be bound
      // to the next master.
      server::Ships(call.me).Remove("7");
      server::Bind(call, call.world.Player(master), call.me);
      // Being master and disciple at once is refused by the ordinary requests, so this relation is
      // written by hand. Both ends hold an entry under the same number, and the disciple gets his
      // own copy.
      BonDocument ship{{"id", 7},          {"uIdM", Me().uId}, {"uIdA", kDisciple},
                       {"levelStart", 10}, {"closeness", 5},   {"status", 1}};
      server::Ships(call.me).Set("7", ship);
      server::Ships(call.world.Player(kDisciple)).Set("7", server::CopyOf(ship));
    });
    // The client forgets everything and signs in afresh, so what it shows afterwards comes from
    // the server.
    MainData::Clear();
    SignIn();
    OpenPanel<MasterForm>("MentorUI");
    EXPECT_FALSE(Mentors::Get当前的师傅());
    EXPECT_EQ(Mentors::Get当前徒弟个数(), 1);
    // The dropped relation must be gone from the master's side too, or it would go on taking one
    // of his places.
    server.WithWorld([&](server::World& world) {
      EXPECT_EQ(server::CountShips(world.Player(master), "uIdM", server::kCurrent), 0);
    });
    Press("MasterForm", "button传道");
    WaitForAnswer([&] { return Me().usedCGTimes == 1; });
    WaitForServer();
    Press("MasterForm", "关");
    // The next round waits for the count to reach 1 again, so it has to start from 0.
    ChangePlayer([](BonDocument player) { player.Set("usedCGTimes", 0); });
  }
}

TEST_F(MentorTest, EachLessonBringsThemCloserAndNoNightApart) {
  constexpr int kDay = 86400;
  SignInAt(10);
  WithPlayer([](server::Call& call) { server::Bind(call, call.world.Player(kNeighbour), call.me); });
  std::deque<server::TurnClock> days;
  std::vector<std::string> shown;
  for (int day = 0; day < 8; ++day) {
    // The last step is three days long, so two whole days pass without a lesson.
    if (day > 0) days.emplace_back(day == 7 ? 3 * kDay : kDay);
    Reload();
    OpenPanel<StudyForm>("MentorUI");
    shown.push_back(Reads("textClose亲密值"));
    Press("StudyForm", "trsBtn接受传道");
    WaitForServer();
    shown.push_back(Reads("textClose亲密值"));
    Press("StudyForm", "关");
  }
  std::vector<std::string> expected;
  // The values come in pairs, before and after each day's lesson. Five lessons lead from 5 to 10,
  // and the next two change nothing because 10 is the most. After two missed days it shows 10 - 2
  // = 8, and that day's lesson makes it 9.
  for (int closeness : {5, 6, 6, 7, 7, 8, 8, 9, 9, 10, 10, 10, 10, 10, 8, 9})
    expected.push_back(Concat(closeness, " / 10"));
  EXPECT_EQ(shown, expected);
  // Nor does a midnight that comes while the game is open.
  auto closeness = [] {
    Ref<TD_MentorShip> ship = Mentors::Get当前的师傅();
    return ship->closeness - ship->Get上一次连续旷课天数();
  };
  EXPECT_EQ(closeness(), 9);
  // A lesson was taken on the day before, so passing one midnight misses no day and the value
  // stays 9.
  days.emplace_back(kDay);
  bool done = false;
  Ask(New<UL_manor_index_refreshByDay>(), [&] { done = true; });
  WaitForAnswer([&] { return done; });
  EXPECT_EQ(closeness(), 9);
}

TEST_F(MentorTest, ACardAsksForTheSchoolFirst) {
  constexpr int kMaster = 531, kDisciple = 505;
  struct {
    int level, other;
    const char* bar;
  } const cases[] = {{10, kMaster, "师徒栏/拜"}, {40, kDisciple, "师徒栏/收"}};
  EnterIsland();
  // The player stands on somebody else's farm, so a check that looked at the farm in view instead
  // of the player's own would be noticed.
  FarmWorldView::ShowOthersFarm(1, kMaster);  // where one stands
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == kMaster; });
  Wait(1.5f);
  // Without the school comes first, since the test never takes the building away again.
  for (bool hasSchool : {false, true}) {
    if (hasSchool) Build(kSchool);
    for (auto& each : cases) {
      SCOPED_TRACE(each.bar);
      SignInAt(each.level);
      OpenCard(each.other);
      if (hasSchool) {
        Press(each.bar, "钮");
        WaitForServer();
        EXPECT_EQ(Mentors::Get当前的师傅() || Mentors::Get当前徒弟个数() > 0, true);
        // The next case needs a player with no relation on either side, the server's and the
        // client's.
        WithPlayer([](server::Call& call) { server::Social(call.me).Remove("ships"); });
        Mentors::myMentorshipList().Clear();
      } else {
        // The school is checked before anything is sent: no request may go out, and the hint
        // appears at once.
        ExpectNotAsked([&] { Press(each.bar, "钮"); });
        EXPECT_EQ(TextOf("InfoBox"), Lng::GetText("UI.系统消息驯兽师学堂修建提示").str());
        SavePicture(Concat("card_without_school_", each.level));
      }
    }
  }
}

// Two accounts of a device have neighbours in common, and may become master and disciple.
TEST_F(MentorTest, NoRelationTakesTheNumberOfAnother) {
  constexpr int kMany = 100, kYoung = 505, kBoth = 531;
  SignInAt(10);
  int other = NewAccount(60);
  auto count = [&](int uId) {
    int ships = 0;
    server.WithWorld([&](server::World& world) { ships = server::Ships(world.Player(uId)).Count(); });
    return ships;
  };
  Let(other, New<UL_villagecp_mentor_applyAsM>(kYoung, 1));
  WithPlayer([&](server::Call& call) { server::Bind(call, call.world.Player(other), call.me); });
  // The account already has kYoung as a disciple. Had the new relation taken the same number, it
  // would have replaced that one and the count would be 1.
  EXPECT_EQ(count(other), 2);
  int ship = 0;
  WithPlayer([&](server::Call& call) {
    ship = (*server::Ships(call.me).begin()).value["id"].AsInt();
    // Draws 98 numbers, for i from 2 to 99, without using them, so the player's own count runs far
    // ahead of the other account's.
    for (int i = 2; i < kMany; ++i) server::World::NextId(call.me, "ship");
  });
  // The player must be free of his master before he can ask another one below.
  Let(Me().uId, New<UL_villagecp_mentor_disengage>(ship));
  for (int i = 0; i < 3; ++i) {
    // Both accounts enter into a relation with the same neighbour, who must then hold two entries.
    // A shared number would leave him with one.
    Let(Me().uId, New<UL_villagecp_mentor_baishi>(kBoth, 1));
    Let(other, New<UL_villagecp_mentor_applyAsM>(kBoth, 1));
    EXPECT_EQ(count(kBoth), 2) << i;
    for (int uId : {Me().uId, other}) {
      server.WithWorld([&](server::World& world) {
        // The neighbour is the master in one relation and the disciple in the other, so both ends
        // are compared to find its number. Parting from both lets the next round start empty, with
        // new numbers.
        for (const auto& each : server::Ships(world.Player(uId)))
          if (each.value["uIdM"].AsInt() == kBoth || each.value["uIdA"].AsInt() == kBoth)
            ship = each.value["id"].AsInt();
      });
      Let(uId, New<UL_villagecp_mentor_disengage>(ship));
    }
  }
}

}  // namespace
}  // namespace game
