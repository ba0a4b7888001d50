// The foster house: pets stay at the guild for some hours and learn.
#include <algorithm>

#include "data/rules/guild.h"
#include "net/requests/village_g_to_m.h"
#include "server/guild/guild.h"
#include "server/pets/pets.h"
#include "server/village/island.h"

namespace server {
namespace {

using namespace game;  // its requests

// A place whose pet is no longer the player's is free.
BonDocument Fostered(Call& call, const BonDocument& guild) {
  // This is the document inside the member's record, so what the routes set or remove in it
  // changes the guild.
  BonDocument pets = MemberOf(guild, call.uId()).EnsureBonDocument("pets");
  // Walks a copy, since Remove changes the document itself.
  for (const BonElement& stay : CopyOf(pets)) {
    if (call.me["mypets"][stay.value["mypId"].AsString()].IsNone()) pets.Remove(stay.name.view());
  }
  return pets;
}

void TellFostered(Call& call, const BonDocument& guild) {
  call.reply.Set("myGuildPet",
                 BonDocument{{"uId", call.uId()}, {"gId", guild["gId"]}, {"pets", Fostered(call, guild)}});
}

ROUTE([](Call& call, const UL_villagecp_guild_actPetGetInfo&) { TellFostered(call, OwnGuild(call)); })

void NeedPrivilege(Call& call, int hours) {
  BonDocument vip = call.world.Row("VipPrivilege", "vipLevel", call.me.GetInt("vipLevel"));
  // The hours come from the client and must be in the list: they pick the price and later multiply
  // the experience.
  Need(std::ranges::count(GuildRules::kFosterHours, hours) > 0, "不能寄养这么久");
  // Stays up to the first listed length are open to all; longer ones need a VIP row whose gPetTime
  // reaches the hours.
  Need(hours <= GuildRules::kFosterHours[0] || vip.GetInt("gPetTime") >= hours, "VIP等级还不够");
}

ROUTE([](Call& call, const UL_villagecp_guild_actPetSetPet& asked) {
  BonDocument guild = OwnGuild(call), pet = PetOf(call, asked.mypId), pets = Fostered(call, guild);
  String place = Concat(asked.pos);
  int times = asked.expMultiple, places = BuildingCards(guild)["pet"]["petMax"].AsInt();
  NeedHall(call, guild, "pet");
  Need(asked.pos >= 1 && asked.pos <= places && !pets.Contains(place.view()), "这个位置坐不下");
  for (const BonElement& other : pets) Need(other.value["mypId"].AsInt() != asked.mypId, "它已经在寄养了");
  Need(pet.GetInt("pLevel") < call.me.GetInt("level"), "怪兽的等级要比你低");
  // 0 means there is no next level. Raise stops at the same sign.
  Need(PetExperience(call.world, pet.GetInt("pLevel")) > 0, "已经达到最高等级");
  NeedPrivilege(call, asked.time);
  Need(times == 1 || times == 2 || times == 4, "没有这种喂法");
  BonValue prices = call.world.Tables()["guild"]["pet"][Concat("expFB", times)];
  // Comes after the checks, so a refused stay costs nothing. Feeding once is free; four times for
  // 8 hours costs what expFB4 has under "8".
  Pay(call, {.diamonds = times == 1 ? 0 : prices[Concat(asked.time)].AsInt()});
  pets.Set(place, BonDocument{{"mypId", pet["mypId"]},
                              {"sTime", Now()},
                              {"sPLv", pet["pLevel"]},
                              {"time", asked.time},
                              {"expMultiple", times}});
  TellFostered(call, guild);
})

// The pet rises to the player's level at most, and there to just short of the next one.
void Raise(Call& call, BonDocument pet, int points) {
  int level = pet.GetInt("pLevel"), held = pet.GetInt("pLevelExp") + points,
      highest = call.me.GetInt("level");
  auto needed = [&] { return PetExperience(call.world, level); };
  // With 270 points at level 5, and 100 and 150 needed for the next two levels, 170 and then 20
  // remain and the pet is level 7. The price is taken off before the level goes up, as needed()
  // reads the current level.
  for (; level < highest && needed() > 0 && held >= needed(); ++level) held -= needed();
  SettleHome(call, pet);
  pet.Set("pLevel", level);
  // At the player's level 130 points of 100 needed become 99; at the top level, where 0 are
  // needed, nothing is kept.
  pet.Set("pLevelExp", std::min(held, std::max(0, needed() - 1)));
}

ROUTE([](Call& call, const UL_villagecp_guild_actPetGetPetExp& asked) {
  BonDocument guild = OwnGuild(call), pets = Fostered(call, guild);
  String place = Concat(asked.pos);
  BonDocument stay = pets[place.view()].AsBonDocument();
  // An empty or unknown place is refused like a stay whose hours aren't over.
  Need(!stay.IsNone() && stay.GetInt("sTime") + stay.GetInt("time") * kHour <= Now(), "它还没有吃完");
  BonDocument pet = PetOf(call, stay.GetInt("mypId"));
  // Based on the pet's present level, as the client shows it.
  int anHour = GuildRules::FosterExperience(
      call.world.Row("petLevel", "pLevel", pet.GetInt("pLevel")).GetInt("feedExp"));
  Raise(call, pet, anHour * stay.GetInt("time") * stay.GetInt("expMultiple"));
  // Frees the place, so that a stay pays out once.
  pets.Remove(place.view());
  TellFostered(call, guild);
})

}  // namespace
}  // namespace server
