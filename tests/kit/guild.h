// Tests of a player in a guild.
#pragma once

#include "data/player/guild.h"
#include "kit/social.h"
#include "server/guild/guild.h"
#include "ui/screens.h"

namespace kit {

using server::BonDocument;

class GuildTest : public SocialTest {
 protected:
  // With two neighbours; the player leads it.
  void FoundGuild(int hall = 1) {
    WithPlayer([&](server::Call& call) { server::Found(call, "友谊之岛"); });
    ChangeGuild([&](BonDocument guild) {
      for (const auto& building : guild["builds"].AsBonDocument())
        building.value.AsBonDocument().Set("lv", hall);
    });
  }
  void JoinGuild(int gId) {
    WithPlayer([&](server::Call& call) { server::Welcome(call.me, server::GuildBy(call.world, gId)); });
    Reload();
  }
  // The player's guild at the server; the client sees it afterwards.
  void ChangeGuild(const std::function<void(BonDocument guild)>& change) {
    WithPlayer([&](server::Call& call) { change(server::GuildOf(call.world, call.uId())); });
    Reload();
  }
};

}  // namespace kit
