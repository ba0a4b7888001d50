// Requests on their way to the servers, and what their replies do to the live records.
#include "core/root/static_root.h"
#include "data/player/building.h"
#include "data/player/guild.h"
#include "data/player/pet.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "kit/server.h"
#include "net/account_records.h"
#include "net/commands.h"
#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/world.h"
#include "net/response.h"
#include "net/secrets.h"
#include "ui/panels/ui_manager.h"

namespace game {
namespace {

// Makes a player with nothing but an id and puts it in MainData::role. The caller gets the same
// object, so a test can see what later replies do to the live record.
Ref<GD_Role> LogIn(int uId) {
  MainData::role = BonUtil::ToObj<Ref<GD_Role>>(BonDocument{{"uId", uId}});
  return MainData::role;
}

// Feeds JSON straight into a GameCmdContext, with no server between. MainData is shared by all
// tests, so it is cleared on both sides of each.
class Shaping : public testing::Test {
 protected:
  Shaping() { MainData::Clear(); }
  ~Shaping() override { MainData::Clear(); }
  // `uid` says whom the reply is about, and `asked` is the request it answers, which decides
  // whether a list counts as whole. The context stays in `ctx` for tests that look at the response
  // itself.
  Ref<TD_Response> Shape(std::string_view json, int uid = 0, bool adjust = true,
                         const Ref<Base_Upload>& asked = nullptr) {
    ctx = New<GameCmdContext>();
    ctx->ul = asked;
    ctx->uid = uid;
    ctx->adjustRespose = adjust;
    ctx->response = BonDocument::FromJsonString(json);
    ctx->GenResponseData();
    return ctx->responseData;
  }
  Ref<GameCmdContext> ctx;
};

TEST(Requests, ClassNamesAreRoutes) {
  MainData::Clear();
  // The name splits at its underscores: UL_manor_index gives m=manor and a=index. A further part,
  // as in UL_manor_pet_allPet, is sent as "op". Enums go out as numbers, and a null string stays
  // null.
  auto index = New<UL_manor_index>("1", "zh", "", nullptr, 1, 8, SD_SexEnum(2), 1, 3)->ToCTX();
  EXPECT_EQ(index->m, "manor");
  EXPECT_EQ(index->a, "index");
  EXPECT_EQ(
      index->p.ToJsonString(),
      R"({"bp":"1","lang":"zh","uName":"","uAvatar":null,"serverId":1,"timezone":8,"sex":2,"islogin":1,"level":3})");
  EXPECT_EQ(New<UL_manor_pet_allPet>()->ToCTX()->p.ToJsonString(), R"({"op":"allPet"})");
  LogIn(7);
  // The player's id replaces a field of that name.
  auto check = New<UL_user_base_vaildateSCode>("123abc", nullptr, 1, 99, "a")->ToCTX();
  EXPECT_EQ(check->p["uid"].AsInt(), 7);
  // With a player logged in, the id is added even to a request that has no such field. The allPet
  // request above was made before LogIn and carries none.
  EXPECT_EQ(New<UL_villagecp_guild_getGuild>()->ToCTX()->ToString(),
            "m=villagecp&a=guild&p={\"op\":\"getGuild\",\"uid\":7}");
  MainData::Clear();
}

TEST(Requests, AllAreKnownByName) {
  // Walks the registered types instead of a list kept here, so a new request is covered as soon as
  // it is registered.
  for (const Type* type : Type::All()) {
    if (!type->Name().starts_with("UL_") || !type->IsA(TypeOf<Base_Upload>())) continue;
    EXPECT_TRUE(type->CanCreate()) << type->FullName().c_str();
  }
}

TEST(Requests, SecretsTakeNoOpenWay) {
  // A server on this machine may be reached over http, any other gets https. The last case shows
  // that the address itself counts: a local server does not excuse open http to another host. A
  // refused address comes back empty.
  struct {
    const char *server, *address, *url;
  } const cases[] = {{"127.0.0.1:8377", "{server}/login", "http://127.0.0.1:8377/login"},
                     {"play.example:8377", "{server}/login", "https://play.example:8377/login"},
                     {"play.example:8377", "https://speech.example/api", "https://speech.example/api"},
                     {"play.example:8377", "http://play.example:8377/login", ""},
                     {"127.0.0.1:8377", "http://speech.example/api", ""}};
  for (auto& each : cases) {
    setenv("ISLAND_SERVER", each.server, 1);
    // The error has to be announced before the call that raises it.
    if (!*each.url) kit::ExpectError("need https");
    EXPECT_EQ(Urls::ForSecrets(each.address), each.url) << each.address;
  }
  unsetenv("ISLAND_SERVER");
}

TEST(Requests, LogHidesSecrets) {
  // Keys are matched whole: "bpauth" is hidden, while the key "auth" and the value "auth" stay.
  // The escaped quote in the first value must not end it early, or the rest of the secret would
  // show.
  EXPECT_EQ(HideSecrets(R"({"bpauth":"a\"b","uName":"auth","auth":7,"sCodeNew":"1","phone":"2","x":["y"]})"),
            R"({"bpauth":"***","uName":"auth","auth":7,"sCodeNew":"***","phone":"***","x":["y"]})");
}

TEST_F(Shaping, PiecesOfPlayerLandInItsRecord) {
  Ref<GD_Role> role = LogIn(7);
  auto reply = Shape(R"({"code":0,"serverTime":5,
      "mypet":{"mypId":1,"pLevel":2}, "newPets":[{"mypId":2},{"mypId":1,"starLevel":3}],
      "mybuildings":[{"mybId":4,"bId":9}], "user":{"money":50},
      "myGuild":{"gId":3,"mems":[{"uId":7},{"uId":8}]}, "myGuildMem":{"uId":9}, "myDungeon":{"Dun":[{"DunId":5}]}})");
  EXPECT_EQ(reply->role, role);
  // A single "mypet" and the list "newPets" land in one table, keyed by mypId. Pet 1 comes in
  // both, so it gets its level from one and its stars from the other, and the count is 2, not 3.
  EXPECT_EQ(role->mypets.Count(), 2);
  EXPECT_EQ(role->mypets.Get(1)->pLevel, 2);
  EXPECT_EQ(role->mypets.Get(1)->starLevel, 3);
  EXPECT_EQ(role->mybuildings.Get(4)->bId, 9);
  EXPECT_EQ(role->money, 50);
  // Two members come with the guild, and "myGuildMem" adds the third.
  EXPECT_EQ(role->myGuild->mems.Count(), 3);
  EXPECT_TRUE(reply->changedData().contains(Ref<Object>(role)));
  EXPECT_TRUE(reply->newData().contains(Ref<Object>(role->mypets.Get(2))));
}

TEST_F(Shaping, ReplyAboutSomebodyElseLeavesPlayerAlone) {
  Ref<GD_Role> role = LogIn(7);
  auto reply = Shape(R"({"mypets":[{"mypId":1}],"user":{"money":9}})", 42);
  ASSERT_TRUE(reply->fRole);
  EXPECT_EQ(reply->fRole->uId, 42);
  EXPECT_EQ(reply->fRole->mypets.Count(), 1);
  EXPECT_EQ(role->mypets.Count(), 0);
  // The "user" part goes to the player who is logged in, even when the reply is about 42.
  EXPECT_EQ(role->money, 9);
}

TEST_F(Shaping, WhatAWholeListLacksHasGone) {
  constexpr int kHost = 42;
  Ref<GD_Role> role = LogIn(7);
  auto ships = [&] { return role->myMentorShip.Count(); };
  auto two = R"({"myMentorShip":[{"id":1},{"id":2}],"myGuild":{"gId":3,"mems":[{"uId":7},{"uId":8}]}})";
  Shape(two);
  // This request answers with the one entry it changed, so entry 1 must survive although the reply
  // lacks it.
  Shape(R"({"myMentorShip":[{"id":2}]})", 0, true, New<UL_villagecp_mentor_chuangong>(2));
  EXPECT_EQ(ships(), 2) << "a single entry";
  auto whole = New<UL_villagecp_mentor_getMyMentorShip>();
  // A missing or null list is no list. An empty array, as sent further down, does clear the
  // entries.
  for (auto reply : {R"({"code":0})", R"({"myMentorShip":null})"}) Shape(reply, 0, true, whole);
  EXPECT_EQ(ships(), 2) << "it says nothing of them";
  Shape(R"({"myMentorShip":[{"id":2}]})", 0, true, whole);
  EXPECT_EQ(ships(), 1);
  EXPECT_TRUE(role->myMentorShip.Has(2));
  Shape(R"({"myMentorShip":[]})", 0, true, whole);
  EXPECT_EQ(ships(), 0);

  Ref<TD_Guild> guild = role->myGuild;
  // Merging would leave three members, 7, 8 and 9. As this request brings the whole guild, 8 has
  // to go.
  Shape(R"({"myGuild":{"gId":4,"mems":[{"uId":7},{"uId":9}]}})", 0, true, New<UL_villagecp_guild_getGuild>());
  EXPECT_EQ(role->myGuild->mems.Count(), 2);
  EXPECT_FALSE(role->myGuild->mems.Has(8));
  // Unlike the null list above, a null guild is an answer here: the player is in none.
  Shape(R"({"myGuild":null})", 0, true, New<UL_villagecp_guild_getGuild>());
  EXPECT_FALSE(role->HavaGuild());

  auto visit = New<UL_manor_index_friend>(1, kHost);
  auto island = [&](const char* reply) { return Shape(reply, kHost, true, visit)->fRole; };
  island(R"({"mybuildings":[{"mybId":1},{"mybId":2}],"mypets":[{"mypId":5}]})");
  // Buildings come in two lists that make one whole: 1 is in neither and goes, 2 stays, and 3 from
  // "mybuildingsOther" must not be dropped for being absent from the first.
  Ref<GD_Role> host = island(R"({"mybuildings":[{"mybId":2}],"mybuildingsOther":[{"mybId":3}],"mypets":[]})");
  EXPECT_EQ(host->mybuildings.Count(), 2);
  EXPECT_TRUE(host->mybuildings.Has(2) && host->mybuildings.Has(3));
  EXPECT_EQ(host->mypets.Count(), 0);
}

TEST_F(Shaping, ConfigurationFollowsEveryReply) {
  Shape(R"({"petLevelMax":70,"NewFight":{"nfTime":{"1End":11,"2":3}}})");
  EXPECT_EQ(MainData::sd_allseeds2->petLevelMax, 70);
  // A C++ name cannot begin with a digit, so the key "1End" fills the field _1End.
  EXPECT_EQ(MainData::sd_allseeds2->NewFight->nfTime->_1End, 11);
  // With adjusting off, the configuration keeps its 70, yet keys that begin with a digit are still
  // renamed in the response.
  Shape(R"({"petLevelMax":80,"Artifacts":{"900FBPrice":5}})", 0, false);
  EXPECT_EQ(MainData::sd_allseeds2->petLevelMax, 70);
  EXPECT_EQ(ctx->response["Artifacts"]["_900FBPrice"].AsInt(), 5);
}

TEST_F(Shaping, SurvivesBrokenReplies) {
  LogIn(7);
  // Each key holds the wrong kind of value, such as a number for a list or a list for an object.
  // Shaping has to get through them all and add no pet.
  Shape(
      R"({"mypets":5,"pets":[1,{"x":2}],"myGuild":"a","myGem":3,"myDungeon":[],"friends":{},"user":[],"gem":{}})");
  EXPECT_EQ(MainData::role->mypets.Count(), 0);
}

// Sends real requests through GUCHttp to a local server, which can be told to spoil its next
// answers on a route.
class Net : public kit::ServerTest {
 protected:
  using Fault = server::LocalServer::Fault;
  // Asks the user centre for its version, and waits for the answer.
  Ref<GameCmdContext> Ask(const std::function<void(GameCmdContext&)>& set = {}) {
    bool done = false;
    // The callback holds a reference to the local `done`, so Ask must not return before the answer
    // has come.
    auto ctx = GUCHttp::Instance()->Send(New<UL_user_base_getVer>("1", "Android"),
                                         [&](GameCmdContext&) { done = true; });
    // Runs before the wait, so that settings such as DontShowError are in place when the answer is
    // handled.
    if (set) set(*ctx);
    WaitForAnswer([&] { return done; });
    return ctx;
  }
  static constexpr const char* kRoute = "user/base/getVer";
};

TEST_F(Net, AnswersReachTheSender) {
  auto ctx = Ask();
  EXPECT_EQ(ctx->code, 0);
  EXPECT_EQ(ctx->response["newVer"].AsInt(), 30009);
}

TEST_F(Net, TriesThreeTimes) {
  // Two dropped answers leave the third attempt to succeed. Three spoiled ones use up all attempts
  // and give -1; the count of requests then goes from 3 to 6.
  server.Misbehave(kRoute, Fault::Dropped, 2);
  EXPECT_EQ(Ask()->code, 0);
  EXPECT_EQ(server.Asked().size(), 3u);
  ExpectErrors();  // each attempt that failed is one
  server.Misbehave(kRoute, Fault::CutOff, 3);
  EXPECT_EQ(Ask([](GameCmdContext& ctx) { ctx.DontShowError(); })->code, -1);
  EXPECT_EQ(server.Asked().size(), 6u);
  EXPECT_FALSE(MainData::isError);
}

TEST_F(Net, GarbageIsAFailedAttempt) {
  server.Misbehave(kRoute, Fault::Garbage, 3);
  // Every attempt reports its own parsing error, so three are expected for one request.
  for (int i = 0; i < 3; ++i) ExpectError("下行数据解析错误");
  EXPECT_EQ(Ask()->code, -1);
  EXPECT_TRUE(MainData::isError);
  EXPECT_TRUE(Stage::Find("StaticRoot/GameUI/MessageBox"));
  // While the box stands, nothing goes out.
  bool called = false;
  // Ask would wait here for an answer that does not come, so the request is sent directly.
  GUCHttp::Instance()->Send(New<UL_user_base_getVer>("1", "Android"),
                            [&](GameCmdContext&) { called = true; });
  Frames(10);
  EXPECT_FALSE(called);
  EXPECT_EQ(server.Asked().size(), 3u);
}

TEST_F(Net, RefusalShowsItsMessage) {
  server.Misbehave(kRoute, Fault::Refused);
  // The refusal reaches the sender as -5, apart from the -1 of a request whose attempts all
  // failed.
  EXPECT_EQ(Ask()->code, -5);
  EXPECT_TRUE(MainData::isError);
  // Reset by hand, or the flag left by the first refusal would spoil the check of the silent one.
  MainData::isError = false;
  server.Misbehave(kRoute, Fault::Refused);
  EXPECT_EQ(Ask([](GameCmdContext& ctx) { ctx.DontShowError(); })->code, -5);
  EXPECT_FALSE(MainData::isError);
}

TEST_F(Net, OneWaitingIndicatorForAllModalRequests) {
  int done = 0;
  auto count = [&](GameCmdContext&) {
    ++done;
    // `done` is raised first: at the first answer it is 1 and the indicator must still stand, at
    // the second it is 2 and the indicator must already be gone.
    EXPECT_EQ(bool(Stage::Find("StaticRoot/GameUI/WaittingUI")), done < 2);
  };
  Node* panels = StaticRoot::Instance()->gameUIRoot();
  for (int i = 0; i < 2; ++i) {
    GUCHttp::Instance()->Send(New<UL_user_base_getVer>("1", "Android"), count, true);
    // The last child lies on top. The gallery opened in the first round covers the indicator, so
    // the second request has to bring it to the end again.
    EXPECT_EQ(panels->Children().back()->Name(), "WaittingUI") << "it covers what opened before";
    UIManager::AddUI("UI/Gallery/GalleryWindow");
  }
  WaitForAnswer([&] { return done == 2; });
}

}  // namespace
}  // namespace game
