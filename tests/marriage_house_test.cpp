// The couple's house and the pets that two players raise.
#include "core/lng.h"
#include "core/save/game_save.h"
#include "data/player/couple.h"
#include "kit/calls.h"
#include "kit/social.h"
#include "marriage/house/couple_house.h"
#include "marriage/house/feeding.h"
#include "server/marriage/marriage.h"
#include "ui/screens.h"
#include "village/buildings/building_logic.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"

namespace game {
namespace {

using server::BonDocument;
using Status = TD_CouplePetStatusEnum;

// Plays through life with a couple's house: adopting, feeding, cheering up, parting, and visits to
// other farms. MoveInWith prepares the player, unites the couple in the server's world, lets the
// test change that couple and only then enters the island, so the client loads the finished state;
// Feed adds pets and opens the feeding screen on top of it. Later changes through WithWorld or
// ChangePets reach the server alone. The client learns of them by a reload, by loading a farm, or
// by its own request once a pet's hTime is due.
constexpr int kHour = 3600, kDay = 86400, kDog = 20801, kCat = 20802, kPanda = 20803;

class MarriageHouseTest : public kit::SocialTest {
 protected:
  // `change` runs between Unite and EnterWith: it needs the couple's document, and what it sets
  // must be there when the island loads.
  void MoveInWith(const std::function<void(server::World& world, BonDocument couple)>& change) {
    ChangePlayer([](BonDocument player) {
      player.Set("level", 20);
      player.Set("sex", 2);
      player.Set("uName", "小石头");
      // Enough for a parting at 500, with 100 left over to check.
      player.Set("FBMoney", 600);
    });
    server.WithWorld(
        [&](server::World& world) { change(world, server::Unite(world, Me().uId, kNeighbour, 2)); });
    EnterWith({Building(1, 3001, "14,13"), Building(2, 3024, "18,14")});
    Wait(0.5f);
  }
  // With pets of these kinds, as `change` leaves them.
  CouplePetFeedUI* Feed(std::initializer_list<int> kinds,
                        const std::function<void(BonDocument pet)>& change) {
    MoveInWith([&](server::World& world, BonDocument couple) {
      for (int pId : kinds) change(server::NewCouplePet(world, couple, pId));
    });
    // The index counts from 0; with three pets the screen calls this one 1/3.
    CouplePetFeedUI::Show(0);
    return AwaitPanel<CouplePetFeedUI>();
  }
  // The pets belong to the couple's document, so a change here holds for both partners. The screen
  // shows the old values until the next Reload.
  void ChangePets(const std::function<void(BonDocument pet)>& change) {
    server.WithWorld([&](server::World& world) {
      for (const auto& each : server::CoupleOf(world, Me().uId)["pets"].AsBonDocument())
        change(each.value.AsBonDocument());
    });
  }
};

TEST_F(MarriageHouseTest, SinglesAreEncouraged) {
  // One level short of the 16 that the message names.
  ChangePlayer([](BonDocument player) { player.Set("level", 15); });
  EnterWith({Building(1, 3001, "14,13"), Building(2, 3024, "18,14")});
  TapBuilding(3024);
  TapMenu("hb伙伴");
  WaitForServer();
  EXPECT_NE(TextOf("MessageBox/window/msg").find("16级开放"), std::string::npos);
  EXPECT_FALSE(TryFind("CoupleHouseUI"));
}

TEST_F(MarriageHouseTest, ACoupleAdoptsWhatItIsCloseEnoughFor) {
  // Closeness 3 is enough for the first two pets of the list and not for the third.
  MoveInWith([](server::World&, BonDocument couple) { couple.Set("lv", 3); });
  TapBuilding(3024);
  EXPECT_FALSE(PopMenu::instance->trsButtonGroup->Find("bb宝宝")) << "no pets yet";
  TapMenu("hb伙伴");
  WaitForServer();
  SavePicture("couple_house");
  auto* house = Get<CoupleHouseUI>("CoupleHouseUI");
  ASSERT_TRUE(house);
  // A row has one page for each condition and shows one at a time: 0 is locked, 1 can be adopted,
  // 2 is adopted. With no page active the result is -1, which matches none of them.
  auto page = [&](int row) {
    Node* pages = &static_cast<CoupleHousePetListItemUI*>(house->petList->GetItem(row))->pages->Owner();
    for (int i = 0; i < pages->ChildCount(); ++i) {
      if (pages->Child(i)->IsActiveSelf()) return i;
    }
    return -1;
  };
  EXPECT_EQ((std::vector<int>{page(0), page(1), page(2)}), (std::vector<int>{1, 1, 0}));
  Tap(house->petList->GetItem(1)->Owner().FindDeep("养"));
  WaitForServer();
  EXPECT_EQ(page(1), 2);
  // The tap on a locked row must change nothing, so the count stays at the one pet adopted before.
  Tap(&house->petList->GetItem(2)->Owner());
  WaitForServer();
  EXPECT_EQ(Me().myCouplePets.Count(), 1) << "the third is locked";
  Tap(&house->petList->GetItem(1)->Owner());
  WaitForAnswer([&] { return Shows("CouplePetFeedUI", "t宝宝名"); });
  EXPECT_EQ(TextOf("CouplePetFeedUI/内容/content/牌/t宝宝名"), "咪咪猫");
}

TEST_F(MarriageHouseTest, PartingIsFreeOnceThePartnerStaysAway) {
  MoveInWith([](server::World&, BonDocument) {});
  // Whole spans of 24 hours count, not midnights: 1.99 days ago is still yesterday, and exactly 2
  // turns into a number. A login that seems to lie in the future, as with -1, reads as today.
  struct {
    double days;
    const char* text;
  } const logins[] = {{-1, "今天"}, {0.1, "今天"}, {1.3, "昨天"}, {1.99, "昨天"}, {2, "2天前"}};
  for (auto& each : logins)
    EXPECT_EQ(CoupleHouseUI::GetDateStr(int(MainData::ServerTime() - each.days * kDay)), each.text)
        << each.days;
  CoupleHouseUI* house = CoupleHouseUI::Show();
  Wait(0.4f);
  // Five full days make the parting free. The hour added further down leaves 4 days and 23 hours,
  // and the price of 500 is back.
  house->data->lastLogin = MainData::ServerTimeInt() - 5 * kDay;
  Press("CoupleHouseUI", "离");
  EXPECT_NE(TextOf("MessageBox/window/msg").find("不需要花费"), std::string::npos);
  Press("MessageBox", "b_n");
  house->data->lastLogin += kHour;
  Press("CoupleHouseUI", "离");
  EXPECT_NE(TextOf("MessageBox/window/msg").find("500"), std::string::npos);
  // One diamond short, in the client's copy alone. The server still has 600, so the value is
  // restored before the real parting, which leaves 100.
  Me().FBMoney = 499;
  Confirm();
  EXPECT_EQ(TextOf("InfoBox"), "钻石不够");
  Me().FBMoney = 600;
  Wait(1.5f);
  Press("CoupleHouseUI", "离");
  Confirm();
  WaitForAnswer([&] { return !TryFind("CoupleHouseUI"); });
  EXPECT_FALSE(Me().HasCouple());
  // Asked once more after a reload, so that the server has to have forgotten the couple too.
  Reload();
  EXPECT_FALSE(Me().HasCouple());
  EXPECT_EQ(Me().FBMoney, 100);
  kit::ExpectSameBooks(server);
}

TEST_F(MarriageHouseTest, ThePetsPlayBeforeTheHouse) {
  MoveInWith([](server::World& world, BonDocument couple) {
    server::NewCouplePet(world, couple, kDog);
    server::NewCouplePet(world, couple, kPanda).Set("reward", 5);
  });
  // Looked up anew at each call, because the number of pets before the house changes during the
  // test.
  auto pets = [&] { return Building(3024)->Owner().GetAllBelow<CouplePet2>(); };
  WaitForAnswer([&] { return pets().size() == 2; });
  Wait(1);
  View().SetZoom(1.6f, {0, 0});
  View().CameraSetCenter(20, 16);
  Wait(1);
  SavePicture("couple_pets_village");
  for (auto* pet : pets()) {
    // Positions count from the middle of the area, so half its size is the limit in both
    // directions.
    Vec2 at = pet->Owner().Position(), half = pet->rt活动区域->Size() / 2;
    EXPECT_TRUE(std::abs(at.x) <= half.x && std::abs(at.y) <= half.y) << at.x << "," << at.y;
    if (pet->data->pId == kPanda) {
      EXPECT_TRUE(pet->go气泡->IsActiveSelf()) << "it has a present";
    }
  }
  // The cat appears on the server without a word to the client. Making the dog due brings the
  // request that fetches all the pets, and with it the third.
  server.WithWorld(
      [&](server::World& world) { server::NewCouplePet(world, server::CoupleOf(world, Me().uId), kCat); });
  Me().myCouplePets.Get(kDog)->hTime = MainData::ServerTimeInt();
  WaitForAnswer([&] { return pets().size() == 3; });
  auto all = pets();
  for (size_t i = 1; i < all.size(); ++i) all[i]->Owner().SetActive(false);  // they may stand before it

  // With the house chosen by a click, a drag that begins on the pet has to move the house. Once
  // the menu is hidden, the same pet takes a tap again and opens the feeding screen.
  Building(3024)->MyOnPointerClick();
  Frames(3);
  const Node& house = Building(3024)->Owner();
  Vec2 place = house.Position(), pet = all[0]->Owner().WorldPosition();
  DragAt(pet, pet + Vec2{-200, 0});
  EXPECT_NE(house.Position(), place) << "who moves the house may take hold of it at a pet";
  PopMenu::Hide(false);
  Frames(3);
  // The position is read again, since the pet has moved along with the house.
  TapAt(all[0]->Owner().WorldPosition());
  WaitForAnswer([&] { return TryFind("CouplePetFeedUI"); });
}

TEST_F(MarriageHouseTest, APetThatIsDueWithoutANetworkThrowsNobodyOut) {
  MoveInWith([&](server::World& world, BonDocument couple) { server::NewCouplePet(world, couple, kDog); });
  auto asked = [&] { return Asked("gs user/couple/getMyPets"); };
  ExpectErrors();  // in the log alone
  constexpr int kTries = 3;
  int before = asked();
  // The first three requests are lost, and hTime = 0 makes the pet due at once. The client may use
  // up these three tries but must not show an error or make a fourth before its pause is over.
  server.Misbehave("user/couple/getMyPets", server::LocalServer::Fault::Dropped, kTries);
  Me().myCouplePets.Get(kDog)->hTime = 0;
  WaitForAnswer([&] { return asked() == before + kTries; });
  Wait(2);
  EXPECT_EQ(asked(), before + kTries) << "the next one comes after a pause";
  EXPECT_FALSE(MainData::isError);
  EXPECT_FALSE(TryFind("MessageBox"));
  // Ten seconds added to fixTime end the pause without the test sitting through it. The faults are
  // used up by now, so this request succeeds and brings a new hTime.
  MainData::fixTime += 10;
  WaitForAnswer([&] { return Me().myCouplePets.Get(kDog)->hTime > 0; });
}

TEST_F(MarriageHouseTest, VisitorsSeeThePetsOfACouple) {
  EnterIsland();
  FarmWorldView::ShowOthersFarm(1, 526);
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == 526; });
  Wait(1.5f);
  auto pets = Building(3024)->Owner().GetAllBelow<CouplePet2>();
  ASSERT_EQ(pets.size(), 3u);
  // At the player's own house this would bring a request for the pets. A visitor must send none,
  // which the count of 0 at the end shows.
  FarmWorldView::curRole()->myCouplePets.Get(kDog)->hTime = 0;
  Wait(0.5f);
  Vec2 house = Building(3024)->buildingInfo->GetGPos();
  View().CameraSetCenter(int(house.x), int(house.y));
  Wait(0.8f);
  TapAt(pets[0]->Owner().WorldPosition());
  Wait(0.5f);
  EXPECT_FALSE(TryFind("CouplePetFeedUI"));
  EXPECT_EQ(Asked("gs user/couple/getMyPets"), 0);
}

TEST_F(MarriageHouseTest, PetsAreFedAtThePartnersHouseToo) {
  MoveInWith([](server::World& world, BonDocument couple) { server::NewCouplePet(world, couple, kDog); });
  // Adopted after the player's island was loaded, so the partner's farm has to bring the cat
  // along.
  server.WithWorld(
      [&](server::World& world) { server::NewCouplePet(world, server::CoupleOf(world, Me().uId), kCat); });
  FarmWorldView::ShowOthersFarm(1, kNeighbour);
  WaitForAnswer([&] { return FarmWorldView::curRole()->uId == kNeighbour; });
  Wait(1.5f);
  auto pets = [&] { return Building(3024)->Owner().GetAllBelow<CouplePet2>(); };
  WaitForAnswer([&] { return pets().size() == 2; });  // the partner has just adopted one
  Vec2 house = Building(3024)->buildingInfo->GetGPos();
  View().CameraSetCenter(int(house.x), int(house.y));
  Wait(0.8f);
  pets()[0]->Owner().SetActive(false);  // it may stand before the other one
  TapAt(pets()[0]->Owner().WorldPosition());
  WaitForServer();
  Press("CouplePetFeedUI", "喂");
  WaitForServer();
  Press("CouplePetFeedUI", "回");
  Wait(1);
  EXPECT_EQ(pets()[1]->data->full, 70);
}

TEST_F(MarriageHouseTest, PetsSleepInTheirTents) {
  auto* screen = Feed({kDog}, [](BonDocument pet) {
    pet.Set("status", 1);
    pet.Set("sTime", server::Now() + kHour);
  });
  CouplePetUI& small = *screen->petSprts[0];
  // The small figure of the pet in front is hidden, so it is switched on here to let its states
  // run.
  small.Owner().SetActive(true);
  Frames(2);
  using State = CouplePet::State;
  EXPECT_EQ(small.sm.curState, State::睡觉);
  auto isInTent = [&] { return small.cs醒睡->Owner().Child(1)->IsActiveSelf(); };
  EXPECT_TRUE(isInTent());
  // The mood is changed in the client's data alone, and the figure follows it within two frames:
  // out of the tent and walking.
  small.data->status = Status::正常;
  Frames(2);
  EXPECT_EQ(small.sm.curState, State::走);
  EXPECT_FALSE(isInTent());
  EXPECT_TRUE(WaitUntil([&] { return small.sm.curState == State::停顿; }, 12));
  EXPECT_TRUE(WaitUntil([&] { return small.sm.curState == State::走; }, 3)) << "after a rest";
  small.data->status = Status::睡觉;
  Frames(2);
  // Taken after the two frames in which it falls asleep, so that the last step of the walk does
  // not count as movement.
  Vec2 bed = small.Owner().Position();
  Wait(0.5f);
  EXPECT_EQ(small.Owner().Position(), bed);
}

TEST_F(MarriageHouseTest, FeedingWithThePartnerBringsMoreIntimacy) {
  // In this notation the sign is turned round: EAST-2 lies two hours east of Greenwich. It is set
  // before the screen opens, so the hours in the text do not depend on the machine.
  setenv("TZ", "EAST-2", 1);
  tzset();
  auto* screen = Feed({kDog, kPanda}, [](BonDocument pet) { pet.Set("full", 30); });
  SavePicture("feeding");
  EXPECT_EQ(TextOf("t亲密度增加"), "亲密度 +1");
  EXPECT_EQ(screen->t喂养时间->GetText(), "09:00–15:00 会想吃东西");
  // A meal adds 40, from 30 to 70. It also ends the wait for this meal, so the hint about intimacy
  // stays for the panda and goes for the dog.
  Press("CouplePetFeedUI", "喂");
  WaitForServer();
  EXPECT_EQ(screen->pets[0]->full, 70);
  EXPECT_EQ(Me().myCouple->exp, 1);
  for (int pet : {1, 0}) {
    screen->SetPet(pet);
    EXPECT_EQ(screen->t亲密度增加->IsActive(), pet == 1) << "only the other one waits for a meal";
  }
  Wait(0.5f);
  // The paid filling costs 10 diamonds and leads from 70 straight to 100, where the button has
  // nothing more to sell.
  int diamonds = Me().FBMoney;
  Tap(screen->cs喂养->Owner().Child(1)->Child(0));
  Confirm();
  SavePicture("feeding_full");
  EXPECT_EQ(Me().FBMoney, diamonds - 10);
  EXPECT_EQ(screen->pets[0]->full, 100);
  EXPECT_FALSE(screen->cs喂养->Owner().Child(1)->Child(0)->Get<Button>()->interactable);
  // A full pet has a present.
  Reload();
  screen->SetPet(0);
  int64_t gold = Me().money;
  Press("CouplePetFeedUI", "btn领取奖励");
  WaitForAnswer([&] { return !screen->btn领取奖励->interactable; });
  Wait(0.5f);
  SavePicture("feeding_present");
  EXPECT_EQ(Me().money, gold + 3000);
  EXPECT_FALSE(screen->btn领取奖励->interactable);
  // Twelve bytes are the first four characters, three bytes each in UTF-8. The time that follows
  // differs from run to run and is not compared.
  EXPECT_EQ(TextOf("t领取奖励时间").substr(0, 12), "下次最早");
  Wait(3);
  EXPECT_TRUE(screen->Owner().GetAllBelow<Effect_CareReward>().empty()) << "the icons have faded";
  // The partner feeds it later on; the next one of both gains more.
  server::TurnClock later(600);
  Reload();
  screen->SetPet(0);
  EXPECT_TRUE(screen->pets[0]->IsFeeded(kNeighbour));
  EXPECT_EQ(Me().myCouple->exp, 6);
  kit::ExpectSameBooks(server);
  // By tomorrow it has left nothing new. The partner may still take his.
  server::TurnClock tomorrow(kDay);
  ChangePets([](BonDocument pet) { pet.Set("full", 0); });
  Reload();
  screen->SetPet(0);
  EXPECT_EQ(TextOf("t领取奖励时间"), Lng::GetText("NewHouse.当前没有奖励").str());
  EXPECT_FALSE(screen->btn领取奖励->interactable);
  // The present is counted for each partner apart: the player has taken his, and the neighbour's
  // is still there.
  server.WithWorld([&](server::World& world) {
    EXPECT_GT(server::CouplePets(world, kNeighbour)[0]["reward"].AsInt(), 0);
  });
}

TEST_F(MarriageHouseTest, EveryMoodWantsSomethingElse) {
  auto* screen = Feed({kDog}, [](BonDocument pet) {
    pet.Set("full", 99);
    pet.Set("sTime", server::Now() + kHour);
  });
  // Hunger comes before the mood: at 99 even the right button is refused. At 100, mood 3 wants 饮,
  // 2 wants 安, 4 wants 医 and 5 wants 玩. A refusal leaves the mood as it was, and help turns it
  // into 正常.
  struct {
    int full, status;
    const char *button, *answer;  // none: it helps
  } const cases[] = {{99, 3, "饮", "宝宝还饿着呢，先喂饱它吧"},
                     {100, 1, "饮", "嘘，宝宝正在睡觉"},
                     {100, 0, "饮", "宝宝现在很开心"},
                     {100, 3, "玩", "宝宝要的不是这个"},
                     {100, 3, "饮", nullptr},
                     {100, 2, "安", nullptr},
                     {100, 4, "医", nullptr},
                     {100, 5, "玩", nullptr}};
  for (auto& each : cases) {
    SCOPED_TRACE(Concat(each.status, each.button));
    ChangePets([&](BonDocument pet) {
      pet.Set("full", each.full);
      pet.Set("status", each.status);
    });
    Reload();
    Press("CouplePetFeedUI", each.button);
    if (each.answer) {
      EXPECT_EQ(TextOf("InfoBox"), each.answer);
    }
    WaitForServer();
    EXPECT_EQ(screen->pets[0]->status, each.answer ? Status(each.status) : Status::正常);
    // Gives the notice time to go, so that the next case does not read the old one.
    Wait(1.2f);
  }
}

TEST_F(MarriageHouseTest, PetsAreLeafedThroughInACircle) {
  auto* screen = Feed({kDog, kCat, kPanda}, [](BonDocument) {});
  EXPECT_EQ(TextOf("t宝宝索引"), "1/3");
  // The index wraps at both ends: left from 1/3 is 3/3, and right from there is 1/3 again.
  Press("CouplePetFeedUI", "左");
  EXPECT_EQ(TextOf("t宝宝索引"), "3/3");
  SavePicture("feeding_third");
  EXPECT_FALSE(screen->petSprts[2]->Owner().IsActiveSelf()) << "it stands in front";
  EXPECT_TRUE(screen->petSprts[0]->Owner().IsActiveSelf());
  EXPECT_FALSE(screen->petSprts2[0]->Owner().IsActiveSelf());
  Press("CouplePetFeedUI", "右");
  EXPECT_EQ(TextOf("t宝宝索引"), "1/3");
  Press("CouplePetFeedUI", "问");
  SavePicture("feeding_help");
}

TEST(CouplePetReminder, ComesAtNineAndAtThree) {
  // The midnight that ends today, so today begins at kMidnight - kDay. Ten days is an arbitrary
  // point, as both times are handed in and no clock is read.
  constexpr int kMidnight = 10 * kDay;
  struct {
    // A reminder due this very moment still counts, so 9 gives 9. After the second one the next
    // falls on tomorrow at nine, written as 24 + 9 = 33.
    double now, next;  // hours of today
  } const cases[] = {{8, 9}, {9, 9}, {12, 15}, {15, 15}, {16, 33}};
  for (auto& each : cases) {
    int now = kMidnight - kDay + int(each.now * kHour);
    EXPECT_EQ(CouplePetFeedUI::NextReminder(now, kMidnight), kMidnight - kDay + int(each.next * kHour))
        << each.now;
  }
}

}  // namespace
}  // namespace game
