// What pets gain by their level, what raising them costs, and how many of them fight.
#pragma once

#include <cstdint>
#include <string_view>

namespace game::PetRules {

// --- values ---

// The six classes, from 1, grow faster with every ten levels. Others don't.
constexpr int StepOf(const int (&steps)[7], int petClass) {
  return petClass >= 1 && petClass <= 6 ? steps[petClass] : 0;
}
constexpr int ClassLife(int petClass, int64_t level) {
  int64_t step = StepOf({0, 16, 16, 22, 30, 10, 15}, petClass), tens = level / 10;
  if (level < 10) return int(step * (level + 1));
  return int(9 * step + 10 * step * (tens * (tens + 1) / 2 - 1) +
             (tens + 1) * step * (level - 10 * tens + 1));
}
constexpr int ClassAttack(int petClass, int64_t level, bool isMagic) {
  if (!isMagic && (petClass == 5 || petClass == 6)) return 0;  // these two are magicians
  if (level < 10) return int(level);
  int64_t step = StepOf({0, 5, 7, 3, 3, 4, 4}, petClass), tens = level / 10;
  int64_t full = 9 + 10 * (tens - 1) + 10 * step * (tens * (tens - 1) / 2);
  return int(full + (level - 10 * tens) * (1 + tens * step) + step + 1);
}

// Each of the three strengths (武力, 法术, 绝技) gives an attack and a defence.
constexpr int AttackBy(int strength, int level) {
  return strength * level / 10;
}
constexpr int DefenceBy(int strength, int level) {
  return strength * level * 7 / 100;
}

constexpr int kHighestArtifact = 15;  // level
constexpr int ArtifactSpeed(int level) {
  return level <= 10 ? level * 50 : level * 250 - 2000;
}

// --- training ---

constexpr int TrainedAtMost(int level) {  // each strength
  return level * 4 + 20;
}
constexpr int kTrainingDiamonds[] = {0, 0, 2, 10, 20, 100};  // by mode; 1 costs gold
constexpr int TrainingGold(int level) {
  int tens = level > 0 ? level / 10 : 0;
  return level <= 60 ? 200 << tens : 6000 * tens - 23600;
}

// --- talents and gems ---

// Percent of the price in the tables, by the talent's key.
constexpr int TalentPrice(std::string_view key) {
  return key == "HP" ? 80 : key == "JG" ? 200 : key == "JF" ? 50 : key == "PF" || key == "FF" ? 55 : 100;
}

constexpr int GemSlotOpensAt(int slot) {  // the pet's level
  return slot == 0 ? 1 : 10 * (slot + 1);
}

// --- formations ---

constexpr int FightAtMost(int level) {  // of the player; where places are open
  return level < 110 ? 5 : 6;
}

}  // namespace game::PetRules
