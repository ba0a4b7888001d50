// Chance, for client and server alike.
//
//   int direction = Random::Below(4);              // 0 to 3
//   if (Random::Chance(30)) egg = Random::Pick(eggs);
//
// All that is drawn follows from one seed, so that a test can be run again with the same luck. Any thread may
// draw. Secrets are made elsewhere: these numbers can be predicted.
#pragma once

#include <cstdint>
#include <iterator>
#include <string>
#include <utility>
#include <vector>

namespace game::Random {

void Seed(uint32_t seed);  // restarts all dice; without it they start anywhere

int Below(int count);            // from 0; 0 when nothing is below
int Between(int low, int high);  // both included
float Real(float low, float high);
bool Chance(int percent);

template <class List>
int SizeOf(const List& list) {
  if constexpr (requires { list.Count(); })
    return list.Count();
  else
    return int(std::size(list));
}

// One of a list, which must not be empty.
template <class List>
decltype(auto) Pick(List&& list) {
  return (list[size_t(Below(SizeOf(list)))]);
}

// The same, and the list loses it.
template <class Item>
Item Take(std::vector<Item>& list) {
  auto drawn = list.begin() + Below(int(list.size()));
  Item taken = std::move(*drawn);
  list.erase(drawn);
  return taken;
}

template <class List>
void Shuffle(List& list) {
  for (int i = 0, count = SizeOf(list); i < count; ++i)
    std::swap(list[size_t(i)], list[size_t(i + Below(count - i))]);
}

// While it lives, this thread draws from dice kept for that name. What other names draw changes nothing
// there.
class Dice {
 public:
  explicit Dice(std::string name);
  ~Dice();
  Dice(const Dice&) = delete;

 private:
  std::string before_;
};

// While it lives, this thread draws what follows from that number alone: the same for ever.
class Replay {
 public:
  explicit Replay(uint32_t number);
  ~Replay();
  Replay(const Replay&) = delete;

 private:
  uint64_t state_;
  uint64_t* before_;
};

}  // namespace game::Random
