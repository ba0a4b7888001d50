// One request, from what the client asked to what it hears. A route is a few lines, and the class of the
// client's request is its address:
//
//   ROUTE([](Call& call, const UL_villagecp_breed_opencell& asked) {
//     BonDocument nest = call.me.EnsureBonDocument("myBreed");
//     String cell = Concat("cell", asked.cellIndex);
//     Need(nest.GetInt(cell) == 0, "已经解锁了");
//     Pay(call, {.diamonds = PriceOfCell(call, nest)});   // may refuse
//     nest.Set(cell, 1);
//   })
//
// What it changes in the player's record is sent to the client automatically. A route that refuses or fails
// leaves every record as it was. See docs/server.md.
#pragma once

#include <functional>
#include <stdexcept>
#include <vector>

#include "net/request.h"
#include "server/world.h"

namespace server {

// The client ends the session at a code below 0 that comes with a text, so this code comes without one.
constexpr int kNoSuccess = -1;

struct Call {
  World& world;
  BonDocument p;   // what the client sent
  BonDocument me;  // the player who asks; none at the user centre
  String host;     // of this server, as the client reaches it

  BonDocument reply;                     // what is no record of the player's: a battle, another player's card
  int experience = 0;                    // what this request brought, see GainExperience
  std::vector<std::string> clientBooks;  // fields that the client changes by itself when it hears of success
  int refusal = 1;          // the code of refusals; kNoSuccess where the client takes 1 for success
  bool hasChanged = false;  // the player's record, see TellChanges
  BonDocument evenRefused;  // sent even with a refusal: the true state of what the client has changed already

  int uId() const { return me.IsNone() ? 0 : me.GetInt("uId"); }
};

// The reply is this code and this message for the player.
struct Refusal : std::runtime_error {
  Refusal(int code, const std::string& message) : std::runtime_error(message), code(code) {}
  int code;
};

constexpr const char* kClosed = "这个功能还没有开放";  // to requests without a route

inline void Need(bool holds, const std::string& orElse) {
  if (!holds) throw Refusal(1, orElse);
}

// The client's request as the server reads it; objects inside it stay in call.p.
void ReadRequest(const BonDocument& p, game::Base_Upload& asked);

// Puts into the reply whatever the call has changed in the player's record, but for what a route wrote there
// itself; or the whole record.
void TellChanges(Call& call);
void TellAll(Call& call);

using Answer = std::function<BonDocument(Call&)>;

class RouteRegistration {
 public:
  template <class Reply, class Asked>
  explicit RouteRegistration(Reply (*answer)(Call&, const Asked&)) {
    Add([] { return &engine::TypeOf<Asked>(); },
        [answer](Call& call) {
          Asked asked;
          ReadRequest(call.p, asked);
          try {
            answer(call, asked);
          } catch (const Refusal& refusal) {
            if (refusal.code != 1) throw;
            throw Refusal(call.refusal, call.refusal < 0 ? "" : refusal.what());
          }
          TellChanges(call);
          return call.reply;
        });
  }

 private:
  static void Add(const engine::Type* (*request)(), Answer answer);
};

#define ROUTE(...) ROUTE_AT(__COUNTER__, __VA_ARGS__)
#define ROUTE_AT(line, ...) ROUTE_AT_(line, __VA_ARGS__)
#define ROUTE_AT_(line, ...) static const ::server::RouteRegistration route_##line(+__VA_ARGS__);

// server: "guc" is the user centre, "gw" the world server, "gs" the game server. None for an unknown route.
const Answer* FindRoute(const std::string& server, const std::string& route);

// Where a request goes: "gs villagecp/guild/join".
std::string AddressOf(const engine::Type& request);

}  // namespace server
