// The rules of feeding: a step is the fewest meals that raise the pet a level.
#pragma once

#include "data/player/pet.h"

namespace game {

int MealsToNextLevel(const TD_Pet& pet);  // 0 when no number of them would

// The next step's meals, or what is in the way.
struct FeedingStep {
  int meals = 0;
  const char* refusal = nullptr;  // a text's key
};
FeedingStep NextFeedingStep(const TD_Pet& pet, int playerLevel, int food);

// What the bar previews: the pet after a step.
struct FeedingPreview {
  int level = 0;
  int64_t experience = 0;
};
FeedingPreview AfterFeeding(const TD_Pet& pet, int meals);

// A part of a level, from 0 to 1. A level that needs nothing is full.
float PartOfLevel(int64_t experience, int level);
int ExperienceOfLevel(int level);

}  // namespace game
