/*
 * Turns a row of data about a neighbour into a player record, and cuts records down to what other
 * players get to see. Base copies the public fields and, for a neighbour, makes up a recent login
 * with the help of OwnTime. Bases and PlayerBy both ask World::Player, but the first leaves out an
 * id without a record while the second refuses it.
 */
#include "server/neighbours/neighbours.h"

#include "core/random.h"

namespace server {

// Somebody of level 60 has lived here for 60 days already.
BonDocument MakeNeighbour(const BonDocument& row) {
  int level = row.GetInt("level");
  BonDocument player{{"serverId", 1},
                     {"money", 1000 * level},
                     {"FBMoney", 20 * level},
                     {"goodsNum", 500 * level},
                     {"mana", 100},
                     {"reputation", 30 * level},
                     {"land", 11},
                     {"registerDate", Now() - level * kDay}};
  for (const BonElement& element : row) {
    if (element.name == "greeting")
      Private(player).Add(element);
    else if (element.name != "race")
      player.Add(element);
  }
  player.Set("uAvatar", row["uAvatar"].AsString());
  return player;
}

int OwnTime(const BonDocument& neighbour, int period) {
  // Seeded with the uId, the draw gives a neighbour the same offset at each call; `same` has to
  // stay alive while it is drawn.
  game::Random::Replay same{uint32_t(neighbour.GetInt("uId"))};
  return game::Random::Below(period);
}

BonDocument Base(const BonDocument& player) {
  BonDocument base;
  for (const char* field : {"uId", "serverId", "uName", "uAvatar", "sex", "level", "lastLogin",
                            "registerDate", "nation", "lng", "lat", "vipLevel", "wLv", "mentorMorality"}) {
    if (player.Contains(field)) base.Set(field, player[field]);
  }
  if (IsNeighbour(player)) {
    constexpr int kEvery = 3 * kHour;  // they look in again and again
    // If the sum leaves a remainder of 600 seconds, the login was ten minutes ago; it ages to just
    // under three hours, then jumps to now.
    base.Set("lastLogin", Now() - (Now() + OwnTime(player, kEvery)) % kEvery);
    for (const char* place : {"lng", "lat"}) base.Remove(place);  // it depends on who looks
  }
  base.Set("haveSCode", Private(player).Contains("sCode") ? 1 : 0);
  return base;
}

BonArray Bases(World& world, const std::vector<int>& uIds) {
  BonArray bases;
  for (int uId : uIds) {
    if (BonDocument player = world.Player(uId); !player.IsNone()) bases.Add(Base(player));
  }
  return bases;
}

BonDocument PlayerBy(World& world, int uId) {
  BonDocument player = world.Player(uId);
  if (player.IsNone()) throw Refusal(1, "找不到这位玩家");
  return player;
}

}  // namespace server
