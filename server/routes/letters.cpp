// What players hear without asking for it.
#include "server/marriage.h"
#include "server/talk.h"

namespace server {
namespace {

// fromuid: -1 asks for all that is new, 0 for the system messages, a player's id for what that player wrote.
BonDocument News(Call& call) {
  constexpr int kHeartbeat = -1, kSystem = 0;
  LetNeighboursAnswer(call);
  LetCouplesLive(call);
  BonDocument social = Social(call.me);
  int from = call.p.GetInt("fromuid");
  if (from == kSystem) {
    BonArray letters = social["letters"].AsBonArray();
    social.Set("letters", BonArray());
    return {{"newpm", letters.IsNone() ? BonArray() : letters}};
  }
  if (from != kHeartbeat) return {{"newpm", LettersFrom(call, from)}};
  int flowers = 0;
  for (const BonValue& log : Card(call.world, call.me)["logs"].AsBonArray())
    flowers += log["got"].AsInt() == 0;
  BonDocument reply{{"newpm", BonArray()},
                    {"newFlowerLogs", flowers},
                    {"reward", call.me["reward"]},
                    {"csMsgs", MarriageNews(call)},
                    {"friends", Bases(call.world, Others(call.me, "friends"))}};
  constexpr const char* kGuildNews = "newLsMsgs";
  if (social.Contains(kGuildNews)) reply.Set(kGuildNews, 1);
  social.Remove(kGuildNews);
  return reply;
}

ROUTE_BY_NAME(newpm, "gs", "villagecp/pm/newpm", News)

}  // namespace
}  // namespace server
