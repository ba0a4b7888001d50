// Every step that a lesson can have. The buildings are named by their kinds (bId), cells by their place on
// the island.
#pragma once

#include <vector>

#include "tasks/actions/action.h"

namespace game {

using GuideStep = Ref<TaskAction>;

// The village.
GuideStep GuideTaskAction_FindBuilding(int buildingType);
GuideStep GuideTaskAction_Guide(const char* button, int timer);  // of the open menu, until it is gone
GuideStep GuideTaskAction_Build(int buildingType, int gridX, int gridY);
GuideStep GuideTaskAction_BuildOver(int buildingType);
GuideStep GuideTaskAction_BuildFast(int buildingType);
GuideStep GuideTaskAction_RemoveObstacle(int gridX, int gridY);
GuideStep GuideTaskAction_Collect(int buildingType);
GuideStep GuideTaskAction_SetPet(int buildingType);
GuideStep GuideTaskAction_Plant(int buildingType, int cropType);
GuideStep GuideTaskAction_PlantOver(int buildingType);
GuideStep GuideTaskAction_PlantFast(int buildingType);

// Buildings that open a feature.
GuideStep GuideTaskAction_Tech();
GuideStep GuideTaskAction_Trade();
GuideStep GuideTaskAction_Escort();
GuideStep GuideTaskAction_Artifact();
GuideStep GuideTaskAction_Mine();
GuideStep GuideTaskAction_Hunt();
GuideStep GuideTaskAction_Baishi(int buildingType);
GuideStep GuideTaskAction_BeastlordSkill();
GuideStep GuideTaskAction_PetStrengthen();

// Pets. petIndex: 9 takes the first one that is worth raising, any other number the first in the bag.
GuideStep GuideTaskAction_FeedPet(bool onlyShow, int petIndex, int tagetLevel);
GuideStep GuideTaskAction_TianFu(int petIndex, int tianFuType, int tagetLevel);
GuideStep GuideTaskAction_Train(int trainIndex);  // 0: the plain training, else the best one
GuideStep GuideTaskAction_UpStar();
GuideStep GuideTaskAction_ArtifactActivation();
GuideStep GuideTaskAction_Breed();
GuideStep GuideTaskAction_BreedEgg(int step);  // 0: tap the egg, 1: hatch it
GuideStep GuideTaskAction_BreedEnd();

// Fights.
GuideStep GuideTaskAction_DarkPortalGo(std::vector<int> duns);
GuideStep GuideTaskAction_BuZhenNew(int setIndex, int rare);
GuideStep GuideTaskAction_Dungeon();
GuideStep GuideTaskAction_DungeonReward();
GuideStep GuideTaskAction_GotoIslandDungeon();
GuideStep GuideTaskAction_Ladder();
GuideStep GuideTaskAction_LadderFight();
GuideStep GuideTaskAction_BuZhen();
GuideStep GuideTaskAction_DarkPortal(int buildingType);  // the first fight, with all on the way to it
GuideStep GuideTaskAction_AttackBack();                  // a fight to look at

// The real-world map, and the sky.
GuideStep GuideTaskAction_GotoMap(bool closeGps);
GuideStep GuideTaskAction_MapGps();
GuideStep GuideTaskAction_MapGpsSuccess();
GuideStep GuideTaskAction_Radar(bool onlyShow);
GuideStep GuideTaskAction_GotoIsland();
GuideStep GuideTaskAction_GotoSky();
GuideStep GuideTaskAction_SkyDoor();

GuideStep GuideTaskAction_LieMing(int step);  // gems, in ten parts

// The player.
GuideStep GuideTaskAction_InputName();
GuideStep GuideTaskAction_InputSex();
GuideStep GuideTaskAction_Message(const String& title, const String& text);

// Kept for what older rows ask for; they are over at once.
GuideStep GuideTaskAction_MoveCamera(int gridX, int gridY);
GuideStep GuideTaskAction_Task();
GuideStep GuideTaskAction_DragonAttack();

}  // namespace game
