// Tests of a player in a guild.
#pragma once

#include "data/player/guild.h"
#include "kit/social.h"
#include "server/guild/guild.h"
#include "server/marriage/marriage.h"
#include "server/pets/pets.h"
#include "server/purchases/diamond_log.h"
#include "server/rewards/rewards.h"
#include "ui/screens.h"

namespace kit {

using server::BonDocument;

// Each helper changes the server's data inside WithPlayer and has the client reload afterwards,
// either directly or by ending in ChangeGuild, so a test can look at both sides as soon as the
// helper returns.
class GuildTest : public SocialTest {
 protected:
  // With two neighbours; the player leads it.
  void FoundGuild(int hall = 1) {
    // Has to come before ChangeGuild, which finds the guild through the player's uId. No Reload is
    // needed here, as ChangeGuild does one.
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
  // Much of everything: things, pets, friends, messages, a guild, and a wedding in town.
  void FillLists() {
    WithPlayer([&](server::Call& call) {
      BonDocument me = call.me;
      server::GrowUp(call.world, me, 60);
      // Set after GrowUp, so these amounts stand whatever it does to them.
      for (const char* what : {"money", "FBMoney", "goodsNum", "YueLi"}) me.Set(what, 900000);
      me.Set("stuffNumMax", 100);
      me.Set("vipLevel", 9);
      for (const auto& row : call.world.Tables()["pet"].AsBonArray())
        server::GainPet(call, row["pId"].AsInt(), 2);
      for (int i = 0; i < 60; ++i) server::Grant(call, "gem:1111,1");
      // Of these thirty players, 501 to 515 become friends and 516 to 530 are left as open
      // invitations. All of them write on the board and give flowers, and each pass adds one
      // system message and one gift, thirty of each in the end.
      for (int uId = 501; uId <= 530; ++uId) {
        BonDocument other = call.world.Player(uId);
        if (uId <= 515)
          server::Befriend(me, other);
        else
          server::Put(me, "invites", uId);
        server::WriteOnBoard(call.world, me, other, "你好！");
        server::GiveFlowers(call.world, me, other, 1);
        server::SendSystemMessage(me, "你的小岛真漂亮。");
        server::Send(me, "gold:100", "礼物");
      }
      server::NoteDiamonds(me, 0, "villagecp/pay");
      server::Found(call, "友谊之岛");
      BonDocument couple = server::CoupleBy(call.world, 1);
      couple.Set("wSize", 1);
      couple.Set("wsTime", server::Now());
      couple.Set("wState", int(server::kBooked));
      couple.Set("feasts", false);  // to which newcomers aren't invited
    });
    // Needs the guild founded above. The fifteen friends become its members, and the Reload in
    // ChangeGuild also brings the client everything done before.
    ChangeGuild([](BonDocument guild) {
      for (const auto& building : guild["builds"].AsBonDocument())
        building.value.AsBonDocument().Set("lv", 5);
      for (int uId = 501; uId <= 515; ++uId) server::AddMember(guild, uId, server::kMember);
    });
    // Empties only the client's map, and does it last because a Reload fetches the player anew.
    // The server's record is untouched, so DifferentBooks would report any buildings it holds.
    Me().mybuildings = game::Map<int, game::Ref<game::TD_Building>>::NewEmpty();
  }
};

}  // namespace kit
