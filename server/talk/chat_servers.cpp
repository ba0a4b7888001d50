/*
 * Answers the client's chat requests: a sealed body is decrypted into a document, the name in it
 * picks a handler, and the handler's document goes back as bytes. What a handler needs travels in
 * one Asked value, filled in a fixed order: the request is read, a tester may be admitted, the
 * speaker is looked up, and only then is the token compared. Messages live in the channel logs
 * that the talk functions keep among the world's chats. Voice recordings are kept there too, as
 * Base64 under their key, and are read back by that key.
 */
#include "server/talk/chat_servers.h"

#include "core/codec/base64.h"
#include "core/codec/encrypt_decrypt.h"
#include "engine/log.h"
#include "server/guild/guild.h"
#include "server/talk/talk.h"

namespace server {
namespace {

using game::Concat;

// Refers to the world without owning it, so it must not outlive the call that builds it. `player`
// starts as null and is set before a handler runs.
struct Asked {
  World& world;
  BonDocument p;
  BonDocument player;
  std::string host;
};

// Players, and whoever tries the chat alone: an id that belongs to no player, with the testers' password.
BonDocument SpeakerBy(World& world, int uId) {
  BonDocument player = world.Player(uId);
  // A real player wins over a tester with the same id. With neither the result is none, which
  // callers have to test for.
  return player.IsNone() ? world.Chats()["testers"][Concat(uId)].AsBonDocument() : player;
}

// Has to run before the speaker is looked up, or a tester's first login would find nobody. It
// refuses silently and leaves the answer to the token check.
void AdmitTester(World& world, const BonDocument& p) {
  const BonValue testers = world.People()["testers"];
  int uId = p.GetInt("uid");
  if (uId <= 0 || !world.Player(uId).IsNone()) return;
  if (testers[0]["password"].AsString() != p.GetString("pwd")) return;
  BonDocument tester{{"uId", uId}, {"uName", p["name"]}, {"uAvatar", p["head"]}};
  // The token check reads `auth` from the private part, so a tester needs one there just as a
  // player does.
  Private(tester).Set("auth", p["pwd"]);
  world.Chats().EnsureBonDocument("testers").Set(Concat(uId), tester);
}

BonDocument Login(const Asked& ask) {
  // This is the token that requests after the login have to carry as `auth`.
  BonDocument me{{"id", ask.player["uId"]}, {"auth", ask.player[kPrivate]["auth"]}};
  return {{"user", me},
          {"privateServers", BonArray{Concat("http://", ask.host, "/im/private")}},
          {"voiceUrlRoot", Concat("http://", ask.host, "/im/voice/")}};
}

BonDocument Channels(const Asked& ask) {
  BonDocument found;
  for (const BonValue& id : ask.p["chIds"].AsBonArray())
    found.Set(id.AsString(), BonDocument{{"url", Concat("http://", ask.host, "/im/channel")}});
  return {{"channels", found}};
}

BonDocument Details(const Asked& ask) {
  BonDocument users;
  for (const BonValue& id : ask.p["uIds"].AsBonArray()) {
    BonDocument player = SpeakerBy(ask.world, id.AsInt());
    // Ids that belong to nobody are left out of the answer.
    if (player.IsNone()) continue;
    users.Set(Concat(id.AsInt()),
              BonDocument{{"id", player["uId"]}, {"name", player["uName"]}, {"head", player["uAvatar"]}});
  }
  return {{"users", users}};
}

// A guild's channel is its members'. An expelled member may not know that yet.
bool IsOpenTo(const Asked& ask, const String& channel) {
  // A guild's channel must be named exactly by the prefix and the speaker's own guild id: a member
  // of guild 12 gets in where the name ends in 12, not in 13.
  return !channel.view().starts_with(kGuildChannel) ||
         channel == String(Concat(kGuildChannel, GuildIdOf(ask.world, ask.player.GetInt("uId"))));
}

int LevelOf(const Asked& ask) {
  // A tester's document has no level, so he counts as level 1.
  return ask.player.GetInt("level", 1);
}

// Reading is what makes neighbours talk: lines that have come due are added to the log here,
// before anybody looks at it.
BonDocument ChannelAsItStands(const Asked& ask, const String& name) {
  BonDocument channel = Channel(ask.world, name);
  LetNeighboursSpeak(ask.world, channel, LevelOf(ask));
  return channel;
}

BonDocument Block(const Asked& ask, const String& name, int64_t lastId) {
  // A closed channel looks like one without news, and the client's cursor stays where it was.
  if (!IsOpenTo(ask, name)) return {{"lastId", lastId}, {"msgs", BonArray()}};
  BonDocument channel = ChannelAsItStands(ask, name);
  // The channel's newest number, even if Since held back lines above the listener's level. A
  // client that sends it back isn't offered those lines again.
  return {{"lastId", int64_t(channel.GetInt("last"))},
          {"msgs", Since(ask.world, channel, lastId, LevelOf(ask))}};
}

BonDocument NewInChannels(const Asked& ask) {
  BonDocument blocks;
  for (const BonElement& cursor : ask.p["lastIds"].AsBonDocument())
    blocks.Set(cursor.name, Block(ask, cursor.name, cursor.value.AsLong()));
  return {{"channels", blocks}};
}

// Recordings lie beside the messages, so that they last as long as the world.
void KeepVoice(World& world, const BonDocument& message) {
  game::Bytes voice = message["voiceData"].AsBinary();
  if (!voice.empty())
    world.Chats().EnsureBonDocument("voices").Set(message.GetString("voice"), game::ToBase64(voice));
}

BonDocument SayInChannel(const Asked& ask) {
  BonDocument sent = ask.p["msg"].AsBonDocument();
  String name = sent.GetString("recId");
  if (!IsOpenTo(ask, name)) return {{"code", 1}};
  KeepVoice(ask.world, sent);
  BonDocument message;
  // Only these fields reach the log. The recording itself stays out, and Say adds number, time and
  // sender.
  for (const char* key : {"text", "voice", "extra"}) {
    if (sent.Contains(key)) message.Set(key, sent[key]);
  }
  // Lines already due are added before the player's message and so get lower numbers. The answer
  // to it takes some seconds, so it comes with a later request.
  Say(ChannelAsItStands(ask, name), ask.player, message);
  return {{"channel", Block(ask, name, ask.p["lastId"].AsLong())}};
}

// Always empty: private messages go another way.
BonDocument NewInPrivate(const Asked& ask) {
  return {{"private", BonDocument{{"lastId", ask.p["lastId"]}, {"msgs", BonArray()}}}};
}

BonDocument AnswerTo(const std::string& name, const Asked& ask) {
  if (name == "UL_User_login") return Login(ask);
  if (name == "UL_User_getDetails") return Details(ask);
  if (name == "UL_Chat_getChannels") return Channels(ask);
  if (name == "UL_Chat_getNewChannelMsgs") return NewInChannels(ask);
  if (name == "UL_Chat_sendChannelMsg") return SayInChannel(ask);
  if (name == "UL_Chat_getNewPrivateMsgs" || name == "UL_Chat_sendPrivateMsg") return NewInPrivate(ask);
  return {{"code", 1}};
}

}  // namespace

std::string AnswerChatServer(World& world, const std::string& place, const std::string& body,
                             const std::string& host, std::string& asked) {
  BonDocument reply;
  try {
    game::Bytes sealed(body.begin(), body.end());
    auto request = BonDocument::FromBonBytes(game::EncryptDecrypt::Decrypt(sealed));
    std::string name = request.GetString("ul", "").str();
    // Set before the handler runs, so that the name is known even if a later step throws. If
    // decryption throws, the caller's string is left as it was.
    asked = "im " + name;
    Asked ask{world, request["p"].AsBonDocument(), nullptr, host};
    if (name == "UL_User_login") AdmitTester(world, ask.p);
    ask.player = SpeakerBy(world, ask.p.GetInt("uid"));
    // At login the password is the token; afterwards it is the one that Login handed out.
    String token = name == "UL_User_login" ? ask.p.GetString("pwd") : request.GetString("auth");
    bool isKnown = !ask.player.IsNone() && token == ask.player[kPrivate]["auth"].AsString();
    // Code -2 means that speaker or token didn't fit, -1 that something threw, and 1 that a
    // handler refused or the name is unknown.
    reply = isKnown ? AnswerTo(name, ask) : BonDocument{{"code", -2}};
  } catch (const std::exception& error) {
    engine::LogError("chat server: ", place, ": ", error.what());
    reply = {{"code", -1}};
  }
  game::Bytes bytes = reply.ToBonBytes();
  return std::string(bytes.begin(), bytes.end());
}

std::string VoiceFile(World& world, const std::string& place) {
  // Only the last part counts: "20150102/ab/12/key" gives "key". Without a slash the whole place
  // is the key, as npos + 1 wraps to 0.
  std::string key = place.substr(place.rfind('/') + 1);
  game::Bytes voice;
  String kept = world.Chats()["voices"][key].AsString();
  if (kept.IsNone() || !game::FromBase64(kept.view(), voice)) return {};
  return std::string(voice.begin(), voice.end());
}

}  // namespace server
