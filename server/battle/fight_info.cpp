// A player's defenders, as the cards of players show them.
#include "core/text/split.h"
#include "server/battle/strength.h"
#include "server/social/social.h"

namespace server {
namespace {

using game::Concat;

// As the client calls them.
constexpr const char* kTraitNames[kTraits] = {"HP", "PG", "PF", "FG", "FF", "JG", "JF",
                                              "BJ", "RX", "MZ", "SB", "PJ", "GD", "BS"};

// Works on a copy, so that what is added for the card doesn't end up in the player's own data. pId
// leads to the row in the pet table, while mypId tells this pet from the player's others.
BonDocument FightPet(const World& world, const BonDocument& player, const BonDocument& pet) {
  BonDocument row = world.Row("pet", "pId", pet.GetInt("pId")), fighter = CopyOf(pet);
  Traits traits = TraitsOf(world, player, pet);
  // Names and values are paired by position, so kTraitNames must keep the order of Trait.
  for (size_t i = 0; i < kTraits; ++i) fighter.Set(kTraitNames[i], traits[i]);
  fighter.Set("QS", row["QiShi"]);
  fighter.Set("JZ", row["JueZhaoId"]);
  fighter.Set("contractId", player["myContract"][pet["mypId"].AsString()]["contractId"].AsInt());
  struct {
    const char *held, *worn;
  } const gear[] = {{"myGems", "gems"}, {"myArtifacts", "artifacts"}};
  for (auto& kind : gear) {
    BonArray worn;
    for (const BonElement& piece : player[kind.held].AsBonDocument()) {
      // A piece of gear names its wearer by mypId, so each pet's pieces are picked out of
      // everything the player holds.
      if (piece.value["mypId"].AsInt() == pet.GetInt("mypId")) worn.Add(piece.value);
    }
    fighter.Set(kind.worn, worn);
  }
  fighter.Set("ZL", PowerOf(traits));
  return fighter;
}

}  // namespace

BonDocument FightInfo(const World& world, const BonDocument& player) {
  BonArray pets;
  int power = 0;
  for (int id : game::SplitInts(player.GetString("myformation", "").view(), ',')) {
    BonDocument pet = player["mypets"][Concat(id)].AsBonDocument();
    // A formation entry that matches no pet is passed over, so a position in "pets" is not a slot
    // number.
    if (pet.IsNone()) continue;
    pets.Add(FightPet(world, player, pet));
    // Adds up the cards' own figures, so the total agrees with what they show.
    power += pets.At(pets.Count() - 1)["ZL"].AsInt();
  }
  return {{"sId", player["serverId"]},
          {"uId", player["uId"]},
          {"uName", player["uName"]},
          {"uLv", player["level"]},
          {"uAvatar", player["uAvatar"]},
          {"pets", pets},
          {"XG", 0},
          {"ZL", power}};
}

}  // namespace server
