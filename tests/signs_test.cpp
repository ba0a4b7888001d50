// The signs on the main screen: each calls as long as there is something to do behind it, and no longer.
#include "core/calendar.h"
#include "core/game_util.h"
#include "core/save/game_save.h"
#include "data/player/couple.h"
#include "data/player/enable.h"
#include "data/player/pet.h"
#include "data/player/side_game.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/building_type.h"
#include "guild/activities/foster_house.h"
#include "hud/menu_view.h"
#include "hud/shortcuts.h"
#include "kit/guild.h"
#include "marriage/house/feeding.h"
#include "net/ask.h"
#include "net/requests/village_n_to_y.h"
#include "village/island/farm_world_view.h"

namespace game {
namespace {

using server::BonDocument;
using Sign = AssistantType;

// Each test brings the player, on the server or in the client's own data, into a state with or
// without something to do, enters the island and asks Calls for one sign. Where a sign must go and
// come, the state is changed step by step within the same session.
class SignsTest : public kit::GuildTest {
 protected:
  // Turns on each feature first, so that a missing sign means there is nothing to do and not that
  // the feature is still locked. Needs the main menu on the screen, since it reads the list of
  // signs there. The features stay on afterwards.
  bool Calls(Sign sign) {
    for (const auto& [id, feature] : Me().Enable()->enableInfos) feature->SetEnabled(true);
    Wait(0.4f);  // they are looked through a few times a second
    const DataSource& signs = As<MenuView>(View().menuView.Get())->小助手列表->dataSource;
    for (int i = 0; i < signs.Count(); ++i) {
      if (As<MenuView_Helper>(signs[i])->type == sign) return true;
    }
    return false;
  }
};

// The cup's schedule is still yesterday's until the player logs in again.
TEST_F(SignsTest, TheNewcomersCupCallsOnlyWhoMayEnter) {
  // Shifts of the clock add up: an hour back and then an hour and ten seconds forward leave it ten
  // seconds after the time at which the test began.
  server::TurnClock morning(-kHour);
  ChangePlayer([](BonDocument player) { player.Set("level", 95); });
  EnterIsland();
  EXPECT_TRUE(Calls(Sign::新人王)) << "the finals can be watched";
  server::TurnClock noon(kHour + 10);
  HearTheTime();
  // The level is set on the client alone, so no reload is needed. Of the three only 70 may enter:
  // 95 is too high, and 50 too low. At 95 the sign still called in the morning, for watching.
  for (int level : {95, 70, 50}) {
    Me().level = level;
    EXPECT_EQ(Calls(Sign::新人王), level == 70) << level;
  }
}

TEST_F(SignsTest, TheFosterHouseCallsForWhoCanGrow) {
  ChangePlayer([](BonDocument player) { player.Set("level", 30); });
  FoundGuild(3);
  EnterIsland();
  // The foster house must have answered before the test goes on, because a stay is put into
  // lastSeen by hand further down.
  WaitForAnswer([] { return bool(GuildActPetUI::lastSeen); });
  for (auto [id, pet] : Me().mypets) pet->pLevel = 30;
  EXPECT_FALSE(Calls(Sign::公会寄养)) << "nobody may grow beyond the player";
  Me().mypets.Get(1)->pLevel = 29;
  EXPECT_TRUE(Calls(Sign::公会寄养));
  auto stay = New<TD_GuildActPetDetail>();
  stay->mypId = 1;
  stay->time = 4;
  // The stay takes four hours from now. Moving sTime back by 4 * kHour below ends it at this very
  // moment, without turning the clock.
  stay->sTime = MainData::ServerTimeInt();
  GuildActPetUI::lastSeen->pets.Ensure().Set(1, stay);
  EXPECT_FALSE(Calls(Sign::公会寄养)) << "it eats";
  stay->sTime -= 4 * kHour;
  EXPECT_TRUE(Calls(Sign::公会寄养)) << "it has finished";
}

// At nine and at three; the partner feeds them meanwhile, of which the house hears by itself.
TEST_F(SignsTest, TheCouplesPetsCallForAMealOrWithAPresent) {
  constexpr int kDog = 20801;
  ChangePlayer([](BonDocument player) { player.Set("level", 20); });
  server.WithWorld([&](server::World& world) {
    // A pet that is only 30 full calls for a meal before any present is there.
    server::NewCouplePet(world, server::Unite(world, Me().uId, kNeighbour, 2), kDog).Set("full", 30);
  });
  EnterWith({Building(1, 3001, "14,13"), Building(2, 3024, "18,14")});
  EXPECT_TRUE(Calls(Sign::喂养宝宝));
  auto* screen = OpenPanel<CouplePetFeedUI>("CouplePetFeedUI");
  screen->On喂养();
  WaitForServer();
  screen->Btn_关闭();
  Wait(1);
  EXPECT_FALSE(Calls(Sign::喂养宝宝));
  // The dog has just been fed, so in both rounds only the present can make the sign call.
  for (bool hasPresent : {false, true}) {
    SCOPED_TRACE(hasPresent);
    server.WithWorld([&](server::World& world) {
      BonDocument couple = server::CoupleOf(world, Me().uId);
      BonDocument pet = couple["pets"][Concat(kDog)].AsBonDocument();
      pet.Set("reward", hasPresent ? 3000 : 0);
      pet.Set("rewarded", "");
    });
    // The time saved for this sign is cleared as well, so that nothing kept from the round before
    // decides the answer.
    MainData::gameSave()->喂养宝宝显示时间 = 0;
    MainData::gameSave()->Save();
    // Zero serves as a mark: once feTime is above it again, the client has fetched the pet anew
    // and knows of the changed reward.
    Me().myCouplePets.Get(kDog)->feTime = 0;
    WaitForAnswer([&] { return Me().myCouplePets.Get(kDog)->feTime > 0; });
    EXPECT_EQ(Calls(Sign::喂养宝宝), hasPresent);
  }
}

// The new map is one of the two free ones.
TEST_F(SignsTest, TheMineCallsAgainOnTheNextDay) {
  EnterIsland();
  for (bool isEmpty : {true, false}) {
    SCOPED_TRACE(isEmpty);
    Build(Building_矿井, 5);
    ChangePlayer([&](BonDocument player) {
      BonDocument mine = player["myMine"].AsBonDocument();
      mine.Set("mineNum", isEmpty ? 5 : 4);
      mine.Set("mineTimes", 9);
      mine.Set("file", "1|2|0|0");
      mine.Set("resetMapTimes", 2);
    });
    Reload();
    // With the map used up and two resets behind him the player has nothing left to do today,
    // while an unfinished map still calls.
    EXPECT_EQ(Calls(Sign::挖矿), !isEmpty);
    server::TurnClock tomorrow(kDay);
    HearTheTime();
    WaitForAnswer([&] { return Calls(Sign::挖矿); });
    EXPECT_EQ(Me().myMine->mineNum, isEmpty ? 0 : 4);
    // The new day sets the count back to 0. An empty mine then gets a new map, which makes it 1;
    // an unfinished one keeps its file and its mineNum of 4.
    EXPECT_EQ(Me().myMine->resetMapTimes, isEmpty ? 1 : 0);
    EXPECT_EQ(Me().myMine->file.IsEmpty(), isEmpty);
    // Forgets which day the server has noted for the player, so that the second round meets a new
    // day, too.
    ChangePlayer([](BonDocument player) { server::Private(player).Set(server::kPresentDay, 0); });
  }
}

// The client asks for it within a minute after midnight; until then the server would refuse.
TEST_F(SignsTest, GiftsOfTheDayCallOnceItHasBegun) {
  constexpr Sign kGifts[] = {Sign::签到, Sign::登录奖励};
  server::TurnClock evening(12 * kHour - 20);
  ChangePlayer([](BonDocument player) { player.Set("registerDate", server::Now()); });
  EnterIsland();
  // Both gifts of this day are taken before midnight, so the signs start out silent.
  Ask(New<UL_villagecp_wreward_getReward>(), [] {});
  Ask(New<UL_villagecp_user_loginReward>(0), [] {});
  WaitForServer();
  Reload();
  for (Sign gift : kGifts) EXPECT_FALSE(Calls(gift)) << int(gift);
  // From twenty seconds before midnight these 21 seconds lead to one second after it.
  server::TurnClock midnight(21);
  HearTheTime();
  for (Sign gift : kGifts) EXPECT_FALSE(Calls(gift)) << int(gift) << " at midnight";
  Ptr<FarmWorldView> island = FarmWorldView::instance;
  GameUtil::LoadScene("Scenes/Village.scene");  // as after a visit
  // The old island has to be gone and the new one to have its menu before signs are read, or the
  // old view could still answer.
  WaitForAnswer([&] { return !island && FarmWorldView::instance && FarmWorldView::instance->menuView; });
  for (Sign gift : kGifts) EXPECT_FALSE(Calls(gift)) << int(gift) << " on the way home";
  // Neither midnight nor the new scene has asked for the refresh, so the signs below can only come
  // from the request that is awaited next.
  EXPECT_EQ(Asked("gs manor/index/refreshByDay"), 0);
  WaitForRoute("gs manor/index/refreshByDay");
  WaitForServer();
  for (Sign gift : kGifts) EXPECT_TRUE(Calls(gift)) << int(gift);
  Ask(New<UL_villagecp_wreward_getReward>(), [] {});
  Ask(New<UL_villagecp_user_loginReward>(0), [] {});
  WaitForServer();
  EXPECT_FALSE(TryFind("MessageBox")) << "nothing is refused";
}

TEST_F(SignsTest, AGiftThatIsGoneDoesNotCall) {
  ChangePlayer([](BonDocument player) {
    // No other reward may be waiting, as it would keep the sign calling after the gift has run
    // out.
    player.Set("myReward", server::BonArray());
    player.Set("reward", 1);
    player.Set("reward_entire", server::BonArray{BonDocument{{"rId", 7},
                                                             {"rewardNormal", "gold:1"},
                                                             {"startDateline", server::Now() - 60},
                                                             {"endDateline", server::Now() + kHour}}});
  });
  EnterIsland();
  EXPECT_TRUE(Calls(Sign::奖励));
  // The gift ends an hour from now, so a day later it is over.
  server::TurnClock tomorrow(kDay);
  HearTheTime();
  WaitForRoute("gs manor/index/refreshByDay");
  WaitForServer();
  HearNews();
  EXPECT_FALSE(Calls(Sign::奖励));
}

}  // namespace
}  // namespace game
