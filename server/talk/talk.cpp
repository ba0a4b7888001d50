#include "server/talk/talk.h"

#include <algorithm>
#include <map>

#include "core/random.h"
#include "core/text/split.h"
#include "server/guild/guild.h"

namespace server {
namespace {

using game::Concat;
namespace Random = game::Random;

BonArray Sentences(const World& world) {  // all that neighbours say in channels
  return world.People()["talk"].AsBonArray();
}

// The indices of fitting sentences.
std::vector<int> Lines(const World& world, std::string_view kind, int level) {
  std::vector<int> lines;
  int line = 0;
  for (const BonValue& row : Sentences(world)) {
    if (row["kind"].AsString().view() == kind && row["level"].AsInt() <= level) lines.push_back(line);
    ++line;
  }
  return lines;
}

// Neighbours speak of what the first one who listens can know; others may not have come as far.
bool IsKnown(const World& world, const BonValue& message, int level) {
  if (world.WhoIs(message["sndId"].AsInt()).IsNone()) return true;  // players say what they like
  for (const BonValue& row : Sentences(world)) {
    if (row["text"].AsString() == message["text"].AsString()) return row["level"].AsInt() <= level;
  }
  return true;
}

// --- who speaks ---

bool IsThere(World& world, int uId) {
  BonDocument guild = GuildOf(world, uId);
  return guild.IsNone() || DaysAway(guild, uId) == 0;
}

// In a guild only its members speak. Nobody speaks twice in a row where there are others.
BonDocument Speaker(World& world, const BonDocument& channel, int gId) {
  std::vector<int> uIds =
      gId > 0 ? NeighboursIn(world, world.Guilds()[Concat(gId)].AsBonDocument()) : world.Players();
  std::erase_if(uIds, [&](int uId) { return !IsNeighbour(world.Player(uId)) || !IsThere(world, uId); });
  BonArray msgs = channel["msgs"].AsBonArray();
  if (uIds.size() > 1 && msgs.Count() > 0) std::erase(uIds, msgs[msgs.Count() - 1]["sndId"].AsInt());
  return uIds.empty() ? BonDocument(nullptr) : world.Player(Random::Pick(uIds));
}

int GuildOfChannel(const BonDocument& channel) {
  String name = channel.GetString("name");
  bool isGuilds = name.view().starts_with(kGuildChannel);
  return isGuilds ? game::ParseInt(name.view().substr(kGuildChannel.size())).value_or(0) : 0;
}

// --- by themselves ---

// One that hasn't been heard lately in any channel, or else the one that was heard longest ago. What was
// heard is remembered apart: a channel that a player fills soon forgets it.
int FreshLine(World& world, std::vector<int> lines) {
  constexpr int kRemembered = 150;  // more than a week brings
  BonDocument chats = world.Chats();
  if (!chats.Contains("heard")) chats.Set("heard", BonArray());
  BonArray heard = chats["heard"].AsBonArray();
  std::map<int, int> last;  // its place among them
  for (int i = 0; i < heard.Count(); ++i) last[heard.At(i).AsInt()] = i + 1;
  auto when = [&](int line) { return last.contains(line) ? last[line] : 0; };
  int longestAgo = when(*std::ranges::min_element(lines, {}, when));
  std::erase_if(lines, [&](int line) { return when(line) > longestAgo; });
  int line = Random::Pick(lines);
  heard.Add(line);
  if (heard.Count() > kRemembered) heard.RemoveAt(0);
  return line;
}

void SayByOneself(World& world, BonDocument channel, int level, int time) {
  int gId = GuildOfChannel(channel);
  BonDocument speaker = Speaker(world, channel, gId);
  if (speaker.IsNone()) return;
  std::vector<int> lines =
      Lines(world, gId > 0 ? "guild" : "world", std::min(level, speaker.GetInt("level")));
  if (lines.empty()) return;
  Say(channel, speaker, {{"text", Sentences(world).At(FreshLine(world, lines))["text"]}}, time);
}

// The same moments and words however often it is asked.
void LetSomeTalk(World& world, BonDocument channel, int level) {
  constexpr int kWakesAt = 7 * kHour, kAwake = 16 * kHour, kInWorld = 6, kInGuild = 4;  // lines a day
  const int count = GuildOfChannel(channel) > 0 ? kInGuild : kInWorld, each = kAwake / count;
  BonArray msgs = channel["msgs"].AsBonArray();
  int last = msgs.Count() == 0 ? 0 : msgs[msgs.Count() - 1]["time"].AsInt(),
      since = std::max(last, Now() - kDay);
  const game::Calendar& clock = world.Clock();
  uint32_t place = uint32_t(std::hash<std::string>()(channel.GetString("name").str()));
  for (int day = clock.DayOf(since); day <= clock.DayOf(Now()); ++day) {
    for (int i = 0; i < count; ++i) {
      Random::Replay luck{place + uint32_t(day * count + i)};
      int time = int(clock.StartOfDay(day)) + kWakesAt + i * each + Random::Below(each);
      if (since < time && time <= Now()) SayByOneself(world, channel, level, time);
    }
  }
}

// --- answers ---

// The channel may be a guild's own, or one for all in which somebody spoke to the guild.
void LetSomebodyAnswer(World& world, BonDocument channel) {
  int answerAt = channel.GetInt("answerAt"), inGuild = channel.GetInt("answerGuild");
  if (answerAt == 0 || Now() < answerAt) return;
  channel.Set("answerAt", 0);
  BonDocument speaker = Speaker(world, channel, std::max(inGuild, GuildOfChannel(channel)));
  if (speaker.IsNone()) return;
  BonDocument message{{"text", AnswerTo(world, channel.GetString("answerTo", "").view())}};
  if (inGuild > 0) {
    message.Set("channel", "guild");
    message.Set("gId", inGuild);
  }
  Say(channel, speaker, message);
}

}  // namespace

void LetNeighboursSpeak(World& world, BonDocument channel, int level) {
  LetSomeTalk(world, channel, level);
  LetSomebodyAnswer(world, channel);
}

BonDocument Channel(World& world, const String& name) {
  BonDocument channel = world.Chats().EnsureBonDocument(name);
  if (channel.Contains("msgs")) return channel;
  channel.Set("name", name);
  channel.Set("last", 0);
  channel.Set("msgs", BonArray());
  return channel;
}

void Say(BonDocument channel, const BonDocument& author, const BonDocument& message, int time) {
  constexpr int kKept = 60, kThinks = 4;  // messages; seconds until somebody answers
  channel.Set("last", channel.GetInt("last") + 1);
  BonDocument said = CopyOf(message);
  said.Set("recId", channel["name"]);
  said.Set("id", channel.GetInt("last"));
  said.Set("time", time);
  said.Set("sndId", author["uId"]);
  BonArray msgs = channel["msgs"].AsBonArray();
  msgs.Add(said);
  while (msgs.Count() > kKept) msgs.RemoveAt(0);
  if (IsNeighbour(author)) return;
  channel.Set("answerAt", Now() + kThinks);
  channel.Set("answerTo", message["text"]);
  channel.Set("answerGuild", message["gId"].AsInt());
}

BonArray Since(const World& world, const BonDocument& channel, int64_t lastId, int level) {
  BonArray found;
  for (const BonValue& message : channel["msgs"].AsBonArray()) {
    if (message["id"].AsLong() > lastId && IsKnown(world, message, level)) found.Add(message);
  }
  return found;
}

}  // namespace server
