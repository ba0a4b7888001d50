// Which steps belong to which lesson.
#include <algorithm>

#include "guide/steps.h"
#include "tasks/model/guide_task.h"

namespace game {
namespace {

using Duns = std::vector<int>;  // opened by the lesson's row, or by one above it

// Through the portal to a fight: one pet in the middle; with `second` another one behind it, at least as
// rare.
TaskActions Fight(const Duns& duns, int second = 0) {
  // The whole list goes to a single portal step, so this is one fight, whichever of the dungeons
  // it turns out to be. A `second` of 0 leaves out the other pet.
  TaskActions steps{GuideTaskAction_DarkPortalGo(duns), GuideTaskAction_BuZhenNew(4, 1)};
  if (second > 0) steps.push_back(GuideTaskAction_BuZhenNew(7, second));
  steps.push_back(GuideTaskAction_Dungeon());
  return steps;
}
// One complete fight for each dungeon, in the order of the list. Two dungeons give 6 steps, or 8
// with a second pet; an empty list gives none.
TaskActions Fights(const Duns& duns, int second = 0) {
  TaskActions steps;
  for (int dun : duns) {
    // Each dungeon is wrapped in a list of its own, so its portal step can't lead to one of the
    // others. The steps may be moved out because the list from Fight is a temporary.
    for (GuideStep& step : Fight({dun}, second)) steps.push_back(std::move(step));
  }
  return steps;
}
// The way home comes once, after the last fight, and not between the fights. With an empty list it
// is the only step.
TaskActions FightsAndHome(const Duns& duns, int second) {
  TaskActions steps = Fights(duns, second);
  steps.push_back(GuideTaskAction_GotoIslandDungeon());
  return steps;
}
TaskActions GemsAwayAndFights(const Duns& duns) {
  TaskActions steps = FightsAndHome(duns, 1);
  // Step 9 begins by closing the pet's panel and then the gem screen. It has to stand in front,
  // since the portal step is meant to start from the village.
  steps.insert(steps.begin(), GuideTaskAction_LieMing(9));
  return steps;
}

// Holds a function instead of finished steps, so that the steps are built anew each time a lesson
// is asked for and can depend on the dungeons given then.
struct Lesson {
  int id;
  TaskActions (*steps)(const Duns& duns);
};
// Takes any number of arguments because the preprocessor splits a braced list at its commas. A row
// may give such a list or a call like Fights(duns); rows that make no use of `duns` would cause a
// warning without the attribute.
#define STEPS(...) [](const Duns& duns [[maybe_unused]]) -> TaskActions { return __VA_ARGS__; }

// The steps of a row run in the order written. Many rows begin with a step that leads to the right
// screen and ends at once if it is open already, such as LieMing(0) or GotoMap(false), so a lesson
// can be taken up from either place. Ids needn't be contiguous: 60005 and 60044 have no row. Keep
// them unique, because the search below stops at the first match.
const Lesson kLessons[] = {
    // The world map.
    {60001, STEPS({GuideTaskAction_FindBuilding(3001), GuideTaskAction_Guide("sjdt世界地图", 10)})},
    {60002, STEPS({GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(true)})},
    {60003, STEPS({GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(false)})},
    {60004, STEPS({GuideTaskAction_GotoIsland()})},
    // The island.
    {60006, STEPS({GuideTaskAction_RemoveObstacle(15, 22), GuideTaskAction_RemoveObstacle(17, 23)})},
    {60007, STEPS({GuideTaskAction_Build(2001, 19, 15)})},
    {60008, STEPS({GuideTaskAction_BuildOver(2001)})},
    {60009, STEPS({GuideTaskAction_SetPet(2001)})},
    {60010, STEPS({GuideTaskAction_Collect(2001)})},
    {60011, STEPS({GuideTaskAction_Build(2002, 19, 13)})},
    {60012, STEPS({GuideTaskAction_SetPet(2002)})},
    // The first fights, and what makes stronger.
    {60015, STEPS({GuideTaskAction_DarkPortalGo(duns)})},
    {60016, STEPS({GuideTaskAction_DarkPortalGo(duns), GuideTaskAction_BuZhenNew(4, 1)})},
    {60017, STEPS(Fights(duns))},
    {60018, STEPS({GuideTaskAction_GotoIslandDungeon()})},
    {60019, STEPS({GuideTaskAction_FeedPet(false, 0, 5)})},
    {60020, STEPS({GuideTaskAction_GotoIslandDungeon(), GuideTaskAction_Build(4001, 16, 13),
                   GuideTaskAction_BuildOver(4001)})},
    {60021, STEPS({GuideTaskAction_Plant(4001, 8001)})},
    {60022, STEPS(Fights(duns))},
    {60023, STEPS(Fight(duns))},
    {60024, STEPS({GuideTaskAction_GotoIslandDungeon()})},
    {60025, STEPS({GuideTaskAction_TianFu(0, 0, 5)})},
    {60026, STEPS(Fights(duns))},
    // Offspring.
    {60027, STEPS({GuideTaskAction_GotoIslandDungeon(), GuideTaskAction_Build(3013, 11, 12),
                   GuideTaskAction_BuildOver(3013)})},
    {60028, STEPS({GuideTaskAction_Breed()})},
    {60029, STEPS({GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(0)})},
    {60030, STEPS({GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(1), GuideTaskAction_BreedEnd()})},
    {60031, STEPS({GuideTaskAction_PlantOver(4001)})},
    {60032, STEPS({GuideTaskAction_Plant(4001, 8001)})},
    {60033, STEPS({GuideTaskAction_FeedPet(false, 9, 5)})},
    {60034, STEPS({GuideTaskAction_TianFu(9, 0, 5)})},
    {60035, STEPS(FightsAndHome(duns, 2))},
    {60036, STEPS({GuideTaskAction_GotoIslandDungeon()})},
    // Gems.
    {60037, STEPS({GuideTaskAction_Build(3009, 11, 17), GuideTaskAction_BuildOver(3009)})},
    {60038, STEPS({GuideTaskAction_LieMing(0)})},
    {60039, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(1)})},
    {60040, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(2)})},
    {60041, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(2), GuideTaskAction_LieMing(3)})},
    {60042, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(4)})},
    {60043, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(5)})},
    {60045, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(7)})},
    {60046, STEPS({GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(8)})},
    {60047, STEPS(GemsAwayAndFights(duns))},
    // Other players.
    {60050, STEPS({GuideTaskAction_InputName()})},
    {60052, STEPS({GuideTaskAction_Build(3007, 14, 22), GuideTaskAction_BuildOver(3007)})},
    {60053,
     STEPS({GuideTaskAction_Ladder(), GuideTaskAction_BuZhenNew(4, 1), GuideTaskAction_BuZhenNew(7, 1)})},
    {60055, STEPS({GuideTaskAction_LadderFight()})},
    // The map again, with a better radar.
    {60057, STEPS({GuideTaskAction_GotoMap(false)})},
    {60058, STEPS({GuideTaskAction_GotoMap(true), GuideTaskAction_MapGps()})},
    {60059, STEPS({GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(false)})},
    {60060, STEPS({GuideTaskAction_GotoMap(false), GuideTaskAction_MapGpsSuccess()})},
    {60061, STEPS({GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(false)})},
    {60062, STEPS({GuideTaskAction_GotoIsland()})},
    {60063, STEPS({GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(1)})},
    // When a feature has been opened.
    {60101, STEPS({GuideTaskAction_Train(0)})},
    {60102, STEPS({GuideTaskAction_Train(1)})},
    {60105, STEPS({GuideTaskAction_UpStar()})},
    {60108, STEPS({GuideTaskAction_Trade()})},
    {60110, STEPS({GuideTaskAction_Tech()})},
    {60111, STEPS({GuideTaskAction_FindBuilding(3011), GuideTaskAction_Guide("wk挖矿", 10)})},
    {60112, STEPS({GuideTaskAction_Mine()})},
    {60115, STEPS({GuideTaskAction_Artifact()})},
    {60116, STEPS({GuideTaskAction_ArtifactActivation()})},
    {60118, STEPS({GuideTaskAction_Escort()})},
    {60121, STEPS({GuideTaskAction_DungeonReward(), GuideTaskAction_GotoIslandDungeon()})},
};
#undef STEPS

}  // namespace

// The dungeons reach only those rows that use `duns`: 60017 with two of them gives 6 steps, while
// 60004 gives its one step whatever is passed.
TaskActions GuideTask::GetGuideTaskAction(int id, const std::vector<int>& dunIds) {
  const Lesson* lesson =
      std::find_if(std::begin(kLessons), std::end(kLessons), [=](auto& one) { return one.id == id; });
  // An id without a row gives an empty list, so a caller has to expect a lesson with no steps.
  return lesson == std::end(kLessons) ? TaskActions() : lesson->steps(dunIds);
}

}  // namespace game
