// The lessons of the guide, chapter by chapter: played as the hand shows, and by somebody who does not
// listen.
#include <deque>
#include <random>
#include <set>

#include "activities/gems/find_gem.h"
#include "activities/rush/level_rank.h"
#include "core/lng.h"
#include "core/random.h"
#include "core/save/game_save.h"
#include "core/text_util.h"
#include "data/player/building.h"
#include "data/player/mission.h"
#include "data/player/role.h"
#include "data/player/task_manager.h"
#include "data/seeds/all_seeds.h"
#include "data/seeds/buildings.h"
#include "data/seeds/social.h"
#include "data/seeds/tasks.h"
#include "engine/draw/window.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/selectable.h"
#include "guide/demo.h"
#include "guide/guide_mask.h"
#include "guide/steps.h"
#include "guide/task_util.h"
#include "login/security/role_protection.h"
#include "pets/bag/pet_bag.h"
#include "pets/breeding/breed.h"
#include "res/res2.h"
#include "server/call.h"
#include "server/pets/pets.h"
#include "server/purse.h"
#include "server/tasks/lessons.h"
#include "shop/bag/bag.h"
#include "tasks/model/guide_task.h"
#include "tasks/model/task.h"
#include "tests/kit/pupil.h"
#include "ui/panels/full_window.h"
#include "ui/panels/ui_manager.h"
#include "ui/pets/open_pet_info.h"
#include "village/buildings/building_logic.h"
#include "village/editing/create.h"
#include "village/forms/tech.h"
#include "village/island/drag_layers.h"
#include "village/island/farm_world_view.h"
#include "village/menu/pop_menu.h"
#include "worldmap/map_screen.h"
#include "worldmap/place/location_service.h"
#include "worldmap/radar/radar.h"

using namespace game;
using kit::Grow, kit::GrowTo8, kit::IslandTest;

namespace {

// Plays the lessons of the guide against the test server, first in whole chapters and then singly
// under adverse conditions. A test usually prepares the player on the server, marks the lessons it
// isn't about as learnt, enters the island and follows the hand until a condition holds.
// Me().curGuideMID tells which lesson is running and is 0 between lessons; Learnt tells whether
// one is done. kChapters ties this together: its order is the order of play, its prepare functions
// make the player a lesson needs, and several parameterized tests take their lessons from it.
struct Chapter {
  const char* name;
  std::vector<int> lessons;
  void (*prepare)(server::BonDocument player) = nullptr;  // none: a newcomer
};
// Used by GoogleTest to name the parameter in its messages; without it, the bytes of the struct
// would be printed.
std::ostream& operator<<(std::ostream& out, const Chapter& chapter) {
  return out << chapter.name;
}

void Register(server::BonDocument player) {
  Grow(player, 8);
  // One piece of 981. WhoHasANameKeepsItAndHisCard later finds it unspent through Get改名卡数量.
  player.EnsureBonDocument("myGiftStuff").Set("981", 1);
}
void BuildAll(server::BonDocument player) {
  Grow(player, 12, 8);
  player.Set("vipLevel", 4);
  // Refers to the player's own data and is no copy, so what is set here arrives in the player. The
  // other helpers rely on this as well.
  server::BonDocument buildings = player["mybuildings"].AsBonDocument();
  int id = 990;
  for (int bId : {3003, 3004, 3008, 3011, 3016}) {
    // Places five buildings side by side, at 18, 21, 24, 27 and 30 in row 26, under the ids 990 to
    // 994. The temporary string lives until the call returns, so passing its c_str() is fine.
    buildings.Set(Concat(id), IslandTest::Building(id, bId, Concat(18 + (id - 990) * 3, ",26").c_str()));
    ++id;
  }
  player["mypets"]["1"].AsBonDocument().Set("petNum", 10);
  server::BonDocument artifact{
      {"myArtifactsId", 1}, {"artifactsId", 121}, {"artifactsLevel", 1}, {"mypId", 0}, {"AId", 50051}};
  player.EnsureBonDocument("myArtifacts").Set("1", artifact);
  player.Set("myGiftStuff", server::BonDocument{{"811", 3}, {"801", 2}});
  // A task asks for a caravan, and the lesson sends it.
  player.EnsureBonDocument("myMission").Set("runing", server::BonArray{server::BonDocument{{"mId", 50008}}});
}
// Returns the document of the nest, so that callers can add eggs or a history. The id 980 serves
// throughout these tests for a building added to the usual ones.
server::BonDocument HaveANest(server::BonDocument player) {
  GrowTo8(player);
  player["mybuildings"].AsBonDocument().Set("980", IslandTest::Building(980, 3013, "18,26"));
  return player.EnsureBonDocument("myBreed");
}
// Fills the cells from 1 on with eggs that ripen at the given time of the server's clock. Each
// value goes under its name and the number of the cell, as in cell1, status1 and cdEndTime1.
void HaveEggs(server::BonDocument player, int count, int ripeAt) {
  server::BonDocument nest = HaveANest(player);
  for (int cell = 1; cell <= count; ++cell) {
    for (auto [what, much] :
         {std::pair{"cell", 1}, {"status", 1}, {"pId", 10202}, {"pIdParent", 10201}, {"cdEndTime", ripeAt}})
      nest.Set(Concat(what, cell), much);
  }
  nest.Set("breedTimes", count);
}
void HaveARipeEgg(server::BonDocument player) {
  // A moment long past, so the egg is ripe from the start.
  HaveEggs(player, 1, 1);
}
struct Gem {
  int kind, level = 1, pet = 0;
};
// Gives the gems ids from 1 on in the order of the list, so a test can find the first one as
// myGems.Get(1). A second call replaces the gems of the first.
void HaveGems(server::BonDocument player, int crystals, const std::vector<Gem>& all) {
  GrowTo8(player);
  player["mybuildings"].AsBonDocument().Set("980", IslandTest::Building(980, 3009, "18,26"));
  server::BonDocument gems;
  int id = 1;
  for (const Gem& gem : all) {
    gems.Set(
        Concat(id),
        server::BonDocument{{"myGemId", id}, {"GemId", gem.kind}, {"gLevel", gem.level}, {"mypId", gem.pet}});
    ++id;
  }
  player.Set("myGems", gems);
  player.EnsureBonDocument("myGemFind").Set("exp", crystals);
}

// The player has built, torn down, dissolved, sold and spent whatever the game allows.
void Squander(server::BonDocument player) {
  constexpr int kHouses = 3;
  server::BonDocument buildings = player["mybuildings"].AsBonDocument();
  // Goes through a copy, because the loop removes entries from the original.
  for (const auto& building : server::CopyOf(buildings)) {
    // Keeps the houses, whose bId begins with 3 (3009 / 1000 is 3), and whatever was added under
    // an id from 100 on.
    if (building.value["bId"].AsInt() / 1000 != kHouses && building.value["mybId"].AsInt() < 100)
      buildings.Remove(building.name);
  }
  int id = 900;
  auto build = [&](int bId, const char* place) {
    ++id;
    buildings.Set(Concat(id), IslandTest::Building(id, bId, place));
    return buildings[Concat(id)].AsBonDocument();
  };
  for (const char* place : {"12,26", "17,26", "22,26", "27,26", "32,26"}) build(2003, place);
  for (const char* place : {"12,31", "15,31", "21,33", "24,33", "32,31"}) build(4002, place);
  for (const char* place : {"6,2", "10,5"}) {  // two cleared trees wait for a tap
    server::BonDocument tree = build(1001, place);
    // The negative bId and the missing confirmation are what make a cleared tree of it; a
    // finishDate of 0 means that there is nothing left to wait for.
    tree.Set("bId", -1001), tree.Set("isConfirm", 0), tree.Set("finishDate", 0);
  }
  for (const char* spent : {"money", "goodsNum", "YueLi", "FBMoney", "mana", "monBallNum"})
    player.Set(spent, 0);
  for (const char* gone : {"mypets", "myGiftStuff", "myGems"}) player.Set(gone, server::BonDocument());
  // The formations are removed and not emptied, as they would name monsters that are gone.
  for (const char* formation : {"mysave", "myformation"}) player.Remove(formation);
}

// The lessons of a chapter are played in the order given here, which isn't that of their numbers.
// LearnAllBut(int) looks up the chapter of its lesson in this table and uses the result unchecked,
// so a lesson passed to it has to be listed.
const Chapter kChapters[] = {
    {"TheIsland",
     {60005, 60007, 60008, 60009, 60010, 60020, 60021, 60031, 60032, 60006, 60011, 60064, 60012}},
    {"TheFirstFights",
     {60015, 60016, 60017, 60018, 60019, 60013, 60022, 60023, 60024, 60025, 60026, 60036},
     [](server::BonDocument player) { player.Set("mana", 100); }},
    {"TheMap", {60001, 60002, 60003, 60004}, GrowTo8},
    {"Offspring", {60027, 60028, 60029, 60030, 60063, 60033, 60034, 60014, 60035}, GrowTo8},
    {"Gems",
     {60037, 60038, 60039, 60040, 60041, 60042, 60043, 60045, 60046, 60047},
     [](server::BonDocument player) { Grow(player, 8, 5); }},
    {"Others", {60050, 60052, 60053, 60055}, Register},
    {"TheMapAgain", {60057, 60058, 60059, 60060, 60061, 60062}, GrowTo8},
    {"Features", {60108, 60110, 60111, 60112, 60118, 60115, 60116, 60101, 60102, 60105, 60121}, BuildAll},
};

class PupilTest : public kit::GuidedTest {
 protected:
  // Returns when the menu of a visit is there, and a second later, so that the other island is
  // ready for taps.
  void Visit(int uId) {
    FarmWorldView::ShowOthersFarm(1, uId);
    WaitForAnswer([&] { return TryFind("MneuViewUserHome"); });
    Wait(1);
  }
  void Accept(int id) {
    const auto& offered = Manager().tasks_可接.Data();
    auto task = std::ranges::find_if(offered, [=](const auto& one) { return one->id == id; });
    ASSERT_NE(task, offered.end()) << id;
    // Hands over a Ref of its own, because accepting may take the task out of the list that the
    // iterator points into.
    Manager().Task开始激活(Ref(*task));
  }
  // Turns the server's clock and the client's by the same amount. If just one moved, the two would
  // disagree about what is due.
  void LetPass(int seconds) {
    clocks.emplace_back(seconds);
    MainData::fixTime += seconds;
  }
  // A deque builds each clock in place and doesn't move the earlier ones. They stay in force
  // together until the test ends, so several calls of LetPass add up.
  std::deque<server::TurnClock> clocks;

  using GuidedTest::LearnAllBut;
  // For one lesson: prepares the player as its chapter does, and adds the building that the
  // lesson's row names.
  void LearnAllBut(int lesson) {
    auto chapter = std::find_if(std::begin(kChapters), std::end(kChapters), [=](auto& one) {
      return std::find(one.lessons.begin(), one.lessons.end(), lesson) != one.lessons.end();
    });
    LearnAllBut({lesson}, chapter->prepare ? chapter->prepare : [](server::BonDocument) {});
    // With the building that it is about.
    for (const auto& row : MainData::sd_allseeds()->Mission()->MissionGuide) {
      constexpr std::string_view kBuilding = ";building:";
      size_t at = row->parent.view().find(kBuilding);
      if (row->mId != lesson || at == std::string_view::npos) continue;
      // For a row with ";building:3009" this reads 3009; stoi stops at the first character that is
      // no digit.
      int bId = std::stoi(std::string(row->parent.view().substr(at + kBuilding.size())));
      ChangePlayer([&](server::BonDocument player) {
        player["mybuildings"].AsBonDocument().Set("980", Building(980, bId, "19,13"));
      });
    }
  }
};

class NewcomerTest : public PupilTest, public testing::WithParamInterface<Chapter> {};

// Taps, drags and waits at random.
class RestlessTest : public PupilTest, public testing::WithParamInterface<int> {
 protected:
  // Of ten equal chances four obey, two tap where the hand points, one drags from there, one drags
  // and one taps anywhere, and one waits. If nothing is asked for at the moment, the three that
  // need a touch become drags from anywhere.
  void Fiddle() {
    auto below = [&](int count) { return int(random() % unsigned(count)); };
    // The origin is in the middle of a screen of 1280 by 720, so x runs from -640 to 639 and y
    // from -360 to 359.
    auto anywhere = [&] { return Vec2{float(below(1280)) - 640, float(below(720)) - 360}; };
    int what = below(10);
    auto touch = NextTouch();
    if (what < 4) return Obey();
    if (what < 6 && touch) return TapAt(touch->from);
    if (what < 7 && touch) return DragAt(touch->from, anywhere());
    if (what < 8) return DragAt(anywhere(), anywhere());
    what < 9 ? TapAt(anywhere()) : Wait(2);
  }
  // Seeded with the lesson, so that a failing run does the same mischief again when it is
  // repeated.
  std::mt19937 random{unsigned(GetParam())};
};

std::vector<int> AllLessons() {
  std::vector<int> lessons;
  for (const Chapter& chapter : kChapters)
    lessons.insert(lessons.end(), chapter.lessons.begin(), chapter.lessons.end());
  return lessons;
}

}  // namespace

TEST_P(NewcomerTest, LearnsWhatTheHandShows) {
  constexpr int kNaming = 60050;
  const Chapter& chapter = GetParam();
  // The first chapter has no prepare: its newcomer enters just as the server made him.
  if (chapter.prepare) LearnAllBut({chapter.lessons.begin(), chapter.lessons.end()}, chapter.prepare);
  EnterIsland();
  MainData::dataManager_RoleProtection()->has安全码 = true;  // and he doesn't know it any more
  isClumsy = true;
  Wait(0.5f);
  for (int lesson : chapter.lessons) {
    bool isGivenUp = false;
    // Notes being given up whenever it is asked, not just at the end, because the next step of a
    // lesson may put the mask in force again.
    auto isLearnt = [&] { return isGivenUp |= IsGivenUp(), Learnt(lesson); };
    ObeyUntil(isLearnt, 40);
    SavePicture(Concat("lesson_", lesson));
    ASSERT_TRUE(isLearnt()) << "stuck in lesson " << Me().curGuideMID << " before " << lesson;
    EXPECT_FALSE(isGivenUp) << "his taps count as vain in " << lesson;
    // Looks among inactive nodes as well, as the window may be hidden and still hold the state
    // that is checked next.
    auto* gems = Panels()->GetBelow<FindGem>(Node::Which::All);
    EXPECT_FALSE(gems && gems->is教学) << "only the lesson dissolves without the code";
    Wait(0.1f);
    // A window that stays open during several lessons has to follow the player's data; the number
    // shown is compared after each of them.
    if (gems && gems->IsActive()) {
      EXPECT_EQ(gems->宝石碎片数量->GetText(), String(Concat(Me().myGemFind->exp))) << "after " << lesson;
    }
    if (auto* hall = Panels()->GetBelow<Tech>()) {
      EXPECT_EQ(hall->魔晶->GetText(), String(Concat(Me().YueLi))) << "after " << lesson;
    }
    if (lesson != kNaming) continue;
    EXPECT_EQ(TextOf("MenuView/名牌/昵称"), "小岛主");
    EXPECT_EQ(Me().sex, SD_SexEnum::女);
  }
}

INSTANTIATE_TEST_SUITE_P(Guide, NewcomerTest, testing::ValuesIn(kChapters),
                         [](const auto& chapter) { return chapter.param.name; });

// The player may miss the lesson, but never sits before a mask that nothing answers.
TEST_P(RestlessTest, IsNeverLockedIn) {
  int lesson = GetParam();
  LearnAllBut(lesson);
  EnterIsland();
  // The mischief comes first. Only afterwards does he obey, to find out whether there is still a
  // way on.
  for (int i = 0; i < 25; ++i) Fiddle();
  constexpr double kLong = 10;  // of the game's time, in which nothing is covered
  double covered = Clock::Time();
  // Free means one of three things: the lesson is learnt, no lesson is running, or nothing has
  // been covered for ten seconds. The time kept in covered is that of the last moment at which
  // something was.
  bool isFree = ObeyUntil(
      [&] {
        if (IsCovered()) covered = Clock::Time();
        return Learnt(lesson) || Me().curGuideMID == 0 || Clock::Time() - covered > kLong;
      },
      20);
  SavePicture(Concat("restless_", lesson));
  EXPECT_TRUE(isFree) << "locked in lesson " << lesson;
}

INSTANTIATE_TEST_SUITE_P(Guide, RestlessTest, testing::ValuesIn(AllLessons()),
                         [](const auto& lesson) { return std::to_string(lesson.param); });

TEST_F(PupilTest, TheListScrollsAgainForWhoeverIsLetGo) {
  LearnAllBut({60032}, [](server::BonDocument player) {
    GrowTo8(player);
    // A field without a crop, so that the lesson has something to sow and opens the list.
    player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0);
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("CropView") && Sees("GuideMask/TaskEffectCircle"); }, 15));
  Wait(1);
  Node* row = Get<GuideMask>("GuideMask")->hole.Get();
  Vec2 at = row->WorldRect().Centre();
  // Gives how far the row followed a swipe of 150 units to the left. A list that is held gives
  // exactly 0.
  auto swipe = [&] {
    float before = row->WorldRect().x;
    DragAt(at, at - Vec2{150, 0});
    return before - row->WorldRect().x;
  };
  EXPECT_EQ(swipe(), 0);
  Get<GuideMask>("GuideMask")->SetBlocksRaycasts(false);  // as after some tries in vain
  Frames(1);
  EXPECT_GT(swipe(), 50);
  Wait(1);
  // With the mask gone altogether the list must not stay held.
  TryFind("GuideMask")->DestroyNow();
  EXPECT_GT(swipe(), 50);
}

TEST_F(PupilTest, EveryLessonIsOffered) {
  SignIn();
  std::set<int> rows;
  for (const auto& row : MainData::sd_allseeds()->Mission()->MissionGuide) rows.insert(row->mId);
  for (int id = 60001; id <= 60121; ++id) {
    // Numbers without steps belong to no lesson and are passed over. One that has steps needs a
    // row in the seeds, or it could not be offered.
    if (GuideTask::GetGuideTaskAction(id, {30101}).empty()) continue;
    EXPECT_TRUE(rows.count(id)) << id;
  }
}

// A rose right behind the portal takes each tap on the upper part of its tower.
TEST_F(PupilTest, TheRingLiesOnTheBuildingsOwnGround) {
  LearnAllBut({60057}, [](server::BonDocument player) {
    GrowTo8(player);
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 5001, "13,12"));
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60057); }, 15));
}

// Whoever taps where the hand points meets the building, whatever shape his screen has.
struct Shape {
  int width, height;
};
// Also names the tests, by way of PrintToStringParamName. GoogleTest allows just letters, digits
// and underscores there, hence 16x9 and not 16:9.
std::ostream& operator<<(std::ostream& out, const Shape& shape) {
  return out << shape.width << "x" << shape.height;
}
class ShapeTest : public PupilTest, public testing::WithParamInterface<Shape> {};

TEST_P(ShapeTest, NoButtonLiesOverTheRing) {
  constexpr int kLesson = 60057, kSize = 120;
  auto [width, height] = GetParam();
  // The height stays at 720 and the width follows the shape: 4:3 gives 960, 20:9 gives 1600.
  Window::Open({"tests", {720.f * float(width) / float(height), 720}, false, false});
  LearnAllBut({kLesson}, GrowTo8);
  EnterIsland();
  GuideMask* mask = nullptr;
  auto isPortalShown = [&] {
    // Looked up anew each time, since the mask of an earlier step may have been replaced.
    mask = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
    return mask && mask->hole && mask->hole->GetAbove<BuildingLogic>();
  };
  ASSERT_TRUE(ObeyUntil(isPortalShown, 15));
  Wait(1);  // until the camera is there
  SavePicture("guide_portal_" + testing::PrintToString(GetParam()));
  Vec2 at = mask->TaskEffectCircle->WorldPosition();
  // A square of 120 units around the middle of the ring, to stand for the area in which people
  // tap.
  Rect ring{at.x - kSize / 2, at.y - kSize / 2, kSize, kSize};
  for (Selectable* button : TryFind("MenuView")->GetAllBelow<Selectable>()) {
    Rect place = button->Owner().WorldRect();
    if (!button->IsActive()) continue;
    EXPECT_FALSE(place.Overlaps(ring)) << button->Owner().Name().c_str();
    EXPECT_FALSE(place.y > 0 && mask->HoleArea().Contains(place.Centre())) << button->Owner().Name().c_str();
  }
}

INSTANTIATE_TEST_SUITE_P(Guide, ShapeTest,
                         testing::Values(Shape{4, 3}, Shape{15, 10}, Shape{16, 10}, Shape{16, 9},
                                         Shape{20, 9}),
                         testing::PrintToStringParamName());

// The lesson comes again ten minutes later, from its first word on, and calls nobody away.
TEST_F(PupilTest, WhatIsTakenAwayIsPutOff) {
  LearnAllBut({60010, 60101}, BuildAll);
  EnterIsland();
  // One lesson is interrupted while somebody speaks, the other while the mask is up. Both ways
  // have to put it off without counting it as learnt.
  for (int lesson : {60010, 60101}) {
    const char* panel = lesson == 60010 ? "Dialogue" : "GuideMask";
    ASSERT_TRUE(ObeyUntil([&] { return Me().curGuideMID == lesson && TryFind(panel); }, 15)) << lesson;
    TryFind(panel)->DestroyNow();
    EXPECT_EQ(Me().curGuideMID, 0);
    // The manager has to go on looking for lessons, or the one that was put off would not come
    // back.
    EXPECT_TRUE(Manager().check已接Enable);
    EXPECT_FALSE(Learnt(lesson));
  }
  Wait(1);
  EXPECT_EQ(Me().curGuideMID, 0) << "it begins again at once";
  // Ten minutes pass during a visit, so both lessons are due but must wait until he is home.
  Visit(516);
  LetPass(600);
  Wait(1);
  EXPECT_EQ(Me().curGuideMID, 0) << "it begins on a visit";
  Press("MneuViewUserHome", "回家");
  for (int lesson : {60010, 60101}) EXPECT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 20)) << lesson;
  // Lesson 60101 was begun twice. The training may have been asked for in one of the two runs
  // alone.
  EXPECT_EQ(Asked("gs villagecp/pettrain2/train"), 1);
}

// The first time the player may have lost his way. If he puts it off again, he is left in peace for longer.
TEST_F(PupilTest, ALessonComesBackSoonOnce) {
  constexpr int kLesson = 60010;
  LearnAllBut({kLesson}, GrowTo8);
  EnterIsland();
  // Each round lets the time pass to ten seconds before the end and finds no lesson, then passes
  // the rest. After the first interruption that is 50 of 60 seconds, afterwards 590 of 600.
  for (int pause : {60, 600, 600}) {
    ASSERT_TRUE(ObeyUntil([&] { return TryFind("GuideMask"); }, 15)) << pause;
    TryFind("GuideMask")->DestroyNow();
    LetPass(pause - 10);
    Wait(2);
    EXPECT_EQ(Me().curGuideMID, 0) << pause;
    LetPass(10);
  }
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 15));
}

class AwayTest : public PupilTest, public testing::WithParamInterface<int> {};

// A window over the island hides the field and the menu; that doesn't count as work done.
TEST_P(AwayTest, AWindowIsNoHarvest) {
  LearnAllBut({GetParam()}, [](server::BonDocument player) {
    GrowTo8(player);
    if (GetParam() == 60032) player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0);
  });
  EnterIsland();
  // Lesson 60031 is at work when its mask asks for a touch, the two others when the menu of a
  // building is open.
  auto isAtWork = [&] { return GetParam() == 60031 ? IsCovered() && NextTouch() : bool(PopMenu::instance); };
  ASSERT_TRUE(ObeyUntil(isAtWork, 15));
  OpenPanel<PetBag>("PetBag");
  EXPECT_TRUE(Sees("PetBag")) << "he may read it";
  EXPECT_FALSE(Learnt(GetParam()));
  // Returning shows the field and the menu again. That must not complete the lesson either.
  FullWindowManager::Instence()->BackImmediately();
  Wait(1);
  SavePicture(Concat("lesson_back_from_a_window_", GetParam()));
  EXPECT_FALSE(Learnt(GetParam()));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(GetParam()); }, 15));
}

INSTANTIATE_TEST_SUITE_P(Guide, AwayTest, testing::Values(60010, 60031, 60032),
                         [](const auto& lesson) { return std::to_string(lesson.param); });

TEST_F(PupilTest, MidnightWaitsForTheEndOfALesson) {
  LearnAllBut({60010}, GrowTo8);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("GuideMask"); }, 15));
  // Two days back, so that the game notices a change of day and asks the server for the new one.
  MainData::LoginDay = MainData::ServerTimeInt() - 2 * 86400;
  WaitForRoute("gs manor/index/refreshByDay");
  Wait(2);
  EXPECT_TRUE(TryFind("GuideMask")) << "the village was loaded anew during the lesson";
  // This pointer becomes empty when the village is destroyed, which is how the test recognizes
  // that it was loaded anew.
  Ptr<FarmWorldView> before = FarmWorldView::instance;
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010); }, 15));
  EXPECT_TRUE(WaitUntil([&] { return !before && FarmWorldView::instance; }));
  EXPECT_TRUE(
      WaitUntil([&] { return TryFind("InfoBox") && TextOf("InfoBox") == Lng::GetText("Main.跨天更新"); }));
}

// Between two lessons, too.
TEST_F(PupilTest, MidnightFetchesNobodyHome) {
  LearnAllBut({60015, 60016}, [](server::BonDocument) {});
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("GuideMask"); }, 15));
  Ptr<FarmWorldView> before = FarmWorldView::instance;
  MainData::LoginDay = MainData::ServerTimeInt() - 2 * 86400;
  WaitForRoute("gs manor/index/refreshByDay");
  // The change of day is pending while 60015 ends and 60016 follows.
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60016); }, 20));
  Wait(1);
  // Still the same village: the reload has waited, and the player is still in Buzhen.
  EXPECT_TRUE(before);
  EXPECT_TRUE(TryFind("Buzhen"));
  TaskUtil::RemoveDistrustUI();  // he goes home
  EXPECT_TRUE(WaitUntil([&] { return !before; }));
}

// A lesson that begins then would be put off until the next login.
TEST_F(PupilTest, NoLessonBeginsAsTheDayEnds) {
  LearnAllBut({60010}, GrowTo8);
  Reload();
  // Switched off so that no lesson begins while the island loads.
  Manager().check已接Enable = false;
  EnterIsland();
  // No frame passes between this line and the next, so the manager first looks for lessons when
  // the end of the day is already pending.
  Manager().check已接Enable = true;
  MainData::跨天状态 = MainData::跨天状态Enum::跨天状态_等待切换窗体;
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010); }, 20));
}

TEST_F(PupilTest, ALostConnectionIsToldAboveTheLesson) {
  ExpectErrors();
  // Three answers in a row are lost when the game reports a finished lesson, which leads to the
  // error that is waited for below.
  server.Misbehave("villagecp/mission/finishMission", server::LocalServer::Fault::Dropped, 3);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return MainData::isError; }, 40));
  Wait(2);
  SavePicture("lesson_offline");
  OpenPetInfo(Me().mypets.Get(1), nullptr);  // neither a window nor a new island takes it away
  Wait(1);
  Res2::LoadLevel("Scenes/Village.scene");
  Wait(1);
  // The message has to be still there, and on top, after a window and a new scene. Confirming it
  // leads to the login and clears the error.
  Tap("MessageBox/window/b_ok");
  WaitUntil([&] { return TryFind("LoginUI"); });
  EXPECT_FALSE(MainData::isError);
}

TEST_F(PupilTest, TheBackKeyAsksAboveADialogue) {
  EnterIsland();
  OpenText("root: QuitGame");
  WaitUntil([&] { return TryFind("Dialogue"); });
  // Twice, as the first refusal must not use up the question or leave the back key without effect.
  for (int times = 0; times < 2; ++times) {
    Press(kKeyBack);
    Wait(0.4f);
    SavePicture("lesson_quit");
    Tap("MessageBox/window/b_n");
    Wait(0.4f);
  }
  EXPECT_TRUE(TryFind("Dialogue"));
}

TEST_F(PupilTest, ARefusedBuildingIsAskedForAgain) {
  constexpr int kHouse = 3009, kLesson = 60037;
  LearnAllBut({kLesson}, GrowTo8);
  // The first attempt to build is turned down. The lesson must not take that for done, but has to
  // lead him to build again.
  server.Misbehave("manorcp/layout/create", server::LocalServer::Fault::Denied);
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 30));
  EXPECT_TRUE(Building(kHouse));
}

TEST_F(PupilTest, AnEmptyRadarIsAskedAgain) {
  LearnAllBut({60003}, GrowTo8);
  server.Misbehave("villagecp/catch2/search", server::LocalServer::Fault::Denied);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("RadarForm") && !TryFind("MessageBox"); }, 15));
  // The condition is never met, so he simply follows the hand for the given time, and a lesson
  // that wants to go on can do so.
  ObeyUntil([&] { return false; }, 2);
  WaitUntil([&] { return !IsCovered(); }, 10);
  // The radar found nothing. Once it is closed, the lesson has to open it again and repeat the
  // search.
  Tap("RadarForm/关");
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60003); }, 30));
}

TEST_F(PupilTest, WhoOpensAnotherPetIsLetGo) {
  LearnAllBut({60025}, GrowTo8);
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return TryFind("当前天赋") && Sees("当前天赋"); }, 15));
  FullWindowManager::Instence()->BackImmediately();
  OpenPetInfo(Me().mypets.Get(1), nullptr);
  Wait(1);
  // The lesson is not dropped at once: it waits for what it points at to return, and gives up
  // after a while.
  EXPECT_EQ(Me().curGuideMID, 60025);
  WaitUntil([&] { return Me().curGuideMID == 0; });
  EXPECT_FALSE(Learnt(60025));
}

// The experience on the player's plate is a button of its own.
TEST_F(PupilTest, TheWholeRingOpensThePlayersCard) {
  LearnAllBut({60050}, Register);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return SeesRing(); }, 15));
  Wait(1);
  SavePicture("lesson_name");
  // Still inside the ring, but off its middle, where the other button lies.
  TapAt(TryFind("GuideMask/TaskEffectCircle")->WorldPosition() - Vec2{0, 20});
  EXPECT_TRUE(WaitUntil([&] { return TryFind("SubScreen_UserCardNew"); }));
}

// Elsewhere such a slide picks it up.
TEST_F(PupilTest, AShakyTapOpensAGem) {
  LearnAllBut({60045}, [](server::BonDocument player) { HaveGems(player, 5000, {{1113}}); });
  EnterIsland();
  auto asksForGem = [&] {
    // heldList shows that the mask is holding the list; then a slide must neither scroll it nor
    // lift the gem.
    return Mask() && Mask()->hole && Mask()->hole->Name() == "宝石" && Mask()->heldList;
  };
  ASSERT_TRUE(ObeyUntil(asksForGem, 15));
  Wait(1);
  Vec2 gem = Mask()->hole->WorldRect().Centre();
  DragAt(gem, gem + Vec2{20, 0});
  EXPECT_TRUE(WaitUntil([&] { return TryFind("GemInfoBox"); }));
}

TEST_F(PupilTest, TheRingComesBackAfterAQuestion) {
  LearnAllBut({60015}, [](server::BonDocument) {});
  EnterIsland();
  OpenText("root: QuitGame");
  auto ring = [&] { return SeesRing(); };
  ASSERT_TRUE(ObeyUntil(ring, 15));
  Get<GuideMask>("GuideMask")->SetBlocksRaycasts(false);  // as after some tries in vain
  // The first tap gathers what is ripe, the second one opens the menu of the building.
  TapBuilding(4001);                                      // ripe
  TapBuilding(4001);
  EXPECT_TRUE(PopMenu::instance);
  Press(kKeyBack);
  Wait(0.4f);
  Tap("MessageBox/window/b_n");
  Vec2 portal = Building(3001)->buildingInfo->GetGPos();
  View().CameraSetCenter(int(portal.x), int(portal.y));  // out from below the shortcuts
  Wait(1);
  SavePicture("lesson_ring");
  EXPECT_TRUE(ring());
  EXPECT_TRUE(PopMenu::instance) << "who is free may look at other buildings";
}

TEST_F(PupilTest, NoticesAndLessonsWaitForEachOther) {
  LearnAllBut({60010}, GrowTo8);
  // The notices are due after the login, but the lesson is open too and goes first.
  Me().显示公告 = true;  // as the login says
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return TryFind("NoticeUI"); }, 20));
  EXPECT_TRUE(Learnt(60010));
  // While the notices are being read no lesson may begin. Following on until they are closed
  // switches the search on again.
  EXPECT_FALSE(Manager().check已接Enable);
  EXPECT_TRUE(ObeyUntil([&] { return Manager().check已接Enable; }, 5));
}

// A lesson would close the window that books what was sold.
TEST_F(PupilTest, ALessonWaitsForTheAnswerThatThePlayerWaitsFor) {
  LearnAllBut({60010},
              [](server::BonDocument player) { player.EnsureBonDocument("myGiftStuff").Set("905", 2); });
  Reload();
  // Holds the lesson back until the sale is under way; it is let in below, while the answer is
  // missing.
  Manager().check已接Enable = false;
  EnterIsland();
  OpenPanel<BagUI>("BagUI");
  Tap(Get<BagUI>("BagUI")->gridPageView_Main->GetItem(0)->content.Get());
  Wait(0.4f);
  // The server keeps silent during this block, so the sale stays open. A lesson that began now
  // would close the bag and, with it, what waits for the answer.
  WhileSilent([&] {
    Tap("卖");
    Manager().check已接Enable = true;
    ReadDialogue();
    Wait(1);
    EXPECT_TRUE(Sees("WaittingUI"));
  });
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60010); }, 20));
  // One of two pieces is left, so the sale has been booked once.
  EXPECT_EQ(Me().GetStuffCount(905), 1);
}

TEST_F(PupilTest, WhoKnowsTheGameIsNotLedToHisFirstNest) {
  SignIn();
  ChangePlayer([](server::BonDocument player) {
    // Just the first lesson and one from the last chapters of newcomers are marked as finished.
    // The server has to fill in those between, but must leave 60057 open.
    player.EnsureBonDocument("myMission").Set("finished", "60005,60055");
  });
  server.WithWorld(server::CatchUpOnLessons);
  Reload();
  std::string finished = Me().myMission->finished.view().data();
  for (const char* lesson : {"60007", "60001", "60063"})
    EXPECT_NE(finished.find(lesson), std::string::npos) << lesson;
  EXPECT_EQ(finished.find("60057"), std::string::npos);
}

TEST_F(PupilTest, ShowsAFight) {
  LearnAllBut({}, GrowTo8);
  EnterIsland();
  bool isOver = false;
  GuideTaskAction_AttackBack()->Run([&] { isOver = true; });
  WaitUntil([&] { return Sees("LadderFightResultUI"); }, 300);
  // The result is on the screen, but the step isn't over before the player has left the fight.
  EXPECT_FALSE(isOver);
  LeaveFight();
  WaitUntil([&] { return isOver; });
}

struct Work {
  int lesson;
  const char* route;
};
class WorkTest : public PupilTest, public testing::WithParamInterface<Work> {};

// Whoever ends the program right after a lesson finds what he did in it.
TEST_P(WorkTest, IsSentBeforeItsLesson) {
  auto [lesson, route] = GetParam();
  LearnAllBut({lesson}, [](server::BonDocument player) {
    GrowTo8(player);
    // Eight commas part nine places, none of which is taken, so there is a formation left to fill.
    player.Set("myformation", ",,,,,,,,");
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 3007, "19,13"));
    // Makes the first monster the kind that the lesson about feeding looks for.
    player["mypets"]["1"].AsBonDocument().Set("pId", 10202);
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 30));
  WaitForRoute("gs villagecp/mission/finishMission");
  auto asked = server.Asked();
  auto end = std::find(asked.begin(), asked.end(), "gs villagecp/mission/finishMission");
  // Searches just the requests before the report of the finished lesson. If the work was sent
  // after it, or not at all, the search gives end.
  EXPECT_NE(std::find(asked.begin(), end, route), end);
}

INSTANTIATE_TEST_SUITE_P(Guide, WorkTest,
                         testing::Values(Work{60053, "gs villagecp/formation/update"},
                                         Work{60033, "gs manorcp/pet2/feed"}),
                         [](const auto& work) { return std::to_string(work.param.lesson); });

TEST_F(PupilTest, ARipeEggHatches) {
  LearnAllBut({60029, 60030, 60063, 60033}, HaveARipeEgg);
  EnterIsland();
  for (int lesson : {60029, 60030, 60063, 60033})
    ASSERT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 30)) << lesson;
}

TEST_F(PupilTest, AfterADefeatTheSameStageComesAgain) {
  // Not GrowTo8, because this player has got less far with the stages.
  LearnAllBut({60035}, [](server::BonDocument player) { Grow(player, 8, 3); });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return Sees("DunAreaNewUI"); }, 20));
  Wait(1);
  auto touch = NextTouch();
  SavePicture("lesson_after_defeat");
  ASSERT_TRUE(touch);
  // The hand has to point into this very stage, not merely somewhere on the map.
  EXPECT_TRUE(OnScreen(TaskUtil::GetUIRectTransform("DunAreaNewUI/30104")).Contains(touch->from));
}

TEST_F(PupilTest, WhoHasNobodyRareTakesAnyTwoAlong) {
  LearnAllBut({60035}, GrowTo8);
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60035); }, 40));
}

TEST_F(PupilTest, NobodyIsSentToTheArenaAlone) {
  LearnAllBut({60055}, [](server::BonDocument player) {
    GrowTo8(player);
    // A saved formation exists, but its nine places are empty. The lesson has to see that somebody
    // is put in before it leads to the arena.
    player.Set("mysave", server::BonDocument{{"1", ",,,,,,,,"}});
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 3007, "19,13"));
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60055); }, 40));
}

TEST_F(PupilTest, AnEarlierOfferIsThePlayersOwn) {
  LearnAllBut({60102}, [](server::BonDocument player) {
    BuildAll(player);
    server::BonDocument offer{{"mypId", 1}, {"WuLi2", 0}, {"JueJi2", 5}, {"FaShu2", 5}};
    // Stored on the server before the login, as an offer left over from earlier training.
    server::Private(player).EnsureBonDocument("training").Set("1", offer);
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return Sees("pet_Page_Train_主板/放弃"); }, 20));
  Wait(1);
  // The lesson neither covers the page nor points at a choice. Whether to give the old offer up is
  // for the player to decide, after which the lesson goes on.
  EXPECT_FALSE(IsCovered());
  EXPECT_FALSE(NextTouch());
  Tap("pet_Page_Train_主板/放弃");
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60102); }, 20));
}

TEST_F(PupilTest, AFeatureIsOpenedBeforeItIsTaught) {
  constexpr int kTask = 50011, kLesson = 60110;
  LearnAllBut({kLesson}, [](server::BonDocument player) {
    BuildAll(player);
    server::BonDocument mission = player["myMission"].AsBonDocument();
    // Takes the task out of the finished ones that BuildAll brought along, so the feature is not
    // open yet.
    mission.Set("finished", Replace(mission["finished"].AsString(), "50011,", ""));
  });
  EnterIsland();
  Wait(1);
  EXPECT_EQ(Me().curGuideMID, 0);
  Accept(kTask);
  // Accepting and completing each bring a card. The lesson may begin after the second, so it must
  // still be open before either is confirmed.
  for (const char* card : {"taskInfoUI_接受任务/好", "taskInfoUI_完成任务/好"}) {
    if (!TryFind("TaskMessageBox")) ReadDialogue();
    WaitUntil([&] { return Sees(card); });
    Wait(0.3f);
    SavePicture(Concat("lesson_after_task_", Manager().tasks_已接.Count()));
    EXPECT_FALSE(Learnt(kLesson));
    Tap(card);
  }
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 30));
}

// The task would ask for a second one half an hour later.
TEST_F(PupilTest, TheLessonSendsTheCaravanThatATaskAsksFor) {
  constexpr int kTask = 50008, kLesson = 60108;
  LearnAllBut({kLesson}, [](server::BonDocument player) {
    BuildAll(player);
    // BuildAll has the task running already. It is cleared here, so that the lesson stays away
    // until the player accepts the task himself.
    player["myMission"].AsBonDocument().Set("runing", server::BonArray());
  });
  EnterIsland();
  Wait(1);
  EXPECT_EQ(Me().curGuideMID, 0);
  Accept(kTask);
  ReadDialogue();
  WaitUntil([&] { return Sees("taskInfoUI_接受任务/好"); });
  Wait(0.3f);
  Tap("taskInfoUI_接受任务/好");
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 30));
  // The caravan sent in the lesson also completes the task, so its second card appears without
  // another caravan.
  WaitUntil([&] { return Sees("taskInfoUI_完成任务"); });
}

TEST_F(PupilTest, WhoHasANameKeepsItAndHisCard) {
  LearnAllBut({60050}, [](server::BonDocument player) {
    Register(player);
    player.Set("uName", "石头");
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60050); }, 15));
  // The name he had is kept, and the piece that a change of name would use is still in his bag.
  EXPECT_EQ(Me().uName, "石头");
  EXPECT_EQ(Me().Get改名卡数量(), 1);
}

TEST_F(PupilTest, WhoHasSentCaravansBeforeSendsOneInTheLesson) {
  LearnAllBut({60108}, [](server::BonDocument player) {
    BuildAll(player);
    server::BonDocument caravan = player["myTrade"].AsBonDocument();
    // The caravan came back long ago and its reward is taken, so nothing stands in the way of a
    // new one.
    caravan.Set("endDate", 1), caravan.Set("isAward", true);
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60108); }, 20));
  // Exactly one request: the lesson may not pass for learnt because of the old caravan, nor send
  // two.
  EXPECT_EQ(Asked("gs villagecp/trade/sendtrade"), 1);
}

// The chain from the first lesson to the last, on which features and stages depend.
std::vector<int> Chain() {
  std::vector<int> chain = AllLessons();
  // The lessons above 60100 teach single features and stand outside the chain.
  std::erase_if(chain, [](int lesson) { return lesson > 60100; });
  return chain;
}

class SquandererTest : public PupilTest, public testing::WithParamInterface<int> {};

// Some gold, stamina, levels and a monster come back to everybody who plays on; the rest need not.
TEST_P(SquandererTest, IsTaughtWhenHePlaysOn) {
  const int lesson = GetParam();
  LearnAllBut(lesson);
  // Runs after the chapter's own preparation and undoes much of it.
  ChangePlayer([&](server::BonDocument player) {
    Squander(player);
    constexpr struct {
      int bId, builder;
      const char* place;
    } kHouses[] = {{3013, 60027, "27,22"}, {3009, 60037, "24,3"}, {3007, 60052, "27,4"}};
    for (const auto& [bId, builder, place] : kHouses) {  // these can't be torn down
      // Adds a house if the lesson comes after the one that builds it. For 60040 these are 3013
      // and 3009, but not 3007, which belongs to 60052.
      if (lesson > builder) player["mybuildings"].AsBonDocument().Set(Concat(bId), Building(bId, bId, place));
    }
  });
  // The client still holds what it learnt at sign-in. Emptying the maps keeps buildings and
  // monsters that the server has dropped from staying on the island.
  Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
  Me().mypets = Map<int, Ref<TD_Pet>>::NewEmpty();
  EnterIsland();
  Wait(1);
  LetPass(130);
  Wait(1);
  // Stands for what playing on brings in: gold, stamina and one monster. These come after he has
  // entered with nothing, so the lesson has to notice the change.
  WithPlayer([](server::Call& call) {
    call.me.Set("money", 3000), call.me.Set("mana", 100);
    server::GainPet(call, 10301);
  });
  Reload();
  bool isLearnt = ObeyUntil([&] { return Learnt(lesson); }, 60);
  SavePicture(Concat("squanderer_", lesson));
  EXPECT_TRUE(isLearnt) << "stuck in " << Me().curGuideMID << "; open: " << OpenScreens();
}

INSTANTIATE_TEST_SUITE_P(Guide, SquandererTest, testing::ValuesIn(Chain()),
                         [](const auto& lesson) { return std::to_string(lesson.param); });

// The player reads it where the fight would begin, and can go and sell something.
TEST_F(PupilTest, AFullBagIsToldInTheLesson) {
  constexpr int kLesson = 60017;
  LearnAllBut(kLesson);
  // Makes a bag with one piece each of 801 and the following ids, so fill(15) goes up to 815. The
  // returned function captures count by value, since it runs after fill has returned.
  auto fill = [&](int count) {
    return [=](server::BonDocument player) {
      server::BonDocument bag;
      for (int id = 801; id <= 800 + count; ++id) bag.Set(Concat(id), 1);
      player.Set("myGiftStuff", bag);
    };
  };
  ChangePlayer(fill(15));
  EnterIsland();
  Wait(1);
  LetPass(130);
  EXPECT_TRUE(ObeyUntil(
      [&] { return TryFind("InfoBox") && TextOf("InfoBox") == Lng::GetText("Fight.背包空间不足"); }, 20));
  SavePicture("lesson_full_bag");
  // Being told isn't enough: the mask has to go as well, or he could not reach his bag to make
  // room.
  EXPECT_TRUE(ObeyUntil([&] { return !IsCovered(); }, 20));
  ChangePlayer(fill(1));
  // Emptied in the client too, so that the pieces which the server no longer has don't go on
  // filling the bag.
  Me().myGiftStuff = Map<int, int>::NewEmpty();
  Reload();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 30));
}

// The tree lies behind a field, whose menu offers to tear it down.
TEST_F(PupilTest, NobodyIsLedToTearDownHisField) {
  constexpr int kLesson = 60006, kField = 5;
  LearnAllBut(kLesson);
  ChangePlayer([=](server::BonDocument player) {
    player["mybuildings"][Concat(kField)].AsBonDocument().Set("inputcId", 0);
  });
  EnterIsland();
  auto tree = [&]() -> GuideMask* {
    auto* mask = TaskUtil::GetUIByNameInChild<GuideMask>("GuideMask");
    // Gives the mask just when its hole lies on a building; in other steps, and without a mask, it
    // gives null.
    return mask && mask->hole && mask->hole->GetAbove<BuildingLogic>() ? mask : nullptr;
  };
  ASSERT_TRUE(ObeyUntil([&] { return tree(); }, 15));
  Wait(1);
  Vec2 field = Me().mybuildings.Get(kField)->GetGPos();
  std::optional<Vec2> inFront;
  // Goes through the four cells of the field: (0,0), (1,0), (0,1) and (1,1), each moved by half a
  // cell's height. A point that also lies in the hole is where the field stands in front of the
  // tree.
  for (int cell = 0; cell < 4; ++cell) {
    Vec2 corner = FarmWorldView::GridToWorld(int(field.x) + cell % 2, int(field.y) + cell / 2);
    Vec2 at = View().trsBuildingRoot->ToWorld(corner - Vec2{0, FarmWorldView::FARM_GRILD_HEIGHT / 2.f});
    if (tree()->HoleArea().Contains(at)) inFront = at;
  }
  // Without such a point the test would prove nothing, so the place of field and tree is checked
  // here.
  ASSERT_TRUE(inFront);
  TapAt(*inFront);
  Wait(1);
  SavePicture("lesson_field_in_front");
  // The tap fell on the field, inside the hole. Its menu must stay closed, because it offers to
  // tear the field down.
  EXPECT_FALSE(PopMenu::instance);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 20));
  EXPECT_TRUE(Me().mybuildings.Has(kField));
}

// A nest in front of the field asks for monsters. Its icon comes with the island, when the lesson has begun.
TEST_F(PupilTest, NoIconTakesTheTapsOnTheRing) {
  constexpr int kLesson = 60021;
  LearnAllBut(kLesson);
  ChangePlayer([](server::BonDocument player) {
    player["mybuildings"].AsBonDocument().Remove("5");  // the other field is the one behind the nest
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 2002, "16,26"));
  });
  // Lets the island be built from the server's answer, without the field that was just removed.
  Me().mybuildings = Map<int, Ref<TD_Building>>::NewEmpty();
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 15));
}

TEST_F(PupilTest, NobodyCollectsFromAnEmptyNest) {
  constexpr int kLesson = 60010;
  LearnAllBut(kLesson);
  ChangePlayer([](server::BonDocument player) { player.Set("mypets", server::BonDocument()); });
  Me().mypets = Map<int, Ref<TD_Pet>>::NewEmpty();
  EnterIsland();
  // There is no monster to collect from. The lesson has to be passed over soon, hence the short
  // limit.
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 6));
}

// A player who was let go has moved the island; then the lesson goes on.
TEST_F(PupilTest, ABuildingBeyondTheEdgeLocksNobodyIn) {
  constexpr int kLesson = 60057;
  LearnAllBut({kLesson}, GrowTo8);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return SeesRing(); }, 15));
  Wait(1);
  auto* mask = Get<GuideMask>("GuideMask");
  mask->SetBlocksRaycasts(false);
  Wait(0.2f);
  // Takes the portal off the screen while the mask lets touches through.
  View().CameraSetCenter(36, 36);
  Wait(1);
  // Now the mask blocks again, with its hole out of sight. It has to bring the portal back or stop
  // covering the screen.
  mask->SetBlocksRaycasts(true);
  Wait(3);
  SavePicture("lesson_beyond_the_edge");
  EXPECT_TRUE(!IsCovered() || Sees("GuideMask/TaskEffectCircle"));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 15));
}

// --- between two islands ---

TEST_F(PupilTest, AfterAVisitFromTheMapLessonsWaitForHome) {
  constexpr int kHouse = 60037, kLevel = 7;
  // One level short of the lesson, so that it falls due later, while the player is at the map.
  LearnAllBut({kHouse}, [](server::BonDocument player) { Grow(player, kLevel - 1); });
  EnterIsland();
  SubScreen_Map::ShowAsync();
  AwaitPanel<SubScreen_Map>();
  Visit(516);
  Press("MneuViewUserHome", "回家");
  // A visit that was begun from the map ends at the map again and not on the player's own island.
  WaitUntil([&] { return Sees("MapUI_New"); });
  // Raised in the client and, on the next line, on the server, so that the two agree when the
  // lesson is reported.
  Me().level = kLevel;  // by what is caught there
  ChangePlayer([](server::BonDocument player) { player.Set("level", kLevel); });
  Wait(2);
  EXPECT_EQ(Me().curGuideMID, 0);
  // Closing the map shows his island, and from then on the lesson may begin.
  Press("MapUI_New", "UI_按钮_关闭2");
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kHouse); }, 30));
}

TEST_F(PupilTest, ALessonThatBeginsOnAVisitLeadsHome) {
  constexpr int kTech = 60110, kNewcomer = 501;  // who has no such hall yet
  LearnAllBut({kTech}, BuildAll);
  // Holds lessons back during the visit. They are let in below while the other island is still
  // shown.
  MainData::loginState = MainData::LoginState::正在登录;  // until then nobody is taught
  EnterIsland();
  Visit(kNewcomer);
  MainData::loginState = MainData::LoginState::已经登录;
  // Learnt or covered: in both cases the lesson has begun, and what counts is where its ring is
  // found afterwards.
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kTech) || (Me().curGuideMID == kTech && IsCovered()); }, 10));
  Wait(1);
  SavePicture("lesson_after_a_visit");
  EXPECT_TRUE(Sees("GuideMask/TaskEffectCircle"));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kTech); }, 30));
}

TEST_F(PupilTest, ALessonThatIsLeftForAVisitIsPutOff) {
  constexpr int kGold = 60010;
  LearnAllBut({kGold}, GrowTo8);
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("GuideMask"); }, 15));
  Visit(516);
  WaitUntil([&] { return Me().curGuideMID == 0; });
  SavePicture("lesson_left_for_a_visit");
  EXPECT_FALSE(IsCovered());
  EXPECT_FALSE(Learnt(kGold));
  Press("MneuViewUserHome", "回家");
  EXPECT_TRUE(WaitUntil([] { return TaskUtil::IsVillageShown(); }));
  // The lesson had stopped the island from being dragged. After the visit that has to be undone,
  // though the lesson didn't end in the usual way.
  EXPECT_TRUE(View().dragLayers->dragAllow);
}

// Even windows that know nothing of the stack they lie on.
TEST_F(PupilTest, ALessonClosesEveryWindow) {
  LearnAllBut({}, BuildAll);
  EnterIsland();
  for (const char* screen :
       {"UI/PetUpStarUI/PetUpStarUI", "UI/Worship/Worship", "UI/Mine/MineUI", "UI/MapUI/MapUI_New"}) {
    bool isOpen = false;
    // Each window is opened during a visit, so closing the window alone isn't enough: his own
    // village has to be shown afterwards.
    Visit(516);
    FullWindowManager::Instence()->CreateAsync(screen, [&](Node*) { isOpen = true; });
    WaitForAnswer([&] { return isOpen; });
    Wait(1);
    EXPECT_FALSE(TaskUtil::IsVillageShown()) << screen;
    TaskUtil::RemoveDistrustUI();
    Wait(0.5f);
    EXPECT_TRUE(TaskUtil::IsVillageShown()) << screen;
  }
}

TEST_F(PupilTest, NothingIsShownThatIsNotThere) {
  LearnAllBut({60108, 60115, 60116, 60121}, [](server::BonDocument player) {
    BuildAll(player);
    // Each of these changes takes away what one of the lessons would point at: the caravan, a full
    // count of 811, the artifact in its usual state, and a score.
    player["myTrade"].AsBonDocument().Set("endDate", 1);  // a caravan has come back
    player["myGiftStuff"].AsBonDocument().Set("811", 2);
    player["myArtifacts"]["1"].AsBonDocument().Set("BId", 50058);
    player["myDungeon"]["Dun"].AsBonArray()[0].AsBonDocument().Set("score", 2);
  });
  EnterIsland();
  Wait(3);
  EXPECT_EQ(Me().curGuideMID, 0);
}

// A clock was set back since the house was begun: the hole stays on it, but nothing else is covered any more.
TEST_F(PupilTest, WhoHasToWaitForABuildingIsSetFree) {
  constexpr int kLesson = 60037;
  LearnAllBut({kLesson}, [](server::BonDocument player) {
    GrowTo8(player);
    server::BonDocument house = Building(980, 3009, "11,17");
    // A house still under construction: level 0, not confirmed, and with an hour to go by the
    // server's clock.
    house.Set("bLevel", 0), house.Set("isConfirm", 0);
    house.Set("finishDate", server::Now() + 3600);
    player["mybuildings"].AsBonDocument().Set("980", house);
  });
  EnterIsland();
  ObeyUntil([&] { return false; }, 6);
  SavePicture("lesson_of_a_late_building");
  EXPECT_FALSE(Learnt(kLesson));
  // The lesson isn't learnt and waits on, but the player can use the rest of the screen meanwhile.
  EXPECT_FALSE(IsCovered());
}

// What the player is short of: field is its name on the server, and give hands it to the client. A
// house other than 0 is put up as well, if the lesson takes place in it.
struct Lack {
  int lesson;
  const char* field;
  void (*give)(GD_Role& me);
  int house = 0;
};
class PoorTest : public PupilTest, public testing::WithParamInterface<Lack> {};

// A player who can't follow a lesson isn't shown it. Once he can, it comes by itself, and interrupts nothing.
TEST_P(PoorTest, IsTaughtWhenHeCanFollow) {
  const Lack& lack = GetParam();
  int much = 0;
  LearnAllBut(lack.lesson);
  ChangePlayer([&](server::BonDocument player) {
    // Remembered before it is set to 0, so that later the server can give back just what the
    // preparation had provided.
    much = player.GetInt(lack.field);
    player.Set(lack.field, 0);
    player["mybuildings"]["5"].AsBonDocument().Set("inputcId", 0);  // a field without a crop
    if (lack.house != 0) player["mybuildings"].AsBonDocument().Set("981", Building(981, lack.house, "18,26"));
  });
  EnterIsland();
  // Checked during three seconds, because a lesson that he can't follow might also begin with some
  // delay.
  for (int i = 0; i < 30; ++i) {
    Wait(0.1f);
    ASSERT_EQ(Me().curGuideMID, 0);
  }
  LetPass(60);
  OpenPanel<LevelRankUI>("LevelRankUI");
  // The server gets the amount back first, then the client. With the window open the lesson is
  // possible now, but it has to wait.
  ChangePlayer([&](server::BonDocument player) { player.Set(lack.field, much); });
  lack.give(Me());
  Wait(2);
  EXPECT_EQ(Me().curGuideMID, 0) << "it closes what he reads";
  EXPECT_TRUE(TryFind("LevelRankUI"));
  // He closes what he was reading, and the lesson comes without further help.
  TaskUtil::RemoveDistrustUI();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(lack.lesson); }, 40));
}

void GiveGold(GD_Role& me) {
  me.money = 100000;
}
void GiveDiamonds(GD_Role& me) {
  me.FBMoney = 500;
}
INSTANTIATE_TEST_SUITE_P(Guide, PoorTest,
                         testing::Values(Lack{60006, "money", GiveGold}, Lack{60027, "money", GiveGold},
                                         Lack{60032, "money", GiveGold}, Lack{60039, "money", GiveGold, 3009},
                                         Lack{60101, "money", GiveGold}, Lack{60115, "money", GiveGold},
                                         Lack{60035, "mana", [](GD_Role& me) { me.mana = 100; }},
                                         Lack{60060, "FBMoney", GiveDiamonds},
                                         Lack{60102, "FBMoney", GiveDiamonds},
                                         Lack{60105, "YueLi", [](GD_Role& me) { me.YueLi = 5000; }}),
                         [](const auto& lack) { return std::to_string(lack.param.lesson); });

// The lesson before pays the seeker. Its answer is late.
TEST_F(PupilTest, WhoWaitsForHisGoldIsTaughtWhereHeIs) {
  LearnAllBut({60038, 60039}, [](server::BonDocument player) {
    GrowTo8(player);
    player.Set("money", 0);
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 3009, "18,26"));
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind("FindGem"); }, 20));
  // While the server is silent, lesson 60038 is learnt but its gold hasn't arrived, so the next
  // one can't begin, not even after a minute.
  WhileSilent([&] {
    WaitUntil([&] { return Learnt(60038); });
    LetPass(60);
    Wait(1);
  });
  EXPECT_TRUE(WaitForAnswer([&] { return Me().curGuideMID == 60039; }));
  // The window stayed open, so he is taught where he stands and isn't led there once more.
  EXPECT_TRUE(TryFind("FindGem"));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60039); }, 20));
}

class BetweenTest : public PupilTest, public testing::WithParamInterface<int> {};

// Another lesson comes while the next one waits for its gold or crystals, and leaves a monster's page open.
TEST_P(BetweenTest, LessonsAboutGemsGoOn) {
  constexpr int kTraining = 60101;
  std::set<int> lessons;
  for (int lesson : {60038, 60039, 60040, 60041, 60042, 60043, 60045, 60046}) {
    // The run starts at the parameter: for 60043 these are 60043, 60045 and 60046.
    if (lesson >= GetParam()) lessons.insert(lesson);
  }
  std::set<int> all = lessons;
  all.insert(kTraining);
  LearnAllBut(all, [](server::BonDocument player) {
    HaveGems(player, 0, {});
    player.Set("money", 5000);
    // At 60038 the gems are still to be found by the lessons themselves. A later start gets one
    // gem to raise and two found pieces to dissolve.
    if (GetParam() == 60038) return;
    HaveGems(player, 0, {{1113}});
    player["myGemFind"].AsBonDocument().Set("GemIds", "1111,1111");
  });
  EnterIsland();
  // Forces the order: first the starting lesson, then the training, which comes in between and
  // leaves its page open, then the rest.
  ASSERT_TRUE(ObeyUntil([&] { return Learnt(GetParam()); }, 20));
  ASSERT_TRUE(ObeyUntil([&] { return Learnt(kTraining); }, 20));
  for (int lesson : lessons) {
    // At the start of each round just the first lesson may be learnt already; the others must not
    // have been passed over during the training.
    EXPECT_EQ(lesson == GetParam(), Learnt(lesson)) << "another one was first";
    ASSERT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 20)) << lesson;
  }
}

INSTANTIATE_TEST_SUITE_P(Guide, BetweenTest, testing::Values(60038, 60043),
                         [](const auto& lesson) { return std::to_string(lesson.param); });

TEST_F(PupilTest, WhoCanPayForOneTreeClearsOne) {
  LearnAllBut(60006);
  // Little money: enough to clear one tree, but not for going on to further ones.
  ChangePlayer([](server::BonDocument player) { player.Set("money", 70); });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60006); }, 20));
  SavePicture("lesson_of_one_tree");
}

class GoneTest : public PupilTest, public testing::WithParamInterface<int> {};

// The player has dissolved the monster that the lesson is about.
TEST_P(GoneTest, TheLessonGoesWithItsMonster) {
  // The prepared player doesn't own the monster in question, so the lesson has nothing to point at
  // and must be passed over within the short limit.
  LearnAllBut(GetParam());
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(GetParam()); }, 6));
}

INSTANTIATE_TEST_SUITE_P(Guide, GoneTest, testing::Values(60012, 60033, 60034),
                         [](const auto& lesson) { return std::to_string(lesson.param); });

// What the player did before: prepare brings him into the state after the deed, without the means
// to repeat it.
struct Past {
  const char* name;
  int lesson;
  void (*prepare)(server::BonDocument player);
};
class PastTest : public PupilTest, public testing::WithParamInterface<Past> {};

// The player has already done what the lesson is about, and has nothing left to do it once more.
TEST_P(PastTest, NeedNotBeRepeated) {
  LearnAllBut({GetParam().lesson}, GetParam().prepare);
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(GetParam().lesson); }, 15));
}

INSTANTIATE_TEST_SUITE_P(
    Guide, PastTest,
    testing::Values(Past{"AnOffspringGivenAway", 60030,
                         [](server::BonDocument player) {
                           server::BonDocument nest = HaveANest(player);
                           // The history shows that 10201 has had 10202 as offspring, although the
                           // nest is empty now.
                           nest.Set("breedTimes", 2), nest.Set("breed", R"({"10201":[10202]})");
                         }},
                    Past{"ARaisedGemThatIsWorn", 60045,
                         [](server::BonDocument player) { HaveGems(player, 0, {{1113, 2, 1}, {1121}}); }},
                    Past{"ASearchBeforeTheRadarRests", 60003,
                         [](server::BonDocument player) {
                           GrowTo8(player);
                           player.Set("FBMoney", 0);
                           server::BonDocument found = player.EnsureBonDocument("myCatch");
                           found.Set("pets",
                                     server::BonArray{server::BonDocument{
                                         {"Id", 1}, {"pId", 10101}, {"catchRate", 80}, {"angle", 9000}}});
                           // The radar rests for another 1300 seconds and he has no diamonds to
                           // shorten that, so he can't search again.
                           found.Set("cdIsRed", 1), found.Set("cdEndTime", server::Now() + 1300);
                         }}),
    [](const auto& past) { return past.param.name; });

// Two eggs lay in the nest before the lesson: it can't hurry them, and the one that it is about may be empty.
TEST_F(PupilTest, TheLessonWaitsForTheEgg) {
  constexpr int kLesson = 60030, kWait = 3600;
  LearnAllBut({kLesson}, [](server::BonDocument player) { HaveEggs(player, 2, server::Now() + kWait); });
  EnterIsland();
  Wait(3);
  // The eggs need an hour yet, so the lesson may not begin.
  EXPECT_EQ(Me().curGuideMID, 0);
  // Sets the luck of the claim so that the chance of 60 fails, which tries the case of an empty
  // egg.
  SetLuck("villagecp/breed/claim", [] { return !Random::Chance(60); });
  LetPass(kWait);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(kLesson); }, 20));
}

// Leaving the lesson, even on the way to the map, restores the setting.
TEST_F(PupilTest, PositioningStaysOnForWhoLeavesItsLesson) {
  constexpr int kLesson = 60058;
  LearnAllBut({kLesson}, GrowTo8);
  MainData::gameSave()->开启GPS = true;
  EnterIsland();
  // In the first round he leaves the lesson on the island, in the second when the map is open.
  for (bool isOnMap : {false, true}) {
    ASSERT_TRUE(ObeyUntil([&] { return TryFind("GuideMask") && bool(TryFind("MapUI_New")) == isOnMap; }, 15));
    Wait(1);
    // The lesson switches the setting off, so that he can be shown how to switch it on.
    EXPECT_FALSE(MainData::gameSave()->开启GPS);
    TryFind("GuideMask")->DestroyNow();
    Wait(1);
    EXPECT_TRUE(MainData::gameSave()->开启GPS) << isOnMap;
    auto* button = Panels()->GetBelow<ButtonGPS>();
    // The button belongs to the map, so it is found in the second round and missing in the first.
    EXPECT_EQ(bool(button), isOnMap);
    EXPECT_TRUE(!button || button->trsBtn关闭->IsActive()) << "its switch says so";
    // Ten minutes later the lesson that was put off is due again, for the second round.
    LetPass(600);
  }
  EXPECT_FALSE(TryFind("MessageBox")) << "only the lesson tells that he was found";
}

TEST_F(PupilTest, PositioningThatIsOnIsTurnedOnOnceMore) {
  // A set goes from the smallest number up, which for these lessons is also their order in the
  // chapter.
  const std::set<int> lessons{60057, 60058, 60059, 60060, 60061, 60062};
  LearnAllBut(lessons, [](server::BonDocument player) {
    GrowTo8(player);
    player.Set("lng", 12147500), player.Set("lat", 3123000);  // where he was found before
  });
  MainData::gameSave()->开启GPS = true;
  EnterIsland();
  for (int lesson : lessons) {
    ASSERT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 30)) << lesson;
    SavePicture(Concat("lesson_positioned_", lesson));
    Frames(1);
    const auto& service = CustomLocationService::instance;
    // Outside its own lesson the service must not stay in teaching mode, or later successes would
    // be announced too.
    EXPECT_FALSE(service && service->is教学) << "only the lesson about it tells of each success";
  }
  EXPECT_TRUE(MainData::gameSave()->开启GPS);
}

// The lesson about the egg finds its nest still on the screen, and then gone.
TEST_F(PupilTest, WhoLeavesTheNestAsTheEggComesIsLedBack) {
  LearnAllBut({60028, 60029}, [](server::BonDocument player) {
    GrowTo8(player);
    player["mybuildings"].AsBonDocument().Set("980", Building(980, 3013, "18,26"));
  });
  EnterIsland();
  Breed* nest = nullptr;
  ASSERT_TRUE(ObeyUntil(
      [&] {
        nest = Panels()->GetBelow<Breed>();
        // The running film shows that the breeding has begun and the egg is about to come.
        return nest && nest->繁殖动画->Owner().IsActiveSelf();
      },
      20));
  Tap(In("Breed", "UI_按钮_关闭2"));
  Frames(2);
  // Ends the film by hand while the window is being closed. The next lesson then finds the nest on
  // the screen for a last moment.
  nest->繁殖动画->Owner().SetActive(false);  // the film ends just now
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60029); }, 20));
}

TEST_F(PupilTest, OfSeveralGemsTheOneUnderTheRingIsRaised) {
  LearnAllBut({60045}, [](server::BonDocument player) { HaveGems(player, 5000, {{1151}, {1114}, {1142}}); });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60045); }, 20));
}

// The better ones before it, pages of them, would take more crystals than he has. Then he wears the best.
TEST_F(PupilTest, TheRingLiesOnAGemThatCanBeRaised) {
  LearnAllBut({60045, 60046}, [](server::BonDocument player) {
    // Forty gems, of which just the first is of kind 1121. With 20 crystals the others can't be
    // raised, so the ring has to pass them over.
    std::vector<Gem> gems(40, Gem{1114});
    gems[0].kind = 1121;
    HaveGems(player, 20, gems);
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60045); }, 20));
  // Gem 1 is the one of kind 1121, and it has been raised by one level.
  EXPECT_EQ(Me().myGems.Get(1)->gLevel, 2);
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60046); }, 20));
}

TEST_F(PupilTest, NobodyIsLedToDissolveAGoodGem) {
  LearnAllBut({60043}, [](server::BonDocument player) {
    HaveGems(player, 0, {});
    // Three found pieces, the better ones among them. The lesson has to end without dissolving
    // any, which the count of 3 confirms.
    player["myGemFind"].AsBonDocument().Set("GemIds", "1111,1113,1121");
  });
  EnterIsland();
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60043); }, 15));
  EXPECT_EQ(Me().myGemFind->FindGemCount(), 3);
}

TEST_F(PupilTest, TheBagIsOpenedAtTheRareMonstersPage) {
  LearnAllBut({60033}, [](server::BonDocument player) {
    GrowTo8(player);
    server::BonDocument pets = player["mypets"].AsBonDocument();
    // Forty more monsters fill several pages of the bag, so the rare one isn't simply on the page
    // that opens first.
    for (int id = 800; id < 840; ++id) {
      pets.Set(Concat(id), server::BonDocument{{"mypId", id}, {"pId", 10101}, {"pLevel", 3}, {"petNum", 1}});
    }
    pets["2"].AsBonDocument().Set("pId", 10202);
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return Sees("PetBag") && NextTouch(); }, 15));
  Wait(1);
  SavePicture("lesson_rare");
  EXPECT_TRUE(Sees("GuideMask/TaskEffectCircle"));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(60033); }, 20));
}

// The lesson falls due while the player reads.
TEST_F(PupilTest, TheWayToThePortalIsClearedOfWindows) {
  LearnAllBut({60035}, [](server::BonDocument player) { Grow(player, 6); });
  EnterIsland();
  OpenPanel<LevelRankUI>("LevelRankUI");
  // Raised on both sides while the window is open, which makes the lesson due at that very moment.
  Me().level = 7;
  ChangePlayer([](server::BonDocument player) { player.Set("level", 7); });
  ASSERT_TRUE(ObeyUntil([&] { return IsCovered() && NextTouch() && !TryFind("Dialogue"); }, 10));
  Wait(1);
  SavePicture("lesson_way_to_the_portal");
  EXPECT_FALSE(TryFind("LevelRankUI"));
  EXPECT_TRUE(Sees("GuideMask/TaskEffectCircle"));
}

// The chain offers the next rose just as the lesson begins.
TEST_F(PupilTest, WhatIsBeingPlacedGivesWayToALesson) {
  constexpr int kLesson = 60035, kRose = 5001;
  LearnAllBut({kLesson}, [](server::BonDocument player) { Grow(player, 6); });
  WithPlayer([](server::Call& call) {
    server::GainExperience(call, 1);
    // One point short of the next level, so that finishing the rose is enough to reach level 7.
    call.me.Set("levelExp", call.me.GetInt("uplevelExp") - 1);
  });
  EnterIsland();
  Action_Build::Build(MainData::sd_allseeds()->buidings_map().Get(kRose), -999, -999);
  Wait(0.7f);
  // Confirming the place builds the rose. Its experience brings the level, and the chain then
  // offers the next rose while the lesson begins.
  TapMenu("qdxj确定新建");
  WaitForAnswer([&] { return Me().level == 7; });
  EXPECT_TRUE(ObeyUntil([&] { return TryFind("DunWorldMapUI"); }, 20));
}

struct Interruption {
  int lesson;
  const char *window, *button;
};
class InterruptionTest : public PupilTest, public testing::WithParamInterface<Interruption> {};

// A search or a convoy from before the game was closed opens its window by itself.
TEST_P(InterruptionTest, IsDealtWithFirst) {
  auto [lesson, window, button] = GetParam();
  LearnAllBut({lesson}, [](server::BonDocument player) {
    BuildAll(player);
    server::BonArray found;
    found.Add(
        server::BonDocument{{"Id", 1}, {"pId", 10101}, {"pLevel", 1}, {"catchRate", 80}, {"angle", 9000}});
    // Both interruptions are prepared for all three cases: a monster found by an earlier search,
    // and below it a convoy that arrived a second ago.
    player.EnsureBonDocument("myCatch").Set("pets", found);
    server::BonDocument convoy = player.EnsureBonDocument("myEscort");
    for (const char* load : {"money", "moneyRemnant", "food", "foodRemnant"}) convoy.Set(load, 100);
    convoy.Set("escortDateline", server::Now() - 1);
  });
  EnterIsland();
  ASSERT_TRUE(ObeyUntil([&] { return TryFind(window); }, 20));
  Wait(1);
  SavePicture(Concat("lesson_first_", lesson));
  // The window came by itself and belongs to the player, so the lesson may neither cover it nor
  // point into it.
  EXPECT_FALSE(IsCovered());
  EXPECT_FALSE(NextTouch());
  // He deals with it himself; only then does the lesson begin.
  Tap(In(window, button));
  EXPECT_TRUE(ObeyUntil([&] { return Learnt(lesson); }, 20));
}

INSTANTIATE_TEST_SUITE_P(Guide, InterruptionTest,
                         testing::Values(Interruption{60058, "RadarForm", "关"},
                                         Interruption{60060, "RadarForm", "关"},
                                         Interruption{60118, "EscortRewardBox", "领"}),
                         [](const auto& one) { return std::to_string(one.param.lesson); });

TEST_F(PupilTest, AfterACatchTapsInVainSetFreeAsWell) {
  LearnAllBut({60003}, GrowTo8);
  EnterIsland();
  // Waits for the first catch to succeed. Then the throws of the same lesson begin to fail.
  ASSERT_TRUE(ObeyUntil([&] { return RadarLogic::instance && RadarLogic::instance->count > 0; }, 20));
  // Nine refusals in a row are more than the lesson should need before it lets him go.
  server.Misbehave("villagecp/catch2/catch", server::LocalServer::Fault::Denied, 9);
  EXPECT_FALSE(IsGivenUp());
  EXPECT_TRUE(ObeyUntil([&] { return IsGivenUp(); }, 20));
}
