// What players say to each other in channels. Each channel keeps its latest messages. A few times a day one
// of the neighbours says something by himself, and where the player has spoken, one of them soon has an
// answer.
#pragma once

#include "server/neighbours/neighbours.h"

namespace server {

BonDocument Channel(World& world, const String& name);  // its log
void Say(BonDocument channel, const BonDocument& author, const BonDocument& message, int time = Now());
// What was due since the channel's last message, each line at its own time: what neighbours said by
// themselves, of things that a listener of that level knows, and the answer that the player waits for.
void LetNeighboursSpeak(World& world, BonDocument channel, int level);
// The messages after number `lastId` that suit a listener of that level; for a newcomer's -1, the latest.
BonArray Since(const World& world, const BonDocument& channel, int64_t lastId, int level);

String AnswerTo(World& world, std::string_view said);  // another one each time

BonArray ScrollingLines(Call& call);  // all that cross the main screen now

}  // namespace server
