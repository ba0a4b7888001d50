// The main screen's way to the foster house, offered while a pet has eaten its fill, or one that can grow
// finds a place.
#include <set>

#include "core/main_data.h"
#include "core/reflect/bon_util.h"
#include "data/player/role.h"
#include "guild/activities/foster_forms.h"
#include "guild/activities/foster_house.h"
#include "guild/world/buildings.h"
#include "net/ask.h"
#include "net/requests/village_g_to_m.h"
#include "ui/screens.h"

namespace game {
namespace {

Ref<TD_GuildBuilding> House() {
  const GD_Role& player = *MainData::role;
  return player.HavaGuild() ? player.myGuild->builds.Get(TD_GuildBuilding::TYPE_寄养所) : nullptr;
}

// The places as the player last saw them. Until then they are asked for, once in a while; for another player,
// or in another guild, at once.
Ref<TD_GuildActPet> Places() {
  constexpr int kPause = 600;
  static int asked = 0;
  static std::pair<int, int> askedFor;
  const GD_Role& player = *MainData::role;
  const Ref<TD_GuildActPet>& known = GuildActPetUI::lastSeen;
  if (known && known->uId == player.uId && known->gId == player.myGuild->gId) return known;
  std::pair whose(player.uId, player.myGuild->gId);
  if (int now = MainData::ServerTimeInt(); askedFor != whose || now >= asked + kPause) {
    asked = now, askedFor = whose;
    Ask(New<UL_villagecp_guild_actPetGetInfo>(),
        [](GameCmdContext& ctx) {
          GuildActPetUI::lastSeen = BonUtil::ToObj<Ref<TD_GuildActPet>>(ctx.response["myGuildPet"]);
        },
        {.modal = false, .isPoll = true});
  }
  return nullptr;
}

NEWS(GuildActPetUI, [] {
  const GD_Role& player = *MainData::role;
  Ref<TD_GuildBuilding> house = House();
  if (!house || !IsOpen(*player.myGuild, *house)) return false;
  Ref<TD_GuildActPet> places = Places();
  if (!places) return false;
  std::set<int> eating;
  for (auto [place, stay] : places->pets) {
    if (!player.mypets.Has(stay->mypId)) continue;  // its place is free
    if (MainData::ServerTimeInt() >= GuildActPetLeftListItemUI::EndOf(*stay)) return true;
    eating.insert(stay->mypId);
  }
  if (int(eating.size()) >= house->petMax) return false;
  for (auto [id, pet] : player.mypets) {
    if (CanGrow(*pet) && !eating.contains(id)) return true;
  }
  return false;
})

SCREEN(GuildActPetUI, [](const Argument&) {
  if (Ref<TD_GuildBuilding> house = House()) return GuildActPetUI::Show(house);
  Ask(New<UL_villagecp_guild_getGuild>(), [] {
    if (Ref<TD_GuildBuilding> house = House()) GuildActPetUI::Show(house);
  });
})

}  // namespace
}  // namespace game
