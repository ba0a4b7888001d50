#include "server/talk/talk.h"

#include "core/text/split.h"
#include "server/guild/guild.h"

namespace server {

using game::Concat;

String SmallTalk(const World& world, int number) {
  BonArray lines = world.People()["talk"].AsBonArray();
  return lines[number % lines.Count()]["text"].AsString();
}

// In a guild only its members speak.
static int Speaker(World& world, int gId, int number) {
  constexpr int kFirst = 501, kNeighbours = 32, kStep = 11;
  BonDocument guild = world.Guilds()[Concat(gId)].AsBonDocument();
  std::vector<int> members = guild.IsNone() ? std::vector<int>() : NeighboursIn(world, guild);
  return members.empty() ? kFirst + number * kStep % kNeighbours : members[size_t(number) % members.size()];
}

// The channel may be a guild's own, or one for all in which somebody spoke to the guild.
static void LetNeighbourSpeak(World& world, BonDocument channel) {
  constexpr std::string_view kGuild = "guild_";
  String name = channel.GetString("name");
  int number = world.Chats().GetInt("lines"), inGuild = channel.GetInt("answerGuild");
  world.Chats().Set("lines", number + 1);  // of all channels, so that no two say the same
  bool isGuilds = name.view().starts_with(kGuild);
  int gId = isGuilds ? game::ParseInt(name.view().substr(kGuild.size())).value_or(0) : inGuild;
  BonDocument message{{"text", SmallTalk(world, number)}};
  if (inGuild > 0) {
    message.Set("channel", "guild");
    message.Set("gId", inGuild);
  }
  Say(channel, world.Player(Speaker(world, gId, number)), message);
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
  if (IsNeighbour(author)) return;
  channel.Set("answerAt", Now() + kThinks);
  channel.Set("answerGuild", message["gId"].AsInt());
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
