// Which steps belong to which lesson.
#include "guide/steps.h"
#include "tasks/model/guide_task.h"

namespace game {

using Duns = std::vector<int>;

// Through the portal to a fight: one pet in the middle; with `second` another one behind it, at least as
// rare.
static TaskActions Fight(const Duns& duns, int second = 0) {
  TaskActions steps{GuideTaskAction_DarkPortalGo(duns), GuideTaskAction_BuZhenNew(4, 1)};
  if (second > 0) steps.push_back(GuideTaskAction_BuZhenNew(7, second));
  steps.push_back(GuideTaskAction_Dungeon());
  return steps;
}
static TaskActions Fights(const Duns& duns, int second = 0) {
  TaskActions steps;
  for (int dun : duns) {
    for (GuideStep& step : Fight({dun}, second)) steps.push_back(std::move(step));
  }
  return steps;
}

TaskActions GuideTask::GetGuideTaskAction(int id, const std::vector<int>& dunIds) {
  switch (id) {
    case 60001:
      return {GuideTaskAction_FindBuilding(3001), GuideTaskAction_Guide("sjdt世界地图", 10)};
    case 60002:
      return {GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(true)};
    case 60003:
    case 60059:
    case 60061:
      return {GuideTaskAction_GotoMap(false), GuideTaskAction_Radar(false)};
    case 60004:
    case 60062:
      return {GuideTaskAction_GotoIsland()};
    case 60006:
      return {GuideTaskAction_RemoveObstacle(15, 22), GuideTaskAction_RemoveObstacle(17, 23)};
    case 60007:
      return {GuideTaskAction_Build(2001, 19, 15)};
    case 60008:
      return {GuideTaskAction_BuildOver(2001)};
    case 60009:
      return {GuideTaskAction_SetPet(2001)};
    case 60010:
      return {GuideTaskAction_Collect(2001)};
    case 60011:
      return {GuideTaskAction_Build(2002, 19, 13)};
    case 60012:
      return {GuideTaskAction_SetPet(2002)};
    case 60015:
      return {GuideTaskAction_DarkPortalGo(dunIds)};
    case 60016:
      return {GuideTaskAction_DarkPortalGo(dunIds), GuideTaskAction_BuZhenNew(4, 1)};
    case 60017:
    case 60022:
    case 60026:
      return Fights(dunIds);
    case 60018:
    case 60024:
    case 60036:
      return {GuideTaskAction_GotoIslandDungeon()};
    case 60019:
      return {GuideTaskAction_FeedPet(false, 0, 5)};
    case 60020:
      return {GuideTaskAction_GotoIslandDungeon(), GuideTaskAction_Build(4001, 16, 13),
              GuideTaskAction_BuildOver(4001)};
    case 60021:
    case 60032:
      return {GuideTaskAction_Plant(4001, 8001)};
    case 60023:
      return Fight(dunIds);
    case 60025:
      return {GuideTaskAction_TianFu(0, 0, 5)};
    case 60027:
      return {GuideTaskAction_GotoIslandDungeon(), GuideTaskAction_Build(3013, 11, 12),
              GuideTaskAction_BuildOver(3013)};
    case 60028:
      return {GuideTaskAction_Breed()};
    case 60029:
      return {GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(0)};
    case 60030:
      return {GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(1), GuideTaskAction_BreedEnd()};
    case 60031:
      return {GuideTaskAction_PlantOver(4001)};
    case 60033:
      return {GuideTaskAction_FeedPet(false, 9, 5)};
    case 60034:
      return {GuideTaskAction_TianFu(9, 0, 5)};
    case 60035: {
      TaskActions steps = Fights(dunIds, 2);
      steps.push_back(GuideTaskAction_GotoIslandDungeon());
      return steps;
    }
    case 60037:
      return {GuideTaskAction_Build(3009, 11, 17), GuideTaskAction_BuildOver(3009)};
    case 60038:
      return {GuideTaskAction_LieMing(0)};
    case 60039:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(1)};
    case 60040:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(2)};
    case 60041:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(2), GuideTaskAction_LieMing(3)};
    case 60042:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(4)};
    case 60043:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(5)};
    case 60045:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(7)};
    case 60046:
      return {GuideTaskAction_LieMing(0), GuideTaskAction_LieMing(8)};
    case 60047: {
      TaskActions steps = Fights(dunIds, 1);
      steps.insert(steps.begin(), GuideTaskAction_LieMing(9));
      steps.push_back(GuideTaskAction_GotoIslandDungeon());
      return steps;
    }
    case 60050:
      return {GuideTaskAction_InputName()};
    case 60052:
      return {GuideTaskAction_Build(3007, 14, 22), GuideTaskAction_BuildOver(3007)};
    case 60053:
      return {GuideTaskAction_Ladder(), GuideTaskAction_BuZhenNew(4, 1), GuideTaskAction_BuZhenNew(7, 1)};
    case 60055:
      return {GuideTaskAction_LadderFight()};
    case 60057:
      return {GuideTaskAction_GotoMap(false)};
    case 60058:
      return {GuideTaskAction_GotoMap(true), GuideTaskAction_MapGps()};
    case 60060:
      return {GuideTaskAction_GotoMap(false), GuideTaskAction_MapGpsSuccess()};
    case 60063:
      return {GuideTaskAction_Breed(), GuideTaskAction_BreedEgg(1)};
    case 60101:
      return {GuideTaskAction_Train(0)};
    case 60102:
      return {GuideTaskAction_Train(1)};
    case 60105:
      return {GuideTaskAction_UpStar()};
    case 60108:
      return {GuideTaskAction_Trade()};
    case 60110:
      return {GuideTaskAction_Tech()};
    case 60111:
      return {GuideTaskAction_FindBuilding(3011), GuideTaskAction_Guide("wk挖矿", 10)};
    case 60112:
      return {GuideTaskAction_Mine()};
    case 60115:
      return {GuideTaskAction_Artifact()};
    case 60116:
      return {GuideTaskAction_ArtifactActivation()};
    case 60118:
      return {GuideTaskAction_Escort()};
    case 60121:
      return {GuideTaskAction_DungeonReward(), GuideTaskAction_GotoIslandDungeon()};
    default:
      return {};
  }
}

}  // namespace game
