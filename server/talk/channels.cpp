// The game server's chat: one hall for all channels, in which each line says to whom it speaks.
#include "net/requests/village_a_to_f.h"
#include "server/guild/guild.h"
#include "server/talk/talk.h"

namespace server {
namespace {

using namespace game;  // its requests

// Neighbours get their turn before the hall is used, so their lines are there when the news is
// read.
BonDocument Hall(Call& call) {
  BonDocument hall = Channel(call.world, "hall");
  LetNeighboursSpeak(call.world, hall, call.me.GetInt("level"));
  return hall;
}

BonDocument Line(World& world, const BonValue& message) {
  // Name, avatar and level are looked up when the line is read, so old lines show the author as he
  // is now.
  BonDocument author = world.Player(message["sndId"].AsInt());
  String channel = message["channel"].IsString() ? message["channel"].AsString() : "cross";
  return {{"crId", message["id"]},        {"cscrId", message["id"]}, {"time", message["time"]},
          {"sId", author["serverId"]},    {"uId", author["uId"]},    {"uName", author["uName"]},
          {"uAvatar", author["uAvatar"]}, {"uLv", author["level"]},  {"channel", channel},
          {"msg", message["text"]}};
}

// Both of the client's counters count the same lines.
void TellNews(Call& call, int lastId, int lastCsId) {
  BonDocument hall = Hall(call);
  BonArray lines;
  // `last` is the hall's own count, not that of the last line shown, so lines of other guilds that
  // are left out aren't gone through again next time.
  int guild = GuildIdOf(call.world, call.uId()), last = hall.GetInt("last");
  for (const BonValue& message :
       Since(call.world, hall, std::max(lastId, lastCsId), call.me.GetInt("level"))) {
    if (message["gId"].IsNone() || message["gId"].AsInt() == guild) lines.Add(Line(call.world, message));
  }
  call.reply = {{"lastId", last}, {"lastCsId", last}, {"msgs", lines}};
}

// A line to the guild is free and carries its "gId", by which TellNews keeps it from others. On
// any other channel it costs one of "hornCount", and that is checked before anything is taken or
// said.
void Speak(Call& call, const String& channel, const String& text) {
  BonDocument message{{"text", text}, {"channel", channel}};
  if (channel == "guild") {
    message.Set("gId", OwnGuild(call)["gId"]);
  } else {
    BonDocument chat = call.me.EnsureBonDocument("mycschat");
    Need(chat.GetInt("hornCount") > 0, "小喇叭不够了");
    chat.Set("hornCount", chat.GetInt("hornCount") - 1);
  }
  Say(Hall(call), call.me, message);
}

ROUTE([](Call& call, const UL_villagecp_chat_getMsg& asked) { TellNews(call, asked.lastId, asked.lastCsId); })

ROUTE([](Call& call, const UL_villagecp_chat_sendMsg& asked) {
  Speak(call, asked.channel, asked.msg);
  // Told after speaking, so the reply already holds the player's own line.
  TellNews(call, asked.lastId, asked.lastCsId);
})

ROUTE([](Call& call, const UL_villagecp_chat_sendCsMsg& asked) {
  Speak(call, "cross", asked.msg);
  TellNews(call, asked.lastId, asked.lastCsId);
})

}  // namespace
}  // namespace server
