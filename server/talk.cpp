/*
 * Runs channels kept in the world's chats: Channel opens one with a few lines from neighbours, Say
 * stamps and appends a line, and Since picks those after a given id. A player's line sets a time
 * in "answerAt", and LetSomebodyAnswer lets a neighbour speak once that has come.
 */
#include "server/talk.h"

namespace server {

using game::Concat;

String SmallTalk(const World& world, int number) {
  BonArray lines = world.People()["talk"].AsBonArray();
  return lines[number % lines.Count()]["text"].AsString();
}

static void LetNeighbourSpeak(World& world, BonDocument channel) {
  constexpr int kFirst = 501, kNeighbours = 32, kStep = 11;
  // 11 and 32 share no divisor, so 32 numbers in a row reach all of 501 to 532; number 3 gives 33
  // % 32 = 1, neighbour 502.
  int number = channel.GetInt("last") + int(world.Players().size());
  Say(channel, world.Player(kFirst + number * kStep % kNeighbours),
      BonDocument{{"text", SmallTalk(world, number)}});
}

BonDocument Channel(World& world, const String& name) {
  BonDocument channel = world.Chats().EnsureBonDocument(name);
  if (channel.Contains("msgs")) return channel;
  constexpr int kFirstLines = 4;
  channel.Set("name", name);
  channel.Set("last", 0);
  channel.Set("msgs", BonArray());
  for (int i = 0; i < kFirstLines; ++i) LetNeighbourSpeak(world, channel);
  return channel;
}

void Say(BonDocument channel, const BonDocument& author, const BonDocument& message) {
  constexpr int kKept = 60, kThinks = 4;  // messages; seconds until somebody answers
  channel.Set("last", channel.GetInt("last") + 1);
  BonDocument said = CopyOf(message);
  said.Set("recId", channel["name"]);
  said.Set("id", channel.GetInt("last"));
  said.Set("time", Now());
  said.Set("sndId", author["uId"]);
  BonArray msgs = channel["msgs"].AsBonArray();
  msgs.Add(said);
  while (msgs.Count() > kKept) msgs.RemoveAt(0);
  // A further line within the wait moves the answer back: lines at 100 and 102 are answered from
  // 106.
  if (!author.Contains("greeting")) channel.Set("answerAt", Now() + kThinks);
}

void LetSomebodyAnswer(World& world, BonDocument channel) {
  int answerAt = channel.GetInt("answerAt");
  if (answerAt == 0 || Now() < answerAt) return;
  channel.Set("answerAt", 0);
  LetNeighbourSpeak(world, channel);
}

BonArray Since(const BonDocument& channel, int64_t lastId) {
  BonArray found;
  for (const BonValue& message : channel["msgs"].AsBonArray()) {
    if (message["id"].AsLong() > lastId) found.Add(message);
  }
  return found;
}

}  // namespace server
