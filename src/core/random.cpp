#include "core/random.h"

#include <map>
#include <mutex>
#include <random>

namespace game::Random {
namespace {

std::mutex mutex;
std::map<std::string, std::mt19937> allDice;
uint32_t seedOfAll = std::random_device{}();
thread_local std::string current;

uint32_t Roll() {
  std::lock_guard lock(mutex);
  auto found = allDice.find(current);
  if (found == allDice.end()) {
    std::vector<uint32_t> start(current.begin(), current.end());
    start.push_back(seedOfAll);
    std::seed_seq mixed(start.begin(), start.end());
    found = allDice.emplace(current, mixed).first;
  }
  return found->second();
}

}  // namespace

void Seed(uint32_t seed) {
  std::lock_guard lock(mutex);
  seedOfAll = seed;
  allDice.clear();
}

int Below(int count) {
  return count < 1 ? 0 : int(uint64_t(Roll()) * uint64_t(count) >> 32);
}

int Between(int low, int high) {
  return high <= low ? low : low + Below(high - low + 1);
}

float Real(float low, float high) {
  return low + (high - low) * float(double(Roll()) / 0xFFFFFFFFu);
}

bool Chance(int percent) {
  return Below(100) < percent;
}

Dice::Dice(std::string name) : before_(std::exchange(current, std::move(name))) {}
Dice::~Dice() {
  current = std::move(before_);
}

}  // namespace game::Random
