// What the game server takes for what it gives, and where it stops giving: a line for each price and limit.
#include <limits>
#include <set>

#include "core/text/split.h"
#include "data/seeds/building_type.h"
#include "data/seeds/server_config.h"
#include "data/seeds/social.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "net/requests/world.h"
#include "server/competition/competition.h"

namespace game {
namespace {

using server::BonDocument;
using server::BonValue;

// One row of the price table. Check writes the purse and the extras into the player, sends the
// request, then compares the code of the answer and whatever moved in the purse. A new price or
// limit takes a row here and no further code.
struct Rule {
  const char* says;
  // Made together with the whole table and not when its turn comes, so its arguments can't depend
  // on what earlier rows did.
  Ref<Base_Upload> asked;
  int code;
  // Has to match the text that Check builds: field, space, difference, joined by ", " in the order
  // of kPurse and without a plus for gains, such as "FBMoney -20, mana 40". Empty means that no
  // purse field moved, which is how a refusal shows that it cost nothing.
  const char* changes;                                // of the purse
  // Slashes lead through nested records: "mypets/4/pLevel" is a field of pet 4. These values are
  // written after the purse and may replace one of its amounts, as {"FBMoney", 35} does to make a
  // price of 36 too high.
  std::vector<std::pair<const char*, BonValue>> has;  // besides the purse that all begin with
};

class ServerRulesTest : public kit::ServerCallTest {
 protected:
  // Both the starting amounts and the whole of what Check watches; a change to a field that isn't
  // listed goes unnoticed. Some expected results hang on these numbers: a slot costs 5 diamonds at
  // 15 slots but 50 at 200, and the gold traded is that of level 60.
  const std::vector<std::pair<const char*, int>> kPurse = {
      {"level", 60},      {"money", 9'000'000}, {"FBMoney", 90'000},  {"goodsNum", 90'000},
      {"YueLi", 900'000}, {"mana", 50},         {"reputation", 9000}, {"monBallNum", 10},
      {"exStone", 90},    {"stuffNumMax", 15},  {"vipLevel", 10}};

  // Keeps the order of kPurse, so that Check can match amounts to field names by index.
  std::vector<int64_t> Purse() {
    std::vector<int64_t> amounts;
    ChangePlayer([&](const BonDocument& player) {
      for (auto& [field, amount] : kPurse) amounts.push_back(player.GetLong(field));
    });
    return amounts;
  }

  // Resets the purse before each row but nothing else. Whatever a row puts elsewhere, and whatever
  // its request leaves there, is still in place for the rows after it.
  void Check(const Rule& rule) {
    // All rows run through the same lines, so without this a failure would not tell which price is
    // wrong.
    SCOPED_TRACE(rule.says);
    ChangePlayer([&](BonDocument player) {
      for (auto& [field, amount] : kPurse) player.Set(field, amount);
      for (auto& [path, value] : rule.has) Put(player, path, value);
    });
    // Read back from the player instead of taken from kPurse, because the extras of the row may
    // have replaced an amount.
    auto before = Purse();
    EXPECT_EQ(Answer(rule.asked).GetInt("code"), rule.code);
    auto after = Purse();
    std::string changes;
    // For the gold trade, money goes from 9000000 to 9073000 and FBMoney from 90000 to 89998,
    // while the other fields are skipped as equal. The text becomes "money 73000, FBMoney -2".
    for (size_t i = 0; i < before.size(); ++i) {
      if (before[i] == after[i]) continue;
      changes += Concat(changes.empty() ? "" : ", ", kPurse[i].first, " ", after[i] - before[i]);
    }
    // Comparing the whole text catches a cost that nobody expected as well as a wrong price.
    EXPECT_EQ(changes, rule.changes);
  }
};

TEST_F(ServerRulesTest, EverythingHasItsPriceAndItsLimit) {
  // The key of the pet in mypets, so it must agree with the 4 that is written out in paths such as
  // "mypets/4/petNum".
  constexpr int kStarter = 4;
  // Its first piece, 0,1,100, is the one that the helper's row sends along with its request.
  const char* stage = "0,1,100;9,9,9;;501;1;0;";  // each helper was used nine times
  SignIn();
  // The order of the rows matters, since they share one player. The early harvest is refused
  // because the row before it has just planted, and the second guild because the first was
  // founded. The rows on lessons build on each other's open offers too. Times such as Now() + 3600
  // are taken here, so slightly less than an hour may be left when that row runs, and the price
  // must still come to 12.
  const Rule rules[] = {
      // the shop
      {"stamina", New<UL_villagecp_user_manaTrade>(0, 0), 0, "FBMoney -20, mana 40"},
      {"stamina, too often", New<UL_villagecp_user_manaTrade>(0, 0), 1, "", {{"usedManaTTimes", 99}}},
      {"gold grows with the level", New<UL_villagecp_user_goldTrade>(0, 0), 0, "money 73000, FBMoney -2"},
      {"gold, too often", New<UL_villagecp_user_goldTrade>(0, 0), 1, "", {{"usedGoldTTimes", 99}}},
      {"food, too often", New<UL_villagecp_user_goodsTrade>(), 1, "", {{"usedGoodsTTimes", 99}}},
      {"balls", New<UL_villagecp_user_monBall>(20), 0, "FBMoney -36, monBallNum 20"},
      {"no such pack", New<UL_villagecp_user_monBall>(21), 1, ""},
      {"not enough diamonds", New<UL_villagecp_user_monBall>(20), 1, "", {{"FBMoney", 35}}},
      {"stones", New<UL_villagecp_artifacts2_buyRefineStone>(20), 0, "FBMoney -72"},
      {"horns", New<UL_villagecp_chat_buyHorn>(10), 0, "FBMoney -45"},
      {"the first slot", New<UL_villagecp_user_buyStuffKnapsack>(0), 0, "FBMoney -5, stuffNumMax 1"},
      {"the dearest slot",
       New<UL_villagecp_user_buyStuffKnapsack>(0),
       0,
       "FBMoney -50, stuffNumMax 1",
       {{"stuffNumMax", 200}}},
      {"selling", New<UL_villagecp_stuff_sell>(0, 2, 801), 0, "money 40", {{"myGiftStuff/801", 2}}},
      {"selling too much", New<UL_villagecp_stuff_sell>(0, 2, 801), 1, "", {{"myGiftStuff/801", 1}}},
      {"a name card stays", New<UL_villagecp_stuff_sell>(0, 1, 981), 1, "", {{"myGiftStuff/981", 1}}},
      // pets
      {"a meal", New<UL_manorcp_pet2_feed>(nullptr, kStarter, 1), 0, "goodsNum -8"},
      {"no pet outgrows its owner",
       New<UL_manorcp_pet2_feed>(nullptr, kStarter, 99),
       1,
       "",
       {{"level", 3}, {"mypets/4/pLevel", 3}}},
      {"a star", New<UL_manorcp_pet2_upstar>(nullptr, kStarter), 0, "YueLi -100", {{"mypets/4/petNum", 99}}},
      {"a star without copies",
       New<UL_manorcp_pet2_upstar>(nullptr, kStarter),
       1,
       "",
       {{"mypets/4/petNum", 0}}},
      {"a lesson for which nothing is left",
       New<UL_villagecp_pettrain2_train>(kStarter, 4),
       1,
       "",
       {{"FBMoney", 39}, {"server/training/1/diamonds", 20}}},
      {"offers for gold wait for gold",
       New<UL_villagecp_pettrain2_train>(kStarter, 4),
       0,
       "",
       {{"money", 0}, {"FBMoney", 40}, {"server/training/2/gold", 500}}},
      {"nobody pays for a pet that has gone; the next roll pays the one before",
       New<UL_villagecp_pettrain2_train>(kStarter, 4),
       0,
       "FBMoney -20",
       {{"FBMoney", 60}, {"server/training/99/diamonds", 900}}},
      {"what can't be paid isn't saved",
       New<UL_villagecp_pettrain2_save>(kStarter, 4),
       1,
       "",
       {{"FBMoney", 19}}},
      {"but left", New<UL_villagecp_pettrain2_abandon>(kStarter), 0, "FBMoney -19", {{"FBMoney", 19}}},
      {"a hunter for diamonds", New<UL_villagecp_gacha_getPet>(1, 0), 0, "FBMoney -20"},
      {"a hunter for fame", New<UL_villagecp_gacha_getPet>(2, 0), 0, "reputation -200"},
      {"research", New<UL_villagecp_tech_uptech>(701), 0, "YueLi -60"},
      {"research above one's level",
       New<UL_villagecp_tech_uptech>(701),
       1,
       "",
       {{"myTech/701/techLevel", 60}}},
      {"a better radar", New<UL_villagecp_catch2_radaruplevel>(), 0, "FBMoney -10"},
      {"the best radar", New<UL_villagecp_catch2_radaruplevel>(), 1, "", {{"radarLevel", 99}}},
      // the village
      {"a crop",
       New<UL_villagecp_building_plant>(8001, 0, "5", 0),
       0,
       "money -20",
       {{"mybuildings/5/inputcId", 0}}},
      {"an early harvest", New<UL_villagecp_building_maturing>(0, "5", 0), 1, ""},
      {"a harvest",
       New<UL_villagecp_building_maturing>(0, "5", 0),
       0,
       "goodsNum 50",
       {{"mybuildings/5/settlementDate", 1}}},
      {"a better field",
       New<UL_villagecp_building_maturing>(0, "5", 0),
       0,
       "goodsNum 75",
       {{"mybuildings/5/inputcId", 8001}, {"mybuildings/5/bLevel", 3}}},
      {"an hour less",
       New<UL_manorcp_layout_acceleration>(0, 0, 3, 0),
       0,
       "FBMoney -12",
       {{"mybuildings/3/finishDate", server::Now() + 3600}}},
      {"room for gold", New<UL_villagecp_building_expand>(3, 0), 0, "exStone -1"},
      {"room without stones", New<UL_villagecp_building_expand>(3, 1), 1, "", {{"exStone", 0}}},
      // workshops and training
      {"artifacts need materials",
       New<UL_villagecp_artifacts2_forge>(121, 0),
       1,
       "",
       {{"mybuildings/99/bId", 3003}, {"mybuildings/99/bLevel", 1}}},
      {"or diamonds for them", New<UL_villagecp_artifacts2_forge>(121, 1), 0, "money -800, FBMoney -20"},
      {"no insurance where a failure costs no level",
       New<UL_villagecp_artifacts2_upLevel>(7, 1),
       0,
       "money -4200, YueLi -90",
       {{"myArtifacts/7/artifactsId", 121}, {"myArtifacts/7/artifactsLevel", 5}, {"myGiftStuff/900", 9}}},
      {"insurance",
       New<UL_villagecp_artifacts2_upLevel>(7, 1),
       0,
       "money -5450, FBMoney -10, YueLi -105",
       {{"myArtifacts/7/artifactsId", 121}, {"myArtifacts/7/artifactsLevel", 6}, {"myGiftStuff/900", 9}}},
      {"a place in the hatchery", New<UL_villagecp_breed_opencell>(2), 0, "FBMoney -50"},
      {"a magic place",
       New<UL_villagecp_magicspace2_buycell>(),
       0,
       "FBMoney -20",
       {{"myMagicSpace/cell1", 1}, {"myMagicSpace/cell2", 1}}},
      {"the dearest magic",
       New<UL_villagecp_magicspace2_refreshNPC>(),
       0,
       "FBMoney -20",
       {{"myMagicSpace/refNPCTimes", 99}}},
      {"one meditation too many",
       New<UL_villagecp_meditation2_meditation>(),
       1,
       "",
       {{"myMeditation/meditationTimes", 99}}},
      // more tries
      {"a helper's highest price",
       New<UL_villagecp_treasure2_useItem>(1, "0,1,100"),
       0,
       "FBMoney -30",
       {{"myTreasure/file", stage}}},
      {"one more fight", New<UL_villagecp_ladder_buyTimes>(), 0, "FBMoney -10"},
      {"no more fights", New<UL_villagecp_ladder_buyTimes>(), 1, "", {{"myLadder/buyTimes", 99}}},
      {"more cards than a day has",
       New<UL_villagecp_daylottery_lottery>(std::numeric_limits<int>::max()),
       1,
       "",
       {{"usedDayLTimes", 1}}},
      // others
      {"flowers get dearer", New<UL_villagecp_nameCard_sendFlower>(0, 520, 3, 0), 0, "FBMoney -18, mana 15"},
      {"no flowers", New<UL_villagecp_nameCard_sendFlower>(0, 520, 0, 0), 1, ""},
      {"an offering", New<UL_villagecp_worship2_worship>(1), 0, "YueLi -50, reputation 6"},
      {"one offering too many", New<UL_villagecp_worship2_worship>(1), -1, "", {{"myWorship/wTimes", 99}}},
      {"a guild of one's own", New<UL_villagecp_guild_create>("新的公会"), 0, "money -20000"},
      {"a second guild", New<UL_villagecp_guild_create>("另一个公会"), 1, ""},
      {"a dragon's last form",
       New<UL_villagecp_dragon_evolution>(kStarter),
       0,
       "money -300000",
       {{"mypets/4/pId", 10212},
        {"mypets/4/pLevel", 45},
        {"myGiftStuff/999", 40},
        {"myGiftStuff/20211", 20}}},
  };
  // A failed expectation doesn't end the loop, so one broken row can make later rows fail that
  // rely on what it should have left. Look at the first failure first.
  for (const Rule& rule : rules) Check(rule);
}

// Draws partners, ships and ores many times at building levels 1 and 3 and collects which kinds
// turn up. Level 1 must give exactly {1} and level 3 exactly {1, 2, 3}.
TEST_F(ServerRulesTest, BuildingsOpenWhatTheirLevelsPromise) {
  SignIn();
  ChangePlayer([](BonDocument player) {
    // The records have to be missing at the start, otherwise the test would not show that they are
    // made for a player who lacks them.
    for (const char* record : {"myMine", "myFurnace"}) EXPECT_FALSE(player.Contains(record)) << record;
  });
  for (int level : {1, 3}) {
    for (int bId : {Building_贸易站, Building_矿井, Building_镖局, Building_历练塔}) Build(bId, level);
    // Fresh sets for each level, so that a kind drawn at level 1 can't hide that it is missing at
    // level 3.
    std::set<int> partners, ships, ores;
    // Enough rounds to make chance harmless: if three kinds are equally likely, one of them is
    // still missing after 40 draws about three times in ten million.
    for (int i = 0; i < 40; ++i) {
      ChangePlayer([](BonDocument player) {
        player.Set("vipLevel", 10);
        // Puts the trade, the escort and the count of map resets back to the same state for each
        // round, so that the three requests below can be repeated. An end date of 1 is long past.
        // The first pair is spelled out because the type of the others follows from it.
        for (auto [path, value] : {std::pair("myTrade/endDate", 1),
                                   {"myTrade/isAward", 0},
                                   {"myEscort/money", 1},
                                   {"myMine/resetMapTimes", 0}})
          Put(player, path, value);
      });
      Answer(New<UL_villagecp_trade_gettradeaward>());
      Answer(New<UL_villagecp_escort_finishEscort>());
      Answer(New<UL_villagecp_mine_resetMap>("", 0));
      ChangePlayer([&](const BonDocument& player) {
        // The three kinds are numbered differently in the data and are brought to 1, 2, 3 here:
        // partner 161 becomes 1, ship 0 becomes 1, and ore 811 becomes 1.
        partners.insert(player["myTrade"]["NPCId"].AsInt() - 160);
        ships.insert(player["myEscort"]["NPCId"].AsInt() + 1);
        // Pieces are parted by semicolons, and the ore's id is the first number after the colon: a
        // piece like "3:812,1" would give 812 and so kind 2.
        auto found = SplitFilled(player["myMine"]["speStuff"].AsString().view(), ';');
        EXPECT_EQ(found.size(), 5u);
        for (std::string_view ore : found)
          ores.insert(SplitInts(ore.substr(ore.find(':') + 1), ',')[0] - 810);
      });
    }
    std::set<int> all;
    for (int kind = 1; kind <= level; ++kind) all.insert(kind);
    // Equal sets test both directions: a promised kind that doesn't come fails, and so does one
    // that comes before its level.
    EXPECT_EQ(partners, all);
    EXPECT_EQ(ships, all);
    EXPECT_EQ(ores, all);
  }
  ChangePlayer([](BonDocument player) { EXPECT_GT(player["myFurnace"]["doorIdMax"].AsInt(), 0); });
}

TEST_F(ServerRulesTest, EachNewLevelBringsTenDiamonds) {
  ChangePlayer([](BonDocument player) {
    // The experience is put in without its levels. Planting is the request that makes the server
    // settle them, and for that the field must be empty, hence inputcId 0.
    player.Set("levelExp", 5000);
    player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0);
  });
  int diamonds = AtServer("FBMoney");
  EXPECT_EQ(Answer(New<UL_villagecp_building_plant>(8001, 0, "5", 0)).GetInt("code"), 0);
  // Several levels have to come at once, or a reward that is paid once per request would pass for
  // one that is paid per level.
  EXPECT_GT(AtServer("level"), 2);
  // Counts from level 1, where this player starts. Reaching level 4, for instance, means three new
  // levels and 30 diamonds.
  EXPECT_EQ(AtServer("FBMoney") - diamonds, 10 * (AtServer("level") - 1));
}

// Worlds that were saved when levels cost more.
TEST_F(ServerRulesTest, TheLoginGivesTheLevelsThatAreDue) {
  ChangePlayer([](BonDocument player) { player.Set("levelExp", 5000); });
  int diamonds = AtServer("FBMoney");
  // No request that earns experience is sent here, so the levels must come from signing in again.
  Reload();
  EXPECT_GT(Me().level, 2);
  // What is left must be less than the next level costs, or another level would still be due.
  EXPECT_LT(Me().levelExp, Me().uplevelExp);
  EXPECT_EQ(Me().FBMoney - diamonds, 10 * (Me().level - 1));
  int level = Me().level;
  // A second login must find nothing more to give; experience that wasn't spent the first time
  // would show here as further levels.
  Reload();
  EXPECT_EQ(Me().level, level);
}

TEST_F(ServerRulesTest, TheHighestLevelIsTheLast) {
  ChangePlayer([](BonDocument player) {
    // One level below the end, with far more experience than that level needs, so that only the
    // limit can stop the climb at 120.
    player.Set("level", 119);
    player.Set("levelExp", 999999);
    player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0);
  });
  Answer(New<UL_villagecp_building_plant>(8001, 0, "5", 0));
  EXPECT_EQ(AtServer("level"), 120);
  int held = AtServer("levelExp");
  EXPECT_LE(held, AtServer("uplevelExp"));
  // The first planting filled the field, and it has to be empty again for the second to be
  // accepted.
  ChangePlayer([](BonDocument player) { player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0); });
  EXPECT_EQ(Answer(New<UL_villagecp_building_plant>(8001, 0, "5", 0)).GetInt("code"), 0);
  // At the last level planting still succeeds, but the experience stays where it was instead of
  // piling up.
  EXPECT_EQ(AtServer("levelExp"), held);
}

// The client asks for another head once it has heard the answer. It may have been closed by then.
TEST_F(ServerRulesTest, WhoseSexHasChangedHasAHeadOfTheOtherSet) {
  SignIn();
  // Returns the head that the server holds after the request, not the one that the client shows,
  // because the client may be gone before it asks for another. The caller names the client because
  // the two requests used below go through different ones.
  auto headAfter = [&](const Ref<Base_Upload>& asked, HttpClient* to) {
    EXPECT_EQ(Answer(asked, to).GetInt("code"), 0);
    String head;
    ChangePlayer([&](const BonDocument& player) { head = player.GetString("uAvatar"); });
    return head;
  };
  auto introduce = [&](SD_SexEnum sex) {
    return headAfter(New<UL_user_base_updateBaseInfo>(nullptr, sex, nullptr, "0", "0", 0),
                     GWHttp::Instance());
  };
  EXPECT_EQ(introduce(SD_SexEnum::女), "201");
  ChangePlayer([](BonDocument player) {
    // Another head of the set that begins with 2, which tells a head that was chosen from the
    // "201" that the server gives. The card is what the change of name below will use up.
    player.Set("uAvatar", "204");
    player.EnsureBonDocument("myGiftStuff").Set(Concat(SD_AllSeeds2::改名卡Id), 1);
  });
  EXPECT_EQ(introduce(SD_SexEnum::女), "204") << "his choice stays";
  // Changes the sex along with the name. Head 204 belongs to the other set, so "101" has to take
  // its place.
  auto rename = New<UL_villagecp_user_changeUserName>("小石头", int(SD_SexEnum::男), SD_AllSeeds2::改名卡Id);
  EXPECT_EQ(headAfter(rename, GSHttp::Instance()), "101");
}

TEST_F(ServerRulesTest, AFullGuildTakesNoApplications) {
  SignIn();
  int full = 0;
  WithPlayer([&](server::Call& call) {
    BonDocument guild = server::GuildsByRank(call.world)[0];
    full = guild.GetInt("gId");
    // Fills the guild directly in the world, without requests. The size is read anew in each round
    // because AddMember changes it; a guild that is full already gets nobody.
    for (int uId = 9000; int(server::MembersOf(guild).size()) < server::MostMembers(guild); ++uId)
      server::AddMember(guild, uId, server::kMember);
  });
  EXPECT_EQ(Answer(New<UL_villagecp_guild_join>(full)).GetInt("code"), 1);
}

// The first number is one's own and the second the rival's. Equal rivals bring 16, and a gap of
// 100 moves that by 5 either way, to 21 or 11.
TEST(ServerRules, BeatingAStrongerRivalBringsMoreCups) {
  EXPECT_EQ(server::CupsFor(100, 100), 16);
  EXPECT_EQ(server::CupsFor(100, 200), 21);
  EXPECT_EQ(server::CupsFor(200, 100), 11);
  // The ends are capped: at 5 cups for each 100, a gap of 5000 would give 266, yet 30 is the most
  // and 6 the least.
  EXPECT_EQ(server::CupsFor(0, 5000), 30);
  EXPECT_EQ(server::CupsFor(5000, 0), 6);
}

TEST_F(ServerRulesTest, WhoSentFlowersSentSome) {
  constexpr int kNewcomer = 501;
  WithPlayer([&](server::Call& call) {  // as in older worlds
    // Written straight into the world, since a request to send 0 flowers is refused, as the row
    // "no flowers" shows.
    server::GiveFlowers(call.world, call.world.Player(kNewcomer), call.me, 0, server::Now());
  });
  int logs = 0;
  for (int uId = kNewcomer; uId < kNewcomer + 32; ++uId) {
    BonDocument card =
        Answer(New<UL_villagecp_nameCard_getFlowerLogs>(1, uId, 0))["myNameCard"].AsBonDocument();
    for (const BonValue& log : card["myflower"]["logs"].AsBonArray()) {
      EXPECT_GT(log["count"].AsInt(), 0) << uId;
      ++logs;
    }
  }
  // Without a lower bound the test would also pass if there were no logs at all. More than 32 from
  // 32 players means more than one each on average.
  EXPECT_GT(logs, 32);
}

TEST_F(ServerRulesTest, StrangersOfTheSameLevelAreSuggestedFirst) {
  ChangePlayer([](BonDocument player) { player.Set("level", 30); });
  std::vector<int> apart;
  // Keeps the distances in the order of the answer. Levels 29, 31 and 33 give 1, 1, 3 and pass; 33
  // before 29 gives 3, 1 and fails.
  for (const BonValue& found : Answer(New<UL_user_friend_getRecommend>(1))["matchUser"].AsBonArray())
    apart.push_back(std::abs(found["level"].AsInt() - 30));
  // An empty list counts as sorted too, so a few suggestions are required.
  EXPECT_GT(apart.size(), 3u);
  EXPECT_TRUE(std::ranges::is_sorted(apart));
}

// A success that brings nothing is asked for again, and then it is an error.
TEST_F(ServerRulesTest, AnEmptyAnswerIsNone) {
  SignIn();
  // Three empty answers in a row, each with its own error, use up the client's tries; then the
  // caller must hear of it.
  server.Misbehave("villagecp/user/monBall", server::LocalServer::Fault::Empty, 3);
  for (int i = 0; i < 3; ++i) ExpectError("下行数据解析错误");
  // Begins as a success, so that the -1 at the end can only come from the callback.
  int code = 0;
  bool done = false;
  GSHttp::Instance()
      ->Send(New<UL_villagecp_user_monBall>(20),
             [&](GameCmdContext& ctx) {
               code = ctx.code;
               done = true;
             })
      ->DontShowError();
  // The callback writes to locals of this test, so the test must not end before it has run.
  WaitForAnswer([&] { return done; });
  EXPECT_EQ(code, -1);
}

}  // namespace
}  // namespace game
