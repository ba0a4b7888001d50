// The frame in which all routes run: calls, days, the file.
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <fstream>

#include "core/text/split.h"
#include "data/player/role.h"
#include "data/seeds/server_config.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/user_centre.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "places.h"
#include "server/call.h"
#include "server/neighbours/neighbours.h"
#include "server/secrets.h"

using namespace game;
using server::BonDocument;

// Goes through the registered types instead of a list, so a new request class without a route
// fails here by itself, with its address in the message. Requests to the account centre are left
// out.
TEST(ServerRoutes, EveryRequestOfTheClientHasOne) {
  for (const engine::Type* type : engine::Type::All()) {
    bool isRequest = type->Name().starts_with("UL_") && type->IsA(engine::TypeOf<Base_Upload>());
    std::string address = isRequest ? server::AddressOf(*type) : "";
    // An address is two parts with a blank between them, and FindRoute takes them separately.
    size_t blank = address.find(' ');
    bool isToAccountCentre = type->Name().starts_with("UL_Account");
    if (!isRequest || isToAccountCentre) continue;
    EXPECT_TRUE(server::FindRoute(address.substr(0, blank), address.substr(blank + 1))) << address;
  }
}

using kit::ServerCallTest;

// Harvests a ripe field together with an unripe one. The second fails, and the first must then be
// as if nobody had touched it.
TEST_F(ServerCallTest, ARefusalTakesBackWhatWasDoneBefore) {
  ChangePlayer([](BonDocument player) {
    for (const char* field : {"5", "6"}) {
      BonDocument building = player["mybuildings"][field].AsBonDocument();
      building.Set("inputcId", 8001);
      // Field 5 has been ripe for 10 seconds, while field 6 still needs 1000.
      building.Set("settlementDate", server::Now() + (field[0] == '5' ? -10 : 1000));
    }
  });
  int food = AtServer("goodsNum");
  // Field 5 is named first, so its food is due before field 6 turns the request down.
  EXPECT_EQ(Answer(New<UL_villagecp_building_maturing>(0, "5,6", 0)).GetInt("code"), 1);
  EXPECT_EQ(AtServer("goodsNum"), food);
  EXPECT_EQ(Answer(New<UL_villagecp_building_maturing>(0, "5", 0)).GetInt("code"), 0);  // it is still there
  EXPECT_GT(AtServer("goodsNum"), food);
}

TEST_F(ServerCallTest, ANameTakesItsCardAndStays) {
  SignIn();
  EXPECT_EQ(Answer(New<UL_villagecp_user_changeUserName>("小明", 2, 981)).GetInt("code"), 1)
      << "without a card";
  // One card is enough for the two tries that follow, because the refused blank name must not use
  // it up.
  ChangePlayer([](BonDocument player) { player.EnsureBonDocument("myGiftStuff").Set("981", 1); });
  EXPECT_EQ(Answer(New<UL_villagecp_user_changeUserName>(" ", 2, 981)).GetInt("code"), 1) << "without a name";
  Answer(New<UL_villagecp_user_changeUserName>("小明", 2, 981));
  // The first round looks at what the client made of the answer, the second at what it gets after
  // signing in again. A change that was shown but not kept would fail in the second.
  for (bool isLater : {false, true}) {
    if (isLater) Reload();
    EXPECT_EQ(Me().uName, "小明");
    EXPECT_EQ(int(Me().sex), 2);
    EXPECT_EQ(Me().myGiftStuff[981], 0);
  }
}

TEST_F(ServerCallTest, AGiftCodeCountsOnce) {
  SignIn();
  EXPECT_EQ(Answer(New<UL_villagecp_giftCode_conversionGift>("nonsense")).GetInt("code"), 1);
  int gifts = Me().myReward.Count();
  // Blanks around the code and capital letters make no difference. That is also why plain "island"
  // is refused afterwards: it is the same code, already used.
  EXPECT_EQ(Answer(New<UL_villagecp_giftCode_conversionGift>(" Island ")).GetInt("code"), 0);
  EXPECT_EQ(Me().myReward.Count(), gifts + 1);
  EXPECT_EQ(Answer(New<UL_villagecp_giftCode_conversionGift>("island")).GetInt("code"), 1);
}

TEST_F(ServerCallTest, AnAnswerThatGotLostComesAgain) {
  ChangePlayer([](BonDocument player) { player.Set("registerDate", server::Now()); });
  // The request is kept in a variable because the test is about this very one being asked twice. A
  // new request of the same kind, as at the end, is a second attempt at the gift and is refused.
  auto gift = New<UL_villagecp_user_loginReward>(0);
  ASSERT_FALSE(As<Base_UploadWithRId>(gift.Get())) << "it has no number by which the server could know it";
  // The server does its work but the answer is lost, so the client sends the request again. It
  // must then get the success of the first time and not a refusal because the gift is already
  // taken.
  server.Misbehave("villagecp/user/loginReward", server::LocalServer::Fault::Dropped);
  ExpectError("Err:");
  int64_t before = AtServer("money");
  EXPECT_EQ(Answer(gift)["code"].AsInt(), 0);
  EXPECT_GT(AtServer("money"), before);
  kit::ExpectSameBooks(server);
  EXPECT_NE(Answer(New<UL_villagecp_user_loginReward>(0))["code"].AsInt(), 0) << "another one";
}

// Holds 60 connections open that have each sent the beginning of a request, then checks that a
// real player is still served.
TEST_F(ServerCallTest, SlowGuestsKeepNobodyWaiting) {
  SignIn();
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  // Host() is an address and a port joined by a colon; the port is cut out and put into network
  // byte order.
  address.sin_port = htons(uint16_t(std::stoi(server.Host().substr(server.Host().find(':') + 1))));
  std::vector<int> guests;
  for (int i = 0; i < 60; ++i) {
    int guest = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(connect(guest, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
    ASSERT_EQ(send(guest, "POST /gs", 8, 0), 8);  // and no more
    // Kept until the end of the test, since closing a guest earlier would free the server from it.
    guests.push_back(guest);
  }
  // A long text makes the player's own request large as well, and its size after the reload shows
  // that all of it arrived.
  std::string longText(50'000, '7');
  EXPECT_EQ(Answer(New<UL_villagecp_user_save>(77, longText)).GetInt("code"), 0);
  Reload();
  EXPECT_EQ(Me().mysave[77].size(), longText.size());
  for (int guest : guests) close(guest);
}

TEST_F(ServerCallTest, NobodyActsForOthers) {
  constexpr int kNeighbour = 505;
  SignIn();
  auto save = [this] {
    GSHttp::Clear();  // its request numbers start again: the first answer would fit
    return Answer(New<UL_villagecp_user_save>(77, "7")).GetInt("code");
  };
  // Shows first that the request works with the right auth; otherwise the refusals below would
  // prove nothing.
  EXPECT_EQ(save(), 0);
  MainData::auth = "guessed";
  EXPECT_EQ(save(), -2);
  // From here on the request claims to come from somebody else, and it must fail with the same -2.
  MainData::role->uId = kNeighbour;
  for (const char* auth : {"guessed", ""}) {
    MainData::auth = auth;
    EXPECT_EQ(save(), -2);
  }
}

// --- the file ---

TEST_F(ServerCallTest, WhatCannotBeSavedIsRefused) {
  kit::ExpectErrors();
  // The message has to speak of the disk, so that a refusal for some other reason doesn't pass for
  // this one.
  auto expectRefusal = [](const BonDocument& reply) {
    EXPECT_EQ(reply.GetInt("code"), 1);
    EXPECT_NE(reply.GetString("message", "").view().find("磁盘"), std::string_view::npos)
        << reply.ToJsonString();
  };
  auto moveTo = [](server::LocalServer& other) {
    setenv("ISLAND_SERVER", other.Host().c_str(), 1);
    GUCHttp::Clear();
  };
  {
    // /dev/full is a device and not a folder, so no file can be created beneath it and the first
    // save is bound to fail.
    server::LocalServer full({.data = SOURCE_DIR "/server", .file = "/dev/full/world.json"});
    moveTo(full);
    // Sent by hand instead of through SignIn, because this login is meant to be refused.
    auto login = New<UL_user_base_getallmyroles>();
    login->bp = "Guest", login->bpaccount = "tester", login->bpauth = "token";
    expectRefusal(Answer(login, GUCHttp::Instance()));
  }
  std::string folder = (std::filesystem::temp_directory_path() / "worldXXXXXX").string();
  // mkdtemp writes the real name over the six X, which is why it gets the string's own buffer.
  ASSERT_TRUE(mkdtemp(folder.data()));
  server::LocalServer home({.data = SOURCE_DIR "/server", .file = folder + "/world.json"});
  moveTo(home);
  isNewcomer = true;
  SignIn();
  std::filesystem::remove_all(folder);
  // A plain file now has the name of the folder, so world.json can't be written there. This holds
  // for root too, whom missing write permission would not stop.
  std::ofstream(folder) << "in the way";
  int money = Me().money;
  constexpr int kFriend = 505;
  // The invitation is put in directly; accepting it must then fail because of the disk and not for
  // want of an invitation.
  home.WithWorld([&](server::World& world) { server::Put(world.Player(Me().uId), "invites", kFriend); });
  EXPECT_EQ(Answer(New<UL_user_friend_acceptFriend>(Concat(kFriend)), GWHttp::Instance()).GetInt("code"),
            server::kNoSuccess)
      << "the client takes 1 for success";
  expectRefusal(Answer(New<UL_villagecp_user_loginReward>()));
  expectRefusal(Answer(New<UL_villagecp_user_save>(77, "7")));
  // Takes away the file but doesn't make the folder again, so the server has to do that itself to
  // save the gift.
  std::filesystem::remove(folder);
  EXPECT_EQ(Answer(New<UL_villagecp_user_loginReward>()).GetInt("code"), 0) << "it is still there";
  EXPECT_GT(Me().money, money);
  std::filesystem::remove_all(folder);
}

// As scripts/play starts it.
struct Program {
  FILE* output;
  std::string address;

  // Waits for the first line of output, which is the address of the server; if the program ends
  // without a line, the address stays empty. With exec the server takes the place of the shell,
  // and the "e" in "re" keeps this end of the pipe out of programs started later.
  explicit Program(const std::string& world)
      : output(popen(Concat("exec \"" BUILD_DIR "/server/server\" --data \"" SOURCE_DIR
                            "/server\" --resources \"" BUILD_DIR "/content\" --world \"",
                            world, "\" 2>&1")
                         .c_str(),
                     "re")) {
    char line[200] = "";
    if (fgets(line, sizeof line, output)) address = String(line).view().substr(0, strcspn(line, "\n"));
  }
  ~Program() {
    close(fileno(output));  // nobody is left
    pclose(output);
  }
};

TEST_F(ServerCallTest, AWorldBelongsToOneServerUntilItsPlayerIsGone) {
  std::string folder = (std::filesystem::temp_directory_path() / "worldXXXXXX").string();
  ASSERT_TRUE(mkdtemp(folder.data()));
  std::string world = folder + "/world.json";
  // Has the name of the world plus a random ending. The server has to clear such a file away when
  // it opens the world.
  std::ofstream(world + ".a1B2c3") << "left by a server that was killed";
  // Held by pointer so that the test can end this server at a moment of its own choosing.
  auto first = std::make_unique<Program>(world);
  EXPECT_FALSE(std::filesystem::exists(world + ".a1B2c3"));
  EXPECT_THROW(server::World(SOURCE_DIR "/server", world), server::WorldIsOpen);
  setenv("ISLAND_SERVER", first->address.c_str(), 1);
  isNewcomer = true;
  SignIn();
  EXPECT_EQ(Answer(New<UL_villagecp_user_save>(77, "7")).GetInt("code"), 0);
  // The first server is ended while the second is already starting, so the second may find the
  // world still taken and has to wait for it instead of giving up.
  std::jthread leaves([&] { first.reset(); });
  Program second(world);
  setenv("ISLAND_SERVER", second.address.c_str(), 1);
  // The clients still hold what belongs to the first server, so all three start anew before
  // signing in at the second.
  GSHttp::Clear(), GUCHttp::Clear(), GWHttp::Clear();
  SignIn();
  EXPECT_EQ(Me().mysave[77], "7");
  std::filesystem::remove_all(folder);
}

TEST(ServerFile, ADamagedWorldGivesWayToTheOneBeforeIt) {
  std::string folder = (std::filesystem::temp_directory_path() / "worldXXXXXX").string();
  ASSERT_TRUE(mkdtemp(folder.data()));
  std::filesystem::path file = folder + "/world.json";
  int uId = 0;
  {
    // The inner block closes this world before the file is damaged and opened again; a world that
    // is still open can't be opened twice.
    server::World world(SOURCE_DIR "/server", file);
    uId = world.NewPlayer(1).GetInt("uId");
    world.Account("a\"b", "c\\d");  // names that need quoting
    // The second save turns the first one into world.last.json, so that there is an older world to
    // fall back on.
    ASSERT_TRUE(world.Save() && world.Save());
  }
  // A copy that no World ever opens. Each round puts it back as the older file, so that one kind
  // of damage can't affect the next.
  std::string older = folder + "/world.last.json", sound = folder + "/sound.json";
  std::filesystem::copy(older, sound);
  // Covers text that breaks off, valid JSON that isn't a record, a player who is a number, and an
  // empty file.
  for (const char* damaged : {"{\"players\": {", "null", "[]", "{\"players\": {\"1001\": 5}}", ""}) {
    std::ofstream(file, std::ios::trunc) << damaged;
    std::filesystem::copy(sound, older, std::filesystem::copy_options::overwrite_existing);
    kit::ExpectError("can't read");
    server::World world(SOURCE_DIR "/server", file);
    // The player must be told that an older world was taken, and must still be in it.
    EXPECT_FALSE(world.TakeNews().IsNone()) << damaged;
    EXPECT_FALSE(world.Player(uId).IsNone()) << damaged;
  }
  std::filesystem::remove_all(folder);
}

TEST(ServerFile, OlderWorldsLoseNothingAndTheirCodesAreReadNoMore) {
  // Fields that used to lie openly in the player's record and now belong to the private part.
  constexpr const char* kMoved[] = {"auth",          "lastIds",    "training",      "loginGifts",
                                    "raids",         "cups",       "orders",        "lvTime",
                                    "roleSkillDeck", "vipRewards", "festivalTaken", "diamondLog"};
  std::string folder = (std::filesystem::temp_directory_path() / "worldXXXXXX").string();
  ASSERT_TRUE(mkdtemp(folder.data()));
  std::filesystem::path file = folder + "/world.json";
  std::ofstream old(file);
  old << R"({"players": {
    "505": {"uId": 505, "greeting": "你好", "level": 9, "social": {"card": {"msgs": [{"Id": 1}]}}},
    "1001": {"uId": 1001, "sex": 1, "uAvatar": "101", "sCode": "a1b7c9", "mypets": {"1": {"pId": 20801}},
             "petExchange": 7, "skyShop": 7, "social": {"card": {"msgs": [{"Id": 1}]}})";
  // The text above leaves the record of player 1001 open so that these fields can be added. The
  // three braces after the loop close the record, the players and the whole.
  for (const char* field : kMoved) old << ", \"" << field << "\": 7";
  old << "}}}";
  old.close();
  // The first round converts the old world and saves it, the second opens the result. Everything
  // must read the same again, so converting may not happen twice.
  for (bool isAgain : {false, true}) {
    SCOPED_TRACE(isAgain);
    server::World world(SOURCE_DIR "/server", file);
    BonDocument player = world.Player(1001), neighbour = world.Player(505), own = server::Private(player);
    for (const char* field : kMoved) EXPECT_EQ(own.GetInt(field), 7) << field;
    // petExchange and skyShop stay in the open record but under new names.
    for (const char* field : {"myPetExchange", "myDragonShop"}) EXPECT_EQ(player.GetInt(field), 7) << field;
    EXPECT_TRUE(player.Contains("myBreed")) << "what players have had since";
    EXPECT_TRUE(HasPiece(player.GetString("myPetsOnce", "").view(), ',', "20801")) << "the handbook has it";
    EXPECT_EQ(server::Greeting(neighbour), "你好");
    EXPECT_EQ(server::Private(neighbour).GetInt(server::kLearned), 9);
    int number = 0;  // of all boards
    // Both boards had a message with Id 1. Numbers now run across all boards, so the neighbour's
    // becomes 1 and the player's 2.
    for (const BonDocument& each : {neighbour, player})
      EXPECT_EQ(each[server::kPrivate]["social"]["card"]["msgs"][0]["Id"].AsInt(), ++number);
    // The code can still be checked against a guess, but its text must not turn up anywhere in the
    // player's record.
    EXPECT_TRUE(server::IsSecret(own, "sCode", "a1b7c9"));
    EXPECT_EQ(player.ToJsonString().find("a1b7c9"), std::string::npos);
    EXPECT_EQ(player.GetString("uAvatar"), "201") << "a girl's head";
    ASSERT_TRUE(world.Save());
  }
  std::filesystem::remove_all(folder);
}
