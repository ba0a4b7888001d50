// Channel chat and private messages, as the game server carries them.
#include "core/codec/base64.h"
#include "server/guild.h"
#include "server/talk.h"

namespace server {
namespace {

using game::Concat;

// --- channels ---

BonDocument Line(World& world, const BonValue& message) {
  // Only the sender's id is kept with a message. Name, avatar and level are looked up on reading,
  // so an old line shows its author as he is now.
  BonDocument author = world.Player(message["sndId"].AsInt());
  String channel = message["channel"].IsString() ? message["channel"].AsString() : "cross";
  return {{"crId", message["id"]},        {"cscrId", message["id"]}, {"time", message["time"]},
          {"sId", author["serverId"]},    {"uId", author["uId"]},    {"uName", author["uName"]},
          {"uAvatar", author["uAvatar"]}, {"uLv", author["level"]},  {"channel", channel},
          {"msg", message["text"]}};
}

BonDocument News(Call& call) {
  BonDocument hall = Channel(call.world, "hall");
  // This runs before Since reads the hall, so a line it adds can go out in this same reply.
  LetSomebodyAnswer(call.world, hall);
  BonArray lines;
  int guild = GuildIdOf(call.world, call.uId());
  // The client sends two cursors and the larger one counts: with lastId 40 and lastCsId 55,
  // reading goes on from 55.
  for (const BonValue& message : Since(hall, std::max(call.p.GetInt("lastId"), call.p.GetInt("lastCsId")))) {
    // A message without gId is for everybody; one with gId is shown only to members of that guild.
    if (message["gId"].IsNone() || message["gId"].AsInt() == guild) lines.Add(Line(call.world, message));
  }
  // The cursor comes from the hall and not from the lines sent, so it also moves past messages of
  // other guilds that were filtered out.
  int last = hall.GetInt("last");
  return {{"lastId", last}, {"lastCsId", last}, {"msgs", lines}};
}

BonDocument Speak(Call& call, const String& channel) {
  BonDocument message{{"text", call.p["msg"]}, {"channel", channel}};
  BonDocument chat = call.me.EnsureBonDocument("mycschat");
  bool isGuild = channel == "guild";
  if (isGuild) message.Set("gId", OwnGuild(call)["gId"]);
  // The horns are checked before anything is posted or counted down, so a refusal costs nothing.
  // Guild talk needs no horn.
  if (!isGuild && chat.GetInt("hornCount") < 1) throw Refusal(1, "小喇叭不够了");
  if (!isGuild) chat.Set("hornCount", chat.GetInt("hornCount") - 1);
  Say(Channel(call.world, "hall"), call.me, message);
  // The reply is built by News after the message is posted, so it uses the same cursors as
  // ordinary polling.
  BonDocument reply = News(call);
  reply.Set("mycschat", chat);
  return reply;
}

ROUTE_BY_NAME(chat_getMsg, "gs", "villagecp/chat/getMsg", News)
ROUTE_BY_NAME(chat_sendMsg, "gs", "villagecp/chat/sendMsg",
              [](Call& call) { return Speak(call, call.p.GetString("channel")); })
ROUTE_BY_NAME(chat_sendCsMsg, "gs", "villagecp/chat/sendCsMsg",
              [](Call& call) { return Speak(call, "cross"); })

// --- private messages ---

// Whoever is written to has an answer after a few seconds.
ROUTE_BY_NAME(pm_send, "gs", "villagecp/pm/send", [](Call& call) {
  constexpr int kThinks = 3;
  int to = call.p.GetInt("touid");
  PlayerBy(call.world, to);
  // There is one entry for each recipient: writing again before the answer is due replaces the
  // time and so postpones it.
  call.me.EnsureBonDocument("letterAnswers").Set(Concat(to), Now() + kThinks);
  return BonDocument();
})

ROUTE_BY_NAME(pm_usernewpm, "gs", "villagecp/pm/usernewpm", [](Call& call) {
  BonArray writers;
  for (const BonElement& answer : call.me["letterAnswers"].AsBonDocument()) {
    // The names of the entries are player ids as text. Nothing is removed here, so a writer is
    // listed again on the next call until LettersFrom takes the answer out.
    if (answer.value.AsInt() <= Now()) writers.Add(BonDocument{{"uId", std::atoi(answer.name.c_str())}});
  }
  return BonDocument{{"usernewpm", writers}};
})

}  // namespace

BonArray LettersFrom(Call& call, int uId) {
  BonDocument answers = call.me["letterAnswers"].AsBonDocument();
  int due = answers[Concat(uId)].AsInt();
  // Zero stands for no pending answer; a time still ahead means that the answer is not written
  // yet. Both give an empty list.
  if (due == 0 || due > Now()) return BonArray();
  answers.Remove(Concat(uId));
  // The number given to SmallTalk depends on both the writer and the due time, so two writers due
  // at the same second pass different numbers.
  String text = SmallTalk(call.world, due + uId);
  return BonArray{
      BonDocument{{"fromuId", uId}, {"message", game::QVBase64::encode(text.view())}, {"dateline", due}}};
}

}  // namespace server
