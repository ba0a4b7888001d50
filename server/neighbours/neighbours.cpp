#include "server/neighbours/neighbours.h"

#include <algorithm>

#include "core/text/split.h"
#include "data/player/role.h"
#include "data/seeds/building_type.h"
#include "server/pets/pets.h"

namespace server {
namespace {

using game::Concat;

// The pets that such a player can have caught by now: the favourite race first, rare ones first.
std::vector<BonDocument> Catch(const World& world, int level, int race) {
  constexpr int kWild = 1, kHunted = 2;
  std::vector<BonDocument> species;
  for (const BonValue& row : world.Tables()["pet"].AsBonArray()) {
    int way = row["takeType"].AsInt();
    bool isCommon = way == kWild || (way == kHunted && level >= 20);
    if (isCommon && row["rare"].AsInt() <= level / 10) species.push_back(row.AsBonDocument());
  }
  std::stable_sort(species.begin(), species.end(), [race](const BonDocument& a, const BonDocument& b) {
    auto worth = [race](const BonDocument& row) {
      return row.GetInt("rare") * 2 + (row.GetInt("pFamilyId") == race ? 3 : 0);
    };
    return worth(a) > worth(b);
  });
  species.resize(std::min(species.size(), size_t(4 + level / 6)));
  return species;
}

int RaceOf(const World& world, int uId) {
  for (const BonValue& row : world.People()["neighbours"].AsBonArray()) {
    if (row["uId"].AsInt() == uId) return row["race"].AsInt();
  }
  return 0;
}

void GivePets(const World& world, BonDocument player, int race) {
  int level = player.GetInt("level"), id = 0;
  BonDocument pets;
  for (const BonDocument& row : Catch(world, level, race)) {
    ++id;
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
  for (int opensAt : game::GD_Role::buzhenLevels()) {
    if (!text.empty() || next > 1) text += ',';
    if (opensAt <= level && next <= std::min(pets, 5)) text += Concat(next++);
  }
  return text;
}

// Two gems for each defender, another pair for each; then an artifact of the best kind that the level allows.
void GiveGear(const World& world, BonDocument neighbour) {
  constexpr int kGems = 15, kArtifacts = 30, kKinds = 9;  // from these levels on
  int level = neighbour.GetInt("level"), id = 0, uId = neighbour.GetInt("uId");
  BonDocument gems, artifacts;
  BonArray forge = world.Tables()["Artifacts"]["Forge"].AsBonArray();
  BonValue kind = forge.At(std::clamp((level - kArtifacts) / 10, 0, forge.Count() - 1));
  for (int pet : game::SplitInts(neighbour.GetString("myformation").view(), ',')) {
    for (int i = 0; i < 2 && level >= kGems; ++i) {
      int quality = std::min(3, level / kGems), gem = 1100 + ((uId + ++id) % kKinds + 1) * 10 + quality;
      gems.Set(Concat(id),
               BonDocument{
                   {"myGemId", id}, {"GemId", gem}, {"gLevel", 1 + level / 20}, {"exp", 0}, {"mypId", pet}});
    }
    if (level < kArtifacts) continue;
    auto attributes = game::SplitInts(kind["hole1"].AsString().view(), ',');
    artifacts.Set(Concat(pet), BonDocument{{"myArtifactsId", pet},
                                           {"artifactsId", kind["id"]},
                                           {"artifactsLevel", level / 15},
                                           {"AId", attributes.empty() ? 0 : attributes[0]},
                                           {"mypId", pet}});
  }
  neighbour.Set("myGems", gems);
  neighbour.Set("myArtifacts", artifacts);
}

}  // namespace

BonDocument MakeNeighbour(const World& world, const BonDocument& row) {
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
  if (level >= world.Row("buildings", "bId", game::Building_兽神殿).GetInt("level")) {
    player.Set("wLv", 1 + level / 8);
    player.Set("myWorship",
               BonDocument{{"uId", row["uId"]}, {"wLevel", 1 + level / 8}, {"wLevelExp", level}});
  }
  GrowUp(world, player, level);
  return player;
}

void GrowUp(const World& world, BonDocument neighbour, int level) {
  neighbour.Set("level", level);
  neighbour.Remove("myLadder");  // the place there follows the level
  GivePets(world, neighbour, RaceOf(world, neighbour.GetInt("uId")));
  neighbour.Set("myformation", Formation(level, neighbour["mypets"].AsBonDocument().Count()));
  GiveGear(world, neighbour);
  SettleIsland(world, neighbour);
}

BonDocument Base(const BonDocument& player) {
  BonDocument base;
  for (const char* field : {"uId", "serverId", "uName", "uAvatar", "sex", "level", "lastLogin",
                            "registerDate", "nation", "lng", "lat", "vipLevel", "wLv", "mentorMorality"}) {
    if (player.Contains(field)) base.Set(field, player[field]);
  }
  if (IsNeighbour(player)) {
    constexpr int kEvery = 3 * kHour, kApart = 7919;  // they look in again and again, each at another time
    base.Set("lastLogin", Now() - (Now() + player.GetInt("uId") * kApart) % kEvery);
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
