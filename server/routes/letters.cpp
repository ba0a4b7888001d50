// What players hear without asking for it.
#include "server/marriage.h"
#include "server/talk.h"

namespace server {
namespace {

// fromuid: -1 asks for all that is new, 0 for the system messages, a player's id for what that player wrote.
BonDocument News(Request& ask) {
  constexpr int kHeartbeat = -1, kSystem = 0;
  LetNeighboursAnswer(ask);
  LetCouplesLive(ask);
  BonDocument social = Social(ask.player);
  int from = ask.p.GetInt("fromuid");
  if (from == kSystem) {
    BonArray letters = social["letters"].AsBonArray();
    social.Set("letters", BonArray());
    return {{"newpm", letters.IsNone() ? BonArray() : letters}};
  }
  if (from != kHeartbeat) return {{"newpm", LettersFrom(ask, from)}};
  int flowers = 0;
  for (const BonValue& log : Card(ask.world, ask.player)["logs"].AsBonArray())
    flowers += log["got"].AsInt() == 0;
  BonDocument reply{{"newpm", BonArray()},
                    {"newFlowerLogs", flowers},
                    {"reward", ask.player["reward"]},
                    {"csMsgs", MarriageNews(ask)},
                    {"friends", Bases(ask.world, Others(ask.player, "friends"))}};
  constexpr const char* kGuildNews = "newLsMsgs";
  if (social.Contains(kGuildNews)) reply.Set(kGuildNews, 1);
  social.Remove(kGuildNews);
  return reply;
}

ROUTE(newpm, "gs", "villagecp/pm/newpm", News)

}  // namespace
}  // namespace server
