// Tests of what neighbours do by themselves, as the server keeps it.
#pragma once

#include "data/player/mentorship.h"
#include "kit/calls.h"
#include "net/requests/village_n_to_y.h"

namespace kit {

// Changes and reads players' records in the server's world: Become also reloads, so that the
// client follows, while ChangeNeighbour and LevelOf work at the server alone.
class PeopleTest : public ServerCallTest {
 protected:
  void Become(int level) {
    ChangePlayer([&](server::BonDocument player) { player.Set("level", level); });
    Reload();
  }
  server::BonDocument Heartbeat() { return Answer(game::New<game::UL_villagecp_pm_newpm>(-1, 0)); }
  void ChangeNeighbour(int uId, const std::function<void(server::BonDocument)>& change) {
    server.WithWorld([&](server::World& world) { change(world.Player(uId)); });
  }
  int LevelOf(int uId) {
    int level = 0;
    ChangeNeighbour(uId, [&](server::BonDocument player) { level = player.GetInt("level"); });
    return level;
  }
  game::Ref<game::TD_MentorShip> Ship() {
    // Returns at the first entry, so it gives one mentorship even if the map holds several, and
    // null when it is empty.
    for (auto [id, ship] : Me().myMentorShip) return ship;
    return nullptr;
  }
};

}  // namespace kit
