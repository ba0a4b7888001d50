// What players say to each other in channels. Each channel keeps its latest messages; where the player has
// spoken, one of the neighbours soon has an answer.
#pragma once

#include "server/neighbours/neighbours.h"

namespace server {

// The log of a channel; in a new one some neighbours have spoken already.
BonDocument Channel(World& world, const String& name);
void Say(BonDocument channel, const BonDocument& author, const BonDocument& message);
void LetSomebodyAnswer(World& world, BonDocument channel);
// Those after a number; of a newcomer's -1 the latest ones.
BonArray Since(const BonDocument& channel, int64_t lastId);

String SmallTalk(const World& world, int number);

BonArray ScrollingLines(Call& call);  // all that cross the main screen now

}  // namespace server
