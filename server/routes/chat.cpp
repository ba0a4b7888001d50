// Channel chat and private messages, as the game server carries them.
#include "core/codec/base64.h"
#include "server/guild.h"
#include "server/talk.h"

namespace server {
namespace {

using game::Concat;

// --- channels ---

BonDocument Line(World& world, const BonValue& message) {
  BonDocument author = world.Player(message["sndId"].AsInt());
  String channel = message["channel"].IsString() ? message["channel"].AsString() : "cross";
  return {{"crId", message["id"]},        {"cscrId", message["id"]}, {"time", message["time"]},
          {"sId", author["serverId"]},    {"uId", author["uId"]},    {"uName", author["uName"]},
          {"uAvatar", author["uAvatar"]}, {"uLv", author["level"]},  {"channel", channel},
          {"msg", message["text"]}};
}

BonDocument News(Request& ask) {
  BonDocument hall = Channel(ask.world, "hall");
  LetSomebodyAnswer(ask.world, hall);
  BonArray lines;
  int guild = GuildIdOf(ask.world, ask.uId());
  for (const BonValue& message : Since(hall, std::max(ask.p.GetInt("lastId"), ask.p.GetInt("lastCsId")))) {
    if (message["gId"].IsNone() || message["gId"].AsInt() == guild) lines.Add(Line(ask.world, message));
  }
  int last = hall.GetInt("last");
  return {{"lastId", last}, {"lastCsId", last}, {"msgs", lines}};
}

BonDocument Speak(Request& ask, const String& channel) {
  BonDocument message{{"text", ask.p["msg"]}, {"channel", channel}};
  BonDocument chat = ask.player.EnsureBonDocument("mycschat");
  bool isGuild = channel == "guild";
  if (isGuild) message.Set("gId", OwnGuild(ask)["gId"]);
  if (!isGuild && chat.GetInt("hornCount") < 1) throw Refusal(1, "小喇叭不够了");
  if (!isGuild) chat.Set("hornCount", chat.GetInt("hornCount") - 1);
  Say(Channel(ask.world, "hall"), ask.player, message);
  BonDocument reply = News(ask);
  reply.Set("mycschat", chat);
  return reply;
}

ROUTE(chat_getMsg, "gs", "villagecp/chat/getMsg", News)
ROUTE(chat_sendMsg, "gs", "villagecp/chat/sendMsg",
      [](Request& ask) { return Speak(ask, ask.p.GetString("channel")); })
ROUTE(chat_sendCsMsg, "gs", "villagecp/chat/sendCsMsg", [](Request& ask) { return Speak(ask, "cross"); })

// --- private messages ---

// Whoever is written to has an answer after a few seconds.
ROUTE(pm_send, "gs", "villagecp/pm/send", [](Request& ask) {
  constexpr int kThinks = 3;
  int to = ask.p.GetInt("touid");
  PlayerBy(ask.world, to);
  ask.player.EnsureBonDocument("letterAnswers").Set(Concat(to), Now() + kThinks);
  return BonDocument();
})

ROUTE(pm_usernewpm, "gs", "villagecp/pm/usernewpm", [](Request& ask) {
  BonArray writers;
  for (const BonElement& answer : ask.player["letterAnswers"].AsBonDocument()) {
    if (answer.value.AsInt() <= Now()) writers.Add(BonDocument{{"uId", std::atoi(answer.name.c_str())}});
  }
  return BonDocument{{"usernewpm", writers}};
})

}  // namespace

BonArray LettersFrom(Request& ask, int uId) {
  BonDocument answers = ask.player["letterAnswers"].AsBonDocument();
  int due = answers[Concat(uId)].AsInt();
  if (due == 0 || due > Now()) return BonArray();
  answers.Remove(Concat(uId));
  String text = SmallTalk(ask.world, due + uId);
  return BonArray{
      BonDocument{{"fromuId", uId}, {"message", game::QVBase64::encode(text.view())}, {"dateline", due}}};
}

}  // namespace server
