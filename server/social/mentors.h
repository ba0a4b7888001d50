// Masters and disciples. One relation, a "ship", is kept with both of them.
#pragma once

#include "server/social/social.h"

namespace server {

enum ShipStatus { kCurrent = 1, kGraduated };

BonDocument Ships(BonDocument player);  // by id
BonDocument ShipOf(Call& call, int id);
BonDocument Partner(Call& call, const BonDocument& ship);
void Share(Call& call, const BonDocument& ship);                          // updates the partner's copy
int CountShips(BonDocument player, const char* side, ShipStatus status);  // "uIdM": as a master

// The ship as sent to the client, which adds today's lesson to the closeness by itself.
BonDocument Told(const Call& call, const BonDocument& ship);

// Refuses when one of them may not.
void Bind(Call& call, BonDocument master, BonDocument disciple);

inline BonValue MentorRules(const World& world) {
  return world.Tables()["Mentor"];
}

// Gives the master the virtue that has gathered since the last time; returns how much.
int CollectVirtue(Call& call, BonDocument ship);

// Neighbours teach, and learn what they were taught.
void LetNeighboursStudy(Call& call);

}  // namespace server
