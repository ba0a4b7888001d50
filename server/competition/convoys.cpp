// Convoys: the player's own, and those of the neighbours, which sail by every hour.
#include <algorithm>

#include "core/text_util.h"
#include "data/seeds/building_type.h"
#include "server/competition/competition.h"
#include "server/day.h"
#include "server/draws.h"
#include "server/neighbours/neighbours.h"
#include "server/social/social.h"
#include "server/village/island.h"

namespace server {

using game::Concat;

namespace {

// Ships are numbered from 0 in a convoy's NPCId but from 161 in the table, so index 2 finds the
// row with Id 163.
BonDocument ShipRow(const World& world, int index) {
  constexpr int kFirstShip = 161;
  BonDocument row = world.Row("escort.NPC", "Id", kFirstShip + index);
  Need(!row.IsNone(), "没有这种船");
  return row;
}

// Food and money are what robbers have left, not the load at departure.
BonDocument Shown(const BonDocument& owner, const BonDocument& convoy) {
  return {{"uId", owner["uId"]},           {"sId", owner["serverId"]},
          {"uName", owner["uName"]},       {"uAvatar", owner["uAvatar"]},
          {"uLv", owner["level"]},         {"escortDateline", convoy["escortDateline"]},
          {"NPCId", convoy["NPCId"]},      {"robedTimes", convoy["robedTimes"]},
          {"food", convoy["foodRemnant"]}, {"money", convoy["moneyRemnant"]}};
}

// Neighbours send a ship every hour, each at a minute of their own.
BonDocument NeighboursConvoy(const World& world, BonDocument owner) {
  constexpr int kEvery = 3600;
  // The remainder is the time since the last departure. For uId 2 at 7200, (7200 + 3142) % 3600 is
  // 3142, so the ship left at 4058 and the voyage is 4058 / 3600 + 2 = 3. Nothing random is used,
  // so repeated requests find the same ship.
  int uId = owner.GetInt("uId"), start = Now() - (Now() + uId * 1571) % kEvery, voyage = start / kEvery + uId;
  // Voyage 3 gives 21 % 5 = 1, but an owner below level 10 is held to ship 0.
  BonDocument ship = ShipRow(world, std::min(voyage * 7 % 5, owner.GetInt("level") / 10));
  int arrival = start + ship.GetInt("duration"), level = owner.GetInt("level");
  BonDocument convoy = owner.EnsureBonDocument("convoy");
  // The arrival time identifies the voyage. While it stays the same, the stored convoy is kept
  // with its robberies and reduced load; a different one replaces it with a full load.
  if (convoy.GetInt("escortDateline") != arrival) {
    convoy = BonDocument{{"escortDateline", arrival},
                         {"NPCId", ship.GetInt("Id") - 161},
                         {"robedTimes", voyage % 2},
                         {"foodRemnant", ship.GetInt("baseFood") * level},
                         {"moneyRemnant", ship.GetInt("baseMoney") * level}};
    owner.Set("convoy", convoy);
  }
  return convoy;
}

// Half of the player's ships meet somebody on the way.
void MeetRobber(Call& call, BonDocument convoy) {
  BonDocument raids = Private(call.me).EnsureBonDocument("raids");
  int at = raids.GetInt("ship");
  if (at == 0 || at > Now()) return;
  // Cleared before the fight, so that one raid isn't fought again at the next request.
  raids.Set("ship", 0);
  BonDocument robber = PickRaider(call);
  // The robber attacks, so the ship is held when he doesn't win. The attempt is counted below
  // either way.
  bool held = !IsWon(Fight(DefendersOf(call.world, robber), DefendersOf(call.world, call.me)));
  convoy.Set("robedTimes", convoy.GetInt("robedTimes") + 1);
  String name = robber.GetString("uName");
  auto tell = [&](const char* news) { SendSystemMessage(call.me, Concat(name, news), 1, nullptr, at); };
  if (held) return tell("想拦截你的商船，被你的怪兽赶跑了。");
  // A percentage of what is left, rounded down: at a rate of 20, a remnant of 109 loses 21.
  int rate = call.world.Tables()["escort"]["rob"]["baseProfitRate"].AsInt();
  for (const char* load : {"foodRemnant", "moneyRemnant"})
    Gain(convoy, load, -convoy.GetInt(load) * rate / 100);
  tell("拦截了你的商船，抢走了一部分货物。");
}

}  // namespace

int AnyShip(Call& call) {
  // The office's level is the number of rows that take part in the draw, at least one even without
  // an office.
  size_t level = size_t(std::max(1, LevelOfBuilding(call, game::Building_镖局)));
  std::vector<int> weights;
  for (const BonValue& row : call.world.Tables()["escort"]["NPC"].AsBonArray()) {
    if (weights.size() < level) weights.push_back(row["probability"].AsInt());
  }
  return std::max(0, Draw(weights));
}

EVERY_DAY([](Call& call) {
  BonDocument convoy = call.me.EnsureBonDocument("myEscort");
  if (!convoy.Contains("uId")) {
    for (const char* field :
         {"escortDateline", "robDateline", "money", "food", "moneyRemnant", "foodRemnant"})
      convoy.Set(field, 0);
    convoy.Set("uId", call.uId());
    convoy.Set("NPCId", AnyShip(call));
  }
  // Just the counts start anew each day; a ship that is under way sails on past midnight.
  convoy.Set("escortTimes", 0);
  convoy.Set("robTimes", 0);
})

BonDocument Convoy(Call& call) {
  // A raid has no timer: it is settled here, when somebody next asks for the convoy. Go through
  // this function before using the remnants, or a robbery that is due is missed.
  BonDocument convoy = call.me["myEscort"].AsBonDocument();
  MeetRobber(call, convoy);
  return convoy;
}

BonArray Convoys(Call& call) {
  BonArray convoys;
  for (int uId : call.world.Players()) {
    BonDocument owner = call.world.Player(uId);
    if (!IsNeighbour(owner)) continue;
    BonDocument convoy = NeighboursConvoy(call.world, owner);
    if (convoy.GetInt("escortDateline") > Now()) convoys.Add(Shown(owner, convoy));
  }
  BonDocument own = Convoy(call);
  // Money stays above 0 until the payment is collected, so the player's own ship is listed even
  // after it has arrived.
  if (own.GetInt("money") > 0) convoys.Add(Shown(call.me, own));
  return convoys;
}

// The result is the owner's stored convoy, so what a robber takes from it is gone for the next one
// too.
BonDocument ConvoyOf(Call& call, int uId) {
  BonDocument owner = PlayerBy(call.world, uId);
  Need(IsNeighbour(owner), "这艘船已经走远了");
  BonDocument convoy = NeighboursConvoy(call.world, owner);
  Need(convoy.GetInt("escortDateline") > Now(), "这艘船已经到港了");
  return convoy;
}

}  // namespace server
