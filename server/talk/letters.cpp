// What players hear without being in a chat: private messages, system messages, and the news of each
// heartbeat.
#include <algorithm>

#include "core/codec/base64.h"
#include "net/requests/village_n_to_y.h"
#include "server/day.h"
#include "server/marriage/marriage.h"
#include "server/talk/talk.h"

namespace server {
namespace {

using namespace game;  // its requests

// --- private messages: a neighbour's answer is stored at once, dated a few seconds ahead ---

BonArray Mail(BonDocument player) {
  BonDocument social = Social(player);
  // Created on first use, so that Write can add to the stored list through what Mail returns.
  if (!social.Contains("mail")) social.Set("mail", BonArray());
  return social["mail"].AsBonArray();
}

void Write(BonDocument to, int from, const String& coded, int time) {
  Mail(to).Add(BonDocument{{"fromuId", from}, {"message", coded}, {"dateline", time}});
}

// Names each writer once, in the order of their first due letters. Letters dated ahead don't count
// yet.
std::vector<int> Writers(Call& call) {
  std::vector<int> uIds;
  for (const BonValue& message : Mail(call.me)) {
    int from = message["fromuId"].AsInt();
    if (message["dateline"].AsInt() <= Now() && std::ranges::find(uIds, from) == uIds.end())
      uIds.push_back(from);
  }
  return uIds;
}

// Splits the mail in two and stores only the rest, so a letter is handed out once. Letters from
// others stay, and so do those of this writer that aren't due.
BonArray TakeLettersFrom(Call& call, int uId) {
  BonArray taken, left;
  for (const BonValue& message : Mail(call.me)) {
    bool isDue = message["fromuId"].AsInt() == uId && message["dateline"].AsInt() <= Now();
    (isDue ? taken : left).Add(message);
  }
  Social(call.me).Set("mail", left);
  return taken;
}

ROUTE([](Call& call, const UL_villagecp_pm_send& asked) {
  constexpr int kThinks = 3;
  BonDocument to = PlayerBy(call.world, asked.touid);
  // A player's letter goes into the receiver's mail as it came, still coded. For a neighbour
  // nothing is stored on his side; only his answer is, in the sender's own mail.
  if (!IsNeighbour(to)) return Write(to, call.uId(), asked.message, Now());
  Bytes said = QVBase64::decode(asked.message.view());
  String answer = AnswerTo(call.world, AsText(said));
  // Written at second 100, the answer is dated 103. Until then Writers and TakeLettersFrom both
  // pass it over.
  Write(call.me, asked.touid, QVBase64::encode(answer.view()), Now() + kThinks);
})

// --- system messages ---

BonArray Letters(Call& call) {
  BonArray letters = Social(call.me)["letters"].AsBonArray();
  // The empty array made here is not stored, so use the result for reading only.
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

// By their ids, so that former friends can be sent, too, as null.
BonDocument Friends(Call& call) {
  BonDocument friends;
  // Former friends go first, so that somebody who is on both lists ends up with his data and not
  // with null.
  for (int uId : Others(call.me, kParted)) friends.Set(Concat(uId), nullptr);
  for (const BonValue& player : Bases(call.world, Others(call.me, "friends")))
    friends.Set(player["uId"].AsString(), player);
  return friends;
}

void TellNews(Call& call) {
  // Replaces the whole reply, so guild news has to be added afterwards. `newChat` counts writers,
  // not their letters, but each system message: two letters from one writer and three system
  // messages make 4.
  call.reply = {
      {"newpm", ScrollingLines(call)},     {"newChat", int(Writers(call).size()) + Letters(call).Count()},
      {"newFlowerLogs", NewFlowers(call)}, {"reward", call.me["reward"]},
      {"csMsgs", MarriageNews(call)},      {"user", BonDocument{{"myFriends", Friends(call)}}}};
  BonDocument social = Social(call.me);
  if (social.Contains(kGuildNews)) call.reply.Set(kGuildNews, 1);
  // The flag is told once, by the first heartbeat after it was set.
  social.Remove(kGuildNews);
}

ROUTE([](Call& call, const UL_villagecp_pm_newpm& asked) {
  constexpr int kHeartbeat = -1, kSystem = 0;
  CatchUp(call);
  // The sender's id chooses the answer: -1 is the heartbeat, 0 the system's messages, and another
  // number the letters of that writer.
  if (asked.fromuid == kHeartbeat) return TellNews(call);
  if (asked.fromuid != kSystem) return call.reply.Set("newpm", TakeLettersFrom(call, asked.fromuid));
  call.reply.Set("newpm", Letters(call));
  // A new array takes the old one's place, so the messages just put into the reply aren't offered
  // again.
  Social(call.me).Set("letters", BonArray());
})

}  // namespace
}  // namespace server
