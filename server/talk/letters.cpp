// What players hear without being in a chat: private messages, system messages, and the news of each
// heartbeat.
#include "core/codec/base64.h"
#include "core/text/split.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/marriage.h"
#include "server/talk.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- private messages: whoever is written to has an answer after a few seconds ---

BonDocument Answers(Call& call) {  // by uId, with the time when they come
  return Private(call.me).EnsureBonDocument("letterAnswers");
}

std::vector<int> Writers(Call& call) {
  std::vector<int> uIds;
  for (const BonElement& answer : Answers(call)) {
    if (answer.value.AsInt() <= Now()) uIds.push_back(ParseInt(answer.name.view()).value_or(0));
  }
  return uIds;
}

BonArray TakeLettersFrom(Call& call, int uId) {
  BonDocument answers = Answers(call);
  String key = Concat(uId);
  int due = answers.GetInt(key);
  if (due == 0 || due > Now()) return {};
  answers.Remove(key.view());
  String text = QVBase64::encode(SmallTalk(call.world, due + uId).view());
  return {BonDocument{{"fromuId", uId}, {"message", text}, {"dateline", due}}};
}

ROUTE([](Call& call, const UL_villagecp_pm_send& asked) {
  constexpr int kThinks = 3;
  PlayerBy(call.world, asked.touid);
  Answers(call).Set(Concat(asked.touid), Now() + kThinks);
})

// --- system messages ---

BonArray Letters(Call& call) {
  BonArray letters = Social(call.me)["letters"].AsBonArray();
  return letters.IsNone() ? BonArray() : letters;
}

// The writer 0 stands for the system: the client fetches its messages then.
ROUTE([](Call& call, const UL_villagecp_pm_usernewpm&) {
  BonArray writers;
  for (int uId : Writers(call)) writers.Add(BonDocument{{"uId", uId}});
  if (Letters(call).Count() > 0) writers.Add(BonDocument{{"uId", 0}});
  call.reply.Set("usernewpm", writers);
})

// --- the heartbeat ---

int NewFlowers(Call& call) {
  int count = 0;
  for (const BonValue& log : Card(call.world, call.me)["logs"].AsBonArray()) count += log["got"].AsInt() == 0;
  return count;
}

void TellNews(Call& call) {
  CatchUp(call);
  call.reply = {
      {"newpm", ScrollingLines(call)},     {"newChat", int(Writers(call).size()) + Letters(call).Count()},
      {"newFlowerLogs", NewFlowers(call)}, {"reward", call.me["reward"]},
      {"csMsgs", MarriageNews(call)},      {"friends", Bases(call.world, Others(call.me, "friends"))}};
  constexpr const char* kGuildNews = "newLsMsgs";
  BonDocument social = Social(call.me);
  if (social.Contains(kGuildNews)) call.reply.Set(kGuildNews, 1);
  social.Remove(kGuildNews);
}

ROUTE([](Call& call, const UL_villagecp_pm_newpm& asked) {
  constexpr int kHeartbeat = -1, kSystem = 0;
  LetNeighboursAnswer(call);
  LetCouplesLive(call);
  if (asked.fromuid == kHeartbeat) return TellNews(call);
  if (asked.fromuid != kSystem) return call.reply.Set("newpm", TakeLettersFrom(call, asked.fromuid));
  call.reply.Set("newpm", Letters(call));
  Social(call.me).Set("letters", BonArray());
})

}  // namespace
}  // namespace server
