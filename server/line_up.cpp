// What a pet has for battle: its species, its stars and its level.
#include "core/text/split.h"
#include "server/social.h"

namespace server {
namespace {

using game::Concat;

// Adds a fifth of the HP to the six attack and defence values: HP 900, three attacks of 220 and
// three defences of 140 give 180 + 1080 = 1260.
int Power(const BonDocument& pet) {
  int power = pet.GetInt("HP") / 5;
  for (const char* value : {"PG", "PF", "JG", "JF", "FG", "FF"}) power += pet.GetInt(value);
  return power;
}

// Puts the battle values into a copy of the pet. The total must come last, since Power reads the
// values that were set before it.
BonDocument FightPet(const World& world, const BonDocument& player, const BonDocument& pet) {
  BonDocument row = world.Row("pet", "pId", pet.GetInt("pId")), fighter = CopyOf(pet);
  // A star level that is absent or 0 counts as 1.
  BonValue star = world.Tables()["petUpStarAdd"][Concat(std::max(1, pet.GetInt("starLevel")))];
  int level = pet.GetInt("pLevel");
  auto strength = [&](const char* field) { return row.GetInt(field) + star[field].AsInt(); };
  struct {
    const char *strength, *attack, *defence;
  } const kinds[] = {{"WuLi", "PG", "PF"}, {"JueJi", "JG", "JF"}, {"FaShu", "FG", "FF"}};
  for (auto& kind : kinds) {
    // Strength 100 at level 20 gives an attack of 100 * 20 / 10 + 20 = 220 and a defence of 100 *
    // 20 * 7 / 100 = 140. Multiplying first keeps integer division from losing more than the last
    // fraction.
    fighter.Set(kind.attack, strength(kind.strength) * level / 10 + level);
    fighter.Set(kind.defence, strength(kind.strength) * level * 7 / 100);
  }
  fighter.Set("HP", strength("HP") + 20 * level);
  struct {
    const char *row, *fighter;
  } const ratings[] = {{"BaoJi", "BJ"},  {"RenXing", "RX"}, {"MingZhong", "MZ"},
                       {"ShanBi", "SB"}, {"PoJi", "PJ"},    {"GeDang", "GD"},
                       {"BiSha", "BS"},  {"QiShi", "QS"},   {"JueZhaoId", "JZ"}};
  for (auto& rating : ratings) fighter.Set(rating.fighter, row[rating.row]);
  fighter.Set("contractId", player["myContract"][pet["mypId"].AsString()]["contractId"].AsInt());
  struct {
    const char *held, *worn;
  } const gear[] = {{"myGems", "gems"}, {"myArtifacts", "artifacts"}};
  for (auto& kind : gear) {
    BonArray worn;
    // A piece names its wearer by mypId, the player's own pet, and not by pId, which finds the row
    // in the pet table.
    for (const BonElement& piece : player[kind.held].AsBonDocument()) {
      if (piece.value["mypId"].AsInt() == pet.GetInt("mypId")) worn.Add(piece.value);
    }
    fighter.Set(kind.worn, worn);
  }
  fighter.Set("ZL", Power(fighter));
  return fighter;
}

}  // namespace

BonDocument LineUp(const World& world, const BonDocument& player) {
  BonArray pets;
  int power = 0;
  // The formation lists keys of mypets, separated by commas, and the result keeps their order. A
  // key without a pet is skipped, so there may be fewer pets than keys.
  for (int id : game::SplitInts(player.GetString("myformation", "").view(), ',')) {
    BonDocument pet = player["mypets"][Concat(id)].AsBonDocument();
    if (pet.IsNone()) continue;
    pets.Add(FightPet(world, player, pet));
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
