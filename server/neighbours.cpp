/*
 * Builds the full record of a neighbour from a table row, and cuts any player's record down to
 * what others may see. Nearly everything a neighbour owns is worked out from his level, while his
 * place on the map and his last login are spread by his uId. Pets are made first, because the
 * formation refers to them by number, and the island is settled last, on the filled record.
 * Lookups of players come in two kinds: a list skips unknown numbers, a single lookup refuses
 * them.
 */
#include "server/neighbours.h"

#include <algorithm>

#include "data/player/role.h"
#include "server/pets.h"

namespace server {
namespace {

using game::Concat;

// The pets that such a player can have caught by now: the favourite race first, rare ones first.
std::vector<BonDocument> Catch(const World& world, int level, int race) {
  // Hunted pets count from level 20 on, and rarity is capped at a tenth of the level: at level 25
  // nothing above rare 2 is taken.
  constexpr int kWild = 1, kHunted = 2;
  std::vector<BonDocument> species;
  for (const BonValue& row : world.Tables()["pet"].AsBonArray()) {
    int way = row["takeType"].AsInt();
    bool isCommon = way == kWild || (way == kHunted && level >= 20);
    if (isCommon && row["rare"].AsInt() <= level / 10) species.push_back(row.AsBonDocument());
  }
  // The favourite race is worth one and a half grades of rarity: its rare 1 scores 5 and beats a
  // stranger's rare 2 with 4, but loses to a rare 3 with 6. Being stable, the sort keeps the
  // table's order among equals.
  std::stable_sort(species.begin(), species.end(), [race](const BonDocument& a, const BonDocument& b) {
    auto worth = [race](const BonDocument& row) {
      return row.GetInt("rare") * 2 + (row.GetInt("pFamilyId") == race ? 3 : 0);
    };
    return worth(a) > worth(b);
  });
  // Nine pets at level 30. The minimum matters, since resize would otherwise fill a short list up
  // with empty documents.
  species.resize(std::min(species.size(), size_t(4 + level / 6)));
  return species;
}

void GivePets(const World& world, BonDocument player, int race) {
  int level = player.GetInt("level"), id = 0;
  BonDocument pets;
  for (const BonDocument& row : Catch(world, level, race)) {
    ++id;
    // The number is both key and mypId, and rises as worth falls. Levels drop by one for every
    // second pet: at level 20 the first has 20, the next two 19, the fourth 18.
    pets.Set(Concat(id), BonDocument{{"mypId", id},
                                     {"pId", row["pId"]},
                                     {"pLevel", std::max(1, level - id / 2)},
                                     {"pLevelExp", 0},
                                     {"starLevel", 1 + level / 15},
                                     {"petNum", 0},
                                     {"mybId", 0},
                                     {"petGift", FirstTalents(world, row.GetInt("pId"))}});
  }
  player.Set("mypets", pets);
}

// "7,,,,3": the best pets on the places that the level opens.
String Formation(int level, int pets) {
  std::string text;
  int next = 1;
  // A closed place still gets its comma, so positions stay right. With places opening at 1, 10 and
  // 5, level 5 and three pets give "1,,2". The numbers are those from GivePets, five at most.
  for (int opensAt : game::GD_Role::buzhenLevels()) {
    if (!text.empty() || next > 1) text += ',';
    if (opensAt <= level && next <= std::min(pets, 5)) text += Concat(next++);
  }
  return text;
}

}  // namespace

BonDocument MakeNeighbour(const World& world, const BonDocument& row) {
  int level = row.GetInt("level");
  // The remainders shift each neighbour by his uId: for uId 1, lng moves by 3919 - 2000 = 1919 and
  // lat by 2407 - 1500 = 907. He seems to have joined one day ago for each level.
  BonDocument player{
      {"serverId", 1},
      {"money", 1000 * level},
      {"FBMoney", 20 * level},
      {"goodsNum", 500 * level},
      {"mana", 100},
      {"reputation", 30 * level},
      {"land", 11},
      {"lng", 12147370 + row.GetInt("uId") * 7919 % 4000 - 2000},  // around the desktop's place
      {"lat", 3123040 + row.GetInt("uId") * 5407 % 3000 - 1500},
      {"registerDate", Now() - level * kDay}};
  // The greeting goes to the private part and the race is left out, as it only guides the choice
  // of pets; the rest of the row is taken over as it is.
  for (const BonElement& element : row) {
    if (element.name == "greeting")
      Private(player).Add(element);
    else if (element.name != "race")
      player.Add(element);
  }
  // Must follow the loop, which has added the avatar with whatever type the row gives it; here it
  // becomes a string.
  player.Set("uAvatar", row["uAvatar"].AsString());
  if (level >= world.Row("buildings", "bId", 3022).GetInt("level")) {
    player.Set("wLv", 1 + level / 8);
    player.Set("myWorship",
               BonDocument{{"uId", row["uId"]}, {"wLevel", 1 + level / 8}, {"wLevelExp", level}});
  }
  GivePets(world, player, row.GetInt("race"));
  // Counts the pets, so GivePets has to run before it.
  player.Set("myformation", Formation(level, player["mypets"].AsBonDocument().Count()));
  SettleIsland(world, player);
  return player;
}

BonDocument Base(const BonDocument& player) {
  BonDocument base;
  for (const char* field : {"uId", "serverId", "uName", "uAvatar", "sex", "level", "lastLogin",
                            "registerDate", "nation", "lng", "lat", "vipLevel", "wLv", "mentorMorality"}) {
    // A field that the player lacks is left out, not sent empty. For neighbours lastLogin is then
    // replaced by a time that moves along with the clock, less than 150000 seconds ago: uId 10 was
    // always here 79190 seconds ago.
    if (player.Contains(field)) base.Set(field, player[field]);
  }
  // Neighbours come by every day or two.
  if (IsNeighbour(player)) base.Set("lastLogin", Now() - player.GetInt("uId") * 7919 % 150000);
  // Others learn only whether there is an sCode; the code itself stays in the private part.
  base.Set("haveSCode", Private(player).Contains("sCode") ? 1 : 0);
  return base;
}

BonArray Bases(World& world, const std::vector<int>& uIds) {
  BonArray bases;
  for (int uId : uIds) {
    // Unknown players are passed over, so the result can be shorter than uIds and must not be
    // matched to it by position.
    if (BonDocument player = world.Player(uId); !player.IsNone()) bases.Add(Base(player));
  }
  return bases;
}

// Throws instead of returning none, so callers may use the record without a check.
BonDocument PlayerBy(World& world, int uId) {
  BonDocument player = world.Player(uId);
  if (player.IsNone()) throw Refusal(1, "找不到这位玩家");
  return player;
}

}  // namespace server
