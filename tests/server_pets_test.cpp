// What the local server does with pets, merchants and the exchange while days and levels pass.
#include <cmath>
#include <map>
#include <memory>
#include <set>

#include "core/text/split.h"
#include "data/player/building.h"
#include "data/player/gem.h"
#include "data/player/pet.h"
#include "data/player/pet_market.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/pets.h"
#include "kit/calls.h"
#include "net/requests/manor.h"
#include "net/requests/village_a_to_f.h"
#include "net/requests/village_g_to_m.h"
#include "net/requests/village_n_to_y.h"
#include "server/events.h"
#include "server/pets/pets.h"
#include "server/social/social.h"
#include "shop/market/consign.h"

namespace game {
namespace {

using server::BonArray;
using server::BonDocument;

class ServerPetsTest : public kit::ServerCallTest {
 protected:
  // Asks the server for the present event's species and returns them as a set, so that two events
  // can be compared whatever the order.
  std::set<int> Visitors() {
    std::set<int> species;
    for (const auto& visitor :
         Answer(New<UL_villagecp_catch2_getInfo>(0, 0))["myCatch"]["actAllPets"].AsBonArray())
      species.insert(visitor["pId"].AsInt());
    return species;
  }
  // Seconds until the present event ends.
  int UntilTheVisitorsLeave() {
    int end = 0;
    // Reads the end from the world itself and returns the distance from now, which is what a
    // TurnClock takes.
    server.WithWorld([&](server::World& world) { end = server::WindowOf(world, "mapActPet").end; });
    return end - server::Now();
  }
};

TEST_F(ServerPetsTest, RareVisitorsAreFoundUntilTheirEventEnds) {
  SignIn();
  std::set<int> visitors = Visitors(), found;
  ASSERT_TRUE(!visitors.empty() && visitors.size() <= 3);
  for (int i = 0; i < 60; ++i) {
    // Ends the wait between two searches, which would otherwise stop the loop after the first one.
    ChangePlayer([](BonDocument player) { player["myCatch"].AsBonDocument().Set("cdEndTime", 0); });
    BonDocument reply = Answer(New<UL_villagecp_catch2_search>(0, 0, 0));
    for (const auto& pet : reply["myCatch"]["pets"].AsBonArray()) found.insert(pet["pId"].AsInt());
  }
  for (int species : visitors) EXPECT_TRUE(found.contains(species)) << species;
  // One second past the end is enough for the next event to have begun, and none of its species
  // may be from the last.
  server::TurnClock later(UntilTheVisitorsLeave() + 1);
  for (int species : Visitors()) EXPECT_FALSE(visitors.contains(species)) << species;
}

TEST_F(ServerPetsTest, OnlyInALessonNothingGetsAway) {
  constexpr int kTask = 50001, kLesson = 60003, kMarker = 78;
  SignIn();
  // Takes away the wait before it searches. The catch record is created if the player has none
  // yet.
  auto search = [this](int mission) {
    ChangePlayer([](BonDocument player) { player.EnsureBonDocument("myCatch").Set("cdEndTime", 0); });
    return Answer(New<UL_villagecp_catch2_search>(0, 0, mission))["myCatch"]["pets"].AsBonArray();
  };
  auto catchAll = [this](const BonArray& pets) {
    int caught = 0;
    // A catch that succeeds is known by newPets in the reply; when the pet gets away, that entry
    // is missing.
    for (const auto& pet : pets)
      caught += Answer(New<UL_villagecp_catch2_catch>(pet["Id"].AsInt(), false, 1)).Contains("newPets");
    return caught;
  };
  int met = 0, caught = 0;
  for (int i = 0; i < 20; ++i) {
    BonArray pets = search(kTask);
    met += pets.Count(), caught += catchAll(pets);
  }
  // Outside a lesson some have to be caught and some have to escape, so both ends are ruled out
  // over twenty searches.
  EXPECT_GT(caught, 0);
  EXPECT_LT(caught, met);

  for (int level = 1; level <= 6; ++level) {
    ChangePlayer([&](BonDocument player) { player.Set("radarLevel", level); });
    BonArray pets = search(kLesson);
    std::vector<Vec2> places;
    for (const auto& pet : pets) {
      EXPECT_LT(MainData::sd_allseeds()->pet_map().Get(pet["pId"].AsInt())->rare, 2);
      // The angle comes in hundredths of a degree: 9000 becomes half of pi. The easier a pet is to
      // catch, the nearer it stands to the middle: a rate of 60 puts it at 40 * 2.3 = 92.
      float angle = pet["angle"].AsFloat() / 18000 * 3.1416f, way = (100 - pet["catchRate"].AsFloat()) * 2.3f;
      // Sine for x and cosine for y, so that an angle of 0 points along the y axis.
      Vec2 place = Vec2{std::sin(angle), std::cos(angle)} * way;
      for (Vec2 other : places)
        EXPECT_GE(std::max(std::abs(place.x - other.x), std::abs(place.y - other.y)), kMarker) << level;
      places.push_back(place);
    }
    EXPECT_EQ(catchAll(pets), pets.Count());
  }
}

TEST_F(ServerPetsTest, ANewSpeciesJoinsAtTheLevelItWasMetAt) {
  ChangePlayer([](BonDocument player) {
    player.Set("level", 60);
    player.Set("mypets", BonDocument{});
  });
  Reload();
  // The client's pets are emptied too, or those it had before would be counted with the ones
  // caught below.
  Me().mypets = {};
  BonArray met = Answer(New<UL_villagecp_catch2_search>(0, 0, 60003))["myCatch"]["pets"].AsBonArray();
  std::map<int, int> levels;
  for (const auto& pet : met) {
    // emplace keeps the first level for a species and ignores later ones. That is the rule being
    // tested: the first catch decides the level, and further ones of the same kind don't make a
    // new entry.
    levels.emplace(pet["pId"].AsInt(), pet["pLevel"].AsInt());
    Answer(New<UL_villagecp_catch2_catch>(pet["Id"].AsInt(), false, 1));
  }
  EXPECT_EQ(Me().mypets.Count(), int(levels.size()));
  for (auto [id, pet] : Me().mypets) EXPECT_EQ(pet->pLevel, levels[pet->pId]);
  kit::ExpectSameBooks(server);
}

TEST_F(ServerPetsTest, AQuickCatchGoesIntoTheBagAndLeavesNothingOnTheRadar) {
  SignIn();
  int kinds = Me().mypets.Count();
  BonDocument reply = Answer(New<UL_villagecp_catch2_fastcatch>(3, 0, 0, 0, 0, 0));
  // The reply names the pets so that the client can show them, but they are already in the bag.
  // Asked again at the end, the server must have none left on the radar.
  EXPECT_GE(reply["myCatch"]["pets"].AsBonArray().Count(), 6);
  EXPECT_GT(Me().mypets.Count(), kinds);
  kit::ExpectSameBooks(server);
  EXPECT_EQ(Answer(New<UL_villagecp_catch2_getInfo>(0, 0))["myCatch"]["pets"].AsBonArray().Count(), 0);
}

TEST_F(ServerPetsTest, ASpeciesIsKnownAfterItsLastPetHasGone) {
  SignIn();
  Ref<TD_Pet> first = Me().mypets.Get(1);
  int species = first->pId;
  ChangePlayer([](BonDocument player) { player["mypets"]["1"].AsBonDocument().Set("mybId", 0); });
  // Leaves a training offer open for the pet that is about to go. It has to disappear together
  // with the pet.
  Answer(New<UL_villagecp_pettrain2_train>(1, 1));
  EXPECT_EQ(Answer(New<UL_villagecp_petfragment_decompose>(1)).GetInt("code"), 0);
  EXPECT_EQ(Answer(New<UL_villagecp_pettrain2_getInfo>())["mypetsTrain"].AsBonArray().Count(), 0);
  // Emptied so that pet 1 would come back with the reload if the server still had it.
  Me().mypets = {};
  Reload();
  EXPECT_FALSE(Me().mypets.Get(1));
  EXPECT_TRUE(HasPiece(Me().myPetsOnce, ',', Concat(species)));
  // What somebody holds can be noted, and nothing else.
  int held = Me().mypets.Get(2)->pId;
  ChangePlayer([](BonDocument player) { player.Set("myPetsOnce", ""); });
  // Of the two species named, only the first belongs to a pet the player has. The other one must
  // not find its way into the list.
  Answer(New<UL_manorcp_pet_addPetsOnce>(1, Concat(held, ",10999")));
  EXPECT_EQ(Me().myPetsOnce.str(), std::string(Concat(held)));
}

// An earlier training offer would undo what the heir inherits, and its home earned with the pet as it was.
TEST_F(ServerPetsTest, AnHeirBeginsAnew) {
  ChangePlayer([](BonDocument player) {
    player.Set("money", 100000), player.Set("YueLi", 10000), player.Set("level", 60);
    player["mypets"]["2"].AsBonDocument().Set("pLevel", 50);
    // Sets the building back to an hour ago with nothing settled, so that it has gold waiting
    // whose amount depends on the pet working there.
    player["mybuildings"]["3"].AsBonDocument().Set("settlementMoney", 0);
    player["mybuildings"]["3"].AsBonDocument().Set("settlementDate", server::Now() - 3600);
  });
  SignIn();
  auto gold = [this] { return Me().mybuildings.Get(3)->GetBuildMoney(); };
  Answer(New<UL_villagecp_pettrain2_train>(1, 1));
  // Noted before the succession. The gold must come out the same afterwards, although the pet has
  // another level by then; the two units of tolerance are for the seconds that pass in between.
  int earned = gold();
  EXPECT_EQ(Answer(New<UL_villagecp_succession_succession>(2, 1, 0)).GetInt("code"), 0);
  EXPECT_EQ(Answer(New<UL_villagecp_pettrain2_getInfo>())["mypetsTrain"].AsBonArray().Count(), 0);
  Reload();
  // The heir is pet 1. It comes to 40 from a predecessor of level 50.
  EXPECT_EQ(Me().mypets.Get(1)->pLevel, 40);
  // Without any gold the comparison on the next line would hold for nothing at all.
  EXPECT_GT(earned, 0);
  EXPECT_NEAR(gold(), earned, 2);
}

TEST_F(ServerPetsTest, ACopyServesWhatItsSpeciesHasBecome) {
  constexpr int kDragonKing = 10215, kOldDragon = 10210, kHatchling = 10211, kGrown = 10212;
  constexpr struct {
    int owned, comes;
    bool isCopy;
  } kCases[] = {{kDragonKing, kOldDragon, true},
                {kOldDragon, kDragonKing, false},
                {kGrown, kHatchling, true},
                {kOldDragon, kHatchling, false}};
  for (auto [owned, comes, isCopy] : kCases) {
    SCOPED_TRACE(Concat(owned, " ", comes));
    WithPlayer([&](server::Call& call) {
      // Starts each case with an empty collection, so that the one species owned decides the
      // result.
      call.me.Set("mypets", BonDocument{});
      server::GainPet(call, owned);
      BonDocument won = server::WinPet(call, comes, 2);
      // An earlier form of what the player owns adds to that pet's number, and the two that were
      // won give petNum 2. A later form, or one of another line, enters as a pet of its own.
      EXPECT_EQ(won.GetInt("pId"), isCopy ? owned : comes);
      EXPECT_EQ(won.GetInt("petNum"), isCopy ? 2 : 1);
      EXPECT_EQ(won.GetInt("isNew"), isCopy);
    });
  }
}

TEST_F(ServerPetsTest, HuntersBringEachKindOfFragments) {
  constexpr int kHunts = 1500;
  std::map<int, int> brought;
  WithPlayer([&](server::Call& call) {
    for (int i = 0; i < kHunts; ++i) {
      // Each hunt gets a new player with full funds. A single one would run out of diamonds or
      // reputation long before 1500 hunts.
      BonDocument me{{"FBMoney", 1000}, {"reputation", 1000}, {"mygacha", BonDocument{{"fbCount2", 1}}}};
      server::Call hunt{call.world, {{"type", 2}}, me, ""};
      // Calls the route's handler directly with the made-up player, so nothing is written to the
      // account of the test.
      BonDocument reply = (*server::FindRoute("gs", "villagecp/gacha/getPet"))(hunt);
      for (const auto& fragments : reply["newPetFragments"].AsBonArray())
        ++brought[fragments["psId"].AsInt()];
    }
  });
  // A kind that was never brought reads as 0 from the map and fails the check, where a plain
  // lookup might pass over it.
  for (int green = 6002; green <= 6007; ++green) EXPECT_GT(brought[green], 8) << green;
}

TEST_F(ServerPetsTest, TheGemMerchantComesWithHisTaskAndAgainWithTheLevel) {
  auto draw = [this] { return Answer(New<UL_villagecp_gem_luckyDraw>()).GetInt("code"); };
  ChangePlayer([](BonDocument player) { player.Set("level", 9), player.Set("FBMoney", 9000); });
  EXPECT_EQ(draw(), 1) << "nobody has built a jewellery";
  // These nine days go by before the merchant has come. They must not be taken off his seven.
  server::TurnClock days(9 * kDay);
  Reload();
  EXPECT_EQ(Answer(New<UL_villagecp_mission_finishMission>("", 50014, 0)).GetInt("code"), 0);
  EXPECT_EQ(Me().myGemMachine->GetRemainDay(), 7) << "his days begin only now";
  EXPECT_EQ(draw(), 0);
  // Nine days are more than his seven, so the draw is refused again until level 15 brings him
  // back.
  server::TurnClock more(9 * kDay);
  Reload();
  EXPECT_EQ(draw(), 1) << "he has left";
  ChangePlayer([](BonDocument player) { player.Set("level", 15); });
  EXPECT_EQ(draw(), 0) << "right after the new level";
}

TEST_F(ServerPetsTest, TheLessonsTrainingTakesNothingAway) {
  for (bool isPupil : {true, false}) {
    ChangePlayer([=](BonDocument player) {
      player.Set("money", 100000);
      // The one mission that differs between the two texts decides whether the player still counts
      // as a pupil.
      player["myMission"].AsBonDocument().Set("finished", isPupil ? "60055" : "60055,60101");
      for (const char* value : {"WuLi", "JueJi", "FaShu"})
        player["mypets"]["1"].AsBonDocument().Set(value, 10);
    });
    int losses = 0;
    for (int i = 0; i < 20; ++i) {
      BonDocument offer = Answer(New<UL_villagecp_pettrain2_train>(1, 1));
      // Counts the offered values that are no better than the present 10. A pupil may see none in
      // 20 offers of three values each; after the lesson there has to be at least one.
      for (const char* value : {"WuLi2", "JueJi2", "FaShu2"}) losses += offer.GetInt(value) <= 10;
    }
    EXPECT_EQ(losses == 0, isPupil) << losses;
  }
}

TEST_F(ServerPetsTest, TheSkyShopShowsEachThingOnce) {
  ChangePlayer([](BonDocument player) { player.Set("FBMoney", 100000); });
  for (int i = 0; i < 20; ++i) {
    BonDocument shop = Answer(New<UL_villagecp_dragon_refreshShop>())["myDragonShop"].AsBonDocument();
    std::set<std::string> things;
    // Kept in a variable of its own, because the pieces that Split returns look into this text and
    // need it to stay.
    String items = shop.GetString("items");
    for (std::string_view entry : Split(items.view(), '|')) {
      things.insert(std::string(Split(entry, ':')[0]));
      if (!entry.starts_with("981:")) continue;  // a name card: the bag doesn't sell it, and it isn't cheap
      // An entry reads as id, colon, count, comma, price. The first four characters are cut off,
      // and 981:4,100 would leave a count of 4 and a price of 100, which is 25 for each.
      auto countAndPrice = SplitInts(entry.substr(4), ',');
      EXPECT_EQ(countAndPrice[1], 25 * countAndPrice[0]);
    }
    EXPECT_EQ(things.size(), 8u) << items.str();
  }
}

// Neighbours pay at most twice the least price.
TEST_F(ServerPetsTest, NobodyEarnsByBuyingAndSelling) {
  for (int renewal = 0; renewal < 5; ++renewal) {
    // Without an exchange on record, the next request has to make up new offers. Five rounds thus
    // look at five different sets.
    ChangePlayer([](BonDocument player) { player.Set("myPetExchange", BonDocument{}); });
    BonDocument offers =
        Answer(New<UL_villagecp_petExchange_getInfo>())["myPetExchange"]["reSells"].AsBonDocument();
    for (const auto& offer : offers) {
      auto seed = MainData::sd_allseeds()->pet_map().Get(offer.value["pId"].AsInt());
      // As neighbours never pay more than twice the least price, an offer at or above that can't
      // be sold on to them at a profit.
      EXPECT_GE(offer.value["price"].AsInt(), 2 * LeastPrice(*seed)) << seed->pId;
    }
  }
}

TEST_F(ServerPetsTest, TheExchangesFeeIsNeverMoreThanItSays) {
  // The fee is a tenth, rounded down in the player's favour: 15 / 10 leaves 1, so 14 are paid out,
  // and a price of 2 costs no fee at all.
  for (auto [price, earned] : {std::pair(2, 2), {15, 14}, {50, 45}}) {
    ChangePlayer([&](BonDocument player) {
      // Status 2 marks the offer as sold, so its money can be collected without waiting for a
      // buyer. The 0 in mySellIds is a cell without an offer.
      BonDocument offer{{"sellId", 7}, {"pId", 10101}, {"num", 1}, {"price", price}, {"status", 2}};
      player.Set("myPetExchange", BonDocument{{"mySellIds", "7,0"}, {"mySells", BonDocument{{"7", offer}}}});
    });
    int before = AtServer("FBMoney");
    EXPECT_EQ(Answer(New<UL_villagecp_petExchange_finishSell>(7)).GetInt("code"), 0);
    EXPECT_EQ(AtServer("FBMoney") - before, earned);
  }
}

// The neighbours have 400 diamonds for a player's monsters, and 50 more each day.
class SalesTest : public ServerPetsTest {
 protected:
  static constexpr int kPrice = 4;  // the most that they pay for a common one
  void SetUp() override {
    ServerPetsTest::SetUp();
    // So many copies that no test here runs out of them, whatever number it offers.
    ChangePlayer([](BonDocument player) { player["mypets"]["1"].AsBonDocument().Set("petNum", 9999); });
    Reload();
    Answer(New<UL_villagecp_petExchange_getInfo>());
  }
  void Pass(int seconds) {
    // The clocks are kept until the test ends, as a clock that is destroyed takes its time back.
    // Each call therefore adds to the ones before.
    passed_.push_back(std::make_unique<server::TurnClock>(seconds));
    Reload();
  }
  void Offer(int cell, int count, int price = kPrice) {
    EXPECT_EQ(Answer(New<UL_villagecp_petExchange_sellPet>(cell, 1, count, price, "")).GetInt("code"), 0);
  }
  // Cells count from 1, the ids in the list from 0. For a cell without an offer the result is
  // empty, which the callers use to see whether it is free.
  Ref<TD_PetExchangeSell> In(int cell) {
    auto ids = SplitInts(Me().myPetExchange->mySellIds.view(), ',');
    return Me().myPetExchange->mySells.Get(ids[size_t(cell) - 1]);
  }
  int Collect(int cell) {  // diamonds; none while nobody has bought
    int before = AtServer("FBMoney");
    // The cell must hold an offer, since its id is read without a check.
    Answer(New<UL_villagecp_petExchange_finishSell>(In(cell)->sellId));
    return AtServer("FBMoney") - before;
  }
  std::vector<BonDocument> Letters() {
    std::vector<BonDocument> letters;
    ChangePlayer([&](BonDocument player) {
      // showType 4 is the kind of letter that tells about a sale; the others are left out.
      for (const auto& letter : server::Social(player)["letters"].AsBonArray())
        if (letter["showType"].AsInt() == 4) letters.push_back(letter.AsBonDocument());
    });
    return letters;
  }

 private:
  std::vector<std::unique_ptr<server::TurnClock>> passed_;
};

TEST_F(SalesTest, SpareMonstersBringNoMoreThanTheNeighboursHave) {
  int earned = 0;
  for (int i = 0; i < 30; ++i) {  // five hours
    for (int cell : {1, 2}) {
      if (!In(cell)) Offer(cell, 99);
    }
    Pass(10 * kMinute + 1);
    for (int cell : {1, 2}) earned += Collect(cell);
  }
  EXPECT_GT(earned, 300);
  // Five hours can run across midnight, so one daily 50 may have come on top of the 400. The fee
  // keeps the player's share below the sum.
  EXPECT_LE(earned, 400 + 50);
  int most = earned;
  for (int day = 0; day < 10; ++day) {
    Pass(kDay);
    for (int cell : {1, 2}) {
      // Collected first, because this is what frees the cell for the next offer.
      earned += Collect(cell);
      if (!In(cell)) Offer(cell, 99);
    }
  }
  // Of the 50 diamonds a day 45 are left after the fee. The tolerance of 50 allows for money left
  // from the start and for an offer still open at the end.
  EXPECT_NEAR(earned - most, 10 * 45, 50) << "ten days";
}

TEST_F(SalesTest, TheyBuyAsManyAsTheyCanPayAndTheRestComesHome) {
  const int kSpecies = Me().mypets.Get(1)->pId, owned = Me().getMyPetCountByPID(kSpecies);
  Offer(1, 95);  // 380 diamonds
  Offer(2, 99);
  Pass(11 * kMinute);
  EXPECT_EQ(In(1)->status, 2);
  EXPECT_EQ(In(2)->status, 1) << "20 diamonds are left, and nobody comes for five of them";
  EXPECT_EQ(Collect(1), 342);
  // Three at 4 make 12 of the 20 diamonds that are left, and 8 remain.
  Offer(1, 3);
  Pass(11 * kMinute);
  EXPECT_EQ(In(1)->status, 2) << "these they can pay";
  Pass(kDay);
  const TD_PetExchangeSell& offer = *In(2);
  EXPECT_EQ(offer.status, 2);
  EXPECT_EQ(offer.num + offer.left, 99);
  // The 8 that remained and the new day's 50 make 58, enough for 14 at 4 diamonds. The other 85 of
  // the 99 go back to the player.
  EXPECT_EQ(offer.num, (20 - 12 + 50) / kPrice);
  String said = Letters().back()["message"].AsString();
  // The letter has to name both numbers, how many were offered and how many were sold, each
  // followed by the word for counting animals.
  for (int number : {99, offer.num})
    EXPECT_NE(said.str().find(Concat(number, "只")), std::string::npos) << said.str();
  // Only what was sold is missing in the end: 95 + 3 + 14 = 112. The 85 that came home count as
  // owned again.
  int sold = 95 + 3 + offer.num;
  EXPECT_EQ(Collect(2), 51) << "56 less the fee";
  EXPECT_EQ(Me().getMyPetCountByPID(kSpecies), owned - sold);
  kit::ExpectSameBooks(server);
}

TEST_F(SalesTest, ALetterHasTheMomentOfTheSale) {
  constexpr struct {
    // A sale takes place ten minutes after the offer, so after eleven minutes the letter is one
    // minute old. After nine days it is dated five days back, which is as far as the date goes
    // here.
    int away, ago;
  } kCases[] = {{11 * kMinute, kMinute}, {3 * kDay, 3 * kDay - 10 * kMinute}, {9 * kDay, 5 * kDay}};
  for (auto [away, ago] : kCases) {
    // Two at 3 diamonds make 6. A tenth of that rounds down to nothing, so the whole sum is
    // collected at the end.
    Offer(1, 2, 3);
    Reload();
    size_t before = Letters().size();
    Pass(away);
    ASSERT_EQ(Letters().size(), before + 1);
    EXPECT_NEAR(server::Now() - Letters().back()["dateline"].AsInt(), ago, 20);
    // A further reload finds the same sale again and must not write a second letter about it.
    Reload();
    EXPECT_EQ(Letters().size(), before + 1) << "once";
    EXPECT_EQ(Collect(1), 6);
  }
}

}  // namespace
}  // namespace game
