/*
 * Draws an index by weight, or a species from those rows of the pet table that fit.
 */
#include "server/draws.h"

#include <numeric>

namespace server {

int Draw(const std::vector<int>& weights) {
  int total = std::accumulate(weights.begin(), weights.end(), 0);
  if (total < 1) return -1;
  // With weights 2, 0, 3 a ticket of 3 goes to 1, 1, then -2, which gives index 2. A weight of 0
  // can't turn the ticket negative and is never drawn.
  int ticket = Random::Below(total);
  for (size_t i = 0; i < weights.size(); ++i) {
    ticket -= weights[i];
    if (ticket < 0) return int(i);
  }
  return -1;
}

int DrawSpecies(const World& world, int rare) {
  constexpr int kCaught = 1, kHunted = 2;
  std::vector<int> found;
  for (const BonValue& row : world.Tables()["pet"].AsBonArray()) {
    int way = row["takeType"].AsInt();
    bool fits = row["rare"].AsInt() == rare && (way == kCaught || way == kHunted);
    if (fits && row["isOnline"].AsInt() == 1) found.push_back(row["pId"].AsInt());
  }
  return found.empty() ? 0 : Random::Pick(found);
}

}  // namespace server
