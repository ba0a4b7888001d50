/*
 * Builds a new pet's talents from its class in the "pet" table: class 4 gets "PG", class 5 "FG"
 * instead.
 */
#include "server/talents.h"

namespace server {

BonDocument FirstTalents(const World& world, int pId) {
  constexpr int kMagicClasses = 5;  // this one and the next
  bool isMagic = world.Row("pet", "pId", pId).GetInt("ZhiYeId") >= kMagicClasses;
  BonDocument talents;
  for (const char* kind : {"HP", isMagic ? "FG" : "PG", "PF", "JG", "JF", "FF"})
    talents.Set(kind, BonDocument{{"Level", 1}, {"Color", 1}});
  return talents;
}

}  // namespace server
