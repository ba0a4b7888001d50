/*
 * Draws 32-bit numbers with Roll and shapes them into ranges. Each name set through Dice has its
 * own generator in allDice, made at the first draw from the name and seedOfAll; threads that use
 * the same name share it under the mutex. A living Replay goes before the dice and needs no lock,
 * as its state belongs to one thread.
 */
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
thread_local uint64_t* replayed = nullptr;

uint32_t Next(uint64_t& state) {  // SplitMix
  uint64_t mixed = state += 0x9E3779B97F4A7C15u;
  mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9u;
  mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBu;
  return uint32_t((mixed ^ (mixed >> 31)) >> 32);
}

uint32_t Roll() {
  if (replayed) return Next(*replayed);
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
  // Scales instead of taking a remainder: a roll of 0x80000000 with count 6 gives 3, and the
  // result stays below count.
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

Replay::Replay(uint32_t number) : state_(number), before_(std::exchange(replayed, &state_)) {}
Replay::~Replay() {
  // Replays nest: the outer one goes on where it stood.
  replayed = before_;
}

}  // namespace game::Random
