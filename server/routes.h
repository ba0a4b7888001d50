// What the servers answer. One route is a few lines:
//
//   ROUTE(guild_join, "gs", "villagecp/guild/join", [](Call& call) {
//     call.me.Set("gId", call.p.GetInt("gId"));
//     return BonDocument{{"myGuild", …}};          // "code" 0 is added
//   })
//
// "guc" is the user centre, "gw" the world server, "gs" the game server. A route that nobody wrote answers
// with success and nothing else.
#pragma once

#include <functional>
#include <stdexcept>

#include "server/world.h"

namespace server {

struct Call {
  World& world;
  BonDocument p;   // what the client sent
  BonDocument me;  // who asks; none at the user centre
  String host;     // of this server, as the client reaches it
  int uId() const { return me.GetInt("uId"); }
};

// The reply is this code and this message for the player.
struct Refusal : std::runtime_error {
  Refusal(int code, const std::string& message) : std::runtime_error(message), code(code) {}
  int code;
};

using Answer = std::function<BonDocument(Call&)>;

struct RouteRegistration {
  RouteRegistration(const char* server, const char* route, Answer answer);
};
#define ROUTE(name, place, route, ...) \
  static const ::server::RouteRegistration route_##name(place, route, __VA_ARGS__);

const Answer* FindRoute(const std::string& server, const std::string& route);

}  // namespace server
