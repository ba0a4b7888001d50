// The island's buildings and who lives in them, as the server keeps them.
#pragma once

#include "server/purse.h"

namespace server {

enum BuildingKind { kObstacle = 1, kHabitat, kFunction, kField, kDecoration };

BonDocument BuildingRow(const World& world, int bId);  // refuses an unknown one
BonDocument BuildingOf(Call& call, int mybId);         // refuses what is not the player's
int LevelOfBuilding(Call& call, int bId);              // of the player's best one, 0 without one

// What opens with a building, once it works and each time it has risen by a level.
void Open(Call& call, const BonDocument& building);
void PrepareMagicSpace(Call& call);
void PrepareMine(Call& call);
void PrepareTower(Call& call);

// The step that leads from this level to the next: its numbers by place, as the tables write them.
std::vector<int> StepNumbers(const BonDocument& row, int fromLevel);
enum StepPlace {
  kStepLevel,
  kStepGold,
  kStepDiamonds,
  kStepSeconds = 4,
  kStepExperience,
  kStepCap,
  kStepPets
};

constexpr int kFirstExpansion = 1;  // its price in stones

// Books what a habitat has earned until now, at the rate that it had; call it before that rate changes.
void Settle(Call& call, BonDocument habitat);
// After something was built, moved or cleared: habitats earn more with decorations beside them.
void RenewInfluence(Call& call);

// Some of the player's records, for the reply.
BonArray All(const BonDocument& byId);

}  // namespace server
